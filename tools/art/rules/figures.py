"""The skeletons that rows of the design tables name."""

from rules.meanings import is_male
from skeletons import avatar
from templates import people


def _figures(rows):
    """Skeletons of everybody whom a table lets move."""
    found = {}

    def want(name, draw, **spec):
        if name and name not in found:
            found[name] = {"name": f"anim/{name}", "draw": draw, **spec}

    effects = _battle_effects(rows("skill_show"))
    for row in rows("character_detail"):
        who = {"who": row["avata_animation"], "race": row["country"], "career": row["career"], "male": is_male(row)}
        want(row["img_animation"], "people.idle", **who)
        want(row["hs_animation"], "people.bath", **who)
        want(row["avata_animation"], "fighters.person", effects=effects.get(row["avata_animation"], {}), **who)
    for row in rows("enemy_show"):
        name, known = row["animation"], {"race": row["country"], "effects": effects.get(row["animation"], {})}
        if people.is_beast(name, row["name"]):
            want(name, "fighters.monster", who=name, called=row["name"], **known)
        else:
            want(name, "fighters.person", who=name, **known)
    for row in rows("npc"):
        want(row["img_animation"], "people.idle", who=row["icon"], race=4)
    return found.values()


def _effects(rows):
    """Spells, bullets and states, each file with the actions that the table plays."""
    actions = {}
    for row in rows("skill_show"):
        actions.setdefault(row["file"], []).append(row["action"])
    states = {
        "effect_buff_shuxing": ("#ffe07a", "arrow"), "effect_buff_kongzhi": ("#d9a8ff", "star"),
        "effect_buff_chixu": ("#b9f09a", "leaf")
    }
    known = {row["avata_animation"]: {"race": row["country"], "career": row["career"]} for row in rows("character_detail")}
    for file, played in actions.items():
        name, played = f"anim/{file}", sorted(set(played))
        if file in states:
            yield {"name": name, "draw": "battle.blessing", "colour": states[file][0], "motif": states[file][1]}
        elif file.endswith("_zd"):
            yield {"name": name, "draw": "battle.bullet", "who": file[:-3], **known.get(file[:-3], {})}
        elif file.endswith("_tx"):
            yield {"name": name, "draw": "battle.spell", "who": file[:-3], "actions": played, **known.get(file[:-3], {})}
        else:
            yield {"name": name, "draw": "battle.hit", "actions": played}


def _avatar(rows):
    """Every layer plain, and those that a costume covers once more for it."""
    wanted = {(male, layer, 0): None for male in (True, False) for layer in (avatar.MALE if male else avatar.FEMALE)}
    for row in rows("fashion_detail"):
        for male in (True, False):
            part = row["animation_part_male" if male else "animation_part_female"]
            for layer in avatar.layers_of(row["sub_sort"] or row["sort"], male):
                wanted[male, layer, part] = None
    for male, layer, part in wanted:
        name = f"{'boy' if male else 'girl'}_{layer}"
        yield {
            "name": f"fashion/{name}/{part}/{name}", "draw": "avatar.layer", "layer": layer, "part": part, "male": male
        }


def _battle_effects(rows):
    """For each fighter the effects that its actions show, by the form of their ids: a family and two digits."""
    families, found = {}, {}
    for row in rows:
        owner, _, kind = row["file"].rpartition("_")
        if owner.startswith("battle") and kind in ("tx", "zd"):
            families[row["id"][:-2]] = owner
    for row in rows:
        family, place = row["id"][:-2], row["id"][-2:]
        owner = families.get(family) or (f"battle_xiaoguai{int(family[-2:])}" if family.startswith("1000") else None)
        name = {"01": "hit", "06": "bullet"}.get(place, f"skill{place[0]}" if place[1] == "0" else None)
        if owner and name:
            found.setdefault(owner, {})[name] = row["id"]
    return found


RULES = [_figures, _effects, _avatar]
