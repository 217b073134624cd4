"""The hints of the tutorial."""

from paint.brush import Brush
from templates import panels


def speech(b):
    """A bubble whose point, near its top, shows to the right."""
    body, tail = Brush(b.w - 14, b.h), Brush(26, 26)
    panels.bubble(body)
    panels.bubble_tail(tail, "right")
    b.paste(body, 0, 0).paste(tail, b.w - 27, 17)


def broken_brush(b):
    """The half with the hair of a writing brush, which glows on the ground."""
    b.glow(50, 50, 48, "#fff4d6", 0.9)
    b.path("M62 20 L70 17 L74 25 L80 24 L52 58 L42 50 Z").fill(b.down("#d9b070", "#a06f36", 17, 58),
                                                                keep=True).stroke("#5b3417", 2.4)
    b.path("M42 50 L52 58 L48 63 L38 55 Z").fill("goldlight", keep=True).stroke("#5b3417", 2)
    b.path("M38 55 L48 63 C42 74 32 80 20 82 C24 72 28 62 38 55 Z").fill("#3b3440", keep=True).stroke("ink", 2)
