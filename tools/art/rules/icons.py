"""The pictures that rows of the design tables name."""

from paint.colour import QUALITY
from rules.meanings import is_male, meaning, skill
from skeletons import avatar

ATTRIBUTES = {
    "hp": "heart", "atk": "sword", "defend": "shield", "speed": "wind", "crit": "star", "dodge": "leaf",
    "critimes": "flame", "treatcrit": "lotus", "revovery": "shield", "damage": "swords", "effectsdef": "bell",
    "effectshit": "bow", "energy": "bolt", "monsterDamage": "monster", "pvpDamage": "person", "fatigueVule": "gourd",
    "starexp": "star", "characterexp": "exp", "gaall": "chest", "gafood": "peach", "gawood": "wood", "gaore": "ore",
    "gacoin": "coin", "fatigue": "crystal"
}
SLOTS = {1: "sword", 2: "crown", 3: "robe", 4: "bracelet", 5: "skirt", 6: "boots", 7: "ring", 8: "pendant"}
# By item sort: picture, and a second one laid on it.
ITEMS = {
    1: ("bag", "peach"), 2: ("bag", "wood"), 3: ("bag", "jade"), 4: ("bag", "dew"), 5: ("crystal", None),
    6: ("token", "crown"), 7: ("gift", None), 8: ("chest", None), 9: ("hourglass", "hammer"), 10: ("hourglass", "book"),
    11: ("hourglass", "heart"), 12: ("hourglass", None), 13: ("gift", "hourglass"), 14: ("chest", "hourglass"),
    19: ("chest", "ore"), 20: ("gift", "anvil"), 21: ("chest", "drawing"), 22: ("gift", None), 26: ("soul", None),
    28: ("pill", None), 30: ("token", None), 32: ("cup", None)
}
MATERIALS = ["ore", "jade", "silk", "feather"]
TASKS = {
    1: "pavilion", 2: "book", 3: "water", 4: "seed", 5: "crane", 6: "mountain", 7: "person", 8: "people", 11: "chest",
    12: "coin", 13: "monster", 14: "flag", 16: "swords", 17: "scroll", 18: "anvil"
}
WEAR = {
    1: "person", 2: "mask", 5: "boots", 6: "boots", 7: "robe", 10: "silk", 11: "crown", 12: "pendant", 13: "pendant",
    14: "lantern", 15: "feather"
}
SUITS = ["#d98aa0", "#7fb0c8", "#8fbf6a", "#b48ac0", "#c9553f", "#dba24a", "#4f86b8", "#4f9d88", "#e0a0b8"]

# Signs above a fighter's head, by the look of its buff: a ground and one picture after the other.
BUFFS = {
    "effect_buff_shuxing": ("#c98a2e", ["sword", "shield", "wind", "heart", "star", "flame", "bow", "bell", "leaf"]),
    "effect_buff_kongzhi": ("#7b62b8", ["snow", "bolt", "moon", "lock", "eye", "skull", "bell", "cloud", "mask"]),
    "effect_buff_chixu": ("#4d8f52", ["dew", "skull", "heart", "shield", "flame", "lotus", "leaf", "swords", "sun", "gourd"]),
}

# Every new player has the first head: this name's chance gives it the looks of the figure in its first clothes.
NEWCOMER = ("player394", 4)


def _people(rows, icon, want):
    male = {row["avata_animation"]: is_male(row) for row in rows("character_detail")}
    for row in rows("character_detail"):
        who = {"who": row["avata_animation"], "race": row["country"], "career": row["career"], "male": is_male(row)}
        icon(row, "icon", "people.head", (120, 120), **who)
        icon(row, "small_img", "people.head", (100, 100), **who)
    for row in rows("enemy_show"):
        icon(row, "small_img", "people.head", (100, 100), who=row["animation"], called=row["name"], race=row["country"],
             male=male.get(row["animation"]))
    for row in rows("npc"):
        icon(row, "icon", "people.head", (120, 120), who=row["icon"], called=row["name"])
    for i, row in enumerate(rows("player_icon")):
        who, race = (row["icon"], i % 4 + 1) if i else NEWCOMER
        icon(row, "icon", "people.head", (110, 110), who=who, race=race, male=i % 2 == 0, round=True)
    for i, row in enumerate(rows("player_icon_frame")):
        motifs = ["lotus", "star", "leaf", "cloud", "blossom", "flame", "moon", "crane", "dragon", "crystal"]
        icon(row,
             "icon",
             "people.portrait_frame", (140, 140),
             motif=motifs[i % 10],
             colour=(["gold", "jade", "#57a0ea", "#ad66ea", "cinnabar"])[i % 5])


