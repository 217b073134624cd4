"""Grounds that a layout stretches: windows, sheets, rows, bubbles, ribbons, bars."""

from paint.colour import darker, lighter, mix
from paint.ornament import corners, curl, enamel, rim


def window(b, title=False):
    """The page of a pop-up: warm paper in a gold frame; with `title` a jade head for the window's name."""
    m = 12
    w, h = b.w - 2 * m, b.h - 2 * m
    b.shadow(m, m, w, h, 16, 10, 0.4, 3)
    b.rect(m, m, w, h, 16).fill("wood")
    b.rect(m + 4, m + 4, w - 8, h - 8, 13).fill(b.down("#fbf5e6", "#f3e7cd", m, m + h))
    if title:
        b.ctx.save()
        b.rect(m + 4, m + 4, w - 8, h - 8, 13).clip()
        b.rect(m, m, w, 62).fill(b.down("#5fae98", "#35756a", m, m + 62))
        b.rect(m, m, w, 26).fill(b.down((1, 1, 1, 0.22), (1, 1, 1, 0), m, m + 26))
        b.rect(m, m + 58, w, 4).fill("gold")
        curl(b, m + 112, m + 20, 64, "#cdeadd", 0.45)
        curl(b, b.w - m - 112, m + 20, 64, "#cdeadd", 0.45, flip=True)
        b.ctx.restore()
    rim(b, m + 3, m + 3, w - 6, h - 6, 13, 3)
    top = m + (72 if title else 12)
    b.rect(m + 12, top, w - 24, b.h - m - 12 - top, 6).stroke("gold", 1.2, 0.55)
    corners(b, m + 16, top + 4, w - 32, b.h - m - 20 - top, 24, "gold", 1.6, 0.75)


def sheet(b, colour="#eadcbf", alpha=0.75, r=10):
    """A quiet inner ground for a group of things on a window."""
    b.rect(1, 1, b.w - 2, b.h - 2, r).fill(colour, alpha)
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, r).stroke(darker(colour, 0.25), 1.2, 0.45)
    b.rect(3, 3, b.w - 6, b.h - 6, r - 2).stroke("white", 1, 0.35)


def row(b, colour="#fdf8ec", edge="gold", r=8):
    """One row of a list."""
    b.shadow(3, 3, b.w - 6, b.h - 7, r, 3, 0.22, 1)
    b.rect(3, 2, b.w - 6, b.h - 7, r).fill(b.down(lighter(colour, 0.4), colour))
    b.rect(3, 2, b.w - 6, b.h - 7, r).stroke(edge, 1.6, 0.85)
    b.rect(6, 5, b.w - 12, b.h - 13, r - 2).stroke(edge, 0.8, 0.35)


def grade_row(b, quality=1):
    """A row or field on the colour of a grade, fading to paper at its right."""
    b.shadow(3, 3, b.w - 6, b.h - 7, 8, 3, 0.25, 1)
    b.rect(3, 2, b.w - 6, b.h - 7, 8).fill(b.across(mix(quality, "paper", 0.15), mix(quality, "paper", 0.55), "paper"))
    b.rect(3, 2, b.w - 6, b.h - 7, 8).stroke(darker(quality, 0.3), 1.8)


def dark(b, alpha=0.72, r=12, edge=True, light=1):
    """Ink glass: the ground of the HUD and of tips over a picture."""
    top, low = ([light * part for part in ink] for ink in ((0.13, 0.16, 0.2), (0.1, 0.12, 0.16)))
    b.rect(1, 1, b.w - 2, b.h - 2, r).fill(b.down((*top, alpha * 0.92), (*low, alpha)))
    if edge:
        b.rect(2, 2, b.w - 4, b.h - 4, r - 1).stroke("gold", 1.4, 0.75)


def fade(b, colour="black", alpha=0.6, way="up"):
    """A shade that runs out: up, down, left, right or both sides."""
    full, none = (*lighter(colour, 0)[:3], alpha), (*lighter(colour, 0)[:3], 0)
    ramps = {
        "up": lambda: b.down(none, full), "down": lambda: b.down(full, none), "left": lambda: b.across(full, none),
        "right": lambda: b.across(none, full), "sides": lambda: b.across(none, full, full, none)
    }
    b.rect(0, 0, b.w, b.h).fill(ramps[way]())


def line(b, colour="gold", alpha=0.8):
    """A divider that runs out at both ends, with a small diamond in its middle."""
    y, tone = b.h / 2, lighter(colour, 0)[:3]
    b.rect(0, y - 0.8, b.w, 1.6).fill(b.across((*tone, 0), (*tone, alpha), (*tone, alpha), (*tone, 0)))
    if b.h >= 8:
        b.poly((b.w / 2 - 4, y), (b.w / 2, y - 4), (b.w / 2 + 4, y), (b.w / 2, y + 4)).fill(colour)


def ribbon(b, colour="jade"):
    """The plaque behind a heading: enamel whose ends are cut like a swallow's tail."""
    y0, y1, cut = 4, b.h - 6, b.h * 0.3
    shape = ((2, y0), (b.w - 2, y0), (b.w - cut, (y0 + y1) / 2), (b.w - 2, y1), (2, y1), (cut, (y0 + y1) / 2))
    b.poly(*((x, y + 3) for x, y in shape)).fill("black", 0.18)
    b.poly(*shape).fill(b.down(lighter(colour, 0.25), darker(colour, 0.2), y0, y1), keep=True)
    b.stroke("golddeep", 4, keep=True).stroke("goldlight", 1.8)
    curl(b, cut + 12, y0 + (y1 - y0) * 0.3, 44, "goldlight", 0.5)
    curl(b, b.w - cut - 12, y0 + (y1 - y0) * 0.3, 44, "goldlight", 0.5, flip=True)


