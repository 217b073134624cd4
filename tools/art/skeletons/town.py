"""The town's panorama: twelve layers that scroll at different speeds, and its buildings. A layer's node stands at
x 812 of the panorama's left end, half way up the screen."""

from paint.architecture import bridge
from paint.brush import Brush
from paint.colour import mix
from paint.houses import HOUSES
from paint.landscape import (bamboo, blossom_tree, branch, cloud, ground, hills, leaf, mist, pine, ridge, rock, sky,
                             sun, water)
from skeletons import moves

NODE = (812, 375)


def _layer(figure, width, points=1):
    figure.points = points
    figure.bone("root")
    return Brush(width / points, 750 / points, figure.seed)


def _finish(figure, brush, moving=None, seconds=12):
    figure.picture("ground", brush, (NODE[0] / figure.points, NODE[1] / figure.points))
    figure.slots.insert(0, {"name": "ground", "bone": "root", "shows": "ground"})
    figure.animate("action", seconds, moving or {})


def _clouds(figure, places, seconds=24):
    """Clouds that drift to and fro; (x, y, size) on the panorama."""
    moving = {}
    for i, (x, y, size) in enumerate(places):
        size /= figure.points
        picture = Brush(size * 1.4, size * 0.8, figure.seed + i)
        cloud(picture, picture.w / 2, picture.h * 0.6, size)
        figure.part(f"cloud{i}", "root", (x - NODE[0], NODE[1] - y), picture, (picture.w / 2, picture.h * 0.6))
        moving[f"cloud{i}"] = moves.drift(60 if i % 2 else -60, 0, seconds, i * 0.23 % 1)
    return moving


def sky_layer(figure, width):
    b = _layer(figure, width, 2)
    sky(b, "#5f8fae", "#b6d7cf", "#fbe8c2")
    sun(b, 560, 78, 19)
    _finish(figure, b, _clouds(figure, ((240, 110, 190), (620, 70, 130), (980, 190, 150), (1400, 90, 180))), 24)


def stars(figure, width):
    """Now and then a falling star; two ways to fall."""
    figure.bone("root")
    b = Brush(220, 12)
    b.poly((0, 6), (206, 2), (214, 6), (206, 10)).fill(b.across((1, 1, 1, 0), (1, 0.97, 0.8, 0.9)))
    b.glow(208, 6, 8, "white", 1)
    figure.picture("star", b, (210, 6))
    for name, x, y in (("far", -200, 300), ("near", 400, 340)):
        figure.bone(name, "root", (x, y), 24)
        figure.slot(name, name, "star", additive=True, color="ffffff00")
    for action, bone, wait in (("action", "far", 2.5), ("action2", "near", 4.0)):
        figure.animate(action, wait + 1.2, {bone: {"move": [[wait, 0, 0, "in"], [wait + 0.9, 420, -190]]}}, {
            bone: {
                "color": [[0, "ffffff00"], [wait, "ffffff00"], [wait + 0.2, "ffffffff"], [wait + 0.6, "ffffffff"],
                          [wait + 0.9, "ffffff00"]]
            }
        })


def far_mountains(figure, width):
    b = _layer(figure, width, 2)
    ridge(b, hills(b, 235, 130, 6), "#a9c8c8", "#f7ecd2", 300, 0.6)
    mist(b, 240, 24, 0.5)
    _finish(figure, b)


def peaks(figure, width):
    """The mountains under the tower of time: its rock stands right of the middle."""
    b = _layer(figure, width)
    line = hills(b, 520, 190, 5)
    line = [(x, min(y, 318 + abs(x - 1105)**1.35 * 0.14)) for x, y in line]
    ridge(b, line, "#86b3b0", "#f2e7cb", 610, 0.8)
    _finish(figure, b, _clouds(figure, ((300, 440, 230), (820, 470, 260), (1500, 450, 240)), 30), 30)


