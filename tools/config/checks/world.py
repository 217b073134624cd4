"""The world map: mines, temples on their tiles, runes and guardians, seals, and how long exploring takes."""
from tables import check_effects, check_goods
from worldmap import COLUMNS, ROWS, area_of

GATE_KINDS, TEMPLE_KINDS = (3, 5, 7), (1, 2, 4, 6)
SHARES = 400
LAST_EXPLORATION = 3024
GARRISONS = ("801", "901")  # flags and forts


def check_temples(tables, report):
    for key, row in tables["temple"]:
        column, line = map(int, key.split("-"))
        if not (0 <= column < COLUMNS and 0 <= line < ROWS) or area_of(column, line) != row["area"][0]:
            report.problem("temple", key, "area", "the tile does not lie there")
        report.need(tables, "temple_base", str(row["config_id"]), "temple", key, "config_id")
        for area in row["area"]:
            report.need(tables, "area", area, "temple", key, "area")
        gate = row["type"] in GATE_KINDS
        if gate != (len(row["goto_area"]) > 1) or (row["type"] in TEMPLE_KINDS) != (row["goto_area"] == [0]):
            report.problem("temple", key, "goto_area", "a gate leads to areas, a temple to 0")
    standing = {str(row["config_id"]) for _, row in tables["temple"]}
    for table in ("temple", "temple_base"):
        for key, row in tables[table]:
            if table == "temple_base" and key not in standing and key not in GARRISONS:
                report.problem(table, key, "id", "stands nowhere on the map")
            if row["fight"]:
                report.need(tables, "temple_fight", row["fight"], table, key, "fight")
            for enemy in row["boss"].split(","):
                report.need(tables, "enemy", enemy, table, key, "boss")
            check_effects(tables, report, row["buff"], table, key, "buff")
            for goods in row["reward"]:
                check_goods(tables, report, goods, table, key, "reward")


def check_guardians(tables, report):
    for key, row in tables["temple_fight"]:
        for enemy in (enemy for wave in row["enemy"] for enemy in wave):
            report.need(tables, "enemy", str(enemy), "temple_fight", key, "enemy")
        for goods in row["drop"] + row["show_drop"]:
            check_goods(tables, report, goods, "temple_fight", key, "drop")
    for key, row in tables["temple_runes"]:
        check_effects(tables, report, row["effect"], "temple_runes", key, "effect")


def check_mines(tables, report):
    for key, row in tables["mine"]:
        report.need(tables, "currency", row["resource"], "mine", key, "resource")
    for key, row in tables["mine_template"]:
        for mine, _ in row["mine_array"]:
            report.need(tables, "mine", str(mine), "mine_template", key, "mine_array")
        if sum(share for _, share in row["mine_array"]) != SHARES:
            report.problem("mine_template", key, "mine_array", f"shares do not add up to {SHARES}")
    targets = {"guildmine": lambda v: ("mine", str(v)), "area": lambda v: ("area", v)}
    for key, row in tables["tiled"]:
        target = targets.get(key.rstrip("0123456789"))
        for value in row["value"] if target and key != "area1" else ():
            report.need(tables, *target(value), "tiled", key, "value")
        if row["type"] == 3:
            report.need(tables, "temple_base", str(row["value"][0]), "tiled", key, "value")


def check_exploring(tables, report):
    next_ = 1
    for key, row in tables["explore_time"]:
        (first, last), = row["num"]
        if first != next_ or last < first:
            report.problem("explore_time", key, "num", f"does not begin at {next_}")
        next_ = last + 1
    if next_ != LAST_EXPLORATION + 1:
        report.problem("explore_time", "-", "num", f"ends at {next_ - 1}")
    for goods in tables["explore_reward"][1]["reward"]:
        check_goods(tables, report, goods, "explore_reward", 1, "reward")


def check_seals(tables, report):
    for key, row in tables["seal"]:
        for enemy in row["enemy_id"]:
            report.need(tables, "enemy", str(enemy), "seal", key, "enemy_id")
        if not 1 <= row["leader_id"] <= len(row["enemy_id"]):
            report.problem("seal", key, "leader_id", "is no place in the team")
        report.need(tables, "seal_reward", row["rewardid"], "seal", key, "rewardid")
        for goods in row["show_reward"]:
            check_goods(tables, report, goods, "seal", key, "show_reward")
    for key, row in tables["seal_reward"]:
        for tier in range(1, 11):
            for goods in row[f"reward_{tier}"]:
                check_goods(tables, report, goods, "seal_reward", key, f"reward_{tier}")


def check(tables, report):
    check_temples(tables, report)
    check_guardians(tables, report)
    check_mines(tables, report)
    check_exploring(tables, report)
    check_seals(tables, report)
