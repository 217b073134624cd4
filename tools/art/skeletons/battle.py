"""What a battle shows beside its fighters: the field in layers, hits, spells, bullets, blessings, rising numbers."""

import math

from paint.architecture import hall
from paint.brush import Brush, seed_of
from paint.colour import darker, lighter, mix
from paint.gear import LIGHTS
from paint.landscape import bamboo, blossom_tree, cloud, ground, hills, leaf, mist, pine, ridge, rock, sky, sun, water
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, fly, glow_of, middle, ring_of, spark_of
from templates.goods import word

# Sky, far mountains, near hills, ground, what grows there.
FIELDS = {
    "zhulin": (("#7fb0a6", "#cfe3c6", "#f6efd0"), "#9cc0ae", "#6f9f7c", "#9dbb7c", bamboo),
    "zhulin2": (("#6fa0a0", "#bfdcc0", "#f3eccb"), "#93b8a6", "#669672", "#93b374", bamboo),
    "bingshan": (("#7a9cc0", "#cfe0ec", "#f3f6f4"), "#b7cde0", "#93b0cb", "#e4edf0", pine),
    "bianhua": (("#4a3a5c", "#a06a80", "#f0b9a0"), "#7f5f80", "#5d4668", "#8a5560", blossom_tree),
    "fengye": (("#8aa0b0", "#e6c9a0", "#fbe9c2"), "#d0a585", "#b9764f", "#c9a267", blossom_tree),
    "huangshan": (("#6f9ab4", "#c6d9d4", "#faeed0"), "#9db5b0", "#6d8c7c", "#a9b585", pine),
    "humian": (("#6a9fb5", "#bfdedb", "#f7efd5"), "#9cc3c4", "#6aa39b", "#86bdbb", pine),
    "jiangnan": (("#86a9b8", "#d3dfd4", "#f9efd9"), "#b0c4bf", "#7fa08f", "#a7bf8b", blossom_tree),
    "yejing": (("#1c274c", "#3e5688", "#8b9dbd"), "#4c6490", "#2f4666", "#4a6a5f", pine),
    "shuimian": (("#1b2a5a", "#4a62a0", "#d3a9b4"), "#5f74a8", "#3d5585", "#5b7db0", pine),
}
GROWTH = {"fengye": "#e08a4f", "bianhua": "#d9506a", "jiangnan": "#f0b3bd"}


def field(figure, place, layer, layers=4, width=1900, height=750, above=120, below=250):
    """One layer of a battlefield, 1 in front; the middle of the screen lies on the skeleton's origin. Fighters stand in
    the lower half, down from 372. The camera sees some more above and below the screen."""
    tops, far, near, floor, tree = FIELDS[place]
    back = layer == layers
    figure.points = 2 if back else 1
    near_ground = layer <= 2
    rises = above * back / figure.points
    b = Brush(width / figure.points, rises + (height + below * near_ground) / figure.points, seed_of(place) + layer)
    figure.bone("root")
    moving = {}
    if back:
        h = b.h - rises
        sky(b, *tops, horizon=rises + h * 0.6)
        b.ctx.translate(0, rises)
        sun(b, b.w * 0.62, h * 0.16, 17)
        ridge(b, hills(b, h * 0.5, h * 0.36, 7), far, tops[2], h * 0.62, 0.6)
        mist(b, h * 0.5, 20, 0.5, tops[2])
    elif layer > 2:
        ridge(b, hills(b, 400, 110 + 20 * layer, 4 + layer), mix(far, near, 1 - (layer - 2) / layers),
              mix(near, tops[2], 0.4), 470, 0.7)
        for i in range(5):
            _grow(b, tree, place, b.w * (i + b.random.uniform(0.2, 0.8)) / 5, 385, b.random.uniform(110, 170))
        if layer == 3 and place in ("jiangnan", "yejing", "huangshan"):
            hall(b, b.w * 0.5, 385, 220, 2, mix("#4f8f86", near, 0.4), 3)
    elif layer == 2:
        if place in ("humian", "shuimian"):
            water(b, 362, b.h, floor)
        else:
            ground(b, [(-20, 360), (b.w * 0.3, 352), (b.w * 0.7, 358), (b.w + 20, 352)], floor, 300,
                   lighter(floor, 0.5), darker(floor, 0.2))
            _worn_ground(b, floor, GROWTH.get(place, "#fbf0cf"))
            for _ in range(7):
                rock(b, b.random.uniform(0, b.w), b.random.uniform(375, 430), b.random.uniform(18, 40))
    else:
        tone = mix(near, "#3f6a4a", 0.4)
        for x0, x1 in ((0, 0.2), (0.8, 1)):
            for i in range(70):  # the first ones reach into the screen, the others fill what lies below
                leaf(b,
                     b.random.uniform(x0, x1) * b.w, 762 + below * min(1, i / 35), b.random.uniform(40, 110),
                     -90 + b.random.uniform(-45, 45), tone)
        moving = {"root": moves.drift(8, 0, 6)}
    figure.picture("field", b, (b.w / 2, rises + height / figure.points / 2))
    figure.slot("field", "root", "field")
    figure.animate("action", 6, moving)


