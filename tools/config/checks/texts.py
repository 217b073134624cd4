"""The string table: each key once, placeholders that the formatter knows, closed mark-up, and every key that is asked for."""
import json
import re

from tables import LOCALE, ROOT

PLACEHOLDER = re.compile(r"%(?:s|d|02d|\.2f|%)")
TAG = re.compile(r"\[(/?)(color|size|b|i|u|url)\b[^\[\]]*\]")
LOOKUP = re.compile(r'(?<![A-Za-z0-9_])(?:_|richText)\(\s*"([^"]+)"\s*([,)])')
COMMENT = re.compile(r"^\s*//.*$", re.M)
FAMILY = re.compile(r'(?<![A-Za-z0-9_])(?:_|richText)\(\s*"([^"]+_?)"\s*\+')

SPARSE = {"mission_pass_cond", "history_rank_num"}  # families whose numbers leave gaps

# Fields that hold text keys: table, field.
KEY_FIELDS = [
    ("currency", "notice"),
    ("fashion_theme", "theme_name"),
    ("guild_mail", "title"),
    ("guild_mail", "subtitle"),
    ("guild_mail", "des"),
    ("mail", "title"),
    ("mail", "des"),
    ("script", "chapter_name"),
]


def load(report):
    texts = {}
    for path in sorted(LOCALE.glob("*.json")):
        pairs = json.loads(path.read_text(encoding="utf-8"), object_pairs_hook=list)
        keys = [key for key, _ in pairs]
        if keys != sorted(keys, key=str.encode):
            report.problem("texts", path.stem, "keys", "are not sorted")
        for key, text in pairs:
            if key in texts:
                report.problem("texts", path.stem, key, "stands twice")
            texts[key] = text
    return texts


def check_text(key, text, report):
    if "%" in PLACEHOLDER.sub("", text):
        report.problem("texts", key, "text", f"unknown placeholder in {text!r}")
    open_tags = []
    for end, tag in TAG.findall(text):
        if not end:
            open_tags.append(tag)
        elif not open_tags or open_tags.pop() != tag:
            report.problem("texts", key, "text", f"[/{tag}] closes nothing")
    if open_tags:
        report.problem("texts", key, "text", f"[{open_tags[-1]}] stays open")


def arguments(code, start):
    """How many values stand in the braces that begin the call's second part; None where there are none."""
    if not code[start:].lstrip().startswith("{"):
        return None
    depth, commas, quoted, at = 0, 0, False, code.index("{", start) + 1
    first = at
    while depth or quoted or code[at] != "}":
        if code[at] == "\\":
            at += 1
        elif code[at] == '"':
            quoted = not quoted
        elif not quoted:
            depth += (code[at] in "({[") - (code[at] in ")}]")
            commas += code[at] == "," and depth == 0
        at += 1
    return commas + 1 if code[first:at].strip() else 0


def check_call(texts, key, given, file, report):
    if key not in texts:
        report.problem("texts", key, file, "asked for, but not in the string table")
    elif given is not None:
        text = texts[key] if isinstance(texts[key], str) else texts[key][0]
        wanted = sum(place != "%%" for place in PLACEHOLDER.findall(text))
        if wanted != given:
            report.problem("texts", key, file, f"has {wanted} placeholders for {given} values")


def check_numbers(texts, family, file, report):
    """Keys that code builds from a beginning and a number: there are some, and none is missing between two others."""
    numbers = {int(key[len(family) :]) for key in texts if key.startswith(family) and key[len(family) :].isdigit()}
    if not any(key.startswith(family) for key in texts):
        report.problem("texts", family, file, "no text begins so")
    for number in range(min(numbers, default=0), max(numbers, default=0)):
        if number not in numbers and family not in SPARSE:
            report.problem("texts", f"{family}{number}", file, "is missing between its neighbours")


def check(tables, report):
    texts = load(report)
    for key, text in texts.items():
        for part in text if isinstance(text, list) else [text]:
            check_text(key, part, report)

    for path in sorted((ROOT / "app").rglob("*.[ch]*")):
        code, file = COMMENT.sub("", path.read_text(encoding="utf-8")), str(path.relative_to(ROOT))
        for call in LOOKUP.finditer(code):
            check_call(texts, call[1], arguments(code, call.end()) if call[2] == "," else None, file, report)
        for family in FAMILY.findall(code):
            check_numbers(texts, family, file, report)

    names = tables.names()
    for table, field in KEY_FIELDS:
        for row, cells in tables[table] if table in names else ():
            if cells[field] not in texts:
                report.problem(table, row, field, f"no text {cells[field]!r}")
    for family, numbers in families(tables, names):
        for number in sorted(numbers):
            if f"{family}{number}" not in texts:
                report.problem("texts", f"{family}{number}", "-", "a row of a table needs it")


def families(tables, names):
    """Keys that readers build from a prefix and a number of a row."""
    if "character_detail" in names:
        rows = [row for _, row in tables["character_detail"]]
        yield "country_", {row["country"] for row in rows}
        yield "career_", {row["career"] for row in rows}
    if "star_reward" in names:
        yield "mission_pass_cond", {cond[0] for _, row in tables["star_reward"] for cond in row["condition"]}
    if "gain_effect" in names:
        yield "build_effect_list_origin_", {code for _, row in tables["gain_effect"] for code in row["source"]}
        pairs = [pair for _, row in tables["gain_effect"] if row["type"] == 2 for pair in row["effectid"] if pair[1]]
        yield "build_effect_list_", {f"{effect}_{race}" for effect, race in pairs}
    if "item" in names:
        yield "backpack_btn_use", {row["button_sort"] for _, row in tables["item"] if row["button_sort"] > 1}
    if "history" in names:
        yield "history_rank_num", {key for key, row in tables["history"] if row["guild_button"] == 1}
        buttons = ",".join(row["button"] for _, row in tables["history"] if row["button"] != "0")
        yield "history_func_", {item[-1] for item in buttons.split(",") if item}
