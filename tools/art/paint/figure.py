"""People, painted in parts on a field of 300 × 520: the pieces of portraits, skeletons and the dressed avatar are all
cut from the same figure. It stands with its feet at (150, 500), its head's middle lies at (150, 118)."""

import random
from dataclasses import dataclass, field

from paint import gear
from paint.brush import seed_of
from paint.colour import darker, lighter, mix
from paint.motifs import draw_motif

WIDTH, HEIGHT = 300, 520
SKIN = "#fbe2cf"
# Where the parts turn.
JOINTS = {
    "neck": (150, 182), "waist": (150, 262), "arm_r": (112, 206), "arm_l": (188, 206), "feet": (150, 500),
    "tail": (150, 66)
}

HAIR = ["#2f2b38", "#3b2f2c", "#51403a", "#e4e2ea", "#8aa0bd", "#4a3f66", "#a4543f", "#c98f5a", "#37505c", "#d8a7b1"]
ROBES = [("#f7f3ea", "#4f9d88"), ("#c9553f", "#f3dfae"), ("#4f86b8", "#f4f1e6"), ("#8f7cc0", "#f2e4f2"),
         ("#f3d9de", "#b96b8f"), ("#3f6a66", "#d9c48a"), ("#f6e6b8", "#b9782f"), ("#4a4a5e", "#b8a8d8"),
         ("#dfeef0", "#5a9ab0"), ("#7a9a5f", "#f3edd2"), ("#5d3f52", "#e3a36a"), ("#ffffff", "#d0a13f")]
HAIR_STYLES = ["long", "bun", "tail", "twins", "crown"]


@dataclass
class Look:
    """What a person looks like. Everything that is not said follows from the name."""
    male: bool = False
    hair: str = "#2f2b38"
    style: str = "long"
    robe: str = "#f7f3ea"
    trim: str = "#4f9d88"
    eyes: str = "#5b4a8a"
    ornament: str = "blossom"
    item: str = ""
    race: int = 4
    pattern: str = "cloud"
    mood: str = "calm"
    chance: random.Random = field(default_factory=random.Random)


def look_of(name, **known):
    chance = random.Random(seed_of(name))
    robe, trim = chance.choice(ROBES)
    look = Look(male=chance.random() < 0.5,
                hair=chance.choice(HAIR),
                style=chance.choice(HAIR_STYLES),
                robe=robe,
                trim=trim,
                eyes=chance.choice(["#5b4a8a", "#3d7a6c", "#8a5a2f", "#3f6ea8", "#a8483f", "#6a5f52"]),
                ornament=chance.choice(["blossom", "lotus", "star", "leaf", "moon", "jade"]),
                item=chance.choice(["sword", "fan", "flute", "scroll", "lantern", ""]),
                pattern=chance.choice(["cloud", "lotus", "blossom", ""]),
                mood=chance.choice(["calm", "glad", "stern"]),
                chance=chance)
    for key, value in known.items():
        setattr(look, key, value)
    if look.male:  # men tie their hair up, and none is rosy
        look.style = {"long": "bun", "twins": "tail"}.get(look.style, look.style)
        look.hair = "#3b2f2c" if look.hair == "#d8a7b1" else look.hair
    return look


def _shape(b, path, colour, shade=0.22, y0=60, y1=500, edge=2.2):
    b.path(path).fill(b.down(lighter(colour, shade * 0.8), darker(colour, shade), y0, y1), keep=True)
    b.stroke(darker(colour, 0.62), edge, 0.85)


def _both(b, draw):
    """The same on the other side."""
    draw()
    with b.at(WIDTH, 0, flip=True):
        draw()


# --- hair ---------------------------------------------------------------------------------------------------------


