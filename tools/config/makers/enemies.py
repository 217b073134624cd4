"""Monsters: their looks, their statistics, and the enemies that chapters, seals and temples name.

Enemy ids have six digits: 1, chapter (3), wave, slot for the campaign; 2, seal (3), slot (2) for seal monsters;
3000, fight, number for temple guardians; 310, kind of temple (3) for the holders of temples.
"""
from tables import write_table

from makers.campaign import CHAPTERS, chapter_level, group_size, is_boss_chapter, on_line, wave_look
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
# What some of those have learnt who come after the first volume: poison, frost, taunt, thorns, shared pain and answers.
PARTICULAR_SKILLS = {
    17: 90001, 24: 90001, 46: 90001, 20: 90002, 21: 90002, 30: 90003, 31: 90003, 41: 90003, 32: 90004, 35: 90004, 37: 90004,
    38: 90005, 39: 90005, 44: 90005, 27: 90006, 33: 90006, 40: 90006, 42: 90006,
}  # fmt: skip


def show_rows():
    def row(key, name, quality, country, animation, skills, attack):
        return [key, name, quality, country, "img_name", f"enemy_head_icon_{key}", "wait_taijian7", animation, skills, "", "", attack]

    for number, (name, country, *animation) in enumerate(MONSTERS, 1):
        look = animation[0] if animation else f"battle_xiaoguai{number}"
        skills = [PARTICULAR_SKILLS.get(number, MONSTER_SKILLS[country])] * (number > SIMPLE_MONSTERS)
        yield row(str(210000 + number), name, 2, country, look, skills, "1000001")
    for c in CHARACTERS:  # a character met as an enemy: 2 and the character's id
        yield row(f"2{c.id}", c.name, c.id // 10000, c.country, f"battle_{c.art}", [c.id * 10 + 1], c.attack or str(c.id))


TOP_LEVEL = 90  # of the campaign's last monsters
# Hit points, attack and defence at level 1, then their growth for each level: up to 13, up to 15 and after it, in
# thousandths. A battle counts every value threefold.
START = (150000, 150000, 10000)
GROWTH = [(13, (53590, 5590, 1667)), (15, (403500, 35000, 7500)), (TOP_LEVEL, (40000, 9000, 1500))]


def statistics(level, hp=1, strength=1):
    """The attributes of a monster of that level; `hp` multiplies its hit points, `strength` its attack."""
    life, before = list(START), 1
    for last, steps in GROWTH:
        levels = max(min(level, last) - before, 0)
        life, before = [value + levels * step for value, step in zip(life, steps)], last
    values = [int(life[0] * hp / 1000), int(life[1] * strength / 1000), life[2] // 1000, 100, level, level + 1, 5]
    return [level, [[code, value] for code, value in enumerate(values, 1)] + [[12, 1000]]]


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


# Levels of some seal monsters; the others stand between them.
SEAL_LEVELS = [(1, 1), (4, 4), (7, 9), (9, 12), (11, 14), (15, 25), (20, 46), (25, 60)]
# What one of a group has of a monster that fights alone: hit points and attack by the size of the group.
SHARES = {1: (1, 1), 2: (0.5, 0.45), 3: (0.34, 0.3)}
BOSS = (1.1, 0.95)  # the end of a stage


SEAL_HP = 1.2  # there is one wave only


def seal_level(seal):
    return on_line(SEAL_LEVELS, seal)


def seal_group(seal):
    return 1 if seal <= 5 else 2 if seal <= 12 else 3


def campaign_strength(chapter):
    """Key of a chapter's statistics: 1, 1 for the end of a stage, and the level; from two enemies on a family of its own."""
    return 1000 * (10 + is_boss_chapter(chapter) + 10 * (group_size(chapter) - 1)) + chapter_level(chapter)


def data_rows():
    yield ["1", 1, [[1, 404000], [2, 501], [3, 100], [4, 100], [5, 0], [6, 10], [7, 5], [12, 1000]]]
    for size, (hp, strength) in SHARES.items():
        for boss, (more_hp, stronger) in enumerate([(1, 1), BOSS]):
            for level in range(1, TOP_LEVEL + 1):
                yield [str(1000 * (10 * size + boss) + level), *statistics(level, hp * more_hp, strength * stronger)]
    for seal in range(1, SEALS + 1):
        hp, strength = SHARES[seal_group(seal)]
        part = min(0.25 + 0.125 * seal, 1)  # the first ones are met by two characters who have never fought
        yield [str(12000 + seal), *statistics(seal_level(seal), SEAL_HP * hp * part, strength * part)]
    for king in range(1, SEAL_KINGS + 1):
        yield [str(13000 + king), *statistics(10 * king + 10, hp=18, strength=0.6)]
    for fight, (level, _) in GUARDIANS.items():
        yield [str(14000 + fight), *statistics(level, hp=6, strength=0.5)]
    for kind, (level, _) in HOLDERS.items():
        yield [str(15000 + kind), *statistics(level, hp=12, strength=0.6)]


# Who leads the seal fights, in turn; the five seal kings follow 210041.
SEAL_LEADERS = [210022, 210007, 210023, 210017, 210024, 210028, 210034, 210036, 210035, 210033]
SEAL_FOLLOWER = 210012


def campaign_enemies():
    for chapter in CHAPTERS:
        boss = is_boss_chapter(chapter)
        strength = campaign_strength(chapter)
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
