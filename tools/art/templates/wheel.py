"""The parts of a wheel of fortune: a disc of twelve slots that turns in its rim under a needle."""

import math

from paint.brush import metal
from paint.colour import darker, lighter
from paint.motifs import draw_motif

SLOTS = 12


def _wedge(b, x, y, radius, middle):
    """The outline of one slot; its middle counts in degrees from the top."""
    half = 180 / SLOTS
    b.ctx.new_sub_path()
    b.ctx.move_to(x, y)
    b.ctx.arc(x, y, radius, math.radians(middle - half - 90), math.radians(middle + half - 90))
    b.ctx.close_path()
    return b


def rim(b):
    x, r = b.w / 2, b.w / 2 - 8
    b.oval(x, x + 4, r + 3).fill("black", 0.25)
    b.oval(x, x, r).fill(b.down("#b9503c", "#7c2c22"), keep=True).stroke("golddeep", 7, keep=True).stroke(
        metal(b, 0, b.w), 4)
    b.oval(x, x, r - 14).stroke(metal(b, 0, b.w), 3)


def disc(b):
    x, r = b.w / 2, b.w / 2 - 12
    for slot in range(SLOTS):
        tone = ("#fbf1d8", "#8fc4b2")[slot % 2]
        _wedge(b, x, x, r, slot * 360 / SLOTS).fill(b.round(x, x, r, lighter(tone, 0.5), tone, darker(tone, 0.1)))
    for slot in range(SLOTS):
        turn = math.radians((slot + 0.5) * 360 / SLOTS)
        out = (x + r * math.sin(turn), x - r * math.cos(turn))
        b.poly((x, x), out).stroke("golddeep", 3.4, 0.8, keep=True).stroke("goldlight", 1.6)
    b.oval(x, x, r).stroke("golddeep", 7, keep=True).stroke(metal(b, 0, b.w), 4.5)
    for slot in range(SLOTS):
        turn = math.radians((slot + 0.5) * 360 / SLOTS)
        b.oval(x + r * math.sin(turn), x - r * math.cos(turn), 7).fill("#fff3c9", keep=True).stroke("golddeep", 2)


def light(b):
    """What lies on the slot that has won."""
    x, r = b.w / 2, b.h
    shine = b.round(x, b.h, r, (1, 0.83, 0.35, 0.15), (1, 0.78, 0.25, 0.75), (1, 0.72, 0.2, 0.95))
    _wedge(b, x, b.h, r - 2, 0).fill(shine, keep=True).stroke("#fff6d8", 4)


def hub(b):
    x, r = b.w / 2, b.w / 2 - 8
    b.oval(x, x + 4, r + 2).fill("black", 0.3)
    b.oval(x, x, r).fill(b.down("#d4644c", "#8e3426"), keep=True).stroke("golddeep", 7, keep=True).stroke(
        metal(b, 0, b.w), 4.5)
    b.oval(x, x, r - 9).stroke("goldlight", 1.4, 0.7)
    draw_motif(b, "lotus", x, x, r * 1.15, "goldlight", "#6d2a1d", 4)


def needle(b):
    """It hangs from its upper end."""
    x, top = b.w / 2, b.h * 0.26
    b.poly((x - 17, top + 3), (x + 17, top + 3), (x, b.h - 2)).fill("black", 0.25)
    b.poly((x - 16, top), (x + 16, top), (x, b.h - 5)).fill(b.across("#e0735a", "#a33e2c"), keep=True)
    b.stroke("golddeep", 4, keep=True).stroke("goldlight", 2)
    b.oval(x, top, 17).fill(b.down("goldlight", "gold"), keep=True).stroke("golddeep", 3)
    b.oval(x, top, 8).fill("#c9553f", keep=True).stroke("golddeep", 1.6)
