"""Monsters: their looks, their statistics, and the enemies that chapters, seals and temples name.

Enemy ids have six digits: 1, chapter (3), wave, slot for the campaign; 2, seal (3), slot (2) for seal monsters;
3000, fight, number for temple guardians; 310, kind of temple (3) for the holders of temples.
"""
from tables import write_table

from makers.campaign import CHAPTERS, chapter_level, is_boss_chapter, wave_look
from makers.characters import CHARACTERS

HEAVEN, BEAST, SPIRIT, HUMAN = 1, 2, 3, 4

# Looks 210001 and on, in order; the battle skeleton is numbered alike unless one is named.
MONSTERS = [
    ("山贼", BEAST), ("妖师", HUMAN), ("大刀头目", HUMAN), ("松鼠", BEAST), ("龙王", HEAVEN, "battle_longwang"),
    ("巫师", HUMAN), ("山猪精", BEAST), ("兔子精", BEAST), ("妖竹怪", SPIRIT), ("人参怪", BEAST),
    ("荷花怪", SPIRIT), ("小团子", SPIRIT), ("荷花妖", HEAVEN), ("桃花妖", HEAVEN), ("灰兔子", BEAST),
    ("粉兔子", BEAST), ("青竹蛇", BEAST), ("竹笋怪", SPIRIT), ("蘑菇怪", SPIRIT), ("雪团子", SPIRIT),
    ("冰魄", SPIRIT), ("狌狌", BEAST), ("蛊雕", BEAST), ("鸣蛇", BEAST), ("毕方", BEAST),
    ("枫叶妖", SPIRIT), ("水寇", HUMAN), ("鲛人", BEAST), ("河伯", HEAVEN), ("泥俑", HUMAN),
    ("陶俑将军", HUMAN), ("石魈", SPIRIT), ("朱厌", BEAST), ("土蝼", BEAST), ("狰", BEAST),
    ("长右", BEAST), ("引路花妖", SPIRIT), ("摆渡鬼差", HUMAN), ("无面书生", HUMAN), ("堕凡天将", HEAVEN),
    ("金甲守卫", HEAVEN), ("穷奇", BEAST), ("梼杌", BEAST), ("饕餮", BEAST), ("混沌", BEAST),
    ("相柳", BEAST),
]  # fmt: skip
SHOW_FIELDS = [
    "show_id", "name", "quality", "country", "img", "small_img", "animation_wait", "animation", "base_skill",
    "particular_skill", "exchange_skill", "general_attack",
]  # fmt: skip


# What monsters have learnt, by their kind: the first skill of a character. The simple ones only strike.
SIMPLE_MONSTERS = 16
MONSTER_SKILLS = {HEAVEN: 200041, BEAST: 200031, SPIRIT: 200021, HUMAN: 200011}


