"""The player's smaller tables: currencies, daily tasks and chests, the tips after a battle, and the world's areas."""
from tables import check_goods

CURRENCIES, CHEST_SCORES, EVERY_CHEST = 19, [20, 40, 60, 80, 100], 100
ITEM_SORTS = range(1, 33)


def check_daily(tables, report):
    for table in ("daily_task", "daily_task_reward"):
        for key, row in tables[table]:
            for goods in row["reward"]:
                check_goods(tables, report, goods, table, key, "reward")
    for key, row in tables["daily_task"]:
        for condition in row["condition"]:
            report.need(tables, "task_type", str(condition[0]), "daily_task", key, "condition")
            for item in condition[2] if len(condition) == 4 else []:
                report.need(tables, "item", str(item), "daily_task", key, "condition")
    if [row["score"] for _, row in tables["daily_task_reward"]] != CHEST_SCORES * 2:
        report.problem("daily_task_reward", "-", "score", "two sets of five chests are wanted")
    if sum(row["score"] for _, row in tables["daily_task"]) < EVERY_CHEST:
        report.problem("daily_task", "-", "score", "the last chest cannot be reached")


def check(tables, report):
    check_daily(tables, report)
    if list(tables["currency"].rows) != [str(n) for n in range(1, CURRENCIES + 1)]:
        report.problem("currency", "-", "id", f"currencies are not 1 to {CURRENCIES} in order")
    for key, row in tables["currency"]:
        for sort in row["from_sort"]:
            if sort and sort not in ITEM_SORTS:
                report.problem("currency", key, "from_sort", f"no items of sort {sort}")
    for key, row in tables["battle_settle_type"]:
        for tip in row["type"]:
            report.need(tables, "battle_settle_tips", tip, "battle_settle_type", key, "type")
    for key, row in tables["area"]:
        for seal in row["seal_id"]:
            report.need(tables, "seal", str(seal), "area", key, "seal_id")
    for key, row in tables["block"]:
        for mine in row["guild_mine"]:
            report.need(tables, "mine", str(mine), "block", key, "guild_mine")
