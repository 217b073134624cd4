"""Summoning: a scroll under the stars, the light of a finished talisman, and whoever steps out of it."""

import math

import cairo

from paint import figure as figure_painter
from paint import gear
from paint.brush import Brush
from paint.colour import darker, lighter
from paint.landscape import hills, mist, ridge, sky
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, glow_of, ring_of, spark_of
from skeletons.wide import background
from templates.goods import word
from templates.people import look


def backdrop(figure):
    """The night over the studio; each pool has a light of its own."""
    figure.bone("root")
    b = Brush(1760, 760, figure.seed)
    sky(b, "#1d2b4a", "#45527f", "#a58fa8")
    for _ in range(160):
        b.oval(b.random.uniform(0, 1760), b.random.uniform(0, 460), b.random.uniform(0.8, 2.2)).fill("#fff4d6", 0.8)
    ridge(b, hills(b, 560, 130, 7), "#39466b", "#8d86a6", 760, 0.6)
    mist(b, 640, 60, 0.5)
    background(figure, "night", b)
    figure.slot("night", "root", "night")
    figure.picture("light", glow_of(900, "white", 0.5), (450, 450))
    figure.bone("light", "root")
    figure.slot("light", "light", "light", additive=True)
    for action, tone in (("baowu", "9fe8e0"), ("gaoji", "ffd98a"), ("putong", "ffb0a0")):
        figure.animate(action, 6, {"light": moves.breathe(0.06, 6)}, {"light": {"color": [[0, tone + "90"], [3, tone + "d0"], [6, tone + "90"]]}})


def hanging(figure):
    """An unrolled scroll that waits to be drawn on; its seal tells the pool."""
    figure.bone("root")
    figure.bone("sheet", "root", (0, 20))
    paper = Brush(380, 470)
    _paper(paper, 20, 20, 340, 430)
    figure.picture("paper", paper, (190, 235))
    figure.slot("paper", "sheet", "paper")
    marks = (("common", "#3aa59b"), ("rare", "#dba24a"), ("sword", "#c5523f"))
    for i, (motif, colour) in enumerate(marks):
        b = Brush(300, 390, figure.seed + i)
        _promise(b, motif, colour)
        figure.picture(f"mark{i}", b, (150, 195))
        figure.slot(f"mark{i}", "sheet", f"mark{i}", color=HIDDEN)
    for i in range(3):
        figure.animate(f"action{i + 1}", 5, {"sheet": moves.drift(0, 10, 5)},
                       {f"mark{k}": {"color": [[0, SHOWN if k == i else HIDDEN]]} for k in range(3)})


def _promise(b, kind, colour):
    """What the ink is about to become: somebody's outline in a wash of the pool's colour, or a blade."""
    for _ in range(26):
        b.glow(b.random.gauss(150, 55), b.random.gauss(205, 80), b.random.uniform(30, 80), colour,
               b.random.uniform(0.08, 0.22))
    shape = Brush(300, 390)
    if kind == "sword":
        with shape.at(150, 200, 0.86, 24):
            shape.ctx.translate(-60, -200)
            gear.sword(shape, colour)
    else:
        who = look("battle_jizhao", 1, 2) if kind == "rare" else look("battle_chili", 2, 4)
        with shape.at(150 - 150 * 0.7, 12, 0.7):
            figure_painter.person(shape, who)
    shape.ctx.set_operator(cairo.OPERATOR_IN)
    ink = shape.down_stops((0, "#2c3b46"), (0.6, darker(colour, 0.45)), (1, (*lighter(colour, 0)[:3], 0.05)))
    shape.rect(0, 0, 300, 390).fill(ink)
    b.ctx.set_source_surface(shape.surface, 0, 0)
    b.ctx.paint_with_alpha(0.9)


def _paper(b, x, y, w, h):
    b.rect(x, y, w, h, 6).fill(b.down("#fbf3dd", "#eadcb8", y, y + h), keep=True).stroke("#b79a6a", 3)
    for edge in (y - 12, y + h - 12):
        b.rect(x - 18, edge, w + 36, 24, 10).fill("#9b5d3b", keep=True).stroke("#5c321f", 2.4)


def scroll(figure):
    """Unrolls, and holds the paper in its slot."""
    figure.bone("root")
    figure.bone("sheet", "root")
    figure.slot("juan", "sheet")
    for side in (-1, 1):
        rod = Brush(40, 470)
        rod.rect(8, 6, 24, 458, 10).fill(rod.across("#b97446", "#7a4229", x0=8, x1=32), keep=True).stroke("#4c2919", 2.4)
        name = "left" if side < 0 else "right"
        figure.part(name, "root", (side * 360, 0), rod, (20, 235))
    figure.animate("action1", 0.5, {
        "sheet": {"scale": [[0, 0.04, 1, "out"], [0.5, 1, 1]]},
        "left": {"move": [[0, 345, 0, "out"], [0.5, 0, 0]]},
        "right": {"move": [[0, -345, 0, "out"], [0.5, 0, 0]]}
    })
    figure.animate("action2", 4)


