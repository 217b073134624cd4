"""Fighters of the battle, people and monsters. They look to the left; their actions carry the events that a replay
follows: "move" and "back", "blood" for each part of a hurt, "oadd" for effects on the targets, "bullet" from the bone
"zidan", "shock" and "sound"."""

from paint import creature as beasts
from paint import gear
from paint.brush import Brush, seed_of
from skeletons import moves, people
from templates.people import OWN_ITEMS
from templates.people import look as look_of

HIDDEN, SHOWN = "ffffff00", "ffffffff"
# The arm with the weapon: hanging, drawn back, striking, raised, pointing at the enemy.
ARM = {"rest": 0, "back": 165, "hit": 52, "up": 150, "aim": 60}
# How a weapon stands meanwhile, clockwise from upright: swords hang down, shafts are held like a staff.
SHAFT = {"rest": -15, "back": 45, "hit": -78, "up": 6, "aim": -52}
SWORD = {"rest": -128, "back": 60, "hit": -86, "up": 0, "aim": -80}


def person(figure, who, race=4, career=0, male=None, effects=None, scale=0.4):
    look = look_of(who, race, career, male)
    look.item = ""
    if not career:  # an enemy
        career, look.mood = seed_of(who) % 3 + 1, "stern"
    places = people.bones(figure, scale)
    _aura(figure, "hips", gear.LIGHTS[race])

    def wear(painter, bone):
        people.piece(figure, painter.__name__, bone, places, scale, lambda b: painter(b, look))

    for worn, kind in ((gear.BEHIND, race), (gear.WORN, career)):
        if kind in worn:
            wear(*worn[kind])
    for part, bone in people.PARTS:
        if part == "arm_r":
            if career == 1:
                wear(gear.shoulders, "chest")
            _weapon(figure, who, career, look, scale)
        if part != "halo" or race == 1:
            people.piece(figure, part, bone, places, scale, lambda b, part=part: people._draw(part, b, look))
    _marks(figure, "weapon", (0, 180 * scale), 75 * scale, 25 * scale)

    hold = SWORD if career == 2 else SHAFT
    stand = people.breathing(scale, 1.6) | {name: moves.sway(4, 1.6, 0.2) for name in ("tail", "leaves") if _has(figure, name)}

    def pose(name, **others):
        return {"arm_r": ARM[name], "weapon": hold[name] - ARM[name] - hold["rest"], **others}

    _actions(figure, stand, pose("back", arm_l=-25, chest=10), pose("hit", arm_l=30, chest=-16), effects or {}, scale * 520,
             pose("up"), pose("aim"))


def _has(figure, bone):
    return any(entry["name"] == bone for entry in figure.bones)


def _weapon(figure, who, career, look, scale):
    size = scale * (0.8 if career == 2 else 0.95)
    b = Brush(gear.WIDTH * size, gear.HEIGHT * size)
    b.ctx.scale(size, size)
    own = gear.CARRIED[OWN_ITEMS[who]][0] if who in OWN_ITEMS else gear.WEAPONS[career]
    own(b, look.trim)
    rest = (SWORD if career == 2 else SHAFT)["rest"]
    figure.bone("weapon", "arm_r", (-28 * scale, -146 * scale), rest)
    figure.picture("weapon", b, (gear.GRIP[0] * size, gear.GRIP[1] * size))
    figure.slot("weapon", "weapon", "weapon")


