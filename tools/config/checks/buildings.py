"""Buildings: every level can be reached from a new player's town, and the places that screens read by position hold."""
import re

from tables import check_effects, check_goods

LEVEL = re.compile(r"(\d+)-(\d+)")  # of a building
RESIDENCE, SCIENCE, SCOUTS, SPRING, PLOT, WALL = 1, 3, 5, 6, 7, 11
KINDS = 25
# Kinds whose menu the tutorial opens: with a level-up button, and with none.
TUTORIAL_RAISABLE, TUTORIAL_SINGLE = (1, 6, 14), (20, 23)
# First and second effect of the production buildings: what a second yields and how much can wait.
PRODUCTION = {8: [15, 19], 9: [16, 20], 10: [17, 21]}
GATES = [("stage_total", "need_build_level", RESIDENCE), ("personal_tech", "need_build_level", SCIENCE), ("produce_seed", "build_lv", PLOT)]
TUTORIAL_STEPS = ("1-1", "11-1", "5-0")  # upgrades that the player watches to their end


def parts(text):
    """Kinds and levels; a mistyped one is 0, which no table has."""
    found = [LEVEL.fullmatch(part) for part in str(text).split(",")]
    return [] if text == "0" else [(int(part[1]), int(part[2])) if part else (0, 0) for part in found]


def check_rows(tables, report, rows):
    for key, row in rows:
        if key != f"{row['bid']}-{row['level']}":
            report.problem("build_lv", key, "bid", "is not the key's kind and level")
        for kind, level in parts(row["build_id"]):
            report.need(tables, "build_lv", f"{kind}-{level}", "build_lv", key, "build_id")
        for goods in row["need_item"]:
            check_goods(tables, report, goods, "build_lv", key, "need_item")
        check_effects(tables, report, row["effect"], "build_lv", key, "effect")
        for entry in row["effect"]:
            if entry[2] in (7, 9):
                report.need(tables, "build_effect_name", entry[4], "build_lv", key, "effect")
        if row["level"] == 0 and len(row["need_item"]) > 3:
            report.problem("build_lv", key, "need_item", "the unlock pop shows three costs")
        step = f"{row['bid']}-{row['level'] + 1}" in rows
        if bool(row["need_item"]) != step or bool(row["need_time"]) != step:
            report.problem("build_lv", key, "need_item", "cost and time belong to the rows before the highest level")


def check_kinds(report, kinds):
    if sorted(kinds) != list(range(1, KINDS + 1)):
        report.problem("build_lv", "-", "bid", f"kinds {sorted(kinds)}")
    for kind, levels in kinds.items():
        first = levels[0]["level"]
        if first not in (0, 1) or [row["level"] for row in levels] != list(range(first, first + len(levels))):
            report.problem("build_lv", kind, "level", "levels are not without gap from 0 or 1")
        for field in ("name", "story", "des"):
            if len({row[field] for row in levels}) != 1:
                report.problem("build_lv", kind, field, "differs between the levels")
        for field in ("combat", "need_time"):
            values = [row[field] for row in levels if row["level"] and row["level"] < levels[-1]["level"]]
            if values != sorted(values):
                report.problem("build_lv", kind, field, "falls from one level to the next")


def check_positions(report, kinds):
    for kind, wanted in {**PRODUCTION, PLOT: [14], SPRING: [39, 11]}.items():
        for row in kinds[kind]:
            if row["level"] and [entry[2] for entry in row["effect"]] != wanted:
                report.problem("build_lv", f"{kind}-{row['level']}", "effect", f"wants the effects {wanted}")
    for row in kinds[SCOUTS]:
        if row["level"] and 10 not in [entry[2] for entry in row["effect"]]:
            report.problem("build_lv", f"{SCOUTS}-{row['level']}", "effect", "has no scouting time")


def check_reach(report, kinds, rows):
    """Raises whatever can be raised until nothing moves: every building must arrive at its highest level."""
    standing = {kind: levels[0]["level"] for kind, levels in kinds.items()}
    moved = True
    while moved:
        moved = False
        for kind in kinds:
            key = f"{kind}-{standing[kind] + 1}"
            if key in rows and all(standing.get(k, 0) >= level for k, level in parts(rows[key]["build_id"])):
                standing[kind] += 1
                moved = True
    for kind, levels in kinds.items():
        if standing[kind] != levels[-1]["level"]:
            report.problem("build_lv", f"{kind}-{standing[kind] + 1}", "build_id", "can never be met")


def check_tutorial(report, kinds, rows):
    for kind in TUTORIAL_RAISABLE:
        if kinds[kind][0]["level"] != 1 or len(kinds[kind]) < 2:
            report.problem("build_lv", kind, "level", "must stand from the start and have a second level")
    for kind in TUTORIAL_SINGLE:
        if [row["level"] for row in kinds[kind]] != [1]:
            report.problem("build_lv", kind, "level", "must stand from the start and have one level")
    for key in TUTORIAL_STEPS:
        if rows[key]["need_time"] > 10:
            report.problem("build_lv", key, "need_time", "the tutorial waits for it")
    for kind, level in parts(rows[f"{WALL}-2"]["build_id"]):
        if kind in kinds and level > kinds[kind][0]["level"]:
            report.problem("build_lv", f"{WALL}-2", "build_id", "the tutorial raises it first")


def check_gates(tables, report):
    """Levels that other tables ask of a building must exist."""
    for table, field, kind in GATES:
        for key, row in tables[table] if table in tables else []:
            report.need(tables, "build_lv", f"{kind}-{row[field]}", table, key, field)
    for key, row in tables["skip"] if "skip" in tables else []:
        if row["build_id"]:
            report.need(tables, "build_lv", row["build_id"], "skip", key, "build_id")
    for key, row in tables["card_team"]:
        for _, kind, level, _ in row["pre_condition"]:
            report.need(tables, "build_lv", f"{kind}-{level}", "card_team", key, "pre_condition")


def check(tables, report):
    rows = tables["build_lv"]
    kinds = {}
    for _, row in rows:
        kinds.setdefault(row["bid"], []).append(row)
    check_rows(tables, report, rows)
    check_kinds(report, kinds)
    check_positions(report, kinds)
    check_reach(report, kinds, rows)
    check_tutorial(report, kinds, rows)
    check_gates(tables, report)
