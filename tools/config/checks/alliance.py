"""The alliance's tables: constants by position, gifts and their pools, the shop, flags and forts."""
import json

from tables import check_effects, check_goods, check_goods_fields

GOODS = {
    "guild_mine": ["cost"],
    "guild_skill": ["need_item"],
    "guild_tech": ["donate_item"],
    "guild_statue_cost": ["cost"],
    "guild_donation_gift": ["reward_common"],
    "guild_gift": ["reward_common"],
    "guild_gift_boss_random": ["boss_gift_reward"],
    "guild_gift_box_random": [f"box_{n}" for n in range(1, 7)],
    "guild_super_gift": [f"reward{n}" for n in range(1, 5)],
    "guild_shop": ["item", "buy_price", "add_price"],
    "guild_shop_recycle": ["item", "sell_price"],
}
SECTIONS = {"guild_shop": range(1, 5), "guild_shop_recycle": range(1, 3)}
CONSTANTS = [*range(1, 26), 29, 30]
KEY_POINTS, GIFT_POINTS = 14, 15
PERSONAL_POINTS = 8


def check_constants(tables, report):
    constants = tables["guild_common"]
    if list(constants.rows) != CONSTANTS:
        report.problem("guild_common", "-", "id", "positions are not 1 to 25, 29 and 30")
    for position in (5, 6, 15, 16, 18, 23):
        for goods in json.loads(f"[{constants[position]['common']}]"):
            check_goods(tables, report, goods, "guild_common", position, "common")
    rates = json.loads(f"[{constants[18]['common']}]")
    if not any(kind == 1 and currency == PERSONAL_POINTS for kind, currency, _ in rates):
        report.problem("guild_common", 18, "common", "gives no personal points for building")


def check_gifts(tables, report):
    for key, row in tables["guild_gift"]:
        if [goods[:2] for goods in row["reward_common"]] != [[12, KEY_POINTS], [12, GIFT_POINTS]]:
            report.problem("guild_gift", key, "reward_common", "wants key points, then gift points")
        pools = tables["guild_gift_boss_random"].rows if row["sort"] == 2 else tables["guild_gift_box_random"].fields
        if (int(row["relation"]) if row["sort"] == 2 else row["relation"]) not in pools:
            report.problem("guild_gift", key, "relation", f"no pool {row['relation']!r}")
    for table, top in (("guild_gift_lv", 60), ("guild_super_gift", 6)):
        if list(tables[table].rows) != list(range(1, top + 1)):
            report.problem(table, "-", "id", f"levels are not 1 to {top}")


def check(tables, report):
    check_goods_fields(tables, report, GOODS)
    for table, sections in SECTIONS.items():
        for key, row in tables[table]:
            if row["type"] not in sections:
                report.problem(table, key, "type", f"no section {row['type']}")
    check_constants(tables, report)
    check_gifts(tables, report)
    for key, row in tables["guild_position"]:
        check_effects(tables, report, row["effect"], "guild_position", key, "effect")
    for key, row in tables["guild_mine"]:
        report.need(tables, "currency", row["resource"], "guild_mine", key, "resource")
        if "宝" not in row["name"][1:]:
            report.problem("guild_mine", key, "name", "readers show the part before 宝")
    for fort in ("9_1", "9_2", "9_3"):
        if len(tables["guild_statue_cost"][fort]["unlock"]) != 2:
            report.problem("guild_statue_cost", fort, "unlock", "wants members and combat power")