def show_rows():
    def row(key, name, quality, country, animation, skills, attack):
        return [key, name, quality, country, "img_name", f"enemy_head_icon_{key}", "wait_taijian7", animation, skills, "", "", attack]

    for number, (name, country, *animation) in enumerate(MONSTERS, 1):
        look = animation[0] if animation else f"battle_xiaoguai{number}"
        yield row(str(210000 + number), name, 2, country, look, [MONSTER_SKILLS[country]] * (number > SIMPLE_MONSTERS), "1000001")
    for c in CHARACTERS:  # a character met as an enemy: 2 and the character's id
        yield row(f"2{c.id}", c.name, c.id // 10000, c.country, f"battle_{c.art}", [c.id * 10 + 1], c.attack or str(c.id))


# Hit points, attack and defence at level 1 and their growth for each level up to 13 and after it, in thousandths.
START, EARLY, LATE, EARLY_LEVELS = (150000, 150000, 10000), (53590, 5590, 1667), (403500, 35000, 7500), 13


def statistics(level, hp=1, strength=100):
    """The attributes of a monster of that level; `hp` multiplies its hit points, `strength` is per cent of the rest."""
    early, late = min(level, EARLY_LEVELS) - 1, max(level - EARLY_LEVELS, 0)
    life, attack, defence = ((s + early * e + late * f) // 1000 for s, e, f in zip(START, EARLY, LATE))
    values = [life * hp, attack * strength // 100, defence * strength // 100, 100, level, level + 1, 5]
    return [level, [[code, value] for code, value in enumerate(values, 1)] + [[12, 1000]]]


TOP_LEVEL = 60
SEALS, SEAL_KINGS = 25, 5
GUARDIANS = {1: (40, [11, 12, 13]), 2: (45, [21, 22, 24, 25, 27, 28]), 3: (52, range(31, 40)), 4: (60, range(41, 50))}
GUARDIAN_LOOKS = {1: "210030", 2: "210031", 3: "210041", 4: "210040"}
# By kind of temple: the level of its first holder and its look.
HOLDERS = {
    1: (60, "210040"),
    2: (55, "210041"),
    3: (52, "210031"),
    4: (48, "210041"),
    5: (45, "210031"),
    6: (42, "210030"),
    7: (38, "210030"),
    8: (30, "210032"),
}


def seal_level(seal):
    """The seal monsters 1 to 25 follow the player's characters from their first to their last level."""
    return 1 + (seal - 1) * (40 - 1) // (SEALS - 1)


def data_rows():
    yield ["1", 1, [[1, 404000], [2, 501], [3, 100], [4, 100], [5, 0], [6, 10], [7, 5], [12, 1000]]]
    for level in range(1, TOP_LEVEL + 1):
        yield [str(10000 + level), *statistics(level)]
    for level in range(1, TOP_LEVEL + 1):
        yield [str(11000 + level), *statistics(level, hp=3, strength=120)]
    for seal in range(1, SEALS + 1):
        yield [str(12000 + seal), *statistics(seal_level(seal), hp=2)]
    for king in range(1, SEAL_KINGS + 1):
        yield [str(13000 + king), *statistics(10 * king + 10, hp=30, strength=130)]
    for fight, (level, _) in GUARDIANS.items():
        yield [str(14000 + fight), *statistics(level, hp=10, strength=120)]
    for kind, (level, _) in HOLDERS.items():
        yield [str(15000 + kind), *statistics(level, hp=20, strength=130)]


# Who leads the seal fights, in turn; the five seal kings follow 210041.
SEAL_LEADERS = [210022, 210007, 210023, 210017, 210024, 210028, 210034, 210036, 210035, 210033]
SEAL_FOLLOWER = 210012


def campaign_enemies():
    for chapter in CHAPTERS:
        boss = is_boss_chapter(chapter)
        strength = (11000 if boss else 10000) + chapter_level(chapter)
        for wave in (1, 2):
            for slot in (1, 2, 3):
                yield 100000 + chapter * 100 + wave * 10 + slot, boss, strength, wave_look(chapter, wave, slot)


def seal_enemies():
    for seal in range(1, SEALS + SEAL_KINGS + 1):
        king = seal - SEALS
        leader = 210041 + king if king > 0 else SEAL_LEADERS[(seal - 1) % len(SEAL_LEADERS)]
        strength = 13000 + king if king > 0 else 12000 + seal
        for slot in (1, 2, 3):
            yield 200000 + seal * 100 + slot, king > 0 and slot == 1, strength, leader if slot == 1 else SEAL_FOLLOWER


def temple_enemies():
    for fight, (_, numbers) in GUARDIANS.items():
        for number in numbers:
            yield 300000 + number, True, 14000 + fight, GUARDIAN_LOOKS[fight]
    for kind, (_, look) in HOLDERS.items():
        yield 310001 + kind * 100, True, 15000 + kind, look


def make():
    data = list(data_rows())
    level = {row[0]: row[1] for row in data}
    enemies = [
        [str(key), boss, str(strength), level[str(strength)], str(look), 1, 1]
        for key, boss, strength, look in [*campaign_enemies(), *seal_enemies(), *temple_enemies()]
    ]
    write_table("enemy_show", "text", SHOW_FIELDS, show_rows())
    write_table("enemy_data", "text", ["attr_id", "level", "attr"], data)
    write_table("enemy", "text", ["enemy_ID", "is_boss", "attr_id", "level", "show_id", "anim_scale", "opacity"], enemies)
