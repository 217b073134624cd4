"""Short light effects of the interface: taps, spinners, rings, locks, bursts."""

import math

from paint.brush import Brush, metal
from paint.motifs import draw_motif
from paint.ornament import curl
from templates.controls import round_button, tab
from templates.goods import word
from skeletons import moves

HIDDEN, SHOWN = "ffffff00", "ffffffff"


def glow_of(size, colour="#ffe6a3", alpha=0.9, flat=1.0):
    b = Brush(size, size * flat)
    b.glow(size / 2, size * flat / 2, size / 2, colour, alpha, flat)
    return b


def ring_of(size, colour="goldlight", width=5, gap=0.0):
    b = Brush(size, size)
    b.ctx.arc(size / 2, size / 2, size / 2 - width, gap, 2 * math.pi - gap)
    b.stroke(colour, width * 1.8, 0.25, keep=True).stroke(colour, width)
    return b


def spark_of(size, colour="#fff1bd"):
    b = Brush(size, size)
    h = size / 2
    b.poly((h, 0), (h * 1.12, h * 0.88), (size, h), (h * 1.12, h * 1.12), (h, size), (h * 0.88, h * 1.12), (0, h),
           (h * 0.88, h * 0.88)).fill(colour)
    return b


def middle(b):
    return b.w / 2, b.h / 2


def fly(figure, name, image, angle, far, seconds, delay=0.0, size=1.0):
    """A spark that flies out and goes; gives its timelines."""
    figure.bone(name, "root")
    figure.slot(name, name, image, additive=True, color=HIDDEN)
    x, y = round(far * math.cos(angle), 1), round(far * math.sin(angle), 1)
    bones = {
        "move": [[delay, 0, 0, "out"], [delay + seconds, x, y]], "scale": [[delay, 0.3 * size, 0.3 * size, "out"],
                                                                           [delay + seconds * 0.4, size, size],
                                                                           [delay + seconds, 0.2, 0.2]]
    }
    color = [[delay, SHOWN], [delay + seconds * 0.5, SHOWN], [delay + seconds, HIDDEN]]
    return bones, {"color": [[0, HIDDEN, "step"]] * (delay > 0) + color}


def tap(figure, action="action1"):
    """A ring and petals where the finger touched."""
    figure.bone("root")
    figure.picture("ring", ring_of(90), (45, 45))
    figure.picture("spark", spark_of(22), (11, 11))
    figure.bone("ring", "root")
    figure.slot("ring", "ring", "ring", additive=True)
    bones = {"ring": {"scale": [[0, 0.2, 0.2, "out"], [0.4, 1, 1]]}}
    slots = {"ring": {"color": [[0, SHOWN], [0.15, SHOWN], [0.4, HIDDEN]]}}
    for i in range(6):
        bones[f"spark{i}"], slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * math.pi / 3 + 0.4, 46, 0.42)
    figure.animate(action, 0.45, bones, slots)


def spinner(figure, action="action"):
    """Two golden arcs that turn about a lotus."""
    figure.bone("root")
    figure.picture("glow", glow_of(150, "#cdeee2", 0.5), (75, 75))
    figure.picture("arc", ring_of(110, "gold", 5, 0.5), (55, 55))
    figure.picture("inner", ring_of(84, "#a9d8c6", 3, 0.9), (42, 42))
    lotus = Brush(60, 60)
    draw_motif(lotus, "lotus", 30, 30, 46, "rose", "#6b3b40", 4)
    figure.picture("lotus", lotus, (30, 30))
    for name in ("glow", "arc", "inner", "lotus"):
        figure.bone(name, "root")
        figure.slot(name, name, name)
    figure.animate(action, 1.6,
                   {"arc": moves.spin(1.6), "inner": moves.spin(1.6, -1), "lotus": moves.breathe(0.08, 1.6)})


