"""The campaign and its monsters: volumes, stages and chapters agree, and every enemy that anyone names has looks and strength."""

VOLUMES, STAGES, CHAPTERS = range(1, 9), range(1, 41), range(1, 201)


def check_chapters(tables, report):
    if list(tables["chapter"].rows) != list(CHAPTERS):
        report.problem("chapter", "-", "id", "chapters are not 1 to 200 in order")
    if list(tables["chapter_total"].rows) != list(VOLUMES):
        report.problem("chapter_total", "-", "id", "volumes are not 1 to 8 in order")
    if [stage for _, row in tables["chapter_total"] for stage in row["stage"]] != list(STAGES):
        report.problem("chapter_total", "-", "stage", "the volumes do not hold the stages 1 to 40 in order")
    for key, row in tables["chapter"]:
        report.need(tables, "chapter_total", row["chapter_total"], "chapter", key, "chapter_total")
        report.need(tables, "stage_total", row["stage_total"], "chapter", key, "stage_total")
        if row["stage_total"] not in tables["chapter_total"][row["chapter_total"]]["stage"]:
            report.problem("chapter", key, "stage_total", "is not in the chapter's volume")
        if "stage_total" in tables and key not in tables["stage_total"][row["stage_total"]]["chapter_detail"]:
            report.problem("chapter", key, "stage_total", "does not list the chapter")
        if row["script_id"]:
            report.need(tables, "script", str(row["script_id"]), "chapter", key, "script_id")
        report.need(tables, "star_reward", key, "chapter", key, "id")
        for wave in row["monster_team"]:
            report.need(tables, "enemy_team", wave, "chapter", key, "monster_team")


def check_enemies(tables, report):
    for key, row in tables["enemy_team"]:
        for enemy in row["enemy_team"]:
            report.need(tables, "enemy", str(enemy), "enemy_team", key, "enemy_team")
    for key, row in tables["enemy"]:
        report.need(tables, "enemy_data", row["attr_id"], "enemy", key, "attr_id")
        report.need(tables, "enemy_show", row["show_id"], "enemy", key, "show_id")
        if len(key) != 6 or key in tables["character_detail"]:
            report.problem("enemy", key, "enemy_ID", "could be taken for a character")
        if row["level"] != tables["enemy_data"][row["attr_id"]]["level"]:
            report.problem("enemy", key, "level", "differs from its statistics")
    for key, row in tables["enemy_data"]:
        for code, _ in row["attr"]:
            report.need(tables, "base_attr", code, "enemy_data", key, "attr")
    for key, row in tables["enemy_show"]:
        for skill in row["base_skill"]:
            report.need(tables, "skill_detail", f"{skill}1", "enemy_show", key, "base_skill")


def check_named_enemies(tables, report):
    """Seals, temples and their guardians name enemies too."""
    for key, row in tables["seal"] if "seal" in tables else []:
        for enemy in row["enemy_id"]:
            report.need(tables, "enemy", str(enemy), "seal", key, "enemy_id")
    for key, row in tables["temple_fight"] if "temple_fight" in tables else []:
        for enemy in [enemy for wave in row["enemy"] for enemy in wave]:
            report.need(tables, "enemy", str(enemy), "temple_fight", key, "enemy")
    for table in ("temple", "temple_base"):
        for key, row in tables[table] if table in tables else []:
            for enemy in filter(None, (row["boss"] or "").split(",")):
                report.need(tables, "enemy", enemy, table, key, "boss")


def check(tables, report):
    check_chapters(tables, report)
    check_enemies(tables, report)
    check_named_enemies(tables, report)
