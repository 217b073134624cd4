"""Summon pools: all goods exist, the published odds are those of the pools, and each round of the wheel has a pool."""
from tables import check_goods

BOXES = {1001: "1001", 1002: "2001", 1003: "3001"}
WHEEL_SLOTS, ROUNDS = 12, 24


def check_pools(tables, report):
    for key, row in tables["card_library"]:
        report.need(tables, "card_team", key, "card_library", key, "id")
        if not row["library"]:
            report.problem("card_library", key, "library", "is empty")
        for goods in row["library"]:
            check_goods(tables, report, goods, "card_library", key, "library")
    for key, row in tables["card_team"]:
        report.need(tables, "card_library", key, "card_team", key, "id")
        for field in ("need_item", "need_crystal"):
            check_goods(tables, report, row[field][0], "card_team", key, field)


def check_odds(tables, report):
    published = {box: {} for box in BOXES}
    for key, row in tables["card_show"]:
        if row["box_id"] not in BOXES:
            report.problem("card_show", key, "box_id", "is shown under no tab")
        else:
            published[row["box_id"]][tuple(row["rewardid"][0])] = row["probability"]
    for box, pool in BOXES.items():
        library = tables["card_library"][pool]["library"]
        whole = sum(weight for *_, weight in library)
        if published[box] != {(kind, key): round(weight / whole, 7) for kind, key, _, weight in library}:
            report.problem("card_show", box, "probability", f"differs from the weights of pool {pool}")


def check_wheel(tables, report):
    if len(tables["activity_1"]) != ROUNDS:
        report.problem("activity_1", "-", "round_id", f"{len(tables['activity_1'])} rounds")
    for key, row in tables["activity_1"]:
        pool = str(row["gacha_id"])
        report.need(tables, "card_library", pool, "activity_1", key, "gacha_id")
        if pool in tables["card_library"] and len(tables["card_library"][pool]["library"]) != WHEEL_SLOTS:
            report.problem("activity_1", key, "gacha_id", f"the wheel has {WHEEL_SLOTS} slots")


def check(tables, report):
    check_pools(tables, report)
    check_odds(tables, report)
    check_wheel(tables, report)
