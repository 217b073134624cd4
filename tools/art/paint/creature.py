"""Small and large monsters: a round body with a face, dressed up by what its name says. The field is 300 × 300, the
feet stand at (150, 280)."""

from dataclasses import dataclass

from paint.colour import darker, lighter
from paint.motifs import draw_motif

WIDTH, HEIGHT = 300, 300


@dataclass
class Beast:
    colour: str = "#8fb479"
    ears: str = "round"  # round, long, fox, horns, fins, none
    top: str = ""  # a motif on the head
    tail: str = ""  # fox, snake, fish
    teeth: bool = False
    wings: bool = False
    angry: bool = True
    belly: str = "#fdf3dc"
    form: str = "egg"  # egg, beast (on four legs), coil, sprout, bird, cap


# The first word that a name holds tells the kind.
KINDS = [
    ("兔", dict(colour="#cfc8cf", ears="long", angry=False)),
    ("猪", dict(form="beast", colour="#8f6a5a", ears="fox", teeth=True)),
    ("松鼠", dict(form="beast", colour="#c98a55", ears="fox", tail="fox", angry=False)),
    ("蛇", dict(form="coil", colour="#6fa05a", ears="none")),
    ("相柳", dict(form="coil", colour="#4f7f74", ears="horns", teeth=True)),
    ("龙", dict(form="coil", colour="#4f86b8", ears="horns", top="")),
    ("竹", dict(form="sprout", colour="#8fbf6a", ears="none", top="bamboo")),
    ("人参", dict(form="sprout", colour="#e0b47c", ears="none", top="leaf", angry=False)),
    ("荷", dict(form="sprout", colour="#8fc7a6", ears="none", top="lotus", angry=False)),
    ("桃花", dict(colour="#f0b3bd", ears="none", top="blossom", angry=False)),
    ("花", dict(colour="#d99bb5", ears="none", top="blossom")),
    ("枫", dict(form="sprout", colour="#d9764a", ears="none", top="leaf")),
    ("蘑菇", dict(form="cap", colour="#f2e3c6", ears="none", angry=False)),
    ("雪", dict(colour="#eef3f7", ears="none", top="snow", angry=False)),
    ("冰", dict(colour="#b9dbe8", ears="none", top="crystal")),
    ("团子", dict(colour="#f4e6cf", ears="round", angry=False)),
    ("雕", dict(form="bird", colour="#8a7358", ears="horns", wings=True)),
    ("毕方", dict(form="bird", colour="#c9553f", ears="none", wings=True, top="flame")),
    ("石", dict(colour="#9aa09a", ears="none", top="ore")),
    ("泥", dict(colour="#b08a63", ears="round")),
    ("俑", dict(colour="#b98d66", ears="round", top="crown")),
    ("鲛", dict(colour="#7fb8c0", ears="fins", tail="fish")),
    ("穷奇", dict(form="beast", colour="#b8643f", ears="horns", wings=True, teeth=True)),
    ("梼杌", dict(form="beast", colour="#5d5570", ears="horns", teeth=True)),
    ("饕餮", dict(form="beast", colour="#7a5a3a", ears="horns", teeth=True, top="coin")),
    ("混沌", dict(form="bird", colour="#d9a15a", ears="none", wings=True)),
    ("朱厌", dict(colour="#c9705a", ears="round", teeth=True)),
    ("狌", dict(form="egg", colour="#a5805f", ears="round")),
    ("土蝼", dict(form="beast", colour="#c2a06f", ears="horns")),
    ("狰", dict(form="beast", colour="#c4573f", ears="fox", tail="fox", top="")),
    ("长右", dict(colour="#8f8fa0", ears="long")),
    ("河伯", dict(colour="#5a9ab0", ears="fins", tail="fish")),
]


def beast_of(name):
    """The kind of monster that a name speaks of, or none where it is somebody of human shape."""
    for word, look in KINDS:
        if word in name:
            return Beast(**look)
    return None


def _body(b, path, colour, y0, y1, edge=2.6):
    b.path(path).fill(b.down(lighter(colour, 0.3), darker(colour, 0.18), y0, y1),
                      keep=True).stroke(darker(colour, 0.62), edge)


def _both(b, draw):
    draw()
    with b.at(WIDTH, 0, flip=True):
        draw()


def tail(b, beast):
    if beast.form == "beast":  # at the end of its back
        with b.at(14, -46):
            return _tail(b, beast)
    _tail(b, beast)


