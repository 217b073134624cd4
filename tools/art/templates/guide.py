"""The hints of the tutorial."""

from paint.brush import Brush
from templates import panels


def speech(b):
    """A bubble whose point, near its top, shows to the right."""
    body, tail = Brush(b.w - 14, b.h), Brush(26, 26)
    panels.bubble(body)
    panels.bubble_tail(tail, "right")
    b.paste(body, 0, 0).paste(tail, b.w - 27, 17)
