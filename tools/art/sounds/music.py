"""Calm loops for plucked strings, flute and drum, made up from a seed."""

import random

from sounds.tones import Tape, drum, flute, note, pluck


def _phrase(chance, beats, start, end):
    """A melody that wanders by small steps from one note to another: (beat, length, step)."""
    notes, at, step = [], 0.0, start
    while at < beats:
        length = chance.choice((0.5, 1, 1, 1.5, 2))
        length = min(length, beats - at)
        notes.append((at, length, step))
        step += chance.choice((-2, -1, -1, 1, 1, 2))
        step = max(-2, min(7, step))
        at += length
    at, length, _ = notes[-1]
    notes[-1] = (at, length, end)
    return notes


def song(seed=1, tempo=66, root=293.66, drums=0.0, wind=0.5, bars=16, drive=1):
    """Phrases in the order A A B A over broken chords; `drive` doubles the accompaniment."""
    chance, beat = random.Random(seed), 60 / tempo
    tape = Tape(bars * 4 * beat, loop=True)
    strings, winds = {}, {}
    first, second = _phrase(chance, 16, 2, 0), _phrase(chance, 16, 4, 2)
    for part, phrase in enumerate((first, first, second, first)[:bars // 4]):
        for at, length, step in phrase:
            moment = (part * 16 + at) * beat
            if step not in strings:
                strings[step] = pluck(note(step, 0, root), 2.2, 0.45)
            tape.add(strings[step], moment + chance.uniform(0, 0.012), chance.uniform(0.75, 1))
            if wind and part % 2 and length >= 1:
                key = (step, length)
                if key not in winds:
                    winds[key] = flute(note(step, 0, root), length * beat * 1.1)
                tape.add(winds[key], moment, 0.16 * wind)
    chords = ((0, 2, 5), (-1, 2, 4), (-2, 1, 4), (0, 3, 5))
    low = {}
    for bar in range(bars):
        for i in range(4 * drive):
            step = chords[bar % 4][i % 3]
            if step not in low:
                low[step] = pluck(note(step, -1, root), 2.4, 0.7)
            tape.add(low[step], (bar * 4 + i / drive) * beat, 0.42 if i else 0.6)
    if drums:
        deep, light = drum(62, 0.6, 0.15), drum(150, 0.2, 0.5)
        for i in range(bars * 8):
            if i % 8 in (0, 3, 6):
                tape.add(deep, i * beat / 2, drums)
            elif i % 2:
                tape.add(light, i * beat / 2, drums * 0.3)
    return tape.room(0.17, 0.25, 2)
