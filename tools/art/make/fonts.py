"""Bitmap fonts in the form of ARCHITECTURE.md: {"name", "characters", "size", "colour", "outline"}."""

from make.job import Job
from paint.brush import SIGN_FONT, Brush, ramp
from paint.colour import darker, lighter

import cairo


def job(folder, spec, source):
    name = f"{folder}/{spec['name']}"
    return Job(name + ".fnt", "fonts", spec, source, [name + ".fnt", name + ".png"], cost=1e4)


def make(job, out):
    size, colour, outline = job.spec["size"], job.spec["colour"], job.spec["outline"]
    edge = size * 0.09
    height = round(size * 1.15)
    widths = [round(_width(character, size) + 2 * edge + 2) for character in job.spec["characters"]]
    sheet = Brush(sum(widths), height)
    lines, x = [f"picture {job.spec['name']}.png", f"height {height}"], 0
    for character, width in zip(job.spec["characters"], widths):
        gold = ramp(cairo.LinearGradient(0, height * 0.1, 0, height * 0.9), lighter(colour, 0.7), colour,
                    darker(colour, 0.15))
        _write(sheet, character, x + edge + 1, height, size, outline, edge, gold)
        lines.append(f"{character} {x} 0 {width} {height} {round(width - edge)}")
        x += width
    target = out / job.name
    sheet.surface.write_to_png(str(target.with_suffix(".png")))
    target.write_text("\n".join(lines) + "\n")


def _select(ctx, size):
    ctx.select_font_face(SIGN_FONT, cairo.FONT_SLANT_ITALIC, cairo.FONT_WEIGHT_BOLD)
    ctx.set_font_size(size)


def _width(character, size):
    ctx = Brush(1, 1).ctx
    _select(ctx, size)
    return ctx.text_extents(character).x_advance


def _write(brush, character, x, height, size, outline, edge, colour):
    """All characters on one baseline."""
    _select(brush.ctx, size)
    brush.ctx.move_to(x, height * 0.82)
    brush.ctx.text_path(character)
    brush.stroke(outline, edge * 2, keep=True).fill(colour)
