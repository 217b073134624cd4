"""Go-to links, shops and tasks: what is sold or asked for exists."""
from tables import check_goods_fields

SECTIONS = range(1, 5)
GOODS = {
    "mystery_shop": ["shop_reward", "price"],
    "main_task": ["reward"],
    "side_task": ["reward"],
    "star_reward": ["reward1", "reward2", "reward3", "reward4"],
    "stage_reward": ["reward"],
    "stage_rank_reward": ["reward"],
}
UNLOCK, BUILDING_LEVEL = 1001, 1003
CURRENCY, CRYSTAL = 1, 7


def check_task(tables, report, table, key, row):
    for kind, *numbers in row["condition"]:
        report.need(tables, "task_type", str(kind), table, key, "condition")
        if kind in (UNLOCK, BUILDING_LEVEL):
            building, level = (numbers + [1])[:2]
            report.need(tables, "build_lv", f"{building}-{level}", table, key, "condition")
    if row["pre_id"]:
        report.need(tables, table, str(row["pre_id"]), table, key, "pre_id")


def check_discounts(tables, report):
    """What the mystery and the privilege shop take a discount off is no more than the item costs elsewhere."""
    usual = {(CURRENCY, CRYSTAL, int(key)): row["price"] for key, row in tables["normal_shop"]}
    for key, row in tables["mystery_shop"]:
        (*currency, price), (_, item, count) = row["price"][0], row["shop_reward"][0]
        if price / count > usual.setdefault((*currency, item), price / count):
            report.problem("mystery_shop", key, "price", f"{price} is more than elsewhere")
    for key, row in tables["vip_shop"]:
        *currency, price = row["price"][0]
        if price > usual.get((*currency, row["item_id"]), price):
            report.problem("vip_shop", key, "price", f"{price} is more than elsewhere")


def check(tables, report):
    check_discounts(tables, report)
    check_goods_fields(tables, report, GOODS)
    for key, _ in tables["normal_shop"]:
        report.need(tables, "item", key, "normal_shop", key, "id")
    for key, row in tables["mystery_shop"]:
        if row["sort"] not in SECTIONS or row["shop_reward"][0][0] != 2:
            report.problem("mystery_shop", key, "sort", "the screen lists items in four sections")
    for key, row in tables["mission_shop"]:
        report.need(tables, "item", str(row["shop_reward"][0]), "mission_shop", key, "shop_reward")
    for table in ("main_task", "side_task"):
        for key, row in tables[table]:
            check_task(tables, report, table, key, row)