def hair_back(b, look):
    c = look.hair
    if look.style == "tail":
        _shape(b,
               "M140 58 C96 40 60 110 66 190 C70 250 52 290 40 318 C84 316 110 270 108 200 C108 140 120 96 158 78 Z",
               c,
               y0=40,
               y1=330)
        _shape(b, "M96 96 C88 150 92 190 104 214 L196 214 C208 190 212 150 204 96 Z", darker(c, 0.12), y0=90, y1=230)
    elif look.style == "bun" and look.male:
        _shape(b, "M94 96 C86 150 90 186 102 206 L198 206 C210 186 214 150 206 96 Z", darker(c, 0.1), y0=90, y1=220)
    elif look.style == "twins":
        _both(
            b, lambda: _shape(
                b,
                "M92 66 C56 70 50 130 62 190 C70 226 62 250 54 268 C88 260 98 214 92 170 C90 130 96 100 110 84 Z",
                c,
                y0=50,
                y1=280))
        _shape(b, "M96 96 C90 150 94 180 106 200 L194 200 C206 180 210 150 204 96 Z", darker(c, 0.12), y0=90, y1=220)
    else:
        _shape(
            b,
            "M92 92 C70 160 64 250 78 330 C84 356 100 344 112 362 C128 346 140 366 150 352 C162 368 174 346 188 362 C200 344 216 356 222 330 C236 250 230 160 208 92 Z",
            c, 0.28, 80, 370)
        for x in (98, 122, 178, 202):
            b.curve((x, 160), (x + (x - 150) * 0.14, 250), (x + (x - 150) * 0.1, 336)).stroke(lighter(c, 0.35), 2, 0.45)


def hair_top(b, look):
    c = look.hair
    if look.style in ("bun", "crown"):
        _shape(b, "M120 76 C104 14 196 14 180 76 Z", c, y0=16, y1=78)
        b.curve((132, 50), (150, 34), (170, 48)).stroke(lighter(c, 0.45), 3, 0.5)
    if look.style == "twins":
        _both(
            b, lambda: b.oval(100, 62, 23).fill(b.down(lighter(c, 0.25), darker(c, 0.15), 40, 86), keep=True).stroke(
                darker(c, 0.6), 2.2))
    if look.style == "tail":
        _shape(b, "M126 60 C122 34 178 34 174 60 Z", c, y0=30, y1=70)
        b.rect(136, 46, 28, 9, 4).fill(b.down("goldlight", look.trim, 46, 56),
                                       keep=True).stroke(darker(look.trim, 0.5), 1.4)


def hair_front(b, look):
    c = look.hair
    if look.male:
        fringe = "M92 124 C82 40 218 40 208 124 C206 108 201 98 193 92 C185 104 172 109 160 108 C165 99 163 88 157 80 C147 101 124 110 107 106 C110 101 109 97 107 94 C98 102 94 112 92 124 Z"
        lock = "M97 84 C84 118 86 158 95 192 C103 166 102 130 111 98 Z"
    else:
        fringe = "M92 126 C80 38 220 38 208 126 C207 112 203 104 197 98 C194 107 185 112 175 113 C179 105 177 96 171 90 C166 104 155 111 142 112 C146 104 144 95 139 90 C133 103 121 110 108 111 C110 105 108 101 105 98 C98 106 94 114 92 126 Z"
        lock = "M97 84 C80 134 82 196 94 240 C104 206 104 140 112 100 Z"
    _both(b, lambda: _shape(b, lock, c, 0.24, 100, 240))
    _shape(b, fringe, c, 0.26, 46, 130)
    b.curve((108, 84), (128, 70), (150, 66), (172, 70), (192, 84)).stroke(lighter(c, 0.6), 5, 0.38)
    b.curve((118, 74), (136, 66), (152, 64)).stroke("white", 2.5, 0.4)


# --- face ---------------------------------------------------------------------------------------------------------


