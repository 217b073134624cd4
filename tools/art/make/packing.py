"""The pixels of a picture packed with LZ4, beside its PNG: the client unpacks them many times faster."""

import ctypes
import functools
import struct

import cairo

ENDING = ".lz4"


def is_packed(picture):
    packed = picture.with_name(picture.name + ENDING)
    return packed.exists() and packed.stat().st_mtime_ns >= picture.stat().st_mtime_ns


def pack(picture):
    """In a worker. Width and height, then premultiplied colours; their form is told in the client's pixels.h."""
    surface = cairo.ImageSurface.create_from_png(str(picture))
    if surface.get_format() != cairo.FORMAT_ARGB32:
        plain = cairo.ImageSurface(cairo.FORMAT_ARGB32, surface.get_width(), surface.get_height())
        context = cairo.Context(plain)
        context.set_source_surface(surface)
        context.paint()
        surface = plain
    surface.flush()
    colours = bytearray(surface.get_data())
    colours[0::4], colours[2::4] = colours[2::4], colours[0::4]  # blue and red change places
    size = struct.pack("<II", surface.get_width(), surface.get_height())
    picture.with_name(picture.name + ENDING).write_bytes(size + _compress(bytes(colours)))


def _compress(data):
    room = _library().LZ4_compressBound(len(data))
    packed = ctypes.create_string_buffer(room)
    good = 9
    length = _library().LZ4_compress_HC(data, packed, len(data), room, good)
    if length <= 0:
        raise OSError("LZ4 does not pack it")
    return packed.raw[:length]


@functools.cache
def _library():
    return ctypes.CDLL("liblz4.so.1")
