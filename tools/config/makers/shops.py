"""The shops whose shelves the server picks from: the mystery shop, and the campaign shop that no screen opens."""
from tables import write_table

from makers.characters import CHARACTERS

CRYSTAL, MERIT = 7, 19
PACK_PRICES = [25, 110, 275, 825]  # crystals for the packs 102 to 105 and their like
PACK_AMOUNTS = [10000, 50000, 150000, 500000]

# Offers for a resource are dearer and common, those for crystals cheap and rare.
RESOURCE_OFFERS = [(0.9, 90), (0.8, 85), (0.7, 75), (0.5, 70)]
CRYSTAL_OFFERS = [(0.7, 30), (0.5, 25), (0.3, 15), (0.1, 10)]

# Sections 2 and 3: item, currency, price, factor, weight, most pieces.
SPEEDUPS = [
    (1202, CRYSTAL, 14, 0.8, 90, 5), (1204, CRYSTAL, 40, 0.8, 80, 5), (1206, CRYSTAL, 120, 0.7, 60, 3),
    (1207, CRYSTAL, 300, 0.6, 40, 2), (1208, CRYSTAL, 600, 0.5, 20, 1), (903, 3, 20000, 1, 90, 5), (1003, 4, 20000, 1, 90, 5),
    (1103, 5, 15000, 1, 90, 5), (1503, CRYSTAL, 70, 0.8, 50, 1), (1505, CRYSTAL, 70, 0.8, 50, 1), (1507, CRYSTAL, 70, 0.8, 50, 1),
    (1509, CRYSTAL, 70, 0.8, 50, 1), (1511, CRYSTAL, 200, 0.7, 30, 1), (1513, CRYSTAL, 200, 0.7, 30, 1),
]  # fmt: skip
EQUIPMENT = [
    (1601, 6, 500, 1, 90, 20), (1606, 6, 500, 1, 90, 20), (1611, 6, 500, 1, 90, 20), (1616, 6, 500, 1, 90, 20),
    (1902, 6, 5000, 0.9, 60, 5), (1903, CRYSTAL, 60, 0.8, 40, 3), (1904, CRYSTAL, 240, 0.7, 20, 1), (2001, 5, 20000, 1, 80, 5),
    (2102, CRYSTAL, 30, 0.9, 60, 5), (2103, CRYSTAL, 30, 0.9, 60, 5), (2104, CRYSTAL, 30, 0.9, 60, 5), (2105, CRYSTAL, 30, 0.9, 60, 5),
    (2201, CRYSTAL, 300, 0.5, 30, 1), (2903, CRYSTAL, 1000, 0.8, 15, 1),
]  # fmt: skip
# Section 4: what makes characters grow; their souls are sold for merit.
GROWTH = [
    (2802, 3, 30000, 1, 90, 10), (2803, CRYSTAL, 40, 0.8, 60, 5), (2804, CRYSTAL, 180, 0.7, 30, 2), (2501, 4, 50000, 1, 80, 3),
    (2504, CRYSTAL, 60, 0.8, 50, 2), (2507, CRYSTAL, 150, 0.8, 30, 1), (2510, CRYSTAL, 400, 0.7, 15, 1), (2601, MERIT, 100, 1, 60, 5),
    (2503, CRYSTAL, 300, 0.7, 15, 1), (2506, CRYSTAL, 1000, 0.7, 10, 1), (2509, CRYSTAL, 2500, 0.7, 8, 1),
    (2512, CRYSTAL, 6000, 0.7, 5, 1), (2907, CRYSTAL, 500, 0.8, 15, 1), (2908, CRYSTAL, 500, 0.8, 15, 1),
    (2910, CRYSTAL, 150, 0.8, 30, 2), (2602, MERIT, 200, 1, 40, 3), (2901, CRYSTAL, 300, 0.8, 50, 2), (2902, CRYSTAL, 1200, 0.8, 15, 1),
]  # fmt: skip
# Boxes of chips for merit, ten at a time: by quality the first box, how many series there are, price and weight.
CHIP_BOXES = [(2101, 1, 300, 20), (2106, 1, 600, 10), (2107, 7, 1500, 10), (2114, 7, 4000, 6), (2121, 7, 10000, 3)]
SOUL_PRICES = {2: (80, 60), 3: (150, 40), 4: (300, 20)}  # by quality: merit and weight


def pack_offers():
    """The packs 102 to 105 for wood, jade and crystals, then 202 to 205 for food, jade and crystals."""
    for family, currencies in ((100, (4, 5, CRYSTAL)), (200, (3, 5, CRYSTAL))):
        for currency in currencies:
            for size in range(4):
                if currency == CRYSTAL:
                    price, (factor, weight) = PACK_PRICES[size], CRYSTAL_OFFERS[size]
                else:
                    price, (factor, weight) = PACK_AMOUNTS[size] * (3 if currency == 5 else 4) // 4, RESOURCE_OFFERS[size]
                yield family + size + 2, currency, price, factor, weight, 1


def box_offers():
    for first, series, price, weight in CHIP_BOXES:
        for box in range(first, first + series):
            yield box, MERIT, price, 1, weight, 3


def soul_offers():
    for c in CHARACTERS:
        if c.id // 10000 in SOUL_PRICES:
            price, weight = SOUL_PRICES[c.id // 10000]
            yield int(f"27{c.id}"), MERIT, price, 1, weight, 5


def mystery_rows():
    offers = [(1, o, 1) for o in pack_offers()] + [(2, o, 1) for o in SPEEDUPS] + [(3, o, 1) for o in EQUIPMENT]
    offers += [(4, o, 1) for o in [*GROWTH, *soul_offers()]] + [(3, o, 10) for o in box_offers()]
    for key, (section, (item, currency, price, factor, weight, most), count) in enumerate(offers, 1):
        yield [str(key), [[2, item, count]], section, weight, [[1, currency, price]], factor, most, "0"]


def mission_rows():
    """Thirteen offers of three days, two lasting ones, and a daily shelf of souls and growth items."""
    always, day, three_days, forever = [1, 1000], 86400, 259200, -1
    lasting = [(102, 20), (202, 20), (302, 20), (402, 20), (903, 30), (1003, 30), (1103, 30), (1202, 30), (1204, 80), (2802, 50),
               (2803, 150), (2501, 100), (2601, 100)]  # fmt: skip
    rows = [([item], 1, three_days, 120, price, 99, always) for item, price in lasting]
    rows += [([2901], 2, forever, 1, 600, 99, always), ([2902], 3, forever, 1, 2400, 3, always)]
    for c in CHARACTERS:
        price, first = {2: (200, 1), 3: (500, 100), 4: (1500, 500), 5: (5000, 600 if c.id < 50010 else 700)}[c.id // 10000]
        rows.append(([int(f"27{c.id}")], 4, day, 60 // (c.id // 10000), price, 1, [first, 1000]))
    for number, item in enumerate([*range(2501, 2513), *range(2601, 2605), *range(1601, 1618)]):
        rows.append(([item], 4, day, 30, 100 + 50 * (number % 12), 1, always))
    for key, row in enumerate(rows, 1):
        yield [str(key), *row]


def make():
    fields = ["id", "shop_reward", "sort", "weight", "price", "sell_off", "sell_max", "build_id"]
    write_table("mystery_shop", "text", fields, mystery_rows())
    fields = ["id", "shop_reward", "sort", "time", "weight", "price", "sell_max", "chapter_id"]
    write_table("mission_shop", "text", fields, mission_rows())
