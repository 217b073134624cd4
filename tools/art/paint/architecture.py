"""Halls, towers and gates seen from the front, on a stone terrace."""

from paint.colour import darker, lighter
from paint.motifs import draw_motif


def roof(b, x, y, width, height, colour="#4f8f86", ridge="gold"):
    """A swept roof whose eaves lie at y."""
    half, top = width / 2, y - height
    inner = half * 0.52
    shape = f"M{x - half} {y - height * 0.12} C{x - half * 0.8} {y - height * 0.1} {x - inner * 1.1} {y - height * 0.45} {x - inner} {top} " \
            f"L{x + inner} {top} C{x + inner * 1.1} {y - height * 0.45} {x + half * 0.8} {y - height * 0.1} {x + half} {y - height * 0.12} " \
            f"C{x + half * 0.9} {y + height * 0.1} {x + half * 0.6} {y + height * 0.08} {x} {y + height * 0.06} C{x - half * 0.6} {y + height * 0.08} {x - half * 0.9} {y + height * 0.1} {x - half} {y - height * 0.12} Z"
    b.path(shape).fill(b.down(lighter(colour, 0.25), darker(colour, 0.3), top, y),
                       keep=True).stroke(darker(colour, 0.65), 2.4)
    c = b.ctx
    c.save()
    b.path(shape).clip()
    count = max(6, int(width / 13))
    for i in range(count + 1):
        share = i / count * 2 - 1
        b.curve((x + share * inner, top), (x + share * (inner + half) * 0.52, y - height * 0.4),
                (x + share * half, y + height * 0.1))
        b.stroke(darker(colour, 0.5), 1.5, 0.5)
    c.restore()
    b.path(
        f"M{x - half} {y - height * 0.12} C{x - half * 0.9} {y + height * 0.1} {x - half * 0.6} {y + height * 0.08} {x} {y + height * 0.06} "
        f"C{x + half * 0.6} {y + height * 0.08} {x + half * 0.9} {y + height * 0.1} {x + half} {y - height * 0.12}"
    ).stroke(ridge, 3)
    b.rect(x - inner - 4, top - 5, inner * 2 + 8, 7, 3).fill(b.down("goldlight", ridge),
                                                             keep=True).stroke("golddeep", 1.2)
    for side in (-1, 1):
        b.oval(x + side * (inner + 4), top - 5, 5).fill(ridge, keep=True).stroke("golddeep", 1)
        b.oval(x + side * half, y - height * 0.14, 3.4).fill(ridge, keep=True).stroke("golddeep", 1)


def walls(b, x, y, width, height, bays=3, wall="#f3e6cb", pillar="#b5503f", door="#7a5539", lit="#ffd98a"):
    """A storey that stands on y: red pillars, latticed doors with light behind them."""
    left, top = x - width / 2, y - height
    b.rect(left, top, width, height).fill(b.down(darker(wall, 0.22), wall, top, y))
    bay = width / bays
    for i in range(bays):
        bx, gap = left + i * bay, bay * 0.16
        w, h = bay - 2 * gap, height * 0.78
        b.rect(bx + gap, y - h, w, h, 2).fill(b.down(lit, darker(lit, 0.2), y - h, y), keep=True).stroke(door, 2.4)
        for k in (1, 2, 3):
            b.curve((bx + gap + w * k / 4, y - h), (bx + gap + w * k / 4, y)).stroke(door, 1.2, 0.8)
        for k in range(1, int(h / 9)):
            b.curve((bx + gap, y - k * 9), (bx + gap + w, y - k * 9)).stroke(door, 1, 0.55)
    for i in range(bays + 1):
        px = left + i * bay
        b.rect(px - 3.5, top, 7, height, 1.5).fill(b.across(lighter(pillar, 0.3),
                                                            darker(pillar, 0.25),
                                                            x0=px - 4,
                                                            x1=px + 4),
                                                   keep=True).stroke(darker(pillar, 0.6), 1)
    b.rect(left - 5, top - 1, width + 10, 7).fill("#4b7f86", keep=True).stroke("golddeep", 1)


