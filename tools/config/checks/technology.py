"""Technology trees: every level stands, every prerequisite exists, and the trees can be drawn and climbed."""
from tables import check_effects, check_goods

SKILL_OF_FOUR, GATHERING = "1007", [35, 36, 37, 38]  # the official picks one of the four by its place
TREES = {"guild_tech": 4, "personal_tech": 3}  # digits of a technology's id


def check_levels(report, table, techs):
    for tech, levels in techs.items():
        if [int(key[len(tech):]) for key, _ in levels] != list(range(1, len(levels) + 1)):
            report.problem(table, tech, "level", "levels are not 1 and up without gap")
        for field in ("name", "story", "icon", "sort"):
            if len({str(row[field]) for _, row in levels}) != 1:
                report.problem(table, tech, field, "differs between the levels")
        for field in ("power", "need_time"):
            values = [row[field] for _, row in levels]
            if values != sorted(values):
                report.problem(table, tech, field, "falls from one level to the next")


def check_tree(tables, report, table, techs, digits):
    parents = {}
    for tech, levels in techs.items():
        for key, row in levels:
            for needed in row["pre_id"]:
                if needed:
                    report.need(tables, table, str(needed), table, key, "pre_id")
        parents[tech] = {str(needed)[:digits] for needed in levels[0][1]["pre_id"] if needed}
        if any(parent >= tech for parent in parents[tech]):
            report.problem(table, tech, "pre_id", "a technology must follow those that it needs")
        if any(techs[parent][0][1]["sort"] != levels[0][1]["sort"] for parent in parents[tech]):
            report.problem(table, tech, "pre_id", "names a technology of the other tree")
    return parents


def check_columns(report, table, techs, parents):
    """The alliance tree centres a technology on those that follow it in the next column, left of the widest column."""
    column = {}
    for tech in techs:
        column[tech] = 1 + max((column[parent] for parent in parents[tech]), default=0)
    for sort in {levels[0][1]["sort"] for levels in techs.values()}:
        places = {tech: column[tech] for tech, levels in techs.items() if levels[0][1]["sort"] == sort}
        sizes = [list(places.values()).count(n) for n in range(1, max(places.values()) + 1)]
        widest = sizes.index(max(sizes)) + 1
        for tech, place in places.items():
            if place < widest and not any(tech in parents[next_] and places[next_] == place + 1 for next_ in places):
                report.problem(table, tech, "pre_id", "nothing in the next column follows it")


def check(tables, report):
    for table, digits in TREES.items():
        techs = {}
        for key, row in tables[table]:
            techs.setdefault(key[:digits], []).append((key, row))
            check_effects(tables, report, row["effect"], table, key, "effect")
            for goods in row["need_item"] + (row.get("donate_item") or []):
                check_goods(tables, report, goods, table, key, "need_item")
        check_levels(report, table, techs)
        parents = check_tree(tables, report, table, techs, digits)
        if table == "guild_tech":
            check_columns(report, table, techs, parents)

    for skill, _ in tables["guild_skill"]:
        report.need(tables, "guild_tech", f"{skill}01", "guild_skill", skill, "id")
    for key, row in tables["guild_tech"]:
        if key.startswith(SKILL_OF_FOUR) and [entry[2] for entry in row["effect"]] != GATHERING:
            report.problem("guild_tech", key, "effect", f"wants the effects {GATHERING} in this order")
    for key, row in tables["personal_tech"]:
        column, place, places = row["position"]
        if column < 1 or not 1 <= place <= places:
            report.problem("personal_tech", key, "position", f"{row['position']} is no place in a tree")
    if "stratum" in tables:
        for key, row in tables["stratum"]:
            if row["personal_tech_id"]:
                report.need(tables, "personal_tech", row["personal_tech_id"], "stratum", key, "personal_tech_id")
