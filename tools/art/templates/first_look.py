"""The faces that a new player chooses from: brows, eyes and lips, three of each."""

from paint import figure as painter
from paint.colour import darker

EYES = ("#5b4a8a", "#3d7a6c", "#8a5a2f")
MOODS = ("glad", "stern", "calm")
HAIR = painter.HAIR[0]


def face(b, brows, eyes, lips, male):
    """Each choice from 1."""
    look = painter.look_of("first look", male=male, race=4, hair=HAIR, eyes=EYES[eyes - 1], mood=MOODS[lips - 1])
    painter.face(b, look)
    for side in (False, True):
        with b.at(painter.WIDTH if side else 0, 0, flip=side):
            _brow(b, brows, male)


def _brow(b, kind, male):
    """Over the brow that every face has. A touch of colour beside the eye goes with it, where hair can't hide it."""
    y = 107 if male else 104
    b.curve((112, y), (125, y - 4), (138, y + 1)).stroke("#feeee0", 11)
    colour = darker(HAIR, 0.2)
    if kind == 1:  # a willow leaf
        b.path(f"M110 {y + 3} C118 {y - 6} 130 {y - 6} 140 {y + 1} C130 {y - 2} 118 {y - 2} 110 {y + 3} Z").fill(colour)
    elif kind == 2:  # far mountains
        b.path(f"M109 {y} C118 {y - 7} 132 {y - 6} 140 {y - 1} C136 {y + 3} 116 {y + 2} 109 {y} Z").fill("#4d6274")
        b.path("M112 120 C106 118 102 113 100 107 C107 110 112 112 116 115 Z").fill("#4f9d88", 0.8)
    else:  # a sword
        b.path(f"M107 {y - 6} L140 {y + 1} L138 {y + 6} C128 {y + 1} 116 {y - 2} 107 {y - 6} Z").fill(colour)
        b.path("M112 120 C106 118 102 113 100 107 C107 110 112 112 116 115 Z").fill("#c9483a", 0.8)


def choice(b, step, number, male=False):
    """What one of the choices looks like, close up."""
    chosen = [1, 1, 1]
    chosen[int(step) - 1] = int(number)
    middle, scale = ((150, 112), (150, 126), (150, 152))[int(step) - 1], b.w / (104 if int(step) < 3 else 66)
    b.rect(0, 0, b.w, b.h, 10).clip()
    b.rect(0, 0, b.w, b.h).fill("#fdeee0")
    with b.at(b.w / 2 - middle[0] * scale, b.h / 2 - middle[1] * scale, scale):
        face(b, *chosen, male)
