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


# The first word that a name holds tells the kind.
KINDS = [
    ("兔", dict(colour="#cfc8cf", ears="long", angry=False)),
    ("猪", dict(colour="#8f6a5a", ears="fox", teeth=True)),
    ("松鼠", dict(colour="#c98a55", ears="fox", tail="fox", angry=False)),
    ("蛇", dict(colour="#6fa05a", ears="none", tail="snake")),
    ("相柳", dict(colour="#4f7f74", ears="horns", tail="snake", teeth=True)),
    ("龙", dict(colour="#4f86b8", ears="horns", tail="snake", top="")),
    ("竹", dict(colour="#8fbf6a", ears="none", top="bamboo")),
    ("人参", dict(colour="#e0b47c", ears="none", top="leaf", angry=False)),
    ("荷", dict(colour="#8fc7a6", ears="none", top="lotus", angry=False)),
    ("桃花", dict(colour="#f0b3bd", ears="none", top="blossom", angry=False)),
    ("花", dict(colour="#d99bb5", ears="none", top="blossom")),
    ("枫", dict(colour="#d9764a", ears="none", top="leaf")),
    ("蘑菇", dict(colour="#f2e3c6", ears="none", top="mushroom", angry=False)),
    ("雪", dict(colour="#eef3f7", ears="none", top="snow", angry=False)),
    ("冰", dict(colour="#b9dbe8", ears="none", top="crystal")),
    ("团子", dict(colour="#f4e6cf", ears="round", angry=False)),
    ("雕", dict(colour="#8a7358", ears="horns", wings=True)),
    ("毕方", dict(colour="#c9553f", ears="none", wings=True, top="flame")),
    ("石", dict(colour="#9aa09a", ears="none", top="ore")),
    ("泥", dict(colour="#b08a63", ears="round")),
    ("俑", dict(colour="#b98d66", ears="round", top="crown")),
    ("鲛", dict(colour="#7fb8c0", ears="fins", tail="fish")),
    ("穷奇", dict(colour="#b8643f", ears="horns", wings=True, teeth=True)),
    ("梼杌", dict(colour="#5d5570", ears="horns", teeth=True)),
    ("饕餮", dict(colour="#7a5a3a", ears="horns", teeth=True, top="coin")),
    ("混沌", dict(colour="#d9a15a", ears="none", wings=True)),
    ("朱厌", dict(colour="#c9705a", ears="round", teeth=True)),
    ("狌", dict(colour="#a5805f", ears="round")),
    ("土蝼", dict(colour="#c2a06f", ears="horns")),
    ("狰", dict(colour="#c4573f", ears="fox", tail="fox", top="")),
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


def trunk(b, beast):
    c = beast.colour
    _both(b, lambda: b.oval(112, 274, 24, 12).fill(darker(c, 0.12), keep=True).stroke(darker(c, 0.62), 2.4))
    _body(b, "M150 76 C214 76 242 124 238 186 C236 246 204 276 150 276 C96 276 64 246 62 186 C58 124 86 76 150 76 Z", c,
          76, 276)
    b.oval(150, 226, 54, 44).fill(beast.belly, 0.75)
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
    if beast.teeth:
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
