"""Every main task can be done with what the tables give by then: the tasks before it and the first clears that they ask for."""
from collections import Counter

from checks.buildings import parts

ITEM, CARD = 2, 4
RESIDENCE, JADE_MINE, DEW_POOL = 1, 9, 10
SOURCES = {5: JADE_MINE, 6: DEW_POOL}  # currencies that come from a building of their own
UNLOCK, BUILDING_LEVEL, CHAPTERS, CARDS_LEVEL, CARDS_STAR, RAISE_STAR, RAISE_SKILL, MONSTER, DRAWING, FORGE = (
    1001, 1003, 1025, 1027, 1028, 1029, 1030, 1042, 1053, 1054
)  # fmt: skip
PACK, CHIP_BOX, STAR_MATERIAL, UNIVERSAL_SOUL, CHIP = 22, 21, 25, 26, 18
CHIPS_FOR_DRAWING = 30


class Player:
    """What somebody owns who does one main task after the other."""

    def __init__(self, tables):
        self.tables = tables
        self.home, self.passed, self.buildings, self.items = 1, 0, set(), Counter()
        gacha = tables["guide_gacha"]
        self.cards = {str(gacha["1"]["character_id"][0][1]), *map(str, gacha["2"]["character_id"])}

    def receive(self, goods):
        for kind, key, count in (entry[:3] for entry in goods):
            if kind == ITEM:
                self.items[str(key)] += count
            elif kind == CARD:
                self.cards.add(str(key))
        for key, row in self.tables["character_detail"]:
            if self.items[row["exchange_id"]] >= row["need_exchange_num"]:
                self.cards.add(key)

    def of_sort(self, sort, quality):
        """How many items of that sort and quality there are, each counted by the first number behind its code."""
        items = [(self.tables["item"][key], count) for key, count in self.items.items()]
        for row, count in items:
            if row["item_sort"] == sort and row["quality"] == quality:
                yield count * (row["use_effect"][0][2] if row["use_effect"] else 1)

    def with_star(self, star):
        """How many characters can reach the star together."""
        stars, count = self.tables["character_star"], 0
        for quality in range(2, 6):
            owned = sum(self.tables["character_detail"][card]["quality"] == quality for card in self.cards)
            need = sum(stars[f"{below}-{quality}"]["need_starexp"] for below in range(1, star))
            count += min(owned, sum(self.of_sort(STAR_MATERIAL, quality)) // need) if need else owned
        return count

    def star_for(self, level):
        return next(star for star in range(1, 7) if self.tables["character_star"][f"{star}-2"]["level_max"] >= level)

    def skills(self):
        needs = {quality: self.tables["character_skills_lv"][f"{quality}-1"]["need_exchange"] for quality in range(2, 6)}
        return sum(sum(self.of_sort(UNIVERSAL_SOUL, quality)) // need for quality, need in needs.items())

    def drawings(self, quality=None):
        """How many kinds of drawings the chips suffice for, when every box goes to one piece."""
        chips = Counter(self.items)
        for key, count in self.items.items():
            row = self.tables["item"][key]
            if row["item_sort"] == PACK:
                for _, chip, many in row["use_effect"]:
                    chips[str(chip)] += many * count
            elif row["item_sort"] == CHIP_BOX:
                chips[str(row["use_effect"][0][1])] += count
        rows = [self.tables["item"][chip] for chip, count in chips.items() if count >= CHIPS_FOR_DRAWING]
        return sum(row["item_sort"] == CHIP and quality in (None, row["quality"]) for row in rows)

    def lacks(self, kind, *numbers):
        """What is missing for a goal, or nothing."""
        amount = numbers[-1]
        if kind == UNLOCK:
            level = dict(parts(self.tables["build_lv"][f"{numbers[0]}-1"]["build_id"])).get(RESIDENCE, 1)
            return level > self.home and f"residence {level}"
        if kind == BUILDING_LEVEL and numbers[0] == RESIDENCE:
            costs = self.tables["build_lv"][f"{RESIDENCE}-{amount - 1}"]["need_item"]
            return [f"building {SOURCES[c]}" for _, c, _ in costs if c in SOURCES and SOURCES[c] not in self.buildings]
        if kind == CHAPTERS:
            level = self.tables["stage_total"][(amount + 4) // 5]["need_build_level"]
            return level > self.home and f"residence {level}"
        if kind == MONSTER:
            return numbers[0] > self.home and f"residence {numbers[0]}"
        able = {
            CARDS_LEVEL: lambda: self.with_star(self.star_for(numbers[0])),
            CARDS_STAR: lambda: self.with_star(numbers[0]),
            RAISE_STAR: lambda: self.with_star(2),
            RAISE_SKILL: self.skills,
            DRAWING: self.drawings,
            FORGE: lambda: self.drawings(numbers[0]),
        }.get(kind, lambda: amount)()
        return able < amount and f"the means: they suffice for {able}"

    def finish(self, kind, *numbers):
        if kind == UNLOCK:
            self.buildings.add(numbers[0])
        elif kind == BUILDING_LEVEL and numbers[0] == RESIDENCE:
            self.home = numbers[1]
        elif kind == CHAPTERS:
            for chapter in range(self.passed + 1, numbers[0] + 1):
                self.receive(self.tables["star_reward"][chapter]["reward4"])
            self.passed = max(self.passed, numbers[0])


def check(tables, report):
    player, asked = Player(tables), {}
    for key, row in tables["main_task"]:
        goal = row["condition"][0]
        *what, amount = goal
        if goal[0] != UNLOCK and amount <= asked.get(tuple(what), 0):
            report.problem("main_task", key, "condition", f"{row['purpose']}: an earlier task asks for as much")
        asked[tuple(what)] = amount
        if missing := player.lacks(*goal):
            report.problem("main_task", key, "condition", f"{row['purpose']}: there is not yet {missing}")
        player.finish(*goal)
        player.receive(row["reward"])
