"""Costumes: pieces and suits name each other, a suit can be saved when worn alone, and every suit has one theme."""
from tables import check_effects

SORTS = {1: (0,), 2: (0,), 3: (7, 8, 9, 10), 4: (11, 12, 13, 14, 15), 5: (0,), 6: (0,)}
LONG_DRESS, JACKET, UNDERWEAR = 7, 8, 9
PLAIN = {"109101", "109102"}  # jacket and underwear for every day; they belong to no suit
LOOKS = {f"90{brow}{eyes}{lips}" for brow in "123" for eyes in "123" for lips in "123"}  # faces of the first look


def check(tables, report):
    pieces, suits = tables["fashion_detail"], tables["fashion_suit"]
    for key, row in pieces:
        if row["sub_sort"] not in SORTS.get(row["sort"], ()):
            report.problem("fashion_detail", key, "sub_sort", "does not belong to the sort")
        if key in LOOKS or key in PLAIN:
            continue
        report.need(tables, "fashion_suit", str(row["suit_id"]), "fashion_detail", key, "suit_id")
        if int(key) not in suits[key[:4]]["fashion_list"]:
            report.problem("fashion_detail", key, "suit_id", "the suit does not list the piece")
    for look in LOOKS:
        report.need(tables, "fashion_detail", look, "fashion_detail", look, "fashion_id")
    for key, row in suits:
        report.need(tables, "character_detail", row["character_id"], "fashion_suit", key, "character_id")
        check_effects(tables, report, row["attr"], "fashion_suit", key, "attr")
        for piece in row["fashion_list"]:
            report.need(tables, "fashion_detail", str(piece), "fashion_suit", key, "fashion_list")
        worn = {pieces[str(piece)]["sub_sort"] for piece in row["fashion_list"] if str(piece) in pieces}
        if LONG_DRESS not in worn and not {JACKET, UNDERWEAR} <= worn:
            report.problem("fashion_suit", key, "fashion_list", "wearing only this suit could not be saved")
    themes = sorted(suit for _, row in tables["fashion_theme"] for suit in row["suit_list"])
    if themes != sorted(int(key) for key, _ in suits):
        report.problem("fashion_theme", "-", "suit_list", "every suit has exactly one theme")