def monster(figure, who, called, race=2, effects=None, scale=0.66):
    beast = beasts.beast_of(called) or beasts.Beast()
    figure.bone("root")
    figure.bone("hips", "root")
    _aura(figure, "hips", gear.LIGHTS[race], 75)
    for part in ("tail", "wings", "ears", "trunk", "face", "crest"):
        b = Brush(beasts.WIDTH * scale, beasts.HEIGHT * scale)
        b.ctx.scale(scale, scale)
        getattr(beasts, part)(b, beast)
        at = {"tail": (206, 250), "wings": (150, 200), "ears": (150, 100), "crest": (150, 86)}.get(part, (150, 280))
        figure.bone(part, "hips", ((at[0] - 150) * scale, (280 - at[1]) * scale))
        figure.picture(part, b, (at[0] * scale, at[1] * scale))
        figure.slot(part, part, part)
    _marks(figure, "hips", (-60 * scale, 120 * scale), 130 * scale, 100 * scale)
    stand = {
        "hips": moves.breathe(0.035, 1.6), "tail": moves.sway(7, 1.6, 0.2), "ears": moves.sway(2, 1.6, 0.1),
        "crest": moves.sway(5, 1.6, 0.3), "wings": moves.breathe(0.1, 1.6)
    }
    _actions(figure, stand, {"tail": -30, "wings": -14}, {"tail": 26, "wings": 18}, effects or {}, scale * 300)


def _aura(figure, bone, colour, height=0):
    """Light behind the figure, seen while it gathers its strength."""
    b = Brush(260, 260)
    b.glow(130, 130, 130, colour, 0.95)
    figure.picture("aura", b, (130, 130))
    figure.bone("aura", bone, (0, height))
    figure.slot("aura", "aura", "aura", additive=True, color=HIDDEN)


def _marks(figure, hand, shot, begin, end):
    """Where bullets start, and how high above the hips lines of power begin and end. A leader's shield stands about
    their beginning."""
    figure.bone("zidan", hand, shot)
    figure.bone("power1", "hips", (0, begin))
    figure.bone("power2", "hips", (0, end))


def _blow(at, lean, back, forth, ends):
    """Draws back, strikes at a moment and returns."""
    return {
        name: {
            "turn": [[0, 0, "out"], [at * 0.6, back.get(name, 0), "in"], [at, forth.get(name, 0), "out"],
                     [at + 0.15, forth.get(name, 0) * 0.8, "soft"], [ends, 0]]
        }
        for name in {*back, *forth}
    } | {"root": {"turn": [[0, 0, "out"], [at * 0.6, lean * 0.6, "in"], [at, -lean, "out"], [ends, 0]]}}


def _event(time, name, text="", number=0):
    entry = {"time": time, "name": name}
    if text:
        entry["text"] = text
    if number:
        entry["int"] = number
    return entry


def _whirl(begin, end, rounds):
    """Turns about the upright axis."""
    step = (end - begin) / (2 * rounds)
    return {"scale": [[begin + i * step, 1 - 2 * (i % 2), 1, "soft"] for i in range(2 * rounds + 1)]}


def _skills(height):
    """For each skill its blows, its length and what the whole body does: a thrust, a whirl, a leap, a storm."""
    leap = {"move": [[0, 0, 0, "out"], [0.3, 0, -height * 0.03, "out"], [0.7, 0, height * 0.5, "in"], [0.9, 0, 0]]}
    rise = {"move": [[0, 0, 0, "soft"], [0.6, 0, height * 0.16, "soft"], [1.3, 0, height * 0.16, "in"], [1.5, 0, 0]]}
    return {
        "skill1": ((0.9, 1.05), 1.6, {"move": [[0, 0, 0, "soft"], [0.6, height * 0.1, 0, "in"], [0.9, -height * 0.22, 0, "out"],
                                               [1.6, 0, 0]]}),
        "skill2": ((0.9,), 1.5, _whirl(0.5, 1.1, 2)), "skill3": ((0.9,), 1.5, leap),
        "skill4": ((0.9, 1.1, 1.3), 2.0, rise), "skill5": ((0.9, 1.1, 1.3), 2.0, {**rise, **_whirl(0.8, 1.4, 3)})
    }


