"""The item catalogue and the workshop ladder.

Most items come in families: ids that count upward from a base, each bigger than the one before.
Drawings, drawing chips and character souls follow the equipment and character tables.
"""
from tables import write_table

from makers.characters import CHARACTERS, DETAIL_FIELDS, detail_row
from makers.equipment import CHIPS_FOR_DRAWING, equip_rows

ITEM_FIELDS = [
    "item_id", "name", "gacha_name", "story", "quality", "icon", "icon_mark", "source", "max_number", "is_sell",
    "button_sort", "item_sort", "use_effect", "use_num", "is_show", "loot_detail",
]  # fmt: skip
MATERIAL_FIELDS = ["id", "target", "number", "time", "product_number", "coin_number", "group"]

# Titles of the bag's use button: none, use with a count, and the titles of the text keys backpack_btn_use2 and up.
NO_USE, USE, GO, COMBINE = 0, 1, 2, 3

FORGE_LINK, COMBINE_LINK, DRAWING_LINK = "104", "101", "103"

RESOURCES = {1: (3, "仙果"), 2: (4, "灵木"), 3: (5, "玄玉"), 4: (6, "晶露")}  # item sort: currency, name
PACKS = [(1000, 1), (10000, 2), (50000, 2), (150000, 3), (500000, 3), (1500000, 4), (5000000, 4)]

SPEEDUPS = {9: "建造", 10: "修炼", 11: "疗愈", 12: "通用"}
DURATIONS = [
    (60, "1分钟", 1), (300, "5分钟", 1), (600, "10分钟", 1), (900, "15分钟", 2), (1800, "30分钟", 2), (3600, "1小时", 2),
    (10800, "3小时", 3), (28800, "8小时", 3), (54000, "15小时", 3), (86400, "1天", 4), (259200, "3天", 4),
    (604800, "7天", 5), (2592000, "30天", 5),
]  # fmt: skip

# Timed bonuses: name, what it does, effect category, effect id, value and two durations in seconds.
BUFFS = [
    ("采灵符", "采集速度", 4, 70, 50, (28800, 86400)),
    ("丰果符", "仙果产量", 2, 58, 25, (28800, 86400)),
    ("茂林符", "灵木产量", 2, 59, 25, (28800, 86400)),
    ("蕴玉符", "玄玉产量", 2, 60, 25, (28800, 86400)),
    ("凝露符", "晶露产量", 2, 61, 25, (28800, 86400)),
    ("破军符", "全体道灵攻击", 1, 51, 5, (43200, 86400)),
    ("金刚符", "全体道灵防御", 1, 52, 5, (43200, 86400)),
]

MATERIALS = [
    ("赤铜矿", "玄铁矿", "寒银矿", "紫金矿", "星辰陨铁"),
    ("青岩珠", "碧水珠", "蓝田玉", "紫霞玉", "九天琉璃"),
    ("素麻布", "青蚕丝", "冰蚕丝", "紫霞锦", "天孙云锦"),
    ("灰雀翎", "白鹤翎", "青鸾翎", "紫凰翎", "金乌翎"),
]

STAMINA = [("清心茶", 20, 2), ("醒神露", 50, 3), ("琼浆", 100, 4), ("蟠桃", 200, 5), ("每日仙酿", 50, 2)]

FIRST_CHIP_BOX = 2101  # readers search from here for the box that holds a chip


def short_number(n):
    hundred_millions, rest = divmod(n, 10**8)
    small = f"{rest // 10000}万" if rest >= 10000 else str(rest) if rest or not hundred_millions else ""
    return (f"{hundred_millions}亿" if hundred_millions else "") + small


class Catalogue:
    def __init__(self):
        self.rows = []

    def add(self, item, name, story, quality, sort, effect, icon=None, short=None, button=USE, link=""):
        self.rows.append([
            str(item), name, short or name, story, quality, icon or f"icon_item_{item}",
            "item_mark_001" if item == 101 else "", [], 999999, -1, button, sort, effect, 1, True, link,
        ])  # fmt: skip


