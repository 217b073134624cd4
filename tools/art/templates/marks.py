"""Marks that hang in the town and on the map: name plates, bubbles, banners, the ring of a building's menu."""

import math

from paint.brush import metal
from paint.colour import darker, lighter
from paint.motifs import draw_motif
from paint.ornament import curl, rim


def hanging_plate(b):
    """A tall wooden board on a cord, for a name that reads downwards."""
    w, top = b.w, b.h * 0.1
    b.ctx.move_to(w * 0.3, top + 6)
    b.ctx.line_to(w / 2, 4)
    b.ctx.line_to(w * 0.7, top + 6)
    b.stroke("golddeep", 4)
    b.shadow(8, top, w - 16, b.h - top - 12, 14, 5, 0.4, 3)
    b.rect(8, top, w - 16, b.h - top - 12, 14).fill(b.across("#5b2f24", "#8c4a35", "#5b2f24"))
    b.rect(16, top + 8, w - 32, b.h - top - 28, 8).stroke("goldlight", 2, 0.6)
    rim(b, 8, top, w - 16, b.h - top - 12, 14, 4)
    curl(b, w / 2 - 18, b.h - 44, 36, "goldlight", 0.5, width=2.5)


def level_plate(b):
    x, y, r = b.w / 2, b.h / 2, b.w / 2 - 5
    b.poly(*((x + r * p, y + r * q)
             for p, q in ((0, -1), (0.87, -0.5), (0.87, 0.5), (0, 1), (-0.87, 0.5), (-0.87, -0.5))))
    b.fill(b.down("#67b39e", "jadedeep"), keep=True).stroke("golddeep", 8, keep=True).stroke(metal(b, 0, b.w), 4.5)


def speech(b, colour="#fffaf0"):
    """A round bubble with a small point below."""
    x, r = b.w / 2, b.w / 2 - 8
    b.oval(x, r + 10, r + 1).fill("black", 0.2)
    b.poly((x - r * 0.35, r + 8 + r * 0.85), (x + r * 0.35, r + 8 + r * 0.85), (x, b.h - 4)).fill("gold")
    b.oval(x, r + 8, r).fill(b.down(colour, darker(colour, 0.12)),
                             keep=True).stroke("golddeep", 7, keep=True).stroke(metal(b, 0, b.w), 4)


def wish(b, motif, colour="cinnabar"):
    """A speech bubble with what somebody wants."""
    speech(b)
    draw_motif(b, motif, b.w / 2, b.w / 2, b.w * 0.5, colour, "ink", 4)


def arc(b):
    """The thin bow on which the buttons of a building's menu sit; its centre lies left of the picture."""
    radius = b.h * 0.385
    for width, colour, alpha in ((10, "black", 0.2), (7, "golddeep", 0.9), (3.5, "goldlight", 1)):
        b.ctx.new_sub_path()
        b.ctx.arc(b.w * 0.625 - radius, b.h / 2, radius, -1.3, 1.3)
        b.stroke(colour, width, alpha)


def menu_disc(b, colour="#f4e7c9"):
    """The ground of a round menu button, an icon lies on it."""
    x, y, r = b.w / 2, b.h / 2, b.w / 2 - 9
    b.oval(x, y + 4, r + 2).fill("black", 0.25)
    b.oval(x, y, r).fill(b.round(x, y - r * 0.5, r * 1.7, "#fffaf0", colour, darker(colour, 0.25)))
    b.oval(x, y, r - 9).stroke("gold", 1.8, 0.7)
    b.oval(x, y, r).stroke("golddeep", 9, keep=True).stroke(metal(b, x - r, x + r), 5.5)


def name_strip(b):
    """A dark brush stroke behind a short label."""
    dark, out = (0.16, 0.11, 0.1, 0.82), (0.16, 0.11, 0.1, 0)
    b.rect(0, 3, b.w, b.h - 6).fill(b.across(out, *[dark] * 10, out))  # no letter lies on its ends
    for y in (3, b.h - 3.5):
        b.rect(0, y - 0.5, b.w, 1.2).fill(b.across((0.8, 0.62, 0.3, 0), (0.96, 0.85, 0.6, 0.9), (0.8, 0.62, 0.3, 0)))


def banner(b, colour="jade"):
    """An alliance's cloth; its emblem is laid on it."""
    w, h = b.w, b.h
    shape = ((4, 2), (w - 4, 2), (w - 6, h * 0.8), (w / 2, h - 4), (6, h * 0.8))
    b.poly(*shape).fill(b.across(darker(colour, 0.18), lighter(colour, 0.18), colour, darker(colour, 0.22)), keep=True)
    b.stroke(darker(colour, 0.6), 4, keep=True).stroke("goldlight", 2)
    b.poly((12, 8), (w - 12, 8), (w - 13, h * 0.77), (w / 2, h - 14), (13, h * 0.77)).stroke("goldlight", 1.3, 0.7)
    curl(b, w * 0.2, h * 0.66, w * 0.34, "goldlight", 0.5)


