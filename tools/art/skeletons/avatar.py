"""The layers of the player's dressed figure. Each is a skeleton of its own, and all breathe alike, so that they fit
whatever is worn together. Part 0 is the plain look."""

from paint import figure as painter
from paint.colour import darker, lighter, mix, rgba
from paint.motifs import draw_motif
from skeletons import people

SCALE = 1.2
SUITS = [("#f6f1e4", "#cbb994"), ("#f3d9de", "#b96b8f"), ("#dfeef0", "#5a9ab0"), ("#dcebc9", "#7a9a5f"),
         ("#f6e6b8", "#b9782f"), ("#e4d6f2", "#8f7cc0"), ("#c9553f", "#f3dfae"), ("#4f86b8", "#f4f1e6"),
         ("#cfe6dc", "#3f6a66"), ("#f7e0c8", "#d9764a")]
MALE = [
    "baijianhou", "toushihou", "toufahou", "pifenghou", "changqunhou", "shentihou", "changqunxiu", "shouchizuo",
    "changqunku", "wazi", "xiezi", "changqunzhong", "jingshi", "shouchiyou", "shentiqian", "changqunqian", "pifengqian",
    "erzhuihou", "toufazhong", "tou", "erzhuiqian", "toufaqian", "toushiqian", "baijianqian", "baijianqian2"
]
FEMALE = [
    "baijianhou", "toushihou", "toufahou", "pifenghou", "changqunhou", "shentihou", "shentiqian", "changqunku", "wazi",
    "xiezi", "changqunqian", "pifengqian", "jingshi", "erzhuihou", "toufazhong", "tou", "shouchiyou", "erzhuiqian",
    "toufaqian", "toushiqian", "shouchizuo", "baijianqian", "baijianqian2"
]
# Which layers a costume of each dress sort covers, by the beginning of their names.
SORTS = {
    1: "toufa", 2: "tou", 5: "wazi", 6: "xiezi", 7: "changqun", 10: "pifeng", 11: "toushi", 12: "jingshi", 13: "erzhui",
    14: "shouchi", 15: "baijian"
}
ORNAMENTS = ["", "blossom", "cloud", "leaf", "moon", "flame", "star", "lotus", "crane", "lotus"]


def layers_of(sort, male):
    start = SORTS.get(sort)
    if start is None:
        return []
    return [layer for layer in (MALE if male else FEMALE) if (layer == start if sort == 2 else layer.startswith(start))]


def icon_colour(sort, part):
    """What one remembers of a worn piece: of the robe the stronger of its two colours, of all else the trim."""
    robe, trim = SUITS[part % len(SUITS)]
    if sort in (5, 6):
        return mix(trim, "ink", 0.35)
    return max(robe, trim, key=lambda colour: max(rgba(colour)[:3]) - min(rgba(colour)[:3])) if sort == 7 else trim


def hairdo(part, male):
    look = _look(part, male)
    return {"hair": look.hair, "style": look.style, "ornament": look.ornament}


def _look(part, male):
    robe, trim = SUITS[part % len(SUITS)]
    styles = ["crown", "bun", "tail"] if male else ["long", "bun", "twins", "tail", "crown"]
    hair = painter.HAIR[part % len(painter.HAIR)]
    return painter.look_of(f"costume{part}",
                           male=male,
                           robe=robe,
                           trim=trim,
                           hair=hair,
                           style=styles[part % len(styles)],
                           race=4,
                           item="",
                           ornament=ORNAMENTS[part % 10] or "blossom",
                           pattern="cloud" if part else "",
                           mood="calm")


