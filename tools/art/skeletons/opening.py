"""The opening: ink that becomes a lake at night, and the questions that the lake asks."""

import cairo

from paint.brush import Brush
from paint.colour import lighter
from paint.landscape import blossom_tree, hills, mist, ridge, sky
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN

MIDDLE = (930, 380)  # of the pictures that fill the screen
ENTRY, END = 2.4, 2.2  # seconds of the first action and of the last one


def canvas(figure):
    figure.bone("root")
    return Brush(2 * MIDDLE[0], 2 * MIDDLE[1], figure.seed)


def _layer(figure, loop, comes=None, goes=None):
    """Comes ("action5"), moves for ever ("action") and goes ("action6")."""
    figure.animate("action5", ENTRY, None, comes)
    figure.animate("action", 8, loop)
    figure.animate("action6", END, None, goes)


def backdrop(figure):
    b = canvas(figure)
    sky(b, "#17213f", "#3b4f7c", "#8f9dbb")
    for _ in range(170):
        b.oval(b.random.uniform(0, b.w), b.random.uniform(0, 330), b.random.uniform(0.7, 2)).fill("#fff4d6", 0.8)
    ridge(b, hills(b, 400, 190, 6), "#3a4a72", "#8f9dbb", 470, 0.6)
    mist(b, 400, 50, 0.4, "#c4cde0")
    figure.part("night", "root", (0, 0), b, MIDDLE)
    _layer(figure, {"night": moves.breathe(0.01, 8)})


def water(figure):
    b = canvas(figure)
    b.rect(0, 430, b.w, b.h - 430).fill(b.down((0.3, 0.42, 0.6, 0.35), (0.07, 0.12, 0.25, 0.7), 430, b.h))
    for _ in range(130):
        x, y = b.random.uniform(0, b.w), b.random.uniform(440, b.h)
        length = 20 + (y - 430) * 0.3
        b.curve((x, y), (x + length / 2, y - 2), (x + length, y)).stroke("#dfe8f5", 1.4, 0.3)
    figure.part("water", "root", (0, 0), b, MIDDLE)
    _layer(figure, {"water": moves.drift(14, 0, 8)})


def tree(figure):
    b = canvas(figure)
    for side, size in ((-1, 440), (1, 400)):  # on the banks that frame the lake, in view on every screen
        x = MIDDLE[0] + side * 375
        b.path(f"M{x - side * 190} 770 C{x - side * 120} 690 {x - side * 40} 652 {x + side * 60} 640 "
               f"C{x + side * 200} 628 {x + side * 300} 636 {x + side * 580} 640 L{x + side * 580} 770 Z")
        b.fill(b.down("#3f5a66", "#1c2b3f", 630, 770), keep=True).stroke("#15203a", 2.5, 0.7)
        for i in range(36):
            gx = x + side * (-90 + 16 * i)
            b.curve((gx, 672), (gx + 3, 660), (gx + 9, 652)).stroke("#6f8f8c", 2, 0.6)
        blossom_tree(b, x + side * 60, 668, size, "#d995ac", -side * 0.1)
    figure.part("tree", "root", (0, 0), b, MIDDLE)
    dark = Brush(16, 16)  # over the whole lake: layers that faded one by one would shine through each other
    dark.rect(0, 0, 16, 16).fill("black")
    figure.picture("dark", dark, (8, 8))
    figure.bone("sheet", "root", scale=(150, 75))
    figure.slot("dark", "sheet", "dark", color=HIDDEN)
    _layer(figure, {"tree": moves.drift(5, 2, 8)}, {"dark": {"color": [[0, SHOWN], [ENTRY, HIDDEN]]}},
           {"dark": {"color": [[0, HIDDEN], [END, SHOWN]]}})


def moon(figure):
    """It grows with every answer; "action1a" to "action3a" are the changes."""
    figure.bone("root")
    disc = Brush(200, 200)
    disc.glow(100, 100, 100, "#fff1c4", 0.6)
    disc.oval(100, 100, 56).fill("#fff6da")
    figure.part("moon", "root", (0, 235), disc, (100, 100))

    def size(stage):
        return round(0.7 + 0.2 * stage, 2)

    def still(stage):
        return {"moon": {"scale": [[0, size(stage), size(stage)]]}}

    figure.animate("action5", ENTRY, {"moon": {"move": [[0, 0, -140, "out"], [ENTRY, 0, 0]], **still(1)["moon"]}})
    for stage in (1, 2, 3, 4):
        figure.animate(f"action{stage}", 1, still(stage))
    for stage in (1, 2, 3):
        grown = [[0, size(stage), size(stage), "soft"], [1.2, size(stage + 1), size(stage + 1)]]
        figure.animate(f"action{stage}a", 1.2, {"moon": {"scale": grown}})
    figure.animate("action6", END, still(4))


