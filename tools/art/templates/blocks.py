"""The insides of the map's blocks and temples: the land of each area, the cliffs beside a gate, forts."""

import cairo

from paint.architecture import hall
from paint.colour import darker, lighter, mix
from paint.landscape import (bamboo, blossom_tree, cloud, ground, hills, mist, pine, ridge, rock, sky)

# By area: the meadow, the far ridge, the low sky, and what grows there.
_AREAS = [("#9cbf7e", "#7fae9f", "#fbeccb", pine), ("#a9c58a", "#8fb6a0", "#f7ecd0", blossom_tree),
          ("#c2bd84", "#b3a57c", "#fbe3b4", pine), ("#8fb7a0", "#6fa0a3", "#dbeee6", bamboo),
          ("#b5c48f", "#96ab86", "#fbeccb", blossom_tree), ("#a7b48f", "#8d9a92", "#efe6d2", pine),
          ("#b9a78f", "#a0887c", "#f6d9bd", pine), ("#9fb3bb", "#7c95ac", "#dfe8ee", pine),
          ("#aa9fc0", "#8d82ab", "#ecdcec", blossom_tree), ("#d2c08a", "#c2a25f", "#fff0c4", bamboo)]


def _area(number):
    return _AREAS[(number - 1) % len(_AREAS)]


def land(b, area=1):
    """A wide plateau among mountains, seen from above: free in the middle, overgrown at the edges."""
    meadow, far, low, plant = _area(area)
    sky(b, mix(far, "#4f7f9c", 0.5), mix(low, far, 0.3), low, 190)
    for i in range(5):
        cloud(b, b.w * (0.1 + 0.2 * i), 60 + 22 * (i % 2), 150, alpha=0.7)
    ridge(b, hills(b, 170, 110, 8), mix(far, low, 0.4), low, 210, 0.6)
    mist(b, 170, 30, 0.7, lighter(low, 0.3))
    ridge(b, hills(b, 205, 70, 6), far, mix(meadow, low, 0.5), 240, 0.7)
    ground(b, [(-20, 196), (b.w * 0.2, 182), (b.w * 0.5, 176), (b.w * 0.8, 182), (b.w + 20, 196)], meadow, 420)
    middle, sand = b.w / 2, mix(meadow, "#efdfb4", 0.8)
    for x in (middle - 366, middle + 366):  # the alliance's mines stand on knolls before the mountains
        b.path(f"M{x - 270} 212 C{x - 170} 206 {x - 150} 128 {x - 70} 124 L{x + 70} 124 C{x + 150} 128 {x + 170} 206 {x + 270} 212 Z")
        b.fill(b.down(lighter(meadow, 0.25), meadow, 120, 212))
        b.oval(x, 140, 96, 11).fill(sand, 0.8)
    # Worn paths lead from the flag in the middle to where people gather.
    for points in ([(middle - 900, 410), (middle - 300, 388), (middle, 398), (middle + 300, 388), (middle + 900, 410)],
                   [(middle - 900, 600), (middle - 260, 582), (middle, 590), (middle + 260, 582), (middle + 900, 600)],
                   [(middle, 262), (middle - 14, 330), (middle + 10, 400), (middle - 120, 500), (middle - 40, 590)],
                   [(middle + 10, 400), (middle + 130, 490), (middle + 60, 590)]):
        for width, alpha in ((40, 0.25), (30, 0.45), (20, 0.5)):
            b.curve(*points).stroke(sand, width, alpha)
    b.oval(middle, 264, 150, 20).fill(sand, 0.9)
    for i in range(160):
        x, y = b.random.uniform(0, b.w), b.random.uniform(230, b.h)
        tone = b.random.choice(("#ffffff", "#f6c9b4", "#f6e0a5"))
        b.oval(x, y, 2.6, 1.8).fill(tone, 0.75)
    for _ in range(40):
        x, y = b.random.uniform(0, b.w), b.random.uniform(240, b.h - 20)
        b.oval(x, y, b.random.uniform(20, 80), b.random.uniform(5, 12)).fill(darker(meadow, 0.2), 0.13)
    # Groves behind, a pond and stones between the rows; the narrowest screen shows the middle thousand points.
    for i in range(17):
        x = b.w * (i + 0.5) / 17 + b.random.uniform(-26, 26)
        if abs(x - middle) > 130:
            plant(b, x, 214 + 12 * (i % 3), b.random.uniform(56, 92))
    for side in (-1, 1):
        x, y = middle + side * 400, 478
        b.oval(x, y, 74, 15).fill(darker(meadow, 0.3), keep=True).stroke(darker(meadow, 0.45), 3, 0.5)
        b.oval(x, y - 2, 68, 12).fill(b.down("#a9dbe0", "#6fb0b5", y - 14, y + 10))
        for dx in (-70, -44, 58):
            rock(b, x + dx, y + 12, b.random.uniform(16, 28), mix("#8c938c", meadow, 0.2))
        plant(b, x + 96, y + 2, 74)
        for ex, ey, height in ((470, 300, 92), (640, 330, 120), (690, 520, 150), (730, 700, 190), (800, 420, 170)):
            plant(b, middle + side * ex, ey, height)
            rock(b, middle + side * (ex + 34), ey + 6, height * 0.3, mix("#8c938c", meadow, 0.3))


