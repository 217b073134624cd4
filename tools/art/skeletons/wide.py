"""Pictures as large as the widest screen, with their origin in its middle."""

import cairo

from paint.brush import Brush

MIDDLE = (880, 380)  # of a canvas
EDGE = 50  # what a picture gets more at each side


def canvas(figure):
    figure.bone("root")
    return Brush(2 * MIDDLE[0], 2 * MIDDLE[1], figure.seed)


def background(figure, name, brush):
    """A canvas as a picture of the figure, with its edges mirrored outwards, so that it also fills the widest window."""
    wide = Brush(brush.w + 2 * EDGE, brush.h)
    pattern = cairo.SurfacePattern(brush.surface)
    pattern.set_extend(cairo.EXTEND_REFLECT)
    pattern.set_matrix(cairo.Matrix(x0=-EDGE))
    wide.ctx.set_source(pattern)
    wide.ctx.paint()
    figure.picture(name, wide, (brush.w / 2 + EDGE, brush.h / 2))