def terrace(b, x, y, width, height=18, stairs=True):
    """The stone base; its foot lies at y."""
    left, top = x - width / 2, y - height
    b.rect(left, top, width, height, 3).fill(b.down("#e3dccd", "#a79d8b", top, y), keep=True).stroke("#6f675b", 1.6)
    b.rect(left - 4, top - 3, width + 8, 5, 2).fill("#efe9dc", keep=True).stroke("#7f776a", 1)
    if stairs:
        w = width * 0.2
        for i in range(4):
            b.rect(x - w / 2 - i * 2, top + height * i / 4, w + i * 4,
                   height / 4 + 1).fill(darker("#efe9dc", i * 0.07), keep=True).stroke("#8a8172", 0.8)


def hall(b, x, y, width, storeys=1, colour="#4f8f86", bays=3, top=None, lanterns=True):
    """A whole building that stands on y; its parts shrink towards the top. Gives the height of its ridge."""
    terrace(b, x, y, width * 0.98, width * 0.07)
    foot, span = y - width * 0.07, width
    for storey in range(storeys):
        wall = span * (0.23 if storey == 0 else 0.15)
        walls(b, x, foot, span * 0.7, wall, max(1, bays - storey))
        if lanterns and storey == 0:
            for side in (-1, 1):
                draw_motif(b, "lantern", x + side * span * 0.42, foot - wall * 0.5, span * 0.085, "cinnabar", "#5b3417",
                           4)
        roof(b, x, foot - wall + span * 0.01, span, span * 0.18, colour)
        foot, span = foot - wall - span * 0.16, span * 0.72
    if top:
        draw_motif(b, top, x, foot - width * 0.06, width * 0.15, "gold", "golddeep", 5)
    return foot


def gate(b, x, y, width, colour="#4f8f86"):
    """A festive gate of three roofs on pillars."""
    height = width * 0.5
    for px in (-0.42, -0.16, 0.16, 0.42):
        b.rect(x + px * width - width * 0.022, y - height, width * 0.044, height, 2)
        b.fill(b.across("#d1705a", "#8f3a2e", x0=x + px * width - 8, x1=x + px * width + 8),
               keep=True).stroke("#5c241c", 1.5)
        b.rect(x + px * width - width * 0.035, y - width * 0.04, width * 0.07, width * 0.04,
               2).fill("#cfc6b6", keep=True).stroke("#6f675b", 1.2)
    b.rect(x - width * 0.44, y - height * 0.86, width * 0.88, height * 0.1).fill("#4b7f86",
                                                                                 keep=True).stroke("golddeep", 1.6)
    b.rect(x - width * 0.16, y - height * 1.02, width * 0.32, height * 0.2, 3).fill("#35576b",
                                                                                    keep=True).stroke("gold", 2)
    for side in (-1, 1):
        roof(b, x + side * width * 0.31, y - height * 0.92, width * 0.4, width * 0.1, colour)
    roof(b, x, y - height * 1.04, width * 0.5, width * 0.13, colour)


def bridge(b, x0, x1, y, rise, colour="#d9d0bf"):
    """An arched stone bridge between two points of one height."""
    width = x1 - x0
    deck = [(x0 + width * i / 12, y - rise * (1 - (i / 6 - 1)**2)) for i in range(13)]
    c = b.ctx
    c.new_path()
    b.curve(*deck)
    c.line_to(x1, y + 26)
    for i in (2, 1, 0):
        ax = x0 + width * (i + 0.5) / 3
        r = width * (0.1 if i != 1 else 0.13)
        c.line_to(ax + r, y + 26)
        c.arc_negative(ax, y + 26, r, 0, -3.14159)
    c.line_to(x0, y + 26)
    c.close_path()
    b.fill(b.down(lighter(colour, 0.3), darker(colour, 0.3), y - rise, y + 26), keep=True).stroke("#6f675b", 2)
    for px, py in deck:
        b.rect(px - 3, py - 22, 6, 24, 2).fill(lighter(colour, 0.3), keep=True).stroke("#7f776a", 1.2)
        b.oval(px, py - 24, 4).fill("#efe9dc", keep=True).stroke("#7f776a", 1)
    b.curve(*((px, py - 14) for px, py in deck)).stroke("#7f776a", 6)
    b.curve(*((px, py - 14) for px, py in deck)).stroke("#efe9dc", 3.4)
