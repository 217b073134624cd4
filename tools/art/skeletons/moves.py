"""Movements that many skeletons share, as timelines."""


def sway(degrees, seconds, start=0.0):
    """To and fro; `start` shifts the beginning by a share of the round."""
    return {"turn": _wave(seconds, start, lambda v: [round(degrees * v, 2)])}


def drift(x, y, seconds, start=0.0):
    """From the place to an offset and back."""
    return {"move": _wave(seconds, start, lambda v: [round(x * (v + 1) / 2, 2), round(y * (v + 1) / 2, 2)])}


def breathe(amount, seconds, start=0.0):
    """Grows and shrinks, a little more upwards."""
    return {"scale": _wave(seconds, start, lambda v: [round(1 - amount * 0.4 * v, 3), round(1 + amount * v, 3)])}


def spin(seconds, turns=1):
    return {"turn": [[0, 0], [seconds, 360 * turns]]}


def pulse(seconds, low="ffffff40", high="ffffffff"):
    """Light that comes and goes."""
    return {"color": [[0, low, "soft"], [seconds / 2, high, "soft"], [seconds, low]]}


def pop(seconds=0.3, over=1.15):
    """Jumps into being."""
    return {"scale": [[0, 0, 0, "out"], [seconds * 0.7, over, over, "soft"], [seconds, 1, 1]]}


def _wave(seconds, start, values):
    turning = [(0.0, -1), (0.5, 1), (1.0, -1)]
    if start:
        turning = [(0.0, _at(start))] + sorted(
            ((share - start) % 1.0, v) for share, v in ((0.0, -1), (0.5, 1))) + [(1.0, _at(start))]
    return [[round(share * seconds, 3), *values(v), "soft"] for share, v in turning]


def _at(share):
    """Roughly where the wave is at a share of its round."""
    return -1 + 4 * share if share < 0.5 else 3 - 4 * share
