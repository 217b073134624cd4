"""The chain of main tasks. The first eleven are fixed; each later one stands after the level of the residence that it needs.

Every task pays a share of what the residence's next level costs, and a handful of experience for the characters.
While the residence takes its days, tasks about what players do daily stand in between, so that one is done every other day.
"""
import itertools
import math

from tables import Tables, write_table

from makers.buildings import COSTS, RESOURCES, neat
from makers.items import short_number

FIXED = 11
CRYSTAL, ITEM, CARD = 7, 2, 4
BUILDING, GROWTH, FARM, MAP, STORY, CARDS, SEAL, SUMMON, FORGE = 1, 2, 4, 5, 6, 7, 13, 17, 18  # numbers of the icons

# What goes on in the land, from the residence's level on.
STORIES = {
    4: "远处的山渐渐有了颜色。田里要有收成，心里才有底气往前走。",
    7: "结识的道灵越来越多，仙府也热闹起来。人多了，路便不觉得远。",
    10: "迷雾散去，妖气也露出了踪迹。走得越远，越要记得带上同伴。",
    13: "山河图上的空白少了许多。墨影却也跟得更近，脚步不能停。",
    16: "天工阁的炉火亮到了深夜。是时候为同伴打磨一副趁手的灵器了。",
    19: "昆仑的雪在天边隐约发亮。有人在那里等了很久，莫再迟到。",
    22: "图上只剩最后几处留白。不必着急，把每一笔都落在该落的地方。",
}


def raised(title, name, building, level, *more):
    return title, f"将{name}升至{level}级", BUILDING, [1003, building, level], *more


def chapters(title, count, *more):
    return title, f"通关{count}次主线关卡", STORY, [1025, count], *more


def levels(title, level, *more):
    return title, f"使3名道灵达到{level}级", CARDS, [1027, level, 3], *more


def stars(title, star, *more):
    return title, f"使3名道灵达到{star}星", CARDS, [1028, star, 3], *more


def monster(title, level, *more):
    return title, f"击败{level}级妖怪1次", SEAL, [1042, level, 1], *more


def research(title, times, *more):
    return title, f"修炼{times}次心法", GROWTH, [1006, times], *more


def gather(title, amount, *more):
    return title, f"在三千幻境采集{short_number(amount)}资源", MAP, [1023, amount], *more


def explore(title, count, *more):
    return title, f"探索{count}处迷雾", MAP, [1083, count], *more


def forge(title, tier, quality, *more):
    return title, f"锻造1件{tier}灵器", FORGE, [1054, quality, 1], *more


def sow(title, count, *more):
    return title, f"在仙田种植{count}次", FARM, [1017, count], *more


def fight(title, count, *more):
    return title, f"击败{count}次妖怪", SEAL, [1041, count], *more


def draw(title, count, *more):
    return title, f"绘制{count}次绘卷", SUMMON, [1052, count], *more


def unlock(title, name, building, *more):
    return title, f"解锁{name}", BUILDING, [1001, building], *more