def face(b, look):
    if look.race == 3:  # spirits have long ears
        _both(b, lambda: _shape(b, "M100 122 C84 112 68 104 60 92 C62 118 78 142 100 146 Z", SKIN, 0.1, 90, 150, 1.8))
    else:
        _both(b, lambda: b.oval(97, 130, 9, 13).fill(SKIN, keep=True).stroke(darker(SKIN, 0.45), 1.6))
    b.path("M97 108 C97 58 203 58 203 108 C203 146 178 172 150 176 C122 172 97 146 97 108 Z" if look.male else
           "M97 108 C97 58 203 58 203 108 C203 140 180 168 150 174 C120 168 97 140 97 108 Z")
    b.fill(b.down("#fff1e4", darker(SKIN, 0.05), 80, 175), keep=True).stroke(darker(SKIN, 0.5), 2)
    if not look.male:
        _both(b, lambda: b.glow(119, 146, 12, "#f2887c", 0.45, 0.6))
    _both(b, lambda: _eye(b, look))
    b.curve((148, 146), (150, 148), (152, 146)).stroke("#b9785e", 1.8, 0.7)
    if look.mood == "glad":
        b.path("M141 155 C146 164 154 164 159 155 C153 157 147 157 141 155 Z").fill("#b5443c",
                                                                                    keep=True).stroke("#7c2f2a", 1.6)
    elif look.mood == "stern":
        b.curve((144, 158), (150, 156.5), (156, 158)).stroke("#9c5145", 2.2)
    else:
        b.curve((143, 156), (150, 160), (157, 156)).stroke("#a8503f", 2.3)
    if look.race == 1:  # the heavenly carry a mark
        b.path("M150 92 C156 100 155 106 150 111 C145 106 144 100 150 92 Z").fill("#d8493a",
                                                                                  keep=True).stroke("gold", 1.2)


def _eye(b, look):
    x, y = 125, 126
    high = 10.5 if look.male else 13.5
    b.oval(x, y, 9.5, high).fill("white")
    b.ctx.save()
    b.oval(x, y, 9.5, high).clip()
    b.oval(x + 0.8, y + 0.6, 8.4,
           high - 0.4).fill(b.down(darker(look.eyes, 0.5), lighter(look.eyes, 0.45), y - high, y + high))
    b.oval(x + 0.8, y - 1, 4, high * 0.45).fill("#1d1a26")
    b.ctx.restore()
    b.oval(x - 2.6, y - high * 0.42, 3.2, 3.8).fill("white")
    b.oval(x + 4, y + high * 0.45, 1.7).fill("white", 0.9)
    b.path(
        f"M{x - 12} {y - 2} C{x - 9} {y - high - 3} {x + 7} {y - high - 4} {x + 11} {y - 4} C{x + 6} {y - high} {x - 6} {y - high} {x - 12} {y - 2} Z"
    ).fill("#2b2331", keep=True).stroke("#2b2331", 1.6)
    lift = {"stern": 4, "glad": -1}.get(look.mood, 1)
    b.curve((x - 12, y - high - 8), (x, y - high - 11),
            (x + 11, y - high - 8 + lift)).stroke(darker(look.hair, 0.2), 4.4 if look.male else 2.2, 0.85)


def beast_ears(b, look):
    """Beast folk: fox ears above the hair."""

    def ear():
        _shape(b, "M104 74 C92 40 88 22 92 8 C112 18 132 36 136 58 Z", look.hair, y0=6, y1=80)
        b.path("M108 62 C100 42 98 30 99 22 C112 30 122 42 126 54 Z").fill("#f3b9ae")

    _both(b, ear)


# --- body and dress -----------------------------------------------------------------------------------------------


def body(b, look):
    """Neck and shoulders, and the plain shift below all dresses."""
    b.path("M138 160 L138 186 C138 196 162 196 162 186 L162 160 Z").fill(b.down(darker(SKIN, 0.18), SKIN, 166, 190),
                                                                         keep=True).stroke(darker(SKIN, 0.5), 1.8)
    wide = 42 if look.male else 35
    _shape(
        b,
        f"M{150 - wide} 206 C{150 - wide + 8} 192 134 188 138 184 L150 200 L162 184 C166 188 {150 + wide - 8} 192 {150 + wide} 206 L176 262 L200 470 L100 470 L124 262 Z",
        "#f4ecdd", 0.12, 180, 470, 1.8)


