"""What answers a character's growth: stars, awakened skills, and the forge."""

import math

from paint.brush import Brush
from paint.motifs import draw_motif
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, fly, glow_of, middle, ring_of, spark_of
from templates.goods import star as star_of
from templates.goods import word


def around(count, radius, start=90):
    """Places on a circle, clockwise from the top."""
    for i in range(count):
        angle = math.radians(start - 360 / count * i)
        yield round(radius * math.cos(angle), 1), round(radius * math.sin(angle), 1)


def altar(figure, stars=6, materials=6):
    """The circle in which stars rise: places for materials about its middle, and the stars above it."""
    figure.bone("root")
    figure.picture("glow", glow_of(620, "#bfe6ff", 0.5), (310, 310))
    disc = Brush(470, 470)
    disc.oval(235, 235, 232).fill("#14223a", 0.66)
    for radius, width in ((228, 5), (206, 2), (120, 3)):
        disc.oval(235, 235, radius).stroke("golddeep", width * 2, 0.5, keep=True).stroke("goldlight", width)
    for x, y in around(24, 217):
        disc.oval(235 + x, 235 - y, 5).fill("goldlight")
    for x, y in around(6, 163, 60):
        draw_motif(disc, "rune", 235 + x, 235 - y, 34, "goldlight", "golddeep", 3, 0.7)
    figure.picture("disc", disc, (235, 235))
    for name in ("glow", "disc"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=name == "glow")
    figure.slot("yulan", "root")
    for i, (x, y) in enumerate(around(materials, 165), 1):
        figure.bone(f"daoju{i}", "root", (x, y))
        figure.slot(f"daoju{i}", f"daoju{i}")
    for i in range(1, stars + 1):
        figure.bone(f"xingji{i}", "root", (74 * (i - (stars + 1) / 2), 318 - 5 * abs(i - (stars + 1) / 2)**2))
        figure.slot(f"xingji{i}", f"xingji{i}")
    figure.animate("show", 0.5, {"disc": {**moves.pop(0.5, 1.05), "turn": [[0, -60, "out"], [0.5, 0]]}})
    figure.animate("loop", 24, {"disc": {"turn": [[0, 0], [24, 360]]}}, {"glow": moves.pulse(24, "ffffff90")})


def gathering(figure, actions=6, colour="#cfeaff"):
    """Light runs in from as many places as hold something, and bursts in the middle."""
    figure.bone("root")
    figure.picture("spark", glow_of(70, colour, 1), (35, 35))
    figure.picture("flash", glow_of(420, "#fff6d8", 1), (210, 210))
    figure.bone("flash", "root")
    figure.slot("flash", "flash", "flash", additive=True, color=HIDDEN)
    places = list(around(6, 165))
    for i in range(1, actions + 1):
        figure.bone(f"spark{i}", "root")
        figure.slot(f"spark{i}", f"spark{i}", "spark", additive=True, color=HIDDEN)
    for count in range(1, actions + 1):
        bones = {"flash": {"scale": [[0, 0.1, 0.1], [0.7, 0.2, 0.2, "out"], [1.1, 1.2, 1.2]]}}
        slots = {"flash": {"color": [[0, HIDDEN], [0.65, HIDDEN], [0.75, SHOWN], [1.1, HIDDEN]]}}
        for i, (x, y) in enumerate(places[:count], 1):
            bones[f"spark{i}"] = {"move": [[0, x, y, "in"], [0.7, 0, 0]]}
            slots[f"spark{i}"] = {"color": [[0, SHOWN], [0.65, SHOWN], [0.75, HIDDEN]]}
        figure.animate(f"action{count}", 1.1, bones, slots)


def star_ring(figure, count=4):
    """Small stars about the fifth skill: each lights up when its skill is complete."""
    figure.bone("root")
    figure.picture("glow", glow_of(150, "#ffe9a8", 0.7), (75, 75))
    figure.picture("flash", spark_of(80), (40, 40))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True, color="ffffff60")
    for i, (x, y) in enumerate(around(count, 62, 135), 1):
        figure.bone(f"flash{i}", "root", (x, y))
        figure.slot(f"flash{i}", f"flash{i}", "flash", additive=True, color=HIDDEN)
    for i in range(1, count + 1):
        figure.animate(f"action{i}", 0.9, {f"flash{i}": {"scale": [[0, 0.2, 0.2, "out"], [0.3, 1.4, 1.4], [0.9, 0.6, 0.6]], "turn": [[0, 0], [0.9, 180]]}},
                       {f"flash{i}": {"color": [[0, SHOWN], [0.5, SHOWN], [0.9, HIDDEN]]}})