def _tail(b, beast):
    c = beast.colour
    if beast.tail == "fox":
        _body(b, "M206 236 C262 250 286 190 262 140 C258 172 240 178 226 176 C214 194 208 212 206 236 Z", c, 140, 250)
        b.path("M262 140 C274 164 272 188 264 200 C262 184 254 176 246 174 C256 166 260 154 262 140 Z").fill(
            "#fff3dd", 0.9)
    elif beast.tail == "snake":
        b.curve((206, 252), (256, 262), (270, 224), (242, 204), (234, 178)).stroke(darker(c, 0.6), 27).curve(
            (206, 252), (256, 262), (270, 224), (242, 204), (234, 178)).stroke(c, 21)
    elif beast.tail == "fish":
        _body(b, "M212 240 C240 232 258 204 280 196 C276 220 276 244 288 262 C262 262 236 262 212 256 Z", c, 190, 262)


def wings(b, beast):
    if beast.wings:
        _both(
            b, lambda: _body(
                b, "M92 176 C52 150 20 150 6 112 C2 160 20 186 38 192 C30 204 34 214 50 218 C60 226 84 220 100 204 Z",
                darker(beast.colour, 0.1), 110, 220))


def ears(b, beast):
    c = beast.colour
    shapes = {
        "round": "M84 106 C60 92 60 56 88 56 C112 56 118 78 114 92 Z",
        "long": "M96 108 C70 60 74 8 94 6 C116 10 124 60 124 98 Z",
        "fox": "M78 118 C66 84 64 58 70 40 C94 52 114 70 122 92 Z",
        "horns": "M86 112 C52 100 44 62 58 36 C62 66 84 78 110 88 Z",
        "fins": "M78 150 C46 144 30 122 28 96 C52 100 78 112 90 128 Z"
    }
    if beast.ears in shapes:
        tone = "#efe0bd" if beast.ears == "horns" else c
        _both(b, lambda: _body(b, shapes[beast.ears], tone, 10, 120))
        if beast.ears in ("long", "fox"):
            inner = "M98 92 C84 58 86 24 95 20 C106 28 112 60 112 88 Z" if beast.ears == "long" else "M84 104 C76 82 74 66 77 56 C92 64 104 76 110 90 Z"
            _both(b, lambda: b.path(inner).fill("#f3b9ae", 0.9))


def _limb(b, colour, width, *points):
    """A drawn line with an outline: a thread, a tail."""
    b.curve(*points).stroke(darker(colour, 0.6), width + 5).curve(*points).stroke(darker(colour, 0.1), width)


def _feet(b, c, x, width):
    _both(b, lambda: b.oval(x, 274, width, 11).fill(darker(c, 0.12), keep=True).stroke(darker(c, 0.62), 2.4))


# The forms of a body. Each gives where its light belly lies: the height and its two radii.


def _egg(b, c):
    _feet(b, c, 112, 24)
    _body(b, "M150 76 C214 76 242 124 238 186 C236 246 204 276 150 276 C96 276 64 246 62 186 C58 124 86 76 150 76 Z", c,
          76, 276)
    return 226, 54, 44


def _beast(b, c):
    """A broad head before a long back on four legs."""

    def legs(shade, *places):
        for x in places:
            _body(b, f"M{x - 18} 214 L{x - 15} 270 C{x - 15} 281 {x + 17} 281 {x + 17} 270 L{x + 19} 214 Z",
                  darker(c, shade), 200, 280)

    legs(0.16, 214, 254)
    _body(b, "M130 176 C170 132 250 138 278 182 C292 214 276 250 240 252 L130 252 Z", c, 140, 256)
    legs(0.06, 112, 188)
    _body(b, "M150 84 C206 80 240 120 236 164 C234 214 200 236 150 236 C100 236 66 214 64 164 C60 120 94 80 150 84 Z",
          c, 84, 236)
    return 206, 44, 24


def _coil(b, c):
    """A head that rises out of its own rings."""
    _limb(b, c, 15, (240, 258), (276, 256), (284, 232), (272, 214))
    for y, rx in ((254, 112), (228, 92)):
        b.oval(150, y, rx, 24).fill(b.down(lighter(c, 0.25), darker(c, 0.2), y - 24, y + 24), keep=True)
        b.stroke(darker(c, 0.62), 2.6)
        b.curve((150 - rx * 0.7, y + 6), (150, y + 13), (150 + rx * 0.7, y + 6)).stroke("#fdf3dc", 5, 0.5)
    _body(b, "M150 82 C204 82 232 118 228 160 C226 194 204 210 196 238 L104 238 C96 210 74 194 72 160 "
          "C68 118 96 82 150 82 Z", c, 82, 240)
    return 218, 34, 24


