"""What moves on the world map: the light on a chosen tile, fog that lifts, the bird that scouts, boxes found."""

import math

from paint.brush import Brush
from paint.colour import lighter
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, fly, glow_of, spark_of

TILE = (150, 75)


def _frame(colour):
    b = Brush(TILE[0] + 20, TILE[1] + 20)
    x, y = b.w / 2, b.h / 2
    b.poly((12, y), (x, 12), (b.w - 12, y), (x, b.h - 12))
    b.stroke(colour, 10, 0.3, keep=True).stroke("#7a4a12", 5.5, 0.8, keep=True).stroke(lighter(colour, 0.3), 3.2)
    return b


def chosen(figure, actions):
    """A frame of light around the tile that was touched; each action has its colour."""
    figure.bone("root")
    figure.bone("frame", "root")
    figure.bone("glow", "root")
    figure.slot("glow", "glow", additive=True)
    figure.slot("frame", "frame")
    for action, colour in actions.items():
        figure.picture(f"frame_{action}", _frame(colour), (TILE[0] / 2 + 10, TILE[1] / 2 + 10))
        figure.picture(f"glow_{action}", glow_of(170, colour, 0.8, 0.5), (85, 42.5))
        shows = {name: {"shows": [[0, f"{name}_{action}"], [1.2, f"{name}_{action}"]]} for name in ("frame", "glow")}
        shows["glow"] |= moves.pulse(1.2)
        figure.animate(action, 1.2, {"frame": moves.breathe(0.05, 1.2)}, shows)


def fog_lifts(figure, action="action"):
    """Puffs of fog drift apart from the tile and fade."""
    figure.bone("root")
    puff = Brush(120, 80)
    for x, y, r in ((44, 44, 30), (74, 46, 28), (60, 34, 28)):
        puff.glow(x, y, r * 1.4, "#f4f7f9", 0.95, 0.8)
    figure.picture("puff", puff, (60, 40))
    figure.picture("glow", glow_of(220, "#fff1bd", 0.9, 0.5), (110, 55))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True, color=HIDDEN)
    bones, slots = {}, {"glow": {"color": [[0, HIDDEN], [0.35, SHOWN], [1.1, HIDDEN]]}}
    for i in range(7):
        angle, name = i * 2 * math.pi / 7, f"puff{i}"
        start = (34 * math.cos(angle), 16 * math.sin(angle))
        figure.bone(name, "root", start)
        figure.slot(name, name, "puff")
        away = [round(60 * math.cos(angle), 1), round(26 * math.sin(angle) + 18, 1)]
        bones[name] = {"move": [[0, 0, 0, "out"], [1.2, *away]], "scale": [[0, 0.9, 0.9], [1.2, 1.5, 1.5]]}
        slots[name] = {"color": [[0, SHOWN], [0.3, SHOWN], [1.2, HIDDEN]]}
    figure.animate(action, 1.2, bones, slots)


def _wing(colour):
    b = Brush(90, 60)
    b.path("M4 50 C20 8 60 2 88 10 C72 18 66 26 70 32 C56 32 50 38 50 44 C38 42 26 46 4 50 Z")
    b.fill(b.down(lighter(colour, 0.6), colour), keep=True).stroke("#35576b", 2.4)
    return b


def scout_bird(figure, action="action", colour="#6fb7c4"):
    """A bird comes from afar, circles once over the tile and settles."""
    figure.bone("root")
    figure.bone("bird", "root")
    for name, colour_ in (("far", "#4f8fa0"), ("near", colour)):
        figure.bone(name, "bird", (2, 4))
        figure.picture(name, _wing(colour_), (6, 50))
    body = Brush(110, 50)
    body.path("M6 30 C24 14 52 12 74 18 C84 10 98 14 106 24 L94 26 C88 38 60 46 36 38 L8 44 L20 34 Z")
    body.fill(body.down(lighter(colour, 0.7), colour), keep=True).stroke("#35576b", 2.4)
    body.oval(92, 20, 2.4).fill("ink")
    figure.bone("body", "bird")
    figure.picture("body", body, (52, 28))
    for name in ("far", "body", "near"):
        figure.slot(name, name, name)
    beat = [[round(0.15 * i, 2), 1, (1, -0.7)[i % 2], "soft"] for i in range(15)]
    way = [[0, -330, 190, "out"], [0.7, -20, 110, "soft"], [1.1, 60, 84, "soft"], [1.5, 10, 60, "soft"], [2.1, 0, 26]]
    size = [[0, 0.6, 0.6], [0.7, 1, 1], [1.5, 0.9, 0.9], [2.1, 0.4, 0.4]]
    bird = {"move": way, "scale": size, "turn": [[0, 14], [0.9, -6], [2.1, 0]]}
    seen = {"color": [[0, HIDDEN], [0.2, SHOWN], [1.8, SHOWN], [2.1, HIDDEN]]}
    figure.animate(action, 2.1, {"near": {"scale": beat}, "far": {"scale": beat}, "bird": bird},
                   {name: seen for name in ("far", "body", "near")})


def found_box(figure, size=58):
    """A chest on a tile that hops to be opened (action1), and opens in light (action2)."""
    figure.bone("root")
    for name, motif in (("closed", "chest"), ("open", "openchest")):
        chest = Brush(size, size)
        draw_motif(chest, motif, size / 2, size / 2, size * 0.9, "cinnabar", "ink", 5)
        figure.picture(name, chest, (size / 2, size * 0.86))
    figure.picture("glow", glow_of(130, "#ffe9a8", 0.9, 0.7), (65, 45.5))
    figure.picture("spark", spark_of(26), (13, 13))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True)
    figure.bone("chest", "root", (0, -12))
    figure.slot("chest", "chest", "closed")
    hop = {"move": [[0, 0, 0, "out"], [0.2, 0, 14, "in"], [0.4, 0, 0], [1.5, 0, 0]]}
    closed = {"shows": [[0, "closed"], [1.5, "closed"]]}
    figure.animate("action1", 1.5, {"chest": hop}, {"glow": moves.pulse(1.5), "chest": closed})
    bones = {"glow": {"scale": [[0, 1, 1], [0.3, 1, 1, "out"], [0.9, 1.9, 1.9]]},
             "chest": {"turn": [[0, 0], [0.08, -9], [0.16, 9], [0.24, -6], [0.3, 0], [0.9, 0]]}}
    slots = {"chest": {"shows": [[0, "closed"], [0.3, "open"], [0.9, "open"]]},
             "glow": {"color": [[0, SHOWN], [0.6, SHOWN], [0.9, HIDDEN]]}}
    for i in range(7):
        angle, name = math.pi * (0.1 + 0.8 * i / 6), f"spark{i}"
        bones[name], slots[name] = fly(figure, name, "spark", angle, 80, 0.5, 0.3)
    figure.animate("action2", 0.9, bones, slots)