def ring_mark(figure, action="action1", colour="goldlight", size=150):
    """A ring that breathes around what is chosen, while another one keeps closing in on it."""
    figure.bone("root")
    ring = ring_of(size, "#7a4a12", 10)  # its dark edge stands out on bright grounds
    figure.picture("ring", ring.paste(ring_of(size, colour, 6.5), 1, 1, size - 2, size - 2), middle(ring))
    figure.picture("call", ring_of(size, colour, 5), (size / 2, size / 2))
    figure.picture("glow", glow_of(size * 1.25, colour, 0.5), (size * 0.625, size * 0.625))
    figure.picture("spark", spark_of(30), (15, 15))
    for name in ("glow", "call", "ring"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=name == "glow")
    figure.bone("orbit", "root")
    for i in range(2):
        figure.bone(f"spark{i}", "orbit", ((size / 2 - 6) * (1 - 2 * i), 0))
        figure.slot(f"spark{i}", f"spark{i}", "spark", additive=True)
    figure.animate(
        action, 1.6, {
            "orbit": moves.spin(1.6),
            "ring": moves.breathe(0.03, 1.6),
            "call": {"scale": [[0, 1.7, 1.7, "out"], [0.8, 1, 1], [1.6, 1, 1]]}
        }, {
            "glow": moves.pulse(1.6),
            "call": {"color": [[0, HIDDEN], [0.4, SHOWN], [0.8, SHOWN], [0.81, HIDDEN], [1.6, HIDDEN]]}
        })


def emblem(figure, motif, colour, slot):
    """A large medal that is touched to enter; its name hangs below."""
    figure.bone("root")
    figure.picture("glow", glow_of(300, colour, 0.6), (150, 150))
    disc = Brush(210, 210)
    round_button(disc, motif, colour)
    figure.picture("disc", disc, (105, 105))
    figure.picture("ring", ring_of(250), (125, 125))
    for name in ("glow", "ring", "disc"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=name == "glow")
    figure.bone("label", "root", (0, -130))
    figure.slot(slot, "label")
    figure.animate("action1", 4, {"disc": moves.drift(0, 6, 4)}, {"glow": moves.pulse(4)})
    figure.animate("action2", 1.6, {"disc": moves.drift(0, 6, 1.6), "ring": moves.breathe(0.08, 1.6)}, {"glow": moves.pulse(1.6)})


def claim(figure, colour="#ffe6a3"):
    """Something waits to be taken; then it bursts into light, with one colour or the other."""
    figure.bone("root")
    figure.picture("glow", glow_of(260, colour, 0.9), (130, 130))
    figure.picture("ring", ring_of(190, colour, 6), (95, 95))
    for name in ("glow", "ring"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=True)
    figure.animate("action1", 1.6, {"ring": moves.breathe(0.1, 1.6)}, {"glow": moves.pulse(1.6)})
    for action, tone in (("action2", "cfe9ff"), ("action3", "ffd0b0")):
        figure.animate(action, 1, {
            "ring": {"scale": [[0, 1, 1, "out"], [1, 3, 3]]},
            "glow": {"scale": [[0, 1, 1, "out"], [0.4, 2.2, 2.2], [1, 2.6, 2.6]]}
        }, {name: {"color": [[0, tone + "ff"], [0.3, tone + "ff"], [1, tone + "00"]]} for name in ("ring", "glow")})


def menu_row(figure, action="action"):
    """The ground of a row of the side menu; a tap lets light run over it."""

    figure.bone("root")
    row, light = Brush(170, 62), glow_of(90, "#fff3c8", 0.9, 0.66)
    tab(row, side=True)
    figure.picture("row", row, (85, 31))
    figure.picture("light", light, middle(light))
    figure.slot("row", "root", "row")
    figure.bone("light", "root", (-60, 0))
    figure.slot("light", "light", "light", additive=True, color=HIDDEN)
    figure.animate(action, 0.4, {"light": {"move": [[0, 0, 0, "soft"], [0.4, 120, 0]]}},
                   {"light": {"color": [[0, HIDDEN], [0.15, SHOWN], [0.4, HIDDEN]]}})


def warning(figure, actions):
    """A lamp that calls: each action shows its own sign."""

    figure.bone("root")
    figure.picture("glow", glow_of(150, "#ff7a5c", 0.8), (75, 75))
    figure.bone("glow", "root")
    figure.bone("lamp", "root")
    figure.slot("glow", "glow", "glow", additive=True)
    for i, (action, motif) in enumerate(actions.items()):
        lamp = Brush(80, 80)
        round_button(lamp, motif, "cinnabar", size=0.56)
        figure.picture(action, lamp, (40, 40))
    figure.slot("lamp", "lamp", next(iter(actions)))
    for action in actions:
        shake = {"turn": [[0, 0], [0.1, -9], [0.2, 9], [0.3, -7], [0.4, 5], [0.5, 0], [1.2, 0]]}
        figure.animate(action, 1.2, {"lamp": shake, "glow": moves.breathe(0.1, 1.2)},
                       {"lamp": {"shows": [[0, action]]}, "glow": moves.pulse(1.2)})