def _sprout(b, c):
    """A root that stands on its own threads."""
    for x, to in ((128, 108), (150, 150), (172, 192)):
        _limb(b, c, 8, (x, 254), ((x + to) / 2, 268), (to, 280))
    _body(b, "M150 62 C206 62 226 110 224 160 C222 214 194 264 150 268 C106 264 78 214 76 160 C74 110 94 62 150 62 Z",
          c, 62, 268)
    return 222, 30, 20


def _bird(b, c):
    """A ball of feathers on thin legs."""
    for x in (122, 178):
        b.curve((x, 236), (x, 272)).stroke("#8a5a2c", 7)
        for toe in (-14, 0, 14):
            b.curve((x, 270), (x + toe, 280)).stroke("#8a5a2c", 5)
    _body(b, "M150 80 C210 78 236 122 232 168 C230 220 196 246 150 248 C104 246 70 220 68 168 C64 122 90 78 150 80 Z",
          c, 80, 248)
    for x, y in ((124, 214), (150, 214), (176, 214), (137, 228), (163, 228)):
        b.curve((x - 11, y), (x, y + 9), (x + 11, y)).stroke(darker(c, 0.4), 2.4, 0.6)
    return None


def _cap(b, c):
    """A stalk beneath a broad hat."""
    _feet(b, c, 124, 20)
    _body(b, "M150 100 C204 100 224 140 222 190 C222 248 196 276 150 276 C104 276 78 248 78 190 C76 140 96 100 150 100 "
          "Z", c, 100, 276)
    _body(b, "M40 132 C36 66 92 26 150 26 C208 26 264 66 260 132 C226 146 190 128 150 128 C110 128 74 146 40 132 Z",
          "#c9553f", 26, 140)
    for x, y, r in ((96, 84, 15), (150, 56, 17), (206, 88, 14), (142, 104, 9), (70, 116, 8), (236, 118, 7)):
        b.oval(x, y, r, r * 0.85).fill("#fff3dc", 0.95)
    return 234, 38, 28


FORMS = {"egg": _egg, "beast": _beast, "coil": _coil, "sprout": _sprout, "bird": _bird, "cap": _cap}


def trunk(b, beast):
    belly = FORMS[beast.form](b, beast.colour)
    if belly:
        b.oval(150, *belly).fill(beast.belly, 0.75)
    if beast.form != "cap":
        b.oval(118, 108, 26, 13).fill("white", 0.28)


def face(b, beast):

    def eye():
        b.oval(116, 154, 17, 20).fill("white", keep=True).stroke("#2b2331", 2.4)
        b.oval(120, 157, 11, 14).fill(b.down("#2b2331", "#7a5a8a", 142, 172))
        b.oval(115, 150, 4.6).fill("white")
        if beast.angry:
            b.path("M92 132 L134 142 L134 136 L96 122 Z").fill(darker(beast.colour, 0.65))
        b.oval(92, 184, 12, 7).fill("#f08a7c", 0.4)

    _both(b, eye)
    if beast.form == "bird":
        b.path("M134 184 C144 176 156 176 166 184 C162 200 154 210 150 212 C146 210 138 200 134 184 Z").fill(
            b.down("#f2c25a", "#c9822f", 178, 212), keep=True).stroke("#5d3a1c", 2.4)
    elif beast.teeth:
        b.path("M118 192 C134 206 166 206 182 192 C176 216 124 216 118 192 Z").fill("#5d2430",
                                                                                    keep=True).stroke("#2b2331", 2.2)
        _both(b, lambda: b.poly((126, 197), (138, 201), (131, 212)).fill("white"))
    else:
        b.curve((134, 192), (142, 199), (150, 193), (158, 199), (166, 192)).stroke("#4a2f35", 3)


def crest(b, beast):
    if beast.top:
        draw_motif(b, beast.top, 150, 56, 74, beast.colour, "ink", 4.4)


def creature(b, beast):
    for part in (tail, wings, ears, trunk, face, crest):
        part(b, beast)
