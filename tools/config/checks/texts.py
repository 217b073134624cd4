"""The string table: each key once, placeholders that the formatter knows, closed mark-up, and every key that is asked for."""
import json
import re

from tables import LOCALE, ROOT

PLACEHOLDER = re.compile(r"%(?:s|d|02d|\.2f|%)")
TAG = re.compile(r"\[(/?)(color|size|b|i|u|url)\b[^\[\]]*\]")
LOOKUP = re.compile(r'(?<![A-Za-z0-9_])_\(\s*"([^"]+)"\s*\)')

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


def check(tables, report):
    texts = load(report)
    for key, text in texts.items():
        for part in text if isinstance(text, list) else [text]:
            check_text(key, part, report)

    for path in sorted((ROOT / "app").rglob("*.[ch]*")):
        for key in LOOKUP.findall(path.read_text(encoding="utf-8")):
            if key not in texts:
                report.problem("texts", key, str(path.relative_to(ROOT)), "asked for, but not in the string table")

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
    if "item" in names:
        yield "backpack_btn_use", {row["button_sort"] for _, row in tables["item"] if row["button_sort"] > 1}
    if "history" in names:
        yield "history_rank_num", {key for key, row in tables["history"] if row["guild_button"] == 1}
        buttons = ",".join(row["button"] for _, row in tables["history"] if row["button"] != "0")
        yield "history_func_", {item[-1] for item in buttons.split(",") if item}
