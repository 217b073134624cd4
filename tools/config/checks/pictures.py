"""Pictures and animations named in tables: stand-in art is drawn for any name, so a mistyped one must be found here."""
import re

from makers.characters import CHARACTERS

# Fields whose names end in the key of their own row, or in another field of it.
OWN = {
    ("base_attr", "icon"): "ui://Common/common_icon_attr_{key}",
    ("chapter", "voice"): "bg_{key}",
    ("character_detail", "full_img"): "character_img_full_{key}",
    ("character_detail", "gacha_img"): "character_gacha_img_{key}",
    ("character_detail", "half_img"): "character_img_half_{key}",
    ("character_detail", "hot_springs_img"): "c_hot_springs_img__{key}",
    ("character_detail", "icon"): "character_img_icon_{key}",
    ("character_detail", "img_animation"): "img_animation_{key}",
    ("character_detail", "name_img"): "character_name_img_{key}",
    ("character_detail", "small_img"): "character_img_small_{key}",
    ("chat_emoji", "anim"): "chat_emoji_anim_{key}",
    ("currency", "bigicon"): "bigicon_currency_{key:0>4}",
    ("guild_tech", "icon"): "guild_tech_icon_{guild_tech_id}",
    ("history", "icon"): "hitstory_icon_{key}",
    ("personal_tech", "icon"): "personal_tech_icon_{key:.3}01",
    ("player_icon", "icon"): "player_head_icon_{key}",
    ("player_icon_frame", "icon"): "player_talk_icon_{key}",
    ("temple", "build_icon"): "temple_build_icon_{config_id}",
    ("temple", "icon"): "icon_build_{config_id}",
    ("vip", "icon"): "vip_icon_{key}",
}
# What may follow the beginning of a name: rows of tables, or the numbers that are drawn.
NUMBERED = {
    "battle_reward_icon_": range(1, 8),
    "battle_xiaoguai": range(1, 47),
    "bg_": range(1, 4),
    "build_thumbnail_": range(1, 26),
    "chapter_icon_": range(1, 4),
    "character_img_icon_": ["character_detail", "npc"],
    "character_img_small_": ["character_detail", "npc"],
    "enemy_head_icon_": ["enemy_show"],
    "equip_icon_": ["equip"],
    "fashion_detail_icon_": ["fashion_detail"],
    "fashion_detail_icon_m_": ["fashion_detail"],
    "icon_currency_": range(20),
    "icon_item_": ["item"],
    "icon_seed_": ["produce_seed"],
    "icon_temple_": range(1, 8),
    "img_animation_": ["character_detail", "npc"],
    "runes_icon_": range(1, 25),
    "runes_img_": range(1, 25),
    "skip_icon_": ["skip"],
    "task_icon_": range(1, 32),
    "temple_build_icon_": ["temple_base"],
    "temple_build_name_": ["temple_base"],
}
SCENES = ["zhulin", "zhulin2", "bingshan", "fengye", "jiangnan", "humian", "huangshan", "bianhua"]
PLACES = [
    "yalinggeli", "yalinggeli_baiguang", "xianfu_shanmen", "xianfu_shanmen_huanghun", "xianfu_yese", "qingyaoshan", "zhulin",
    "huangting", "shiqiao", "shane", "hantan", "jiangbian", "jiangbian_yese", "longgong", "longgong_yanhui", "leize", "leize_yu", "leize_qing", "poci", "haitang",
    "shuyuan", "yaolu", "wutong", "youdu", "moshang", "guixu", "penglai", "jianmu", "jianmu_huakai",
]  # fmt: skip

EFFECTS = "enemy exp gafood gawood gajade gareiki gacrystal rec gardamage garratk resources teamatk".split()
MAILS = "1_dr 1_gj 2_cj 2_tz 2_zc 2_zd 3_lt 3_xm 4_cz 4_hs 4_jjc".split()
FIGHTERS = [f"battle_{c.art}" for c in CHARACTERS]
MONSTERS = ["battle_xiaoguai2", "battle_xiaoguai4"]  # those who shoot
HITS = ["effect_putongbeiji", "effect_buff_shuxing", "effect_buff_kongzhi", "effect_buff_chixu"]

