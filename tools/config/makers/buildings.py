"""Building levels. The row of a level holds what it grants and the cost of the step after it; `build_id` holds what must
stand before the level can be reached.

Balance: the three curves below give the residence's costs, times and combat power, every other building takes its share
of them. The residence needs the wall and one more building at the level before; the others follow the residence.
"""
from collections import namedtuple

from tables import effect_categories, write_table

FOOD, WOOD, JADE, REIKI = 3, 4, 5, 6
TOP = 25
RESIDENCE, WALL = 1, 11


def curve(start, ratio, last_ratio, fading, count):
    """Goes on from the given values by a ratio that fades from `ratio` towards `last_ratio`."""
    values, above = list(start), ratio - last_ratio
    while len(values) < count:
        values.append(values[-1] * (last_ratio + above))
        above *= fading
    return values


# From each level to the next: food or wood, and seconds; then the combat power of each level.
COSTS = curve([3500, 6500, 11800, 21300], 1.78, 1.25, 0.87, TOP)
TIMES = curve([2, 300, 1200, 3600], 2.2, 1.1, 0.75, TOP - 1)
COMBAT = curve([7, 21, 59, 154], 2.2, 1.13, 0.78, TOP)
# A resource joins the costs from this level on, with this share of the food.
RESOURCES = [(FOOD, 1, 1), (WOOD, 1, 1), (JADE, 5, 0.5), (REIKI, 10, 0.25)]
UNLOCK_SHARE, UNLOCK_SECONDS = 0.2, 5
SINGLE_COMBAT = 10

# What the residence needs besides the wall, in turn from level 5 on.
RESIDENCE_NEEDS = [3, 8, 13, 7, 6, 9, 5, 10, 12, 2, 4]


def output(level, share):
    """Goods a second, about what the plots of that level yield; whole sixteenths make a whole figure for the hour."""
    steps = round(4 * share * (1 + (level - 1) / 4 + (level - 1) ** 2 / 16))
    return steps // 16 if steps % 16 == 0 else steps / 16


def production(per_second, most, share):
    return lambda level: [(per_second, output(level, share)), (most, int(output(level, share) * 3600 * 8))]


# Rows of "build_effect_name" with the realms that the technologies of a level lead to.
REALMS = {1: 1, 6: 8, 11: 25, 16: 21, 25: 16}


def realm(level):
    return next(row for first, row in reversed(REALMS.items()) if level >= first)


def storage(level):
    room = 500000 + 40 * COSTS[level - 1]  # for weeks of gathering, so that harvests rarely wait
    return [(effect, neat(room * share)) for effect, share in ((25, 1), (26, 1), (27, 0.5), (28, 0.25))]


# number, name, one-line story, paragraphs, highest level, share of the residence's costs, what level 1 needs (None: the
# building stands from the start), and the effects of a level as (effect id, value). Screens take some effects by place:
# the spring's second is its number of places, a production building's second its full amount.
Kind = namedtuple("Kind", "number name story paragraphs top share needs effects")


def single(number, name, story, paragraphs, needs=None):
    return Kind(number, name, story, paragraphs, 1, 0, needs, lambda level: [])


