"""Campaign stages with what their chapters give, and the six-stage contest."""
from tables import Tables, write_table

from makers.campaign import CHAPTERS, STAGES, is_boss_chapter, stage_of, volume_of

# Heads on the campaign map: the first ten stages, the characters 40001 to 40012, then one for the rest.
STAGE_HEADS = [40015, 50015, 30002, 40009, 30004, 50016, 30003, 40014, 40012, 50002, *range(40001, 40013)]
LAST_HEAD = 50010
COSTUME, FACE, HOME_CLOTHES = 5, 2, 1091  # a type of goods, a sort of costumes, and the plain clothes that belong to no suit
# Residence level that opens a stage: 3 for the first, then the last stage of each level.
LAST_STAGE_OF_LEVEL = {
    3: 1, 4: 2, 5: 3, 6: 4, 7: 5, 8: 6, 9: 7, 10: 8, 11: 10, 12: 12, 13: 14, 14: 16, 15: 19, 16: 22, 17: 25, 18: 28, 19: 32, 20: 36,
    21: 40,
}  # fmt: skip

# By volume: experience item and how many stages it counts from, and the star-up material of a first clear.
EXPERIENCE = [(2802, 0), (2802, 0), (2802, 0), (2802, 0), (2803, 15), (2803, 15), (2803, 15), (2803, 15)]
STAR_MATERIALS = [2504, 2504, 2505, 2507, 2508, 2510, 2511, 2512]


def stage_rows():
    for stage in range(1, len(STAGES) + 1):
        head = STAGE_HEADS[stage - 1] if stage <= len(STAGE_HEADS) else LAST_HEAD
        level = next(level for level, last in LAST_STAGE_OF_LEVEL.items() if stage <= last)
        yield [stage, [5 * stage - 4 + n for n in range(5)], f"character_img_small_{head}", level]


def volume_soul(volume):
    """The soul of the last character that the volume's fights lead to, and how many the end of a stage gives.

    With them the character can be called once the volume is done.
    """
    looks = [look for _, look in STAGES[5 * volume - 5 : 5 * volume] if look >= 220000]
    character = looks[-1] % 100000
    return 2700000 + character, 12 if character >= 50000 else 5


