"""What stands on the homestead, each with its foot on the origin; the farm, the home and the buildings' pictures share
it."""

from paint.architecture import hall
from paint.colour import darker, lighter
from paint.landscape import bamboo, blossom_tree, leaf, pine, rock
from paint.motifs import draw_motif


def mound(b):
    """A bit of meadow with cut wood."""
    b.oval(0, 0, 140, 34).fill(b.down("#b7d58c", "#7fa863", -34, 34), keep=True).stroke("#6a8f52", 2)
    for x in (-90, 86):
        draw_motif(b, "wood", x, 0, 50, "wood", "#4a3423", 3.6)


def great_tree(b):
    b.glow(0, -160, 130, "#ffe9a8", 0.5)
    blossom_tree(b, 0, 2, 236, "#8fc98a", 0.04)


def mine(b):
    """A cleft full of jade."""
    b.oval(0, -4, 148, 24).fill("#8fb079", 0.9)
    rock(b, -47, 2, 186, "#8f9a92")
    rock(b, 61, 4, 150, "#7d8a86")
    b.oval(-5, -36, 54, 46).fill(b.round(-5, -36, 56, "#1f3d3b", "#4b5f58"))
    for x, y, size in ((-23, -40, 62), (21, -30, 50), (61, -76, 34), (-75, -76, 30)):
        draw_motif(b, "jade", x, y, size, "jade", "#2a5f57", 3.4)
    draw_motif(b, "hammer", 107, -12, 52, "#aab6b8", "#3b3f42", 4)


def _basin(b, width, height, stones):
    b.oval(0, -26, width, height).fill("#cfd4c6", keep=True).stroke("#7c8478", 3)
    b.oval(0, -30, width - 18, height - 10).fill(b.down("#d9f3ee", "#6fb2bd", -62, 4), keep=True).stroke("#5b93a0", 2)
    for x, size in stones:
        rock(b, x, 8, size)


def dew_basin(b):
    """Under a bamboo spout."""
    _basin(b, 132, 42, ((-122, 44), (112, 52), (-62, 30), (56, 26)))
    bamboo(b, 86, -26, 130)
    spout = ((92, -102), (50, -94), (10, -80))
    b.curve(*spout).stroke("#5f8f56", 11).curve(*spout).stroke("#8fbf7c", 7)


def hot_spring(b):
    """A steaming pool under blossom, with a lantern."""
    blossom_tree(b, -84, -34, 170)
    bamboo(b, 104, -30, 120)
    _basin(b, 136, 46, ((-126, 54), (116, 58), (-70, 36), (60, 40), (0, 26)))
    draw_motif(b, "lantern", 112, -64, 44, "cinnabar", "ink", 4)
    for x, y, size in ((-40, -60, 44), (10, -82, 52), (48, -56, 40), (-10, -112, 40)):
        b.glow(x, y, size, "#fffaf0", 0.7)


def treasury(b):
    pine(b, -111, -6, 130)
    hall(b, 5, 4, 214, 2, "#b9683f", 3, "chest")


def fence(b):
    """Hung with talismans."""
    for i in range(6):
        x, y = -145 + i * 56, -6 - (i % 2) * 8
        b.rect(x, y - 84, 13, 92, 4).fill(b.across("#b98a5c", "#7d5434", x0=x, x1=x + 13),
                                          keep=True).stroke("#4f331f", 2)
        b.oval(x + 6.5, y - 86, 9, 7).fill("gold", keep=True).stroke("golddeep", 1.6)
    for sag in (-76, -40):
        b.curve((-145, sag), (-75, sag + 10), (0, sag), (75, sag + 10), (147, sag)).stroke("#c9553f", 4.4)
    for x in (-103, -47, 41, 97):
        b.rect(x, -70, 18, 34, 2).fill("#f6e3a6", keep=True).stroke("#a3692a", 1.4)
        b.text("护", x + 9, -54, 13, "cinnabar")


def dome(b):
    """The light that the fence holds up."""
    b.ctx.save()
    b.rect(-180, -160, 360, 160).clip()
    b.oval(0, 0, 176, 150).fill(b.round(0, 0, 176, (0.6, 0.9, 1, 0), (0.6, 0.9, 1, 0.1), (0.74, 0.94, 1, 0.8)))
    b.ctx.restore()


def rune(b):
    draw_motif(b, "rune", 0, 0, 62, "#5a9ad0", "#244a6b", 4)


def crane(b):
    draw_motif(b, "crane", 0, -48, 100, "jade", "ink", 3.2)


BED = [(-85, -54), (145, -54), (95, 52), (-145, 52)]
SOIL = [(-77, -46), (129, -46), (85, 42), (-127, 42)]


def bed(b):
    """A plot of earth with its furrows."""
    b.poly(*[(x, y + 12) for x, y in BED]).fill("#6d4a2f")
    b.poly(*BED).fill(b.down("#c99c68", "#9c6f45", -54, 52), keep=True).stroke("#5f3f28", 2.4)
    b.poly(*SOIL).fill(b.down("#8f6645", "#6f4a31", -46, 42))
    for i in range(6):
        share = (i + 0.5) / 6
        top, foot = -77 + 206 * share, -127 + 212 * share
        b.curve((top, -44), ((top + foot) / 2 + 3, -4), (foot, 40)).stroke("#553723", 9, 0.5)
        b.curve((top + 6, -44), ((top + foot) / 2 + 9, -4), (foot + 6, 40)).stroke("#b98d62", 3, 0.6)


def flower(b, x, y, size, petals=5, rings=1, colour="rose", heart="#f2c14e", wide=0.5, core=0.2):
    """Petals are `wide` in proportion to their length; the heart takes `core` of the flower's radius."""
    for ring in range(rings):
        length = size / 2 * (1 - ring * 0.26)
        tone = lighter(colour, 0.16 * ring)
        for i in range(petals):
            turn = 360 * (i + ring / 2) / petals - 90
            with b.at(x, y, length, turn):
                b.path(f"M0.1 0 C0.3 {-wide} 0.85 {-wide * 0.9} 1 0 C0.85 {wide * 0.9} 0.3 {wide} 0.1 0 Z")
            b.fill(tone, keep=True).stroke(darker(colour, 0.5), max(1.0, size * 0.03))
    if core:
        b.oval(x, y, size / 2 * core).fill(heart, keep=True).stroke(darker(heart, 0.45), max(1.0, size * 0.025))


def flower_bed(b):
    """A plot in full bloom."""
    bed(b)
    for x, y in ((-40, -8), (24, -8), (88, -8), (-84, 34), (-18, 34), (48, 34)):
        for turn in (-150, -30, -120, -60):
            leaf(b, x, y, 22, turn, "#5f9f58")
        b.curve((x, y), (x, y - 40)).stroke("#4f8f52", 4)
        flower(b, x, y - 46, 40, 9, 3, "#e58fae", wide=0.48, core=0.14)
