"""Sounds: {"name": path, "draw": "module.function", …parameters}, written by the library that the client reads with."""

import ctypes
import importlib

from make.job import Job
from sounds.tones import RATE

_own = {"name", "draw"}
_formats = {".ogg": 0x200000 | 0x60, ".wav": 0x010000 | 0x02}


class _Info(ctypes.Structure):
    _fields_ = [("frames", ctypes.c_int64), ("rate", ctypes.c_int), ("channels", ctypes.c_int),
                ("format", ctypes.c_int), ("sections", ctypes.c_int), ("seekable", ctypes.c_int)]


def job(folder, spec, source):
    return Job(f"{folder}/{spec['name']}.ogg",
               "sounds",
               spec,
               source,
               cost=1e9 if spec["draw"] == "music.song" else 1e5)


def make(job, out):
    module, function = job.spec["draw"].split(".")
    tape = getattr(importlib.import_module(f"sounds.{module}"),
                   function)(**{k: v
                                for k, v in job.spec.items() if k not in _own})
    write(tape.samples(), out / job.name)


def write(samples, path):
    library = ctypes.CDLL("libsndfile.so.1")
    library.sf_open.restype = ctypes.c_void_p
    library.sf_write_short.restype = ctypes.c_int64
    info = _Info(0, RATE, 1, _formats[path.suffix])
    file = library.sf_open(str(path).encode(), 0x20, ctypes.byref(info))
    if not file:
        raise OSError(f"cannot write {path}")
    data = (ctypes.c_short * len(samples)).from_buffer(samples)
    # In pieces: the coder keeps a whole call on the stack.
    for start in range(0, len(samples), 4096):
        count = min(4096, len(samples) - start)
        if library.sf_write_short(ctypes.c_void_p(file), ctypes.byref(data, start * 2), ctypes.c_int64(count)) != count:
            raise OSError(f"cannot write {path}")
    library.sf_close(ctypes.c_void_p(file))
