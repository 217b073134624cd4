"""The stories: each line belongs to one story, its speaker exists and stands where the line says, and fades have two pictures."""
import json

from tables import ROOT

INTRO, EFFECT, LAST_DIALOGUE = 6, 8, 4
MUSIC = {"battle", "beizhan", "login", "bg", "wenquan", "wodejia"}
CROSS_FADE, PLAYER, SLOTS = 3, "-1", ("1", "2", "3")
TIPS = 15
DRAWN = {entry["name"] for entry in json.loads((ROOT / "tools/art/lists/effects.json").read_text())["skeletons"]}


def place(cast, entries):
    """The stage after a line: an empty first entry keeps those who stand there."""
    if entries[0]:
        cast = {}
    return cast | {str(slot): npc for slot, npc in enumerate(entries, 1) if npc not in ("", "-1")}


def check_line(tables, report, key, row, cast, before):
    def problem(field, text):
        report.problem("script_detail_1", key, field, text)

    if row["bgm"] and row["bgm"] not in MUSIC:
        problem("bgm", f"there is no music {row['bgm']!r}")
    if row["bg_effect"] == CROSS_FADE and not (before and before["bg"] and row["bg"]):
        problem("bg_effect", "a cross-fade needs this line's picture and that of the line before")
    if row["sort"] <= LAST_DIALOGUE:
        speaker = row["param1_1"].split("_")[0]
        if speaker in SLOTS and speaker not in cast:
            problem("param1_1", f"nobody stands at {speaker}")
        elif speaker and speaker != PLAYER and speaker not in SLOTS:
            report.need(tables, "npc", speaker, "script_detail_1", key, "param1_1")
    if row["sort"] == EFFECT and row["param1"] not in DRAWN:
        problem("param1", f"tools/art/lists/effects.json draws no {row['param1']!r}")
    if row["sort"] <= INTRO and not (row["param4_1"] and row["param4_2"]):
        problem("param4_1", "both texts are wanted")


def check_story(tables, report, key, row, told):
    lines, cast, before = tables["script_detail_1"], {}, None
    known = [str(line) for line in row["script_detail"] if str(line) in lines]
    for line in row["script_detail"]:
        report.need(tables, "script_detail_1", str(line), "script", key, "script_detail")
    for line in sorted(known, key=lambda line: lines[line]["order"]):
        if line in told:
            report.problem("script", key, "script_detail", f"line {line} is told in {told[line]} too")
        told[line] = key
        cells = lines[line]
        if cells["param1"] and cells["sort"] != EFFECT:
            cast = place(cast, cells["param1"].split(","))
            for npc in cast.values():
                report.need(tables, "npc", npc, "script_detail_1", line, "param1")
        check_line(tables, report, line, cells, cast, before)
        before = cells


def check(tables, report):
    told = {}
    for key, row in tables["script"]:
        check_story(tables, report, key, row, told)
    for line, _ in tables["script_detail_1"]:
        if line not in told:
            report.problem("script_detail_1", line, "id", "belongs to no story")
    for key, row in tables["npc"]:
        if key in tables["character_detail"] and row["name"] != tables["character_detail"][key]["name"]:
            report.problem("npc", key, "name", "is not the character's name")
    if list(tables["parable"].rows) != list(range(1, TIPS + 1)):
        report.problem("parable", "-", "id", f"there are {TIPS} tips")
