"""Skeletons: {"name": path, "draw": "module.function", …parameters}. A function of skeletons/ builds a Figure; this
packs its pictures into one atlas and writes both files in the form of engine/skeleton/FORM.md."""

import importlib
import json

import cairo

from make.job import Job
from paint.brush import Brush, seed_of

_own = {"name", "draw", "cost"}


def job(folder, spec, source):
    name = f"{folder}/{spec['name']}" if folder else spec["name"]
    return Job(name + ".json", "skeletons", spec, source, [name + end for end in (".json", ".atlas", ".png")],
               spec.get("cost", 1e6))


def make(job, out):
    module, function = job.spec["draw"].split(".")
    figure = Figure(seed_of(job.name))
    getattr(importlib.import_module(f"skeletons.{module}"),
            function)(figure, **{k: v
                                 for k, v in job.spec.items() if k not in _own})
    stem = (out / job.name).with_suffix("")
    sheet, images = pack(figure.pictures)
    sheet.surface.write_to_png(f"{stem}.png")
    _write(stem.with_suffix(".atlas"), {"picture": stem.name + ".png", "points": figure.points, "images": images})
    _write(stem.with_suffix(".json"),
           {"bones": figure.bones, "slots": figure.slots, "pieces": figure.pieces, "animations": figure.animations})


def _write(path, content):
    path.write_text(json.dumps(content, ensure_ascii=False, separators=(",", ":")))


class Figure:
    """A skeleton in the making. Places are points with y up."""

    def __init__(self, seed=0):
        self.seed = seed
        self.points = 1  # the size of a picture's pixel
        self.bones, self.slots, self.pieces, self.animations, self.pictures = [], [], {}, {}, {}

    def bone(self, name, parent=None, at=(0, 0), turn=0, scale=(1, 1)):
        entry = {"name": name, "at": _short(at)}
        if parent:
            entry["parent"] = parent
        if turn:
            entry["turn"] = turn
        if tuple(scale) != (1, 1):
            entry["scale"] = _short(scale)
        self.bones.append(entry)

    def picture(self, name, brush, origin):
        """A painted piece; `origin` is the pixel, from the upper left, that lies on the bone."""
        x, y, w, h = ink_box(brush)
        cut = Brush(w, h)
        cut.paste(brush, -x, -y)
        self.pictures[name] = cut
        self.pieces[name] = {
            "at": _short(((x + w / 2 - origin[0]) * self.points, (origin[1] - y - h / 2) * self.points))
        }

    def again(self, name, image, at=(0, 0), turn=0, scale=(1, 1)):
        """Another piece of a picture that is already there."""
        self.pieces[name] = {"image": image, "at": _short(at), "turn": turn, "scale": _short(scale)}

    def slot(self, name, bone, shows=None, additive=False, color=None):
        entry = {"name": name, "bone": bone}
        if shows:
            entry["shows"] = shows
        if additive:
            entry["additive"] = True
        if color:
            entry["color"] = color
        self.slots.append(entry)

    def part(self, name, parent, at, brush, origin, **slot):
        """A bone with a slot and a picture of one name."""
        self.bone(name, parent, at)
        self.picture(name, brush, origin)
        self.slot(name, name, name, **slot)

    def animate(self, name, length, bones=None, slots=None, events=None):
        entry = {"length": length}
        if bones:
            entry["bones"] = bones
        if slots:
            entry["slots"] = slots
        if events:
            entry["events"] = events
        self.animations[name] = entry


def _short(numbers):
    return [round(n, 2) for n in numbers]


def ink_box(brush):
    """The part of a picture that is not empty."""
    brush.surface.flush()
    stride, data = brush.surface.get_stride(), bytes(brush.surface.get_data())
    left, right, top, bottom = brush.w, 0, None, 0
    for y in range(brush.h):
        row = data[y * stride:y * stride + brush.w * 4]
        ink = row.lstrip(b"\0")
        if ink:
            top = y if top is None else top
            bottom = y + 1
            left = min(left, (len(row) - len(ink)) // 4)
            right = max(right, (len(row.rstrip(b"\0")) + 3) // 4)
    return (0, 0, 1, 1) if top is None else (left, top, right - left, bottom - top)


def pack(pictures, gap=3):
    """All pictures on one sheet, in shelves of falling height."""
    if not pictures:  # it only carries other things
        return Brush(1, 1), {}
    ordered = sorted(pictures.items(), key=lambda item: -item[1].h)
    area = sum((p.w + gap) * (p.h + gap) for p in pictures.values())
    width = max(max(p.w for p in pictures.values()) + 2 * gap, int(area**0.5 * 1.1))
    places, x, y, shelf = {}, gap, gap, 0
    for name, picture in ordered:
        if x + picture.w + gap > width:
            x, y, shelf = gap, y + shelf + gap, 0
        places[name] = (x, y, picture.w, picture.h)
        x, shelf = x + picture.w + gap, max(shelf, picture.h)
    sheet = Brush(width, y + shelf + gap)
    for name, (px, py, w, h) in places.items():
        _bleed(sheet, pictures[name], px, py, w, h)
        sheet.paste(pictures[name], px, py)
    return sheet, places


def _bleed(sheet, picture, x, y, w, h):
    """Repeats the edge once around, so that smoothing finds no gap at the rim of full pictures."""
    c = sheet.ctx
    c.save()
    c.set_fill_rule(cairo.FILL_RULE_EVEN_ODD)
    c.rectangle(x - 1, y - 1, w + 2, h + 2)
    c.rectangle(x, y, w, h)
    c.clip()
    for dx, dy in ((-1, 0), (1, 0), (0, -1), (0, 1)):
        sheet.paste(picture, x + dx, y + dy)
    c.restore()
