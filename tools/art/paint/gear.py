"""What fighters carry and wear: it tells their trade and their race from afar. Weapons point up from the grip at
(60, 300) on a field of 120 × 420; worn things are painted on the field of paint/figure.py."""

import math

from paint.colour import darker, lighter, mix
from paint.motifs import draw_motif

WIDTH, HEIGHT, GRIP = 120, 420, (60, 300)
# The light of the four races, and of everybody else.
LIGHTS = {1: "#ffd873", 2: "#d59bff", 3: "#9df0b0", 4: "#ffb27d"}
STEEL = ("#f4f8fa", "#9fb3bf")


def _shaft(b, top, bottom, colour="wood", width=9):
    b.rect(60 - width / 2, top, width, bottom - top, width / 2).fill(
        b.down(lighter(colour, 0.3), darker(colour, 0.2), top, bottom), keep=True).stroke(darker(colour, 0.6), 2)
    for y in (282, 318):
        b.rect(60 - width / 2 - 1, y, width + 2, 5, 2).fill("gold")


def glaive(b, trim):
    """A broad blade on a long shaft, for those who trust in their strength."""
    _shaft(b, 110, 410)
    b.path("M58 122 C20 96 10 44 44 6 C48 34 62 44 84 50 C92 76 86 104 66 122 Z")
    b.fill(b.down(*STEEL, 6, 122), keep=True).stroke("#3f4f5a", 2.6)
    b.path("M52 108 C34 84 28 52 42 26").stroke("white", 3, 0.8)
    b.path("M84 50 C98 46 104 38 104 30 C94 34 84 34 76 40 Z").fill(STEEL[1], keep=True).stroke("#3f4f5a", 2)
    b.rect(48, 116, 24, 14, 5).fill("gold", keep=True).stroke("golddeep", 2)
    b.path("M50 128 C40 150 48 160 40 182 C54 176 60 150 62 130 Z").fill("cinnabar", keep=True).stroke("#6d241c", 1.6)


def sword(b, trim):
    """Long and narrow, with a tassel."""
    b.path("M52 262 L50 70 L60 20 L70 70 L68 262 Z").fill(b.across(*STEEL, x0=50, x1=70), keep=True).stroke("#3f4f5a", 2.4)
    b.path("M60 40 L60 256").stroke("white", 2.4, 0.9)
    b.path("M34 262 C44 254 76 254 86 262 C82 274 70 276 60 276 C50 276 38 274 34 262 Z").fill("gold", keep=True).stroke("golddeep", 2)
    b.rect(53, 274, 14, 54, 5).fill(b.down(lighter(trim, 0.2), darker(trim, 0.3), 274, 328), keep=True).stroke(darker(trim, 0.6), 2)
    b.oval(60, 332, 8).fill("gold", keep=True).stroke("golddeep", 1.8)
    b.path("M60 340 C50 356 66 364 58 386").stroke("cinnabar", 5)


def staff(b, trim):
    """A crystal that floats in a ring."""
    _shaft(b, 120, 410, mix("wood", trim, 0.3), 8)
    b.ctx.arc(60, 72, 42, math.radians(115), math.radians(425))
    b.stroke("golddeep", 11, keep=True).stroke("goldlight", 6.5)
    b.glow(60, 72, 50, lighter(trim, 0.4), 0.85)
    b.poly((60, 36), (80, 70), (60, 110), (40, 70)).fill(b.down("white", lighter(trim, 0.1), 36, 110), keep=True).stroke(
        darker(trim, 0.5), 2.4)
    b.poly((60, 36), (68, 70), (60, 110), (52, 70)).fill("white", 0.6)


def healer(b, trim):
    """A lotus on a stem of jade, and a gourd that hangs from it."""
    _shaft(b, 96, 410, "jade", 8)
    b.glow(60, 66, 58, "#fff1c4", 0.7)
    draw_motif(b, "lotus", 60, 62, 104, "rose", "#6b3b40", 4)
    b.path("M62 122 C84 124 92 132 92 146").stroke("golddeep", 3)
    draw_motif(b, "gourd", 92, 168, 46, "#d9a35c", "ink", 5)