def valley(figure, width):
    b = _layer(figure, width, 2)
    ridge(b, hills(b, 265, 80, 6), "#78aaa4", "#efe4c8", 320, 0.8)
    mist(b, 285, 20, 0.5)
    _finish(figure, b)


def cliffs(figure, width):
    """Holds the sealing tower high up, and hides the foot of the gate of dreams."""
    b = _layer(figure, width)
    line = hills(b, 560, 110, 7)
    line = [(x, min(y, 292 + max(0, abs(x - 812) - 110)**1.3 * 0.62)) for x, y in line]
    line = [(x, min(y, 452 + max(0, abs(x - 1557) - 130)**1.3 * 0.3)) for x, y in line]
    ridge(b, line, "#629a8c", "#e8e0c3", 680)
    for x, size in ((640, 90), (980, 110), (1390, 80), (1740, 100), (330, 100)):
        y = min(line, key=lambda p: abs(p[0] - x))[1]
        pine(b, x, y + 12, size, "#4b8570")
    _finish(figure, b, _clouds(figure, ((700, 470, 210), (1040, 500, 190)), 26), 26)


def hillsides(figure, width):
    """In front of the alliance's gate."""
    b = _layer(figure, width)
    line = hills(b, 600, 90, 6)
    line = [(x, min(y, 500 + max(0, abs(x - 1175) - 130)**1.25 * 0.2)) for x, y in line]
    ridge(b, line, "#6fa588", "#d6dfba", 700, 0.8)
    for x, kind in ((980, blossom_tree), (1390, blossom_tree), (1440, pine), (560, pine), (1900, blossom_tree), (2060,
                                                                                                                 pine)):
        y = min(line, key=lambda p: abs(p[0] - x))[1]
        kind(b, x, y + 14, b.random.uniform(90, 130))
    _finish(figure, b)


def _way(b, start, bend, end, begin, to, stone="#e9dfc4"):
    """A path of flagstones from a door to the front of the picture; it widens from `begin` to `to`."""
    steps = 60
    places = []
    for i in range(steps + 1):
        t = i / steps
        places.append(((1 - t)**2 * start[0] + 2 * t * (1 - t) * bend[0] + t * t * end[0],
                       (1 - t)**2 * start[1] + 2 * t * (1 - t) * bend[1] + t * t * end[1], begin + (to - begin) * t))
    for x, y, w in places:
        b.oval(x, y + w * 0.05, w * 0.62, w * 0.17).fill("#c7b98c", 1)
    for i, (x, y, w) in enumerate(places):
        if i % 3:
            continue
        for side in (-0.36, 0.02, 0.38):
            px, py = x + (side + b.random.uniform(-0.05, 0.05)) * w, y + b.random.uniform(-0.03, 0.03) * w
            b.oval(px, py, w * 0.18, w * 0.062).fill(mix(stone, "#b9ae93", b.random.random() * 0.6), keep=True)
            b.stroke("#a3956f", 1, 0.6)


def banks(figure, width):
    """The ground under palace, workshop, arena and market, with a stream between them."""
    b = _layer(figure, width)
    water(b, 596, 750)
    ground(b, [(-20, 500), (160, 506), (330, 516), (560, 540), (800, 566), (960, 590), (1050, 640), (1080, 760)],
           "#97bd83", 150)
    ground(b, [(1390, 760), (1420, 690), (1520, 640), (1700, 622), (1900, 606), (2100, 596), (2400, 590)], "#97bd83",
           140)
    _way(b, (812, 606), (800, 690), (600, 770), 62, 150)
    _way(b, (304, 552), (360, 640), (690, 700), 48, 92)
    _way(b, (1669, 690), (1690, 730), (1760, 770), 70, 110)
    for x, y, kind, size in ((60, 560, pine, 190), (560, 560, blossom_tree, 170), (1000, 620, blossom_tree, 130),
                             (1500, 655, pine, 150), (1890, 625, blossom_tree, 180), (2290, 620, pine, 210)):
        kind(b, x, y, size)
    for x, y, size in ((450, 600, 44), (980, 668, 60), (1440, 712, 66), (1960, 650, 46)):
        rock(b, x, y, size)
    _finish(figure, b)


