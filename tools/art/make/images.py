"""Single pictures: {"name", "draw": "module.function", "size": [w, h], …parameters}."""

import ctypes
import importlib

from make.job import Job
from paint.brush import Brush, seed_of

_own = {"name", "draw", "size", "slice"}


def job(folder, spec, source):
    name = spec["name"] if "." in spec["name"][-5:] else spec["name"] + ".png"
    path = f"{folder}/{name}" if folder else name
    width, height = spec["size"]
    return Job(path, "images", spec, source, cost=width * height)


def make(job, out):
    brush = paint(job.spec, job.name)
    target = out / job.name
    if target.suffix == ".jpg":
        write_jpg(brush, target)
    else:
        brush.surface.write_to_png(str(target))


def paint(spec, seed):
    module, function = spec["draw"].split(".")
    brush = Brush(*spec["size"], seed_of(seed))
    parameters = {key: value for key, value in spec.items() if key not in _own}
    getattr(importlib.import_module(f"templates.{module}"), function)(brush, **parameters)
    return brush


def write_jpg(brush, target, quality=88):
    """Through the library that the client reads pictures with."""
    sdl = ctypes.CDLL("libSDL2-2.0.so.0")
    image = ctypes.CDLL("libSDL2_image-2.0.so.0")
    sdl.SDL_CreateRGBSurfaceWithFormatFrom.restype = ctypes.c_void_p
    brush.surface.flush()
    data = brush.surface.get_data()
    pixels = (ctypes.c_char * len(data)).from_buffer(data)
    rgb888 = 0x16161804
    surface = sdl.SDL_CreateRGBSurfaceWithFormatFrom(pixels, brush.w, brush.h, 32, brush.surface.get_stride(), rgb888)
    if not surface or image.IMG_SaveJPG(ctypes.c_void_p(surface), str(target).encode(), quality) != 0:
        raise OSError(f"cannot write {target}")
    sdl.SDL_FreeSurface(ctypes.c_void_p(surface))