def _actions(figure, stand, pull, hit, effects, height, up=None, aim=None):
    body = [part["name"] for part in figure.slots if part["name"] != "aura"]
    glowing = {"aura": {"color": [[0, HIDDEN], [0.3, SHOWN], [0.9, SHOWN], [1.1, HIDDEN]]}}

    figure.animate("wait", 1.6, stand)
    hop = {
        "root": {
            "turn": [[0, -8]], "move": [[0, 0, 0, "out"], [0.15, 0, height * 0.05, "in"], [0.3, 0, 0, "out"],
                                        [0.45, 0, height * 0.05, "in"], [0.6, 0, 0]]
        }
    }
    swing = {name: moves.sway(26 if name == "arm_r" else -26, 0.6) for name in ("arm_r", "arm_l") if up}
    figure.animate("run", 0.6, {**hop, **swing})

    # The plain blow: near fighters jump to their target, the others send something.
    if "bullet" in effects:
        events = [_event(0.1, "sound", "shot"), _event(0.4, "bullet", effects["bullet"], 1)]
    else:
        events = [_event(0.05, "move"), _event(0.3, "sound", "attack"),
                  _event(0.4, "blood")] + ([_event(0.4, "oadd", effects["hit"])] if "hit" in effects else [])
    plain = _blow(0.4, 14, pull, hit, 0.9)
    plain["root"]["move"] = [[0.24, 0, 0, "in"], [0.4, -height * 0.08, 0, "out"], [0.9, 0, 0]]
    figure.animate("attack", 0.9, plain, events=events)

    for name, (blows, length, whole) in _skills(height).items():
        events = [_event(0.1, "sound", "skill"), *(_event(time, "blood") for time in blows), _event(blows[0], "shock")]
        if name in effects:
            events.append(_event(blows[0] - 0.1, "oadd", effects[name]))
        moving = _blow(0.9, 10, pull, hit, length)
        moving["root"].update(whole)
        figure.animate(name, length, moving, glowing, events)

    red = {name: {"color": [[0, "ff8080ff"], [0.25, "ffc0c0ff"], [0.4, SHOWN]]} for name in body}
    figure.animate(
        "attacked", 0.4, {
            "root": {
                "turn": [[0, 0, "out"], [0.08, 14, "soft"], [0.4, 0]],
                "move": [[0, 0, 0, "out"], [0.08, height * 0.06, 0, "soft"], [0.4, 0, 0]]
            }
        }, red)
    gone = {name: {"color": [[0, SHOWN], [0.6, SHOWN], [1.0, HIDDEN]]} for name in body}
    figure.animate(
        "die", 1.0, {
            "root": {
                "turn": [[0, 0, "in"], [0.5, 82, "out"], [0.6, 78, "soft"], [0.7, 84]],
                "move": [[0, 0, 0, "out"], [0.2, height * 0.05, height * 0.06, "in"], [0.5, height * 0.12, 0]]
            }
        }, gone, [_event(0, "sound", "die")])
    cheer = {"root": {"move": [[0, 0, 0, "out"], [0.3, 0, height * 0.12, "in"], [0.6, 0, 0], [1.2, 0, 0]]}}
    for name, turn in (up or {}).items():
        cheer[name] = {"turn": [[0, 0, "soft"], [0.3, turn, "soft"], [1.0, turn, "soft"], [1.2, 0]]}
    figure.animate("victory", 1.2, cheer)
    come = {name: {"color": [[0, HIDDEN], [0.3, SHOWN]]} for name in body}
    figure.animate(
        "into", 0.7, {
            "root": {
                "move": [[0, 0, height * 0.7, "in"], [0.45, 0, 0]], "scale": [[0.45, 1, 1, "out"],
                                                                              [0.55, 1.08, 0.9, "soft"], [0.7, 1, 1]]
            }
        }, come)
    figure.animate("jump",
                   0.8, {
                       "root": {
                           "scale": [[0, 1, 1, "soft"], [0.12, 1.08, 0.88, "out"], [0.25, 0.95, 1.06, "soft"],
                                     [0.65, 1, 1, "out"], [0.7, 1.08, 0.9, "soft"], [0.8, 1, 1]]
                       }
                   },
                   events=[_event(0.15, "start"), _event(0.65, "end")])
    ready = {**stand, **{name: {"turn": [[0, turn, "soft"], [0.8, turn * 0.93, "soft"], [1.6, turn]]}
                         for name, turn in (aim or {}).items()}}
    for name in ("battle", "skill2_1"):
        figure.animate(name, 1.6, ready, {"aura": moves.pulse(1.6, "ffffff50", "ffffffa0")})
