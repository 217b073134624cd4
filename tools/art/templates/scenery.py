"""Landscapes as pictures: backgrounds of screens, textures of the map, building thumbnails."""

from paint.architecture import bridge, gate, hall
from paint.brush import Brush
from paint.colour import lighter, mix
from paint.houses import HOUSES
from paint.landscape import (bamboo, blossom_tree, branch, cloud, ground, hills, mist, pine, ridge, rock, sky, sun,
                             water)
from paint.motifs import draw_motif
from templates import people
from templates.goods import seal


def thumbnail(b, kind):
    HOUSES[kind](b)


def login(b):
    """A palace on its island among the clouds."""
    sky(b, "#4f7f9c", "#b4d6d0", "#fbe4bd")
    x = b.w / 2
    sun(b, x + 330, 150, 40)
    for cx, cy, size in ((0.1, 130, 170), (0.3, 70, 110), (0.86, 90, 140), (0.7, 210, 120)):
        cloud(b, b.w * cx, cy, size, alpha=0.85)
    ridge(b, hills(b, 500, 270, 7), "#a3c4c6", "#fbeed2", 640, 0.6)
    mist(b, 520, 50, 0.7)
    ridge(b, hills(b, 590, 220, 5), "#72a6a3", "#f2e3c4", 720)
    mist(b, 600, 60, 0.8)
    for side in (-1, 1):
        hall(b, x + side * 300, 520, 190, 2, "#5f8fb0", 3)
    ground(b, [(x - 900, 700), (x - 620, 640), (x - 420, 560), (x - 200, 548), (x, 545), (x + 200, 548), (x + 420, 560),
               (x + 620, 640), (x + 900, 700)], "#93bb84", 90)
    hall(b, x, 570, 430, 3, "#3f877c", 5)  # its ridge stays clear of the title
    blossom_tree(b, x - 330, 600, 210)
    blossom_tree(b, x + 320, 600, 190, lean=-0.2)
    pine(b, x - 470, 620, 180)
    pine(b, x + 470, 620, 170)
    mist(b, 690, 60, 1.0, "#fffaf0", b.w // 22)
    for i in range(9):
        cloud(b, b.w * (i + 0.5) / 9, 700 + 30 * (i % 2), 250, "#fffdf6", "#d6e2df")
    branch(b, b.w + 10, 40, 460, 166)
    branch(b, -10, 20, 430, 20)


def loading(b, mood=0):
    """A quiet lake; the moods are morning, evening and night."""
    tops = (("#6d9fb0", "#c5ddd2", "#fbeccb"), ("#5a6d9a", "#d8a9a0", "#fbd9a0"), ("#232f55", "#47658c",
                                                                                   "#93aeb9"))[mood]
    far, near, lake = (("#a9c8c6", "#5f9388", "#86bdbb"), ("#b79aa6", "#6f6f8d", "#c99f95"), ("#5d7a9b", "#314c66",
                                                                                              "#3f6482"))[mood]
    sky(b, *tops)
    if mood == 2:
        for _ in range(160):
            b.oval(b.random.uniform(0, b.w), b.random.uniform(0, 330),
                   b.random.uniform(0.5, 1.8)).fill("white", b.random.uniform(0.3, 0.9))
    sun(b, b.w * 0.7, 180 if mood != 1 else 330, 44 if mood != 2 else 36, "#fff6da" if mood != 1 else "#ffe0a6")
    ridge(b, hills(b, 470, 260, 6), far, lighter(tops[2], 0.2), 500, 0.6)
    mist(b, 470, 40, 0.6, lighter(tops[2], 0.3))
    ridge(b, hills(b, 490, 130, 5), mix(far, near, 0.6), mix(near, tops[2], 0.5), 520)
    water(b, 490, b.h, lake)
    b.glow(b.w * 0.7, 560, 260, "#fff2cf", 0.5, 0.3)
    bridge(b, b.w * 0.5, b.w * 0.74, 560, 46, mix("#d9d0bf", near, 0.25 if mood != 2 else 0.5))
    hall(b, b.w * 0.8, 585, 170, 2, mix("#4f8f86", near, 0.3), 2)
    ground(b, [(-20, 600), (b.w * 0.14, 590), (b.w * 0.28, 640), (b.w * 0.36, 760)],
           mix("#8fb479", near, 0.25 if mood != 2 else 0.6), 90)
    pine(b, b.w * 0.07, 620, 300, mix("#3f7a62", near, 0.2))
    if mood != 2:
        blossom_tree(b, b.w * 0.19, 640, 220, "#f0b3bd" if mood == 0 else "#e59a86")
    rock(b, b.w * 0.29, 690, 80)
    bamboo(b, b.w * 0.96, 760, 330)


def temple(b, kind, sign=None):
    """The holy places of the map by kind, with their sign on a board."""
    x, y = b.w / 2, b.h * 0.94
    colour = {
        1: "#b9822f", 2: "#5f8fb0", 3: "#8a7a6a", 4: "#70568f", 5: "#8a7a6a", 6: "#4f8f86", 7: "#8a7a6a", 8: "#7d8f80"
    }.get(kind, "#4f8f86")
    if kind in (3, 5, 7):
        hall(b, x, y - b.h * 0.34, b.w * 0.5, 1, colour, 2)
        b.rect(b.w * 0.08, y - b.h * 0.36, b.w * 0.84, b.h * 0.36, 3).fill(b.down("#b9b2a2", "#7f786b", y - b.h * 0.36,
                                                                                  y),
                                                                           keep=True).stroke("#4f493f", 2)
        for i in range(7):
            b.rect(b.w * (0.09 + 0.12 * i), y - b.h * 0.42, b.w * 0.07, b.h * 0.07,
                   1).fill("#b9b2a2", keep=True).stroke("#4f493f", 1.4)
        b.path(
            f"M{x - b.w * 0.1} {y} L{x - b.w * 0.1} {y - b.h * 0.16} C{x - b.w * 0.1} {y - b.h * 0.27} {x + b.w * 0.1} {y - b.h * 0.27} {x + b.w * 0.1} {y - b.h * 0.16} L{x + b.w * 0.1} {y} Z"
        ).fill("#4a3423", keep=True).stroke("#2f2118", 2)
    else:
        if kind in (1, 2):
            b.glow(x, b.h * 0.5, b.w * 0.5, "goldlight", 0.6)
        hall(b, x, y, b.w * 0.8, {1: 4, 2: 3, 4: 3, 6: 2}.get(kind, 1), colour, 4, {1: "sun", 2: "lotus",
                                                                                    4: "flame"}.get(kind))
    if sign:
        seal(b, sign, b.w * 0.84, b.h * 0.2, b.w * 0.19)


def milestone(b, number):
    """A small landscape of its own for every number."""
    far, near, low = (("#a9c8c6", "#5f9388", "#fbeccb"), ("#b79aa6", "#6f6f8d", "#fbd9a0"),
                      ("#c5b48a", "#8a9a63", "#f7ecd0"), ("#8fa9c4", "#4c6c8f", "#dbe7e6"))[number % 4]
    sky(b, lighter(far, 0.1), lighter(far, 0.5), low)
    sun(b, b.w * b.random.uniform(0.2, 0.8), b.h * 0.28, b.h * 0.08)
    ridge(b, hills(b, b.h * 0.7, b.h * 0.42, 4), far, low, b.h * 0.85, 0.4)
    ridge(b, hills(b, b.h * 0.85, b.h * 0.3, 3), near, mix(near, low, 0.5), b.h * 1.1, 0.5)
    (pine, blossom_tree, bamboo)[number % 3](b, b.w * 0.2, b.h * 0.98, b.h * 0.5)
    hall(b, b.w * 0.68, b.h * 0.92, b.w * 0.3, 1 + number % 3, mix("#4f8f86", near, 0.4), 2)
    b.rect(2, 2, b.w - 4, b.h - 4, 6).stroke("golddeep", 4, keep=True).stroke("goldlight", 2)


# Words in the name of a story's place, and what they put into its picture.
_NIGHT, _EVENING = ("yese", "youdu", "_yu"), ("huang", "jiang", "yanhui")


def _rain(b, count, alpha=0.35):
    for _ in range(count):
        x, y, long = b.random.uniform(-40, b.w), b.random.uniform(-40, b.h), b.random.uniform(26, 60)
        b.curve((x, y), (x - long * 0.16, y + long)).stroke("#dfe9f5", b.random.uniform(0.8, 1.8),
                                                            alpha * b.random.uniform(0.4, 1))


def _study(b, light=False):
    """Inside a hall on a night of rain: a lamp, a desk with a painting, and the storm behind a round window."""
    x = b.w / 2
    b.rect(0, 0, b.w, b.h).fill(b.down("#3a2c2b", "#241d22", 0, 620))
    for i in range(13):  # panelled wall
        b.rect(i * b.w / 12 - 4, 0, 8, 560).fill("#1d1619", 0.6)
    b.ctx.save()
    b.oval(x, 250, 215).clip()
    b.rect(0, 0, b.w, 560).fill(b.down("#121a33", "#3d5478", 30, 480))
    ridge(b, hills(b, 400, 120, 5), "#2b3c5c", "#4a6285", 470, 0.5)
    bamboo(b, x + 120, 500, 330, "#3f6a5c")
    bamboo(b, x - 165, 500, 260, "#35594f")
    _rain(b, 900, 0.5)
    b.ctx.restore()
    b.oval(x, 250, 220).stroke("#1a1214", 22, keep=True).stroke("#7a4a30", 14, keep=True).stroke("gold", 2)
    for turn in (0, 90):  # its bars
        with b.at(x, 250, 1, turn):
            for off in (-75, 75):
                b.rect(off - 4, -204, 8, 408).fill("#5a3725")
    b.rect(0, 556, b.w, b.h - 556).fill(b.down("#5b3d2c", "#2d1f1b", 556, b.h))
    for i in range(6):
        b.rect(0, 580 + i * 32, b.w, 2).fill("#1f1513", 0.6)
    for side in (-1, 1):  # shelves with scrolls
        px = x + side * 520
        for row in range(3):
            b.rect(px - 130, 190 + row * 120, 260, 12, 2).fill("#6d4630", keep=True).stroke("#2b1a14", 2)
            for k in range(4):
                draw_motif(b, "scroll" if (k + row) % 3 else "book", px - 96 + k * 62, 160 + row * 120, 50, "#6f8f86",
                           "ink", 3)
    b.rect(x - 330, 500, 660, 26, 8).fill(b.down("#a2643f", "#6d3f28", 500, 526), keep=True).stroke("#2b1710", 3)
    for leg in (-300, 276):
        b.rect(x + leg, 526, 24, 110).fill("#5f3724", keep=True).stroke("#2b1710", 2)
    b.rect(x - 170, 478, 300, 24, 4).fill("#f4e8c8", keep=True).stroke("#8a6b3c", 2)  # the painting of the land
    for i in range(5):
        b.curve((x - 150 + i * 52, 498), (x - 128 + i * 52, 484), (x - 104 + i * 52, 498)).stroke("#3d5a60", 3, 0.7)
    b.glow(x + 235, 430, 330, "#ffcf7a", 0.85)
    draw_motif(b, "lantern", x + 235, 452, 92, "#ffb45a", "#5b3417", 3)
    for px, py, r in ((0, 0, 700), (b.w, 0, 700)):
        b.glow(px, py, r, "#0c0f1e", 0.6)
    if light:
        b.glow(x - 20, 470, 900, "#fffdf2", 1)
        b.glow(x - 20, 470, 500, "white", 1)


def story(b, place):
    """The stage of a story scene, by the name of its place."""
    if "geli" in place:
        return _study(b, "baiguang" in place)
    night, evening = any(word in place for word in _NIGHT), any(word in place for word in _EVENING)
    if "longgong" in place or "guixu" in place:
        tops, far, near = ("#163a5c", "#2f7a94", "#8fd0cf"), "#3f8fa3", "#2b6780"
    elif night:
        tops, far, near = ("#1f2a4d", "#41598a", "#93a5c0"), "#50688f", "#2f4564"
    elif evening:
        tops, far, near = ("#6a6d9c", "#dca894", "#fbdca6"), "#b594a4", "#77708f"
    else:
        tops, far, near = ("#6d9fb4", "#c3dcd3", "#faedcf"), "#a5c6c4", "#6a9f92"
    sky(b, *tops)
    sun(b, b.w * 0.72, 150, 38, "#fff6da")
    peaks = b.w / 270  # as broad in a high picture as in a wide one
    ridge(b, hills(b, 470, 250, max(2, round(peaks))), far, lighter(tops[2], 0.2), 560, 0.6)
    mist(b, 480, 50, 0.6, lighter(tops[2], 0.3))
    ridge(b, hills(b, 560, 140, max(2, round(peaks * 0.8))), mix(far, near, 0.6), mix(near, tops[2], 0.5), 640)
    if any(word in place for word in ("tan", "jiang", "qiao", "gong", "gui", "leize", "penglai")):
        water(b, 560, b.h, mix("#86bdbb", near, 0.35))
    if "qiao" in place or "jiang" in place:
        bridge(b, b.w * 0.3, b.w * 0.62, 650, 70)
    grass = mix("#8fb479", near, 0.65 if night else 0.25)
    ground(b, [(-20, 640), (b.w * 0.25, 668), (b.w * 0.5, 690), (b.w * 0.75, 668), (b.w + 20, 640)], grass, 100)
    roofs = mix("#4f8f86", near, 0.4)
    if "shanmen" in place:
        hall(b, b.w * 0.5, 610, 260, 2, roofs, 3)
        gate(b, b.w * 0.5, 690, 560, roofs)
        if evening:
            for side in (-1, 1):
                b.glow(b.w * 0.5 + side * 160, 520, 120, "#ffd98a", 0.7)
                draw_motif(b, "lantern", b.w * 0.5 + side * 160, 520, 62, "cinnabar", "#5b3417", 3)
    elif any(word in place for word in ("xianfu", "gong", "ting", "yuan", "youdu", "ge")):
        hall(b, b.w * 0.5, 672, 420, 2, roofs, 5)
    tree = bamboo if "zhu" in place else blossom_tree if any(word in place
                                                             for word in ("haitang", "moshang", "hua")) else pine
    for x, size in ((0.06, 330), (0.17, 250), (0.84, 260), (0.95, 340)) if b.w > 1000 else ((0.02, 260), (0.98, 300)):
        tree(b, b.w * x, 690, size)
    rock(b, b.w * 0.26, 704, 66)
    if night:
        b.rect(0, 0, b.w, b.h).fill("#16203f", 0.25)
    if place.endswith("_yu"):
        _rain(b, 700)


def chapter(b, place, who=None, called="", race=4, male=None):
    """A land in high format, with the enemy that waits there."""
    land = Brush(750 * b.w / b.h, 750, 7)
    story(land, place)
    b.paste(land, 0, 0, b.w, b.h)
    if who:
        # Faces stay above what the card tells, and broad beasts, who ride on a cloud, within a narrow one.
        beast = people.is_beast(who, called)
        top, share = (-0.42, 2.35) if beast else (-0.2, 1.35)
        people.whole(b, who, called, race, male=male, top=top, share=share)
        if beast:  # out of a sea of clouds
            light, deep = ("#b9c6dc", "#3f5478") if any(word in place for word in _NIGHT) else ("#fffaf0", "#79a7a3")
            for row in range(7):
                for i in range(-1, 6):
                    cloud(b, b.w * (i + row % 2 / 2) / 4, b.h * (0.64 + row * 0.065), 130 + 12 * row,
                          mix(light, deep, row / 6), mix(light, deep, (row + 1.6) / 7.6), 1)
