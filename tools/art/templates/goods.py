"""Pictures of goods, frames of the grades, emblems with a sign."""

from paint.brush import metal, seed_of
from paint.colour import QUALITY, darker, lighter
from paint.motifs import draw_motif
from paint.ornament import corners, curl
from templates import panels


def _tile(b, quality, m, r):
    w, h = b.w - 2 * m, b.h - 2 * m
    tone = QUALITY.get(quality, "#cbb994")
    b.shadow(m, m, w, h, r, 4, 0.32, 2)
    b.rect(m, m, w, h, r).fill(b.down(lighter(tone, 0.42), darker(tone, 0.18), m, m + h))
    b.ctx.save()
    b.rect(m, m, w, h, r).clip()
    b.glow(b.w / 2, b.h * 0.46, w * 0.62, "#fff6dc", 0.62)
    curl(b, m + 4, m + h - 34, w * 0.46, "white", 0.35)
    curl(b, m + w - 4, m + 10, w * 0.42, "white", 0.28, flip=True)
    b.ctx.restore()
    return tone


def cell(b, quality=1):
    """The ground of an item: the colour of its grade in a gold frame."""
    tone = _tile(b, quality, 4, 12)
    b.rect(4, 4, b.w - 8, b.h - 8, 12).stroke(darker(tone, 0.5), 5, keep=True).stroke(metal(b, 4, b.w - 4), 2.8)
    b.rect(8.5, 8.5, b.w - 17, b.h - 17, 8).stroke(lighter(tone, 0.6), 1.2, 0.7)
    if quality >= 3:
        corners(b, 10, 10, b.w - 20, b.h - 20, 18, "goldlight", 1.5, 0.85)


def chosen(b, colour="#ffe9a8"):
    """The light around the cell that is selected."""
    for width, alpha in ((14, 0.16), (10, 0.25), (6, 0.6)):
        b.rect(8, 8, b.w - 16, b.h - 16, 14).stroke("gold", width, alpha)
    b.rect(8, 8, b.w - 16, b.h - 16, 14).stroke(colour, 3.4)


def frame(b, quality=1, round=False, ring=7):
    """Only the edge, to lie over a portrait."""
    tone = QUALITY.get(quality, quality)
    m = ring / 2 + 2
    draw = (lambda: b.oval(b.w / 2, b.h / 2, b.w / 2 - m, b.h / 2 - m)) if round else (
        lambda: b.rect(m, m, b.w - 2 * m, b.h - 2 * m, 10))
    draw().stroke(darker(tone, 0.55), ring + 2, 0.95)
    draw().stroke(b.down(lighter(tone, 0.5), tone), ring - 1)
    draw().stroke("goldlight", 1.6)
    if not round:
        corners(b, m + ring / 2, m + ring / 2, b.w - 2 * m - ring, b.h - 2 * m - ring, 18, lighter(tone, 0.4), 2, 0.9)


def picture(b, motif, colour="jade", sign=None, badge=None, halo=None, share=0.78):
    """An item without its ground: a painted thing, with a sign on a small seal where its name is needed."""
    if halo is not None:
        b.glow(b.w / 2, b.h / 2, b.w * 0.5, halo, 0.55)
    side = min(b.w, b.h)
    draw_motif(b, motif, b.w / 2, b.h / 2, side * share, colour, "ink", 4.6)
    if badge:
        draw_motif(b, badge, b.w * 0.74, b.h * 0.72, side * 0.4, colour, "ink", 7)
    if sign:
        seal(b, sign, b.w * 0.76, b.h * 0.76, side * 0.36)


def seal(b, sign, x, y, size, colour="cinnabar"):
    """A red seal with one sign."""
    half = size / 2
    b.rect(x - half, y - half, size, size, size * 0.18).fill(b.down(lighter(colour, 0.15), darker(colour, 0.15),
                                                                    y - half, y + half),
                                                             keep=True)
    b.stroke("#fff3da", size * 0.07)
    b.text(sign, x, y, size * 0.72, "#fff6e0")


def medal(b, sign=None, motif=None, colour="jade", ring="gold"):
    """A round emblem: a skill, a race, an attribute, a mark of status."""
    x, y, r = b.w / 2, b.h / 2, min(b.w, b.h) / 2 - 2.5
    edge = max(1.6, r * 0.09)
    b.oval(x, y, r).fill(b.round(x, y - r * 0.4, r * 1.6, lighter(colour, 0.4), colour, darker(colour, 0.45)))
    b.oval(x, y, r - edge * 1.7).stroke(lighter(colour, 0.5), max(0.8, edge * 0.4), 0.6)
    b.oval(x, y, r - edge / 2).stroke(darker(ring, 0.4), edge * 1.6,
                                      keep=True).stroke(metal(b, x - r, x + r) if ring == "gold" else ring, edge)
    if motif:
        draw_motif(b, motif, x, y, r * 1.25, lighter(colour, 0.55), darker(colour, 0.6), 5)
    if sign:
        b.text(sign, x, y, r * (1.15 if len(sign) == 1 else 0.8), "#fff7e2", darker(colour, 0.65), max(2, r * 0.13))


