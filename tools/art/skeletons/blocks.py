"""What stands and happens on the blocks of the map: mines, the state of a flag, the light of a temple, runes."""

import math

from paint.architecture import hall
from paint.brush import Brush
from paint.colour import lighter
from paint.landscape import rock
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, glow_of, ring_of, spark_of

# What a mine's animations show.
_GOODS = {"action1": "crystal", "action2": "jade", "action3": "wood", "action4": "peach", "action5": "dew"}
_TONES = {"crystal": "#8f6ad6", "jade": "#4f9d88", "wood": "#8a6a48", "peach": "#d98a8a", "dew": "#6fb3cf"}


def _mound(size, goods, seed):
    """A heap of stones and earth with the goods in it."""
    b = Brush(size, size * 0.8, seed)
    x, y = size / 2, size * 0.72
    b.oval(x, y, size * 0.48, size * 0.09).fill("black", 0.2)
    for dx, dy, part in ((-0.27, 0, 0.42), (0.27, 0, 0.4), (0, -0.03, 0.5)):
        rock(b, x + size * dx, y + size * dy, size * part, lighter(_TONES[goods], 0.25))
    for dx, dy, part in ((-0.24, -0.24, 0.3), (0.24, -0.23, 0.28), (0, -0.36, 0.42)):
        draw_motif(b, goods, x + size * dx, y + size * dy, size * part, "jade", "#3b3430", 5)
    b.oval(x, y, size * 0.42, size * 0.05).fill("#9cbf7e", 0.7)
    return b


def mine(figure, size=150, guarded=False):
    """A mine of each kind of goods; its foot lies at the origin. Those of alliances have a hall behind them."""
    figure.bone("root")
    if guarded:
        b = Brush(size, size * 0.7, figure.seed)
        hall(b, b.w / 2, b.h * 0.96, b.w * 0.84, 1, "#b9822f", 3, "flag")
        figure.part("hall", "root", (0, size * 0.24), b, (b.w / 2, b.h * 0.96))
    figure.bone("heap", "root")
    figure.slot("heap", "heap")
    figure.picture("spark", spark_of(26), (13, 13))
    places = ((-0.25, 0.42), (0.04, 0.58), (0.27, 0.36))
    for i, (x, y) in enumerate(places):
        figure.bone(f"spark{i}", "root", (size * x, size * y))
        figure.slot(f"spark{i}", f"spark{i}", "spark", additive=True, color=HIDDEN)
    for action, goods in _GOODS.items():
        heap = _mound(size, goods, figure.seed)
        figure.picture(goods, heap, (heap.w / 2, heap.h * 0.9))
        slots = {"heap": {"shows": [[0, goods], [3, goods]]}}
        for i in range(len(places)):
            at = 0.3 + 0.9 * i
            slots[f"spark{i}"] = {"color": [[0, HIDDEN], [at, HIDDEN], [at + 0.25, SHOWN], [at + 0.6, HIDDEN]]}
        figure.animate(action, 3, {f"spark{i}": {"turn": [[0, 0], [3, 180]]} for i in range(len(places))}, slots)


def _flames(size):
    b = Brush(size, size)
    draw_motif(b, "flame", size / 2, size / 2, size * 0.94, "cinnabar", None)
    return b


def state(figure):
    """The state of a flag, a fort or a temple. Each animation shows only its own pictures."""
    figure.bone("root")
    figure.picture("glow", glow_of(190, "#ffd98a", 0.7), (95, 95))
    figure.picture("shield", ring_of(180, "#bfe9ff", 6), (90, 90))
    for name, motif, size, colour in (("monster", "monster", 76, "#7e5a86"), ("hammer", "hammer", 62, "#9c9c9c"),
                                      ("left", "sword", 66, "#4f86b8"), ("right", "sword", 66, "cinnabar"),
                                      ("arrow", "arrow", 54, "gold")):
        b = Brush(size, size)
        draw_motif(b, motif, size / 2, size / 2, size * 0.9, colour, "#3b2f24", 6)
        figure.picture(name, b, (size * 0.5, size * 0.5))
    figure.picture("flame", _flames(64), (32, 58))
    figure.picture("smoke", glow_of(90, "#57505a", 0.5), (45, 45))
    parts = {
        "glow": ("glow", (0, 0), True), "shield": ("shield", (0, 0), True), "monster": ("monster", (0, 0), False),
        "hammer": ("hammer", (14, 8), False), "left": ("left", (-16, 0), False), "right": ("right", (16, 0), False),
        "arrow": ("arrow", (0, 0), False), "smoke": ("smoke", (0, 40), False)
    }
    for i in range(5):
        parts[f"flame{i}"] = ("flame", (-56 + 28 * i, -30 + 16 * (i % 2)), False)
    for name, (picture, at, additive) in parts.items():
        figure.bone(name, "root", at)
        figure.slot(name, name, picture, additive=additive, color=HIDDEN)

    def show(action, seconds, bones, shown):
        slots = {name: {"color": [[0, SHOWN], [seconds, SHOWN]]} for name in shown}
        slots.update({name: moves.pulse(seconds) for name in ("glow",) if name in shown})
        figure.animate(action, seconds, bones, slots)

    def burn(part):
        return {
            f"flame{i}": {
                "scale": [[0, part, part * (0.8 + 0.1 * i), "soft"], [0.35, part, part * (1.3 - 0.06 * i), "soft"],
                          [0.7, part, part * (0.8 + 0.1 * i)]]
            }
            for i in range(5)
        }

    show("guaiwu", 2, {"monster": {**moves.drift(0, 12, 2), **moves.breathe(0.06, 2)}}, ["glow", "monster"])
    strike = {"turn": [[0, 0, "soft"], [0.5, 50, "in"], [0.65, -24, "out"], [0.8, -10], [1.2, 0]]}
    show("jianzao", 1.2, {"hammer": strike}, ["hammer"])
    show("can_build", 2, {"hammer": moves.drift(0, 8, 2)}, ["glow", "hammer"])
    fire = [f"flame{i}" for i in range(5)]
    show("qiranshao", 0.7, burn(0.8), ["smoke"] + fire[1:4])
    show("chengranshao", 0.7, burn(1.2), ["smoke", "glow"] + fire)
    show("baohu", 2.4, {"shield": moves.breathe(0.05, 2.4)}, ["glow", "shield"])
    clash = {"left": {"turn": [[0, 20, "in"], [0.4, -14, "out"], [0.9, 20]], "move": [[0, -8, 0, "in"], [0.4, 8, 0, "out"], [0.9, -8, 0]]}}
    clash["right"] = {"turn": [[0, -110, "in"], [0.4, -76, "out"], [0.9, -110]], "move": [[0, 8, 0, "in"], [0.4, -8, 0, "out"], [0.9, 8, 0]]}
    show("zhandou", 0.9, clash, ["glow", "left", "right"])
    down = {"turn": [[0, 180], [1, 180]], "move": [[0, 0, 0, "soft"], [0.5, 0, 18, "soft"], [1, 0, 0]]}
    show("jiantou", 1, {"arrow": down}, ["arrow"])


