"""Equipment: the pieces, what forging them costs and what taking them apart returns.

An id is the quality, a two-digit series and the slot; quality and series together name the suit. Series 01 to 04 serve
one race each, 05 every race, 06 gathering, 07 sieges and garrisons.
"""
from tables import Tables, effect_categories, write_table

EVERY_RACE, HEAVEN, BEAST, SPIRIT, HUMAN = range(5)
LEVEL = {1: 10, 2: 20, 3: 30, 4: 40, 5: 50}
POWER = {1: 100, 2: 200, 3: 400, 4: 800, 5: 1600}
FORGE_COST = {1: 30000, 2: 250000, 3: 600000, 4: 1500000, 5: 4000000}  # currency 6
CHIPS_FOR_DRAWING = 30

# The beginner's pieces: name, effect id, race and value of their one attribute, and the material with its count.
FIRST_PIECES = [
    ("寒月剑", (32, 0, 3), (1601, 35)),
    ("半月面", (51, 1, 3), (1606, 25)),
    ("上弦襦衣", (51, 2, 3), (1611, 25)),
    ("明月护手", (51, 3, 3), (1616, 20)),
    ("上弦襦裳", (51, 4, 3), (1601, 25)),
    ("上弦布鞋", (70, 0, 3), (1611, 20)),
]

# By series: its weapon, and the name of the pieces that belong to no suit for each quality.
SERIES = {
    1: ("剑", {2: "弹歌", 3: "问心", 4: "化蝶", 5: "问天"}),
    2: ("刀", {2: "踏月", 3: "揽星", 4: "照影", 5: "无垢"}),
    3: ("鞭", {2: "听雨", 3: "逐风", 4: "焚羽", 5: "追日"}),
    4: ("笛", {2: "拾萤", 3: "沉香", 4: "空蝉", 5: "太初"}),
    5: ("戟", {2: "破阵", 3: "镇岳", 4: "擎天", 5: "镇世"}),
    6: ("锄", {3: "采薇", 4: "点金", 5: "万宝"}),
    7: ("弓", {3: "定疆", 4: "伏波", 5: "山河"}),
}
RACES = {1: HUMAN, 2: HEAVEN, 3: BEAST, 4: SPIRIT}
NOUNS = {2: "冠", 3: "袍", 4: "镯", 5: "裳", 6: "鞋", 7: "佩"}

# (effect id, value at quality 2) by slot; the series of one race, of every race, of gatherers, of garrisons.
RACE_ATTRIBUTES = [
    [(51, 5), (65, 4)], [(51, 3), (52, 3)], [(50, 4), (52, 3)], [(50, 3), (51, 2)], [(52, 4), (65, 3)], [(50, 3), (65, 2)],
    [(66, 3), (85, 2)],
]  # fmt: skip
COMMON_ATTRIBUTES = [[(effect, value - 1) for effect, value in slot] for slot in RACE_ATTRIBUTES]
GATHERING_ATTRIBUTES = [
    [(35, 6), (36, 6)], [(35, 6), (81, 2)], [(36, 6), (81, 2)], [(37, 6), (81, 2)], [(38, 6), (81, 2)], [(37, 6), (38, 6)],
    [(56, 4), (81, 3)],
]  # fmt: skip
GARRISON_ATTRIBUTES = [
    [(72, 5), (76, 5)], [(75, 3), (79, 3)], [(73, 4), (77, 4)], [(75, 3), (69, 2)], [(77, 4), (79, 3)], [(73, 3), (65, 2)],
    [(69, 3), (85, 2)],
]  # fmt: skip
GROWTH = {2: 10, 3: 15, 4: 22, 5: 32}  # tenths of the value at quality 2

TIERS = {1: "白阶", 2: "黄阶", 3: "玄阶", 4: "地阶", 5: "天阶"}
WEARERS = {
    1: "人族道灵佩戴时，剑意与气脉最为相合",
    2: "天族道灵佩戴时，锋芒更胜往昔",
    3: "妖族道灵佩戴时，血脉中的力量随之苏醒",
    4: "灵族道灵佩戴时，灵息流转不绝",
    5: "无论何族道灵，皆可驾驭自如",
    6: "寻灵采玉的队伍，往往以此为伴",
    7: "攻城守关之时，方见其真正用处",
}


def description(key, quality, series):
    # The pieces of the first tier favour a race each, not one for the whole series.
    return f"{TIERS[quality]}灵器。{WEARERS[series] if quality > 1 else '初入仙途的修行者，多半从这一件开始'}。"


# Materials of a piece by slot: count of the series' own family, then another family (counted on from it) with its count.
MATERIALS = [(40, None), (10, (1, 5)), (10, (2, 5)), (5, (1, 5)), (10, (3, 5)), (5, (2, 5)), (15, (1, 5))]


def slots_of(quality, series):
    if quality == 2:
        return range(1, 7) if series <= 4 else (1, 5) if series == 5 else ()
    return range(1, 8)


def pieces():
    """Quality, series and slot of every piece after the first ones."""
    return [(q, s, slot) for q in range(2, 6) for s in SERIES for slot in slots_of(q, s)]


def attributes(quality, series, slot, category):
    kinds = {5: COMMON_ATTRIBUTES, 6: GATHERING_ATTRIBUTES, 7: GARRISON_ATTRIBUTES}
    race = RACES.get(series, EVERY_RACE)
    chosen = kinds.get(series, RACE_ATTRIBUTES)[slot - 1]
    return [[11, category[effect], effect, race, value * GROWTH[quality] // 10, -1] for effect, value in chosen]


def equip_rows():
    category = effect_categories()
    suits = {str(piece): (suit, row["name"]) for suit, row in Tables()["equip_suit"] for piece in row["equip_group"]}

    def row(key, name, quality, slot, attr, suit):
        power, story = POWER[quality], description(key, quality, int(key[1:3]))
        return [key, name, quality, slot, f"equip_icon_{key}", story, attr, LEVEL[quality], suit, power, power // 2]

    for slot, (name, (effect, race, value), _) in enumerate(FIRST_PIECES, 1):
        yield row(f"101{slot}", name, 1, slot, [[11, category[effect], effect, race, value, -1]], "")
    for quality, series, slot in pieces():
        key = f"{quality}{series:02}{slot}"
        weapon, names = SERIES[series]
        suit, name = suits.get(key, ("", names[quality]))
        yield row(key, name + NOUNS.get(slot, weapon), quality, slot, attributes(quality, series, slot, category), suit)


def material(quality, family):
    return 1600 + family % 4 * 5 + quality


def forge_rows():
    def row(key, quality, materials):
        drawing, chips = [[2, int(f"17{key}"), 1]], [[2, int(f"18{key}"), CHIPS_FOR_DRAWING]]
        return [key, drawing, chips, [*materials, [1, 6, FORGE_COST[quality]]], materials]

    for slot, (_, _, (item, count)) in enumerate(FIRST_PIECES, 1):
        yield row(f"101{slot}", 1, [[2, item, count]])
    for quality, series, slot in pieces():
        own, other = MATERIALS[slot - 1]
        materials = [[2, material(quality, series - 1), own]]
        if other:
            materials.append([2, material(quality, series - 1 + other[0]), other[1]])
        yield row(f"{quality}{series:02}{slot}", quality, materials)


def make():
    fields = ["equip_id", "name", "quality", "sort", "icon", "story", "attr", "lv", "suit_id", "power", "exclusive_power"]
    write_table("equip", "text", fields, equip_rows())
    write_table("equip_lv", "text", ["equip_id", "need_drawing", "need_drawing_part", "need_item", "get_item"], forge_rows())
