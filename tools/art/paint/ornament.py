"""Recurring ornaments: corner frets, cloud curls, rims."""

from paint.brush import metal
from paint.colour import darker, lighter

_FRET = "M2 34 L2 2 L34 2 M2 24 L12 24 L12 12 L24 12 L24 2 M18 18 L18 24 L24 24 L24 18 L18 18"
_CURL = "M0 22 C0 8 20 4 24 16 C27 26 14 30 11 22 C10 18 14 16 16 19 M22 12 C28 0 48 4 46 18 C45 26 34 26 35 19 M44 12 C54 6 64 12 62 22"


def corners(b, x, y, w, h, size=26, colour="gold", width=2.0, alpha=0.9):
    """The same fret in the four corners of a box."""
    for px, py, sx, sy in ((x, y, 1, 1), (x + w, y, -1, 1), (x, y + h, 1, -1), (x + w, y + h, -1, -1)):
        with b.at(px, py, (sx * size / 36, sy * size / 36)):
            b.path(_FRET).stroke(colour, width * 36 / size, alpha)


def curl(b, x, y, size, colour="gold", alpha=0.5, flip=False, width=2.0):
    """A cloud drawn in three strokes, `size` wide."""
    with b.at(x, y, size / 64, flip=flip):
        b.path(_CURL).stroke(colour, width * 64 / size, alpha)


def rim(b, x, y, w, h, r, width=3.0):
    """A gold edge with a dark line at both its sides."""
    b.rect(x, y, w, h, r).stroke("golddeep", width + 2.2, 0.9)
    b.rect(x, y, w, h, r).stroke(metal(b, x, x + w), width)


def enamel(b, x, y, w, h, r, colour, rim_width=2.5):
    """The body of buttons and plaques: enamel in a gold edge."""
    b.rect(x, y, w, h, r).fill(b.down(lighter(colour, 0.3), darker(colour, 0.18), y, y + h))
    b.sheen(x + 3, y + 3, w - 6, h * 0.42, max(2, r - 3), 0.32)
    b.rect(x + 5, y + 5, w - 10, h - 10, max(2, r - 5)).stroke(lighter(colour, 0.6), 1, 0.45)
    rim(b, x, y, w, h, r, rim_width)