_LIGHTS = {"yellow": "#ffd676", "blue": "#8fc8ff", "green": "#9be0a8", "red": "#ff9c86", "purple": "#cba7ff", "orange": "#ffb56b"}


def _lights(names):
    return {name: _LIGHTS.get(name, "#ffe6a3") for name in names}


def circle(figure, lights, levels=4):
    """A circle of signs on the ground below a temple; larger for a higher temple."""
    figure.bone("root", None, (0, 0), 0, (1, 0.42))
    for name, colour in _lights(lights).items():
        b = Brush(460, 460)
        b.paste(ring_of(460, colour, 7)).paste(ring_of(360, colour, 4), 50, 50)
        for i in range(8):
            angle = i * math.pi / 4
            b.paste(spark_of(46, colour), 207 + 204 * math.cos(angle), 207 + 204 * math.sin(angle))
        b.glow(230, 230, 228, colour, 0.35)
        figure.picture(name, b, (230, 230))
    figure.bone("circle", "root")
    figure.slot("circle", "circle", additive=True)
    for name in lights:
        for level in range(1, levels + 1):
            size = 0.7 + 0.12 * level
            figure.animate(f"{name}{level}", 14, {"circle": {**moves.spin(14), "scale": [[0, size, size], [14, size, size]]}},
                           {"circle": {"shows": [[0, name], [14, name]], **moves.pulse(14, "ffffffa0")}})


def beam(figure, lights):
    """Light that rises from a temple."""
    figure.bone("root")
    for name, colour in _lights(lights).items():
        b = Brush(120, 260)
        b.rect(20, 0, 80, 260).fill(b.down_stops((0, (1, 1, 1, 0)), (1, (1, 1, 1, 0.0)), y0=0, y1=260))
        b.glow(60, 210, 58, colour, 0.8, 1)
        b.poly((36, 240), (84, 240), (70, 0), (50, 0)).fill(b.down_stops((0, (1, 1, 1, 0)), (1, (1, 1, 0.9, 0.35))))
        figure.picture(name, b, (60, 200))
    figure.bone("beam", "root")
    figure.slot("beam", "beam", additive=True)
    figure.picture("spark", spark_of(20), (10, 10))
    bones, slots = {}, {}
    for i in range(6):
        figure.bone(f"spark{i}", "root", (-50 + 20 * i, -60 + 14 * (i % 3)))
        figure.slot(f"spark{i}", f"spark{i}", "spark", additive=True, color=HIDDEN)
        start = 0.5 * i
        bones[f"spark{i}"] = {"move": [[start, 0, 0], [start + 1.4, 0, 130]]}
        slots[f"spark{i}"] = {"color": [[0, HIDDEN], [start, HIDDEN], [start + 0.4, SHOWN], [start + 1.4, HIDDEN]]}
    for name in lights:
        figure.animate(name, 4, bones, {**slots, "beam": {"shows": [[0, name], [4, name]], **moves.pulse(4, "ffffff60")}})


def rune(figure, grades):
    """A rune that floats in its light; the picture is put on the slot "fuwen"."""
    figure.bone("root")
    for i, colour in enumerate(grades):
        figure.picture(f"glow{i + 1}", glow_of(120, colour, 0.9), (60, 60))
        figure.picture(f"ring{i + 1}", ring_of(92, colour, 4), (46, 46))
    b = Brush(80, 24)
    b.oval(40, 12, 38, 10).fill("black", 0.25)
    figure.part("shadow", "root", (0, -44), b, (40, 12))
    for name in ("glow", "ring"):
        figure.bone(name, "root")
        figure.slot(name, name, additive=True)
    figure.bone("fuwen", "root")
    figure.slot("fuwen", "fuwen")
    for i in range(len(grades)):
        figure.animate(f"action{i + 1}", 2.4, {"fuwen": moves.drift(0, 10, 2.4), "ring": moves.breathe(0.08, 2.4)}, {
            "glow": {"shows": [[0, f"glow{i + 1}"], [2.4, f"glow{i + 1}"]], **moves.pulse(2.4, "ffffff90")},
            "ring": {"shows": [[0, f"ring{i + 1}"], [2.4, f"ring{i + 1}"]]}
        })