def currency_items(items):
    for sort, (currency, name) in RESOURCES.items():
        for n, (amount, quality) in enumerate(PACKS, 1):
            items.add(sort * 100 + n, short_number(amount) + name, f"使用后获得{short_number(amount)}{name}。", quality, sort,
                      [[1, currency, amount]], icon=f"icon_item_{sort}01")
    for n, (amount, quality) in enumerate([(5, 1), (10, 1), (20, 2), (50, 2), (100, 3), (200, 3), (500, 4), (1000, 5)], 1):
        items.add(500 + n, f"{amount}水晶", f"使用后获得{amount}水晶。", quality, 5, [[1, 7, amount]], icon="icon_item_501")
    for n, (amount, quality) in enumerate([(10, 1), (100, 2), (500, 3), (1000, 4), (5000, 5)], 2):
        items.add(600 + n, f"{amount}特权点", f"使用后获得{amount}特权点，可提升特权等级。", quality, 6,
                  [[1, 18, amount]], icon="icon_item_602")
    for n, (name, unit) in enumerate([("初级", 5000), ("中级", 20000), ("高级", 100000), ("珍稀", 500000)], 1):
        contents = [[1, 3, unit], [1, 4, unit], [1, 5, unit * 3 // 4], [1, 6, unit // 10]]
        items.add(700 + n, f"{name}资源包", "打开后随机获得一种资源：仙果、灵木、玄玉或晶露。", n + 1, 7, contents)
    for n, (name, pack) in enumerate([("小", 2), ("中", 3), ("大", 4), ("巨", 5)], 1):
        amount = short_number(PACKS[pack - 1][0])
        items.add(800 + n, f"自选资源匣·{name}", f"打开后任选一种资源，获得{amount}。", n + 1, 8,
                  [[2, sort * 100 + pack, 1] for sort in RESOURCES])


def speedup_items(items):
    for sort, kind in SPEEDUPS.items():
        what = "建造、修炼或疗愈时间" if sort == 12 else f"{kind}时间"
        for n, (seconds, name, quality) in enumerate(DURATIONS, 1):
            items.add(sort * 100 + n, f"{name}{kind}加速", f"缩短{what}{name}。", quality, sort, [[8, 64, seconds]],
                      icon=f"icon_item_{sort}01", short=f"{kind}{name}", button=NO_USE)
    items.add(1301, "光阴匣", "打开后随机获得一件加速道具。", 2, 13, [[2, sort * 100 + 2, 1] for sort in SPEEDUPS])
    for n, (_, name, quality) in enumerate(DURATIONS[4:], 5):
        items.add(1400 + n, f"自选光阴匣（{name}）", f"打开后任选一种加速道具，缩短{name}。", quality, 14,
                  [[2, sort * 100 + n, 1] for sort in SPEEDUPS], icon="icon_item_1301", short=name)


def buff_items(items):
    item = 1501
    for name, what, category, effect, value, durations in BUFFS:
        for seconds in durations:
            hours = seconds // 3600
            items.add(item, f"{name}（{hours}小时）", f"使用后{what}提升{value}%，持续{hours}小时。", 4 if hours == 24 else 3,
                      15, [[11, category, effect, 0, value, seconds]], icon=f"icon_item_{1501 + (item - 1501) // 2 * 2}",
                      short=name)
            item += 1


def character_items(items):
    """Star-up materials, souls and experience."""
    grades = {2: "黄阶", 3: "玄阶", 4: "地阶", 5: "天阶"}
    sizes = [("碎片", 200, 1), ("灵石", 1000, 3), ("灵髓", 4000, 8)]
    for quality, grade in grades.items():
        for n, (size, exp, luck) in enumerate(sizes):
            items.add(2501 + (quality - 2) * 3 + n, f"{grade}升星{size}",
                      f"{grade}道灵升星所需，提供{exp}点升星经验与{luck}%福缘。", quality, 25, [[8, 21, exp, luck]],
                      button=NO_USE)
        items.add(2599 + quality, f"{grade}通用灵魄", f"可兑换为任意{grade}道灵的灵魄。", quality, 26, [], button=NO_USE)
    for character in (dict(zip(DETAIL_FIELDS, detail_row(c))) for c in CHARACTERS):
        quality = character["quality"]
        exp = {2: 100, 3: 250, 4: 600, 5: 1500}[quality]
        items.add(character["exchange_id"], character["name"] + "灵魄",
                  f"{character['name']}的灵魄。集齐{character['need_exchange_num']}枚可召唤该道灵，亦可用于提升其术法。",
                  quality, 27, [[8, 21, exp, 1]], icon=character["icon"], button=NO_USE)
    for n, (name, exp) in enumerate([("凝气丹", 100), ("聚灵丹", 500), ("洗髓丹", 2000), ("归元丹", 10000), ("太清丹", 50000)], 1):
        items.add(2800 + n, name, f"道灵服用后获得{short_number(exp)}点经验。", n, 28, [[8, 22, exp]], button=NO_USE)


def other_items(items):
    items.add(2901, "造化之书", "绘制星罗万象普通绘卷所需的书卷，落笔成灵。", 3, 29, [], button=GO, link="200")
    items.add(2902, "鸿蒙天书", "绘制星罗万象高级绘卷所需的书卷，更易唤来高阶道灵。", 5, 29, [], button=GO, link="201")
    items.add(2903, "天工开物", "绘制星罗万象灵器绘卷所需的书卷，记有灵器图纸。", 4, 29, [], button=GO, link="202")
    items.add(2904, "功绩令", "使用后获得50功绩点。", 2, 30, [[1, 19, 50]])
    items.add(2905, "贡献令", "使用后获得1000个人积分，可在仙门商店使用。", 2, 30, [[1, 8, 1000]])
    items.add(2906, "紫金贡献令", "使用后获得25万个人积分，可在仙门商店使用。", 4, 30, [[1, 8, 250000]])
    items.add(2907, "迁域令", "在三千幻境中迁往另一片区域时消耗。", 4, 29, [], button=NO_USE)
    items.add(2908, "易名符", "更改名字时消耗，无需再付水晶。", 3, 29, [], button=NO_USE)
    items.add(2910, "工匠令", "雇佣第二位工匠3天，可同时营造两座建筑。", 4, 29, [], button=NO_USE)
    items.add(3022, "封妖锦囊", "打开后随机获得一件封妖所得。", 2, 30, [[2, 101, 1], [2, 201, 1], [2, 2801, 2], [2, 901, 1]])
    items.add(3026, "试剑宝匣", "打开后随机获得一件试剑台奖励。", 3, 30, [[2, 2802, 5], [2, 1102, 2], [2, 2904, 2], [2, 2501, 1]])
    for n, (name, power, quality) in enumerate(STAMINA, 1):
        items.add(3200 + n, name, f"使用后恢复{power}点体力。", quality, 32, [[1, 2, power]])


def material_items(items):
    """Equipment materials: four families of five levels, four of a level make one of the next."""
    rows = []
    for group, names in enumerate(MATERIALS, 1):
        first = 1596 + group * 5
        for level, name in enumerate(names):
            item = first + level
            items.add(item, name, "锻造灵器的材料，4个可合成1个更高品阶的材料。" if level < 4 else "锻造天阶灵器的至宝。",
                      level + 1, 16, [], button=COMBINE, link=COMBINE_LINK)
            lower = [[2, item - step, 4**step] for step in range(1, level + 1)]
            rows.append([str(item), [item + 1 if level < 4 else 0, 4], lower or [0], 0 if level else 180,
                         0 if level else 10, 100 if level else 0, group])
    for level in range(5):
        items.add(1901 + level, f"{('白阶', '黄阶', '玄阶', '地阶', '天阶')[level]}材料匣", "打开后任选一种灵器材料。", level + 1, 19,
                  [[2, 1601 + family * 5 + level, 1] for family in range(4)])
    items.add(2001, "百炼匣", "打开后随机获得一种灵器材料。", 2, 20, [[2, 1601 + family * 5, 2] for family in range(4)])
    return rows


def drawing_items(items):
    """A drawing ("17" and the equipment id) is combined from chips ("18" and the id); every series has a box of its chips."""
    rows, series = [], {}
    for key, name, quality, slot, icon, *_ in equip_rows():
        drawing, chip, group = int("17" + key), int("18" + key), slot + 4
        items.add(drawing, f"{name}图纸", f"锻造{name}所需的图纸。", quality, 17, [], icon=icon, button=GO, link=FORGE_LINK)
        items.add(chip, f"{name}图纸碎片", f"集齐{CHIPS_FOR_DRAWING}张碎片可合成{name}图纸。", quality, 18, [], icon=icon,
                  button=COMBINE, link=DRAWING_LINK)
        rows.append([str(drawing), [chip, CHIPS_FOR_DRAWING], [[2, chip, CHIPS_FOR_DRAWING]], 0, 0, 0, group])
        rows.append([str(chip), [drawing, CHIPS_FOR_DRAWING], [0], 0, 0, 0, group])
        series.setdefault(key[:3], []).append((chip, name, quality))
    for box, chips in enumerate(series.values(), FIRST_CHIP_BOX):
        items.add(box, f"{chips[0][1]}图纸匣", f"打开后任选一种图纸碎片：{'、'.join(name for _, name, _ in chips)}。",
                  chips[0][2], 21, [[2, chip, 1] for chip, _, _ in chips], icon="icon_item_2101")
    first = next(iter(series.values()))
    items.add(2201, "初锻礼包", "内有白阶灵器的图纸碎片，助你锻造第一件灵器。", 2, 22, [[2, chip, 10] for chip, _, _ in first])
    return rows


def make():
    items = Catalogue()
    currency_items(items)
    speedup_items(items)
    buff_items(items)
    character_items(items)
    other_items(items)
    ladder = material_items(items) + drawing_items(items)
    items.rows.sort(key=lambda row: int(row[0]))
    write_table("item", "text", ITEM_FIELDS, items.rows)
    write_table("material_lv", "text", MATERIAL_FIELDS, sorted(ladder, key=lambda row: int(row[0])))