def word(b, text, colour="goldlight", outline="#5b3417", size=None, width=None, glow=None):
    """Lettering as a picture, of one line or more."""
    lines = text.split("\n")
    size = size or min(b.h * (0.78 if len(lines) == 1 else 0.94 / len(lines)), b.w / max(1, *map(len, lines)) * 0.98)
    if glow:
        b.glow(b.w / 2, b.h / 2, b.w / 2, glow, 0.5, b.h / b.w)
    for i, line in enumerate(lines):
        y = b.h * (i + 0.5) / len(lines)
        b.text(line, b.w / 2, y + size * 0.04, size, outline, outline, (width or size * 0.16) + 1, alpha=0.5)
        b.text(line, b.w / 2, y, size, b.down(lighter(colour, 0.5), colour, y - size / 2, y + size / 2), outline, width
               or size * 0.16)


def stamp(b, text, colour="#b9433a"):
    """A slanting rubber stamp, such as the mark of a finished thing."""
    with b.at(b.w / 2, b.h / 2, 1, -12):
        w, h = b.w * 0.84, b.h * 0.56
        b.rect(-w / 2, -h / 2, w, h, 8).stroke(colour, 3.4, 0.9)
        b.rect(-w / 2 + 5, -h / 2 + 5, w - 10, h - 10, 5).stroke(colour, 1.2, 0.8)
        b.text(text, 0, 0, min(h * 0.66, w / len(text) * 0.86), colour, alpha=0.95)


def missing(b):
    """What stands in for a picture that is not there: easy to see, hard to mistake."""
    b.rect(4, 4, b.w - 8, b.h - 8, 12).fill("#e9e2d4", keep=True).stroke("cinnabar", 3)
    draw_motif(b, "question", b.w / 2, b.h / 2, b.w * 0.6, "cinnabar", None)


def star(b, on=True, colour="gold"):
    draw_motif(b, "star", b.w / 2, b.h / 2,
               min(b.w, b.h) * 0.96, colour if on else "#8b857b", "golddeep" if on else "#4c4842", 4)


def stars(b, count, most=3):
    """So many stars of a row are lit."""
    step = b.w / most
    for i in range(most):
        lit = i < count
        draw_motif(b, "star", step * (i + 0.5), b.h / 2,
                   min(step, b.h) * 0.96, "gold" if lit else "#8b857b", "golddeep" if lit else "#4c4842", 4)


def rune(b, motif, colour):
    """A carved stone that glows in its colour."""
    b.glow(b.w / 2, b.h / 2, b.w / 2, colour, 0.6)
    draw_motif(b, "rune", b.w / 2, b.h / 2, b.w * 0.84, colour, darker(colour, 0.7), 4)
    b.oval(b.w / 2, b.h / 2,
           b.w * 0.25).fill(b.round(b.w / 2, b.h / 2, b.w * 0.28, lighter(colour, 0.8), lighter(colour, 0.3)))
    draw_motif(b, motif, b.w / 2, b.h / 2, b.w * 0.36, colour, darker(colour, 0.7), 6)


def skill(b, sign, motif="star", colour="#5d5570"):
    """What a skill does, and the first sign of its name on a seal."""
    w, r = b.w, b.w * 0.18
    b.rect(4, 4, w - 8, w - 8,
           r).fill(b.round(w / 2, w * 0.4, w * 0.75, lighter(colour, 0.45), colour, darker(colour, 0.6)))
    b.glow(w * 0.46, w * 0.46, w * 0.42, "#fff3cf", 0.55)
    draw_motif(b, motif, w * 0.46, w * 0.46, w * 0.62, lighter(colour, 0.25), darker(colour, 0.75), 4)
    seal(b, sign, w * 0.76, w * 0.24, w * 0.34)
    b.rect(4, 4, w - 8, w - 8, r).stroke("golddeep", 6, keep=True).stroke(metal(b, 4, w - 4), 3.4)


def sheet(b, colour="#19a5a5"):
    """The paper on which the player draws."""
    b.rect(4, 4, b.w - 8, b.h - 8, 8).fill(b.down("#fdf6e4", "#efe3c2", 0, b.h), keep=True).stroke("#b79a6a", 4)
    b.rect(18, 18, b.w - 36, b.h - 36, 4).stroke(colour, 2, 0.6)
    for share, width in ((0.4, 3), (0.36, 1.2)):
        b.oval(b.w / 2, b.h / 2, b.h * share).stroke(colour, width, 0.3)
    draw_motif(b, "lotus", b.w / 2, b.h / 2, b.h * 0.5, lighter(colour, 0.6), None, alpha=0.35)
    for x, y in ((50, 50), (b.w - 50, 50), (50, b.h - 50), (b.w - 50, b.h - 50)):
        b.oval(x, y, 12).stroke(colour, 2, 0.6)


def label(b, text, colour="jadedeep"):
    """A plate with its name on it."""
    panels.plaque(b, colour)
    b.text(text, b.w / 2, b.h / 2, b.h * 0.42, "#fff6de")