def _worn_ground(b, floor, petal):
    """A trodden way from side to side, with tufts and blossom beside it, larger towards the front."""
    earth = mix(floor, "#e6cf9f", 0.55)
    for wide, alpha in ((100, 0.22), (84, 0.26), (66, 0.3)):
        edge = [(b.w * i / 12 - 20 + 40 * (i > 11), b.random.uniform(-9, 9)) for i in range(13)]
        b.curve(*[(x, 560 - wide + y) for x, y in edge])
        b.ctx.line_to(edge[-1][0], 560 + wide)
        edge.reverse()
        for x, y in edge:
            b.ctx.line_to(x, 560 + wide * 1.1 + y)
        b.ctx.close_path()
        b.fill(earth, alpha)
    for i in range(26):  # pebbles and cracks
        x, y = b.random.uniform(0, b.w), b.random.uniform(480, 640)
        b.oval(x, y, b.random.uniform(3, 8), b.random.uniform(2, 4)).fill(darker(earth, 0.25), 0.45)
    for i in range(190):
        near = b.random.random()**0.8
        y, x = 385 + 350 * near, b.random.uniform(0, b.w)
        if 455 < y < 680:
            continue
        size = 9 + 20 * near
        for lean in (-0.55, -0.2, 0.2, 0.55):
            b.curve((x, y), (x + lean * size * 0.5, y - size * 0.6), (x + lean * size, y - size))
            b.stroke(darker(floor, 0.3), 1.4 + near, 0.6)
        if i % 3 == 0:
            for k in range(5):
                b.oval(x + size * 0.2 * math.cos(k * 1.257), y - size - size * 0.2 * math.sin(k * 1.257), size * 0.15)
                b.fill(lighter(petal, 0.3), 0.95)
            b.oval(x, y - size, size * 0.1).fill("#d9963f")


def _grow(b, tree, place, x, y, size):
    if tree is blossom_tree:
        tree(b, x, y, size, GROWTH.get(place, "#f0b3bd"))
    elif place in ("yejing", "shuimian"):
        tree(b, x, y, size, "#2f5568")
    else:
        tree(b, x, y, size)


def falling_leaves(figure, action="action", colour="#8fbf6a"):
    figure.bone("root")
    b = Brush(40, 40, figure.seed)
    leaf(b, 4, 20, 32, 0, colour)
    figure.picture("leaf", b, (20, 20))
    moving, showing = {}, {}
    for i in range(12):
        x, start = -700 + 127 * i, (i * 0.37) % 1
        figure.bone(f"leaf{i}", "root", (x, 420))
        figure.slot(f"leaf{i}", f"leaf{i}", "leaf", color=HIDDEN)
        begin = round(start * 3, 2)
        moving[f"leaf{i}"] = {
            "move": [[begin, 0, 0], [begin + 1.2, 60, -260, "soft"], [begin + 2.4, 10, -520, "soft"],
                     [begin + 3.6, 80, -800]], "turn": [[begin, 0], [begin + 3.6, 500 - 80 * i]]
        }
        showing[f"leaf{i}"] = {
            "color": [[0, HIDDEN, "step"], [begin + 0.01, SHOWN], [begin + 3, SHOWN], [begin + 3.6, HIDDEN]]
        }
    figure.animate(action, 7, moving, showing)


