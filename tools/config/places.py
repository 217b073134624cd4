"""Where items can be had: for each link of the table `skip`, what its pool, shop, gifts or workbench hold."""
from collections import defaultdict

ITEM, CARD = 2, 4
POOLS = {"200": "1001", "201": "2001", "202": "3001", "900": "4001"}
PRODUCE, COMBINE, TAKE_APART, EXCHANGE, MYSTERY, PRIVILEGE, FIRST_GIFTS, LATER_GIFTS = "100", "101", "102", "300", "500", "501", "800", "801"
LATER_LEVEL = 10
MATERIAL, DRAWING, UNIVERSAL_SOUL, SOUL = 16, 17, 26, 27
NEEDED = {16, 17, 18, 25, 26, 27, 28, 29}  # sorts of items that one can be short of
ORDER = [PRODUCE, COMBINE, TAKE_APART, EXCHANGE, *POOLS, MYSTERY, PRIVILEGE, FIRST_GIFTS, LATER_GIFTS]


def offers(tables):
    """Links and lists of goods that they lead to."""
    for link, pool in POOLS.items():
        yield link, tables["card_library"][pool]["library"]
    for _, row in tables["mystery_shop"]:
        yield MYSTERY, row["shop_reward"]
    for _, row in tables["vip_shop"]:
        yield PRIVILEGE, [[ITEM, row["item_id"]]]
    for level, row in tables["vip"]:
        yield FIRST_GIFTS if int(level) < LATER_LEVEL else LATER_GIFTS, row["vip_buy_reward"]
    for key, row in tables["material_lv"]:
        if row["time"]:
            yield PRODUCE, [[ITEM, key]]
        if tables["item"][key]["item_sort"] == MATERIAL and row["target"][0]:
            yield COMBINE, [[ITEM, row["target"][0]]]
            yield TAKE_APART, [[ITEM, key]]
    universal = {row["quality"] for _, row in tables["item"] if row["item_sort"] == UNIVERSAL_SOUL}
    yield EXCHANGE, [[ITEM, key] for key, row in tables["item"] if row["item_sort"] == SOUL and row["quality"] in universal]


def places(tables):
    """The links of each item, also of what comes out of a box. Who is known already comes as souls, and drawings are where their chips are."""
    found = defaultdict(set)
    for link, goods in offers(tables):
        for kind, key, *_ in goods:
            if kind == CARD:
                found[tables["character_detail"][str(key)]["exchange_id"]].add(link)
            elif kind == ITEM:
                found[str(key)].add(link)
                for inner in tables["item"][str(key)]["use_effect"]:
                    if inner[0] == ITEM:
                        found[str(inner[1])].add(link)
    for key, row in tables["item"]:
        if row["item_sort"] == DRAWING:
            found[key] = found[str(tables["material_lv"][key]["target"][0])]
    return {key: sorted(links, key=ORDER.index) for key, links in found.items()}
