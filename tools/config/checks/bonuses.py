"""Bonuses: whatever a table grants has a row in the list of what bonuses do, and counts for those who get it there."""
import re

from tables import ROOT

LIST = ROOT / "app" / "rules" / "bonus_kinds.h"
ROW = re.compile(r"\{(\d+), (\w+), (\w+), (\w+)")  # effect, measure, how it counts, whose it is

# Whose bonuses a table can grant; all others grant those of players, which count for teams, too.
OF_PLAYERS = {"Player", "Team"}
GRANTS = {
    "build_lv": OF_PLAYERS | {"Building"},
    "guild_tech": OF_PLAYERS | {"Alliance"},
    "role_effect": OF_PLAYERS | {"Alliance"},
    "equip": {"Team"},
    "equip_suit": {"Team"},
    "skill_detail": {"Team"},
}


def granted(cell):
    """The effects in a cell: [11, category, effect id, race, value, duration], wherever they stand in it."""
    if isinstance(cell, list) and len(cell) == 6 and cell[0] == 11 and isinstance(cell[2], int):
        yield cell[2]
    elif isinstance(cell, list):
        for part in cell:
            yield from granted(part)


def check(tables, report):
    whose = {int(effect): owner for effect, _, _, owner in ROW.findall(LIST.read_text(encoding="utf-8"))}
    for rows in tables.every():
        table = rows.name
        for key, row in rows:
            for field, cell in row.items():
                for effect in granted(cell):
                    if effect not in whose:
                        report.problem(table, key, field, f"effect {effect} does nothing: it is not in {LIST.name}")
                    elif whose[effect] not in GRANTS.get(table, OF_PLAYERS):
                        report.problem(table, key, field, f"effect {effect} counts only for {whose[effect]}")