def card_flash(figure, action="action1"):
    """Light that a turning card throws off."""
    figure.bone("root")
    figure.picture("glow", glow_of(220, "#fff0b8", 0.9), (110, 110))
    figure.picture("spark", spark_of(30), (15, 15))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True, color=HIDDEN)
    bones = {"glow": {"scale": [[0, 0.3, 0.3, "out"], [0.45, 1.1, 1.1]]}}
    slots = {"glow": {"color": [[0, HIDDEN], [0.15, SHOWN], [0.5, HIDDEN]]}}
    for i in range(8):
        bones[f"spark{i}"], slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * math.pi / 4, 100, 0.5, 0.05)
    figure.animate(action, 0.6, bones, slots)


def lock(figure, closed="action1", ready="action2"):
    """A padlock that hangs still, or shivers in light when it may be opened."""
    figure.bone("root")
    padlock, chain = Brush(110, 110), Brush(170, 50)
    draw_motif(padlock, "lock", 55, 55, 62, "#7c8ea0", "ink", 4)
    for i in range(7):
        chain.oval(16 + 23 * i, 25, 13, 8).stroke("ink", 8, keep=True).stroke("#b6bfc4", 4.4)
    figure.picture("chain", chain, middle(chain))
    figure.picture("glow", glow_of(190, "#ffe9a8", 0.9), (95, 95))
    figure.picture("lock", padlock, (55, 55))
    for name in ("chain", "glow", "lock"):
        figure.bone(name, "root")
        figure.slot(name, name, name, additive=name == "glow", color=HIDDEN if name == "glow" else None)
    figure.animate(closed, 3, {"lock": moves.sway(2, 3)})
    figure.animate(ready, 1.6,
                   {"lock": {"turn": [[0, 0], [0.1, -10], [0.2, 10], [0.3, -8], [0.4, 6], [0.5, 0], [1.6, 0]]}},
                   {"glow": moves.pulse(1.6)})


def burst(figure, action="action", text=None, colour="#ffe6a3"):
    """Something is finished: a column of light, sparks and, where one is given, a word."""

    figure.bone("root")
    beam = Brush(150, 330)
    beam.rect(30, 0, 90,
              330).fill(beam.across((1, 0.95, 0.7, 0), (1, 0.95, 0.7, 0.85), (1, 0.95, 0.7, 0), x0=30, x1=120))
    beam.rect(0, 0, 150, 330)
    fade = Brush(150, 330)
    fade.ctx.set_source_surface(beam.surface)
    fade.ctx.mask(fade.down((0, 0, 0, 0), (0, 0, 0, 1)))
    figure.picture("beam", fade, (75, 330))
    figure.picture("ring", ring_of(230, colour, 7), (115, 115))
    figure.picture("spark", spark_of(30), (15, 15))
    figure.bone("beam", "root", (0, -40))
    figure.bone("ring", "root", (0, -30), scale=(1, 0.34))
    figure.slot("beam", "beam", "beam", additive=True, color=HIDDEN)
    figure.slot("ring", "ring", "ring", additive=True, color=HIDDEN)
    bones = {
        "beam": {"scale": [[0, 0.2, 0.1, "out"], [0.3, 1, 1], [1.1, 0.3, 1.2]]},
        "ring": {"scale": [[0, 0.2, 0.2, "out"], [0.9, 1.3, 1.3]]}
    }
    slots = {
        "beam": {"color": [[0, SHOWN], [0.6, SHOWN], [1.1, HIDDEN]]},
        "ring": {"color": [[0, SHOWN], [0.4, SHOWN], [0.9, HIDDEN]]}
    }
    for i in range(9):
        bones[f"spark{i}"], slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", 0.35 + i * 0.3, 150 + 20 * (i % 3),
                                                     0.9, 0.1 + 0.04 * i)
    if text:
        b = Brush(70 * len(text), 90)
        word(b, text)
        figure.part("word", "root", (0, 60), b, middle(b), color=HIDDEN)
        bones["word"] = {
            "scale": [[0.1, 0.3, 0.3, "out"], [0.35, 1.15, 1.15, "soft"], [0.5, 1, 1]], "move": [[0.9, 0, 0, "soft"],
                                                                                                 [1.4, 0, 34]]
        }
        slots["word"] = {"color": [[0, HIDDEN], [0.1, HIDDEN], [0.2, SHOWN], [1.1, SHOWN], [1.4, HIDDEN]]}
    figure.animate(action, 1.4, bones, slots, [{"time": 0, "name": "sound", "text": "shengji"}])