def awakening(figure):
    """At a skill: "tixing" calls for a touch, "putong" and "juexing" raise it; their event is the moment."""
    figure.bone("root")
    figure.picture("ring", ring_of(130, "goldlight", 6), (65, 65))
    figure.picture("glow", glow_of(190, "#ffe6a3", 1), (95, 95))
    figure.picture("spark", spark_of(30), (15, 15))
    for name in ("glow", "ring"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=True, color=HIDDEN)
    figure.animate("tixing", 1.2, {"ring": {"scale": [[0, 0.8, 0.8, "out"], [1.2, 1.5, 1.5]]}},
                   {"ring": {"color": [[0, SHOWN], [1.2, HIDDEN]]}, "glow": moves.pulse(1.2)})
    sparks = [(f"spark{i}", i * math.pi / 4) for i in range(8)]
    flown = {name: fly(figure, name, "spark", angle, 90, 0.6, 0.25) for name, angle in sparks}
    for action, far in (("putong", 1.3), ("juexing", 2.2)):
        bones = {name: tracks[0] for name, tracks in flown.items()}
        slots = {name: tracks[1] for name, tracks in flown.items()}
        bones["ring"] = {"scale": [[0, 1.8, 1.8, "in"], [0.3, 0.7, 0.7, "out"], [0.9, far, far]]}
        bones["glow"] = {"scale": [[0, 0.3, 0.3], [0.3, 0.6, 0.6, "out"], [0.9, far, far]]}
        slots["ring"] = {"color": [[0, HIDDEN], [0.2, SHOWN], [0.9, HIDDEN]]}
        slots["glow"] = {"color": [[0, HIDDEN], [0.3, SHOWN], [0.9, HIDDEN]]}
        figure.animate(action, 0.9, bones, slots, [{"time": 0.35, "name": "shown"}, {"time": 0, "name": "sound", "text": "shengji"}])


def proclaimed(figure, titles, slots, y=150):
    """A word over rays, one a title; what it speaks of hangs in the slots below it."""
    figure.bone("root")
    rays = Brush(760, 760)
    for i in range(20):
        with rays.at(380, 380, 1, i * 18):
            rays.poly((0, 0), (380, -30), (380, 30)).fill(rays.round(0, 0, 380, (1, 0.93, 0.66, 0.7), (1, 0.93, 0.66, 0)))
    figure.picture("rays", rays, (380, 380))
    figure.bone("rays", "root")
    figure.slot("rays", "rays", "rays", additive=True)
    figure.bone("word", "root", (0, y))
    for i, title in enumerate(dict.fromkeys(titles.values())):
        b = Brush(92 * len(title), 110)
        word(b, title)
        figure.picture(f"word{i}", b, middle(b))
    names = list(dict.fromkeys(titles.values()))
    figure.slot("word", "word", "word0")
    for name, place in slots.items():
        figure.bone(name, "root", place)
        figure.slot(name, name)
    for action, title in titles.items():
        figure.animate(action, 8, {"rays": moves.spin(8, 1), "word": {"scale": [[0, 0.2, 0.2, "out"], [0.3, 1.15, 1.15, "soft"], [0.45, 1, 1]]}},
                       {"word": {"shows": [[0, f"word{names.index(title)}"]]}})