def shoes(b, look):

    def shoe():
        _shape(b, "M112 478 L142 478 C144 490 144 498 140 500 L108 500 C100 496 104 486 112 478 Z",
               mix(look.trim, "ink", 0.35), 0.2, 476, 502)
        b.curve((110, 495), (140, 495)).stroke("goldlight", 1.4, 0.8)

    _both(b, shoe)


def skirt(b, look):
    c = look.robe
    flare = 74 if look.male else 88
    _shape(
        b,
        f"M120 256 C110 330 {150 - flare + 16} 420 {150 - flare} 478 C{150 - flare * 0.6} 492 {150 - flare * 0.3} 484 150 490 C{150 + flare * 0.3} 484 {150 + flare * 0.6} 492 {150 + flare} 478 C{150 + flare - 16} 420 190 330 180 256 Z",
        c, 0.2, 250, 490)
    for share in (-0.62, -0.3, 0.34, 0.66):
        b.curve((150 + share * 34, 270), (150 + share * flare * 0.7, 380),
                (150 + share * flare, 478)).stroke(darker(c, 0.4), 1.8, 0.35)
    # A panel in the second colour, with the pattern of the house.
    _shape(b, "M136 262 C134 340 128 420 122 486 C140 490 160 490 178 486 C172 420 166 340 164 262 Z", look.trim, 0.2,
           260, 490, 1.6)
    b.path(
        f"M{150 - flare} 478 C{150 - flare * 0.6} 492 {150 - flare * 0.3} 484 150 490 C{150 + flare * 0.3} 484 {150 + flare * 0.6} 492 {150 + flare} 478"
    ).stroke("goldlight", 4, keep=True).stroke("gold", 1.4)
    if look.pattern:
        for y, size in ((330, 17), (384, 20), (440, 23)):
            draw_motif(b, look.pattern, 150, y, size, lighter(look.trim, 0.55), None, alpha=0.8)


def bodice(b, look):
    c, wide = look.robe, 44 if look.male else 37
    _shape(
        b,
        f"M{150 - wide} 208 C{150 - wide + 6} 194 130 186 138 182 L152 236 L162 182 C170 186 {150 + wide - 6} 194 {150 + wide} 208 C{150 + wide - 4} 232 182 248 182 266 L118 266 C118 248 {150 - wide + 4} 232 {150 - wide} 208 Z",
        c, 0.18, 180, 270)
    for line in ("M160 188 L149 222", "M140 188 L167 262"):  # the collar, one side over the other
        b.path(line).stroke(darker(look.trim, 0.5), 12).path(line).stroke(look.trim,
                                                                          9).path(line).stroke("goldlight", 1.4)
    b.rect(116, 252, 68, 18, 5).fill(b.down(lighter(look.trim, 0.2), darker(look.trim, 0.25), 250, 272),
                                     keep=True).stroke(darker(look.trim, 0.6), 1.8)
    b.rect(142, 250, 16, 22, 4).fill(b.down("goldlight", "gold", 250, 272), keep=True).stroke("golddeep", 1.4)
    b.path("M150 272 C146 300 152 318 146 344").stroke("cinnabar", 3)
    b.oval(149, 300, 5.5).fill("jade", keep=True).stroke("golddeep", 1.2)


def arm(b, look, left=False, item=True):
    """The arm at the left of the picture; with `left` the other one. The hand holds the item."""
    c = look.robe

    def draw():
        b.path("M74 328 C68 346 74 358 84 359 C94 358 98 344 94 328 Z").fill(SKIN,
                                                                             keep=True).stroke(darker(SKIN, 0.5), 1.8)
        _shape(
            b, "M118 198 C96 198 90 220 82 252 C74 280 62 300 55 330 C62 346 92 350 111 336 C114 304 120 272 124 236 Z",
            c, 0.2, 196, 350)
        for colour, width in ((darker(look.trim, 0.4), 12), (look.trim, 8.5)):
            b.path("M55 330 C62 346 92 350 111 336").stroke(colour, width)
        b.path("M55 327 C62 342 92 346 112 333").stroke("goldlight", 1.5)
        b.curve((106, 222), (92, 272), (82, 322)).stroke(darker(c, 0.4), 1.8, 0.4)
        if item and look.item and not left:
            held(b, look)

    if left:
        with b.at(WIDTH, 0, flip=True):
            draw()
    else:
        draw()