def _face(b, look, part):
    """27 faces: three kinds of eyes, brows and mouths."""
    kind = max(0, part - 1)
    look.hair = "#2f2b38"
    look.eyes = ("#5b4a8a", "#3d7a6c", "#8a5a2f")[kind // 3 % 3]
    look.mood = ("glad", "stern", "calm")[kind % 3] if part else "calm"
    painter.face(b, look)
    if kind // 9 == 2:
        b.path("M150 92 C156 100 155 106 150 111 C145 106 144 100 150 92 Z").fill("#d8493a")


def _cloak(b, look):
    b.path("M112 200 C70 260 40 380 34 486 C80 506 220 506 266 486 C260 380 230 260 188 200 Z")
    b.fill(b.down(lighter(look.trim, 0.2), darker(look.trim, 0.3), 200, 500),
           keep=True).stroke(darker(look.trim, 0.6), 2.4)


def _collar(b, look):
    b.path("M108 204 C126 184 174 184 192 204 C182 222 166 214 150 224 C134 214 118 222 108 204 Z")
    b.fill(b.down("#fffaf0", "#e6dccb", 184, 224), keep=True).stroke("#a39582", 2)
    b.oval(150, 222, 7).fill(look.trim, keep=True).stroke("golddeep", 1.5)


def _necklace(b, look):
    b.curve((128, 196), (150, 222), (172, 196)).stroke("golddeep", 4).curve((128, 196), (150, 222),
                                                                            (172, 196)).stroke("goldlight", 2.2)
    draw_motif(b, "pendant", 150, 232, 30, look.trim, "#6b4a2f", 5)


def _wings(b, look):

    def wing():
        b.path("M140 230 C100 150 40 130 10 150 C20 190 44 214 70 222 C40 236 30 262 36 286 C80 290 124 268 140 236 Z")
        b.fill(b.down(lighter(look.trim, 0.7), lighter(look.trim, 0.2), 130, 290), 0.9,
               keep=True).stroke(darker(look.trim, 0.3), 2)

    wing()
    with b.at(painter.WIDTH, 0, flip=True):
        wing()


# Layer: the bone it hangs on, what part 0 shows and what a costume shows. None: nothing.
_DRESS = {
    "baijianhou": ("chest", None, _wings),
    "toufahou": ("hair", painter.hair_back, painter.hair_back),
    "toufazhong": ("neck", painter.hair_top, painter.hair_top),
    "toufaqian": ("neck", painter.hair_front, painter.hair_front),
    "pifenghou": ("chest", None, _cloak),
    "pifengqian": ("chest", None, _collar),
    "shentiqian": ("chest", painter.body, None),
    "changqunzhong": ("skirt", painter.skirt, painter.skirt),
    "xiezi": ("root", painter.shoes, painter.shoes),
    "jingshi": ("chest", None, _necklace),
    "toushiqian": ("neck", None, painter.headwear),
    "erzhuiqian": ("neck", None, painter.earrings),
    "shouchiyou": ("arm_r", None, painter.held),
}


def layer(figure, layer, part, male):
    look = _look(part, male)
    places = people.bones(figure, SCALE)
    for name, bone, draw in _pieces(layer, part, male):
        people.piece(figure, name, bone, places, SCALE, lambda b, draw=draw: draw(b, look))
    if not figure.pictures:
        people.piece(figure, layer, "root", places, SCALE, lambda b: None)
    figure.animate("action1", 3.2, people.breathing(SCALE))


def _pieces(layer, part, male):
    if layer == "tou":
        return [("tou", "neck", lambda b, look: _face(b, look, part))]
    if layer == "shouchiyou" and part:
        return [("held", "arm_r", lambda b, look:
                 (setattr(look, "item", ("fan", "lantern", "flute", "scroll")[part % 4]), painter.held(b, look)))]
    if layer == "changqunxiu":  # men: the far sleeve lies behind the skirt
        return [("arm_l", "arm_l", lambda b, look: painter.arm(b, look, left=True))]
    if layer == "changqunqian":
        arms = ["arm_r"] if male else ["arm_l", "arm_r"]
        sleeves = [(arm, arm, lambda b, look, arm=arm: painter.arm(b, look, left=arm == "arm_l")) for arm in arms]
        skirt = [] if male else [("skirt", "skirt", painter.skirt)]  # women's lies over the shoes only here
        return [*skirt, *sleeves[:-1], ("bodice", "chest", painter.bodice), sleeves[-1]]
    if layer == "shentihou" and male:  # their front body would hide the skirt
        return [("body", "chest", painter.body)]
    if layer == "shentiqian" and male:
        return []
    bone, plain, worn = _DRESS.get(layer, ("root", None, None))
    draw = worn if part else plain
    return [(layer, bone, draw)] if draw else []