def _koi(colour):
    b = Brush(170, 90)
    b.path("M20 45 C50 12 110 16 132 42 C146 30 158 24 166 20 C158 38 158 52 166 72 C156 66 146 58 132 48 C110 76 50 78 20 45 Z")
    b.fill(b.down(lighter(colour, 0.4), colour, 16, 76), keep=True).stroke("#2b3450", 2)
    b.path("M70 24 C80 4 96 4 104 8 C96 14 94 20 92 26 Z").fill(colour, 0.9)
    b.oval(74, 40, 16).fill("#fffaf0", 0.85)
    b.oval(38, 40, 3.4).fill("#20263c")
    b.ctx.set_operator(cairo.OPERATOR_ATOP)  # it swims under the surface
    b.rect(0, 0, b.w, b.h).fill("#33507a", 0.35)
    b.ctx.set_operator(cairo.OPERATOR_DEST_IN)
    b.rect(0, 0, b.w, b.h).fill("black", 0.7)
    b.ctx.set_operator(cairo.OPERATOR_OVER)
    return b


def fish(figure):
    """Two koi: at rest they circle ("action1", "action3"); an answer makes them change places ("action2", "action4")."""
    figure.bone("root")
    figure.bone("pond", "root", (0, -150), scale=(1, 0.42))
    figure.bone("turning", "pond")
    for name, colour, side in (("red", "#e0603f", -1), ("white", "#e9dfd0", 1)):
        figure.part(name, "turning", (side * 190, 0), _koi(colour), (85, 45))
    both = {name: {"turn": [[0, 90 if name == "red" else -90]]} for name in ("red", "white")}

    def circle(seconds, begin, way):
        return {"turning": {"turn": [[0, begin], [seconds, begin + way]]}, **both}

    figure.animate("action5", ENTRY, circle(ENTRY, -90, 90))
    figure.animate("action1", 14, circle(14, 0, 360))
    figure.animate("action2", 1.6, circle(1.6, 0, 180))
    figure.animate("action3", 14, circle(14, 180, 360))
    figure.animate("action4", 1.6, circle(1.6, 180, 180))
    figure.animate("action6", END, circle(END, 0, 120))


def blossom(figure, seconds=7, count=16):
    """Petals that fall across the screen."""
    figure.bone("root")
    petal = Brush(26, 20)
    petal.path("M2 10 C8 0 20 2 24 10 C18 18 8 18 2 10 Z").fill("#f3bccb")
    figure.picture("petal", petal, (13, 10))
    bones, slots = {}, {}
    for i in range(count):
        name, x = f"petal{i}", -800 + 1600 * (i * 7 % count) / count
        begin = round(seconds * 0.35 * (i * 5 % count) / count, 2)
        end = round(begin + seconds * 0.6, 2)
        figure.bone(name, "root")
        figure.slot(name, name, "petal", color=HIDDEN)
        bones[name] = {"move": [[begin, x, 390], [end, x + 150, -390]], "turn": [[begin, 0], [end, 300 + 20 * i]]}
        slots[name] = {"color": [[0, HIDDEN, "step"], [begin + 0.01, SHOWN], [end - 0.5, SHOWN], [end, HIDDEN]]}
    figure.animate("action", seconds, bones, slots)


def _asked(figure, slot, texts, paint, names):
    """One picture a question on a slot, with its three actions: it appears, waits and leaves."""
    figure.bone("root")
    figure.bone(slot, "root")
    for i, text in enumerate(texts, 1):
        b = paint(text)
        figure.picture(f"{slot}{i}", b, (b.w / 2, b.h / 2))
    figure.slot(slot, slot, color=HIDDEN)
    for i in range(1, len(texts) + 1):
        shows = {"shows": [[0, f"{slot}{i}"]]}
        comes, waits, goes = (name.format(i) for name in names)
        figure.animate(comes, 0.7, {slot: moves.pop(0.7, 1.06)}, {slot: {**shows, "color": [[0, HIDDEN], [0.4, SHOWN]]}})
        figure.animate(waits, 3.2, {slot: moves.drift(0, 8, 3.2)}, {slot: {**shows, "color": [[0, SHOWN]]}})
        figure.animate(goes, 0.6, {slot: {"move": [[0, 0, 0, "in"], [0.6, 0, 40]]}},
                       {slot: {**shows, "color": [[0, SHOWN], [0.6, HIDDEN]]}})


def answer(figure, side, texts):
    def paint(text):
        b = Brush(250, 110)
        b.glow(125, 55, 125, "#ffe9b0", 0.35, 0.44)
        b.rect(15, 10, 220, 90, 45).fill(b.down("#fbf3dd", "#e2d2a8", 10, 100), keep=True).stroke("golddeep", 5, keep=True)
        b.stroke("goldlight", 2)
        b.text(text, 125, 55, 40, "#3b2f24")
        return b

    _asked(figure, "answer", texts, paint, [f"t{{}}_{side}_{step}" for step in (1, 2, 3)])


def question(figure, texts):
    def paint(text):
        b = Brush(1000, 460)  # the words stand above the middle
        b.rect(0, 96, 1000, 90).fill(b.across((0.06, 0.09, 0.18, 0), (0.06, 0.09, 0.18, 0.7), (0.06, 0.09, 0.18, 0.7),
                                              (0.06, 0.09, 0.18, 0)))
        b.text(text, 500, 141, 44, "#fff3da", "#2b3450", 5)
        return b

    _asked(figure, "question", texts, paint, ("t{}_1", "t{}_2", "t{}_3"))