def hit(figure, actions=("action1",), colour="#ffe6a3", text=None, sound="hit"):
    """A flash where a blow lands; with a text for special blows."""
    figure.bone("root")
    flash, sparkle = glow_of(170, colour, 1.0), spark_of(26)
    figure.picture("flash", flash, middle(flash))
    figure.picture("spark", sparkle, middle(sparkle))
    figure.bone("flash", "root", (0, 80))
    figure.slot("flash", "flash", "flash", additive=True, color=HIDDEN)
    bones = {"flash": {"scale": [[0, 0.3, 0.3, "out"], [0.25, 1.1, 1.1]]}}
    slots = {"flash": {"color": [[0, SHOWN], [0.1, SHOWN], [0.3, HIDDEN]]}}
    for i in range(7):
        bones[f"spark{i}"], slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * 0.9, 80, 0.32)
        figure.bones[-1]["at"] = [0, 80]
    if text:
        b = Brush(60 * len(text), 76)
        word(b, text, "#ffb04a", "#7c2418")
        figure.part("word", "root", (0, 150), b, middle(b), color=HIDDEN)
        bones["word"] = {"scale": [[0, 2, 2, "in"], [0.12, 1, 1], [0.5, 1, 1]], "move": [[0.4, 0, 0], [0.8, 0, 30]]}
        slots["word"] = {"color": [[0, HIDDEN], [0.08, SHOWN], [0.5, SHOWN], [0.8, HIDDEN]]}
    for action in actions:
        figure.animate(action, 0.8 if text else 0.4, bones, slots, [{"time": 0, "name": "sound", "text": sound}])


def _nature(who, race, career):
    """Colour and sign of somebody's spells: the light of the race, the art of the trade."""
    signs = {1: ("mountain", "flame"), 2: ("sword", "wind"), 3: ("bolt", "snow", "moon", "sun"), 4: ("lotus", "leaf")}
    motifs = signs.get(career, ("skull", "flame", "star"))
    return LIGHTS.get(race, "#ff9a5c"), motifs[seed_of(who) % len(motifs)]


def _blade(figure, colour):
    """An arc that a blade leaves in the air."""
    b = Brush(300, 240)
    for width, tone, alpha in ((46, colour, 0.35), (26, lighter(colour, 0.4), 0.7), (9, "white", 1)):
        for i in range(24):  # thin at both ends
            a, share = math.radians(-150 + 5 * i), math.sin(math.pi * (i + 0.5) / 24)
            b.curve((150 + 118 * math.cos(a), 150 + 118 * math.sin(a)),
                    (150 + 118 * math.cos(a + 0.1), 150 + 118 * math.sin(a + 0.1))).stroke(tone, width * share, alpha)
    figure.part("arc", "root", (0, 70), b, (150, 130), additive=True, color=HIDDEN)
    return {
        "arc": {"turn": [[0.42, 70, "out"], [0.7, -50]], "scale": [[0.42, 0.8, 0.8, "out"], [0.75, 1.5, 1.5]]}
    }, {"arc": {"color": [[0, HIDDEN, "step"], [0.42, SHOWN], [0.65, SHOWN], [0.85, HIDDEN]]}}


def _pillar(figure, colour):
    """A pillar of light that comes down and stands a moment."""
    b = Brush(120, 420)
    edge, light = (*lighter(colour, 0)[:3], 0), lighter(colour, 0.45)
    b.rect(0, 0, 120, 400).fill(b.across(edge, (*light[:3], 0.75), (1, 1, 1, 0.95), (*light[:3], 0.75), edge))
    b.glow(60, 396, 60, colour, 0.9, 0.4)
    figure.part("pillar", "root", (0, 0), b, (60, 400), additive=True, color=HIDDEN)
    return {
        "pillar": {"scale": [[0.4, 0.3, 0.2, "out"], [0.55, 1, 1.2], [0.85, 1.1, 1.2], [1.1, 0.1, 1.2]]}
    }, {"pillar": {"color": [[0, HIDDEN, "step"], [0.4, SHOWN], [0.9, SHOWN], [1.1, HIDDEN]]}}


def _petals(figure, colour):
    """Petals that rain on whoever is meant."""
    b = Brush(34, 26)
    b.path("M2 13 C10 0 26 2 32 13 C24 24 10 24 2 13 Z").fill(b.across("#fff3f4", "#f0a8bb"), keep=True)
    b.stroke(darker(colour, 0.2), 1.4, 0.7)
    figure.picture("petal", b, middle(b))
    bones, slots = {}, {}
    for i in range(12):
        name, x, begin = f"petal{i}", -95 + 190 * (i * 5 % 12) / 11, 0.3 + 0.04 * (i * 7 % 12)
        figure.bone(name, "root")
        figure.slot(name, name, "petal", color=HIDDEN)
        bones[name] = {"move": [[begin, x - 24, 230], [begin + 0.42, x + 14, 10]], "turn": [[begin, 40 * i], [begin + 0.42, 40 * i + 200]]}
        slots[name] = {"color": [[0, HIDDEN, "step"], [begin, SHOWN], [begin + 0.32, SHOWN], [begin + 0.42, HIDDEN]]}
    return bones, slots


