#!/usr/bin/env python3
"""What people mistype in tables is found, with table, row and field: each case changes one cell in memory and runs all checks."""
import sys

import tables
from check import problems

# Table, row, field, the mistyped value, and how the finding begins.
CASES = [
    ("equip", "2011", "suit_id", "999", "equip '2011' suit_id"),
    ("chapter", 30, "chapter_total", 12, "chapter 30 chapter_total"),
    ("build_lv", "3-2", "build_id", "1-99", "build_lv '3-2' build_id"),
    ("daily_task_reward", "1", "reward", [[10, 3, 5]], "daily_task_reward '1' reward"),
    ("side_task", "1", "reward", [[1, 3, -5]], "side_task '1' reward"),
    ("build_lv", "3-2", "build_id", "1.4", "build_lv '3-2' build_id"),
    ("build_lv", "8-1", "build_id", "1", "build_lv '8-1' build_id"),
    ("main_task", "67", "condition", [[1083, 80]], "main_task '67' condition"),
    ("item", "101", "icon", "icon_itme_101", "item '101' icon"),
    ("skill_show", "1000206", "file", "battle_xiaoguay2_zd", "skill_show '1000206' file"),
    ("character_detail", "20001", "avata_animation", "battle_mig", "character_detail '20001' avata_animation"),
    ("main_task", "20", "condition", [[1025, 150]], "main_task '20' condition"),
    ("enemy", "100111", "show_id", "1", "enemy '100111' show_id"),
    ("item", "171011", "source", ["202"], "item '171011' source"),
    ("vip_shop", "27", "price", [[1, 7, 1000]], "vip_shop '27' price"),
    ("script_detail_1", "10013", "param1", "chouka_daolin", "script_detail_1 '10013' param1"),
    ("equip", "2011", "attr", [[11, 2, 57, 0, 5, -1]], "equip '2011' attr"),
]


def main():
    read, missed = tables.read, []
    for table, key, field, value, finding in CASES:

        def mistyped(name):
            data = read(name)
            if name == table:
                row = next(row for row in data["rows"] if row[0] == key)
                row[data["fields"].index(field)] = value
            return data

        tables.read = mistyped
        found = problems(tables.Tables(checked=True))
        if not any(line.startswith(finding) for line in found) or any("stopped" in line for line in found):
            missed.append((finding, found[:5]))
    for finding, found in missed:
        print(f"not found: {finding}; instead: {found}")
    return 1 if missed else 0


if __name__ == "__main__":
    sys.exit(main())