def lamp(b, trim):
    """A lantern on a bent stick, by which others find their way."""
    for colour, width in ((darker("wood", 0.6), 12), ("wood", 8)):
        b.path("M56 408 L56 56 C56 18 84 16 82 48").stroke(colour, width)
    for y in (282, 318):
        b.rect(50, y, 12, 5, 2).fill("gold")
    b.glow(78, 94, 60, "#ffe2a0", 0.95)
    draw_motif(b, "lantern", 78, 94, 80, "cinnabar", "#5b3417", 4)
    b.glow(78, 94, 34, "#fff3c4", 0.8)


WEAPONS = {1: glaive, 2: sword, 3: staff, 4: healer}
# By name, and how somebody holds them who stands at rest.
CARRIED = {
    "glaive": (glaive, -8), "sword": (sword, 194), "staff": (staff, -8), "lotus staff": (healer, -8), "lamp": (lamp, -8)
}


def shoulders(b, look):
    """Plates of armour, for strong people."""

    def plate():
        b.path("M122 196 C100 186 78 196 72 222 C84 230 104 232 122 224 Z").fill(
            b.down("#e8edf0", darker(look.trim, 0.1), 188, 232), keep=True).stroke(darker(look.trim, 0.6), 2.4)
        b.path("M120 206 C104 200 90 204 82 216").stroke("gold", 3)

    plate()
    with b.at(300, 0, flip=True):
        plate()


def cloak(b, look):
    """Falls from the shoulders and flutters behind."""
    c = mix(look.trim, "#2c3350", 0.35)
    b.path("M112 196 C84 250 60 360 34 446 C70 462 100 446 128 462 C156 448 196 466 262 440 C236 350 214 250 188 196 Z")
    b.fill(b.down(lighter(c, 0.2), darker(c, 0.25), 196, 460), keep=True).stroke(darker(c, 0.6), 2.4)
    for x in (70, 110, 190, 226):
        b.curve((150 + (x - 150) * 0.35, 220), (150 + (x - 150) * 0.8, 340), (x, 440)).stroke(darker(c, 0.45), 2.2, 0.5)


def ribbon(b, look):
    """Silk that floats about those who deal with spirits."""
    c = lighter(look.trim, 0.35)
    for line in ("M30 300 C-2 210 60 120 150 96 C240 120 302 210 270 300", ):
        b.path(line).stroke(darker(c, 0.45), 15, 0.9).path(line).stroke(c, 11).path(line).stroke("white", 3, 0.55)
    for x, way in ((30, -1), (270, 1)):
        b.path(f"M{x - 7} 296 C{x + 10 * way} 350 {x - 18 * way} 390 {x + 6 * way} 440 L{x + 24 * way} 430 "
               f"C{x + 4 * way} 390 {x + 30 * way} 350 {x + 9} 296 Z").fill(c, keep=True).stroke(darker(c, 0.45), 2)


def leaves(b, look):
    """Two great leaves behind a spirit's shoulders."""

    def leaf():
        b.path("M140 214 C100 190 40 180 8 120 C4 190 40 250 138 240 Z")
        b.fill(b.down("#bfeec0", "#4f9d6a", 120, 246), keep=True).stroke("#2f5f45", 2.4)
        b.curve((134, 226), (80, 206), (26, 150)).stroke("#e9ffe6", 2.4, 0.8)

    leaf()
    with b.at(300, 0, flip=True):
        leaf()


def tail(b, look):
    """A fox's, with a pale tip."""
    b.path("M150 330 C210 350 270 320 286 240 C292 206 276 176 252 170 C262 214 236 254 150 270 Z")
    b.fill(b.down(lighter(look.hair, 0.3), darker(look.hair, 0.05), 170, 340), keep=True).stroke(darker(look.hair, 0.6), 2.6)
    b.path("M286 240 C292 206 276 176 252 170 C258 194 254 214 246 228 C262 224 276 230 286 240 Z").fill("#fbf4e6", keep=True)
    b.stroke(darker(look.hair, 0.5), 1.8)


# What a race has behind it, and what a trade wears; each hangs on a bone of the figure.
BEHIND = {2: (tail, "hips"), 3: (leaves, "chest")}
WORN = {2: (cloak, "chest"), 4: (ribbon, "chest")}