def _chapters(rows, icon, want):
    """Each chapter shows its last enemy, in a land like that of its battle."""
    places = {"yejing": "yese", "bianhua": "huang_hua", "fengye": "huang_shan", "humian": "tan", "jiangnan": "haitang_tan"}
    teams = {row["id"]: row["enemy_team"][0] for row in rows("enemy_team")}
    shows = {row["enemy_ID"]: row["show_id"] for row in rows("enemy")}
    looks = {row["show_id"]: row for row in rows("enemy_show")}
    male = {row["avata_animation"]: is_male(row) for row in rows("character_detail")}
    for row in rows("stage_total"):
        icon(row, "icon", "people.head", (100, 100), who=row["icon"], race=row["id"] % 4 + 1)
    for row in rows("chapter"):
        enemy = looks[shows[str(teams[row["monster_team"][-1]])]]
        want(f"img/{row['battle_icon']}", "scenery.chapter", [432, 500], place=places.get(row["battle_map"], "zhulin"),
             who=enemy["animation"], called=enemy["name"], race=enemy["country"], male=male.get(enemy["animation"]))


def _goods(rows, icon, want):
    for row in rows("currency"):
        want(f"icon/{row['bigicon']}", "goods.picture", [140, 140], share=1.08, **_currency(row["id"]))
    for row in rows("item"):
        sort, quality, name = row["item_sort"], row["quality"], row["name"]
        if not row["icon"].startswith("icon_item"):
            continue
        motif, badge = ITEMS.get(sort, (None, None))
        spec = {"motif": motif, "badge": badge, "colour": QUALITY[quality]}
        if sort in (1, 2, 3, 4):
            spec["colour"] = "#b98a5a"
        elif sort == 15:
            spec.update(zip(("badge", "colour"), meaning(name)), motif="scroll")
        elif sort == 16:
            spec["motif"] = MATERIALS[(int(row["item_id"]) - 1601) // 5 % 4]
        elif sort in (25, 27):
            spec["motif"] = "chip" if "碎片" in name else "star" if "灵石" in name else "gourd"
        elif sort == 29 or motif is None:
            spec.update(motif="book" if "书" in name or "物" in name else "token", sign=name[0])
        elif sort in (7, 20, 22, 30):
            spec["sign"] = name[0]
        icon(row, "icon", "goods.picture", halo="#fff4d6", **spec)
    for i, row in enumerate(rows("produce_seed")):
        plant = ["peach", "lotus", "blossom", "bamboo", "mushroom", "leaf", "gourd", "seed"][i % 8]
        colour = SUITS[i % len(SUITS)]
        icon(row, "icon", "goods.picture", motif="seed", badge=plant, colour=colour)
        want(f"icon/icon_zuowu_{row['id']}", "goods.picture", [100, 100], motif=plant, colour=colour)


def _currency(number):
    motifs = [
        "exp", "bolt", "peach", "wood", "jade", "dew", "crystal", "token", "peach", "wood", "jade", "dew", "coin",
        "key", "gift", "exp", "flame", "crown", "merit"
    ]
    return {"motif": motifs[(int(number) - 1) % len(motifs)], "colour": "#e5a93c", "halo": "#fff4d6"}


def _equipment(rows, icon, want):
    for row in rows("equip"):
        motif = "blade" if row["sort"] == 1 and "刀" in row["name"] else SLOTS[row["sort"]]
        series = int(row["equip_id"][1:3]) if "equip_id" in row else 0
        icon(row, "icon", "goods.picture", motif=motif, colour=SUITS[series % len(SUITS)], halo=QUALITY[row["quality"]])


def _costumes(rows, icon, want):
    for row in rows("fashion_detail"):
        sort = row["sub_sort"] or row["sort"]
        for field, male in (("icon", False), ("icon_male", True)):
            part = row["animation_part_male" if male else "animation_part_female"]
            if sort in (1, 2):
                hairdo = {"hairdo": avatar.hairdo(part, male)} if sort == 1 else {}
                icon(row, field, "people.head", (110, 110), who=f"fashion{part}", race=4, male=male, **hairdo)
            else:
                icon(row,
                     field,
                     "goods.picture", (110, 110),
                     motif=WEAR.get(sort, "silk"),
                     colour=avatar.icon_colour(sort, part),
                     halo="#fff4d6")


def _signs(rows, icon, want):
    for row in rows("base_attr"):
        package, name = row["icon"].removeprefix("ui://").split("/")
        want(f"ui/{package}/{name}",
             "goods.medal", [36, 36],
             motif=ATTRIBUTES.get(row["attrName"], "star"),
             colour="#5f8f86")
    for table, size in (("effect", 96), ("guild_tech", 180), ("personal_tech", 180)):  # as large as a window shows it
        for row in rows(table):
            motif, colour = meaning(row["name"])
            icon(row, "icon", "goods.medal", (size, size), motif=motif, colour=colour)
    for row in rows("temple_runes"):
        motif, colour = meaning(row["name"])
        icon(row, "icon", "goods.rune", (90, 90), motif=motif, colour=colour)
        want(f"img/{row['img']}", "goods.rune", [180, 180], motif=motif, colour=colour)
    for row in rows("skill_detail"):
        sign = next((c for c in row["skill_name"] if "一" <= c <= "鿿"), "术")
        motif, colour = skill(row["skill_story"])
        icon(row, "skill_icon", "goods.skill", (90, 90), sign=sign, motif=motif, colour=colour)
    for table in ("main_task", "side_task", "daily_task"):
        for row in rows(table):
            number = int(row["task_icon"].rsplit("_", 1)[-1])
            icon(row,
                 "task_icon",
                 "goods.medal", (90, 90),
                 motif=TASKS.get(number, "scroll"),
                 colour=SUITS[number % len(SUITS)])
    for i, row in enumerate(rows("vip")):
        icon(row,
             "icon",
             "goods.medal", (110, 110),
             sign=row["icon"].rsplit("_", 1)[-1],
             colour=QUALITY[1 + min(4, i // 3)])
    for row in rows("battle_settle_tips"):
        motifs = ["exp", "star", "chest", "peach", "coin", "merit", "flag"]
        icon(row, "icon", "goods.medal", (70, 70), motif=motifs[int(row["icon"][-1]) % 7], colour="#5f8f86")
    for row in rows("mail_msg"):
        signs = {"gj": "people", "dr": "letter", "cj": "peach", "zd": "swords", "tz": "monster", "zc": "eye"}
        icon(row, "icon", "goods.medal", (70, 70), motif=signs.get(row["icon"][-2:], "letter"), colour="#b9782f")


def _buffs(rows, icon, want):
    shown = dict.fromkeys(BUFFS, 0)
    for row in rows("skill_show"):
        if row["file"] in BUFFS:
            colour, motifs = BUFFS[row["file"]]
            number = shown[row["file"]]
            shown[row["file"]] += 1
            want(f"icon/buff_icon_{row['id']}",
                 "goods.medal", [40, 40],
                 motif=motifs[number % len(motifs)],
                 colour=colour if number < len(motifs) else "#a5483c")


def _places(rows, icon, want):
    for table in ("temple", "temple_base"):
        for row in rows(table):
            kind = row["type"]
            icon(row, "icon_temple", "scenery.temple", (150, 150), kind=kind)
            for field, size in (("icon", [200, 180]), ("build_icon", [260, 240])):
                if row.get(field):
                    want(f"img/{row[field]}", "scenery.temple", size, kind=kind, sign=row["name"][0])
            icon(row, "name_icon", "goods.word", (200, 60), text=row["name"])
    for row in rows("history"):
        icon(row, "icon", "scenery.milestone", (240, 150), number=row["id"])
    for row in rows("script_detail_1"):
        if row.get("bg"):
            want(f"story/bg/{row['bg']}.jpg", "scenery.story", [1624, 750], place=row["bg"])
    for row in rows("chapter_total"):
        icon(row, "icon", "scenery.milestone", (240, 150), number=row["id"] + 20)


RULES = [_people, _chapters, _goods, _equipment, _costumes, _signs, _buffs, _places]