def stone_bridge(figure, width):
    b = _layer(figure, width)
    bridge(b, 1030, 1450, 668, 62)
    for x in (1120, 1240, 1350):
        b.oval(x, 726, 30, 8).fill("#7fae7a", 0.95).oval(x + 34, 732, 22, 6).fill("#8fbd86", 0.95)
    _finish(figure, b)


def near_bank(figure, width):
    b = _layer(figure, width)
    ground(b, [(-20, 716), (300, 704), (620, 716), (900, 738), (1010, 770)], "#7fa873", 60)
    ground(b, [(1720, 770), (1860, 728), (2200, 706), (2680, 700)], "#7fa873", 60)
    for x, y, size in ((140, 716, 70), (820, 742, 50), (2000, 726, 74), (2520, 716, 60)):
        rock(b, x, y, size)
    for x in (14, 2630):
        bamboo(b, x, 720, 260)
    _finish(figure, b)


def _leaves(b, x0, x1, colour, size):
    for _ in range(int((x1 - x0) / 9)):
        x = b.random.uniform(x0, x1)
        leaf(b, x, 760, size * b.random.uniform(0.6, 1.2), -90 + b.random.uniform(-42, 42), colour)


def undergrowth(figure, width):
    b = _layer(figure, width)
    _leaves(b, 0, 210, "#5f9160", 80)
    _leaves(b, 1130, 1330, "#5f9160", 46)
    _leaves(b, width - 330, width, "#5f9160", 84)
    _finish(figure, b)


def twigs(figure, width):
    """Blossom that hangs into the picture from above, swaying."""
    figure.bone("root")
    moving = {}
    for i, (x, y, length, turn) in enumerate(((-10, 20, 420, 24), (width + 10, 30, 460, 156))):
        b = Brush(length * 2 + 120, length * 2 + 120, figure.seed + i)
        branch(b, b.w / 2, b.h / 2, length, turn)
        figure.part(f"twig{i}", "root", (x - NODE[0], NODE[1] - y), b, (b.w / 2, b.h / 2))
        moving[f"twig{i}"] = moves.sway(1.6, 7, i * 0.3)
    figure.animate("action", 7, moving)


# The middle of the area where the client hears taps on a building, seen from its slot "jindu".
TAPS = {1: (0, 50), 14: (0, 100), 15: (-30, 90), 16: (0, 100), 17: (0, 70), 20: (0, -20), 22: (50, 90), 23: (-30, 60)}


def building(figure, kind, size=(330, 310), foot=-92):
    """A building with places for its name and its progress bar; `foot` is where it stands, seen from its node."""
    b = Brush(*size, figure.seed)
    HOUSES[kind](b)
    light = Brush(size[0], 90)
    light.glow(light.w / 2, 45, light.w / 2, "#ffd78c", 0.4, 0.24)
    figure.bone("root")
    figure.bone("house", "root", (0, foot))
    figure.picture("light", light, (light.w / 2, 45))
    figure.slot("light", "house", "light", additive=True)
    figure.picture("house", b, (b.w / 2, b.h - 12))
    figure.slot("house", "house", "house")
    taps = TAPS.get(kind, (0, size[1] / 2 - 48))
    figure.bone("jindu", "root", (-taps[0], foot - 12 + size[1] / 2 - taps[1]))  # taps lie over the middle of the house
    side = -1 if kind == 23 else 1  # the sealing tower's board would lie under the teams of a narrow screen
    figure.bone("name", "root", (side * size[0] * 0.42, 30))
    figure.slot("jindu", "jindu")
    figure.slot("name", "name")
    # Floating things rise and sink; what stands on the ground only glows.
    floats = {"house": moves.drift(0, 9, 5)} if kind == 14 else {}
    figure.animate("action", 5, floats, {"light": moves.pulse(5)})
