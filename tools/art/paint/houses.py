"""The town's buildings by kind. Each stands in the middle of its picture, its foot near the lower edge."""

import math

from paint import homestead
from paint.architecture import gate, hall, roof, terrace, walls
from paint.brush import metal
from paint.colour import darker, lighter
from paint.landscape import bamboo, blossom_tree, cloud, pine, rock
from paint.motifs import draw_motif


def palace(b):  # 仙府
    x, y = b.w / 2, b.h - 12
    for side in (-1, 1):
        hall(b, x + side * b.w * 0.33, y - 8, b.w * 0.3, 1, "#5b9a8d", 2, lanterns=False)
    hall(b, x, y, b.w * 0.66, 3, "#3f877c", 5, "sun")


def tower_of_wares(b):  # 万宝楼
    x, y = b.w / 2, b.h - 12
    hall(b, x, y, b.w * 0.74, 3, "#b9683f", 4, "coin")
    for side, colour in ((-1, "#4f9d88"), (1, "#cf9f4a")):
        draw_motif(b, "flag", x + side * b.w * 0.4, y - b.h * 0.2, b.w * 0.17, colour, "#5b3417", 4)


def workshop(b):  # 天工阁
    x, y = b.w / 2, b.h - 12
    hall(b, x - b.w * 0.08, y, b.w * 0.72, 2, "#7b6a58", 4, "hammer")
    draw_motif(b, "cauldron", x + b.w * 0.34, y - b.h * 0.14, b.w * 0.24, "#8a7a5c", "#4a3423", 4)
    for i in range(4):
        b.glow(x + b.w * (0.34 + 0.02 * i), y - b.h * (0.3 + 0.11 * i), b.w * (0.07 + 0.02 * i), "#fff6e6",
               0.55 - 0.1 * i)


def star_map(b):  # 星罗万象: an armillary sphere on a cloud
    x, y, r = b.w / 2, b.h * 0.45, b.w * 0.3
    b.glow(x, y, r * 1.7, "#cfc3ff", 0.6)
    b.oval(x, y, r * 0.6).fill(b.round(x - r * 0.2, y - r * 0.25, r * 0.9, "#9bb8f2", "#4c5fae", "#2c2f6b"),
                               keep=True).stroke("#23265a", 2)
    for _ in range(26):
        angle, far = b.random.uniform(0, 6.283), r * 0.55 * math.sqrt(b.random.random())
        b.oval(x + far * math.cos(angle), y + far * math.sin(angle), b.random.uniform(0.8, 2.4)).fill("#fff7d8", 0.95)
    for turn, flat in ((20, 0.3), (-35, 0.26), (90, 0.34)):
        with b.at(x, y, 1, turn):
            b.oval(0, 0, r, r * flat).stroke("golddeep", 7).oval(0, 0, r, r * flat).stroke(metal(b, -r, r), 4.4)
    draw_motif(b, "star", x, y - r * 1.16, r * 0.42, "gold", "golddeep", 5)
    cloud(b, x, b.h * 0.82, b.w * 0.5)
    cloud(b, x - b.w * 0.22, b.h * 0.9, b.w * 0.3)
    cloud(b, x + b.w * 0.24, b.h * 0.89, b.w * 0.32)


def time_tower(b):  # 光阴阙
    x, y = b.w / 2, b.h - 12
    terrace(b, x, y, b.w * 0.5)
    b.poly((x - b.w * 0.15, y - 18), (x - b.w * 0.11, b.h * 0.36), (x + b.w * 0.11, b.h * 0.36),
           (x + b.w * 0.15, y - 18))
    b.fill(b.across("#efe4cd", "#c9b996", x0=x - b.w * 0.15, x1=x + b.w * 0.15), keep=True).stroke("#7a6a4e", 2)
    walls(b, x, y - 18, b.w * 0.22, b.h * 0.14, 1)
    roof(b, x, y - b.h * 0.22, b.w * 0.42, b.h * 0.08, "#587ba4")
    draw_motif(b, "clock", x, b.h * 0.5, b.w * 0.22, "gold", "golddeep", 4)
    roof(b, x, b.h * 0.38, b.w * 0.5, b.h * 0.13, "#587ba4")
    roof(b, x, b.h * 0.25, b.w * 0.3, b.h * 0.1, "#587ba4")
    draw_motif(b, "moon", x, b.h * 0.08, b.w * 0.14, "#fbe8b4", "golddeep", 5)


