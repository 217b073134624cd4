"""Single tones by calculation, and a tape to lay them on."""

import math
import random
from array import array

RATE = 22050


class Tape:
    """Mono sound of a fixed length. On a loop whatever rings on past the end goes on at the start."""

    def __init__(self, seconds, loop=False):
        self.data = array("d", bytes(8 * int(seconds * RATE)))
        self.loop = loop

    def add(self, tone, at=0.0, gain=1.0):
        start, size, data = int(at * RATE), len(self.data), self.data
        for i, value in enumerate(tone if self.loop else tone[:max(0, size - start)]):
            data[(start + i) % size] += value * gain
        return self

    def room(self, delay=0.11, share=0.28, rounds=3):
        """A few dull echoes."""
        for _ in range(rounds):
            before, shift, low = array("d", self.data), int(delay * RATE), 0.0
            for i in range(0 if self.loop else shift, len(before)):
                low += 0.4 * (before[i - shift] - low)
                self.data[i] += low * share
            delay, share = delay * 1.37, share * 0.6
        return self

    def samples(self, peak=0.7):
        loudest = max(max(self.data), -min(self.data), 1e-9)
        scale = 32767 * peak / loudest
        return array("h", (int(value * scale) for value in self.data))


def pluck(pitch, seconds=1.8, soft=0.5, seed=1):
    """A plucked string: noise that runs round a short line and grows dull."""
    chance = random.Random(seed + int(pitch * 10))
    size = int(RATE / pitch)
    line, low = [], 0.0
    for _ in range(size):
        low += (1 - soft) * (chance.uniform(-1, 1) - low)
        line.append(low)
    middle = sum(line) / size
    line = [value - middle for value in line]
    speed = pitch * (size - 0.5) / RATE  # the line is a whole number of samples, the tone is not
    out, at, place, before, value = array("d"), 0, 0.0, 0.0, line[0]
    for _ in range(int(seconds * RATE)):
        out.append(before + (value - before) * place)
        place += speed
        while place >= 1:
            place -= 1
            following = at + 1 if at + 1 < size else 0
            before, value = value, line[following]
            line[at] = 0.498 * (line[at] + line[following])
            at = following
    return faded(out, 0.002, 0.15)


def flute(pitch, seconds=1.0, breath=0.04, seed=1):
    chance, out, phase = random.Random(seed), array("d"), 0.0
    for i in range(int(seconds * RATE)):
        t = i / RATE
        phase += 2 * math.pi * pitch * (1 + 0.004 * math.sin(33 * t) * min(1, 2 * t)) / RATE
        out.append(
            math.sin(phase) + 0.28 * math.sin(2 * phase) + 0.08 * math.sin(3 * phase) + breath * chance.uniform(-1, 1))
    return faded(out, 0.09, min(0.3, seconds * 0.4))


def bell(pitch, seconds=1.2):
    partials = ((1, 1, 3), (2.76, 0.5, 5), (5.4, 0.25, 8), (8.9, 0.12, 12))
    return array("d", (sum(a * math.exp(-d * i / RATE / seconds * 1.2) * math.sin(2 * math.pi * pitch * p * i / RATE)
                           for p, a, d in partials) for i in range(int(seconds * RATE))))


def drum(pitch=70, seconds=0.5, snap=0.2, seed=1):
    chance, out, phase = random.Random(seed), array("d"), 0.0
    for i in range(int(seconds * RATE)):
        t = i / RATE
        phase += 2 * math.pi * pitch * (1 + 1.6 * math.exp(-30 * t)) / RATE
        out.append(math.exp(-7 * t / seconds) * math.sin(phase) + snap * math.exp(-60 * t) * chance.uniform(-1, 1))
    return out


def whoosh(seconds=0.35, low=400, high=2400, seed=1):
    """Air that rushes by: noise through a filter whose pitch rises and falls."""
    chance, out, a, b = random.Random(seed), array("d"), 0.0, 0.0
    for i in range(int(seconds * RATE)):
        share = i / (seconds * RATE)
        pitch = low + (high - low) * math.sin(math.pi * share)
        f = 2 * math.sin(math.pi * pitch / RATE)
        b += f * a
        a += f * (chance.uniform(-1, 1) - b - 0.7 * a)
        out.append(a * math.sin(math.pi * share)**1.5)
    return out


def slide(start, end, seconds=0.25):
    out, phase = array("d"), 0.0
    for i in range(int(seconds * RATE)):
        share = i / (seconds * RATE)
        phase += 2 * math.pi * (start + (end - start) * share) / RATE
        out.append(math.sin(phase) * (1 - share)**1.5)
    return out


def faded(tone, attack, release):
    rise, fall, size = int(attack * RATE), int(release * RATE), len(tone)
    for i in range(min(rise, size)):
        tone[i] *= i / rise
    for i in range(min(fall, size)):
        tone[size - 1 - i] *= i / fall
    return tone


def note(step, octave=0, root=293.66, scale=(0, 2, 4, 7, 9)):
    """A step of the pentatonic scale; steps go on into the next octaves."""
    turns, place = divmod(step, len(scale))
    return root * 2**(octave + turns + scale[place] / 12)