# Title, what to do, icon and goal, then the goods that it gives besides; a number stands for "raise the residence to it".
TASKS = [
    unlock("建木参天", "建木林", 8),
    5,
    unlock("山腹藏玉", "玄玉矿", 9),
    chapters("青要山行", 5, [ITEM, 2901, 1], [CARD, 20004, 1]),
    levels("三人同行", 5),
    sow("四时耕耘", 8, [1, CRYSTAL, 30]),
    draw("落笔成灵", 1, [ITEM, 2501, 3]),
    6,
    gather("初入幻境", 20000),
    explore("雾中寻路", 5),
    chapters("寒潭余波", 10, [ITEM, 2601, 10], [ITEM, 2720004, 10]),  # for a skill of the character who came before
    7,
    ("术法精进", "提升道灵术法1次", CARDS, [1030, 1], [ITEM, 2801, 20]),
    levels("渐入佳境", 10, [ITEM, 2507, 3]),
    ("星光初绽", "为道灵升星1次", CARDS, [1029, 1]),
    chapters("云开雷泽", 15, [ITEM, 801, 5]),
    8,
    unlock("炉火初燃", "天工阁", 17),
    research("勤参不辍", 10, [ITEM, 1405, 5]),
    chapters("海棠入梦", 20, [ITEM, 2504, 2]),
    9,
    monster("深入妖巢", 6, [ITEM, 3202, 2]),
    gather("满载而归", 5000000, [ITEM, 1501, 1]),
    chapters("第一卷山河", 25, [ITEM, 2902, 1]),
    stars("双星映月", 2, [ITEM, 2603, 5]),
    10,
    unlock("晨露成池", "晶露池", 10),
    levels("同进同退", 15),
    explore("行遍荒野", 20, [ITEM, 802, 3]),
    chapters("泽国行舟", 30, [ITEM, 2502, 1]),
    raised("仓廪渐丰", "宝库", 13, 8),  # a full one lets harvests wait
    11,
    monster("妖氛渐浓", 10, [ITEM, 3203, 1]),
    research("融会贯通", 30, [ITEM, 1406, 5]),
    chapters("崖上叩石", 40, [ITEM, 2601, 50]),
    12,
    levels("独当一面", 20, [ITEM, 1407, 3], [ITEM, 2720004, 40]),
    ("炉火纯青", "提升道灵术法5次", CARDS, [1030, 5]),
    monster("镇守一方", 12, [ITEM, 2905, 10]),
    raised("炉香不断", "修炼", 3, 9),  # what can be researched ends at its level
    13,
    chapters("第二卷山河", 50, [ITEM, 2902, 1]),
    gather("山海丰饶", 15000000, [ITEM, 1502, 1]),
    raised("万物有藏", "宝库", 13, 10),
    14,
    monster("直面凶兽", 14, [ITEM, 3204, 1]),
    explore("踏遍青山", 90, [ITEM, 803, 3]),
    stars("三星照夜", 3, [ITEM, 2508, 2]),
    raised("静室长明", "修炼", 3, 10),
    15,
    chapters("赤水寒声", 60, [ITEM, 1408, 3]),
    chapters("第三卷山河", 75, [ITEM, 2902, 2], [ITEM, 2201, 3], [ITEM, 181011, 30]),  # for the drawing after next
    16,
    levels("道心坚定", 30, [ITEM, 1409, 2]),
    ("残图新补", "合成1张灵器图纸", FORGE, [1053, 1], [ITEM, 1901, 40]),
    forge("第一件灵器", "白阶", 1, [ITEM, 2102, 30]),
    chapters("幽都夜行", 85, [ITEM, 2503, 2], [ITEM, 2508, 8]),
    17,
    forge("炉中新火", "黄阶", 2, [ITEM, 1903, 20]),
    chapters("第四卷山河", 100, [ITEM, 2902, 2]),
    monster("百妖退避", 17, [ITEM, 3204, 2]),
    18,
    stars("四星连珠", 4, [ITEM, 2107, 15]),
    research("学无止境", 100, [ITEM, 1410, 2]),
    19,
    levels("道行深厚", 40, [ITEM, 1411, 1]),
    chapters("第五卷山河", 125, [ITEM, 2902, 3]),
    gather("聚宝成山", 100000000, [ITEM, 804, 3]),
    explore("云外有山", 265, [ITEM, 2107, 15]),
    20,
    forge("神兵在手", "玄阶", 3, [ITEM, 1904, 20]),
    chapters("第六卷山河", 150, [ITEM, 2902, 3], [ITEM, 2509, 3]),
    monster("镇妖入画", 20, [ITEM, 2114, 15]),
    21,
    chapters("蓬莱问路", 165, [ITEM, 2114, 15]),
    monster("群妖低首", 21, [ITEM, 2905, 50]),
    22,
    chapters("第七卷山河", 175, [ITEM, 2902, 5], [ITEM, 2503, 6]),
    stars("五星同辉", 5, [ITEM, 1412, 1]),
    levels("道法自然", 50, [ITEM, 1905, 10]),
    23,
    forge("天工开物", "地阶", 4, [ITEM, 2121, 15]),
    monster("九首归山", 23, [ITEM, 2121, 15]),
    24,
    chapters("补完山河", 200, [ITEM, 1413, 1], [ITEM, 2902, 10]),
    25,
]  # fmt: skip

