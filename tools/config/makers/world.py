"""The world map and its seals: mines, temples with their guardians and runes, seal monsters and seal kings."""
from tables import Tables, write_table
from worldmap import CENTRES, COLUMNS, ROWS, area_of, distance, middle

from makers.buildings import COSTS
from makers.enemies import seal_group

# Mines: resource, its word, and the stock by level.
FOOD = [108000, 216000, 324000, 432000, 648000, 864000, 972000, 1080000, 1296000]
MINES = [
    (3, "仙果", FOOD),
    (4, "灵木", FOOD),
    (5, "玄玉", [stock * 3 // 4 for stock in FOOD]),
    (6, "晶露", [stock // 3 for stock in FOOD]),
    (7, "水晶", [10, 20, 30, 40, 60]),
]
ALLIANCE_YIELD = {9: 0.56, 10: 0.56, 11: 0.42, 12: 0.3}  # a second

# By block level: pairs of mine level and share for each of the four resources, and for crystal.
MINE_SHARES = [
    ([(1, 50), (2, 30), (3, 18)], [(1, 8)]),
    ([(2, 50), (3, 30), (4, 18)], [(1, 8)]),
    ([(3, 50), (4, 30), (5, 18)], [(1, 8)]),
    ([(4, 50), (5, 29), (6, 18)], [(1, 8), (2, 4)]),
    ([(4, 20), (5, 49), (6, 28)], [(1, 8), (2, 4)]),
]


def mine_rows():
    for resource, word, stocks in MINES:
        for level, stock in enumerate(stocks, 1):
            yield [str(resource * 100 + level), f"{level}级{word}矿", str(resource), level, stock, 0, ""]
    for (resource, output), (own, word, _) in zip(ALLIANCE_YIELD.items(), MINES):
        yield [f"{resource}01", f"仙门{word}矿", str(resource), 1, -1, output, f"icon_currency_{own:04}"]


def mine_template_rows():
    for level, (common, crystal) in enumerate(MINE_SHARES, 1):
        shares = [(resource, *share) for resource in (3, 4, 5, 6) for share in common] + [(7, *share) for share in crystal]
        yield [level, [[resource * 100 + mine, share] for resource, mine, share in shares]]


# Runes: first key of the five qualities, name, what it raises, effects as (category, id, value at quality 1), duration.
RUNES = [
    (101, "狂怒", "道灵攻击力", [(1, 51, 1)], 7200),
    (106, "坚壁", "道灵防御力", [(1, 52, 1)], 7200),
    (111, "生机", "道灵生命值", [(1, 50, 1)], 7200),
    (116, "疾风", "出手速度", [(1, 65, 3)], 7200),
    (121, "战意", "道灵攻击力与出手速度", [(1, 51, 0.5), (1, 65, 0.5)], 7200),
    (201, "寻珍", "采集速度", [(4, 70, 1)], 14400),
    (206, "摘星", "仙果采集速度", [(4, 35, 3)], 14400),
    (211, "伐木", "灵木采集速度", [(4, 36, 3)], 14400),
    (216, "开山", "玄玉采集速度", [(4, 37, 3)], 14400),
    (221, "汲露", "晶露采集速度", [(4, 38, 3)], 14400),
    (301, "丰饶", "资源产量", [(2, 71, 3)], 28800),
    (306, "甘霖", "仙果产量", [(2, 58, 5)], 28800),
    (311, "茂林", "灵木产量", [(2, 59, 5)], 28800),
    (316, "蕴玉", "玄玉产量", [(2, 60, 5)], 28800),
    (321, "凝露", "晶露产量", [(2, 61, 5)], 28800),
    (401, "清心", "体力恢复速度", [(9, 68, 3)], 28800),
    (406, "悟道", "获得的经验", [(9, 33, 3)], 28800),
    (411, "澄明", "体力恢复速度与获得的经验", [(9, 68, 0.5), (9, 33, 0.5)], 28800),
    (416, "伏妖", "对怪物的伤害与获得的经验", [(1, 32, 0.5), (9, 33, 0.5)], 28800),
    (421, "聚宝", "资源产量与采集速度", [(2, 71, 0.5), (4, 70, 0.5)], 28800),
    (501, "勤勉", "建造速度与修炼速度", [(2, 57, 1), (9, 6, 1)], 3600),
    (506, "巧匠", "建造速度", [(2, 57, 3)], 3600),
    (511, "静修", "修炼速度", [(9, 6, 3)], 3600),
    (601, "回春", "元气恢复速度", [(2, 39, 3)], 3600),
]
RUNE_GROWTH = (1, 3, 5, 7, 10)  # of values up to 1; greater ones grow by themselves with each quality
RUNES_NOT_DROPPED = {121, 411, 416, 421}
RARE_RUNE = 501  # guardians drop it from quality 3 on


def rune_value(value, quality):
    grown = value * (RUNE_GROWTH[quality - 1] if value <= 1 else quality)
    return int(grown) if grown == int(grown) else grown


def rune_rows():
    for kind, (first, name, what, effects, duration) in enumerate(RUNES, 1):
        for quality in range(1, 6):
            entries = [[11, category, effect, 0, rune_value(value, quality), duration] for category, effect, value in effects]
            yield [
                str(first + quality - 1), f"{name}符文{'ⅠⅡⅢⅣⅤ'[quality - 1]}", quality, f"runes_icon_{kind}", f"runes_img_{kind}",
                entries, 43200, 10, f"{what}提升{entries[0][4]}%",
            ]  # fmt: skip


# Guardians: name, waves of enemy numbers, how many characters of which rank should come, experience, and the shown runes.
GUARDIANS = [
    ("道场守护者", [[11], [12], [13]], "建议派遣6名琴心境以上的道灵", 2000, [102, 202, 302, 402, 507]),
    ("道院守护者", [[21, 22], [24, 25], [27, 28]], "建议集结12名乾元境以上的道灵", 4000, [103, 203, 303, 403, 503]),
    ("道台守护者", [[31, 32, 33], [34, 35, 36], [37, 38, 39]], "建议集结24名无相境以上的道灵", 10000, [104, 204, 304, 404, 504]),
    ("天道守护者", [[41, 42, 43], [44, 45, 46], [47, 48, 49]], "建议集结45名太清境的道灵", 20000, [105, 205, 305, 405, 505]),
]


def guardian_rows():
    dropped = [first for first, *_ in RUNES if first not in RUNES_NOT_DROPPED]
    for row, (name, waves, tips, exp, shown) in enumerate(GUARDIANS, 1):
        drop = [first + q - 1 for q in (row, row + 1) for first in dropped if q > 2 or first != RARE_RUNE]
        enemies = [[300000 + number for number in wave] for wave in waves]
        yield [
            row, name, enemies, tips, exp, "经验值", [[16, rune, 1, 70] for rune in drop],
            [[1, 1, exp]] + [[16, rune, 1] for rune in shown], 43200,
        ]  # fmt: skip


# Temples stand around the centre of their area, at these distances in columns and rows.
ALTARS = {401: (8, 3), 402: (2, 4), 403: (-2, -3), 404: (-6, 2), 405: (5, -4), 406: (-5, -5)}
SANCTUARIES = {601: (-4, 12), 602: (4, 11), 603: (-3, -11), 604: (3, -13)}
HOLY_SITES = {201: (-3, 7), 202: (2, 9), 203: (-2, -8), 204: (3, -6)}
TEMPLE = {101: (0, 0)}
SITES = {area: ALTARS | SANCTUARIES for area in range(1, 7)} | {area: HOLY_SITES for area in (7, 8, 9)} | {10: TEMPLE}
GATES = {
    701: [(1, 2), (2, 3), (3, 4), (4, 5), (5, 6), (6, 1)],
    501: [(1, 7), (6, 7), (2, 8), (3, 8), (4, 9), (5, 9)],
    301: [(7, 10), (8, 10), (9, 10)],
}
TEMPLE_LEVEL = {1: 4, 2: 3, 3: 3, 4: 2, 5: 2, 6: 1, 7: 1}
LIGHTS = ("yellow", "blue", "green")
TEMPLE_FIELDS = [
    "id", "area", "config_id", "goto_area", "name", "name_icon", "icon_temple", "temple_lv", "offset", "build_icon", "icon",
    "type", "story", "storey", "antecedent", "buff", "show_light", "battle_num", "boss", "leader_id", "boss_name", "reward",
    "protect", "time", "fight", "refresh",
]  # fmt: skip


def site_tile(area, offset):
    """The tile at that distance from the area's centre, nearer when it would leave the area or touch the map's edge."""
    column, row = CENTRES[area]
    for tenths in range(10, 0, -1):
        tile = column + offset[0] * tenths // 10, row + offset[1] * tenths // 10
        if area_of(*tile) == area and 0 < tile[0] < COLUMNS - 1 and 1 < tile[1] < ROWS - 2:
            return tile
    return CENTRES[area]


def gate_tile(area, other):
    """The tile of `area` at its border with the other, as near as can be to the way between the two centres."""
    (x1, y1), (x2, y2) = middle(*CENTRES[area]), middle(*CENTRES[other])
    half_way = round((x1 + x2) / 300 - 0.5), round((y1 + y2) / 75 - 1)
    tiles = [(column, row) for column in range(1, COLUMNS - 1) for row in range(2, ROWS - 2)]
    inside = [tile for tile in tiles if area_of(*tile) == area]
    border = [(c, r) for c, r in inside if other in {area_of(c - 1, r), area_of(c + 1, r), area_of(c, r - 2), area_of(c, r + 2)}]
    return min(border, key=lambda tile: (distance(tile, half_way), tile))


def temple_row(tile, kind, areas, leads_to, base):
    temple = base[str(kind)]
    return [
        f"{tile[0]}-{tile[1]}", areas, kind, leads_to, temple["name"], temple["name_icon"], f"icon_temple_{temple['type']}",
        TEMPLE_LEVEL[temple["type"]], 1, temple["build_icon"], f"icon_build_{kind}", temple["type"], temple["story"],
        temple["storey"], temple["antecedent"], temple["buff"], LIGHTS[kind % 100 % 3 - 1], temple["battle_num"] * 4 // 5,
        temple["boss"], temple["leader_id"], temple["boss_name"], temple["reward"], temple["protect"], temple["time"],
        temple["fight"], temple["refresh"],
    ]  # fmt: skip


def temple_rows(base):
    for area, sites in SITES.items():
        for kind, offset in sites.items():
            yield temple_row(site_tile(area, offset), kind, [area], [0], base)
    for kind, pairs in GATES.items():
        for pair in pairs:
            yield temple_row(gate_tile(*pair), kind, list(pair), list(pair), base)


# What is told of the monsters behind the seals, by their look.
LORE = {
    "狌狌": "形似猿猴，伏地能行，直立善走。它记得每一个过客的往事，却总也猜不到自己的将来。",
    "山猪精": "在后山拱了三百年的土，拱出一身钢鬃与一副坏脾气。",
    "蛊雕": "似雕而生角，啼声如婴孩。循声而去的旅人，少有能回来的。",
    "青竹蛇": "缠在竹梢上修行的小蛇，竹叶落尽之时便是它下山之日。",
    "鸣蛇": "四翼而鸣，声如击磬。它飞过的地方，溪水三日不流。",
    "鲛人": "泣泪成珠，织水为绡。被盗走鲛珠之后，再不肯信岸上的人。",
    "土蝼": "状如羊而四角，性嗜食人。山民在隘口堆石为垒，只为挡它一夜。",
    "长右": "四耳之猴，鸣如长吟。它一开口，便有大水漫过郊野。",
    "狰": "赤豹之身，五尾一角，击石之声自深谷中来，闻者莫辨远近。",
    "朱厌": "白首赤足，见则兵戈大起。它并不好战，只是总被战火引来。",
    "穷奇": "虎身而生翼，闻人争斗，便去吞那有理的一方。善恶在它口中，从来是颠倒的。",
    "梼杌": "傲狠难驯，不可教训，不知话言。封印它的石柱，每十年便要换上一根。",
    "饕餮": "食尽千村仍不知饱，最后连自己的身躯也吞了下去，只余一首一口。",
    "混沌": "无面无目，浑敦无窍，却识歌舞。世人为它凿开七窍，它便不再是它。",
    "相柳": "九首蛇身，食于九山。它所经之处尽成毒泽，禹杀之，三掘其土而三陷。",
}
SEALS, SEAL_KINGS = range(1, 26), range(26, 31)
SEAL_FIELDS = [
    "id", "type", "level", "full_img", "name", "story", "prepose", "weights", "suggest_fight", "tips", "enemy_id", "battle_map",
    "leader_id", "attack_type", "cost", "summon", "rewardid", "reward_exp", "show_reward",
]  # fmt: skip


def food_packs(level):
    """What a seal holds of food, and as much of wood; later on a hundredth of what the residence's next level costs."""
    amount = max(2000 * level, COSTS[level - 1] / 100)
    item, size = (103, 50000) if amount >= 250000 else (102, 10000) if amount >= 50000 else (101, 1000)
    return [(item, round(amount / size)), (item + 100, round(amount / size))]


def seal_rows(tables):
    for seal in (*SEALS, *SEAL_KINGS):
        king = seal in SEAL_KINGS
        level = seal - SEALS[-1] if king else seal
        team = [200000 + seal * 100 + slot for slot in range(1, (3 if king else seal_group(level)) + 1)]
        look = tables["enemy_show"][tables["enemy"][str(team[0])]["show_id"]]
        # Fewer than a rally may hold by the time that this king comes.
        tips = f"建议集结{10 * level}名道灵共同讨伐" if king else ""
        if king:
            reward = [(504, level), (1301, 3 * level), (2803, 2 * level), (102, 5 * level), (202, 5 * level), (2905, 10 * level)]
        else:
            reward = [(502, 1), (1301, 1), (2801, level), *food_packs(level), (2905, level)]
        yield [
            str(seal), 2 if king else 1, level, look["small_img"], look["name"], "\t" + LORE[look["name"]], [1, 0], 10,
            (1000 if king else 100) * level, tips, team, "zhuling", 1, "1", 50, "", seal, (1000 if king else 100) * level,
            [[2, item, count] for item, count in reward],
        ]  # fmt: skip


TIERS = (5, 15, 30, 40, 50, 60, 70, 80, 90, 100)


def seal_reward_rows():
    for row in (*SEALS, *SEAL_KINGS):
        yield [row] + [[[2, 2801, row, mark], [2, 1301, 1, mark], [2, 3022, row, mark]] for mark in TIERS]


def make():
    tables = Tables()
    write_table("mine", "text", ["id", "name", "resource", "level", "reserves", "yield", "icon"], mine_rows())
    write_table("mine_template", "number", ["id", "mine_array"], mine_template_rows())
    rune_fields = ["id", "name", "quality", "icon", "img", "effect", "lifetime", "plucktime", "story"]
    write_table("temple_runes", "text", rune_fields, rune_rows())
    guardian_fields = ["id", "enemy_name", "enemy", "tips", "exp", "name", "drop", "show_drop", "lifetime"]
    write_table("temple_fight", "number", guardian_fields, guardian_rows())
    write_table("temple", "text", TEMPLE_FIELDS, temple_rows(tables["temple_base"]))
    write_table("seal", "text", SEAL_FIELDS, seal_rows(tables))
    write_table("seal_reward", "number", ["id"] + [f"reward_{n}" for n in range(1, 11)], seal_reward_rows())
