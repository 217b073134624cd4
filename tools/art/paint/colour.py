"""The one palette of the stand-in art: ink, jade and gold on warm paper."""

NAMED = {
    "ink": "#2e3440",
    "inksoft": "#5b5a5e",
    "paper": "#f7efdd",
    "paperdeep": "#ebdcbc",
    "papershade": "#cdb78d",
    "wood": "#7a5539",
    "brown": "#6a4a39",
    "jade": "#4f9d88",
    "jadelight": "#a9d8c6",
    "jadedeep": "#2a5f57",
    "gold": "#cf9f4a",
    "goldlight": "#f6e0a5",
    "golddeep": "#8c6427",
    "cinnabar": "#c9553f",
    "rose": "#e4a0a0",
    "sky": "#a8cfdc",
    "violet": "#8f7cc0",
    "white": "#ffffff",
    "black": "#000000",
    "grey": "#9c9c9c",
}

# The five grades as players know them, a little warmer so that they sit on paper.
QUALITY = {1: "#a3a29c", 2: "#69bf86", 3: "#57a0ea", 4: "#ad66ea", 5: "#f2b04a"}


def rgba(colour, alpha=None):
    """A name, "#rrggbb", "#rrggbbaa" or a tuple as four numbers from 0 to 1."""
    if isinstance(colour, int):
        colour = QUALITY[colour]
    if isinstance(colour, str):
        digits = NAMED.get(colour, colour).lstrip("#")
        if len(digits) not in (6, 8):
            raise ValueError(f"unknown colour {colour!r}")
        colour = tuple(int(digits[i:i + 2], 16) / 255 for i in range(0, len(digits), 2))
    red, green, blue = colour[:3]
    return red, green, blue, alpha if alpha is not None else (colour[3] if len(colour) > 3 else 1.0)


def mix(first, second, share):
    a, b = rgba(first), rgba(second)
    return tuple(x + (y - x) * share for x, y in zip(a, b))


def lighter(colour, share=0.3):
    return mix(colour, (1, 0.98, 0.92, rgba(colour)[3]), share)


def darker(colour, share=0.3):
    return mix(colour, (0.16, 0.13, 0.17, rgba(colour)[3]), share)
