"""Characters: talents, skills at every level that a reader asks for, fragments, and whole growth tables."""

CHARACTERS = [*range(20001, 20005), *range(30001, 30005), *range(40001, 40013), *range(50001, 50007), *range(50010, 50013)]
QUALITIES, STARS, LEVELS, SKILL_LEVELS, SKILL_UPGRADES, REALMS = range(2, 6), range(1, 7), range(1, 61), range(1, 6), 16, range(1, 6)
FRAGMENTS, UNIVERSAL_FRAGMENTS = 27, 26  # item sorts
ACTION_ENDINGS = ("11", "41", "51")


def need_item(tables, report, item, sort, key, field):
    report.need(tables, "item", item, "character_detail", key, field)
    if "item" in tables and item in tables["item"] and tables["item"][item]["item_sort"] != sort:
        report.problem("character_detail", key, field, f"item {item} is not of sort {sort}")


def check_character(tables, report, key, row):
    def need(target, wanted, field):
        report.need(tables, target, wanted, "character_detail", key, field)

    for code, _ in row["attr"]:
        need("base_attr", code, "attr")
    for talent in row["talent"]:
        need("character_talent", str(talent), "talent")
        need("skill_detail", str(talent), "talent")
    for skill in row["base_skill"]:
        for level in SKILL_LEVELS:
            need("skill_detail", f"{skill}{level}", "base_skill")
    if row["particular_skill"]:
        need("skill_detail", f"{row['particular_skill']}1", "particular_skill")
    if row["exchange_skill"]:
        need("skill_detail", f"{row['exchange_skill']}5", "exchange_skill")
        if int(row["exchange_skill"]) in row["base_skill"]:
            report.problem("character_detail", key, "exchange_skill", "is a skill that the character has already")
    for realm in REALMS:
        need("stratum", f"{row['country']}_{realm}", "country")
    need_item(tables, report, row["exchange_id"], FRAGMENTS, key, "exchange_id")
    need_item(tables, report, row["super_exchange_id"], UNIVERSAL_FRAGMENTS, key, "super_exchange_id")


def check_actions(tables, report):
    attacks = dict.fromkeys(tables["character_detail"].rows, 0)
    for key, row in tables["action_time"]:
        character, skill = row["character_id"], row["skill_id"]
        report.need(tables, "character_detail", character, "action_time", key, "character_id")
        if skill == tables["character_detail"][character]["general_attack"]:
            attacks[character] += 1
        elif skill not in [character + ending for ending in ACTION_ENDINGS]:
            report.problem("action_time", key, "skill_id", "is neither the normal attack nor a skill of the character")
    for character, count in attacks.items():
        if count != 1:
            report.problem("action_time", character, "skill_id", f"{count} normal attacks")


def check_keys(tables, report, name, wanted):
    for key in wanted ^ set(tables[name].rows):
        report.problem(name, key, "key", "is missing" if key in wanted else "is one too many")


def check(tables, report):
    check_keys(tables, report, "character_detail", {str(c) for c in CHARACTERS})
    check_keys(tables, report, "character_lv", {f"{q}-{level}" for q in QUALITIES for level in LEVELS})
    check_keys(tables, report, "character_star", {f"{star}-{q}" for star in STARS for q in QUALITIES})
    check_keys(tables, report, "character_skills_lv", {f"{q}-{n}" for q in QUALITIES for n in range(1, SKILL_UPGRADES + 1)})
    check_keys(tables, report, "character_talent", {str(100 * group + n) for group in range(1, 5) for n in range(1, 12)})
    for key, row in tables["character_detail"]:
        check_character(tables, report, key, row)
    check_actions(tables, report)