def costumes():
    """A piece for the end of each stage, later for its middle too: all that a new player lacks, one suit after the other."""
    owned = {"100102", "100105", "104103", "104107"}
    pieces = [int(key) for key, row in Tables()["fashion_detail"] if row["sort"] != FACE and key not in owned]
    pieces.sort(key=lambda piece: (piece // 100 != HOME_CLOTHES, piece))
    middles = [chapter for chapter in CHAPTERS if chapter % 5 == 3][len(STAGES) - len(pieces) :]
    return dict(zip(sorted([*filter(is_boss_chapter, CHAPTERS), *middles]), pieces))


def star_rows():
    clothes = costumes()
    for chapter in CHAPTERS:
        volume, stage, boss = volume_of(chapter), stage_of(chapter), is_boss_chapter(chapter)
        soul, souls = volume_soul(volume)
        item, before = EXPERIENCE[volume - 1] if chapter > 11 else (2801, 0)
        yield [
            chapter,
            [[1, 3 if chapter % 2 else 4, 500 + 100 * ((chapter - 1) // 2)]],
            [[2, item, stage - before]],
            [[1, 19, 5 + 5 * volume]],
            [[4, 0], [3, 10], [1, 1]],
            [
                [1, 19, 200 if boss else 100],
                [2, STAR_MATERIALS[volume - 1], 1],
                [2, soul, souls if boss else 1],
                *([[COSTUME, clothes[chapter], 1]] if chapter in clothes else []),
            ],
        ]


# The contest: what scores, by stage. Each action has its text, parameter, count and points.
DRAWINGS = [("普通", 1001, 100), ("高级", 2001, 400), ("灵器", 3001, 350)]
MONSTER_LEVELS = [6, 9, 12, 15, 18, 20, 22, 24, 26, 28, 30, 32, 34, 37, 40, 55]  # the highest level of each band
MONSTER_POINTS = [300, 450, 600, 800, 1000, 1250, 1500, 1800, 2200, 2700, 3300, 4000, 4900, 6000, 7500, 10000]
GATHERED = [("仙果", 3, 100, 1), ("灵木", 4, 100, 1), ("玄玉", 5, 100, 2), ("晶露", 6, 100, 10), ("水晶", 7, 1, 150)]
CULTIVATION = [("道灵", 1, 10), ("建筑", 2, 5), ("心法", 3, 5)]
REALMS = [("凤初", 1), ("琴心", 3), ("乾元", 8), ("无相", 20), ("太清", 50)]
LAST_STAGE = 6


def contest_actions(last):
    """Text, condition and points of every action, a list for each stage; the last stage repeats them all."""
    lows = [1, *(high + 1 for high in MONSTER_LEVELS)]
    yield [(f"绘制一次{name}绘卷", [1, pool, 1], points) for name, pool, points in DRAWINGS]
    yield [
        (f"击败{low}至{high}级妖怪", [2, [low, high], 1], points)
        for low, high, points in zip(lows, MONSTER_LEVELS, MONSTER_POINTS)
    ]
    yield [(f"采集{count}{name}", [3, currency, count], points) for name, currency, count, points in GATHERED]
    yield [(f"{name}修为提升1点", [4, kind, 1], points) for name, kind, points in CULTIVATION]
    for_first = 6 if last else 5
    yield [(f"击败{for_first if realm == 1 else 1}名{name}境道灵", [5, realm, for_first if realm == 1 else 1], points)
           for realm, (name, points) in enumerate(REALMS, 1)]  # fmt: skip


def score_rows():
    rows = [(stage, *action) for stage, actions in enumerate(contest_actions(False), 1) for action in actions]
    rows += [(LAST_STAGE, text, condition, max(points * 4 // 5, 1)) for actions in contest_actions(True) for text, condition, points in actions]
    for key, (stage, text, condition, points) in enumerate(rows, 1):
        yield [str(key), stage, text, [condition], points]


LEVEL_BANDS = [(1, 10), (11, 16), (17, 21), (22, 25)]
THRESHOLDS = (5000, 15000, 40000)  # in the first band; each further band asks for as much again
OUT_OF_ORDER = {31: 50000, 32: 22000, 33: 40000}


def score_reward_rows():
    for band, (low, high) in enumerate(LEVEL_BANDS, 1):
        for stage in range(1, LAST_STAGE + 1):
            for step, threshold in enumerate(THRESHOLDS, 1):
                key = 18 * (band - 1) + 3 * (stage - 1) + step
                reward = [[2, 502, 5 * step * band], [2, 1204, step * band], [2, 2801 + step, 2 * band]]
                yield [str(key), stage, low, high, OUT_OF_ORDER.get(key, threshold * band), reward]


RANK_BANDS = [(1, 1), (2, 2), (3, 3), (4, 5), (6, 10), *((10 * n + 1, 10 * n + 10) for n in range(1, 10))]


def rank_reward_rows():
    for stage in range(1, LAST_STAGE + 1):
        for place, (first, last) in enumerate(RANK_BANDS):
            share = len(RANK_BANDS) - place  # falls from 14 to 1
            reward = [[2, 502, 50 * share // 14], [2, 1504, 10 * share // 14], [2, 201, 100 * share // 14], [2, 2801, 100 * share // 14]]
            key = str(len(RANK_BANDS) * (stage - 1) + place + 1)
            yield [key, stage, first, last, [goods for goods in reward if goods[2]]]


def make():
    write_table("stage_total", "number", ["id", "chapter_detail", "icon", "need_build_level"], stage_rows())
    write_table("star_reward", "number", ["id", "reward1", "reward2", "reward3", "condition", "reward4"], star_rows())
    write_table("stage_score", "text", ["id", "stage", "des", "condition", "score"], score_rows())
    fields = ["id", "stage", "start_home_level", "end_home_level", "score", "reward"]
    write_table("stage_reward", "text", fields, score_reward_rows())
    write_table("stage_rank_reward", "text", ["id", "stage", "start_rank", "end_rank", "reward"], rank_reward_rows())