def burst(figure, colour="#fff1bd", size=700, action="action1", seconds=0.8):
    """Light that fills the screen and goes."""
    figure.bone("root")
    figure.picture("glow", glow_of(size, colour, 1), (size / 2, size / 2))
    figure.picture("ring", ring_of(size * 0.6, colour, 10), (size * 0.3, size * 0.3))
    figure.picture("spark", spark_of(40), (20, 20))
    bones, slots = {}, {}
    for name, far in (("glow", 2.4), ("ring", 2.0)):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=True, color=HIDDEN)
        bones[name] = {"scale": [[0, 0.1, 0.1, "out"], [seconds, far, far]]}
        slots[name] = {"color": [[0, SHOWN], [seconds * 0.4, SHOWN], [seconds, HIDDEN]]}
    for i in range(10):
        angle = i * math.pi / 5
        figure.bone(f"spark{i}", "root")
        figure.slot(f"spark{i}", f"spark{i}", "spark", additive=True, color=HIDDEN)
        bones[f"spark{i}"] = {"move": [[0, 0, 0, "out"], [seconds, round(size * 0.7 * math.cos(angle)), round(size * 0.7 * math.sin(angle))]]}
        slots[f"spark{i}"] = {"color": [[0, SHOWN], [seconds * 0.5, SHOWN], [seconds, HIDDEN]]}
    figure.animate(action, seconds, bones, slots)


def precious(figure):
    """Turns about goods of the two highest grades."""
    figure.bone("root")
    figure.picture("ring", ring_of(170, "white", 5, 0.7), (85, 85))
    figure.picture("glow", glow_of(190, "white", 0.8), (95, 95))
    for name in ("glow", "ring"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=True)
    for action, tone in (("action4", "d8a8ff"), ("action5", "ffd070")):
        figure.animate(action, 3, {"ring": moves.spin(3)}, {
            "ring": {"color": [[0, tone + "ff"]]},
            "glow": {"color": [[0, tone + "50"], [1.5, tone + "a0"], [3, tone + "50"]]}
        })


def arrival(figure):
    """Rays behind a new character, over the ground that hangs in "bg"; what has been achieved hangs in "title"."""
    figure.bone("root")
    figure.slot("bg", "root")
    rays = Brush(1000, 1000)
    light = rays.round(500, 500, 500, (1, 0.91, 0.69, 0.4), (1, 0.91, 0.69, 0))
    for i in range(24):
        a = i * math.pi / 12
        rays.poly((500, 500), (500 + 500 * math.cos(a), 500 + 500 * math.sin(a)),
                  (500 + 500 * math.cos(a + 0.11), 500 + 500 * math.sin(a + 0.11))).fill(light)
    figure.picture("rays", rays, (500, 500))
    figure.picture("glow", glow_of(760, "#ffe3a1", 0.8), (380, 380))
    figure.picture("flash", glow_of(1500, "white", 1), (750, 750))
    for name in ("glow", "rays"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=True)
    figure.bone("flash", "root")
    figure.slot("flash", "flash", "flash", additive=True, color=HIDDEN)
    figure.bone("title", "root", (0, 348))
    figure.slot("title", "title")
    hidden = {name: {"color": [[0, HIDDEN]]} for name in ("glow", "rays", "title")}
    figure.animate("action0", 0.6, {"flash": {"scale": [[0, 0.4, 0.4, "out"], [0.6, 1.6, 1.6]]}},
                   {**hidden, "flash": {"color": [[0, SHOWN], [0.2, SHOWN], [0.6, HIDDEN]]}})
    figure.animate("action1", 0.6, {"title": moves.pop(0.6), "glow": moves.pop(0.6)})
    figure.animate("action2", 12, {"rays": moves.spin(12), "glow": moves.breathe(0.05, 12)})


def headline(figure, text):
    figure.bone("root")
    b = Brush(100 * len(text), 110)
    word(b, text)
    figure.part("word", "root", (0, 0), b, (b.w / 2, b.h / 2))
    figure.animate("action", 0.5, {"word": moves.pop(0.5)})


def hint(figure):
    """A spark that shows the way of the stroke."""
    figure.bone("root")
    figure.picture("glow", glow_of(70, "#ffe6a3", 1), (35, 35))
    figure.bone("finger", "root")
    figure.slot("finger", "finger", "glow", additive=True, color=HIDDEN)
    path = [[0.0, -200, 60], [0.4, -60, -60], [0.8, 60, 60], [1.2, 200, -60]]
    figure.animate("action", 1.8, {"finger": {"move": path}},
                   {"finger": {"color": [[0, HIDDEN], [0.15, SHOWN], [1.2, SHOWN], [1.5, HIDDEN]]}})
