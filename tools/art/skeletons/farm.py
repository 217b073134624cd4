"""The homestead's farm: pictures that lie over each other, all with their origin in the middle of the screen. Each has
"action3", as it stands. What is built there is presented by "action1" and "action2", and carries its marks in the slots
"name" and "jindu"."""

from paint import homestead
from paint.brush import Brush
from paint.colour import darker, lighter
from paint.landscape import bamboo, blossom_tree, cloud, ground, hills, leaf, mist, pine, ridge, sky, sun
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, glow_of, spark_of
from skeletons.wide import background, canvas


def land(figure):
    """Hills in the morning light, terraced fields, and a stream that comes down between them."""
    b = canvas(figure)
    sky(b, "#86b9c4", "#cfe6d8", "#fdeecb", 330)
    sun(b, 1180, 96, 30)
    ridge(b, hills(b, 250, 150, 6), "#9dc3c0", "#f4ecd2", 330, 0.6)
    ridge(b, hills(b, 280, 80, 7), "#82b19a", "#e3e6c2", 350, 0.7)
    for i, x in enumerate(range(30, b.w, 150)):
        (pine if i % 3 else blossom_tree)(b, x, 300 + (i * 37) % 16, b.random.uniform(54, 84))
    mist(b, 292, 20, 0.4)
    ground(b, [(-20, 296), (500, 288), (900, 284), (1300, 290), (1780, 300)], "#a9cc86", 380)
    for top, colour in ((322, "#b9d58c"), (384, "#aecd80"), (470, "#a3c578"), (590, "#98bb70")):
        points = [(-20, top + 10), (420, top - 4), (900, top + 6), (1340, top - 6), (1780, top + 8)]
        b.curve(*points).stroke(darker(colour, 0.25), 7, 0.35).curve(*points).stroke(lighter(colour, 0.5), 2.4, 0.7)
    b.curve((1290, 290), (1330, 340), (1480, 400), (1560, 500), (1700, 620), (1800, 680)).stroke("#7db4b2", 66)
    b.curve((1290, 290), (1330, 340), (1480, 400), (1560, 500), (1700, 620), (1800, 680)).stroke("#a9d6cf", 50)
    for _ in range(130):
        x, y = b.random.uniform(0, b.w), b.random.uniform(320, 740)
        for k in range(3):
            b.oval(x + 4 * k, y - (k % 2) * 3, 2.2).fill(b.random.choice(["#fff6e0", "#f2b9b6", "#f6d873"]), 0.9)
    background(figure, "land", b)
    figure.slot("land", "root", "land")
    moving = {}
    for i, (x, y, size) in enumerate(((-520, 300, 190), (-60, 320, 150), (420, 290, 210))):
        picture = Brush(size * 1.4, size * 0.8, figure.seed + i)
        cloud(picture, picture.w / 2, picture.h * 0.6, size, alpha=0.85)
        figure.part(f"cloud{i}", "root", (x, y), picture, (picture.w / 2, picture.h * 0.6))
        moving[f"cloud{i}"] = moves.drift(80 if i % 2 else -80, 0, 30, i * 0.3)
    figure.animate("action3", 30, moving)


def water_wheel(figure, at):
    """Turns beside the fields."""
    figure.bone("root")
    frame, wheel = Brush(230, 240, figure.seed), Brush(190, 190)
    bamboo(frame, 30, 222, 150)
    frame.oval(115, 214, 100, 20).fill("#8cc1bd", keep=True).stroke("#5f9a96", 2)
    for side in (-1, 1):
        frame.poly((115, 108), (115 + side * 62, 214), (115 + side * 74, 214), (119, 100)).fill("#8a5f3f")
    for radius in (84, 62):
        wheel.oval(95, 95, radius).stroke("#5d3b26", 9).oval(95, 95, radius).stroke("#a97a50", 6)
    for i in range(10):
        with wheel.at(95, 95, 1, i * 36):
            wheel.rect(0, -3, 88, 6, 2).fill("#a97a50", keep=True).stroke("#5d3b26", 1.4)
            wheel.rect(74, -12, 14, 24, 3).fill("#c39a6a", keep=True).stroke("#5d3b26", 1.4)
    wheel.oval(95, 95, 12).fill("#6b4630")
    figure.part("frame", "root", at, frame, (115, 222))
    figure.part("wheel", "frame", (0, 112), wheel, (95, 95))
    figure.animate("action3", 12, {"wheel": moves.spin(12)})


