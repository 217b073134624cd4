"""Technology: the alliance's two trees and the player's two trees, one row for each level.

A tree is a list of columns. A technology needs those of the column before that stand at its height, so that every
technology but the last leads on to another one.
"""
from collections import namedtuple

from tables import effect_categories, write_table

EVERY_RACE, HEAVEN, BEAST, SPIRIT, HUMAN = range(5)

Node = namedtuple("Node", "id column place places needs tech")


def tree(first_id, columns):
    """Numbers the technologies of the columns in order and links each to those beside it in the column before."""
    number, before = first_id, []
    for column, techs in enumerate(columns, 1):
        ids = range(number, number + len(techs))
        for place, tech in enumerate(techs):
            low, high = place * len(before), (place + 1) * len(before)
            beside = [n for i, n in enumerate(before) if i * len(techs) < high and (i + 1) * len(techs) > low]
            yield Node(number, column, place, len(techs), beside, tech)
            number += 1
        before = ids


def needs(node, level, needed_level, top):
    """The level before, or for the first level the technologies that lead here."""
    if level > 1:
        return [node.id * 100 + level - 1]
    return [other * 100 + min(needed_level, top[other]) for other in node.needs] or [0]


def round_up(number):
    """To two leading digits."""
    step = 10 ** max(len(str(int(number))) - 2, 0)
    return -int(-number // step) * step


# --- The alliance's technologies ---

Shared = namedtuple("Shared", "name story effects levels", defaults=(10,))
# An effect: id, race, and its values by level or the value that each level adds.
ALLIANCE_TREES = {
    1: [
        [
            Shared("精诚合作", "提升每次仙门帮助减少的时间", [(29, EVERY_RACE, (15, 30, 45, 75, 120))], 5),
            Shared("广纳贤才", "提升仙门可容纳的成员人数", [(30, EVERY_RACE, 2)]),
        ],
        [
            Shared("仙果丰登", "提升全体成员的仙果产量", [(58, EVERY_RACE, 1)]),
            Shared("灵木繁茂", "提升全体成员的灵木产量", [(59, EVERY_RACE, 1)]),
            Shared("玄玉满山", "提升全体成员的玄玉产量", [(60, EVERY_RACE, 1)]),
        ],
        [
            Shared("巧夺天工", "提升全体成员的建造速度", [(57, EVERY_RACE, 1)]),
            Shared("地脉涌灵", "发动后，全体成员的一种资源采集速度大幅提升", [(e, EVERY_RACE, (10, 15, 20, 25, 30)) for e in (35, 36, 37, 38)], 5),
            Shared("静心悟道", "提升全体成员的修炼速度", [(6, EVERY_RACE, 1)]),
            Shared("晶露充盈", "提升全体成员的晶露产量", [(61, EVERY_RACE, 1)]),
        ],
        [
            Shared("仙果采撷", "提升全体成员的仙果采集速度", [(35, EVERY_RACE, 1)]),
            Shared("灵木采伐", "提升全体成员的灵木采集速度", [(36, EVERY_RACE, 1)]),
            Shared("玄玉开采", "提升全体成员的玄玉采集速度", [(37, EVERY_RACE, 1)]),
            Shared("晶露收集", "提升全体成员的晶露采集速度", [(38, EVERY_RACE, 1)]),
        ],
        [
            Shared("仓廪丰实", "提升仙门仓库的存储容量", [(41, EVERY_RACE, 5)]),
            Shared("广立界碑", "提升仙门可拥有的界碑数量", [(43, EVERY_RACE, 2)], 5),
            Shared("点石成碑", "提升点亮界碑的速度", [(31, EVERY_RACE, 2)]),
            Shared("泉润元神", "提升全体成员的疗愈速度", [(39, EVERY_RACE, 1)]),
        ],
        [
            Shared("惜物省工", "降低点亮界碑的资源消耗", [(42, EVERY_RACE, 1)]),
            Shared("固若金汤", "提升仙门建筑的耐久", [(44, EVERY_RACE, 2)]),
            Shared("水晶开采", "提升全体成员的水晶采集速度", [(56, EVERY_RACE, 1)]),
            Shared("乾坤纳物", "提升全体成员的宝库存储上限", [(62, EVERY_RACE, 2)]),
        ],
        [
            Shared("点化灵脉", "发动后，在仙门领地召唤可供采集的资源点", [(40, EVERY_RACE, (15, 18, 21, 25, 30))], 5),
            Shared("行气如云", "提升全体成员的体力恢复速度", [(68, EVERY_RACE, 1)], 5),
            Shared("满载而归", "采集后有机会获得额外资源", [(81, EVERY_RACE, 1)], 5),
        ],
    ],
    2: [
        [Shared("同仇敌忾", "提升全体成员的道灵攻击", [(51, EVERY_RACE, 0.5)])],
        [
            Shared("铜墙铁壁", "提升全体成员的道灵防御", [(52, EVERY_RACE, 0.5)]),
            Shared("生生不息", "提升全体成员的道灵生命", [(50, EVERY_RACE, 0.5)]),
        ],
        [
            Shared("天族奋勇", "提升全体成员的天族道灵攻击", [(51, HEAVEN, 1)]),
            Shared("妖族奋勇", "提升全体成员的妖族道灵攻击", [(51, BEAST, 1)]),
            Shared("灵族奋勇", "提升全体成员的灵族道灵攻击", [(51, SPIRIT, 1)]),
            Shared("人族奋勇", "提升全体成员的人族道灵攻击", [(51, HUMAN, 1)]),
        ],
        [
            Shared("天族坚守", "提升全体成员的天族道灵防御", [(52, HEAVEN, 1)]),
            Shared("妖族坚守", "提升全体成员的妖族道灵防御", [(52, BEAST, 1)]),
            Shared("灵族坚守", "提升全体成员的灵族道灵防御", [(52, SPIRIT, 1)]),
            Shared("人族坚守", "提升全体成员的人族道灵防御", [(52, HUMAN, 1)]),
        ],
        [
            Shared("战意沸腾", "发动后，全体成员获得的经验与道灵攻击提升", [(33, EVERY_RACE, (10, 12, 14, 17, 20)), (51, EVERY_RACE, (2, 3, 4, 5, 6))], 5),
            Shared("集结先锋", "提升集结队伍的攻击", [(69, EVERY_RACE, 1)]),
            Shared("集结壁垒", "提升集结队伍的防御", [(80, EVERY_RACE, 1)]),
            Shared("斩妖除魔", "提升全体成员对怪物的伤害", [(32, EVERY_RACE, 1)]),
        ],
        [
            Shared("攻城拔寨", "提升进攻仙门建筑时的攻击", [(72, EVERY_RACE, 1)]),
            Shared("摧枯拉朽", "提升进攻仙门建筑时的伤害", [(75, EVERY_RACE, 1)]),
            Shared("驻防之锋", "提升驻守仙门建筑时的攻击", [(76, EVERY_RACE, 1)]),
            Shared("驻防之壁", "降低驻守仙门建筑时受到的伤害", [(73, EVERY_RACE, 1)]),
        ],
        [
            Shared("身轻如燕", "提升全体成员的道灵出手速度", [(65, EVERY_RACE, 1)], 5),
            Shared("护送有方", "提升采集队伍的防御", [(82, EVERY_RACE, 2)], 5),
            Shared("浩荡之师", "提升仙门集结可容纳的道灵数量", [(5, EVERY_RACE, 3)], 5),
            Shared("闻令而动", "减少集结进攻的准备时间", [(45, EVERY_RACE, 10)], 5),
        ],
        [
            Shared("百战之锋", "大幅提升全体成员的道灵攻击", [(51, EVERY_RACE, 1)]),
            Shared("不动如山", "大幅提升全体成员的道灵防御", [(52, EVERY_RACE, 1)]),
            Shared("万灵护体", "发动后，全体成员的道灵开战时获得护盾，且防御提升", [(46, EVERY_RACE, (90, 95, 100, 110, 120)), (52, EVERY_RACE, (1, 2, 3, 4, 5))], 5),
        ],
    ],
}  # fmt: skip
RESEARCH_COST = (150000, 200000, 300000, 500000, 800000, 1100000, 1450000, 1850000, 2300000, 2800000)  # alliance points
DONATIONS = [(3, 1000), (4, 1000), (5, 750), (6, 250)]  # by column, in turn
SKILLS = (1007, 1022, 2012, 2026)
ALLIANCE_NEEDED_LEVEL = 5
ALLIANCE_FIELDS = [
    "id", "guild_tech_id", "level", "name", "sort", "icon", "story", "is_group", "effect", "power", "pre_id", "need_item",
    "need_time", "tech_number", "donate_item", "is_skill",
]  # fmt: skip


def effect_entries(effects, level, category):
    values = [(e, race, v[level - 1] if isinstance(v, tuple) else v * level) for e, race, v in effects]
    return [[11, category[e], e, race, int(v) if v == int(v) else v, -1] for e, race, v in values]


def alliance_rows(category):
    for sort, columns in ALLIANCE_TREES.items():
        nodes = list(tree(sort * 1000 + 1, columns))
        top = {node.id: node.tech.levels for node in nodes}
        for node in nodes:
            tech, depth = node.tech, node.column - 1
            fights = category[tech.effects[0][0]] == 1
            donation, amount = DONATIONS[depth % len(DONATIONS)]
            for level in range(1, tech.levels + 1):
                yield [
                    f"{node.id}{level:02}", node.id, level, tech.name, sort, f"guild_tech_icon_{node.id}", tech.story, 0,
                    effect_entries(tech.effects, level, category), 50 * level * node.column if fights else 0,
                    needs(node, level, ALLIANCE_NEEDED_LEVEL, top),
                    [[12, 13, RESEARCH_COST[level - 1] * (4 + depth) // 4]], 7200 * node.column, 50000 * level * (4 + depth) // 4,
                    [[1, donation, amount]], node.id in SKILLS,
                ]  # fmt: skip


# --- The player's technologies ---

Own = namedtuple("Own", "name story effects grade levels")  # the grade of level 1; each level is one grade more
NUMERALS = "ⅠⅡⅢⅣⅤ"
TOP_GRADE = 25

# Town and gathering: five rounds of these columns. A family joins in the round that is named last, and counts from there.
FAMILIES = {
    "food": ("仙果满园", "提升仙田的仙果产量", 58, 1),
    "wood": ("建木成荫", "提升建木林的灵木产量", 59, 1),
    "build": ("巧夺天工", "提升建筑的建造速度", 57, 1),
    "jade": ("玄玉生辉", "提升玄玉矿的玄玉产量", 60, 1),
    "train": ("静心悟道", "提升心法的修炼速度", 6, 1),
    "pick food": ("仙果采撷", "提升野外采集仙果的速度", 35, 1),
    "pick wood": ("灵木采伐", "提升野外采集灵木的速度", 36, 1),
    "pick jade": ("玄玉开采", "提升野外采集玄玉的速度", 37, 1),
    "heal": ("泉润元神", "提升灵泉的疗愈速度", 39, 1),
    "reiki": ("晶露凝华", "提升晶露池的晶露产量", 61, 1),
    "pick reiki": ("晶露收集", "提升野外采集晶露的速度", 38, 2),
    "pick crystal": ("水晶开采", "提升野外采集水晶的速度", 56, 3),
    "store": ("乾坤纳物", "提升宝库的存储上限", 62, 1),
}
ROUND = [
    ["food", "wood"],
    ["build", "jade", "train"],
    ["pick food", "pick wood", "pick jade", "heal"],
    ["reiki", "pick reiki", "pick crystal", "store"],
]
OPENERS = {1: ("玄玉", 37), 2: ("晶露", 38), 3: ("水晶", 56)}  # what a round begins with


def town_columns():
    for number in range(1, len(NUMERALS) + 1):
        grade = 5 * number - 4
        if number in OPENERS:
            what, effect = OPENERS[number]
            yield [Own(f"{what}采集", f"大幅提升野外采集{what}的速度", [(effect, EVERY_RACE, 10)], grade, 1)]
        for column in ROUND:
            kinds = [FAMILIES[kind] for kind in column if FAMILIES[kind][3] <= number]
            yield [Own(name + NUMERALS[number - first], story, [(effect, EVERY_RACE, 1)], grade, 5) for name, story, effect, first in kinds]


RACES = {HEAVEN: "天族", BEAST: "妖族", HUMAN: "人族", SPIRIT: "灵族"}  # in the order of their technologies


def realm(name, grade):
    """One breakthrough for each race, after which its characters may rise to the realm."""
    rise = grade // 5 * 2
    return [
        Own(f"{race}·{name}", f"{race}道灵突破至{name}境，生命、攻击与防御提升", [(effect, code, rise) for effect in (50, 51, 52)], grade, 1)
        for code, race in RACES.items()
    ]


def battle(grade, *techs):
    return [Own(name, story, [(effect, EVERY_RACE, 1)], grade, 5) for name, story, effect in techs]


def of_races(grade, name, what, effect):
    return [Own(race + name, f"提升{race}道灵的{what}", [(effect, code, 1)], grade, 5) for code, race in RACES.items()]


BATTLE_COLUMNS = [
    battle(1, ("固本培元Ⅰ", "提升全体道灵的生命", 50)),
    battle(
        1,
        ("锋芒初露Ⅰ", "提升全体道灵的攻击", 51),
        ("铜皮铁骨Ⅰ", "提升全体道灵的防御", 52),
        ("身轻如燕Ⅰ", "提升全体道灵的出手速度", 65),
        ("斩妖除魔Ⅰ", "提升对怪物的伤害", 32),
    ),
    realm("琴心", 6),
    battle(6, ("历练有成", "提升战斗获得的经验", 33), ("吐纳归元", "提升体力的恢复速度", 68), ("斩妖除魔Ⅱ", "提升对怪物的伤害", 32)),
    battle(6, ("固本培元Ⅱ", "提升全体道灵的生命", 50), ("锋芒初露Ⅱ", "提升全体道灵的攻击", 51), ("铜皮铁骨Ⅱ", "提升全体道灵的防御", 52)),
    realm("乾元", 11),
    battle(
        11,
        ("同心协力", "提升参与集结时的攻击", 69),
        ("众志成城", "提升参与集结时的防御", 80),
        ("护送有方", "提升采集队伍的防御", 82),
        ("身轻如燕Ⅱ", "提升全体道灵的出手速度", 65),
        ("攻城拔寨", "提升进攻仙门建筑时的攻击", 72),
    ),
    realm("无相", 16),
    of_races(16, "战意", "攻击", 51),
    of_races(16, "守心", "防御", 52),
    battle(21, ("固本培元Ⅲ", "提升全体道灵的生命", 50), ("锋芒初露Ⅲ", "提升全体道灵的攻击", 51), ("铜皮铁骨Ⅲ", "提升全体道灵的防御", 52)),
    realm("太清", 25),
]  # fmt: skip

# The first five grades; after them costs grow by a quarter, times by a fifth and power by a seventh for each grade.
COSTS, TIMES, POWERS = [5000, 10000, 20000, 40000, 80000], [600, 900, 2000, 5000, 10000], [44, 98, 205, 450, 900]
for _grade in range(6, TOP_GRADE + 1):
    COSTS.append(COSTS[-1] * 1.25)
    TIMES.append(TIMES[-1] * 1.2)
    POWERS.append(POWERS[-1] * 8 / 7)
FIRST_STEP = (5, [[1, 3, 100], [1, 4, 100]], 5)  # power, cost and seconds of the very first technology

TOWN_VALUES, BATTLE_VALUES = (1, 3, 6, 10, 15), (1, 2, 3, 4, 5)
ROW_OF_FIVE = {1: (3,), 2: (2, 4), 3: (1, 3, 5), 4: (1, 2, 4, 5), 5: (1, 2, 3, 4, 5)}
OWN_NEEDED_LEVEL = 3
OWN_FIELDS = [
    "id", "personal_tech_type", "name", "sort", "icon", "story", "is_group", "effect", "power", "pre_id", "position",
    "need_build_level", "need_item", "need_time",
]  # fmt: skip


def research_cost(grade):
    """Food and wood; jade from the second grade on, reiki from the eleventh."""
    amount = COSTS[grade - 1]
    shares = [(3, 1), (4, 1)] + [(5, 0.75)] * (grade > 1) + [(6, 0.1)] * (grade > 10)
    return [[1, currency, round_up(amount * share)] for currency, share in shares]


def own_rows(category):
    for sort, columns in ((1, town_columns()), (2, BATTLE_COLUMNS)):
        nodes = list(tree(sort * 100 + 1, columns))
        top = {node.id: node.tech.levels for node in nodes}
        for node in nodes:
            tech, power = node.tech, 0
            growth = BATTLE_VALUES if category[tech.effects[0][0]] == 1 else TOWN_VALUES
            for level in range(1, tech.levels + 1):
                grade = tech.grade + level - 1
                power += POWERS[grade - 1]
                total, cost, seconds = round(power), research_cost(grade), round_up(TIMES[grade - 1])
                if node.id == 101:
                    total, cost, seconds = FIRST_STEP
                yield [
                    f"{node.id}{level:02}", node.id, tech.name, sort, f"personal_tech_icon_{node.id}01", tech.story, 0,
                    [[11, category[e], e, race, growth[level - 1] * value, -1] for e, race, value in tech.effects], total,
                    needs(node, level, OWN_NEEDED_LEVEL, top), [node.column, ROW_OF_FIVE[node.places][node.place], 5], grade,
                    cost, seconds,
                ]  # fmt: skip


def make():
    category = effect_categories()
    write_table("guild_tech", "text", ALLIANCE_FIELDS, alliance_rows(category))
    write_table("personal_tech", "text", OWN_FIELDS, own_rows(category))
