"""Things that are tapped: buttons, tabs, check boxes, round icon buttons."""

from paint.brush import metal
from paint.colour import darker, lighter
from paint.motifs import draw_motif
from paint.ornament import curl, enamel


def button(b, colour="jade", r=None):
    """The broad button that a title stands on."""
    h = b.h - 10
    r = h / 2 if r is None else r
    b.shadow(5, 4, b.w - 10, h, r, 4, 0.35, 2)
    enamel(b, 5, 3, b.w - 10, h, r, colour, 3)
    if b.w >= 130:  # small enough to stay clear of a title of four signs
        curl(b, 15, 3 + h * 0.38, 25, lighter(colour, 0.7), 0.4)
        curl(b, b.w - 15, 3 + h * 0.38, 25, lighter(colour, 0.7), 0.4, flip=True)


def round_button(b, motif, colour="jade", mark="paper", size=0.5):
    """A round button with a picture."""
    x, y, r = b.w / 2, b.h / 2 - 1, min(b.w, b.h) / 2 - 5
    b.oval(x, y + 3, r + 1).fill("black", 0.22)
    b.oval(x, y, r).fill(b.down(lighter(colour, 0.3), darker(colour, 0.22), y - r, y + r))
    b.oval(x, y - r * 0.35, r * 0.72, r * 0.45).fill("white", 0.16)
    b.oval(x, y, r - 4).stroke(lighter(colour, 0.6), 1, 0.5)
    b.oval(x, y, r).stroke("golddeep", 4.6, keep=True).stroke(metal(b, x - r, x + r), 2.6)
    draw_motif(b, motif, x, y, r * 2 * size, mark, darker(colour, 0.55), 4)


def bare(b, motif, colour="jade", outline="ink", size=0.86, width=5.0):
    """Only the picture."""
    draw_motif(b, motif, b.w / 2, b.h / 2, min(b.w, b.h) * size, colour, outline, width)


def pointer(b, way="up", colour="gold"):
    """An arrow: from what is to what will be, or at what is meant."""
    with b.at(b.w / 2, b.h / 2, 1, {"up": 0, "next": 90, "down": 180}[way]):
        draw_motif(b, "arrow", 0, 0, min(b.w, b.h) * 0.9, colour, "golddeep", 4)


def tab(b, on=False, side=False):
    """A tab at the top of a window, or at its side."""
    colour = "jade" if on else "#d9c7a2"
    r = 10
    if side:
        b.shadow(4, 4, b.w - 4, b.h - 9, r, 3, 0.25, 1)
        b.rect(4, 3, b.w + 12, b.h - 9, r).fill(b.across(lighter(colour, 0.2), darker(colour, 0.08)))
        b.rect(4, 3, b.w + 12, b.h - 9, r).stroke("golddeep", 3.4, 0.85,
                                                  keep=True).stroke("goldlight" if on else "gold", 1.6)
        if on:
            b.rect(4, 12, 5, b.h - 27, 2).fill("goldlight")
            curl(b, 14, b.h / 2 - 8, 40, "white", 0.25)
    else:
        b.rect(3, 3, b.w - 6, b.h + 12, r).fill(b.down(lighter(colour, 0.3), darker(colour, 0.12)))
        b.rect(3, 3, b.w - 6, b.h + 12, r).stroke("golddeep", 3.4, 0.85,
                                                  keep=True).stroke("goldlight" if on else "gold", 1.6)
        if on:
            b.rect(14, 8, b.w - 28, 2, 1).fill("white", 0.4)


def box(b, on=False, round=False):
    """A check box or, round, a choice."""
    s = min(b.w, b.h) - 8
    x, y = (b.w - s) / 2, (b.h - s) / 2
    r = s / 2 if round else 7
    b.rect(x, y, s, s, r).fill(b.down("#efe0c0", "#fffaf0", y, y + s), keep=True).stroke("golddeep", 3.4,
                                                                                         keep=True).stroke("gold", 1.6)
    if on and round:
        b.oval(b.w / 2, b.h / 2, s * 0.28).fill("jade", keep=True).stroke("jadedeep", 1.5)
    elif on:
        draw_motif(b, "check", b.w / 2 + 1, b.h / 2 - 2, s * 0.95, "jade", "jadedeep", 4)


def knob(b, colour="jade"):
    """The grip of a slider."""
    x, y, r = b.w / 2, b.h / 2, min(b.w, b.h) / 2 - 4
    b.oval(x, y + 2, r).fill("black", 0.25)
    b.oval(x, y, r).fill(b.down("goldlight", "gold"), keep=True).stroke("golddeep", 2)
    b.oval(x, y, r * 0.5).fill(b.down(lighter(colour, 0.3), colour), keep=True).stroke("golddeep", 1.2)


def dot(b, colour="#e2442f"):
    """The badge that calls for a look."""
    x, y, r = b.w / 2, b.h / 2, min(b.w, b.h) / 2 - 2
    b.oval(x, y, r).fill("white")
    b.oval(x, y,
           r - 2).fill(b.round(x - r * 0.3, y - r * 0.4, r * 1.4, lighter(colour, 0.45), colour, darker(colour, 0.25)))
