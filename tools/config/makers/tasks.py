"""Side tasks: every building level by level, then chains of steps that each ask for more of the same."""
from tables import write_table

from makers.buildings import KINDS, first_residence
from makers.items import short_number

BUILDING, GROWTH, JOURNEY, COMPANY = 1, 2, 3, 4  # categories
GATHER = 1023
RATIO = 1.35  # what a level gives more than the one before

# Category, title, what to do, icon, goal without its last number; then that number for each step, with the level that the
# residence has when a player who comes every day gets there. Past the last level the numbers go on counting.
CHAINS = [
    (GROWTH, "参悟不辍", "修炼{}次心法", 2, [1006], {5: 6, 10: 8, 20: 10, 40: 12, 80: 16, 150: 20, 300: 23, 450: 25}),
    (GROWTH, "道灵精进", "使{}名道灵达到10级", 7, [1027, 10], {1: 6, 3: 7, 6: 9, 10: 11}),
    (GROWTH, "道灵出众", "使{}名道灵达到30级", 7, [1027, 30], {1: 15, 3: 16, 6: 17, 10: 18}),
    (GROWTH, "道灵绝世", "使{}名道灵达到60级", 7, [1027, 60], {1: 24, 3: 25, 6: 26, 10: 27}),
    (GROWTH, "星辉相映", "使{}名道灵达到3星", 7, [1028, 3], {1: 13, 3: 14, 6: 16, 10: 18}),
    (GROWTH, "众星朗朗", "使{}名道灵达到5星", 7, [1028, 5], {1: 21, 3: 22, 6: 24, 10: 26}),
    (GROWTH, "术法有成", "提升{}次道灵术法", 7, [1030], {1: 7, 5: 10, 10: 13, 30: 17, 60: 20, 100: 23}),
    (GROWTH, "展卷落笔", "绘制{}次绘卷", 17, [1052], {1: 5, 5: 6, 10: 7, 30: 9, 60: 10, 100: 12, 200: 14}),
    (GROWTH, "炉火不熄", "锻造{}件黄阶灵器", 18, [1054, 2], {1: 17, 3: 18, 6: 19, 12: 21}),
    (GROWTH, "名器出世", "锻造{}件地阶灵器", 18, [1054, 4], {1: 23, 3: 24, 6: 25, 12: 26}),
    (JOURNEY, "山河续笔", "通关{}次主线关卡", 6, [1025],
     {5: 4, 10: 5, 20: 7, 35: 9, 50: 11, 75: 14, 100: 17, 125: 18, 150: 19, 175: 20, 200: 21}),
    (JOURNEY, "拨云见日", "探索{}处迷雾", 5, [1083], {3: 4, 10: 7, 30: 10, 60: 13, 120: 15, 250: 19, 500: 23, 1000: 26}),
    (JOURNEY, "山海寻珍", "在三千幻境采集{}资源", 5, [1023], {50000: 6, 200000: 7, 1000000: 8, 5000000: 9, 20000000: 14, 100000000: 19}),
    (JOURNEY, "春华秋实", "在仙田种植{}次", 4, [1017], {4: 4, 20: 5, 50: 7, 100: 9, 200: 12, 400: 14}),
    (JOURNEY, "除妖安民", "击败{}次妖怪", 13, [1041], {3: 4, 10: 6, 30: 10, 60: 12, 120: 14, 250: 17, 500: 21}),
    (JOURNEY, "妖王授首", "击败{}次妖王", 13, [1079], {1: 10, 5: 12, 10: 14, 30: 17, 60: 20}),
    (JOURNEY, "洗尽征尘", "在灵泉恢复道灵{}点元气", 3, [1010], {100: 5, 500: 7, 2000: 10, 10000: 15, 50000: 20}),
    (COMPANY, "初见故人", "加入或创建仙门", 8, [1077], {1: 4}),
    (COMPANY, "守望相助", "帮助同门{}次", 8, [1031], {5: 5, 20: 7, 50: 9, 100: 11, 300: 14, 1000: 19}),
    (COMPANY, "众志成城", "为仙门秘术捐献{}次", 8, [1032], {5: 5, 20: 7, 50: 9, 100: 11, 300: 14, 1000: 19}),
    (COMPANY, "对镜自照", "设置自己的头像", 14, [1043], {1: 3}),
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


def reward(level):
    """What raising a building to that level pays; jade joins after the sixth level, dew after the eleventh."""
    amount = neat(1000 * RATIO ** (level - 2))
    shares = [(3, 1), (4, 1), (5, 0.75), (6, 0.1)][: 2 + (level > 6) + (level > 11)]
    return [[1, currency, neat(amount * share)] for currency, share in shares]


def task_rows():
    """Title, what to do, icon, category, opening level, whether it follows the row before, goal and reward."""
    raised = [kind for kind in KINDS if kind.top > 1 and kind.number != 1]
    for kind in raised:
        opening = 2 if first_residence(kind) < 5 else 7
        for level in range(2, kind.top + 1):
            goal = [1003, kind.number, level]
            yield f"{kind.name}{numeral(level)}重", f"将{kind.name}升至{level}级", 1, BUILDING, opening, level > 2, goal, reward(level)
    for category, title, text, icon, goal, steps in CHAINS:
        for number, (amount, level) in enumerate(steps.items(), 1):
            name = f"{title}·{numeral(number)}" if len(steps) > 1 else title
            gifts = [[2, item, 1] for item in GIFTS.get(title, [])[:number][-1:]]
            purpose = text.format(short_number(amount) if goal == [GATHER] else amount)
            yield name, purpose, icon, category, 2, number > 1, [*goal, amount], [*reward(level), *gifts]


def make():
    rows = []
    for key, (name, purpose, icon, category, opening, follows, goal, goods) in enumerate(task_rows(), 1):
        previous = key - 1 if follows else 0
        rows.append([str(key), name, purpose, f"task_icon_{icon}", category, opening, previous, [goal], goods, 0])
    fields = ["id", "name", "purpose", "task_icon", "sort", "open_level", "pre_id", "condition", "reward", "loot_detail"]
    write_table("side_task", "text", fields, rows)