def bubble(b, colour="#fdf6e6", edge="gold", r=12):
    """The ground of a tip."""
    b.shadow(6, 6, b.w - 12, b.h - 12, r, 5, 0.35, 2)
    b.rect(6, 6, b.w - 12, b.h - 12, r).fill(colour)
    b.rect(6, 6, b.w - 12, b.h - 12, r).stroke("golddeep", 3.4, 0.8)
    b.rect(6, 6, b.w - 12, b.h - 12, r).stroke(edge, 1.8)
    b.rect(11, 11, b.w - 22, b.h - 22, r - 4).stroke(edge, 0.9, 0.45)


def bubble_tail(b, way="down", colour="#fdf6e6", edge="gold"):
    """The point of a tip; it lies over the bubble's edge."""
    turns = {"down": 0, "left": 90, "up": 180, "right": 270}
    with b.at(b.w / 2, b.h / 2, 1, turns[way]):
        s = min(b.w, b.h) / 2 - 2
        b.poly((-s, -s * 0.8), (s, -s * 0.8), (0, s * 0.8)).fill(colour)
        b.ctx.move_to(-s, -s * 0.8)
        b.ctx.line_to(0, s * 0.8)
        b.ctx.line_to(s, -s * 0.8)
        b.stroke("golddeep", 3.2, 0.8, keep=True).stroke(edge, 1.6)


def dark_tail(b, alpha=0.94):
    """The point of a dark tip; it lies over the tip's lower edge."""
    b.poly((3, 0), (b.w - 3, 0), (b.w / 2, b.h - 2)).fill((0.1, 0.12, 0.16, alpha))
    b.ctx.move_to(3, 1)
    b.ctx.line_to(b.w / 2, b.h - 2)
    b.ctx.line_to(b.w - 3, 1)
    b.stroke("gold", 1.4, 0.85)


def slot(b, colour="#fff6df"):
    """The light strip that a price stands on, also on a button."""
    r = b.h / 2 - 1
    b.rect(1, 1, b.w - 2, b.h - 2, r).fill(b.down(darker(colour, 0.1), colour, 0, b.h * 0.5))
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, r).stroke("golddeep", 1.4, 0.55)


def heading(b, colour="jade"):
    """The ground of a heading inside a window: a mark, then colour that runs out."""
    tone = lighter(colour, 0)[:3]
    b.rect(0, 2, b.w, b.h - 4, 4).fill(b.across((*tone, 0.24), (*tone, 0), x0=b.w - 150))
    b.rect(0, 4, 5, b.h - 8, 2).fill(colour)
    b.rect(8, b.h - 3, b.w - 8, 1.2).fill(b.across((*tone, 0.6), (*tone, 0), x0=b.w - 150))


def tag(b, colour="cinnabar"):
    """A price tag whose right end is cut to a point."""
    shape = ((2, 2), (b.w - 14, 2), (b.w - 2, b.h / 2), (b.w - 14, b.h - 2), (2, b.h - 2))
    b.poly(*shape).fill(b.down(lighter(colour, 0.25), darker(colour, 0.15)), keep=True)
    b.stroke("golddeep", 3, keep=True).stroke("goldlight", 1.4)


def field(b, colour="#fffaf0", edge="#b79a6a"):
    """The ground of an input."""
    r = min(10, b.h / 2 - 1)
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, r).fill(b.down(darker(colour, 0.12), colour, 0, 10))
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, r).stroke(edge, 1.6)


def trough(b, colour="#3b3a40"):
    """The empty bed of a progress bar."""
    r = b.h / 2
    b.rect(0, 0, b.w, b.h, r).fill("gold")
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, r - 1.5).fill(b.down(darker(colour, 0.4), colour))


def bar(b, colour="jade", r=None):
    """The filled part of a progress bar."""
    r = b.h / 2 if r is None else r
    b.rect(0, 0, b.w, b.h, r).fill(b.down(lighter(colour, 0.35), darker(colour, 0.15)))
    b.rect(2, 1.5, b.w - 4, b.h * 0.38, r * 0.6).fill("white", 0.35)


def plaque(b, colour="jadedeep", r=8, rim_width=2.0):
    """A small name plate of enamel."""
    enamel(b, 3, 3, b.w - 6, b.h - 6, r, colour, rim_width)


def plain(b, colour="white", alpha=1.0, r=0):
    b.rect(0, 0, b.w, b.h, r).fill(colour, alpha)


def ticks(b, count=5):
    """Fine marks that divide a bar."""
    for i in range(1, count):
        b.rect(b.w * i / count - 0.5, 1, 1, b.h - 2).fill("black", 0.35)


def wash(b):
    """Far mountains for the foot of a window, lighter than its paper, so that what is written on them stays readable."""
    for height, reach, alpha in ((0.86, 0.95, 0.5), (0.6, 0.8, 0.6), (0.34, 1.0, 0.7)):
        top, left = b.h * (1 - height), b.w * (1 - reach)

        def at(x, y):
            return left + (b.w - left) * x, b.h * (1 - height * y)

        line = at(0, 0), at(0.22, 0.42), at(0.4, 0.38), at(0.66, 1), at(0.85, 0.55), at(1, 0.7)
        b.curve(*line)
        b.ctx.line_to(b.w, b.h)
        b.ctx.close_path()
        b.fill(b.down_stops((0, (1, 1, 0.97, alpha)), (1, (1, 1, 0.97, 0)), y0=top, y1=b.h))
        b.curve(*line).stroke("gold", 1.2, 0.28)