def earned_star(figure, count=6):
    """A star that falls into its place in the row, each by an action of its own."""
    figure.bone("root")
    picture = Brush(84, 84)
    star_of(picture)
    figure.picture("star", picture, (42, 42))
    empty = Brush(84, 84)
    star_of(empty, on=False)
    figure.picture("empty", empty, (42, 42))
    figure.picture("glow", glow_of(130, "#ffe9a8", 1), (65, 65))
    for i in range(1, count + 1):
        figure.bone(f"place{i}", "root", (86 * (i - (count + 1) / 2), 0))
        figure.slot(f"empty{i}", f"place{i}", "empty")
        for name in ("glow", "star"):
            figure.bone(f"{name}{i}", f"place{i}")
            figure.slot(f"{name}{i}", f"{name}{i}", name, additive=name == "glow", color=HIDDEN)
    for i in range(1, count + 1):
        figure.animate(f"action{i}", 0.6, {
            f"star{i}": {"scale": [[0, 3, 3, "in"], [0.25, 0.9, 0.9, "out"], [0.4, 1, 1]], "turn": [[0, 90, "out"], [0.25, 0]]},
            f"glow{i}": {"scale": [[0, 0.4, 0.4], [0.25, 0.6, 0.6, "out"], [0.6, 1.6, 1.6]]}
        }, {
            f"star{i}": {"color": [[0, HIDDEN], [0.1, SHOWN]]},
            f"glow{i}": {"color": [[0, HIDDEN], [0.25, SHOWN], [0.6, HIDDEN]]}
        })


def forge(figure):
    """Materials ride into the fire (action1), the work flares up (action2) and shines on (action3)."""
    figure.bone("root")
    figure.picture("fire", glow_of(420, "#ffb46a", 0.9), (210, 210))
    figure.picture("ring", ring_of(320, "goldlight", 6), (160, 160))
    figure.picture("flash", glow_of(620, "#fff1c9", 1), (310, 310))
    figure.picture("spark", spark_of(34, "#ffd9a0"), (17, 17))
    for name in ("fire", "ring", "flash"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=True, color=HIDDEN)
    bones, slots = {}, {}
    for i, (x, y) in enumerate(around(5, 190), 1):
        figure.bone(f"icon{i}", "root", (x, y))
        figure.slot(f"icon{i}", f"icon{i}")
        bones[f"icon{i}"] = {"move": [[0, 0, 0, "soft"], [0.5, x * 0.2, y * 0.2, "in"], [1.7, -x, -y]], "scale": [[0, 0.2, 0.2, "out"], [0.4, 1, 1], [1.4, 0.8, 0.8, "in"], [1.8, 0, 0]]}
        slots[f"icon{i}"] = {"color": [[0, SHOWN], [1.6, SHOWN], [1.8, HIDDEN]]}
    bones["ring"] = {"turn": [[0, 0], [2, 540]], "scale": [[0, 1.4, 1.4, "in"], [2, 0.5, 0.5]]}
    bones["fire"] = {"scale": [[0, 0.3, 0.3], [1.6, 1, 1, "in"], [2, 1.3, 1.3]]}
    slots["ring"] = {"color": [[0, HIDDEN], [0.3, SHOWN], [2, SHOWN]]}
    slots["fire"] = {"color": [[0, HIDDEN], [1, SHOWN], [2, SHOWN]]}
    figure.animate("action1", 2, bones, slots, [{"time": 0, "name": "sound", "text": "shengji"}])
    bones = {"flash": {"scale": [[0, 0.3, 0.3, "out"], [0.7, 1.5, 1.5]]}, "ring": {"scale": [[0, 0.5, 0.5, "out"], [0.7, 1.6, 1.6]]}}
    slots = {"flash": {"color": [[0, SHOWN], [0.25, SHOWN], [0.7, HIDDEN]]}, "ring": {"color": [[0, SHOWN], [0.7, HIDDEN]]}}
    for i in range(12):
        bones[f"spark{i}"], slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * math.pi / 6, 240, 0.6)
    figure.animate("action2", 0.7, bones, slots)
    figure.animate("action3", 6, {"ring": moves.spin(6), "fire": moves.breathe(0.06, 6)},
                   {"ring": {"color": [[0, "ffffffb0"]]}, "fire": {"color": [[0, "ffffff20"]]}})


RACES = ("tianzu", "yaozu", "lingzu", "renzu")


