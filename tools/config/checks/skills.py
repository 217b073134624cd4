"""Skills and battle effects: texts name what the reader shows, bullets land somewhere, and every buff has an effect to show."""
from tables import check_effects

TYPES = range(1, 16)
POINT_OF_SIDE = 2  # a placement that the battle reports as a mistake


def check(tables, report):
    for key, row in tables["skill_detail"]:
        check_effects(tables, report, row["attart"], "skill_detail", key, "attart")
        if row["skill_type"] not in TYPES:
            report.problem("skill_detail", key, "skill_type", "has no name")
        if row["skill_levelup"] and any(f"{{c{level}=" not in row["skill_levelup"] for level in range(1, 6)):
            report.problem("skill_detail", key, "skill_levelup", "wants a colour variable for each level")
    for key, row in tables["skill_show"]:
        if not row["file"] or row["pos"] == POINT_OF_SIDE:
            report.problem("skill_show", key, "pos", "cannot be shown")
        if row["hit"]:
            report.need(tables, "skill_show", row["hit"], "skill_show", key, "hit")
    for table, field in (("character_detail", "general_attack"), ("enemy_show", "general_attack")):
        for key, row in tables[table]:
            report.need(tables, "skill_detail", f"{row[field]}1", table, key, field)
    for key, row in tables["buff_detail"]:
        if row["effect_id"]:
            report.need(tables, "skill_show", row["effect_id"], "buff_detail", key, "effect_id")
