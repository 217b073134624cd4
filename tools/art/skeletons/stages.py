"""Full-screen shows: the settlement of a battle, the campaign's maps."""

from paint.architecture import bridge
from paint.brush import Brush
from paint.colour import darker, lighter, mix
from paint.landscape import blossom_tree, cloud, hills, mist, pine, ridge, rock, sky, sun, water
from paint.ornament import curl
from skeletons.effects import HIDDEN, SHOWN, fly, middle, spark_of
from templates.goods import star, word

_RESULTS = {
    "win1": "胜利", "win2": "胜利", "win3": "大胜", "lose": "战败", "win_fengyao": "封妖成功", "lose_fengyao": "封妖失败",
    "win_caikuang": "得胜而归", "lose_caikuang": "铩羽而归"
}


MIDDLE = 110  # of all that is told; the leader stands at its left


def _rays(size, colour):
    b = Brush(size, size)
    for i in range(18):
        with b.at(size / 2, size / 2, 1, i * 20):
            b.poly((0, 0), (size / 2, -size * 0.045), (size / 2, size * 0.045)).fill(
                b.round(0, 0, size / 2, (*lighter(colour, 0.4)[:3], 0.6), (*lighter(colour, 0)[:3], 0)))
    return b


def _board():
    b = Brush(1000, 190)
    b.rect(0, 20, 1000,
           150).fill(b.across((0.1, 0.12, 0.16, 0), (0.1, 0.12, 0.16, 0.85), (0.1, 0.12, 0.16, 0.85), (0.1, 0.12, 0.16, 0)))
    for y in (20, 168):
        b.rect(0, y, 1000, 2).fill(b.across((0.9, 0.7, 0.3, 0), (1, 0.9, 0.6, 1), (0.9, 0.7, 0.3, 0)))
    return b


STARS = ("star1", "star2", "star3")


def star_pictures(figure):
    """Three stars in an arc over the result."""
    for name, lit in (("star", True), ("unlit", False)):
        b = Brush(84, 84)
        star(b, lit)
        figure.picture(name, b, middle(b))
    for i, name in enumerate(STARS):
        figure.bone(name, "root", (MIDDLE + 96 * (i - 1), 318 if i == 1 else 306))
        figure.slot(name, name, "unlit", color=HIDDEN)


def earned(count):
    """They light up one after the other."""
    bones, slots = {}, {}
    for i, name in enumerate(STARS):
        slots[name] = {"color": [[0, HIDDEN], [0.3, HIDDEN], [0.45, SHOWN]]}
        if i >= count:
            continue
        at = round(0.6 + 0.25 * i, 2)
        slots[name]["shows"] = [[0, "unlit"], [at, "star"]]
        bones[name] = {"scale": [[0, 1, 1, "step"], [at, 2, 2, "in"], [at + 0.18, 0.9, 0.9, "soft"], [at + 0.3, 1, 1]]}
    return bones, slots


def settlement(figure):
    """The result in large letters over rays; the leader, conditions and hints hang on slots."""
    figure.bone("root")
    rays, board = _rays(760, "#ffe08a"), _board()
    curl(board, 190, 76, 110, "goldlight", 0.6)
    curl(board, 810, 76, 110, "goldlight", 0.6, flip=True)
    sparkle = spark_of(36)
    for name, picture in (("rays", rays), ("board", board), ("spark", sparkle)):
        figure.picture(name, picture, middle(picture))
    for text in sorted(set(_RESULTS.values())):
        b, lost = Brush(130 * len(text) + 20, 160), "败" in text or "铩" in text
        word(b, text, "#b9c3cf" if lost else "#ffc84a", "#39424f" if lost else "#7c2f18", 120)
        figure.picture(text, b, middle(b))
    figure.bone("rays", "root", (MIDDLE, 215))
    figure.bone("board", "root", (MIDDLE, 215))
    figure.bone("word", "root", (MIDDLE, 215))
    figure.slot("rays", "rays", "rays", additive=True)
    figure.slot("board", "board", "board")
    figure.bone("npc", "root", (-430, -330))
    figure.slot("npc", "npc")
    figure.slot("word", "word", "胜利")
    for i in range(3):
        for name in (f"t{i + 1}", str(i + 1)):
            at = (MIDDLE - 100, 62 - 46 * i)
            figure.bone(name, "root", at)
            figure.slot(name, name, color=HIDDEN)
    showing = {
        f"{kind}{i}": {"color": [[0, HIDDEN], [0.7 + 0.12 * i, HIDDEN], [0.95 + 0.12 * i, SHOWN]]}
        for kind in ("t", "") for i in (1, 2, 3)
    }
    star_pictures(figure)
    bones = {
        "word": {"scale": [[0, 2.4, 2.4, "in"], [0.25, 1, 1, "out"], [0.33, 1.08, 1.08, "soft"], [0.45, 1, 1]]},
        "board": {"scale": [[0, 0.1, 1, "out"], [0.3, 1, 1]]}, "rays": {"turn": [[0, 0], [2, 40]]}
    }
    sparks = {}
    for i in range(10):
        bones[f"spark{i}"], sparks[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * 0.628, 330, 0.9, 0.25)
        figure.bones[-1]["at"] = [MIDDLE, 215]
    for action, text in _RESULTS.items():
        won = action.startswith("win")
        slots = {
            "word": {"shows": [[0, text]]}, "rays": {"color": [[0, HIDDEN], [0.3, SHOWN if won else HIDDEN]]},
            **showing, **(sparks if won else {})
        }
        if action[-1].isdigit():
            star_bones, star_slots = earned(int(action[-1]))
            bones, slots = {**bones, **star_bones}, {**slots, **star_slots}
        figure.animate(action, 2, bones, slots, [{"time": 0.2, "name": "sound", "text": "victory" if won else "die"}])


