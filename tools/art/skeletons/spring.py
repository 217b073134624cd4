"""The hot spring at dusk: four pictures that lie over each other, all with their origin in the middle of the screen.
Those who bathe sit between the first and the second."""

from paint.architecture import hall
from paint.brush import Brush
from paint.landscape import bamboo, blossom_tree, branch, ground, hills, pine, ridge, rock, sky, sun, water
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, glow_of
from skeletons.wide import background, canvas


def pool(figure):
    """Steaming water between stones, with the bath house and its lanterns behind."""
    b = canvas(figure)
    sky(b, "#54627f", "#d79a86", "#fbd9a0", 330)
    sun(b, 1120, 150, 34, "#ffe2b0")
    ridge(b, hills(b, 240, 150, 5), "#8c86a0", "#f3cfa8", 320, 0.6)
    ridge(b, hills(b, 280, 70, 7), "#6f8b86", "#e9cfa4", 340, 0.7)
    ground(b, [(-20, 300), (420, 286), (900, 292), (1340, 284), (1780, 300)], "#8fae7c", 120)
    for x, size, kind in ((250, 210, blossom_tree), (560, 120, pine), (1250, 130, pine), (1500, 230, blossom_tree)):
        kind(b, x, 322, size)
    for x in (372, 1392):
        bamboo(b, x, 330, 170)
    hall(b, 880, 330, 330, 2, "#8a5a4a", 5, "water")
    for side in (-1, 1):  # the posts from which two of the lanterns hang; the others hang in the trees
        x = 880 + side * 214
        b.rect(x - 4, 174, 8, 164, 3).fill("#6b4a35", keep=True).stroke("#3d2a1e", 1.6)
        b.rect(min(x, x + side * 50) - 4, 180, 58, 7, 3).fill("#6b4a35", keep=True).stroke("#3d2a1e", 1.6)
    b.oval(880, 470, 900, 160).fill(b.down("#b9b4a4", "#837c70", 310, 630))
    c = b.ctx
    c.save()
    b.oval(880, 470, 860, 138).clip()
    water(b, 330, 612, "#7fc2c0", "#fff1d6")
    for x in (640, 1120):
        b.glow(x, 380, 170, "#ffd591", 0.5, 0.3)
    c.restore()
    for i in range(30):
        x = 40 + i * 58
        y = 470 - 150 * max(0, 1 - ((x - 880) / 900)**2)**0.5
        if abs(x - 880) > 150:
            rock(b, x, y + 22, b.random.uniform(40, 76), "#9a958a")
    background(figure, "pool", b)
    figure.slot("pool", "root", "pool")
    moving, light = {}, Brush(150, 150)
    light.glow(75, 75, 75, "#ffd48a", 0.85)
    figure.picture("light", light, (75, 75))
    slots = {}
    for i, x in enumerate((-260, 260, -560, 560)):
        lantern = Brush(70, 130, i)
        lantern.rect(33, 0, 3, 42).fill("#5b4030")
        draw_motif(lantern, "lantern", 35, 78, 64, "cinnabar", "ink", 3)
        place = (x, 196 if i < 2 else 236)
        figure.part(f"lantern{i}", "root", place, lantern, (35, 0))
        figure.bone(f"light{i}", f"lantern{i}", (0, -78))
        figure.slot(f"light{i}", f"light{i}", "light", additive=True)
        moving[f"lantern{i}"] = moves.sway(4, 6, i * 0.23)
        slots[f"light{i}"] = moves.pulse(6, "ffffff80")
    figure.animate("action", 6, moving, slots)


