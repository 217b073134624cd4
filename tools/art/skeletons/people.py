"""People in motion: cut into parts at their joints. Their feet stand on the skeleton's origin."""

from paint import figure as painter
from paint.brush import Brush
from paint.motifs import draw_motif
from skeletons import moves
from templates.people import look as look_of

# Bone: its parent and the joint it turns at.
BONES = {
    "hips": ("root", "waist"), "chest": ("hips", "waist"), "neck": ("chest", "neck"), "arm_l": ("chest", "arm_l"),
    "arm_r": ("chest", "arm_r"), "hair": ("neck", "neck"), "skirt": ("hips", "waist")
}
# Parts from back to front, and the bone each hangs on.
PARTS = [("halo", "neck"), ("hair_back", "hair"), ("body", "chest"), ("shoes", "root"), ("skirt", "skirt"),
         ("arm_l", "arm_l"), ("bodice", "chest"), ("arm_r", "arm_r"), ("head", "neck")]


def _draw(part, b, look):
    if part == "halo":
        if look.race == 1:
            painter.halo(b, look)
    elif part.startswith("arm"):
        painter.arm(b, look, left=part == "arm_l")
    else:
        getattr(painter, part)(b, look)


def bones(figure, scale):
    """The skeleton of everybody; joints are given on the painter's field."""
    feet = painter.JOINTS["feet"]
    places = {"root": feet}
    figure.bone("root")
    for name, (parent, joint) in BONES.items():
        at, above = painter.JOINTS[joint], places[parent]
        places[name] = at
        figure.bone(name, parent, ((at[0] - above[0]) * scale, (above[1] - at[1]) * scale))
    return places


def piece(figure, name, bone, places, scale, draw):
    """Paints one part on the whole field and hangs it on its bone."""
    b = Brush(painter.WIDTH * scale + 2, painter.HEIGHT * scale + 2)
    b.ctx.scale(scale, scale)
    draw(b)
    x, y = places[bone]
    figure.picture(name, b, (x * scale, y * scale))
    figure.slot(name, bone, name)


def assemble(figure, look, scale):
    places = bones(figure, scale)
    for part, bone in PARTS:
        if part != "halo" or look.race == 1:
            piece(figure, part, bone, places, scale, lambda b, part=part: _draw(part, b, look))
    return places


def breathing(scale, seconds=3.2):
    """How somebody stands: the chest rises, sleeves and hair follow."""
    return {
        "chest": moves.breathe(0.012, seconds), "neck": moves.drift(0, 3 * scale, seconds, 0.1),
        "arm_l": moves.sway(2.2, seconds, 0.15), "arm_r": moves.sway(-2.2, seconds, 0.15),
        "hair": moves.sway(1.6, seconds, 0.3), "skirt": moves.sway(1.0, seconds, 0.25)
    }


def idle(figure, who, race=4, career=0, male=None, scale=1.3, action="action1"):
    """A character as the roster shows it."""
    assemble(figure, look_of(who, race, career, male), scale)
    figure.animate(action, 3.2, breathing(scale))


def _upper_body(figure, look, scale):
    """Somebody down to the waist."""
    places = bones(figure, scale)
    for part, bone in (("hair_back", "hair"), ("body", "chest"), ("bodice", "chest"), ("head", "neck")):

        def draw(b, part=part):
            b.ctx.rectangle(0, 0, painter.WIDTH, 258)
            b.ctx.clip()
            _draw(part, b, look)

        piece(figure, part, bone, places, scale, draw)


def seated(figure, who, race=4, career=0, male=None, scale=1.0):
    """On a lotus, gathering strength; what is studied floats in the slot "skill"."""
    look = look_of(who, race, career, male)
    look.item = ""
    _upper_body(figure, look, scale)
    seat = Brush(360, 190)
    for x, size in ((60, 120), (300, 120), (110, 150), (250, 150), (180, 170)):
        draw_motif(seat, "lotus", x, 110, size, "rose", "#6b3b40", 3)
    figure.bone("seat", "hips", (0, -10))
    figure.picture("seat", seat, (180, 70))
    figure.slot("seat", "seat", "seat")
    figure.bone("skill", "root", (0, 540 * scale))
    figure.slot("skill", "skill")
    figure.animate("action1", 3.2, breathing(scale))
    figure.animate("action2", 3.2, {**breathing(scale), "seat": moves.drift(0, 8, 3.2), "skill": moves.drift(0, 14, 3.2)})


def bath(figure, who, race=4, career=0, male=None, scale=0.72, action="wait"):
    """Up to the chest in the hot spring, with steam and rings on the water, which lies on the origin."""
    look = look_of(who, race, career, male)
    look.item, look.robe, look.trim = "", "#fbf6ea", "#d9c9a8"
    _upper_body(figure, look, scale)
    figure.bones[0]["at"] = [0, round((painter.JOINTS["waist"][1] - painter.JOINTS["feet"][1]) * scale, 1)]
    ring = Brush(216, 72)
    for i, wide in enumerate((102, 80, 56)):
        ring.oval(108, 36, wide, wide * 0.3).stroke("white", 3.4, 0.75 - 0.15 * i)
    ring.oval(108, 36, 58, 17).fill("#a5d5d8", 0.5)
    figure.bone("water", "hips")
    figure.picture("water", ring, (108, 36))
    figure.slot("water", "water", "water")
    steam = Brush(90, 90)
    steam.glow(45, 45, 45, "white", 0.5)
    figure.picture("steam", steam, (45, 45))
    slots = {}
    moving = {**breathing(scale), "water": moves.breathe(0.08, 3.2)}
    for i, x in enumerate((-45, 40)):
        figure.bone(f"steam{i}", "hips", (x, 20))
        figure.slot(f"steam{i}", f"steam{i}", "steam")
        moving[f"steam{i}"] = {"move": [[0, 0, 0], [3.2, 12 - 24 * i, 90]]}
        slots[f"steam{i}"] = {"color": [[0, "ffffff00"], [0.8, "ffffffc0"], [3.2, "ffffff00"]]}
    figure.animate(action, 3.2, moving, slots)
