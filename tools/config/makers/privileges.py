"""Privilege levels: each level brings one new privilege, and those before it grow a little."""
from tables import effect_categories, write_table

NEEDED_POINTS = [200, 400, 1200, 3500, 8000, 15000, 28000, 48000, 75000, 110000, 160000, 230000, 330000, 470000, 680000, 0]
GIFT_PRICES = [6, 12, 30, 45, 68, 98, 128, 168, 198, 248, 298, 328, 388, 448, 518, 648]

# What it says, its effect or the field that holds it, the first level, the first value and the growth with each level.
PRIVILEGES = [
    ("仙果产量提升", 58, 0, 3, 2),
    ("灵木产量提升", 59, 0, 3, 2),
    ("修炼速度提升", 6, 1, 2, 1),
    ("材料生产时间减少", "equip_material_speed", 2, 5, 2),
    ("体力恢复速度提升", 68, 3, 5, 2),
    ("建造速度提升", 57, 4, 2, 1),
    ("灵泉疗愈消耗减少", "treat_resource", 5, 5, 2),
    ("玄玉产量提升", 60, 6, 5, 3),
    ("晶露产量提升", 61, 7, 5, 3),
    ("采集速度提升", 70, 8, 5, 2),
    ("获得的经验提升", 33, 9, 5, 2),
    ("疗愈速度提升", 39, 10, 5, 2),
    ("道灵攻击提升", 51, 11, 2, 1),
    ("道灵防御提升", 52, 12, 2, 1),
    ("道灵生命提升", 50, 13, 2, 1),
    ("出手速度提升", 65, 14, 2, 1),
    ("集结攻击提升", 69, 15, 5, 0),
]
FIELDS = [
    "vip_lv", "need_exp", "free_reward", "vip_buy_reward", "icon", "vip_buy_price", "des", "effect", "arena_free_num",
    "build_num", "equip_material_speed", "strength_limit", "treat_resource",
]  # fmt: skip


def gift(level):
    """Packs of food and wood, a speed-up, experience and a scroll; all grow with the level."""
    pack, speedup = 102 + level // 4, 1204 + level // 3
    scroll, scrolls = (2901, 1 + level) if level < 6 else (2902, level - 4)
    return [[2, item, count] for item, count in ((pack, 5), (pack + 100, 5), (speedup, 5), (2801 + level // 4, 10), (scroll, scrolls))]


def rows():
    category = effect_categories()
    for level, (points, price) in enumerate(zip(NEEDED_POINTS, GIFT_PRICES)):
        lines, effects, fields = [], [], {"equip_material_speed": 0, "treat_resource": 0}
        for text, what, first, value, growth in PRIVILEGES:
            if level < first:
                continue
            value += growth * (level - first)
            lines.append(f"{'@' if level == first else ''}{text}<font color='#2d7a35'>{value}%</font>")
            if what in fields:
                fields[what] = value
            else:
                effects.append([11, category[what], what, 0, value, -1])
        yield [
            str(level), points, [[2, 102 + level // 4, 1 + level % 4 + (level >= 8)], [9, 1, 200]], gift(level), f"vip_icon_{level}", price,
            "|".join(lines), effects, level // 3, level // 5, fields["equip_material_speed"], 10 * level, fields["treat_resource"],
        ]  # fmt: skip


def make():
    write_table("vip", "text", FIELDS, rows())