def settlement_backdrop(figure):
    """A band of shade along the lower edge, on which the leader stands; its one picture is also in the settlement's
    atlas."""
    figure.bone("root")
    board = _board()
    figure.picture("board", board, middle(board))
    figure.bone("floor", "root", (0, -352), scale=(1.6, 0.42))
    figure.slot("floor", "floor", "board")


def rewards(figure, most=8):
    """A heading and up to eight goods that pop up one after the other."""
    figure.bone("root")
    ground = Brush(940, 190)
    ground.rect(0, 0, 940, 190).fill(
        ground.across((0.1, 0.12, 0.16, 0), (0.1, 0.12, 0.16, 0.7), (0.1, 0.12, 0.16, 0.7), (0.1, 0.12, 0.16, 0)))
    figure.picture("ground", ground, middle(ground))
    figure.bone("shelf", "root", (MIDDLE, -175))
    figure.slot("ground", "shelf", "ground")
    figure.bone("huodejiangli", "shelf", (0, 70))
    figure.slot("huodejiangli", "huodejiangli")
    for i in range(most):
        figure.bone(f"djk{i + 1}", "shelf", (0, -16))
        figure.slot(f"djk{i + 1}", f"djk{i + 1}", color=HIDDEN)
    for count in range(1, most + 1):
        bones, slots = {}, {}
        for i in range(count):
            x, begin = round((i - (count - 1) / 2) * 112, 1), round(0.2 + 0.09 * i, 2)
            bones[f"djk{i + 1}"] = {
                "move": [[0, x, 0]], "scale": [[begin, 0.2, 0.2, "out"], [begin + 0.15, 1.15, 1.15, "soft"],
                                               [begin + 0.25, 1, 1]]
            }
            slots[f"djk{i + 1}"] = {"color": [[0, HIDDEN, "step"], [begin, SHOWN]]}
        figure.animate(f"daoju{count}", round(0.6 + 0.09 * count, 2), bones, slots,
                       [{"time": 0.2, "name": "sound", "text": "reward"}])


_VOLUMES = [("#6d9fb0", "#a5c6c4", "#6a9f92"), ("#5c93ac", "#93bfc2", "#5f9b95"), ("#b0705a", "#d0a585", "#a96a4a"),
            ("#2a335c", "#50688f", "#2f4564"), ("#7a9cc0", "#b7cde0", "#7f9cb8"), ("#163a5c", "#3f8fa3", "#2b6780"),
            ("#86a9b8", "#b0c4bf", "#7fa08f"), ("#8a7ab0", "#c0b3d4", "#7d74a3")]


