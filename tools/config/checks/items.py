"""Items: what packs and boxes hold exists, links lead somewhere, and the families that readers walk or search have no gap."""
from places import NEEDED, places
from tables import check_effects, check_goods

SORTS, QUALITIES = range(1, 33), range(1, 6)
CURRENCY_PACKS = (1, 2, 3, 4, 5, 6, 32)
SPEEDUPS = {9: 901, 10: 1001, 11: 1101, 12: 1201}  # first id of a sort's thirteen
CHOICE_BOXES = (8, 14, 19, 21)
BUFF, MATERIAL, DRAWING, CHIP, CHIP_BOX, STAR_MATERIAL, UNIVERSAL_SOUL, SOUL, EXPERIENCE = 15, 16, 17, 18, 21, 25, 26, 27, 28
CHIP_BOXES = range(2101, 2131)
FIRST_CLOTHES = {100102, 100105, 104103, 104107}  # what a new player finds in the wardrobe
NAMED = ["2803", "2901", "2902", "2903", "2907", "2908", "2910", "3205"]  # asked for by id
# Links that open a screen; the others only name a place.
OPENING_LINKS = {"100", "101", "102", "103", "104", "105", "200", "201", "202", "300", "400", "500", "501", "600", "700", "701", "800",
                 "801", "900", "1000"}  # fmt: skip
EFFECT_CODES = {STAR_MATERIAL: 21, SOUL: 21, EXPERIENCE: 22, **dict.fromkeys(SPEEDUPS, 64)}


def check_use(tables, report, key, row):
    """The form of what using an item does follows from its sort."""
    sort, effect = row["item_sort"], row["use_effect"]

    def wrong(text):
        report.problem("item", key, "use_effect", text)

    if sort in EFFECT_CODES:
        if len(effect) != 1 or effect[0][:2] != [8, EFFECT_CODES[sort]]:
            wrong(f"a sort {sort} item has one entry beginning 8, {EFFECT_CODES[sort]}")
        return
    if sort == BUFF:
        if not effect:
            wrong("a timed bonus wants an effect entry")
        check_effects(tables, report, effect, "item", key, "use_effect")
        return
    for goods in effect:
        check_goods(tables, report, goods, "item", key, "use_effect")
    if sort in CURRENCY_PACKS and (len(effect) != 1 or effect[0][0] != 1):
        wrong("a pack gives one currency")
    if sort in CHOICE_BOXES and any(goods[0] != 2 for goods in effect):
        wrong("a choice is always an item")


def check_families(tables, report):
    items = tables["item"]
    for sort, first in SPEEDUPS.items():
        seconds = [items[str(item)]["use_effect"][0][2] for item in range(first, first + 13) if str(item) in items]
        if len(seconds) != 13 or seconds != sorted(set(seconds)):
            report.problem("item", str(first), "use_effect", "thirteen speed-ups must follow one another, each longer than the last")
    for sort in (STAR_MATERIAL, UNIVERSAL_SOUL):
        if {row["quality"] for _, row in items if row["item_sort"] == sort} != {2, 3, 4, 5}:
            report.problem("item", "-", "quality", f"sort {sort} must serve every quality of characters")
    for item in NAMED:
        report.need(tables, "item", item, "item", item, "item_id")


def check_chip_boxes(tables, report):
    items, held = tables["item"], []
    boxes = [str(box) for box in CHIP_BOXES if str(box) in items]
    if boxes != [str(box) for box in CHIP_BOXES[: len(boxes)]]:
        report.problem("item", boxes[0], "item_id", "the search for a chip's box ends at the first gap")
    for box in boxes:
        if items[box]["item_sort"] != CHIP_BOX:
            report.problem("item", box, "item_sort", "stands among the chip boxes")
        held += [str(goods[1]) for goods in items[box]["use_effect"]]
    for chip in (key for key, row in items if row["item_sort"] == CHIP):
        if held.count(chip) != 1:
            report.problem("item", chip, "item_id", f"lies in {held.count(chip)} chip boxes")


