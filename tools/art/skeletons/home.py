"""The home's panorama: eighteen layers that scroll at different speeds, seen from a terrace. A layer's node stands at
x 812 of the left end, half way up the screen. Each layer has "action3", as it stands; those with a building present
it with "action1" and "action2", and the building stands at the slot "name"."""

from paint.architecture import hall
from paint.brush import Brush
from paint.colour import lighter
from paint.houses import HOUSES
from paint.landscape import blossom_tree, hills, mist, pine, ridge, sky, sun, water
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.wide import background

NODE = (812, 375)
WIDTH = 2108


def _strip(figure, way, top, bottom, points=1):
    """A canvas for what a layer shows between two heights, as wide as it is ever seen."""
    figure.points = points
    figure.bone("root")
    b = Brush((WIDTH + way + 40) / points, (bottom - top) / points, figure.seed)
    figure.top = top
    return b


def _stand(figure, brush, bones=None, seconds=10):
    figure.picture("ground", brush, ((NODE[0] + 20) / figure.points, (NODE[1] - figure.top) / figure.points))
    figure.slots.insert(0, {"name": "ground", "bone": "root", "shows": "ground"})
    figure.animate("action3", seconds, bones or {})


def mountains(figure, way):
    b = _strip(figure, way, 0, 750, 2)
    sky(b, "#7fb0bd", "#cfe4d6", "#fdeccb")
    sun(b, 700, 80, 22)
    ridge(b, hills(b, 190, 110, 6), "#a5c6c6", "#f7ecd2", 300, 0.6)
    ridge(b, hills(b, 240, 70, 5), "#7fada5", "#efe4c8", 330, 0.7)
    mist(b, 250, 22, 0.5)
    _stand(figure, b)


def far_trees(figure, way):
    b = _strip(figure, way, 200, 750, 2)
    line = hills(b, 110, 30, 8)
    ridge(b, line, "#7bab86", "#d8e2bd", 275, 0.7)
    for i, x in enumerate(range(40, b.w, 110)):
        y = min(line, key=lambda p: abs(p[0] - x))[1]
        (pine if i % 3 else blossom_tree)(b, x, y + 6, b.random.uniform(36, 60))
    _stand(figure, b)


def _island(b, x, y, width):
    b.oval(x, y + 10, width * 0.54, 34).fill("#5f9a9b", 0.5)
    b.oval(x, y, width / 2, 30).fill(b.down("#a9cf92", "#7fa873", y - 30, y + 30), keep=True).stroke("#64885a", 2)


def pavilion(figure, way):
    """On islands in the pond."""
    b = _strip(figure, way, 250, 750)
    water(b, 250, 500)
    _island(b, 720, 268, 460)
    hall(b, 720, 262, 190)
    pine(b, 880, 270, 120)
    _island(b, 1760, 276, 520)
    blossom_tree(b, 1650, 280, 170)
    pine(b, 1860, 282, 150)
    _stand(figure, b)


def lanterns(figure, way):
    """On strings between the pillars, swaying."""
    figure.bone("root")
    moving = {}
    for i, x in enumerate((-600, -250, 130, 480, 840, 1180)):
        b = Brush(70, 150, figure.seed + i)
        b.rect(34, 0, 2, 62).fill("#6b4a35")
        draw_motif(b, "lantern", 35, 96, 64, "cinnabar", "ink", 3)
        figure.part(f"lantern{i}", "root", (x, 375), b, (35, 0))
        moving[f"lantern{i}"] = moves.sway(3, 6, i * 0.21 % 1)
    figure.animate("action3", 6, moving)


def railing(figure, way):
    b = _strip(figure, way, 520, 640)
    for x in range(0, b.w, 170):
        b.rect(x, 10, 14, 110, 4).fill("#a2563f", keep=True).stroke("#6b3a2c", 2)
        b.oval(x + 7, 8, 11, 8).fill("gold", keep=True).stroke("#8a5a22", 1.6)
    for y in (26, 74):
        b.rect(0, y, b.w, 11).fill("#b9674b", keep=True).stroke("#6b3a2c", 2)
    for x in range(0, b.w, 170):
        for k in range(1, 4):
            b.rect(x + 14 + k * 39, 37, 5, 37).fill("#8a4a38")
    _stand(figure, b)