def deck(figure):
    """The boards in front, on which those who wait stand."""
    b = canvas(figure)
    top = 612
    b.rect(0, top, b.w, b.h - top).fill(b.down("#b98558", "#7d5237", top, b.h))
    for y in range(top, b.h, 34):
        b.rect(0, y, b.w, 2.4).fill("#5d3b27", 0.7)
        for x in range((y // 34 % 2) * 90, b.w, 210):
            b.rect(x, y, 2, 34).fill("#5d3b27", 0.5)
    b.rect(0, top - 8, b.w, 12, 3).fill("#d3a273", keep=True).stroke("#6b4630", 1.6)
    for i in range(26):
        x = i * 70 + b.random.uniform(-12, 12)
        rock(b, x, top + 4, b.random.uniform(34, 62), "#9a958a")
    for x, thing in ((330, "bag"), (1420, "gourd")):
        draw_motif(b, thing, x, top - 2, 52, "wood", "ink", 4)
    background(figure, "deck", b)
    figure.slot("deck", "root", "deck")
    figure.animate("action", 4)


def steam(figure):
    """Rises from the water and drifts away."""
    figure.bone("root")
    figure.points = 2
    figure.picture("steam", glow_of(190, "#fffaf0", 0.5), (95, 95))
    bones, slots, seconds = {}, {}, 9
    for i in range(12):
        name, begin = f"steam{i}", round(seconds * (i * 0.618 % 1) * 0.55, 2)
        figure.bone(name, "root", (-660 + i * 120, -110 + (i * 53) % 130))
        figure.slot(name, name, "steam", color=HIDDEN)
        end = begin + 4
        bones[name] = {"move": [[begin, 0, 0], [end, 46 if i % 2 else -46, 130]],
                       "scale": [[begin, 0.6, 0.5], [end, 1.5, 1.2]]}
        slots[name] = {"color": [[0, HIDDEN], [begin, HIDDEN], [begin + 1.2, "ffffffb0"], [end, HIDDEN]]}
    figure.animate("action", seconds, bones, slots)


def petals(figure):
    """Twigs in bloom at the upper corners; their petals come down on the water."""
    figure.bone("root")
    moving, slots = {}, {}
    for i, (x, turn) in enumerate(((-700, 24), (700, 156))):
        b = Brush(760, 760, figure.seed + i)
        branch(b, 380, 380, 330, turn)
        figure.part(f"twig{i}", "root", (x, 350), b, (380, 380))
        moving[f"twig{i}"] = moves.sway(1.6, 8, i * 0.3)
    petal = Brush(22, 18)
    petal.oval(11, 9, 9, 6).fill("#f6bcc6", keep=True).stroke("#d98b9b", 1.4)
    figure.picture("petal", petal, (11, 9))
    for i in range(9):
        name, begin = f"petal{i}", round(0.45 * i, 2)
        figure.bone(name, "root", (-600 + (i * 331) % 1200, 330))
        figure.slot(name, name, "petal", color=HIDDEN)
        moving[name] = {"move": [[begin, 0, 0, "soft"], [begin + 1.4, 50, -150, "soft"], [begin + 2.8, 0, -300, "soft"],
                                 [begin + 4.2, 60, -440]], "turn": [[begin, 0], [begin + 4.2, 400]]}
        slots[name] = {
            "color": [[0, HIDDEN], [begin, HIDDEN], [begin + 0.3, SHOWN], [begin + 3.8, SHOWN], [begin + 4.2, HIDDEN]]
        }
    figure.animate("action", 8, moving, slots)


def recovered(figure):
    """Behind those who come out of the water: a band of light with its heading (action), which then shimmers."""
    figure.bone("root")
    band = Brush(1760, 420)
    band.rect(0, 30, 1760, 360).fill(
        band.across((0.1, 0.16, 0.18, 0), (0.12, 0.26, 0.27, 0.9), (0.12, 0.26, 0.27, 0.9), (0.1, 0.16, 0.18, 0)))
    for y in (30, 388):
        band.rect(0, y, 1760, 3).fill(band.across((0.9, 0.7, 0.3, 0), (1, 0.9, 0.6, 1), (0.9, 0.7, 0.3, 0)))
    heading = Brush(520, 130)
    heading.text("疗愈完成", 260, 65, 84, "#fff0c9", "#2a5f57", 10)
    figure.part("band", "root", (0, 20), band, (880, 210))
    figure.picture("light", glow_of(420, "#bdf0e4", 0.7), (210, 210))
    figure.bone("light", "root", (0, 20), scale=(2.4, 1))
    figure.slot("light", "light", "light", additive=True)
    figure.part("heading", "root", (0, 250), heading, (260, 65))
    figure.animate("action", 0.6, {"band": {"scale": [[0, 1, 0, "out"], [0.3, 1, 1]]}, "heading": moves.pop(0.5)},
                   {"light": {"color": [[0, HIDDEN], [0.6, "ffffff40"]]}},
                   [{"time": 0.1, "name": "sound", "text": "reward"}])
    figure.animate("action2", 3, {}, {"light": moves.pulse(3)})


def freshness(figure):
    """Drops and light around somebody who has recovered."""
    figure.bone("root")
    drop = Brush(26, 30)
    draw_motif(drop, "dew", 13, 15, 24, "sky", "#5b93a0", 5)
    figure.picture("drop", drop, (13, 15))
    figure.picture("light", glow_of(200, "#c9f7ea", 0.8), (100, 100))
    figure.bone("light", "root", (0, 90))
    figure.slot("light", "light", "light", additive=True)
    bones, slots = {}, {}
    for i, x in enumerate((-60, -24, 22, 58)):
        name, begin = f"drop{i}", 0.4 * i
        figure.bone(name, "root", (x, 20 + (i % 2) * 30))
        figure.slot(name, name, "drop", color=HIDDEN)
        bones[name] = {"move": [[begin, 0, 0, "out"], [begin + 1, 0, 110]]}
        slots[name] = {"color": [[0, HIDDEN], [begin, HIDDEN], [begin + 0.2, SHOWN], [begin + 1, HIDDEN]]}
    figure.animate("action", 0.5, {"light": moves.pop(0.5)})
    figure.animate("action2", 2.4, bones, {"light": moves.pulse(2.4), **slots})
