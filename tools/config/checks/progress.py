"""Milestones, rankings, privileges, the lucky wheel, and the texts and constants that screens read by position."""
from tables import check_effects, check_goods, check_goods_fields

GOODS = {
    "history": ["reward"],
    "history_rank": ["reward"],
    "mightiest_rank_reward": ["reward"],
    "rank_reward": ["reward"],
    "lucky_gacha_reward": ["reward"],
    "hot_springs": ["cost"],
    "role_detail": ["item", "currency", "fashion", "clothed_fashion"],
    "vip": ["free_reward", "vip_buy_reward"],
    "vip_shop": ["price"],
}
EFFECTS = {"role_effect": "effectid", "vip": "effect"}
# Rows that are walked until one is missing, or asked for by number: then there are at least so many.
NUMBERED = ["history", "history_rank", "mightiest_rank_reward", "rank_reward", "lucky_gacha_reward", "role_effect", "vip", "vip_shop"]
ASKED_FOR = {"notice": 34, "role_common": 15}
RANK_BANDS = [("history_rank", "type", "rankup", "rankdown"), ("mightiest_rank_reward", "mightiest_id", "start_rank", "end_rank"), ("rank_reward", "type", "rank_up", "rank_down")]


def check_order(tables, report):
    for table in [*NUMBERED, *ASKED_FOR]:
        first = 0 if table == "vip" else 1
        count = max(len(tables[table]), ASKED_FOR.get(table, 0))
        wanted = [str(n) if tables[table].key == "text" else n for n in range(first, first + count)]
        if list(tables[table].rows) != wanted:
            report.problem(table, "-", "id", f"rows are not {wanted[0]} to {wanted[-1]} in order")
    for table, ranking, best, worst in RANK_BANDS:
        next_ = {}
        for key, row in tables[table]:
            if row[best] != next_.get(row[ranking], 1) or row[worst] < row[best]:
                report.problem(table, key, best, "the bands of a ranking leave a gap")
            next_[row[ranking]] = row[worst] + 1


def check_history(tables, report):
    for key, row in tables["history"]:
        report.need(tables, "task_type", str(row["condition"][0][0]), "history", key, "condition")
        features = [] if row["button"] == "0" else row["button"].split(",")
        if len(features) != len([part for part in row["description"].split("|") if part]):
            report.problem("history", key, "description", "wants one text for each opened feature")
        if any(item[-2] != "_" or not item[-1].isdigit() for item in features):
            report.problem("history", key, "button", "an entry is an icon name, an underscore and one digit")


def check(tables, report):
    check_order(tables, report)
    check_history(tables, report)
    check_goods_fields(tables, report, GOODS)
    for table, field in EFFECTS.items():
        for key, row in tables[table]:
            check_effects(tables, report, row[field], table, key, field)
    for key, row in tables["vip_shop"]:
        report.need(tables, "item", str(row["item_id"]), "vip_shop", key, "item_id")
        report.need(tables, "vip", str(row["vip_level"]), "vip_shop", key, "vip_level")
    for position in (12, 13):
        for effect in tables["role_common"][position]["common"]:
            report.need(tables, "effect", effect, "role_common", position, "common")
    check_goods(tables, report, tables["role_common"][10]["common"], "role_common", 10, "common")