# The day on which a player with four short visits a day reaches a level of the residence.
REACHED = {
    11: 9.4, 12: 12.5, 13: 17.4, 14: 23.3, 15: 30.3, 16: 37.4, 17: 46.8, 18: 56.2, 19: 67.6, 20: 82.5, 21: 99.5, 22: 117, 23: 137.6,
    24: 158.3, 25: 182.8,
}  # fmt: skip
BUSY_DAYS, BUSY_WAIT, LATE_WAIT = 90, 1.35, 3  # how many days a task may take until then, and later

# What such a player does every day: the title, the task, how much of it is done by a day (so many times the day, and so many
# more), and in what steps it is told.
HABITS = [
    ("拨雾见山", explore, 3.92, 0, 5),
    ("春种秋收", sow, 16, 4, 10),
    ("荡妖除祟", fight, 5.6, -14, 5),
    ("挥毫入画", draw, 7.95, -17, 10),
]
HABIT_SHARE = 1 / 3  # of what other tasks pay


def numeral(number):
    digits = " 一二三四五六七八九"
    tens, ones = divmod(number, 10)
    return ((digits[tens] if tens > 1 else "") + "十" if tens else "") + digits[ones].strip()


def habits(level, done):
    """The tasks for the days in which the residence rises from that level; `done` counts those before."""
    if level not in REACHED or level + 1 not in REACHED:
        return
    days = REACHED[level + 1] - REACHED[level]
    steps = math.ceil(days / (BUSY_WAIT if REACHED[level] < BUSY_DAYS else LATE_WAIT))
    for step in range(1, steps):
        place, turn = divmod(done + step - 1, len(HABITS))
        title, task, each_day, more, unit = HABITS[turn]
        amount = each_day * (REACHED[level] + days * step / steps) + more
        yield task(f"{title}·其{numeral(place + 1)}", round(amount / unit) * unit)


def residence(level):
    name = numeral(level)
    gifts = [[1, CRYSTAL, 10 * (level // 2 + 1)], [ITEM, 2901, 1 + level // 8]]
    return f"仙府{name}重", f"将仙府升至{level}级", BUILDING, [1003, 1, level], *gifts


def share(level):
    """What part of the next level's costs a task pays: less later on, when more tasks stand between two levels."""
    return min(max(0.45 - 0.025 * level, 0.15), 0.25)


# Experience items by the residence's level: from which on, the item, and how many.
EXPERIENCE = [(4, 2802, 6), (7, 2802, 8), (8, 2803, 3), (10, 2803, 4), (12, 2804, 2), (15, 2804, 3), (18, 2804, 5), (21, 2805, 2)]


def reward(level, gifts, part_of_it=1):
    cost = COSTS[level - 1] * share(level) * part_of_it
    goods = [[1, kind, neat(cost * part)] for kind, first, part in RESOURCES if level >= first]
    item, count = next((item, count) for first, item, count in reversed(EXPERIENCE) if level >= first)
    return [*goods, *gifts, [ITEM, item, count]]


def chain():
    """Each task with the level of the residence at which it stands, and what part of the usual goods it pays."""
    level, done = 4, 0
    for task in TASKS:
        if not isinstance(task, int):
            yield task, level, 1
            continue
        for habit in habits(level, done):
            yield habit, level, HABIT_SHARE
            done += 1
        yield residence(task), level, 1
        level = task


def rows():
    fixed = [list(row.values()) for _, row in itertools.islice(Tables()["main_task"], FIXED)]
    yield from fixed
    before = int(fixed[-1][0])
    for key, ((title, purpose, icon, goal, *gifts), level, part) in enumerate(chain(), FIXED + 1):
        story = next(text for first, text in reversed(STORIES.items()) if level >= first)
        yield [str(key), title, story, purpose, f"task_icon_{icon}", before, [goal], reward(level, gifts, part), 0]
        before = key


def make():
    fields = ["id", "name", "story", "purpose", "task_icon", "pre_id", "condition", "reward", "loot_detail"]
    write_table("main_task", "text", fields, list(rows()))
