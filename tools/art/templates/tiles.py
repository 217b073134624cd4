"""What lies and stands on a tile of the world map: its colour, fog, forts, temples, badges."""

from paint.architecture import hall
from paint.brush import metal
from paint.colour import darker, lighter
from paint.motifs import draw_motif
from templates.scenery import temple as building


def diamond(b, colour, alpha=0.66, edge=None, motif=None):
    """The whole tile; its edge is brighter, so that a land of many tiles reads as one with its blocks."""
    x, y = b.w / 2, b.h / 2

    def shape(inset):
        b.poly((2 * inset, y), (x, inset), (b.w - 2 * inset, y), (x, b.h - inset))

    shape(0)
    b.fill(b.round(x, y, x, (*lighter(colour, 0.2)[:3], alpha * 0.75), (*lighter(colour, 0)[:3], alpha)))
    shape(2.5)
    b.stroke(darker(colour, 0.3), 5, 0.5, keep=True).stroke(edge or lighter(colour, 0.5), 2.6, 0.95)
    if motif:
        draw_motif(b, motif, x, y, b.h * 0.36, "#5f8f8a", None, alpha=0.85)


def view(b):
    """What the map shows, on the chart of the world."""
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, 2).fill("white", 0.16, keep=True).stroke("#5b3417", 3, keep=True).stroke("white", 1.6)


def fog(b, colour="#5d7487"):
    """Reaches a little beyond the tile's edge inwards and outwards alike, so that a bank of it has no gaps."""
    x, y = b.w / 2, b.h / 2
    b.poly((0, y), (x, 0), (b.w, y), (x, b.h)).fill(b.round(x, y, x, lighter(colour, 0.16), colour, darker(colour, 0.04)))
    for px, py, r in ((0.35, 0.45, 22), (0.6, 0.55, 26), (0.5, 0.35, 18)):
        b.ctx.new_sub_path()
        b.ctx.arc(b.w * px, b.h * py + 8, r, 3.6, 5.8)
        b.stroke(lighter(colour, 0.5), 2.6, 0.45)


def castle(b, colour):
    """A fort with its alliance's side on the roofs; the name plate hangs above it."""
    x, y = b.w / 2, b.h - 4
    b.oval(x, y - 4, b.w * 0.46, 9).fill("black", 0.22)
    b.rect(b.w * 0.08, y - 24, b.w * 0.84, 22, 3)
    b.fill(b.down("#d8d2c4", "#8d8678", y - 24, y), keep=True).stroke("#57503f", 1.6)
    for i in range(6):
        b.rect(b.w * (0.09 + 0.145 * i), y - 30, b.w * 0.085, 8, 1).fill("#d8d2c4", keep=True).stroke("#57503f", 1.2)
    b.rect(x - 8, y - 16, 16, 14, 7).fill("#4a3423", keep=True).stroke("#2f2118", 1.2)
    hall(b, x, y - 24, b.w * 0.62, 2, colour, 3, lanterns=False)


def temple(b, kind, owner):
    """A holy place by who holds it: ours (1), nobody (2), others (3)."""
    if owner != 2:
        tone = {1: "jadelight", 3: "#f0836b"}[owner]
        b.glow(b.w / 2, b.h * 0.9, b.w * 0.55, tone, 0.9, 0.35)
    building(b, kind)
    if owner != 2:
        for x in (0.1, 0.9):
            draw_motif(b, "flag", b.w * x, b.h * 0.74, b.w * 0.24, {1: "jade", 3: "cinnabar"}[owner], "ink", 5)


def pin(b, colour, hole=None):
    """A badge whose point stands on its place; a portrait shows through the hole."""
    x, r = b.w / 2, b.w / 2 - 3
    b.poly((x - r * 0.45, r * 1.75), (x + r * 0.45, r * 1.75), (x, b.h - 2))
    b.fill("golddeep", keep=True).stroke("golddeep", 2)
    if hole is None:
        b.oval(x, r + 3, r).fill(b.down(lighter(colour, 0.4), colour), keep=True)
    else:
        b.oval(x, r + 3, (r + hole) / 2)
        return b.stroke("golddeep", r - hole + 2, keep=True).stroke(metal(b, 0, b.w), r - hole)
    return b.stroke("golddeep", 5, keep=True).stroke("goldlight", 2.4)


def follower(b, colour="jade"):
    """One of many people, as small as a tile needs them."""
    x = b.w / 2
    b.path(f"M{x - 6} {b.h - 2} C{x - 6} {b.h * 0.42} {x + 6} {b.h * 0.42} {x + 6} {b.h - 2} Z")
    b.fill(colour, keep=True).stroke("ink", 1.4)
    b.oval(x, b.h * 0.3, 4.6).fill("#f3d3bb", keep=True).stroke("ink", 1.4)
