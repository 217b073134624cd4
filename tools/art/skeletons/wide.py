"""Pictures as large as the widest screen, with their origin in its middle."""

from paint.brush import Brush

MIDDLE = (880, 380)


def canvas(figure):
    figure.bone("root")
    return Brush(2 * MIDDLE[0], 2 * MIDDLE[1], figure.seed)
