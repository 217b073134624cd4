"""What grows on the farm, and its seeds."""

import math

from paint.homestead import flower as head
from paint.landscape import leaf
from paint.motifs import draw_motif


def cluster(b, x, y, size, count=9, **flower):
    """A ball of small flowers."""
    for i in range(count):
        angle, far = i * 2.4, size * 0.34 * math.sqrt(i / count)
        head(b, x + far * math.cos(angle), y + far * math.sin(angle), size * 0.42, **flower)


def fruit(b, x, y, size, motif="peach", colour="rose"):
    """Fruits in a bush."""
    b.oval(x, y, size * 0.5, size * 0.42).fill(b.down("#8fc57f", "#4f8f5c", y - size / 2, y + size / 2),
                                               keep=True).stroke("#2f5f3c", size * 0.03)
    for px, py in ((-0.26, 0.04), (0.24, -0.1), (0.06, 0.24)):
        draw_motif(b, motif, x + px * size, y + py * size, size * 0.34, colour, "ink", 7)


_heads = {"head": head, "cluster": cluster, "fruit": fruit}


def plant(b, form="head", flower=None):
    """The grown plant, standing on the lower edge."""
    x, size = b.w / 2, b.w * 0.6
    b.curve((x, b.h - 3), (x - 3, b.h * 0.7), (x, b.h * 0.36)).stroke("#3f7a4a", b.w * 0.06).stroke("#6fae5f", 1)
    for turn, length in ((-152, 0.4), (-28, 0.42), (-128, 0.3), (-54, 0.3)):
        leaf(b, x, b.h - 8, b.w * length, turn, "#5f9f58")
    _heads[form](b, x, b.h * 0.33, size, **(flower or {}))


def seed(b, form="head", flower=None):
    """Its seed, and what will come of it."""
    draw_motif(b, "seed", b.w * 0.42, b.h * 0.42, b.w * 0.72, "jade", "ink", 4.6)
    _heads[form](b, b.w * 0.7, b.h * 0.68, b.w * 0.5, **(flower or {}))
