"""Scenery in layers, far to near: sky, mist, ridges, water, pines, rocks, blossom."""

import math

from paint.colour import darker, lighter, mix, rgba


def sky(b, top="#5d8ba3", middle="#b9d6cf", low="#f9e6c2", horizon=None):
    b.rect(0, 0, b.w, b.h).fill(b.down_stops((0, top), (0.55, middle), (1, low), y1=horizon or b.h))


def sun(b, x, y, radius, colour="#fff3cf"):
    b.glow(x, y, radius * 5, colour, 0.75)
    b.oval(x, y, radius).fill(colour, 0.95)


def hills(b, base, height, count, seed_shift=0.0):
    """A skyline from left to right: rounded peaks of mixed height, as points."""
    points, step = [], 14
    peaks = []
    for i in range(count + 2):
        peaks.append(((i - 0.5 + b.random.uniform(-0.3, 0.3)) * b.w / count, b.random.uniform(0.45, 1.0) * height,
                      b.w / count * b.random.uniform(0.45, 0.85)))
    x = -step
    while x <= b.w + step:
        y = 0.0
        for px, ph, pw in peaks:
            d = abs(x - px) / pw
            if d < 1:
                y = max(y, ph * (0.5 + 0.5 * math.cos(math.pi * d))**0.8)
        points.append((x, base - y - b.random.uniform(0, height * 0.025)))
        x += step
    return points


def ridge(b, points, colour, mist, bottom, strokes=1.0):
    """Mountains below a skyline; they fade into mist towards the bottom and carry brushed folds."""
    c = b.ctx
    top = min(y for _, y in points)
    c.save()
    c.new_path()
    b.curve(*points)
    c.line_to(b.w + 20, bottom)
    c.line_to(-20, bottom)
    c.close_path()
    tone = rgba(mist)
    b.fill(b.down_stops((0, lighter(colour, 0.06)), (0.35, colour), (0.75, (*tone[:3], 0.9)), (1, (*tone[:3], 0)),
                        y0=top,
                        y1=bottom),
           keep=True)
    c.clip()
    for i in range(1, len(points) - 1):
        x, y = points[i]
        slope = points[i + 1][1] - points[i - 1][1]
        for _ in range(2 if strokes > 0 else 0):
            length = b.random.uniform(0.15, 0.5) * (bottom - y) * 0.6
            lean = (1 if slope > 0 else -1) * b.random.uniform(0.15, 0.5) * length
            sx = x + b.random.uniform(-7, 7)
            b.curve((sx, y + 2), (sx + lean * 0.35, y + length * 0.45), (sx + lean, y + length))
            b.stroke(
                darker(colour, 0.5) if slope > 0 else lighter(colour, 0.5), b.random.uniform(1, 3.4), 0.13 * strokes)
    c.restore()
    b.curve(*points).stroke(lighter(colour, 0.55), 1.6, 0.5)