def _built(figure, at, plate, parts):
    """Something with its foot at `at`; `parts` lists painters, and for each where its own foot stands."""
    figure.bone("root")
    figure.bone("place", "root", at)
    figure.bone("thing", "place")
    for paint, place in parts:
        brush = Brush(400, 380, figure.seed)
        with brush.at(200, 320):
            paint(brush)
        figure.part(paint.__name__, "thing", place, brush, (200, 320))
    figure.bone("name", "thing", plate)
    figure.bone("jindu", "thing", (0, 40))
    figure.slot("name", "name")
    figure.slot("jindu", "jindu")
    figure.animate("action1", 3, {}, {paint.__name__: {"color": [[0, "ffffff59"]]} for paint, _ in parts})
    figure.animate("action2", 0.8, {"thing": moves.pop(0.8)})


def _falling(figure, count, paint, width, top):
    """Small things that come down in turn, all within the 6 seconds of a round."""
    bones, slots, picture = {}, {}, Brush(26, 26)
    paint(picture)
    figure.picture("small", picture, (13, 13))
    for i in range(count):
        name, begin = f"small{i}", 0.9 * i
        x = -width / 2 + width * (i * 0.618 % 1)
        figure.bone(name, "place", (x, top))
        figure.slot(name, name, "small", color=HIDDEN)
        bones[name] = {"move": [[begin, 0, 0], [begin + 1.2, 26, -top * 0.5, "soft"], [begin + 2.4, -8, -top]],
                       "turn": [[begin, 0], [begin + 2.4, 240]]}
        slots[name] = {"color": [[begin, HIDDEN], [begin + 0.3, SHOWN], [begin + 2, SHOWN], [begin + 2.4, HIDDEN]]}
    return bones, slots


def grove(figure, at, plate):
    """The great tree whose branches are gathered."""
    _built(figure, at, plate, [(homestead.mound, (0, 0)), (homestead.great_tree, (0, 0))])
    bones, slots = _falling(figure, 4, lambda b: leaf(b, 3, 13, 20, 0, "#b9cf6a"), 170, 160)
    figure.animate("action3", 6, {"great_tree": moves.sway(1.2, 6), **bones}, slots)


def mine(figure, at, plate):
    """Its jade glitters."""
    _built(figure, at, plate, [(homestead.mine, (0, 0))])
    figure.picture("spark", spark_of(30), (15, 15))
    slots = {}
    for i, place in enumerate(((-20, 44), (24, 34), (62, 78), (-74, 80), (4, 66))):
        figure.bone(f"spark{i}", "thing", place)
        figure.slot(f"spark{i}", f"spark{i}", "spark", additive=True, color=HIDDEN)
        begin = 1.1 * i
        slots[f"spark{i}"] = {"color": [[begin, HIDDEN], [begin + 0.3, SHOWN], [begin + 0.8, HIDDEN]]}
    figure.animate("action3", 6, {}, slots)


def dew_pool(figure, at, plate):
    """Drops fall into it."""
    _built(figure, at, plate, [(homestead.dew_basin, (0, 0))])
    ring, drop = Brush(120, 40), Brush(22, 26)
    ring.oval(60, 20, 56, 16).stroke("white", 2.6, 0.8)
    draw_motif(drop, "dew", 11, 13, 20, "sky", "#5b93a0", 5)
    figure.picture("ring", ring, (60, 20))
    figure.picture("drop", drop, (11, 13))
    bones, slots = {}, {}
    for i in range(3):
        figure.bone(f"ring{i}", "thing", (8, 30))
        figure.slot(f"ring{i}", f"ring{i}", "ring")
        begin = 2 * i
        bones[f"ring{i}"] = {"scale": [[begin, 0.1, 0.1, "out"], [begin + 2, 1.5, 1.3]]}
        slots[f"ring{i}"] = {"color": [[0, HIDDEN], [begin, SHOWN], [begin + 2, HIDDEN]]}
        figure.bone(f"drop{i}", "thing", (8, 78))
        figure.slot(f"drop{i}", f"drop{i}", "drop")
        fall = max(0, begin - 0.5)
        bones[f"drop{i}"] = {"move": [[fall, 0, 0, "in"], [fall + 0.5, 0, -46]]}
        slots[f"drop{i}"] = {"color": [[0, HIDDEN], [fall, SHOWN], [fall + 0.45, SHOWN], [fall + 0.5, HIDDEN]]}
    figure.animate("action3", 6, bones, slots)


