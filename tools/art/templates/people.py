"""Portraits: heads for lists, busts and whole figures."""

from paint import creature as beasts
from paint import figure
from paint.colour import darker, lighter, rgba
from paint.motifs import draw_motif
from paint.ornament import curl

# What the four races stand before.
GROUNDS = {0: "#a9b8b0", 1: "#e0b866", 2: "#b48ac0", 3: "#7fbfa6", 4: "#d99a80"}
# What the four trades hold.
ITEMS = {1: "glaive", 2: "sword", 3: "staff", 4: "lotus staff"}
OWN_ITEMS = {"battle_migu": "lamp"}  # of those whose story tells of it


def is_beast(who, called):
    """Named people keep their shape whatever their name says."""
    return ("xiaoguai" in who or "longwang" in who) and beasts.beast_of(called) is not None


def _beast(who, called):
    return beasts.beast_of(called) if is_beast(who, called) else None


def look(who, race=4, career=0, male=None):
    known = {"race": race}
    if career:
        known["item"] = OWN_ITEMS.get(who, ITEMS[career])
    if male is not None:
        known["male"] = male
    return figure.look_of(who, **known)


def head(b, who, called="", race=4, career=0, male=None, ground=True, round=False, hairdo=None):
    """A face that fills its field; monsters are known by their names. `hairdo` names parts of the look that are known."""
    tone = GROUNDS[race]
    if ground:
        (b.oval(b.w / 2, b.h / 2, b.w / 2) if round else b.rect(0, 0, b.w, b.h, b.w * 0.08)).clip()
        b.rect(0, 0, b.w,
               b.h).fill(b.round(b.w / 2, b.h * 0.35, b.w * 0.8, lighter(tone, 0.65), tone, darker(tone, 0.2)))
        curl(b, b.w * 0.04, b.h * 0.66, b.w * 0.42, "white", 0.4)
        curl(b, b.w * 0.96, b.h * 0.1, b.w * 0.36, "white", 0.35, flip=True)
    beast = _beast(who, called)
    if beast:
        scale = b.w / 270
        with b.at(b.w / 2 - 150 * scale, b.h * 0.56 - 150 * scale, scale):
            beasts.creature(b, beast)
        return
    scale = b.w / 172
    with b.at(b.w / 2 - 150 * scale, b.h * 0.56 - 118 * scale, scale):
        person = look(who, race, career, male)
        for key, value in (hairdo or {}).items():
            setattr(person, key, value)
        figure.person(b, person, item=False)


def whole(b, who, called="", race=4, career=0, male=None, top=0.0, share=1.0):
    """The figure from `top` down to a share of its height."""
    beast = _beast(who, called)
    height = beasts.HEIGHT if beast else figure.HEIGHT
    scale = b.h / (height * share)
    with b.at(b.w / 2 - 150 * scale, -top * height * scale, scale):
        beasts.creature(b, beast) if beast else figure.person(b, look(who, race, career, male))


def shade(b, colour="#2c3b42", alpha=0.62):
    """The outline of somebody who is not there yet."""
    b.ctx.push_group()
    whole(b, "battle_migu")
    outline = b.ctx.pop_group()
    b.ctx.set_source_rgba(*rgba(colour, alpha))
    b.ctx.mask(outline)


def portrait_frame(b, colour="gold", motif="lotus"):
    """A player's frame: the ring lies over the portrait, its ornaments outside."""
    x, y, r = b.w / 2, b.h / 2, b.w / 2 - 15
    b.oval(x, y, r).stroke(darker(colour, 0.6), 13, keep=True).stroke(b.down(lighter(colour, 0.55), colour),
                                                                      9,
                                                                      keep=True).stroke("goldlight", 2)
    for px, py, size in ((0.5, 0.87, 0.23), (0.13, 0.7, 0.14), (0.87, 0.7, 0.14)):
        draw_motif(b, motif, b.w * px, b.h * py, b.w * size, colour, darker(colour, 0.7), 6)