def gain(figure, slot, action="action"):
    """An amount rises from a spark of light; the game writes it into the slot."""
    figure.bone("root")
    figure.picture("glow", glow_of(90, "#bdf0c9", 0.9), (45, 45))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True, color=HIDDEN)
    figure.bone("amount", "root")
    figure.slot(slot, "amount", color=HIDDEN)
    figure.animate(
        action, 1.1, {
            "glow": {"scale": [[0, 0.3, 0.3, "out"], [0.35, 1.2, 1.2]]},
            "amount": {"move": [[0, 0, 4, "out"], [0.5, 0, 38], [1.1, 0, 52]], "scale": [[0, 0.6, 0.6, "out"], [0.2, 1.2, 1.2], [0.35, 1, 1]]}
        }, {
            "glow": {"color": [[0, SHOWN], [0.2, SHOWN], [0.6, HIDDEN]]},
            slot: {"color": [[0, HIDDEN], [0.1, SHOWN], [0.8, SHOWN], [1.1, HIDDEN]]}
        })


def new_feature(figure, slot="gongneng"):
    """A disc of light opens about what is new, which hangs on the slot (action), and shines on (action2)."""
    figure.bone("root")
    rays = Brush(560, 560)
    for i in range(16):
        with rays.at(280, 280, 1, i * 22.5):
            rays.poly((0, 0), (280, -26),
                      (280, 26)).fill(rays.round(0, 0, 280, (1, 0.93, 0.66, 0.75), (1, 0.93, 0.66, 0)))
    disc = Brush(300, 300)
    disc.oval(150, 150, 138).fill(disc.round(150, 110, 180, "#fffaf0", "#f2e2bd"),
                                  keep=True).stroke("golddeep", 12, keep=True).stroke(metal(disc, 12, 288), 7)
    disc.oval(150, 150, 122).stroke("gold", 2, 0.8)
    curl(disc, 66, 62, 60, "gold", 0.5)
    curl(disc, 234, 62, 60, "gold", 0.5, flip=True)
    figure.picture("rays", rays, (280, 280))
    figure.picture("disc", disc, (150, 150))
    figure.picture("spark", spark_of(34), (17, 17))
    figure.bone("rays", "root")
    figure.bone("disc", "root")
    figure.bone(slot, "disc")
    figure.slot("rays", "rays", "rays", additive=True)
    figure.slot("disc", "disc", "disc")
    figure.slot(slot, slot)
    bones = {"rays": {"turn": [[0, 0], [2, 60]]}, "disc": moves.pop(0.45)}
    slots = {"rays": {"color": [[0, HIDDEN], [0.4, SHOWN]]}}
    for i in range(10):
        bones[f"spark{i}"], slots[f"spark{i}"] = fly(figure, f"spark{i}", "spark", i * 0.628, 230, 0.8, 0.2)
    figure.animate("action", 2, bones, slots,
                   [{"time": 0.4, "name": "1"}, {"time": 0.1, "name": "sound", "text": "open"},
                    {"time": 1.9, "name": "2"}])
    # The rays go on from where they have turned to; 45 degrees are two of them.
    figure.animate("action2", 1.5, {"rays": {"turn": [[0, 60], [1.5, 105]]}, "disc": moves.breathe(0.03, 1.5)})


def guide_star(figure, action="action"):
    """A star that calls the eye to a newly opened place."""
    figure.bone("root")
    star = Brush(90, 90)
    draw_motif(star, "star", 45, 45, 76, "gold", "golddeep", 4)
    figure.picture("glow", glow_of(170, "#ffe9a8", 0.9), (85, 85))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True)
    figure.part("star", "root", (0, 0), star, (45, 45))
    figure.animate(action, 1.4, {"star": {**moves.sway(12, 1.4), **moves.breathe(0.08, 1.4)}},
                   {"glow": moves.pulse(1.4)})


