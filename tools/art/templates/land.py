"""The world map as one landscape, painted on pieces that join without a seam: all chance belongs to the place, not to
the piece."""

import functools
import json
import math
import pathlib
import random
from dataclasses import dataclass

import cairo

from paint.brush import Brush
from paint.colour import darker, lighter, mix, rgba
from paint.landscape import blossom_tree, pine, rock

ROOT = pathlib.Path(__file__).resolve().parents[3]
STEP = 6  # points between two samples of the ground
SHORE = 0.42  # where the smoothed land begins

# By number of the layer "area": the ground's colour in the shade and in the light, its mountains, and what grows there.
AREAS = {
    30: ("#87ad6f", "#cfdd9c", "#6f9183", "pine"),
    31: ("#b9986a", "#ecd0a0", "#94755d", "maple"),
    32: ("#b9cdd4", "#f3f6f2", "#8fa7ba", "snowy"),
    33: ("#6f9f7c", "#b7d3a0", "#54806f", "pine"),
    34: ("#cdb482", "#f2e3b8", "#a98f66", "dry"),
    35: ("#a3a288", "#d9d5ba", "#7d7f74", "dry"),
    21: ("#9dbd8c", "#f0dccb", "#a58fa6", "blossom"),
    22: ("#d2ad62", "#f7e2a4", "#b0824d", "gold"),
    23: ("#9fbcc4", "#e0ecea", "#7896ad", "snowy"),
    24: ("#a89fc8", "#e6def2", "#8a81ab", "spirit"),
}
DEEP, SHALLOW, SAND = "#4f8ea3", "#a5d6cf", "#f3e6c2"


# --- the map file

class Lattice:
    """Values in rows, blended smoothly in between."""

    def __init__(self, spacing, rows, shift=0.0):
        self.spacing, self.rows, self.shift = spacing, rows, shift

    @staticmethod
    def _weights(t):
        return (1 - t)**3 / 6, (3 * t**3 - 6 * t**2 + 4) / 6, (-3 * t**3 + 3 * t**2 + 3 * t + 1) / 6, t**3 / 6

    def sample(self, xs, ys):
        """A row of values for each y."""
        dx, dy = self.spacing
        columns = [(int(x / dx + self.shift), self._weights(x / dx + self.shift - int(x / dx + self.shift))) for x in xs]
        last = len(self.rows) - 1
        for y in ys:
            place = y / dy + self.shift
            at, (a, b, c, d) = int(place), self._weights(place - int(place))
            lines = [self.rows[min(max(at + i, 0), last)] for i in (-1, 0, 1, 2)]
            line = [a * p + b * q + c * r + d * s for p, q, r, s in zip(*lines)]
            line = [line[0], *line, line[-1], line[-1], line[-1]]
            yield [e * line[i] + f * line[i + 1] + g * line[i + 2] + h * line[i + 3] for i, (e, f, g, h) in columns]


@dataclass
class World:
    columns: int
    rows: int
    area: list
    ground: list
    land: Lattice = None
    colours: list = None
    hills: list = None

    def middle(self, column, row):
        return 150 * column + 75 + 75 * (row % 2), 37.5 * row + 37.5