def cliff(b, area=1, near=True):
    """One side of the pass that a gate closes: crags with a few trees."""
    meadow, far, _, plant = _area(area)
    stone = mix("#7d8580", far, 0.4)
    crags = ((0.5, 0.72), (0.28, 0.56), (0.72, 0.54), (0.18, 0.32), (0.82, 0.3), (0.4, 0.4), (0.62, 0.36))
    for i, (x, height) in enumerate(crags):
        size, foot = b.h * height * (1 if near else 1.08), b.h - 20 - 190 * (x - 0.5)**2
        rock(b, b.w * x, foot, size, lighter(stone, 0.04 * i))
        b.oval(b.w * x, foot - size * 0.6, size * 0.16, size * 0.05).fill(meadow, 0.8)
        if i < 5:
            plant(b, b.w * x, foot - size * 0.58, b.h * (0.24 if i else 0.3))
    foot = [(b.w * i / 20, b.h - 18 - 300 * (i / 20 - 0.5)**2) for i in range(21)]  # rounds off to both sides
    b.ctx.set_operator(cairo.OPERATOR_CLEAR)
    b.poly((0, b.h), *foot, (b.w, b.h)).fill("black")
    b.ctx.set_operator(cairo.OPERATOR_OVER)
    for x, y in foot[1:-1]:
        for k in range(6):
            b.curve((x - 14 + 5 * k, y + 4), (x - 13 + 5 * k, y - 6), (x - 9 + 5 * k, y - 12 - 3 * (k % 3)))
            b.stroke(darker(meadow, 0.18), 3)


def fort(b):
    """A stronghold: walls with a gate, and a keep above them."""
    x, y = b.w / 2, b.h - 6
    hall(b, x, y - b.h * 0.26, b.w * 0.62, 2, "#a8493a", 3, "flag", lanterns=False)
    wall = b.h * 0.28
    b.rect(6, y - wall, b.w - 12, wall, 4).fill(b.down("#cfc6b2", "#8d8471", y - wall, y), keep=True)
    b.stroke("#5b5346", 2.4)
    for i in range(7):
        b.rect(8 + i * (b.w - 16) / 7, y - wall - 10, (b.w - 16) / 7 - 7, 14, 2).fill("#cfc6b2", keep=True)
        b.stroke("#5b5346", 1.8)
    b.path(f"M{x - 20} {y} L{x - 20} {y - 32} C{x - 20} {y - 52} {x + 20} {y - 52} {x + 20} {y - 32} L{x + 20} {y} Z")
    b.fill("#4a3423", keep=True).stroke("#2f2118", 2)


def badge(b, colour="jadedeep"):
    """The ground of a team's portrait on the map, with a tip below."""
    x, r = b.w / 2, b.w / 2 - 3
    b.poly((x - 11, b.w - 10), (x + 11, b.w - 10), (x, b.h - 2)).fill(colour, keep=True).stroke("goldlight", 2)
    b.oval(x, r + 3, r).fill(b.down(lighter(colour, 0.2), colour), keep=True).stroke("goldlight", 3)