def check_ladder(tables, report):
    """Combining and decomposing agree: four of a level make one of the next, thirty chips one drawing."""
    items, ladder = tables["item"], tables["material_lv"]
    for key, row in items:
        if (row["item_sort"] in (MATERIAL, DRAWING, CHIP)) != (key in ladder):
            report.problem("material_lv", key, "id", "the rows are the materials, drawings and chips")
    for key, row in ladder:
        target, parts = row["target"], row["number"]
        if target[0]:
            report.need(tables, "material_lv", str(target[0]), "material_lv", key, "target")
        if parts != [0]:
            for part in parts:
                check_goods(tables, report, part, "material_lv", key, "number")
            if ladder[str(parts[0][1])]["target"] != [int(key), parts[0][2]]:
                report.problem("material_lv", key, "number", "one unit does not give back what it was made of")


# Fields that give goods or sell them; boxes and packs hand on what they hold.
GIVING = [
    ("box", "reward"), ("card_library", "library"), ("daily_task_reward", "reward"), ("explore_reward", "reward"), ("guild_shop", "item"),
    ("history", "reward"), ("history_rank", "reward"), ("item", "use_effect"), ("lucky_gacha_reward", "reward"), ("main_task", "reward"),
    ("mystery_shop", "shop_reward"), ("rank_reward", "reward"), ("seal", "show_reward"), ("side_task", "reward"), ("star_reward", "reward2"),
    ("star_reward", "reward4"), ("temple", "reward"), ("vip", "free_reward"), ("vip", "vip_buy_reward"), ("role_detail", "item"),
    ("guild_donation_gift", "reward_common"), ("guild_gift_boss_random", "boss_gift_reward"),
    *(("guild_gift_box_random", f"box_{n}") for n in range(1, 7)), *(("guild_super_gift", f"reward{n}") for n in range(1, 5)),
]  # fmt: skip
DAILY_DRINK = "3205"  # one a day for everybody


def check_sources(tables, report):
    given = {DAILY_DRINK, *tables["normal_shop"].rows, *(str(row["item_id"]) for _, row in tables["vip_shop"])}
    for table, field in GIVING:
        if table in tables and field in tables[table].fields:
            given.update(str(goods[1]) for _, row in tables[table] for goods in row[field] or [] if goods[0] == 2)
    for key, row in tables["item"]:
        if key not in given and row["item_sort"] != DRAWING:  # drawings are made from chips
            report.problem("item", key, "item_id", f"{row['name']}: nothing gives or sells it")
    costumes = {goods[1] for _, row in tables["star_reward"] for goods in row["reward4"] if goods[0] == 5}
    costumes.update(goods[1] for field in ("fashion", "clothed_fashion") for goods in tables["role_detail"][1][field])
    for key, row in tables["fashion_suit"]:
        for piece in set(row["fashion_list"]) - costumes - FIRST_CLOTHES:
            report.problem("fashion_suit", key, "fashion_list", f"piece {piece} cannot be won")


def check_links(tables, report):
    """Where an item is said to be had, it is."""
    held = places(tables)
    for key, row in tables["item"]:
        if row["item_sort"] in NEEDED and not row["source"]:
            report.problem("item", key, "source", f"{row['name']}: no place is named")
        for link in [*row["source"], *filter(None, [row["loot_detail"]])]:
            report.need(tables, "skip", link, "item", key, "source")
            if link not in OPENING_LINKS:
                report.problem("item", key, "source", f"link {link} opens nothing")
        for link in row["source"]:
            if link not in held.get(key, []):
                report.problem("item", key, "source", f"{row['name']} is not to be had at {tables['skip'][link]['title']}")


def check(tables, report):
    check_sources(tables, report)
    check_links(tables, report)
    for key, row in tables["item"]:
        if row["item_sort"] not in SORTS or row["quality"] not in QUALITIES:
            report.problem("item", key, "item_sort", "sort or quality is unknown")
        check_use(tables, report, key, row)
    check_families(tables, report)
    check_chip_boxes(tables, report)
    check_ladder(tables, report)
    for table in ("gain_effect", "teameffect"):
        for key, row in tables[table]:
            for effect, _ in row["effectid"]:
                report.need(tables, "effect", effect, table, key, "effectid")
    for key, row in tables["stratum"]:
        if row["personal_tech_id"]:
            report.need(tables, "personal_tech", row["personal_tech_id"], "stratum", key, "personal_tech_id")
