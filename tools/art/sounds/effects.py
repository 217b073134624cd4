"""Short sounds of the interface and of battles."""

from sounds.tones import Tape, bell, drum, flute, note, pluck, slide, whoosh


def tap():
    return Tape(0.16).add(drum(420, 0.12, 0.5)).add(pluck(note(4, 1), 0.16, 0.3), 0, 0.4)


def run(steps, gap=0.07, octave=0, ring=0.9, soft=0.35):
    """A quick run over the strings."""
    tape = Tape(gap * len(steps) + ring)
    for i, step in enumerate(steps):
        tape.add(pluck(note(step, octave), ring, soft), i * gap, 0.8)
    return tape.room()


def chime(steps, gap=0.09, octave=1, ring=1.1):
    tape = Tape(gap * len(steps) + ring)
    for i, step in enumerate(steps):
        tape.add(bell(note(step, octave), ring), i * gap, 0.6)
    return tape.room()


def breeze(seconds=0.4, low=400, high=2400):
    return Tape(seconds + 0.05).add(whoosh(seconds, low, high))


def call(steps=(0, 2, 4), gap=0.22):
    """A few notes of the flute."""
    tape = Tape(gap * len(steps) + 0.8)
    for i, step in enumerate(steps):
        tape.add(flute(note(step, 0), gap * 1.5 if i + 1 < len(steps) else 0.8), i * gap, 0.6)
    return tape.room()


def strike(pitch=90, snap=0.8, air=True):
    """A blow that lands."""
    tape = Tape(0.55)
    if air:
        tape.add(whoosh(0.16, 700, 3000), 0, 0.7)
    return tape.add(drum(pitch, 0.35, snap), 0.12 if air else 0, 1)


def spell(steps=(0, 3, 5, 7), low=300, high=1800):
    tape = Tape(1.3).add(whoosh(0.9, low, high), 0, 0.5)
    for i, step in enumerate(steps):
        tape.add(bell(note(step, 1), 0.8), 0.1 + 0.08 * i, 0.35)
    return tape.room()


def fall():
    return Tape(0.9).add(slide(420, 90, 0.5), 0, 0.6).add(drum(60, 0.5, 0.5), 0.42, 1)


def shot(start=1500, end=500):
    return Tape(0.35).add(slide(start, end, 0.3), 0, 0.5).add(whoosh(0.25, 900, 3200), 0, 0.8)
