"""What a rally's battle shows beside its fighters: lines of power, shields, the light between two leaders."""

import math

from paint.brush import Brush
from paint.colour import lighter
from skeletons import moves
from skeletons.effects import HIDDEN, SHOWN, fly, glow_of, middle, ring_of, spark_of

# The attackers' light and the defenders'.
YELLOW, BLUE = "#ffd35c", "#6cc4ff"


def _beam(length, height, colour):
    """Light along a line, brightest in its middle."""
    b = Brush(length, height)
    for share, alpha, tone in ((1, 0.25, colour), (0.66, 0.6, colour), (0.26, 0.95, lighter(colour, 0.75))):
        h = height * share
        b.rect(0, (height - h) / 2, length, h, h / 2).fill(tone, alpha)
    return b


def power_line(figure):
    """From a member to its leader, 200 points to the right: beads of light run along a thin beam."""
    figure.bone("root")
    beads = 3
    for name, colour in (("yellow", YELLOW), ("blue", BLUE)):
        figure.picture(name, _beam(200, 10, colour), (0, 5))
        bead = glow_of(26, colour, 1)
        figure.picture(f"{name}_bead", bead, middle(bead))
        figure.slot(name, "root", name, color=HIDDEN)
    for i in range(beads):
        figure.bone(f"bead{i}", "root")
        figure.slot(f"bead{i}", f"bead{i}", "yellow_bead", additive=True)
    for action, name in (("action1", "yellow"), ("action2", "blue")):
        running, shown = {}, {name: moves.pulse(0.9, "ffffff50", "ffffffb0")}
        for i in range(beads):
            start = 200 * i / beads
            running[f"bead{i}"] = {"move": [[0, start, 0], [0.9, start + 200 / beads, 0]]}
            shown[f"bead{i}"] = {"shows": [[0, f"{name}_bead"]]}
        shown["bead0"]["color"] = [[0, HIDDEN], [0.3, SHOWN]]
        shown[f"bead{beads - 1}"]["color"] = [[0, SHOWN], [0.6, SHOWN], [0.9, HIDDEN]]
        figure.animate(action, 0.9, running, shown)


def shield(figure):
    """A bubble around a leader: it holds, takes a hit ("3") and breaks ("2")."""
    figure.bone("root")
    figure.bone("shield", "root", scale=(1, 1.12))
    spark = spark_of(34)
    figure.picture("spark", spark, middle(spark))
    for name, colour in (("yellow", YELLOW), ("blue", BLUE)):
        b = Brush(230, 230)
        tone = lighter(colour, 0)[:3]
        b.oval(115, 115, 108).fill(b.round(115, 115, 108, (*tone, 0.04), (*tone, 0.16), (*tone, 0.62)))
        b.oval(115, 115, 107).stroke(lighter(colour, 0.4), 5, 0.45, keep=True).stroke(lighter(colour, 0.8), 1.6, 0.95)
        b.ctx.arc(115, 115, 92, math.pi * 1.08, math.pi * 1.42)
        b.stroke("white", 7, 0.55)
        figure.picture(name, b, (115, 115))
        figure.slot(name, "shield", name, color=HIDDEN)
    sparks = [fly(figure, f"spark{i}", "spark", i * math.pi / 4, 170, 0.45) for i in range(8)]
    flying, glowing = ({f"spark{i}": one[part] for i, one in enumerate(sparks)} for part in (0, 1))
    for name in ("yellow", "blue"):
        figure.animate(f"dun_{name}", 1.6, {"shield": moves.breathe(0.03, 1.6)},
                       {name: moves.pulse(1.6, "ffffff90", "ffffffe0")})
        figure.animate(
            f"dun_{name}2", 0.6, {
                "shield": {"scale": [[0, 1, 1, "out"], [0.3, 1.5, 1.5]]}, **flying
            }, {name: {"color": [[0, SHOWN], [0.3, HIDDEN]]}, **glowing})
        figure.animate(
            f"dun_{name}3", 0.3,
            {"shield": {"scale": [[0, 1, 1, "out"], [0.08, 0.93, 0.93, "soft"], [0.18, 1.06, 1.06, "soft"], [0.3, 1, 1]]}},
            {name: {"color": [[0, SHOWN], [0.3, "ffffffc0"]]}})


