"""The tutorial: every step that a screen asks for stands, can be tapped as the screen expects, and resumes where a screen takes over."""
import re

from tables import ROOT

TEAMS, OFF = range(1, 45), 31
# Steps that screens name; the steps of a team up to the highest one named must all stand, or finishing one would skip the rest.
NAMED = [
    102, 202, 308, 404, 508, 602, 705, 802, 903, 1002, 1108, 1203, 1302, 1408, 1505, 1602, 1703, 1802, 1902, 2007, 2102, 2210, 2302, 2410,
    2504, 2602, 2707, 2802, 2903, 3008, 3208, 3310, 3402, 3503, 3613, 3702, 3803, 3914, 4002, 4102, 4202, 4304,
]  # fmt: skip
# Steps read as dialogue, from the first to the one before the team's last. Every other step points at something, and a
# text on it would swallow the tap.
DIALOGUES = [304, 601, 801, 1001, 1301, 1601, 1901, 2101, 2301, 2602, 2801, 3007, 3401, 3701, 4201]
SINGLE_DIALOGUES = {702, 703, 704, 1407, 4302}
# Steps whose story hands over to the next screen.
STORIES = {"201", "1702", "2503", "4101"}
TRIGGERS = {1: 1, 2: 5, 3: 2, 4: 1, 5: 2, 6: 2, 7: 2, 8: 2, 9: 2, 10: 2, 11: 3, 12: 2, 13: 3, 14: 3, 15: 3, 16: 3}


def check_steps(tables, report):
    steps, last = tables["guide"], {}
    for key, row in steps:
        if int(row["team_id"]) != int(key) // 100:
            report.problem("guide", key, "team_id", "is not the team of the id")
        last[int(key) // 100] = max(last.get(int(key) // 100, 0), int(key))
    for team in TEAMS:
        for step in range(team * 100 + 1, max([last.get(team, 0), *(n for n in NAMED if n // 100 == team)]) + 1):
            report.need(tables, "guide", str(step), "guide", str(step), "id")
    handled = {str(team * 100 + 1) for team in last} | {str(step) for step in last.values()}
    for key, row in steps:
        if row["go_to"] not in handled:
            report.problem("guide", key, "go_to", f"no screen takes over at {row['go_to']}")
        if int(key) in last.values() and row["go_to"] not in (key, str((int(key) // 100 + 1) * 100 + 1)):
            report.problem("guide", key, "go_to", "a finished team would start again")
    return last


def check_texts(tables, report, last):
    spoken = {step for first in DIALOGUES for step in range(first, last[first // 100])} | SINGLE_DIALOGUES
    for key, row in tables["guide"]:
        if bool(row["drama_1"]) != (int(key) in spoken) or bool(row["drama_2"]) != bool(row["drama_1"]):
            report.problem("guide", key, "drama_1", "a dialogue wants text, a pointer none")
        if row["character"] not in ("", "-1"):
            report.need(tables, "npc", row["character"], "guide", key, "character")
        if row["drama_1"] and row["drama_type"] != "4" and row["drama_role"] != "1" and row["character"] in ("", "-1"):
            report.problem("guide", key, "character", "nobody speaks")
        if bool(row["story"]) != (key in STORIES):
            report.problem("guide", key, "story", "stories stand where a screen hands over")
        if row["story"]:
            report.need(tables, "script", row["story"], "guide", key, "story")


def check_owners(tables, report):
    """Every step belongs to one screen, and the screen exists."""
    screens = set(re.findall(r"^SCREEN\((.+)\)$", (ROOT / "app" / "screens.def").read_text(encoding="utf-8"), re.MULTILINE))
    owners = [row for _, row in tables["guide_owner"]]
    for key, _ in tables["guide"]:
        found = [row["screen"] for row in owners if row["from"] <= int(key) <= row["to"]]
        if len(found) != 1:
            report.problem("guide", key, "id", f"belongs to {len(found)} screens: {found}")
    for row in owners:
        if row["screen"].replace(".", "::") not in screens:
            report.problem("guide_owner", row["from"], "screen", f"there is no screen {row['screen']}")


def check(tables, report):
    last = check_steps(tables, report)
    check_texts(tables, report, last)
    check_owners(tables, report)
    if list(tables["guide_team"].rows) != [str(team) for team in TEAMS]:
        report.problem("guide_team", "-", "id", "teams are not 1 to 44 in order")
    if [key for key, row in tables["guide_team"] if row["force_off"]] != [str(OFF)]:
        report.problem("guide_team", "-", "force_off", f"only team {OFF} is off")
    if list(tables["trigger_guide"].rows) != [str(team * 100 + n) for team, count in TRIGGERS.items() for n in range(1, count + 1)]:
        report.problem("trigger_guide", "-", "id", "the steps are not those that screens show")
    for key, row in tables["trigger_guide"]:
        if row["drama_role"]:
            report.need(tables, "character_detail", str(row["drama_role"]), "trigger_guide", key, "drama_role")
        if row["drama"].count("%") != (key == "202"):
            report.problem("trigger_guide", key, "drama", "only step 202 is given a name to fill in")
    characters = [character for _, character in tables["guide_gacha"]["1"]["character_id"]] + tables["guide_gacha"]["2"]["character_id"]
    for character in characters:
        report.need(tables, "character_detail", str(character), "guide_gacha", "-", "character_id")