def banner_rod(b):
    y = b.h / 2
    b.rect(6, y - 4, b.w - 12, 8, 4).fill(b.down("#a87346", "#5a3720"), keep=True).stroke("ink", 1.5)
    for x in (8, b.w - 8):
        b.oval(x, y, 6).fill(b.down("goldlight", "gold"), keep=True).stroke("golddeep", 1.5)


def banner_staff(b):
    x = b.w * 0.78
    b.rect(x - 4, 8, 8, b.h - 10, 3).fill(b.across("#5a3720", "#b27c4c", "#5a3720", x0=x - 4, x1=x + 4),
                                          keep=True).stroke("ink", 1.5)
    b.oval(x, 8, 7).fill(b.down("goldlight", "gold"), keep=True).stroke("golddeep", 1.5)


def enter(b, motif, colour="jade", word=None):
    """The picture on a menu button, and below it what the button does."""
    draw_motif(b, motif, b.w / 2, b.h / 2, min(b.w, b.h) * 0.62, colour, "#5b4331", 4.5)
    if word:
        b.text(word, b.w / 2, b.h / 2 + 41, 21, "#ffe9b8", "#3a241a", 6)


def shadow(b):
    """Under the feet of somebody who stands on firm ground."""
    b.glow(b.w / 2, b.h / 2, b.w / 2, "black", 1, b.h / b.w)


def avatar_frame(b, motif=None, colour="gold", turn=0):
    """A round frame for a player's portrait with an ornament at its foot."""
    x, y, r = b.w / 2, b.h / 2, b.w / 2 - 12
    b.oval(x, y, r).stroke(darker(colour, 0.6), 11, keep=True).stroke(b.down(lighter(colour, 0.5), colour),
                                                                      8,
                                                                      keep=True).stroke("goldlight", 2)
    if motif:
        for at in (0.5, 0.12, 0.88) if turn else (0.5,):
            draw_motif(b, motif, b.w * at, b.h * (0.9 if at == 0.5 else 0.62), b.w * (0.24 if at == 0.5 else 0.16),
                       colour, darker(colour, 0.7), 6)


def tree_line(b, kind="flat", on=False):
    """A line between two things of a tree. It begins behind the first, bends beside it, and only straight runs
    stretch."""
    near, far, bend = b.h / 4, b.h * 3 / 4, b.w * 3 / 4
    runs = {
        "flat": ((0, b.h / 2), (b.w, b.h / 2)),
        "down": ((0, near), (bend, near), (bend, far), (b.w, far)),
        "up": ((0, far), (bend, far), (bend, near), (b.w, near))
    }
    for colour, width in (("golddeep" if on else "#5f5a52", 8), ("goldlight" if on else "#a9a294", 4)):
        b.ctx.move_to(*runs[kind][0])
        for point in runs[kind][1:]:
            b.ctx.line_to(*point)
        b.stroke(colour, width)


def rays(b, colour="goldlight", count=20, alpha=0.5):
    """The light behind a success: beams that run out on all sides."""
    x, y, far = b.w / 2, b.h / 2, b.w / 2
    tone = lighter(colour, 0)[:3]
    light = b.round(x, y, far, (*tone, alpha), (*tone, alpha * 0.4), (*tone, 0))
    for i in range(count):
        middle, half = 2 * math.pi * i / count, math.pi / count * (0.62 if i % 2 else 0.34)
        edges = [(x + far * math.cos(a), y + far * math.sin(a)) for a in (middle - half, middle + half)]
        b.poly((x, y), *edges).fill(light)
    b.glow(x, y, far * 0.6, colour, alpha)


def stand(b, colour="jade"):
    """A lit round of stone on which a figure stands, seen from slightly above."""
    x, y, rx, ry = b.w / 2, b.h / 2 - 4, b.w / 2 - 8, b.h / 2 - 10
    for drop, tone, alpha in ((12, "black", 0.25), (8, darker(colour, 0.45), 1), (0, lighter(colour, 0.25), 1)):
        b.oval(x, y + drop, rx, ry).fill(tone, alpha)
    for share, width in ((0.96, 4), (0.72, 2)):
        b.oval(x, y, rx * share, ry * share).stroke("goldlight", width, 0.9)