def portal(b):  # 三千幻境
    x, y, r = b.w / 2, b.h * 0.52, b.w * 0.27
    for side in (-1, 1):
        rock(b, x + side * r * 1.25, b.h - 10, b.w * 0.4, "#7c8f94")
    b.glow(x, y, r * 1.9, "#a6f0ea", 0.7)
    b.oval(x, y, r).fill(b.round(x, y, r, "#ffffff", "#a5ece4", "#3f8ea6", "#2b4e80"))
    for i in range(5):
        b.ctx.new_sub_path()
        b.ctx.arc(x, y, r * (0.2 + 0.16 * i), i * 1.1, i * 1.1 + 3.6)
        b.stroke("white", 3, 0.5)
    b.oval(x, y, r).stroke("#4b5a60", 20, keep=True).stroke("#a9b7b4", 14, keep=True).stroke("#dfe8e2", 3)
    for i in range(8):
        angle = i * math.pi / 4
        b.oval(x + r * math.cos(angle), y + r * math.sin(angle), 8).fill("jade", keep=True).stroke("golddeep", 2.4)
    terrace(b, x, b.h - 8, b.w * 0.62)


def arena(b):  # 试剑台
    x, y = b.w / 2, b.h - 12
    terrace(b, x, y, b.w * 0.9, 40)
    terrace(b, x, y - 38, b.w * 0.62, 24, False)
    for side in (-1, 1):
        draw_motif(b, "drum", x + side * b.w * 0.32, y - b.h * 0.23, b.w * 0.2, "cinnabar", "#5b3417", 4)
        draw_motif(b, "flag", x + side * b.w * 0.4, y - b.h * 0.42, b.w * 0.24, "#c9553f", "#5b3417", 4)
    draw_motif(b, "swords", x, y - b.h * 0.38, b.w * 0.38, "jade", "ink", 4)


def immortal_gate(b):  # 仙域
    x, y = b.w / 2, b.h - 12
    hall(b, x, y - b.h * 0.3, b.w * 0.5, 2, "#5f8fb0", 3, "lotus")
    gate(b, x, y, b.w * 0.86, "#3f877c")