def halfway(world, value):
    """The tiles' values on a grid of half tiles; a corner has the mean of the tiles around it."""
    rows = []
    for j in range(world.rows + 2):
        line = []
        for i in range(2 * world.columns + 2):
            around = [(i, j)] if (i + j) % 2 == 0 else [(i - 1, j), (i + 1, j), (i, j - 1), (i, j + 1)]
            found = [value(*tile) for tile in ((((x - 1 - (y - 1) % 2) // 2), y - 1) for x, y in around)]
            line.append(sum(found) / len(found))
        rows.append(line)
    return rows


def chance_lattice(seed, spacing, columns, rows):
    chance = random.Random(seed)
    return Lattice((spacing, spacing), [[chance.uniform(-1, 1) for _ in range(columns)] for _ in range(rows)], 1)


@functools.cache
def world(path):
    file = json.loads((ROOT / path).read_text())
    layers = {layer["name"]: layer["tiles"] for layer in file["layers"]}
    found = World(file["columns"], file["rows"], layers["area"], layers["ground"])

    def number(column, row):
        inside = 0 <= column < found.columns and 0 <= row < found.rows
        return found.area[row][column] if inside else 0

    found.land = Lattice((75, 37.5), halfway(found, lambda *tile: number(*tile) > 0))

    # The sea takes the colours of the nearest land, so that a shore keeps its own.
    known = {(c, r): found.area[r][c] for r in range(found.rows) for c in range(found.columns) if found.area[r][c]}
    spread = dict(known)
    for _ in range(5):
        for (c, r), area in list(spread.items()):
            for near in ((c - 1, r), (c + 1, r), (c, r - 1), (c, r + 1), (c, r - 2), (c, r + 2)):
                spread.setdefault(near, area)
    found.colours = [
        Lattice((75, 37.5), halfway(found, lambda *tile: rgba(AREAS[spread.get(tile, 30)][light])[channel]))
        for light in (0, 1) for channel in range(3)
    ]
    found.hills = [(chance_lattice(seed, spacing, 6450 // spacing + 6, 4050 // spacing + 6), height)
                   for seed, spacing, height in ((1, 420, 1.0), (2, 170, 0.5), (3, 70, 0.3), (4, 26, 0.14))]
    return found


# --- the ground

def ground(b, land, left, top, points=1.0):
    """Land and water with the light from the upper left, so many points of the map a pixel; gives how much land there
    is at each sample."""
    wide, high = b.w // STEP + 3, b.h // STEP + 3
    xs = [min(max(left + STEP * points * i, 0), 150 * land.columns) for i in range(wide)]
    ys = [min(max(top + STEP * points * j, 0), 37.5 * (land.rows + 1)) for j in range(high)]
    dry = list(land.land.sample(xs, ys))
    colours = [list(lattice.sample(xs, ys)) for lattice in land.colours]
    hills = [[0.0] * wide for _ in range(high)]
    for lattice, height in land.hills:
        if lattice.spacing[0] < 2 * STEP * points:
            continue  # too small to be seen from so far
        for line, more in zip(hills, lattice.sample(xs, ys)):
            for i, value in enumerate(more):
                line[i] += height * value
    shore = [[share + 0.09 * hill for share, hill in zip(*lines)] for lines in zip(dry, hills)]

    deep, shallow, sand = rgba(DEEP), rgba(SHALLOW), rgba(SAND)
    surface = cairo.ImageSurface(cairo.FORMAT_RGB24, wide, high)
    data, stride = surface.get_data(), surface.get_stride()
    for j in range(high):
        for i in range(wide):
            share = shore[j][i]
            hill = hills[j][i]
            slope = hill - hills[max(j - 1, 0)][max(i - 1, 0)]
            if share < SHORE:
                near = max(0.0, share / SHORE)**1.6
                colour = [deep[k] + (shallow[k] - deep[k]) * near + 0.02 * hill for k in range(3)]
            else:
                light = min(max(0.45 + 0.4 * hill + 3.4 * slope / points**0.8, -0.25), 1.15)
                beach = max(0.0, 1 - (share - SHORE) / 0.12)
                colour = []
                for k in range(3):
                    low, up = colours[k][j][i], colours[k + 3][j][i]
                    tone = low + (up - low) * light
                    colour.append(tone + (sand[k] - tone) * beach * 0.8)
            at = j * stride + 4 * i
            for k in range(3):
                data[at + 2 - k] = max(0, min(255, int(colour[k] * 255)))
    surface.mark_dirty()
    c = b.ctx
    c.save()
    c.scale(STEP, STEP)
    c.set_source_surface(surface, -0.5, -0.5)
    c.get_source().set_filter(cairo.FILTER_BILINEAR)
    c.get_source().set_extend(cairo.EXTEND_PAD)
    c.paint()
    c.restore()
    return shore


def outline(b, shares, level, colour, width, alpha):
    """The line along which the land's share is `level`, through the cells between the samples."""
    c = b.ctx
    for j in range(len(shares) - 1):
        upper, lower = shares[j], shares[j + 1]
        for i in range(len(upper) - 1):
            corners = (upper[i], upper[i + 1], lower[i + 1], lower[i])
            if min(corners) >= level or max(corners) < level:
                continue
            places = ((i, j), (i + 1, j), (i + 1, j + 1), (i, j + 1))
            cuts = []
            for n in range(4):
                a, z = corners[n], corners[(n + 1) % 4]
                if (a < level) != (z < level):
                    t = (level - a) / (z - a)
                    (x0, y0), (x1, y1) = places[n], places[(n + 1) % 4]
                    cuts.append((STEP * (x0 + t * (x1 - x0)), STEP * (y0 + t * (y1 - y0))))
            for start, end in zip(cuts[::2], cuts[1::2]):
                c.move_to(*start)
                c.line_to(*end)
    c.push_group()
    b.stroke(colour, width)
    c.pop_group_to_source()
    c.paint_with_alpha(alpha)


# --- what stands on it

def peak(b, x, y, size, colour, snow=False):
    """A mountain as old maps draw it: one ridge, a lit side and a shaded one."""
    r = b.random.uniform
    w, h = size * r(1.0, 1.3), size * r(0.75, 1.0)
    top = (x + w * r(-0.12, 0.12), y - h)
    foot = (x + w * r(0.02, 0.2), y + h * 0.04)
    middle = (top[0] + w * r(-0.04, 0.08), y - h * 0.45)
    left = [(x - w * 0.62, y), (x - w * r(0.36, 0.44), y - h * r(0.3, 0.42)),
            (x - w * r(0.14, 0.2), y - h * r(0.66, 0.78)), top]
    right = [top, (x + w * r(0.14, 0.22), y - h * r(0.62, 0.72)),
             (x + w * r(0.36, 0.46), y - h * r(0.26, 0.36)), (x + w * 0.62, y)]
    mist = (*lighter(colour, 0.75)[:3], 0.0)
    b.curve(*left, *right[1:])
    b.fill(b.down_stops((0, lighter(colour, 0.45)), (0.65, lighter(colour, 0.2)), (1, mist), y0=top[1], y1=y + h * 0.05))
    b.curve(*right, foot, middle, top)
    b.fill(b.down_stops((0, darker(colour, 0.28)), (0.6, colour), (1, mist), y0=top[1], y1=y + h * 0.05))
    if snow:
        cap = ((0, 0), (0.17, 0.27), (0.05, 0.2), (-0.03, 0.31), (-0.15, 0.22))
        b.poly(*((top[0] + w * px, top[1] + h * py) for px, py in cap)).fill("#fbfdfb", 0.92)
    b.curve(*left, *right[1:]).stroke(darker(colour, 0.55), 1.6, 0.55)
    for _ in range(4):
        share = r(0.2, 0.7)
        sx, sy = top[0] + (middle[0] - top[0]) * share + w * 0.06, top[1] + h * share
        b.curve((sx, sy), (sx + w * r(0.04, 0.1), sy + h * 0.1), (sx + w * r(0.1, 0.2), sy + h * r(0.18, 0.26)))
        b.stroke(darker(colour, 0.6), 1.1, 0.4)


def maple(b, x, y, height):
    blossom_tree(b, x, y, height, b.random.choice(["#d97f4e", "#e0a04f", "#c9603f"]))


def snowy_pine(b, x, y, height):
    pine(b, x, y, height, "#7fa5a3")


GROWS = {
    "pine": (pine, pine, rock), "maple": (maple, maple, pine), "snowy": (snowy_pine, rock, snowy_pine),
    "dry": (rock, lambda *at: pine(*at, "#8a9a63"), rock), "blossom": (blossom_tree, blossom_tree, pine),
    "gold": (lambda *at: blossom_tree(*at, "#f0c552"), maple, rock),
    "spirit": (lambda *at: blossom_tree(*at, "#b9a5e6"), rock, rock)
}


def things(land, column, row):
    """What stands on a tile: place, painter. The middle of open ground stays free for what players build."""
    area = land.area[row][column]
    chance = random.Random(row * 1000 + column)
    x, y = land.middle(column, row)
    if not area:
        if chance.random() < 0.35:
            yield x + chance.uniform(-50, 50), y + chance.uniform(-20, 20), wave, 26
        return
    _, _, stone, plants = AREAS[area]
    if not land.ground[row][column]:
        snow = plants == "snowy" or chance.random() < 0.25
        for _ in range(2):
            size = chance.uniform(70, 130)
            mountain = functools.partial(peak, colour=stone, snow=snow)
            yield x + chance.uniform(-44, 44), y + chance.uniform(0, 30), mountain, size
        return
    grass = functools.partial(tuft, colour=AREAS[area][0])
    for _ in range(5):
        yield x + chance.uniform(-70, 70), y + chance.uniform(-30, 30), grass, chance.uniform(4, 9)
    if chance.random() < 0.55:
        side, up = chance.choice((-1, 1)), chance.uniform(0.75, 0.95)
        if not 0 <= column + side < land.columns or not land.area[row][column + side]:
            return
        for _ in range(chance.choice((1, 2, 3))):
            grows = chance.choice(GROWS[plants])
            size = chance.uniform(14, 20) if grows is rock else chance.uniform(26, 42)
            yield x + side * 75 * up + chance.uniform(-18, 18), y + chance.uniform(-9, 9), grows, size


def tuft(b, x, y, size, colour):
    for lean in (-0.5, 0, 0.55):
        b.ctx.move_to(x, y)
        b.ctx.line_to(x + lean * size, y - size * (1 - abs(lean) * 0.3))
    b.stroke(darker(colour, 0.35), 1.3, 0.5)


def wave(b, x, y, size):
    for shift in (0, 7):
        points = ((x + shift + size * i / 4, y + shift - 4 * (i % 2)) for i in (-2, -1, 0, 1, 2))
        b.curve(*points).stroke("white", 1.6, 0.4)


def piece(b, reads, number, pieces_across=11):
    """One of the pictures that cover the map, counted in rows from 1."""
    row, column = divmod(number - 1, pieces_across)
    view(b, reads, 600 * column, 450 * row)


def view(b, reads, left, top):
    """The part of the world from `left`, `top` on."""
    land = world(reads)
    shares = ground(b, land, left, top)
    for level, alpha in ((0.32, 0.28), (0.2, 0.16)):
        outline(b, shares, level, "white", 2, alpha)
    outline(b, shares, SHORE, "#7f6c4c", 4.5, 0.5)
    outline(b, shares, SHORE, "#fff8e2", 2.2, 0.95)

    c = b.ctx
    c.translate(-left, -top)
    reach = 150
    near = []
    for column, row in ((column, row) for row in range(land.rows) for column in range(land.columns)):
        x, y = land.middle(column, row)
        if -reach < x - left < b.w + reach and -reach < y - top < b.h + reach:
            near.append((column, row))
    for column, row in near:
        if land.ground[row][column]:
            x, y = land.middle(column, row)
            b.poly((x - 73, y), (x, y - 36.5), (x + 73, y), (x, y + 36.5)).stroke("#fffbe8", 1.4, 0.4)
    standing = sorted((thing for tile in near for thing in things(land, *tile)), key=lambda thing: thing[1])
    for x, y, paint, size in standing:
        b.random = random.Random(int(x * 7919 + y))
        paint(b, x, y, size)


def chart(b, reads):
    """The whole world on a small sheet, with its mountains where there is room for them."""
    land = world(reads)
    points = 150 * land.columns / b.w
    b.rect(0, 0, b.w, b.h, 8).clip()
    shares = ground(b, land, 0, 0, points)
    outline(b, shares, SHORE, "#7f6c4c", 2.4, 0.6)
    outline(b, shares, SHORE, "#fff8e2", 1.2, 0.9)
    mountains = [(column, row) for row in range(land.rows) for column in range(row % 2, land.columns, 2)
                 if land.area[row][column] and not land.ground[row][column]]
    for column, row in mountains if points < 15 else ():
        x, y = land.middle(column, row)
        _, _, stone, plants = AREAS[land.area[row][column]]
        b.random = random.Random(row * 100 + column)
        peak(b, x / points, (y + 40) / points, 190 / points, stone, plants == "snowy")
    b.ctx.reset_clip()
    b.rect(1.5, 1.5, b.w - 3, b.h - 3, 8).stroke("golddeep", 3, keep=True).stroke("goldlight", 1.4)