def _crag(b, x, y, width, stone, grass):
    """A rock that rises out of the clouds; what stands on it has its foot a little before the middle of its grass."""
    half, deep, r = width / 2, width * 0.62, b.random.uniform
    left = [(-1, 0), (-0.9, 0.16), (-r(0.84, 0.9), 0.28), (-r(0.6, 0.7), 0.5), (-r(0.6, 0.66), 0.62), (-0.42, 1)]
    right = [(0.36, 1), (r(0.5, 0.6), 0.66), (r(0.64, 0.74), 0.54), (r(0.78, 0.86), 0.3), (0.93, 0.18), (1, 0)]
    rim = [(x + px * half, y + py * deep) for px, py in left + right]
    b.poly(*rim).fill(b.across(lighter(stone, 0.3), stone, darker(stone, 0.3), x0=x - half, x1=x + half), keep=True)
    b.stroke(darker(stone, 0.55), 2.2, 0.7)
    for px, slope in ((-0.62, 0.16), (-0.3, 0.08), (0.06, -0.05), (0.34, -0.08), (0.62, -0.2)):
        start = r(0.14, 0.24)
        b.curve((x + px * half, y + start * deep), (x + (px + slope * 0.6) * half, y + (start + 0.25) * deep),
                (x + (px + slope) * half, y + r(0.6, 0.85) * deep)).stroke(darker(stone, 0.55), r(1.6, 3), 0.4)
    for i in range(13):  # the turf hangs over its edge
        px = (i - 6) / 6.4
        b.oval(x + px * half, y + width * 0.1 * (1 - px * px)**0.5, width * r(0.045, 0.06), width * r(0.03, 0.055))
        b.fill(darker(grass, 0.12))
    b.oval(x, y, half, width * 0.1).fill(b.down(lighter(grass, 0.4), grass, y - width * 0.1, y + width * 0.1), keep=True)
    b.stroke("#eef0c4", 1.6, 0.6)
    for shift, size in ((-0.34, 0.46), (0.38, 0.42), (0.02, 0.6)):
        cloud(b, x + shift * width, y + deep * (0.93 + 0.1 * (size > 0.5)), size * width)


def volume(figure, number, stages=5):
    """A volume of the campaign as an old map; its stages stand on the slots G-1, G-2 …"""
    top, far, near = _VOLUMES[(number - 1) % len(_VOLUMES)]
    figure.bone("root")
    figure.bone("map", "root")
    w, h = 1480, 750
    b = Brush(w, h, figure.seed)
    sky(b, top, mix(top, "#f6efd6", 0.6), "#f8ecd0")
    sun(b, 1120, 120, 34)
    ridge(b, hills(b, 330, 190, 6), far, "#f3e8cd", 420, 0.7)
    mist(b, 340, 40, 0.6)
    ridge(b, hills(b, 450, 130, 5), mix(far, near, 0.6), mix(near, "#efe3c4", 0.5), 560)
    water(b, 560, h, mix("#86bdbb", near, 0.3))
    ridge(b, hills(b, 690, 150, 4), near, mix(near, "#e6dcb8", 0.4), 800)
    bridge(b, 880, 1130, 640, 40)
    for x, y, size in ((60, 700, 190), (440, 714, 150), (1330, 690, 210)):
        (pine if (x + number) % 3 else blossom_tree)(b, x, y, size)
    rock(b, 560, 720, 60)
    places = [(-480, -60), (-230, 70), (20, -90), (270, 50), (500, -70)][:stages]
    feet = [(w / 2 + x, h / 2 - y + 34) for x, y in places]
    b.ctx.set_dash([0, 19])  # stepping stones
    b.curve(*feet).stroke(darker(near, 0.5), 11, 0.7, keep=True).stroke("#fbf1d6", 7.5)
    b.ctx.set_dash([])
    for x, y in feet:
        _crag(b, x, y, 210, "#8d9a95", mix(near, "#a9c98a", 0.6))
    figure.picture("map", b, (w / 2, h / 2))
    figure.slot("map", "map", "map")
    veil = Brush(1100, 420, figure.seed)
    for i in range(6):
        cloud(veil, 210 + 136 * i, 220 + 40 * (i % 2), 300)
    figure.picture("veil", veil, middle(veil))
    for i, x in enumerate((-420, 420)):
        figure.bone(f"veil{i}", "root", (x, -40), scale=(1.4, 1.6))
    for i, (x, y) in enumerate(places):
        figure.bone(f"G-{i + 1}", "map", (x, y))
        figure.slot(f"G-{i + 1}", f"G-{i + 1}")
    for i in range(2):
        figure.slot(f"veil{i}", f"veil{i}", "veil", color=HIDDEN)
    part = {f"veil{i}": {"move": [[0, 0, 0, "in"], [0.9, -900 + 1800 * i, 0]]} for i in range(2)}
    lifted = {f"veil{i}": {"color": [[0, SHOWN], [0.6, SHOWN], [0.9, HIDDEN]]} for i in range(2)}
    figure.animate("action1", 0.9, part, lifted)
    figure.animate("action2", 0.5, {}, {"map": {"color": [[0, HIDDEN], [0.4, SHOWN]]}})
    closing = {f"veil{i}": {"move": [[0, -900 + 1800 * i, 0, "out"], [0.7, 0, 0]]} for i in range(2)}
    figure.animate("action3", 0.7, closing, {f"veil{i}": {"color": [[0, HIDDEN], [0.2, SHOWN]]} for i in range(2)})