# By table and field: the beginnings and the whole names that may stand there.
FIELDS = {
    ("area", "battle_map"): ([], SCENES),
    ("battle_settle_tips", "icon"): (["battle_reward_icon_"], []),
    ("chapter", "battle_map"): ([], SCENES),
    ("chapter_total", "bg"): (["bg_"], []),
    ("chapter_total", "icon"): (["chapter_icon_"], []),
    ("character_detail", "avata_animation"): ([], FIGHTERS),
    ("character_detail", "hs_animation"): ([], [f"xizao_{c.art}" for c in CHARACTERS]),
    ("currency", "icon"): (["icon_currency_"], []),
    ("daily_task", "task_icon"): (["task_icon_"], []),
    ("effect", "icon"): ([], ["", *(f"effect_{name}" for name in EFFECTS)]),
    ("enemy_show", "animation"): (["battle_xiaoguai"], ["battle_longwang", *FIGHTERS]),
    ("enemy_show", "small_img"): (["enemy_head_icon_"], []),
    ("equip", "icon"): (["equip_icon_"], []),
    ("fashion_detail", "icon"): (["fashion_detail_icon_"], []),
    ("fashion_detail", "icon_male"): (["fashion_detail_icon_m_"], []),
    ("fashion_suit", "icon"): (["fashion_detail_icon_"], []),
    ("item", "icon"): (["icon_item_", "equip_icon_", "character_img_icon_"], []),
    ("guide", "animation"): ([], ["", "effect_yanpi"]),
    ("mail_msg", "icon"): ([], ["", *(f"mail_{name}" for name in MAILS)]),
    ("main_task", "task_icon"): (["task_icon_"], []),
    ("mine", "icon"): (["icon_currency_"], [""]),
    ("npc", "icon"): (["character_img_icon_"], []),
    ("npc", "img_animation"): (["img_animation_"], []),
    ("produce_seed", "icon"): (["icon_seed_"], []),
    ("script_detail_1", "bg"): ([], ["", *(f"script_bg_{place}" for place in PLACES)]),
    ("script_detail_1", "bgm"): ([], ["", "bg", "wenquan", "wodejia"]),
    ("seal", "battle_map"): ([], ["zhuling"]),
    ("seal", "full_img"): (["enemy_head_icon_"], []),
    ("side_task", "task_icon"): (["task_icon_"], []),
    ("skill_show", "file"): ([], [*HITS, *(f"{fighter}_{part}" for fighter in MONSTERS + FIGHTERS for part in ("tx", "zd"))]),
    ("skip", "icon"): (["skip_icon_", "build_thumbnail_"], []),
    ("stage_total", "icon"): (["character_img_small_"], []),
    ("temple", "icon_temple"): (["icon_temple_"], []),
    ("temple", "name_icon"): (["temple_build_name_"], [""]),
    ("temple_base", "build_icon"): (["temple_build_icon_"], [""]),
    ("temple_base", "name_icon"): (["temple_build_name_"], [""]),
    ("temple_runes", "icon"): (["runes_icon_"], []),
    ("temple_runes", "img"): (["runes_img_"], []),
}
# Drawn under whatever name stands there, and fields that name no picture or one that nobody shows.
ANY_NAME = {("chapter", "battle_icon"), ("skill_detail", "skill_icon")}
NOT_SHOWN = {("enemy_show", "img"), ("enemy_show", "animation_wait"), ("item", "icon_mark")}
PICTURE = re.compile(r"icon|img|pic|bg|anim")


def is_drawn(tables, name, beginnings):
    """Whether the name is one of these beginnings and a number that stands behind it."""
    parts = re.fullmatch(r"(\D+|\D*?_m_)(\d+)", name)
    if not parts or parts[1] not in beginnings:
        return False
    known = NUMBERED[parts[1]]
    if isinstance(known, range):
        return int(parts[2]) in known
    return any(parts[2] in {str(key) for key, _ in tables[table]} for table in known)


def check_unknown(tables, report):
    """A new table is drawn by nobody until tools/art/rules knows it; who adds it there says here what may stand in it."""
    known = {*OWN, *FIELDS, *ANY_NAME, *NOT_SHOWN}
    for rows in tables.every():
        for key, row in rows:
            for field, name in row.items():
                if isinstance(name, str) and "_" in name and PICTURE.search(field) and (rows.name, field) not in known:
                    known.add((rows.name, field))
                    report.problem(rows.name, key, field, f"does anybody draw {name!r}? See tools/art/rules, and pictures.py here")


def check(tables, report):
    check_unknown(tables, report)
    for (table, field), name in OWN.items():
        for key, row in tables[table]:
            if row[field] != name.format(key=str(key), **row):
                report.problem(table, key, field, f"{row[field]!r} is no name of this row")
    for (table, field), (beginnings, names) in FIELDS.items():
        drawn = {}
        for key, row in tables[table]:
            name = row[field]
            if name not in drawn:
                drawn[name] = name in names or is_drawn(tables, name, beginnings)
            if not drawn[name]:
                report.problem(table, key, field, f"nobody draws {name!r}")
