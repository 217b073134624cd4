"""Pictures and animations named in tables: stand-in art is drawn for any name, so a mistyped one must be found here."""
import re

# What may follow the beginning of a name: rows of tables, or the numbers that are drawn.
NUMBERED = {
    "battle_xiaoguai": range(1, 47),
    "build_thumbnail_": range(1, 26),
    "character_img_icon_": ["character_detail", "npc"],
    "character_img_small_": ["character_detail", "npc"],
    "enemy_head_icon_": ["enemy_show"],
    "equip_icon_": ["equip"],
    "fashion_detail_icon_": ["fashion_detail"],
    "fashion_detail_icon_m_": ["fashion_detail"],
    "icon_currency_": range(20),
    "icon_item_": ["item"],
    "icon_seed_": ["produce_seed"],
    "img_animation_": ["character_detail", "npc"],
    "skip_icon_": ["skip"],
    "task_icon_": range(1, 32),
}
SCENES = ["zhulin", "zhulin2", "bingshan", "fengye", "jiangnan", "humian", "huangshan", "bianhua"]
PLACES = [
    "yalinggeli", "yalinggeli_baiguang", "xianfu_shanmen", "xianfu_yese", "qingyaoshan", "zhulin", "huangting", "shiqiao", "shane",
    "hantan", "jiangbian", "jiangbian_yese", "longgong", "longgong_yanhui", "leize", "leize_yu", "leize_qing", "poci", "haitang",
    "shuyuan", "yaolu", "wutong", "youdu", "moshang", "guixu", "penglai", "jianmu", "jianmu_huakai",
]  # fmt: skip

# By table and field: the beginnings and the whole names that may stand there.
FIELDS = {
    ("area", "battle_map"): ([], SCENES),
    ("chapter", "battle_map"): ([], SCENES),
    ("currency", "icon"): (["icon_currency_"], []),
    ("daily_task", "task_icon"): (["task_icon_"], []),
    ("enemy_show", "animation"): (["battle_xiaoguai"], ["battle_longwang"]),
    ("enemy_show", "small_img"): (["enemy_head_icon_"], []),
    ("equip", "icon"): (["equip_icon_"], []),
    ("fashion_detail", "icon"): (["fashion_detail_icon_"], []),
    ("fashion_detail", "icon_male"): (["fashion_detail_icon_m_"], []),
    ("fashion_suit", "icon"): (["fashion_detail_icon_"], []),
    ("item", "icon"): (["icon_item_", "equip_icon_", "character_img_icon_"], []),
    ("main_task", "task_icon"): (["task_icon_"], []),
    ("npc", "icon"): (["character_img_icon_"], []),
    ("npc", "img_animation"): (["img_animation_"], []),
    ("produce_seed", "icon"): (["icon_seed_"], []),
    ("script_detail_1", "bg"): ([], ["", *(f"script_bg_{place}" for place in PLACES)]),
    ("seal", "full_img"): (["enemy_head_icon_"], []),
    ("side_task", "task_icon"): (["task_icon_"], []),
    ("skip", "icon"): (["skip_icon_", "build_thumbnail_"], []),
    ("stage_total", "icon"): (["character_img_small_"], []),
}


def is_drawn(tables, name, beginnings):
    """Whether the name is one of these beginnings and a number that stands behind it."""
    parts = re.fullmatch(r"(\D+|\D*?_m_)(\d+)", name)
    if not parts or parts[1] not in beginnings:
        return False
    known = NUMBERED[parts[1]]
    if isinstance(known, range):
        return int(parts[2]) in known
    return any(parts[2] in {str(key) for key, _ in tables[table]} for table in known)


def check(tables, report):
    fighters = [row["avata_animation"] for _, row in tables["character_detail"]]
    for (table, field), (beginnings, names) in FIELDS.items():
        more = fighters if field == "animation" else []
        drawn = {}
        for key, row in tables[table]:
            name = row[field]
            if name not in drawn:
                drawn[name] = name in names or name in more or is_drawn(tables, name, beginnings)
            if not drawn[name]:
                report.problem(table, key, field, f"nobody draws {name!r}")