def pointer(figure, slots=("wenzi",)):
    """The hand of the tutorial: "action" taps, "action2" holds on while something pulls it along."""
    figure.bone("root")
    hand = Brush(110, 110)
    draw_motif(hand, "hand", 55, 55, 92, "jade", "ink", 4)
    figure.picture("ring", ring_of(100), (50, 50))
    figure.bone("ring", "root")
    figure.slot("ring", "ring", "ring", additive=True, color=HIDDEN)
    figure.bone("hand", "root", (8, -4))
    figure.picture("hand", hand, (47, 12))  # the finger's tip
    figure.slot("hand", "hand", "hand")
    for i, name in enumerate(slots):
        figure.bone(name, "root", (0, 90 + 40 * i))
        figure.slot(name, name)
    figure.animate(
        "action", 1.0, {
            "hand": {"move": [[0, 14, -14, "in"], [0.3, 0, 0, "out"], [1.0, 14, -14]]},
            "ring": {"scale": [[0.3, 0.2, 0.2, "out"], [0.8, 1, 1]]}
        }, {"ring": {"color": [[0, HIDDEN], [0.29, HIDDEN], [0.3, SHOWN], [0.8, HIDDEN]]}})
    # While it is pulled along its middle lies on the way, not the tip.
    held = [[0, -50, -10], [1.0, -50, -10]]
    figure.animate(
        "action2", 1.0, {
            "hand": {"move": held},
            "ring": {"move": held, "scale": [[0, 0.5, 0.5, "soft"], [0.5, 0.7, 0.7, "soft"], [1.0, 0.5, 0.5]]}
        }, {"ring": {"color": [[0, SHOWN], [1.0, SHOWN]]}})


def reward_chest(figure, size=76):
    """A chest that stands closed (action), wants to be opened (action2) and stands open (action3)."""
    figure.bone("root")
    figure.picture("glow", glow_of(120, "#ffe9a8", 0.9), (60, 60))
    for name, motif in (("closed", "chest"), ("open", "openchest")):
        chest = Brush(size, size)
        draw_motif(chest, motif, size / 2, size / 2, size * 0.92, "cinnabar", "ink", 4.6)
        figure.picture(name, chest, (size / 2, size * 0.9))
    figure.bone("glow", "root")
    figure.slot("glow", "glow", "glow", additive=True, color=HIDDEN)
    figure.bone("chest", "root", (0, -size * 0.4))
    figure.slot("chest", "chest", "closed")
    figure.animate("action", 2, {}, {"chest": {"shows": [[0, "closed"], [2, "closed"]]}})
    shake = {"turn": [[0, 0], [0.1, -8], [0.2, 8], [0.3, -6], [0.4, 4], [0.5, 0], [1.4, 0]]}
    figure.animate("action2", 1.4, {"chest": shake}, {"glow": moves.pulse(1.4)})
    figure.animate("action3", 2, {}, {"chest": {"shows": [[0, "open"], [2, "open"]]}})


def swipe(figure, way=368):
    """Carries what hangs in its slot "shouzhi" from its origin to the other end of the way."""
    figure.bone("root")
    figure.bone("shouzhi", "root")
    figure.slot("shouzhi", "shouzhi")
    figure.animate("action1", 1.6, {"shouzhi": {"move": [[0, 0, 0, "soft"], [1.1, way, 0], [1.6, way, 0]]}},
                   {"shouzhi": {"color": [[0, HIDDEN], [0.15, SHOWN], [1.2, SHOWN], [1.5, HIDDEN]]}})


def eyelids(figure):
    """Somebody wakes: the dark parts a little (action2), blinks (action1) and gives way (action3)."""
    figure.bone("root")
    lid = Brush(860, 290)
    lid.ctx.rectangle(0, 0, 860, 220)
    lid.curve((0, 220), (430, 276), (860, 220)).fill("black")
    figure.points = 2
    figure.picture("lid", lid, (430, 216))
    for name, turn in (("upper", 0), ("lower", 180)):
        figure.bone(name, "root", turn=turn)
        figure.slot(name, name, "lid")

    def open_by(keys):
        """The same way for both, each in its own direction."""
        return {name: {"move": [[time, 0, way * far, "soft"] for time, far in keys]}
                for name, way in (("upper", 1), ("lower", -1))}

    figure.animate("action2", 1.6, open_by([(0, 0), (0.9, 150), (1.6, 0)]))
    figure.animate("action1", 1.8, open_by([(0, 0), (0.6, 230), (0.9, 60), (1.2, 240), (1.8, 200)]))
    figure.animate("action3", 1.2, open_by([(0, 200), (1.2, 560)]))
