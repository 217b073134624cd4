#!/usr/bin/python3
"""A contact sheet for looking: sheet.py FOLDER|FILE… out.png. Pictures too large for their field are shown smaller."""

import pathlib
import sys

sys.path.insert(0, str(pathlib.Path(__file__).resolve().parent))
sys.dont_write_bytecode = True

import cairo  # noqa: E402

from paint.brush import PLAIN_FONT, Brush  # noqa: E402

FIELD, LABEL, WIDTH = 150, 16, 1500


def pictures(arguments):
    for argument in map(pathlib.Path, arguments):
        yield from sorted(argument.glob("*.png")) if argument.is_dir() else [argument]


def main():
    *sources, target = sys.argv[1:]
    surfaces = [(path.stem, cairo.ImageSurface.create_from_png(str(path))) for path in pictures(sources)]
    places, x, y, line = [], 0, 0, 0
    for name, surface in surfaces:
        scale = min(1, 600 / surface.get_width(), 340 / surface.get_height())
        w, h = max(FIELD if len(name) > 12 else 90,
                   surface.get_width() * scale + 10), surface.get_height() * scale + LABEL + 8
        if x + w > WIDTH:
            x, y, line = 0, y + line, 0
        places.append((x, y, scale))
        x, line = x + w, max(line, h)
    sheet = Brush(WIDTH, y + line)
    sheet.rect(0, 0, sheet.w, sheet.h).fill("#8fa3a0")
    for (name, surface), (x, y, scale) in zip(surfaces, places):
        with sheet.at(x + 4, y + 4, scale):
            sheet.ctx.set_source_surface(surface)
            sheet.ctx.paint()
        with sheet.at(x + 4, y + 4 + surface.get_height() * scale + 11):
            sheet.ctx.select_font_face(PLAIN_FONT)
            sheet.ctx.set_font_size(10)
            sheet.ctx.set_source_rgb(0.1, 0.1, 0.1)
            sheet.ctx.move_to(0, 0)
            sheet.ctx.show_text(name)
    sheet.surface.write_to_png(target)


if __name__ == "__main__":
    main()
