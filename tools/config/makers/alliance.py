"""The alliance's longer lists: gift levels, the prices of flags and forts, and what members may sell back."""
from tables import write_table

from makers.equipment import equip_rows

GIFT_LEVELS = 60

# By every five flags: alliance points, and food and wood; three quarters as much jade from the third five on, half as much
# reiki from the fourth.
FLAG_PRICES = [(50000, 0), (100000, 25000), (100000, 30000), (150000, 60000)]
LATER_FLAGS, PRICE_STEP = 16, (50000, 30000)
# Alliance points, resources, and the members and combat power that the alliance must have.
FORTS = [(500000, 200000, 20, 1000000), (1000000, 500000, 30, 3000000), (2000000, 1000000, 40, 8000000)]

# Personal points for one drawing by quality, then for other goods.
DRAWING_PRICES = {1: 10, 2: 70, 3: 200, 4: 600, 5: 1800}
MATERIAL_PRICES = (5, 20, 80, 320, 1280)  # by level, in each of the four families
OTHER_PRICES = {2501: 20, 2502: 100, 2503: 400, 2504: 40, 2505: 200, 2506: 800, 2801: 5, 2802: 25, 2803: 100, 2804: 500}


def building_cost(points, resource, jade=True, reiki=True):
    amounts = [(13, points), (9, resource), (10, resource), (11, resource * 3 // 4 * jade), (12, resource // 2 * reiki)]
    return [[12, currency, amount] for currency, amount in amounts if amount]


def statue_rows():
    prices = list(FLAG_PRICES)
    for _ in range(LATER_FLAGS):
        prices.append(tuple(price + step for price, step in zip(prices[-1], PRICE_STEP)))
    for flag in range(1, 5 * len(prices) + 1):
        five = (flag - 1) // 5
        yield [f"8_{flag}", flag, 8, building_cost(*prices[five], jade=five > 1, reiki=five > 2), []]
    for fort, (points, resource, members, power) in enumerate(FORTS, 1):
        yield [f"9_{fort}", fort, 9, building_cost(points, resource), [members, power]]


def recycle_rows():
    goods = [(int(f"17{key}"), DRAWING_PRICES[quality], 1) for key, _, quality, *_ in equip_rows()]
    goods += [(1601 + 5 * family + level, price, 2) for family in range(4) for level, price in enumerate(MATERIAL_PRICES)]
    goods += [(item, price, 2) for item, price in OTHER_PRICES.items()]
    for place, (item, price, section) in enumerate(goods, 1):
        yield [place, [[2, item, 1]], [[1, 8, price]], section]


def make():
    write_table("guild_gift_lv", "number", ["id", "exp"], [[level, 50000 * level] for level in range(1, GIFT_LEVELS + 1)])
    write_table("guild_statue_cost", "text", ["id", "num", "type", "cost", "unlock"], statue_rows())
    write_table("guild_shop_recycle", "number", ["id", "item", "sell_price", "type"], recycle_rows())