def treasury(figure, at, plate):
    _built(figure, at, plate, [(homestead.treasury, (0, 0))])
    figure.picture("light", glow_of(200, "#ffd78c", 0.6), (100, 100))
    figure.bone("light", "thing", (4, 50))
    figure.slot("light", "light", "light", additive=True)
    figure.animate("action3", 6, {}, {"light": moves.pulse(6)})


def barrier(figure, at, plate):
    _built(figure, at, plate, [(homestead.fence, (0, 0)), (homestead.dome, (0, -6)), (homestead.rune, (0, 112))])
    figure.animate("action3", 6, {"rune": moves.drift(0, 14, 3)}, {"dome": moves.pulse(6, "ffffff30", "ffffffb0")})


def shade(b):
    b.oval(0, 0, 52, 11).fill("black", 0.2)


def crane(figure, at, plate):
    """Stands, pecks, and walks: to the left in "action4", back in "action6"."""
    _built(figure, at, plate, [(shade, (0, 0)), (homestead.crane, (0, 0))])
    pecking = {"turn": [[0, 0], [1.4, 0, "soft"], [1.7, -16, "soft"], [2, -4, "soft"], [2.3, -16, "soft"], [2.7, 0],
                        [4, 0]]}
    looking = {"turn": [[0, 0, "soft"], [1, 5, "soft"], [2, 0, "soft"], [3, -5, "soft"], [4, 0]]}
    stepping = [[0, 0, 0, "soft"], [0.2, 0, 7, "soft"], [0.4, 0, 0]]
    rocking = [[0, -3, "soft"], [0.4, 3, "soft"], [0.8, -3]]
    figure.animate("action3", 4, {"crane": pecking})
    figure.animate("action4", 0.8, {"crane": {"move": stepping + [[0.6, 0, 7, "soft"], [0.8, 0, 0]], "turn": rocking}})
    figure.animate("action5", 4, {"crane": looking})
    figure.animate("action6", 0.8, {"crane": {"move": stepping + [[0.6, 0, 7, "soft"], [0.8, 0, 0]], "turn": rocking,
                                              "scale": [[0, -1, 1]]}})


def plot(figure, at):
    """A bed of earth. It can be the chosen one (action2) or one of the others (action1), offer itself (action4) and
    light up under a seed (gaoliang)."""
    bed, light = Brush(302, 140, figure.seed), Brush(302, 140)
    with bed.at(151, 64):
        homestead.bed(bed)
    with light.at(151, 64):
        light.poly(*homestead.SOIL).fill((1, 0.92, 0.6, 0.4))
        light.poly(*homestead.BED).stroke("#ffe9a0", 7)
    figure.bone("root", at=at)
    figure.picture("bed", bed, (151, 64))
    figure.slot("bed", "root", "bed")
    figure.picture("light", light, (151, 64))
    figure.slot("light", "root", "light", additive=True, color=HIDDEN)
    for name in ("name", "jindu"):
        figure.bone(name, "root")
        figure.slot(name, name)
    figure.animate("action1", 2, {}, {"bed": {"color": [[0, "d2d2d2ff"]]}})
    figure.animate("action2", 1.6, {}, {"light": moves.pulse(1.6, "ffffff70")})
    figure.animate("action3", 4)
    figure.animate("action4", 1.6, {}, {"light": moves.pulse(1.6, "ffffff18", "ffffff78")})
    figure.animate("gaoliang", 0.8, {}, {"light": moves.pulse(0.8, "ffffffc0")})


def border(figure):
    """Flowers and grass close by, at the lower edge."""
    figure.bone("root")
    moving = {}
    for i, (x, height) in enumerate(((-640, 150), (-480, 96), (-300, 70), (300, 72), (500, 104), (650, 160))):
        b = Brush(240, 190, figure.seed + i)
        for _ in range(17):
            leaf(b, 120 + b.random.uniform(-70, 70), 188, height * b.random.uniform(0.5, 1.05),
                 -90 + b.random.uniform(-34, 34), "#6a9a58")
        for _ in range(5):
            draw_motif(b, "blossom", 120 + b.random.uniform(-70, 70), 188 - height * b.random.uniform(0.45, 0.95), 24,
                       "rose", "#8d4a52", 4)
        figure.part(f"tuft{i}", "root", (x, -384), b, (120, 188))
        moving[f"tuft{i}"] = moves.sway(2.4, 5, i * 0.17 % 1)
    figure.animate("action3", 5, moving)
