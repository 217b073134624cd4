"""A surface with this game's way of painting: soft gradients, thin gold lines, quiet shadows."""

import math
import random
import re
import zlib

import cairo

from paint.colour import darker, lighter, mix, rgba

SIGN_FONT = "LXGW WenKai"
PLAIN_FONT = "WenQuanYi Micro Hei"


def seed_of(text):
    """The same chance for the same name in every run."""
    return zlib.crc32(str(text).encode())


class Brush:

    def __init__(self, width, height, seed=0):
        self.w, self.h = int(width), int(height)
        self.surface = cairo.ImageSurface(cairo.FORMAT_ARGB32, self.w, self.h)
        self.ctx = cairo.Context(self.surface)
        self.ctx.set_line_join(cairo.LINE_JOIN_ROUND)
        self.ctx.set_line_cap(cairo.LINE_CAP_ROUND)
        self.random = random.Random(seed)

    # --- shapes: each leaves a path for fill, stroke or clip ----------------------------------------------
    def rect(self, x, y, w, h, r=0):
        r = max(0, min(r, w / 2, h / 2))
        c = self.ctx
        c.new_sub_path()
        c.arc(x + w - r, y + r, r, -math.pi / 2, 0)
        c.arc(x + w - r, y + h - r, r, 0, math.pi / 2)
        c.arc(x + r, y + h - r, r, math.pi / 2, math.pi)
        c.arc(x + r, y + r, r, math.pi, 1.5 * math.pi)
        c.close_path()
        return self

    def notched(self, x, y, w, h, r):
        """A plaque with its corners cut inwards, as old tablets have them."""
        c = self.ctx
        c.new_sub_path()
        c.arc_negative(x + w, y, r, math.pi, math.pi / 2)
        c.arc_negative(x + w, y + h, r, -math.pi / 2, -math.pi)
        c.arc_negative(x, y + h, r, 0, -math.pi / 2)
        c.arc_negative(x, y, r, math.pi / 2, 0)
        c.close_path()
        return self

    def oval(self, x, y, rx, ry=None):
        c = self.ctx
        c.save()
        c.translate(x, y)
        c.scale(max(rx, 0.01), max(ry if ry is not None else rx, 0.01))
        c.new_sub_path()
        c.arc(0, 0, 1, 0, 2 * math.pi)
        c.close_path()
        c.restore()
        return self

    def poly(self, *points):
        self.ctx.new_sub_path()
        for point in points:
            self.ctx.line_to(*point)
        self.ctx.close_path()
        return self

    def curve(self, *points, closed=False):
        """A smooth line through all points."""
        c, count = self.ctx, len(points)
        at = (lambda i: points[i % count]) if closed else (lambda i: points[max(0, min(count - 1, i))])
        c.new_sub_path()
        c.move_to(*points[0])
        for i in range(count if closed else count - 1):
            a, b, d, e = at(i - 1), at(i), at(i + 1), at(i + 2)
            c.curve_to(b[0] + (d[0] - a[0]) / 6, b[1] + (d[1] - a[1]) / 6, d[0] - (e[0] - b[0]) / 6,
                       d[1] - (e[1] - b[1]) / 6, *d)
        if closed:
            c.close_path()
        return self

    def path(self, text):
        """The commands M L H V C Q A Z of an SVG path, absolute or relative."""
        draw_path(self.ctx, text)
        return self

    # --- ink: each uses up the path unless told to keep it --------------------------------------------------
    def fill(self, colour, alpha=None, keep=False):
        if isinstance(colour, cairo.Pattern):
            self.ctx.set_source(colour)
        else:
            self.ctx.set_source_rgba(*rgba(colour, alpha))
        self.ctx.fill_preserve() if keep else self.ctx.fill()
        return self

    def stroke(self, colour, width=1.0, alpha=None, keep=False):
        if isinstance(colour, cairo.Pattern):
            self.ctx.set_source(colour)
        else:
            self.ctx.set_source_rgba(*rgba(colour, alpha))
        self.ctx.set_line_width(width)
        self.ctx.stroke_preserve() if keep else self.ctx.stroke()
        return self

    def clip(self):
        self.ctx.clip()
        return self

    def down(self, top, bottom, y0=0, y1=None):
        """A gradient from top to bottom."""
        return ramp(cairo.LinearGradient(0, y0, 0, self.h if y1 is None else y1), top, bottom)

    def down_stops(self, *stops, y0=0, y1=None):
        """The same with colours at chosen shares of the way."""
        pattern = cairo.LinearGradient(0, y0, 0, self.h if y1 is None else y1)
        for share, colour in stops:
            pattern.add_color_stop_rgba(share, *rgba(colour))
        return pattern

    def across(self, *colours, x0=0, x1=None):
        return ramp(cairo.LinearGradient(x0, 0, self.w if x1 is None else x1, 0), *colours)

    def round(self, x, y, radius, *colours):
        return ramp(cairo.RadialGradient(x, y, 0, x, y, radius), *colours)

    def glow(self, x, y, radius, colour, alpha=0.6, flat=1.0):
        """A soft light, wider than high where `flat` is below 1."""
        c = self.ctx
        c.save()
        c.translate(x, y)
        c.scale(1, flat)
        light = cairo.RadialGradient(0, 0, 0, 0, 0, radius)
        for i in range(9):
            light.add_color_stop_rgba(i / 8, *rgba(colour, alpha * (1 - i / 8)**2))
        c.set_source(light)
        c.arc(0, 0, radius, 0, 2 * math.pi)
        c.fill()
        c.restore()
        return self

    def shadow(self, x, y, w, h, r, spread=6, alpha=0.3, drop=3):
        """The soft shadow of a rounded box."""
        for i in range(spread, 0, -1):
            self.rect(x - i, y - i + drop, w + 2 * i, h + 2 * i, r + i).fill("#3a2a20", alpha / spread * 0.9)
        return self

    def sheen(self, x, y, w, h, r, alpha=0.35):
        """The light on the upper half of a polished thing."""
        self.rect(x, y, w, h, r)
        return self.fill(self.down((1, 1, 1, alpha), (1, 1, 1, 0), y, y + h))

    def fibres(self, count, colour="wood", alpha=0.05):
        """The grain of hand-made paper, inside the present clip."""
        for _ in range(count):
            x, y = self.random.uniform(0, self.w), self.random.uniform(0, self.h)
            length, turn = self.random.uniform(6, 26), self.random.uniform(-0.5, 0.5)
            self.curve((x, y), (x + length / 2, y + turn * 6), (x + length, y + turn * 10))
            self.stroke(colour, self.random.uniform(0.5, 1.2), alpha)
        return self

    # --- text -----------------------------------------------------------------------------------------------
    def text(self, text, x, y, size, colour="ink", outline=None, width=3.0, bold=True, font=SIGN_FONT, alpha=None):
        """A text centred on a point, with an outline where one is named."""
        c = self.ctx
        c.save()
        c.select_font_face(font, cairo.FONT_SLANT_NORMAL, cairo.FONT_WEIGHT_BOLD if bold else cairo.FONT_WEIGHT_NORMAL)
        c.set_font_size(size)
        extents = c.text_extents(text)
        c.move_to(x - extents.width / 2 - extents.x_bearing, y - extents.height / 2 - extents.y_bearing)
        c.text_path(text)
        if outline is not None:
            self.stroke(outline, width, keep=True)
        self.fill(colour, alpha)
        c.restore()
        return self

    # --- places ---------------------------------------------------------------------------------------------
    def at(self, x=0, y=0, scale=1.0, turn=0.0, flip=False):
        """with brush.at(…): draws in a moved, scaled and turned space."""
        return Place(self.ctx, x, y, scale, turn, flip)

    def paste(self, other, x=0, y=0, w=None, h=None, alpha=1.0):
        """Another brush's picture, scaled where a size is given."""
        c, surface = self.ctx, other.surface
        c.save()
        c.translate(x, y)
        c.scale((w or other.w) / other.w, (h or other.h) / other.h)
        c.set_source_surface(surface)
        c.get_source().set_filter(cairo.FILTER_GOOD)
        c.paint_with_alpha(alpha)
        c.restore()
        return self

    def soft(self, other, shrink=8, alpha=1.0):
        """Another picture of the same size as a blur: drawn small, then large again."""
        small = Brush(max(1, other.w // shrink), max(1, other.h // shrink))
        small.paste(other, 0, 0, small.w, small.h)
        c = self.ctx
        c.save()
        c.scale(self.w / small.w, self.h / small.h)
        c.set_source_surface(small.surface)
        c.get_source().set_filter(cairo.FILTER_BILINEAR)
        c.paint_with_alpha(alpha)
        c.restore()
        return self


class Place:

    def __init__(self, ctx, x, y, scale, turn, flip):
        self.ctx, self.x, self.y, self.turn = ctx, x, y, turn
        across, up = scale if isinstance(scale, tuple) else (scale, scale)
        self.scale = (-across if flip else across, up)

    def __enter__(self):
        self.ctx.save()
        self.ctx.translate(self.x, self.y)
        self.ctx.rotate(math.radians(self.turn))
        self.ctx.scale(*self.scale)

    def __exit__(self, *_):
        self.ctx.restore()


def ramp(pattern, *colours):
    last = len(colours) - 1
    for i, colour in enumerate(colours):
        pattern.add_color_stop_rgba(i / last, *rgba(colour))
    return pattern


def metal(brush, x0, x1):
    """Gold leaf: light runs across it."""
    return brush.across("golddeep", "goldlight", "gold", "goldlight", "golddeep", x0=x0, x1=x1)


_arguments = {"M": 2, "L": 2, "H": 1, "V": 1, "C": 6, "Q": 4, "A": 3, "Z": 0}


def draw_path(c, text):
    """SVG path commands; A is short here: a full circle with centre x, y and radius r."""
    tokens = re.findall(r"[A-Za-z]|-?[\d.]+", text)
    command, i = None, 0
    while i < len(tokens):
        if tokens[i][0].isalpha():
            command, i = tokens[i], i + 1
        kind = command.upper()
        numbers = [float(t) for t in tokens[i:i + _arguments[kind]]]
        i += _arguments[kind]
        x, y = c.get_current_point() if c.has_current_point() else (0, 0)
        if command.islower() and kind not in "ZA":
            numbers = [n + (x if (k % 2 == 0) != (kind == "V") else y) for k, n in enumerate(numbers)]
        if kind == "M":
            c.move_to(*numbers)
            command = "l" if command.islower() else "L"
        elif kind == "L":
            c.line_to(*numbers)
        elif kind == "H":
            c.line_to(numbers[0], y)
        elif kind == "V":
            c.line_to(x, numbers[0])
        elif kind == "C":
            c.curve_to(*numbers)
        elif kind == "Q":
            x1, y1, x2, y2 = numbers
            c.curve_to(x + 2 / 3 * (x1 - x), y + 2 / 3 * (y1 - y), x2 + 2 / 3 * (x1 - x2), y2 + 2 / 3 * (y1 - y2), x2,
                       y2)
        elif kind == "A":
            c.new_sub_path()
            c.arc(numbers[0], numbers[1], numbers[2], 0, 2 * math.pi)
            c.close_path()
        elif kind == "Z":
            c.close_path()


__all__ = ["Brush", "darker", "lighter", "metal", "mix", "ramp", "rgba", "seed_of"]
