"""Summon pools: what each can give, its published odds, and the prices of a draw."""
from tables import write_table

from makers.characters import CHARACTERS
from makers.equipment import pieces
from makers.items import FIRST_CHIP_BOX

CRYSTAL, ITEM, CARD = 7, 2, 4


def cards(*qualities):
    return [(CARD, c.id) for c in CHARACTERS if c.id // 10000 in qualities]


def fragments(quality):
    return [(ITEM, int(f"27{c.id}")) for c in CHARACTERS if c.id // 10000 == quality]


def chips(quality):
    return [(ITEM, int(f"18{q}{series:02}{slot}")) for q, series, slot in pieces() if q == quality]


def items(*ids):
    return [(ITEM, i) for i in ids]


def chip_boxes(quality):
    """A box for each series of that quality; whoever opens one chooses the piece."""
    series = list(dict.fromkeys((q, s) for q, s, _ in [(1, 1, 1), *pieces()]))
    return items(*(FIRST_CHIP_BOX + n for n, (q, _) in enumerate(series) if q == quality))


# Each group: its number in the odds, the weight of one entry, the goods.
POOLS = {
    1001: [
        (1, 40, cards(2)),
        (2, 18, [(CARD, 30001), (CARD, 30002)]),
        (2, 10, [(CARD, 30003)]),
        (5, 300, fragments(2)),
        (5, 100, fragments(3)),
        (6, 250, items(*range(2501, 2507))),
        (7, 500, items(2801, 2802, 2803)),
        (10, 205, items(902, 903, 904, 1002, 1003, 1004, 1102, 1103, 1104, 1201, 1202, 1203, 1204)),
        (11, 282, items(101, 102, 103, 201, 202, 203, 301, 302, 303)),
    ],
    2001: [
        (2, 300, cards(3)),
        (3, 60, cards(4)),
        (4, 10, cards(5)),
        (5, 180, fragments(4)),
        (5, 60, fragments(5)),
        (6, 500, items(*range(2504, 2511))),
        (7, 800, items(2804)),
        (7, 300, items(2805)),
        (8, 200, items(2603)),
        (8, 80, items(2604)),
    ],
    3001: [
        (9, 400, items(1601, 1606, 1611, 1616)),
        (9, 300, items(1602, 1607, 1612, 1617)),
        (9, 160, items(1603, 1608, 1613, 1618)),
        (9, 60, items(1604, 1609, 1614, 1619)),
        (9, 15, items(1605, 1610, 1615, 1620)),
        (12, 100, chips(3)),
        (13, 150, chip_boxes(4)),
        (14, 15, chips(5)),
    ],
}
# How many of a group a draw gives, where it is more than one.
COUNTS = {12: 10, 13: 10, 14: 10}
# The entries that the correction lists: from which on, how many, and its factor on their weight.
CORRECTIONS = {1001: (4, 18, 0.02), 2001: (4, 27, 0.05), 3001: (20, 53, 0.02)}
# The box that the odds preview shows a pool under.
BOXES = {1001: 1001, 2001: 1002, 3001: 1003}

WHEEL_SLOTS = [
    [2, 2604, 8, 2], [2, 2604, 1, 23], [2, 2510, 2, 14], [2, 2604, 1, 8], [2, 1209, 3, 6], [2, 1008, 4, 8],
    [2, 1108, 4, 8], [2, 908, 4, 8], [2, 405, 4, 5], [2, 305, 4, 6], [2, 205, 4, 6], [2, 105, 4, 6],
]  # fmt: skip
WHEELS = range(4001, 4009)

# Price of a draw as ticket and as crystals, then the draws and discounts; the condition names a building and its level.
TEAM_FIELDS = [
    "id", "type", "gacha_num", "need_item", "need_crystal", "repeat_num", "discount", "day_maxnum", "free_num", "free_time",
    "discount_num", "discount_Prop", "discount_time", "pre_condition",
]  # fmt: skip
SUMMON_TEAMS = [
    ["1001", 1, 4, [[2, 2901, 1]], [[1, CRYSTAL, 300]], 10, "0", 2000, 0, 300, "0", "0", 0, []],
    ["2001", 2, 4, [[2, 2902, 1]], [[1, CRYSTAL, 1200]], 10, "0", 2000, 1, 172800, "0", "0", 0, []],
    ["3001", 3, 4, [[2, 2903, 1]], [[1, CRYSTAL, 1000]], 10, "0", 2000, 1, 172800, "0", "0", 0, [[13, 17, 1, 0]]],
]


def wheel_team(wheel):
    # The summon screen opens pools with a condition of kind 13, all but 4001; the wheel reads building and level alone.
    kind = 13 if wheel == WHEELS[0] else 0
    price = [[1, CRYSTAL, 800]]
    return [str(wheel), 4, 1, price, price, 5, "10", 60, 1, 86400, "1", "50", 86400, [[kind, 1, 8, 1]]]


def entries(pool):
    """Group number, goods type, id and weight of everything in a pool."""
    return [(group, *goods, weight) for group, weight, all_goods in POOLS[pool] for goods in all_goods]


def count_of(group):
    return COUNTS.get(group, 1)


def library_rows():
    for pool, (first, count, factor) in CORRECTIONS.items():
        library = [[kind, key, count_of(group), weight] for group, kind, key, weight in entries(pool)]
        correction = ",".join(f"[{kind},{key},{many},{weight * factor:g}]" for kind, key, many, weight in library[first : first + count])
        yield [str(pool), library, correction, 1, 0]
    for wheel in WHEELS:
        yield [str(wheel), WHEEL_SLOTS, "", 3, 0]


def odds_rows():
    number = 0
    for pool, box in BOXES.items():
        whole = sum(weight for *_, weight in entries(pool))
        for group, kind, key, weight in entries(pool):
            number += 1
            yield [number, [[kind, key]], box, group, round(weight / whole, 7), key]


def make():
    write_table("card_team", "text", TEAM_FIELDS, SUMMON_TEAMS + [wheel_team(wheel) for wheel in WHEELS])
    write_table("card_library", "text", ["id", "library", "correction", "type", "seed"], library_rows())
    write_table("card_show", "number", ["id", "rewardid", "box_id", "type", "probability", "item_id"], odds_rows())