def mist(b, y, height, alpha=0.7, colour="#fdf3df", count=None):
    """A bank of drifting mist."""
    for _ in range(count or b.w // 90):
        b.glow(b.random.uniform(-40, b.w + 40), y + b.random.uniform(-height / 2, height / 2),
               b.random.uniform(90, 240), colour, alpha * b.random.uniform(0.25, 0.6), b.random.uniform(0.14, 0.3))


def cloud(b, x, y, size, colour="#fffaf0", shade="#cfdcdc", alpha=0.95):
    """A drawn cloud with a flat foot."""
    lumps = [(0, -0.1, 0.26), (-0.3, 0, 0.2), (0.28, 0.01, 0.21), (-0.52, 0.07, 0.13), (0.53, 0.08, 0.13),
             (0.12, -0.18, 0.2)]
    c = b.ctx
    c.push_group()
    for px, py, r in lumps:
        b.oval(x + px * size, y + py * size, r * size).fill(b.down(colour, shade, y - size * 0.35, y + size * 0.22))
    b.rect(x - size * 0.64, y + size * 0.05, size * 1.28, size * 0.15,
           size * 0.075).fill(b.down(colour, shade, y - size * 0.35, y + size * 0.22))
    for px, py, r in lumps[:3]:
        b.ctx.new_sub_path()
        b.ctx.arc(x + px * size, y + py * size, r * size * 0.72, math.pi * 1.05, math.pi * 1.75)
        b.stroke("white", size * 0.02, 0.9)
    c.pop_group_to_source()
    c.paint_with_alpha(alpha)


def water(b, top, bottom, colour="#7fb9b7", shine="#fdf4dc"):
    b.rect(0, top, b.w, bottom - top).fill(b.down(lighter(colour, 0.4), darker(colour, 0.12), top, bottom))
    for _ in range(int(b.w * (bottom - top) / 2600)):
        y = top + (bottom - top) * b.random.random()**1.4
        near = (y - top) / (bottom - top)
        length = (14 + 80 * near) * b.random.uniform(0.5, 1.3)
        x = b.random.uniform(-20, b.w)
        b.curve((x, y), (x + length * 0.3, y - 1.2 - near), (x + length * 0.7, y + 1 + near), (x + length, y))
        b.stroke(shine if b.random.random() < 0.6 else darker(colour, 0.4), 0.8 + 1.4 * near,
                 b.random.uniform(0.15, 0.45))


def ground(b, points, colour="#8fb479", depth=120, edge="#dfe9b4", earth="#8d7b58"):
    """A bank seen from slightly above: a lit rim of grass and earth that darkens downwards."""
    c = b.ctx
    c.save()
    c.new_path()
    b.curve(*points)
    c.line_to(points[-1][0], b.h + 10)
    c.line_to(points[0][0], b.h + 10)
    c.close_path()
    top = min(y for _, y in points)
    b.fill(b.down_stops((0, lighter(colour, 0.25)), (0.3, colour), (1, mix(colour, earth, 0.75)),
                        y0=top,
                        y1=top + depth * 1.6),
           keep=True)
    c.clip()
    for _ in range(int((points[-1][0] - points[0][0]) * depth / 900)):
        x, y = b.random.uniform(points[0][0], points[-1][0]), top + depth * 1.5 * b.random.random()
        size = b.random.uniform(3, 8)
        for lean in (-0.5, 0, 0.5):
            c.move_to(x, y)
            c.line_to(x + lean * size, y - size)
        b.stroke(darker(colour, 0.35) if b.random.random() < 0.5 else edge, 1.1, 0.35)
    c.restore()
    b.curve(*points).stroke(edge, 3, 0.8)


def rock(b, x, y, size, colour="#8c938c"):
    """A garden stone standing on y."""
    r = b.random.uniform
    shape = [(x - size * 0.5, y), (x - size * 0.46, y - size * r(0.3, 0.45)), (x - size * 0.2, y - size * r(0.6, 0.75)),
             (x + size * 0.1, y - size * r(0.7, 0.95)), (x + size * 0.36, y - size * r(0.35, 0.6)),
             (x + size * 0.52, y - size * 0.08), (x + size * 0.5, y)]
    b.poly(*shape).fill(b.down(lighter(colour, 0.35), darker(colour, 0.3), y - size * 0.9, y),
                        keep=True).stroke(darker(colour, 0.6), 2, 0.7)
    b.poly(shape[1], shape[2], shape[3], (x, y - size * 0.4)).fill("white", 0.22)
    for _ in range(3):
        sx = x + size * r(-0.3, 0.3)
        b.curve((sx, y - size * r(0.35, 0.55)), (sx + size * r(-0.1, 0.1), y - size * 0.25),
                (sx + size * r(-0.15, 0.15), y - 3)).stroke(darker(colour, 0.55), 1.6, 0.4)


def _trunk(b, x, y, height, lean, width, colour="#6b4a35"):
    top = (x + lean * height, y - height)
    middle = (x + lean * height * 0.15, y - height * 0.5)
    c = b.ctx
    c.new_path()
    root, knee = width * 0.95, y - width * 0.9  # it widens towards the ground
    c.move_to(x - root, y)
    c.curve_to(x - width * 0.6, y - width * 0.1, x - width * 0.48, y - width * 0.4, x - width * 0.46, knee)
    c.curve_to(middle[0] - width * 0.5, middle[1], middle[0] - width * 0.2, middle[1], top[0] - width * 0.16, top[1])
    c.line_to(top[0] + width * 0.16, top[1])
    c.curve_to(middle[0] + width * 0.35, middle[1], middle[0] + width * 0.5, middle[1], x + width * 0.46, knee)
    c.curve_to(x + width * 0.48, y - width * 0.4, x + width * 0.6, y - width * 0.1, x + root, y)
    c.curve_to(x + width * 0.4, y + width * 0.25, x - width * 0.4, y + width * 0.25, x - root, y)
    c.close_path()
    b.fill(b.across(lighter(colour, 0.25), darker(colour, 0.25), x0=x - width, x1=x + width),
           keep=True).stroke(darker(colour, 0.5), 1.5, 0.8)
    return top


def pine(b, x, y, height, colour="#3f7a62", lean=None):
    """An old pine: flat cushions of needles on a bent trunk."""
    lean = b.random.uniform(-0.25, 0.25) if lean is None else lean
    _trunk(b, x, y, height * 0.92, lean, height * 0.09)
    for share, width, side in ((0.5, 0.3, -1), (0.6, 0.34, 1), (0.74, 0.32, -0.7), (0.84, 0.28, 0.6), (0.98, 0.26, 0)):
        px = x + lean * height * share * 0.8 + side * height * width * 0.5
        py = y - height * share
        b.curve((x + lean * height * share * 0.6, py + height * 0.06), (px, py + 2)).stroke("#6b4a35", height * 0.025)
        w, h = height * width, height * 0.085
        b.curve((px - w, py + h * 0.5), (px - w * 0.55, py - h * 0.7), (px, py - h * 1.25),
                (px + w * 0.55, py - h * 0.7), (px + w, py + h * 0.5), (px, py + h * 0.75),
                closed=True)
        b.fill(b.down(lighter(colour, 0.35), darker(colour, 0.25), py - h * 1.3, py + h),
               keep=True).stroke(darker(colour, 0.55), 1.4, 0.7)
        for i in range(6):
            nx = px - w * 0.7 + w * 1.4 * i / 5
            b.curve((nx, py + h * 0.2), (nx + 1, py - h * 0.5)).stroke(lighter(colour, 0.6), 1.2, 0.4)


def blossom_tree(b, x, y, height, colour="#f0b3bd", lean=None):
    """A tree in full bloom."""
    lean = b.random.uniform(-0.3, 0.3) if lean is None else lean
    top = _trunk(b, x, y, height * 0.62, lean, height * 0.085)
    puffs = [(-0.3, 0.02, 0.2), (0.3, 0.04, 0.2), (-0.12, -0.14, 0.24), (0.16, -0.14, 0.24), (0, -0.32, 0.2),
             (-0.44, 0.12, 0.13), (0.46, 0.14, 0.13)]
    for px, py, r in puffs:
        b.curve((top[0], top[1] + height * 0.14),
                (top[0] + px * height * 0.7, top[1] + py * height)).stroke("#6b4a35", height * 0.022)
    for px, py, r in puffs:
        cx, cy, cr = top[0] + px * height, top[1] + py * height, r * height
        b.oval(cx, cy, cr).fill(
            b.down(lighter(colour, 0.35), darker(colour, 0.1), top[1] - height * 0.55, top[1] + height * 0.25))
    for px, py, r in puffs:
        for _ in range(int(260 * r)):
            angle, far = b.random.uniform(0, 2 * math.pi), r * height * math.sqrt(b.random.random())
            b.oval(top[0] + px * height + far * math.cos(angle), top[1] + py * height + far * math.sin(angle),
                   height * b.random.uniform(0.008, 0.022))
            b.fill(lighter(colour, 0.7) if b.random.random() < 0.6 else darker(colour, 0.22), 0.75)


def bamboo(b, x, y, height, colour="#6fa468"):
    for _ in range(3):
        sx, lean = x + b.random.uniform(-0.12, 0.12) * height, b.random.uniform(-0.06, 0.06)
        for i in range(7):
            y0, y1 = y - height * i / 7, y - height * (i + 1) / 7 + 2
            b.curve((sx + lean * (y - y0), y0), (sx + lean * (y - y1), y1)).stroke(darker(colour, 0.2),
                                                                                   height * 0.02).stroke(colour, 1)
            if i > 2:
                for _ in range(3):
                    leaf(b, sx + lean * (y - y1), y1, height * b.random.uniform(0.1, 0.17),
                         b.random.choice([-1, 1]) * b.random.uniform(20, 75) + 90, colour)


def leaf(b, x, y, length, turn, colour="#6fa468"):
    """A pointed leaf; a turn of 0 points to the right, 90 down."""
    with b.at(x, y, length, turn):
        b.path("M0 0 C0.3 -0.16 0.7 -0.12 1 0 C0.7 0.1 0.3 0.12 0 0 Z").fill(lighter(colour, b.random.uniform(0, 0.3)),
                                                                             0.95)


def branch(b, x, y, length, turn, colour="#f0b3bd", wood="#5e4232"):
    """A blossoming twig that reaches into the picture."""
    with b.at(x, y, 1, turn):
        b.curve((0, 0), (length * 0.3, length * 0.05), (length * 0.65, -length * 0.03),
                (length, length * 0.08)).stroke(wood, length * 0.022)
        for share, side in ((0.3, -1), (0.45, 1), (0.6, -1), (0.78, 1)):
            b.curve((length * share, 0), (length * (share + 0.12), side * length * 0.12)).stroke(wood, length * 0.01)
        for _ in range(34):
            px = length * b.random.uniform(0.15, 1.02)
            py = b.random.gauss(0.02, 0.06) * length
            size = length * b.random.uniform(0.014, 0.026)
            for i in range(5):
                b.oval(px + size * math.cos(i * 1.257), py + size * math.sin(i * 1.257),
                       size * 0.75).fill(lighter(colour, 0.25 + 0.35 * b.random.random()), 0.95)
            b.oval(px, py, size * 0.4).fill("#c9553f", 0.8)
