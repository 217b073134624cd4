"""Equipment: each piece can be forged, its drawing and chips exist, and suits and pieces name each other."""
from tables import check_effects, check_goods

SLOTS = range(1, 8)
DRAWING, CHIP = 17, 18  # item sorts, and the first two digits of the ids


def check_forging(tables, report, key, row):
    for field in ("need_drawing", "need_drawing_part", "need_item", "get_item"):
        for goods in row[field]:
            check_goods(tables, report, goods, "equip_lv", key, field)
    for field, sort in (("need_drawing", DRAWING), ("need_drawing_part", CHIP)):
        item = str(row[field][0][1])
        if item != f"{sort}{key}":
            report.problem("equip_lv", key, field, f"item {item} belongs to another piece")
        if "item" in tables and item in tables["item"] and tables["item"][item]["item_sort"] != sort:
            report.problem("equip_lv", key, field, f"item {item} is not of sort {sort}")
    if row["need_item"][-1][0] != 1:
        report.problem("equip_lv", key, "need_item", "the currency must come last")


def check(tables, report):
    suits, pieces = tables["equip_suit"], tables["equip"]
    if set(pieces.rows) != set(tables["equip_lv"].rows):
        report.problem("equip_lv", "-", "equip_id", "does not hold the same pieces as equip")
    for key, row in pieces:
        check_effects(tables, report, row["attr"], "equip", key, "attr")
        if row["sort"] not in SLOTS or key != f"{row['quality']}{key[1:3]}{row['sort']}":
            report.problem("equip", key, "sort", "does not fit the id")
        if row["suit_id"]:
            report.need(tables, "equip_suit", row["suit_id"], "equip", key, "suit_id")
        if row["suit_id"] and int(key) not in suits[row["suit_id"]]["equip_group"]:
            report.problem("equip", key, "suit_id", "the suit does not list the piece")
    for key, row in tables["equip_lv"]:
        check_forging(tables, report, key, row)
    for key, row in suits:
        for piece in row["equip_group"]:
            report.need(tables, "equip", str(piece), "equip_suit", key, "equip_group")
            if str(piece) in pieces and pieces[str(piece)]["suit_id"] != key:
                report.problem("equip_suit", key, "equip_group", f"piece {piece} names another suit")
        for step in (2, 4, 6):
            check_effects(tables, report, row[f"suit_attr_{step}"], "equip_suit", key, f"suit_attr_{step}")
