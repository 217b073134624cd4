"""The little faces of the chat."""

from paint.colour import darker, lighter
from paint.motifs import draw_motif

# Lines of eyes and mouth in a box of 100, and what is added: a motif with its colour, place and size.
MOODS = {
    "smile": ["M26 44 C30 36 38 36 42 44 M58 44 C62 36 70 36 74 44", "M30 60 C38 76 62 76 70 60"],
    "laugh": ["M26 36 L40 44 L26 50 M74 36 L60 44 L74 50", "M28 58 L72 58 C68 86 32 86 28 58 Z"],
    "wink": ["M26 44 L42 44 M66 38 L66 48", "M34 62 C44 74 60 72 68 60"],
    "shy": ["M26 42 C30 50 38 50 42 42 M58 42 C62 50 70 50 74 42", "M42 66 C46 70 54 70 58 66"],
    "love": ["", "M32 62 C40 76 60 76 68 62", ("heart", "cinnabar", 32, 42, 24), ("heart", "cinnabar", 68, 42, 24)],
    "cool": ["M20 36 L80 36 L76 52 L58 52 L52 40 L48 40 L42 52 L24 52 Z", "M38 66 C48 72 58 70 66 62"],
    "cry": ["M26 42 L42 42 M58 42 L74 42", "M34 74 C40 62 60 62 66 74", ("dew", "sky", 30, 62, 24),
            ("dew", "sky", 70, 62, 24)],
    "sad": ["M34 40 L34 48 M66 40 L66 48", "M34 72 C42 60 58 60 66 72"],
    "angry": ["M24 32 L42 42 M76 32 L58 42 M36 48 L36 50 M64 48 L64 50", "M34 70 L44 64 L56 70 L66 64"],
    "shock": ["M32 36 L32 46 M68 36 L68 46", "M50 58 C62 58 62 80 50 80 C38 80 38 58 50 58 Z"],
    "sleep": ["M24 46 C30 52 36 52 42 46 M58 46 C64 52 70 52 76 46", "M44 66 L56 66", ("moon", "gold", 80, 20, 30)],
    "think": ["M34 38 L34 46 M66 34 L66 42", "M38 68 L62 62", ("question", "jade", 82, 22, 30)],
}


def face(b, mood, colour="#f6c650"):
    """A round face that shows a mood."""
    x, y, r = b.w / 2, b.h / 2, min(b.w, b.h) / 2 - 2
    b.oval(x, y, r).fill(b.round(x - r * 0.3, y - r * 0.4, r * 1.5, lighter(colour, 0.55), colour, darker(colour, 0.15)),
                         keep=True).stroke(darker(colour, 0.45), 1.4)
    eyes, mouth, *extras = MOODS[mood]
    unit = r / 50
    with b.at(x - r, y - r, unit):
        for blush in (20, 80):
            b.oval(blush, 58, 8, 5).fill("#e9785a", 0.45)
        for lines in filter(None, (eyes, mouth)):
            b.path(lines)
            if lines.endswith("Z"):
                b.fill("#5b2f1c", keep=True)
            b.stroke("#5b2f1c", 6)
        for motif, tone, left, top, size in extras:
            draw_motif(b, motif, left, top, size, tone, "ink", 3)
