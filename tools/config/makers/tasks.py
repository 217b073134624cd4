"""Side tasks: every building level by level, then chains of steps that each ask for more of the same."""
from tables import write_table

from makers.buildings import KINDS, first_residence
from makers.items import short_number

BUILDING, GROWTH, JOURNEY, COMPANY = 1, 2, 3, 4  # categories
GATHER = 1023
RATIO = 1.35  # what a step gives more than the one before

# Category, title, what to do, icon, goal without its last number, and that number for each step.
CHAINS = [
    (GROWTH, "参悟不辍", "修炼{}次心法", 2, [1006], [5, 10, 20, 40, 80, 150, 300, 450]),
    (GROWTH, "道灵精进", "使{}名道灵达到10级", 7, [1027, 10], [1, 3, 6, 10]),
    (GROWTH, "道灵出众", "使{}名道灵达到30级", 7, [1027, 30], [1, 3, 6, 10]),
    (GROWTH, "道灵绝世", "使{}名道灵达到60级", 7, [1027, 60], [1, 3, 6, 10]),
    (GROWTH, "星辉相映", "使{}名道灵达到3星", 7, [1028, 3], [1, 3, 6, 10]),
    (GROWTH, "众星朗朗", "使{}名道灵达到5星", 7, [1028, 5], [1, 3, 6, 10]),
    (GROWTH, "术法有成", "提升{}次道灵术法", 7, [1030], [1, 5, 10, 30, 60, 100]),
    (GROWTH, "展卷落笔", "绘制{}次绘卷", 17, [1052], [1, 5, 10, 30, 60, 100, 200]),
    (GROWTH, "炉火不熄", "锻造{}件黄阶灵器", 18, [1054, 2], [1, 3, 6, 12]),
    (GROWTH, "名器出世", "锻造{}件地阶灵器", 18, [1054, 4], [1, 3, 6, 12]),
    (JOURNEY, "山河续笔", "通关{}次主线关卡", 6, [1025], [5, 10, 20, 35, 50, 75, 100, 125, 150, 175, 200]),
    (JOURNEY, "拨云见日", "探索{}处迷雾", 5, [1083], [3, 10, 30, 60, 120, 250, 500, 1000]),
    (JOURNEY, "山海寻珍", "在三千幻境采集{}资源", 5, [1023], [50000, 200000, 1000000, 5000000, 20000000, 100000000]),
    (JOURNEY, "春华秋实", "在仙田种植{}次", 4, [1017], [4, 20, 50, 100, 200, 400]),
    (JOURNEY, "除妖安民", "击败{}次妖怪", 13, [1041], [3, 10, 30, 60, 120, 250, 500]),
    (JOURNEY, "妖王授首", "击败{}次妖王", 13, [1079], [1, 5, 10, 30, 60]),
    (JOURNEY, "洗尽征尘", "在灵泉恢复道灵{}点元气", 3, [1010], [100, 500, 2000, 10000, 50000]),
    (COMPANY, "初见故人", "加入或创建仙门", 8, [1077], [1]),
    (COMPANY, "守望相助", "帮助同门{}次", 8, [1031], [5, 20, 50, 100, 300, 1000]),
    (COMPANY, "众志成城", "为仙门秘术捐献{}次", 8, [1032], [5, 20, 50, 100, 300, 1000]),
    (COMPANY, "名动四方", "给自己取一个名字", 14, [1080], [1]),
    (COMPANY, "对镜自照", "设置自己的头像", 14, [1043], [1]),
]  # fmt: skip
# What the steps of a chain give besides, one after the other; the last one again for all that follow.
GIFTS = {
    "山海寻珍": [701, 702, 703, 704],
    "春华秋实": [401, 501, 503],
    "除妖安民": [3022],
    "妖王授首": [1512, 1514],
    "洗尽征尘": [3201],
    "名器出世": [3026],
}
NUMERALS = "一二三四五六七八九十"


def numeral(n):
    """1 to 99 as one writes them in a title."""
    tens, ones = divmod(n, 10)
    return (NUMERALS[tens - 1] if tens > 1 else "") + ("十" if tens else "") + (NUMERALS[ones - 1] if ones else "")


def neat(value):
    step = 10 ** max(len(str(int(value))) - 2, 0)
    return round(value / step) * step


def reward(step):
    """`step` counts from 1; jade joins from the sixth step on, dew from the eleventh."""
    amount = neat(1000 * RATIO ** (step - 1))
    shares = [(3, 1), (4, 1), (5, 0.75), (6, 0.1)][: 2 + (step > 5) + (step > 10)]
    return [[1, currency, neat(amount * share)] for currency, share in shares]


def task_rows():
    """Title, what to do, icon, category, opening level, whether it follows the row before, goal and reward."""
    raised = [kind for kind in KINDS if kind.top > 1 and kind.number != 1]
    for kind in raised:
        opening = 2 if first_residence(kind) < 5 else 7
        for level in range(2, kind.top + 1):
            goal = [1003, kind.number, level]
            yield f"{kind.name}{numeral(level)}重", f"将{kind.name}升至{level}级", 1, BUILDING, opening, level > 2, goal, reward(level - 1)
    for category, title, text, icon, goal, steps in CHAINS:
        for number, amount in enumerate(steps, 1):
            name = f"{title}·{numeral(number)}" if len(steps) > 1 else title
            gifts = [[2, item, 1] for item in GIFTS.get(title, [])[:number][-1:]]
            purpose = text.format(short_number(amount) if goal == [GATHER] else amount)
            yield name, purpose, icon, category, 2, number > 1, [*goal, amount], [*reward(2 * number), *gifts]


def make():
    rows = []
    for key, (name, purpose, icon, category, opening, follows, goal, goods) in enumerate(task_rows(), 1):
        previous = key - 1 if follows else 0
        rows.append([str(key), name, purpose, f"task_icon_{icon}", category, opening, previous, [goal], goods, 0])
    fields = ["id", "name", "purpose", "task_icon", "sort", "open_level", "pre_id", "condition", "reward", "loot_detail"]
    write_table("side_task", "text", fields, rows)