def seal_tower(b):  # 封妖
    x, y = b.w / 2, b.h - 12
    b.glow(x, b.h * 0.55, b.w * 0.55, "#b695ef", 0.55)
    hall(b, x, y, b.w * 0.62, 4, "#70568f", 3, "flame")
    for i, side in enumerate((-1, 1, -1, 1)):
        px, py = x + side * b.w * (0.33 - 0.05 * (i // 2)), y - b.h * (0.2 + 0.24 * (i // 2))
        with b.at(px, py, 1, side * 10):
            b.rect(-7, -20, 14, 40, 1).fill("#f6d873", keep=True).stroke("#a3692a", 1.4)
            b.text("封", 0, -6, 12, "cinnabar").text("妖", 0, 9, 12, "cinnabar")


def _shelter(b, x, y, width, colour, back=True):
    """An open pavilion on four pillars: its roof and posts; what it shelters stands between them."""
    high = width * 0.62
    if back:
        terrace(b, x, y, width * 0.98, width * 0.09, stairs=False)
        b.rect(x - width * 0.4, y - high, width * 0.8,
               high - width * 0.08).fill(b.down("#6d4a38", "#9c7453", y - high, y), 0.55)
        for side in (-0.2, 0.2):
            b.rect(x + side * width - 3, y - high, 6, high - width * 0.08).fill("#8f3a2e")
        return
    for side in (-0.41, 0.41):
        b.rect(x + side * width - 5, y - high, 10, high - width * 0.07, 2).fill(
            b.across("#d1705a", "#8f3a2e", x0=x + side * width - 5, x1=x + side * width + 5), keep=True).stroke("#5c241c", 1.4)
    b.rect(x - width * 0.44, y - high - 2, width * 0.88, 9).fill("#4b7f86", keep=True).stroke("golddeep", 1.2)
    roof(b, x, y - high + 2, width * 1.12, width * 0.3, colour)


def _mirror(b, x, y, size):
    """A dressing table with a round bronze mirror."""
    b.rect(x - size * 0.42, y - size * 0.36, size * 0.84, size * 0.09, 3).fill("#b8734a", keep=True).stroke("#5b3417", 2)
    for side in (-0.36, 0.28):
        b.rect(x + side * size, y - size * 0.27, size * 0.08, size * 0.27).fill("#8a5233", keep=True).stroke("#5b3417", 1.6)
    b.poly((x - size * 0.12, y - size * 0.36), (x, y - size * 0.5),
           (x + size * 0.12, y - size * 0.36)).fill("#8a5233", keep=True).stroke("#5b3417", 1.6)
    b.oval(x, y - size * 0.66, size * 0.23).fill(b.down("#e9f6f4", "#a9d0d2", y - size * 0.9, y - size * 0.42), keep=True)
    b.stroke("golddeep", size * 0.07, keep=True).stroke("goldlight", size * 0.035)
    b.curve((x - size * 0.1, y - size * 0.7), (x + size * 0.04, y - size * 0.8)).stroke("white", 3, 0.8)
    draw_motif(b, "blossom", x + size * 0.3, y - size * 0.44, size * 0.16, "rose", "#6b4a2f", 4)


def _sheltered(colour, thing, tone="jade"):
    """A small open pavilion with the thing that it is for: a motif, or what paints it."""

    def paint(b):
        x, y, width = b.w / 2, b.h - 14, b.w * 0.74
        _shelter(b, x, y, width, colour)
        if callable(thing):
            thing(b, x, y - width * 0.08, width * 0.5)
        else:
            draw_motif(b, thing, x, y - width * 0.29, width * 0.42, tone, "#4a3423", 3)
        _shelter(b, x, y, width, colour, back=False)

    return paint


def _thing(motif, colour, ground="#9cbd86", beside=None):
    """Smaller places: their thing on a bit of garden."""

    def paint(b):
        x, y = b.w / 2, b.h - 16
        b.oval(x, y - 12, b.w * 0.42, b.h * 0.1).fill(b.down(lighter(ground, 0.3), darker(ground, 0.25), y - 40,
                                                             y + 10),
                                                      keep=True).stroke(darker(ground, 0.5), 2)
        if beside:
            beside(b, x - b.w * 0.27, y - 10, b.h * 0.42)
        b.oval(x, y - 14, b.w * 0.26, b.h * 0.05).fill("black", 0.2)
        draw_motif(b, motif, x + (b.w * 0.06 if beside else 0), y - b.h * 0.34, b.w * 0.56, colour, "ink", 3.6)
        rock(b, x + b.w * 0.32, y - 4, b.w * 0.13)

    return paint


def _homestead(width, *parts):
    """What stands on the homestead, as wide as given there; `parts` are painters and how high they stand."""

    def paint(b):
        size = min(b.w / width, (b.h - 20) / (width * 0.8))
        for part, height in parts:
            with b.at(b.w / 2, b.h - 24 - height * size, size):
                part(b)

    return paint


HOUSES = {
    0: _thing("pavilion", "jade", beside=pine),
    1: palace,
    2: _sheltered("#c07f95", "bell", "gold"),
    3: _sheltered("#7b6a9a", "cauldron", "#b08d57"),
    4: _thing("jade", "jade", beside=pine),
    5: _thing("crane", "jade", beside=pine),
    6: _homestead(436, (homestead.hot_spring, 0)),
    7: _homestead(310, (homestead.flower_bed, 40)),
    8: _homestead(390, (homestead.mound, 0), (homestead.great_tree, 0)),
    9: _homestead(320, (homestead.mine, 0)),
    10: _homestead(290, (homestead.dew_basin, 0)),
    11: _homestead(360, (homestead.fence, 0), (homestead.dome, 0), (homestead.rune, 112)),
    12: _thing("crane", "jade", beside=blossom_tree),
    13: _homestead(390, (homestead.treasury, 0)),
    14: star_map,
    15: time_tower,
    16: tower_of_wares,
    17: workshop,
    18: _sheltered("#5f8fb0", "scroll", "wood"),
    19: _sheltered("#c07f95", _mirror),
    20: portal,
    21: arena,
    22: immortal_gate,
    23: seal_tower,
    24: _homestead(500, (homestead.great_tree, 90), (homestead.flower_bed, 40)),
    25: _sheltered("#7b6a58", "anvil", "#8fa3ad"),
}