def race_choice(figure):
    """Four races about a new piece of equipment; the chosen one comes to the front and the others step back."""
    figure.bone("root")
    places = {"tianzu": (0, 190), "yaozu": (250, 0), "lingzu": (0, -190), "renzu": (-250, 0)}
    rings = Brush(440, 440)
    for radius, width in ((212, 4), (190, 2), (96, 3)):
        rings.oval(220, 220, radius).stroke("golddeep", width * 2, 0.5, keep=True).stroke("goldlight", width)
    figure.picture("rings", rings, (220, 220))
    figure.picture("glow", glow_of(300, "#ffe9b0", 0.9), (150, 150))
    for name in ("glow", "rings"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=name == "glow")
    figure.bone("ui_zhuangbei", "root")
    figure.slot("ui_zhuangbei", "ui_zhuangbei")
    for race, place in places.items():
        figure.bone(f"ui_{race}", "root", place)
        figure.slot(f"ui_{race}", f"ui_{race}")
    arriving = {f"ui_{race}": {"move": [[0, -x, -y, "out"], [0.5, 0, 0]], **moves.pop(0.5)} for race, (x, y) in places.items()}
    figure.animate("tanchu", 0.6, {**arriving, "rings": moves.pop(0.5), "ui_zhuangbei": moves.pop(0.4)})
    figure.animate("daiji", 8, {"rings": moves.spin(8), **{f"ui_{race}": moves.drift(0, 8, 8, i / 8) for i, race in enumerate(places)}})
    for chosen in RACES:
        x, y = places[chosen]
        gone = {f"ui_{race}": {"color": [[0, SHOWN], [0.3, HIDDEN]]} for race in RACES if race != chosen}
        hidden = {f"ui_{race}": {"color": [[0, HIDDEN]]} for race in RACES if race != chosen}
        figure.animate(f"{chosen}_1", 0.6, {f"ui_{chosen}": {"move": [[0, 0, 0, "out"], [0.5, -x, 190 - y]], "scale": [[0, 1, 1, "out"], [0.5, 1.15, 1.15]]}, "rings": moves.breathe(0.1, 0.6)}, gone)
        figure.animate(f"{chosen}_2", 8, {f"ui_{chosen}": {"move": [[0, -x, 190 - y]], "scale": [[0, 1.15, 1.15]]}, "rings": moves.spin(8)}, hidden)


def furnace(figure):
    """The forge of the equipment building: the fire wakes, and burns on."""
    figure.bone("root")
    figure.picture("glow", glow_of(760, "#ff9a52", 0.55), (380, 380))
    figure.picture("ember", spark_of(22, "#ffd08a"), (11, 11))
    figure.bone("glow", "root", (0, -160))
    figure.slot("glow", "glow", "glow", additive=True)
    cauldron = Brush(420, 330)
    cauldron.path("M40 90 C30 250 120 300 210 300 C300 300 390 250 380 90 Z").fill(cauldron.down("#7c5a3c", "#3f2a1c"), keep=True).stroke("#2a1a10", 6)
    cauldron.rect(20, 66, 380, 38, 16).fill(cauldron.down("#b98d55", "#76502e", 66, 104), keep=True).stroke("#2a1a10", 5)
    for x in (70, 330):
        cauldron.rect(x, 270, 24, 56, 8).fill("#4c3220", keep=True).stroke("#2a1a10", 4)
    draw_motif(cauldron, "flame", 210, 190, 110, "cinnabar", "#2a1a10", 4)
    figure.part("cauldron", "root", (0, -190), cauldron, (210, 165))
    bones, slots = {}, {}
    for i in range(9):
        name = f"ember{i}"
        figure.bone(name, "root", (-150 + 37 * i, -100))
        figure.slot(name, name, "ember", additive=True, color=HIDDEN)
        delay = round(0.35 * (i * 4 % 9), 2)
        bones[name] = {"move": [[delay, 0, 0, "out"], [delay + 2.6, 30 - 12 * (i % 5), 340]]}
        slots[name] = {"color": [[delay, HIDDEN], [delay + 0.3, SHOWN], [delay + 2.6, HIDDEN]]}
    figure.animate("action1", 0.8, {"cauldron": moves.pop(0.6, 1.05), "glow": moves.pop(0.8)})
    figure.animate("action2", 6, {**bones, "glow": moves.breathe(0.08, 6)}, slots)