def terrace(figure, way):
    """The floor of the terrace, the pillars, and the eaves above."""
    b = _strip(figure, way, 0, 750)
    b.rect(0, 612, b.w, 138).fill(b.down("#d9b98c", "#b58a5c", 612, 750))
    for y in (612, 646, 688):
        b.rect(0, y, b.w, 2).fill("#8f6a45", 0.6)
    for i, x in enumerate(range(-40, b.w, 230)):
        b.rect(x + (i % 2) * 60, 614, 2, 34).fill("#8f6a45", 0.5)
        b.rect(x + 110, 648, 2, 40).fill("#8f6a45", 0.5)
    b.rect(0, 0, b.w, 44).fill(b.down("#3f7a6c", "#2d5a52", 0, 44))
    b.rect(0, 44, b.w, 12).fill("gold").rect(0, 56, b.w, 6).fill("#7a5539")
    for x in (150, b.w - 180):  # at both ends: nothing stands before the buildings
        b.rect(x, 60, 30, 560, 4).fill(b.across("#c8694f", "#8f3f30", x0=x, x1=x + 30), keep=True).stroke("#5e2b22", 2)
        b.rect(x - 8, 606, 46, 18, 4).fill("#cfc6b4", keep=True).stroke("#877f70", 2)
    _stand(figure, b)


def curtains(figure, way):
    """Bamboo blinds, half rolled up."""
    figure.bone("root")
    moving = {}
    for i, x in enumerate((-420, 260, 900)):
        b = Brush(300, 130, figure.seed + i)
        for y in range(0, 92, 6):
            b.rect(6, y, 288, 4.4).fill(lighter("#c9a86a", 0.12 * (y // 6 % 2)))
        b.rect(0, 90, 300, 20, 10).fill("#a98447", keep=True).stroke("#6f5428", 2)
        for side in (60, 240):
            b.rect(side, 0, 5, 112).fill("#9c4437")
        figure.part(f"blind{i}", "root", (x, 330), b, (150, 0))
        moving[f"blind{i}"] = moves.drift(0, 4, 9, i * 0.3)
    figure.animate("action3", 9, moving)


def table(figure, way):
    """Low tables with tea and books, close by."""
    b = _strip(figure, way, 610, 750)
    for x, things in ((420, ("cup", "book")), (1380, ("scroll", "cup")), (2330, ("flute", "book"))):
        b.rect(x, 60, 330, 20, 8).fill("#9b5d3b", keep=True).stroke("#5c321f", 2.4)
        for leg in (24, 290):
            b.rect(x + leg, 78, 16, 70).fill("#82492d", keep=True).stroke("#5c321f", 2)
        for i, thing in enumerate(things):
            draw_motif(b, thing, x + 90 + i * 140, 36, 58, "jade", "ink", 3)
    _stand(figure, b)


def nobody(figure, at):
    """Where the player's own figure stands."""
    figure.bone("root")
    figure.bone("name", "root", at)
    figure.slot("name", "name")
    figure.animate("action3", 4)


# How far right of the slot "name" the client has the middle of a building.
TAPS = {2: 50, 3: 50, 4: -50, 5: 50, 6: -50, 19: 100, 24: 100, 25: 50}


def building(figure, kind, at, size=(230, 230)):
    """One of the home's buildings with its foot at `at`."""
    b = Brush(*size, figure.seed)
    HOUSES[kind](b)
    light = Brush(size[0] * 1.3, 110)
    light.glow(light.w / 2, 55, light.w / 2, "#ffe3a1", 0.5, 0.3)
    figure.bone("root")
    figure.bone("place", "root", at)
    figure.bone("thing", "place")
    figure.picture("light", light, (light.w / 2, 55))
    figure.slot("light", "place", "light", additive=True)
    figure.picture("thing", b, (b.w / 2, b.h - 12))
    figure.slot("thing", "thing", "thing")
    figure.bone("name", "place", (-TAPS.get(kind, 0), size[1] * 0.42))
    figure.slot("name", "name")
    figure.animate("action1", 3, {}, {"thing": {"color": [[0, "ffffff59"]]}, "light": moves.pulse(3)})
    figure.animate("action2", 0.8, {"thing": moves.pop(0.8)})
    figure.animate("action3", 5, {}, {"light": moves.pulse(5)})


def meditation(figure):
    """Where the player studies: a rock above the clouds, under a large moon."""
    figure.bone("root")
    b = Brush(1760, 760, figure.seed)
    sky(b, "#31506b", "#6f9aa8", "#d8dcc2")
    sun(b, 880, 250, 190, "#fdf4d6")
    ridge(b, hills(b, 560, 160, 7), "#5d8a8d", "#c9d6c4", 760, 0.7)
    mist(b, 640, 60, 0.7)
    b.oval(880, 660, 330, 60).fill(b.down("#a7aa9c", "#6c7468", 600, 720), keep=True).stroke("#4b5148", 3)
    b.oval(880, 650, 250, 36).fill("#8fb08a", 0.9)
    background(figure, "place", b)
    figure.slot("place", "root", "place")
    figure.animate("action1", 6)
