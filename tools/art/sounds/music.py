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


# What a phrase begins and ends on, and the chords below it, a bar each.
_PHRASES = [(2, 0), (4, 2), (5, 2), (3, 0), (0, 4), (6, 0)]
_CHORDS = [((0, 2, 5), (-1, 2, 4), (-2, 1, 4), (0, 3, 5)), ((-2, 0, 3), (0, 2, 4), (-1, 1, 4), (-3, 0, 2)),
           ((-3, 0, 2), (-2, 1, 3), (0, 2, 5), (-1, 2, 4))]
PHRASE = 16  # beats


def song(seed=1, tempo=66, root=293.66, drums=0.0, wind=0.5, form="AABA", drive=1):
    """A phrase for each letter of `form` over broken chords; where it is a small one, the flute has the melody alone.
    `drive` doubles the accompaniment."""
    chance, beat = random.Random(seed), 60 / tempo
    tape = Tape(len(form) * PHRASE * beat, loop=True)
    strings, winds, low = {}, {}, {}
    phrases = {letter: _phrase(chance, PHRASE, *ends) for letter, ends in zip(sorted(set(form.upper())), _PHRASES)}
    for part, letter in enumerate(form):
        alone = letter.islower()
        for at, length, step in phrases[letter.upper()]:
            moment = (part * PHRASE + at) * beat
            if not alone:
                if step not in strings:
                    strings[step] = pluck(note(step, 0, root), 2.2, 0.45)
                tape.add(strings[step], moment + chance.uniform(0, 0.012), chance.uniform(0.75, 1))
            if wind and (alone or part % 2 and length >= 1):
                key = (step, length)
                if key not in winds:
                    winds[key] = flute(note(step, 0, root), length * beat * 1.1)
                tape.add(winds[key], moment, 0.15 if alone else 0.16 * wind)
    for part, letter in enumerate(form):
        chords = _CHORDS[(ord(letter.upper()) - ord("A")) // 2]
        for i in range(PHRASE * drive):
            step = chords[i // (4 * drive)][i % (4 * drive) % 3]
            if step not in low:
                low[step] = pluck(note(step, -1, root), 2.4, 0.7)
            tape.add(low[step], (part * PHRASE + i / drive) * beat, 0.42 if i % (4 * drive) else 0.6)
    if drums:
        deep, light = drum(62, 0.6, 0.15), drum(150, 0.2, 0.5)
        for i in range(len(form) * PHRASE * 2):
            if i % 8 in (0, 3, 6):
                tape.add(deep, i * beat / 2, drums)
            elif i % 2:
                tape.add(light, i * beat / 2, drums * 0.3)
    return tape.room(0.17, 0.25, 2)