KINDS = [
    Kind(1, "仙府", "洞府的根基，统御一方灵脉", "仙府是整座洞府的根基，其余建筑的等级皆随它而进。\n仙府等级越高，可同时派遣的队伍越多，主线的关卡与更多功能也会随之开启。", TOP, 1, None,
         lambda level: [(1, 1 + min(level, 20) // 5)]),
    Kind(2, "蝶铃", "铃声所至，同门齐聚", "摇动蝶铃，灵蝶便会将集结之讯送往每一位同门。\n蝶铃等级越高，一次集结中可汇聚的道灵越多。", TOP, 0.35, "1-5",
         lambda level: [(5, 10 + 2 * level)]),
    Kind(3, "修炼", "静坐香炉之侧，参悟心法", "在此参悟心法，可永久增强采集、产出与道灵的战力。\n修炼等级越高，可参悟的心法越深，道灵能达到的境界也越高。", TOP, 0.5, "1-3",
         lambda level: [(7, realm(level)), (6, level)]),
    Kind(4, "通灵宝玉", "玉中有灵，可闻同门呼应", "以宝玉传音，可向仙门同门求助，缩短升级与修炼的时间。\n宝玉等级越高，每次求助可获得的帮助次数越多。", TOP, 0.35, "1-4",
         lambda level: [(8, 5 + level)]),
    Kind(5, "鸾鸟", "展翅云端，探查山海", "鸾鸟替你飞越迷雾，探索未知之地，侦察他人虚实。\n鸾鸟等级越高，侦察越快，带回的消息也越详尽。", TOP, 0.35, "1-2",
         lambda level: [(9, 25 + level), (10, 310 - 10 * level), (107, 2)]),
    Kind(6, "灵泉", "一池暖泉，洗去征尘", "道灵征战会消耗元气，浸泡灵泉可使其恢复。\n灵泉等级越高，疗愈越快，可同时容纳的道灵越多。", TOP, 0.4, None,
         lambda level: [(39, level), (11, 3 + level // 3)]),
    Kind(7, "仙田", "春种秋收，仙果满枝", "在仙田中播下种子，成熟后即可收获仙果。\n仙田等级越高，可种植的品种越珍贵，收成也越丰厚。", TOP, 0.2, None,
         lambda level: [(14, 2 * level)]),
    Kind(8, "建木林", "建木参天，枝叶成材", "建木的枝叶落地即成灵木，无需照料，记得时常来收。\n建木林等级越高，灵木生长越快，林中可积存的灵木越多。", TOP, 0.4, "1-2",
         production(15, 19, 1)),
    Kind(9, "玄玉矿", "山腹藏玉，光华内敛", "矿脉随地气起伏，日夜孕育玄玉。\n玄玉矿等级越高，玄玉凝结越快，矿中可积存的玄玉越多。", TOP, 0.4, "1-4,8-2",
         production(16, 20, 0.75)),
    Kind(10, "晶露池", "晨曦未出，露凝成晶", "池水收集天地初醒时的第一滴露，凝为晶露。\n晶露池等级越高，晶露凝结越快，池中可积存的晶露越多。", TOP, 0.4, "1-7,9-3",
         production(17, 21, 0.5)),
    Kind(11, "结界", "一念成界，护佑四方", "结界之力随队伍远行，护住采集的收获。\n结界等级越高，队伍被击退时失去的资源越少。仙府的晋升也离不开稳固的结界。", TOP, 0.5, None,
         lambda level: [(22, 2 * level)]),
    Kind(12, "灵鹤", "振翅而鸣，守望洞府", "灵鹤伴随采集的队伍，遇敌则振翅迎战。\n灵鹤等级越高，采集的队伍遇袭时攻击与生命越高。", TOP, 0.3, None,
         lambda level: [(23, level), (24, level)]),
    Kind(13, "宝库", "纳四方珍藏，藏万千灵物", "宝库收纳洞府的一切资源。\n宝库等级越高，各类资源的存储上限越高。", TOP, 0.4, "1-3", storage),
    Kind(14, "星罗万象", "展卷落笔，召来万象", "在绘卷上落下一笔，便能召来道灵与珍宝。\n星罗万象等级越高，免费绘制的机会来得越勤。", 10, 0.5, None,
         lambda level: [(2, 180000 - 7200 * level), (3, 180000 - 7200 * level), (4, 4 + level)]),
    single(15, "光阴阙", "岁月成书，众生共笔", "光阴阙记载着这方天地的历史。\n所有修士齐心协力，达成阙中所书的目标，便能推动历史前行，开启新的篇章。\n仙府达到8级后，可在此领取对应的奖励。"),
    single(16, "万宝楼", "楼中有宝，待价而沽", "万宝楼汇集四海奇珍。\n普通商店常备各类道具，特权商店为贵客预留折扣，神秘商店的货架则时时更新，错过便要再等。", "1-3"),
    single(17, "天工阁", "以山海为材，以灵火为锤", "天工阁可生产与合成材料，将图纸锻造为灵器。\n不需要的灵器也可在此分解，收回其中的材料。\n仙府达到16级后，道灵便可佩戴灵器。", "1-8"),
    single(18, "山河图", "一卷山河，尽在掌中", "图中绘有你走过的山川与遇见的道灵。\n墨迹未干，静待续笔。"),
    single(19, "梳妆", "对镜理妆，换一身风华", "在此更换发式、衣裳与配饰。\n集齐同一套装的全部部件，可一键换上整套装扮。"),
    single(20, "三千幻境", "一步一幻境，一念一山海", "穿过幻境之门，便是与天下修士共有的山海。\n在那里探索迷雾、采集资源，与同门一起争夺道场、道院与道台。"),
    single(21, "试剑台", "剑气凌霄，高下自分", "修士切磋较艺之所。\n台上的剑痕还很新，开台之日尚未定下。"),
    single(22, "仙域", "同门一心，共筑仙域", "仙域是仙门的驻地。\n可在此查看仙门的仓库、领地与宝藏，也可到仙门商店兑换道具。"),
    single(23, "封妖", "持符而往，封妖镇邪", "妖气汇聚之处，便有妖怪现身。\n消耗体力前往讨伐，可获得道灵经验与丰厚的奖励。妖王凶悍，需集结同门一同应战。"),
    single(24, "田园", "一方田园，自在耕耘", "推开柴扉，便是洞府的田园。\n仙田、建木林、玄玉矿与晶露池皆在其中，记得常来收获。"),
    single(25, "工匠", "巧手匠心，营造洞府", "洞府的升级与解锁都由工匠完成。\n每位工匠一次只能营造一座建筑，雇佣第二位工匠可同时升级两座。"),
]  # fmt: skip


def neat(value):
    """Three figures that count, the rest zero."""
    step = 10 ** max(len(str(int(value))) - 3, 0)
    return round(value / step) * step


def needs(kind, level):
    if level == 1:
        return kind.needs or "0"
    if kind.number == RESIDENCE:
        if level == 2:
            return "1-1"
        second = f",{RESIDENCE_NEEDS[(level - 5) % len(RESIDENCE_NEEDS)]}-{level - 1}" if level >= 5 else ""
        return f"{WALL}-{level - 1}{second}"
    if kind.number == WALL:  # raised before the residence, in the first minutes already
        return f"{RESIDENCE}-{level - 1}"
    return f"{RESIDENCE}-{max(level * TOP // kind.top, first_residence(kind))}"


def first_residence(kind):
    """The level of the residence from which the building can stand."""
    return int(kind.needs.split(",")[0].split("-")[1]) if kind.needs else 1


def cost(kind, level):
    if level == 0:
        return [[1, resource, neat(COSTS[first_residence(kind) - 1] * UNLOCK_SHARE)] for resource in (FOOD, WOOD)]
    if level == kind.top:
        return []
    level = level * TOP // kind.top
    return [[1, resource, neat(COSTS[level - 1] * kind.share * part)] for resource, first, part in RESOURCES if level >= first]


def seconds(kind, level):
    if level == 0:
        return UNLOCK_SECONDS
    if level == kind.top:
        return 0
    step = level * TOP // kind.top
    # The others rise quickly at first, so that who comes back finds the residence waiting and not them.
    share = 1 if kind.number == RESIDENCE else (0.65 * kind.share + 0.1) * min(step / 9, 1)
    whole = TIMES[step - 1] * share
    return max(round(whole / 60) * 60, 2) if whole > 60 else max(round(whole), 2)


def level_rows():
    category = effect_categories()
    for kind in KINDS:
        for level in range(0 if kind.needs else 1, kind.top + 1):
            effects = kind.effects(level) if level else []
            combat = round(COMBAT[level - 1] * kind.share) if kind.top > 1 else SINGLE_COMBAT
            yield [
                f"{kind.number}-{level}", kind.number, level, kind.name, kind.story, kind.paragraphs,
                [[11, category[effect], effect, 0, value, -1] for effect, value in effects], combat if level else 0,
                needs(kind, level) if level else "0", cost(kind, level), seconds(kind, level),
            ]  # fmt: skip


def make():
    fields = ["id", "bid", "level", "name", "story", "des", "effect", "combat", "build_id", "need_item", "need_time"]
    write_table("build_lv", "text", fields, level_rows())