def duel(figure, reach=270):
    """Two beams press against each other; in the end one of them wins."""
    figure.bone("root")
    figure.bone("middle", "root")
    figure.bone("left", "root", (-reach, 0))
    figure.bone("right", "root", (reach, 0))
    for side, colour in (("left", BLUE), ("right", YELLOW)):
        beam = _beam(reach, 46, colour)
        figure.picture(side, beam, (0 if side == "left" else reach, 23))
        figure.slot(side, side, side)
    ball, ring, spark = glow_of(150, "#fff3cf", 0.85), ring_of(130, "#fff3cf", 4), spark_of(30)
    for name, picture in (("ball", ball), ("ring", ring), ("spark", spark)):
        figure.picture(name, picture, middle(picture))
    figure.bone("ring", "middle")
    figure.slot("ball", "middle", "ball", additive=True)
    figure.slot("ring", "ring", "ring", additive=True)
    sparks = [fly(figure, f"spark{i}", "spark", i * math.pi / 4 + 0.3, 130, 0.5, i * 0.07) for i in range(8)]
    flying, glowing = ({f"spark{i}": one[part] for i, one in enumerate(sparks)} for part in (0, 1))

    figure.animate(
        "into", 0.5, {
            "left": {"scale": [[0, 0, 1, "in"], [0.35, 1, 1]]}, "right": {"scale": [[0, 0, 1, "in"], [0.35, 1, 1]]},
            "middle": {"scale": [[0, 0, 0], [0.33, 0, 0, "out"], [0.42, 1.4, 1.4, "soft"], [0.5, 1, 1]]}
        })
    sway = 26 / reach  # to both sides, as the one or the other presses harder
    figure.animate(
        "loop", 1.2, {
            "middle": {"move": [[0, 0, 0, "soft"], [0.3, 26, 0, "soft"], [0.6, 0, 0, "soft"], [0.9, -26, 0, "soft"], [1.2, 0, 0]]},
            "left": {"scale": [[0, 1, 1, "soft"], [0.3, 1 + sway, 1.2, "soft"], [0.6, 1, 1, "soft"], [0.9, 1 - sway, 0.8, "soft"],
                               [1.2, 1, 1]]},
            "right": {"scale": [[0, 1, 1, "soft"], [0.3, 1 - sway, 0.8, "soft"], [0.6, 1, 1, "soft"], [0.9, 1 + sway, 1.2, "soft"],
                                [1.2, 1, 1]]},
            "ring": {"scale": [[0, 0.3, 0.3, "out"], [1.2, 1.5, 1.5]]}, **flying
        }, {"ring": {"color": [[0, SHOWN], [1.2, HIDDEN]]}, **glowing})
    for action, way in (("win_blue", 1), ("win_yellow", -1)):
        winner, loser = ("left", "right") if way > 0 else ("right", "left")
        figure.animate(
            action, 1.0, {
                "middle": {"move": [[0, 0, 0, "in"], [0.5, way * reach, 0]], "scale": [[0.5, 1, 1, "out"], [0.75, 2.2, 2.2]]},
                winner: {"scale": [[0, 1, 1.2, "in"], [0.5, 2, 1.4]]}, loser: {"scale": [[0, 1, 0.8, "in"], [0.5, 0, 0.5]]}
            }, {
                winner: {"color": [[0, SHOWN], [0.55, SHOWN], [0.9, HIDDEN]]},
                "ball": {"color": [[0, SHOWN], [0.6, SHOWN], [1.0, HIDDEN]]}, "ring": {"color": [[0, HIDDEN]]}
            })
