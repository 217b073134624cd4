"""What a new player sees on the first steps."""

from paint import figure as painter
from paint.brush import Brush
from paint.motifs import draw_motif
from paint.ornament import corners, curl
from skeletons import avatar, effects, moves, people
from templates import first_look

FINE = 2.5  # pixels a point: these are looked at closely


def _layer(figure, name, bone, draw):
    """Like every layer of the dressed figure, but finer."""
    figure.points = 1 / FINE
    places = people.bones(figure, avatar.SCALE)
    scale = avatar.SCALE * FINE
    people.piece(figure, name, bone, places, scale, draw)
    figure.animate("action1", 3.2, people.breathing(avatar.SCALE))


def face(figure, part, male):
    brows, eyes, lips = ((int(part) - 1) // 9 + 1, (int(part) - 1) // 3 % 3 + 1, (int(part) - 1) % 3 + 1)
    _layer(figure, "tou", "neck", lambda b: first_look.face(b, brows, eyes, lips, male))


def hair(figure, layer, male):
    """The plain hair."""
    look = painter.look_of("first look", male=male, hair=first_look.HAIR, style="crown" if male else "long")
    draw = {"toufahou": painter.hair_back, "toufazhong": painter.hair_top, "toufaqian": painter.hair_front}[layer]
    _layer(figure, layer, "hair" if layer == "toufahou" else "neck", lambda b: draw(b, look))


def naming(figure):
    """A scroll that waits for a name, in a light that comes and goes."""
    scroll = Brush(760, 220)
    scroll.rect(26, 20, 708, 180, 4).fill(scroll.down("#fffaf0", "#f3e6c8", 20, 200), keep=True).stroke("golddeep", 3)
    corners(scroll, 52, 32, 656, 156)
    for x in (80, 680):
        curl(scroll, x, 110, 90, "gold", 0.35, flip=x > 380)
    for x in (10, 726):
        scroll.rect(x, 2, 24, 216, 10).fill(scroll.across("#5b3417", "#a8703a", "#5b3417", x0=x, x1=x + 24), keep=True)
        scroll.stroke("golddeep", 2)
    petal = Brush(48, 48)
    draw_motif(petal, "blossom", 24, 24, 40, "rose", "#8a4a5a", 4)
    figure.bone("root")
    figure.part("glow", "root", (0, 0), effects.glow_of(940, "#ffe6a3", 0.6, 0.45), (470, 211), additive=True)
    figure.part("scroll", "root", (0, 0), scroll, (380, 110))
    moving = {}
    for i, (x, y) in enumerate(((-352, 96), (-300, 122), (348, -92), (296, -120))):
        figure.part(f"petal{i}", "root", (x, y), petal, (24, 24))
        moving[f"petal{i}"] = {**moves.drift(6, 12, 4, i / 4), **moves.sway(14, 4, i / 4)}
    figure.animate("action", 4, moving, {"glow": moves.pulse(4)})
