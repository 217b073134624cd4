"""The string table: each key once, placeholders that the formatter knows, closed mark-up, and every key that is asked for."""
import json
import re

from tables import LOCALE, ROOT

PLACEHOLDER = re.compile(r"%(?:s|d|02d|\.2f|%)")
TAG = re.compile(r"\[(/?)(color|size|b|i|u|url)\b[^\[\]]*\]")
LOOKUP = re.compile(r"(?<![A-Za-z0-9_])(_|richText|askForPrice)\(")
LITERAL = re.compile(r'"([^"]+)"')
COMMENT = re.compile(r"^\s*//.*$", re.M)

# Keys that code builds from a beginning and a number, and the numbers that it asks for.
NUMBERS = {
    "activities_type_": "1", "alliance_create_cond": "1-2", "alliance_create_name_already_exists": "1-2",
    "alliance_member_offtitle_": "0-3", "alliance_member_offtitle__": "1-5", "alliance_other_des": "1-5",
    "alliance_remove_item": "1-6", "alliance_rename_tips": "1-2", "alliance_setting_des_name": "1-2", "alliance_setting_title_name": "1-2",
    "alliance_shop_btn": "1-3", "alliance_shop_buytips_": "1-3", "alliance_shop_des": "1-3", "alliance_shop_huishou_item_title_": "1-2", "alliance_shop_tips": "1-2",
    "arena_btn_week": "0-6", "backpack_btn_use": "2-4", "build_effect_list_origin_": "1-11", "build_effect_list_title": "1-2",
    "card_star_hans_": "1-6", "career_": "1-4", "chat_tpl_msg_": "1", "common_fashion_label_": "1-10", "common_weekday_": "1-7",
    "country_": "1-4", "email_fight_buff_cnt_": "1-4", "email_fight_buff_name_": "1-3", "equip_none_tip_": "0-1",
    "equip_synthesize_action_": "0-4", "explore_status_": "0-2", "fashion_filter_btn": "1-7", "field_btn_title_": "1-3",
    "ga_fighting_": "0-2", "guide_fashion_title": "1-3", "history_func_": "1-3", "history_rank_num": "5-9 11-12",
    "history_reward_": "0-2", "hotsp_jingjie_": "1-5", "mission_pass_cond": "1 3-4", "profile_avatar_title_": "1-2",
    "profile_btn_": "10-17", "profile_killtips_": "1-4", "rank_subtitle_type": "1-5", "rank_type": "1-5", "science_mine_god_subtitle_type": "1-2",
    "science_mine_itemdes": "1-3", "science_mine_itemtitle": "1-3", "science_mine_status": "0-5",
    "science_mine_temple_status": "1-5", "science_type": "1-2", "shop_nor_btn_t": "1-5", "shop_type_title_": "1-4",
    "team_list_status": "0-11", "week_": "1-7",
}  # fmt: skip

# How many values fill in a text whose key comes to its call by a variable.
BY_VARIABLE = {
    "backpack_suipian_desc": 1, "backpack_tuzhi_desc": 1, "chat_tpl_msg_1": 1, "net_error_server": 1, "net_error_timeout": 1,
    "official_power_reminder_type_10": 2, "official_power_reminder_type_4": 1, "official_power_reminder_type_6": 2,
    "official_power_reminder_type_8": 2, "science_mine_baoleinaijiu": 1, "science_mine_qizhi_jindu": 1,
}  # fmt: skip
# Texts of a family whose others show the value.
WITHOUT_VALUE = {"mission_pass_cond4", *(f"team_list_status{n}" for n in range(12) if n != 4)}

# Fields that hold text keys: table, field.
KEY_FIELDS = [
    ("announcement", "title"),
    ("announcement", "des"),
    ("announcement", "time"),
    ("announcement", "release_time"),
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


def argument(code, at):
    """The argument of a call that begins there, and where the next one does or the call ends."""
    begin, depth, quoted = at, 0, False
    while depth or quoted or code[at] not in ",)}":
        if code[at] == "\\":
            at += 1
        elif code[at] == '"':
            quoted = not quoted
        elif not quoted:
            depth += (code[at] in "({[") - (code[at] in ")}]")
        at += 1
    return code[begin:at].strip(), at + 1


def values_given(code, at):
    """How many values stand in the braces of a call's second argument; none can be told without them."""
    while code[at].isspace():
        at += 1
    if code[at] != "{":
        return None
    count, at = 0, at + 1
    while code[at - 1] != "}":
        value, at = argument(code, at)
        count += bool(value)
    return count


def check_call(texts, key, given, file, report):
    if key not in texts:
        report.problem("texts", key, file, "asked for, but not in the string table")
    elif given is not None and places(texts[key]) != (0 if key in WITHOUT_VALUE else given):
        report.problem("texts", key, file, f"has {places(texts[key])} placeholders for {given} values")


def places(text):
    return sum(place != "%%" for place in PLACEHOLDER.findall(text if isinstance(text, str) else text[0]))


def check_numbers(texts, family, file, report):
    wanted = set()
    for run in NUMBERS.get(family, "").split():
        first, _, last = run.partition("-")
        wanted |= set(range(int(first), int(last or first) + 1))
    found = {int(key[len(family) :]) for key in texts if key.startswith(family) and key[len(family) :].isdigit()}
    for number in sorted(wanted - found):
        report.problem("texts", f"{family}{number}", file, "is missing")
    for number in sorted(found - wanted):
        report.problem("texts", f"{family}{number}", file, "is not among NUMBERS of this check")
    if not any(key.startswith(family) for key in texts):
        report.problem("texts", family, file, "no text begins so")


def check(tables, report):
    texts = load(report)
    for key, text in texts.items():
        for part in text if isinstance(text, list) else [text]:
            check_text(key, part, report)

    filled = set()
    for path in sorted((ROOT / "app").rglob("*.[ch]*")):
        code, file = COMMENT.sub("", path.read_text(encoding="utf-8")), str(path.relative_to(ROOT))
        for call in LOOKUP.finditer(code):
            keys, end = argument(code, call.end())
            given = 1 if call[1] == "askForPrice" else values_given(code, end) if code[end - 1] == "," else None
            named = LITERAL.findall(keys.rpartition("?")[2])
            if "+" in keys:
                if not keys.startswith('"'):
                    continue
                check_numbers(texts, named[0], file, report)
                named = [key for key in texts if re.fullmatch(re.escape(named[0]) + r"\d+", key)]
            for key in named:
                check_call(texts, key, given, file, report)
            filled.update(named if given is not None else ())
    for key, given in BY_VARIABLE.items():
        check_call(texts, key, given, "BY_VARIABLE", report)
    for key, text in texts.items():
        if places(text) and key not in filled and key not in BY_VARIABLE:
            report.problem("texts", key, "text", "no call fills in its placeholders")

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