# What the four trades add to their spells.
ARTS = {1: _blade, 2: _blade, 3: _pillar, 4: _petals}


def spell(figure, who, actions, race=0, career=0):
    """A circle on the ground, the sign of the caster, a burst of light and the art of the trade; later skills are
    larger."""
    colour, motif = _nature(who, race, career)
    figure.bone("root")
    circle, sign, sparkle, light = ring_of(240, colour,
                                           5), Brush(130, 130), spark_of(34, lighter(colour,
                                                                                     0.6)), glow_of(260, colour, 0.95)
    for i in range(6):
        with circle.at(120, 120, 1, i * 60):
            circle.poly((0, -108), (16, -60), (-16, -60)).fill(colour, 0.7)
    sign.glow(65, 65, 64, colour, 0.5)
    draw_motif(sign, motif, 65, 65, 100, lighter(colour, 0.5), None)
    for name, picture in (("circle", circle), ("light", light), ("sign", sign), ("spark", sparkle)):
        figure.picture(name, picture, middle(picture))
    figure.bone("ground", "root", scale=(1, 0.34))
    figure.bone("circle", "ground")
    figure.bone("light", "root", (0, 70))
    figure.bone("sign", "root", (0, 90))
    figure.slot("circle", "circle", "circle", color=HIDDEN)
    figure.slot("light", "light", "light", additive=True, color=HIDDEN)
    figure.slot("sign", "sign", "sign", additive=True, color=HIDDEN)
    shared_bones, shared_slots = ARTS[career](figure, colour) if career in ARTS else ({}, {})
    for i in range(8):
        shared_bones[f"spark{i}"], shared_slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * math.pi / 4, 150,
                                                                   0.5, 0.5)
    for action in actions:
        size = 1.0 if action == "skill1" else 1.7
        bones = {
            "circle": {"turn": [[0, 0], [1.2, 90]], "scale": [[0, 0.2, 0.2, "out"], [0.35, size, size]]}, "sign": {
                "move": [[0, 0, 160, "in"], [0.5, 0, 0]], "scale": [[0, 0.6 * size, 0.6 * size], [0.5, size, size],
                                                                    [0.8, size * 1.4, size * 1.4]]
            }, "light": {"scale": [[0.45, 0.2, 0.2, "out"], [0.8, size * 1.2, size * 1.2]]}, **shared_bones
        }
        slots = {
            "circle": {"color": [[0, HIDDEN], [0.2, SHOWN], [0.8, SHOWN], [1.2, HIDDEN]]},
            "sign": {"color": [[0, HIDDEN], [0.15, SHOWN], [0.45, SHOWN], [0.55, HIDDEN]]},
            "light": {"color": [[0, HIDDEN, "step"], [0.45, SHOWN], [0.6, SHOWN], [1.0, HIDDEN]]}, **shared_slots
        }
        figure.animate(action, 1.2, bones, slots, [{"time": 0.45, "name": "sound", "text": "skill"}])


def bullet(figure, who, race=0, career=0, action="attack"):
    """Flies to the left with a tail of light."""
    colour, motif = _nature(who, race, career)
    figure.bone("root")
    tail, head = Brush(150, 40), Brush(60, 60)
    tail.poly((10, 20), (150, 12),
              (150, 28)).fill(tail.across(lighter(colour, 0.5), (*lighter(colour, 0)[:3], 0), x0=10, x1=150))
    head.glow(30, 30, 30, colour, 0.9)
    draw_motif(head, motif, 30, 30, 38, colour, darker(colour, 0.6), 5)
    figure.picture("tail", tail, (10, 20))
    figure.slot("tail", "root", "tail", additive=True)
    figure.part("head", "root", (0, 0), head, (30, 30))
    figure.animate(action, 0.5, {"head": moves.spin(0.5, -1)})