# Where a thing lies from the hand that holds it: offset, size, mirrored.
_GRIP = {
    "sword": (-38, -38, 100, True), "blade": (-38, -38, 100, True), "fan": (-6, -28, 70, False),
    "flute": (0, -4, 74, False), "scroll": (0, 24, 54, False), "lantern": (0, 34, 66, False)
}


def held(b, look):
    if look.item in gear.CARRIED:
        weapon, turn = gear.CARRIED[look.item]
        with b.at(84, 348, 0.62, turn):
            b.ctx.translate(-gear.GRIP[0], -gear.GRIP[1])
            weapon(b, look.trim)
        b.path("M76 344 C74 354 84 360 93 354 L91 344 Z").fill(SKIN, keep=True).stroke(darker(SKIN, 0.5), 1.5)
        return
    x, y, size, mirrored = _GRIP.get(look.item, (0, -16, 60, False))
    with b.at(84 + x, 350 + y, flip=mirrored):
        draw_motif(b, look.item, 0, 0, size, look.trim, "ink", 4)
    b.path("M76 344 C74 354 84 360 93 354 L91 344 Z").fill(SKIN, keep=True).stroke(darker(SKIN, 0.5), 1.5)


def headwear(b, look):
    if look.male and look.style == "tail":  # the ring that holds it is enough
        return
    place = {
        "bun": (150, 52, 30), "crown": (150, 46, 40), "tail": (176, 56, 24), "twins": (102, 74, 24),
        "long": (188, 82, 30)
    }[look.style]
    if look.style == "crown" or (look.male and look.style == "bun"):
        b.path("M126 56 L132 32 L142 46 L150 24 L158 46 L168 32 L174 56 Z").fill(b.down("goldlight", "gold", 24, 58),
                                                                                 keep=True).stroke("golddeep", 2)
        b.oval(150, 48, 4.5).fill(look.trim, keep=True).stroke("golddeep", 1.2)
        b.curve((112, 50), (188, 46)).stroke("golddeep", 4.5).curve((112, 50), (188, 46)).stroke("goldlight", 2.4)
    else:
        draw_motif(b, look.ornament, *place, look.trim, "#6b4a2f", 6)
        x, y, size = place
        for i in (-1, 0, 1):
            b.curve((x + i * 5, y + size * 0.4), (x + i * 6, y + size * 0.4 + 16)).stroke("gold", 1.6)
            b.oval(x + i * 6, y + size * 0.4 + 18, 2.4).fill(lighter(look.trim, 0.4), keep=True).stroke("golddeep", 0.8)


def earrings(b, look):
    if not look.male:
        _both(
            b, lambda: b.curve(
                (97, 143),
                (97, 154)).stroke("gold", 1.6).oval(97, 157, 3.6).fill(look.trim, keep=True).stroke("golddeep", 1))


def halo(b, look):
    """Behind the heavenly."""
    b.oval(150, 104, 92).stroke("goldlight", 8,
                                0.28).oval(150, 104, 92).stroke("gold", 2.6,
                                                                0.85).oval(150, 104, 80).stroke("goldlight", 1.2, 0.8)


def head(b, look):
    face(b, look)
    earrings(b, look)
    hair_top(b, look)
    hair_front(b, look)
    if look.race == 2:
        beast_ears(b, look)
    headwear(b, look)


def person(b, look, item=True):
    """The whole figure."""
    if look.race == 1:
        halo(b, look)
    hair_back(b, look)
    body(b, look)
    shoes(b, look)
    skirt(b, look)
    arm(b, look, left=True)
    bodice(b, look)
    arm(b, look, item=item)
    head(b, look)
