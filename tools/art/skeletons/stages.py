"""Full-screen shows: the settlement of a battle, the campaign's maps."""

from paint.architecture import bridge
from paint.brush import Brush
from paint.colour import lighter, mix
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
    for x, y, size in ((60, 700, 190), (420, 620, 150), (1330, 690, 210), (1180, 560, 110)):
        (pine if (x + number) % 3 else blossom_tree)(b, x, y, size)
    rock(b, 560, 720, 60)
    places = [(-480, -60), (-230, 70), (20, -90), (270, 50), (500, -70)][:stages]
    for (x0, y0), (x1, y1) in zip(places, places[1:]):
        b.ctx.set_dash([10, 12])
        b.curve((w / 2 + x0, h / 2 - y0 + 40), (w / 2 + (x0 + x1) / 2, h / 2 - (y0 + y1) / 2 + 70),
                (w / 2 + x1, h / 2 - y1 + 40)).stroke("#7a4a2a", 6, 0.8)
        b.ctx.set_dash([])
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