def blessing(figure, colour="#ffe07a", motif="star", actions=("action1", "action2", "action3")):
    """A state that somebody is in: it comes, stays and goes."""
    figure.bone("root")
    ring, sign = ring_of(150, colour, 4), Brush(36, 36)
    draw_motif(sign, motif, 18, 18, 30, colour, darker(colour, 0.6), 5)
    figure.picture("ring", ring, (75, 75))
    figure.picture("sign", sign, (18, 18))
    figure.bone("ground", "root", scale=(1, 0.32))
    figure.bone("ring", "ground")
    figure.slot("ring", "ring", "ring", additive=True, color=HIDDEN)
    rise, shown = {}, {}
    for i, x in enumerate((-46, 0, 46)):
        figure.bone(f"sign{i}", "root", (x, 20))
        figure.slot(f"sign{i}", f"sign{i}", "sign", color=HIDDEN)
        begin = 0.18 * i
        rise[f"sign{i}"] = {"move": [[begin, 0, 0], [begin + 0.9, 0, 120]]}
        shown[f"sign{i}"] = {
            "color": [[0, HIDDEN], [begin, HIDDEN], [begin + 0.2, SHOWN], [begin + 0.6, SHOWN], [begin + 0.9, HIDDEN]]
        }
    turning = {"ring": {"turn": [[0, 0], [1.4, 120]]}, **rise}
    colors = {
        0: [[0, HIDDEN], [0.3, SHOWN], [1.4, HIDDEN]], 1: [[0, "ffffffb0", "soft"], [0.7, SHOWN, "soft"],
                                                           [1.4, "ffffffb0"]], 2: [[0, SHOWN], [0.5, HIDDEN]]
    }
    for i, action in enumerate(actions):
        figure.animate(action, 0.5 if i == 2 else 1.4, turning if i < 2 else {},
                       {"ring": {"color": colors[i]}, **(shown if i < 2 else {})})


def numbers(figure):
    """Carries what a hurt or a healing shows, each kind on its own slot. They rise evenly, so that numbers that stand
    one above the other stay so."""
    figure.bone("root")
    ways = {
        "pugong": ("pugong", 130, 1.0), "baoji": ("baoji1", 150, 1.5), "zhiliao": ("zhiliao", 130, 1.0),
        "yuanqi": ("yuanqi", 60, 1.0)
    }
    for slot, _, _ in ways.values():
        figure.bone(slot, "root")
        figure.slot(slot, slot, color=HIDDEN)
    for action, (slot, rise, size) in ways.items():
        figure.animate(
            action, 0.9, {
                slot: {
                    "move": [[0, 0, 0], [0.9, 0, rise]],
                    "scale": [[0, 0.4, 0.4, "out"], [0.12, size * 1.25, size * 1.25, "soft"], [0.25, size, size]]
                }
            }, {slot: {"color": [[0, SHOWN], [0.6, SHOWN], [0.9, HIDDEN]]}})


def ripple(figure, action="action1"):
    """Rings on the water under a fighter."""
    figure.bone("root")
    figure.picture("ring", ring_of(190, "white", 2.5), (95, 95))
    figure.bone("water", "root", scale=(1, 0.28))
    moving, shown = {}, {}
    for i in range(2):
        figure.bone(f"ring{i}", "water")
        figure.slot(f"ring{i}", f"ring{i}", "ring", color=HIDDEN)
        moving[f"ring{i}"] = {"scale": [[0.8 * i, 0.3, 0.3, "out"], [0.8 * i + 1.2, 1, 1]]}
        shown[f"ring{i}"] = {"color": [[0, HIDDEN], [0.8 * i, "ffffffc0"], [0.8 * i + 1.2, HIDDEN]]}
    figure.animate(action, 2, moving, shown)


def dust(figure, action="action1"):
    """Clouds of dust where somebody lands."""
    figure.bone("root")
    puff = Brush(90, 60)
    cloud(puff, 45, 36, 60, "#f3ead6", "#cdbfa4", 0.9)
    figure.picture("puff", puff, (45, 40))
    moving, shown = {}, {}
    for i, x in enumerate((-70, -30, 30, 70)):
        figure.bone(f"puff{i}", "root")
        figure.slot(f"puff{i}", f"puff{i}", "puff")
        moving[f"puff{i}"] = {"move": [[0, 0, 0, "out"], [0.5, x, 14]], "scale": [[0, 0.3, 0.3, "out"], [0.5, 1, 1]]}
        shown[f"puff{i}"] = {"color": [[0, SHOWN], [0.2, SHOWN], [0.5, HIDDEN]]}
    figure.animate(action, 0.5, moving, shown)
