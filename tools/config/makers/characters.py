"""Characters: the catalogue, what a level costs and gives, and the lengths of their battle actions.

Races (`country`): 1 天族, 2 妖族, 3 灵族, 4 人族. Careers: 1 力修, 2 剑修, 3 法修, 4 医修; a career decides the talents.
"""
from collections import namedtuple

from tables import write_table

from makers.buildings import curve, neat

Character = namedtuple("Character", "id name title country career art attack lean story")

MELEE, RANGED = "1000001", "1000002"
OWN = ""  # a normal attack of the character's own, under its own id

CHARACTERS = [
    Character(20001, "迷谷", "牵引之道", 4, 4, "migu", OWN, "", "招摇山下的采药人之子，幼时佩谷木之花入山，从此再未迷过路。他常说世上并无歧途，只有不肯再走一步的人，于是提灯立在岔口，替后来者照亮脚下。"),
    Character(20002, "明槐", "蜉蝣之道", 3, 2, "minghuai", RANGED, "", "古槐树洞里一夜生出的灵体，自认只有朝暮之寿，因而每一日都过得郑重。后来岁月绵长，她仍在清晨向万物道早安，在黄昏同它们认真道别。"),
    Character(20003, "阿黎", "追月之道", 2, 1, "ali", MELEE, "", "青丘边上的小狐妖，听说月亮里藏着最甜的仙果，便一路追着月亮跑进了人间。月亮没有追到，倒是追散了沿途的山贼，成了乡民口中的小恩公。"),
    Character(20004, "云苓", "拾云之道", 1, 3, "yunling", RANGED, "", "天河畔司晾云的仙侍，失手让一匹晚霞落入凡尘，便自请下界来寻。她把拾到的云絮缝进袖里，哪处田地干渴，就抖一抖衣袖，落一场小雨。"),
    Character(30001, "谷雨", "润物之道", 3, 4, "guyu", OWN, "guard", "春末最后一场雨化成的少女，走过的田垄总比别处早熟三日。她说话很轻，脚步也很轻，唯独催人播种时嗓门极大，连偷懒的山神也不敢赖床。"),
    Character(30002, "寻霁", "破晴之道", 1, 2, "xunji", OWN, "attack", "雷部最年轻的先锋，专司劈开积年不散的阴云。他性子急，剑更急，往往雨还没来得及落，天已经晴了。人间为他立祠，供的却是一把旧伞。"),
    Character(30003, "石楠", "磐根之道", 2, 1, "shinan", OWN, "guard", "生在断崖上的石楠木妖，根须缠住了半座将倾的山。山下村落感念他，年年为他培土。他不善言辞，只在风暴来时把枝叶再张开一些。"),
    Character(30004, "朱砚", "点灵之道", 4, 3, "zhuyan", RANGED, "attack", "书院里最坐不住的画师，笔下的猫会打翻墨，画里的虎会吓退妖。先生罚她抄经三百遍，她便画了三百个自己来抄，从此被请出山门，云游收妖。"),
    Character(40001, "霜序", "凝霜之道", 3, 3, "shuangxu", RANGED, "guard", "九月初霜所凝的灵，掌人间草木的歇息。世人嫌她冷清，却不知她每夜数过每一片叶子，确认它们睡熟，才肯落下第一层霜。"),
    Character(40002, "照夜", "夜行之道", 2, 1, "zhaoye", MELEE, "speed", "通体雪白的天马妖，曾一夜奔过三千里送还一封迟到的家书。他不认主，只认路，谁的心中有放不下的远方，他便载谁一程。"),
    Character(40003, "归鸿", "衔书之道", 1, 2, "guihong", RANGED, "speed", "替天界传信的雁使，嫌云路太挤，总爱绕道人间。她认得每一座山的炊烟，哪里灵木成林、哪里玉脉初醒，都写在她从不示人的那卷路书里。"),
    Character(40004, "陆停云", "停云之道", 4, 2, "lutingyun", OWN, "attack", "没落剑宗的末代传人，师门只剩他与一口锈剑。有人问他守着空山图什么，他答：山门若无人应，迷路的弟子如何知道已经到家。"),
    Character(40005, "青梧", "栖凤之道", 3, 3, "qingwu", "30003", "guard", "凤凰曾栖过的梧桐所化，枝叶间至今留着一缕不灭的余温。她擅制琴，亦擅斫妖，琴声清越时，山中的邪祟便自己收拾行囊连夜搬家。"),
    Character(40006, "赤狸", "燃尾之道", 2, 1, "chili", MELEE, "attack", "尾尖带火的狸妖，幼时误烧了自家的窝，从此立誓只烧坏人的。她跑起来像一道拖长的晚霞，收尾时必要回头看看，是否又燎着了哪片草。"),
    Character(40007, "怀瑾", "守拙之道", 4, 1, "huaijin", MELEE, "guard", "护山大阵的守阵人，入门三十年只练一式格挡。同门笑他迟钝，直到妖潮压境，满山剑光尽灭，唯有他那一式还稳稳立在山门前。"),
    Character(40008, "惊蛰", "奔雷之道", 1, 3, "jingzhe", OWN, "speed", "雷公之女，受命每年敲响第一声春雷。有一年她睡过了头，害得万物多眠半月，羞愧之下搬到人间居住，好离那些要叫醒的人近一些。"),
    Character(40009, "眠棠", "入梦之道", 3, 4, "miantang", RANGED, "guard", "海棠花灵，白日里总是睡不醒，因为她夜夜都在替人守梦。被她守过的梦里没有噩兆，只有一树开得正好的花，和一句听不真切的晚安。"),
    Character(40010, "玄圭", "量天之道", 1, 3, "xuangui", RANGED, "speed", "司掌尺度的天官，随身一柄玉圭量过九重天的高低。他被派来丈量人间山海，量到一半忽然不愿交差，因为发现有些东西越量越大。"),
    Character(40011, "沉璧", "听潮之道", 2, 1, "chenbi", OWN, "guard", "深潭中修行八百年的白蛟，以潭底沉月为珠。渔人祭他以酒，他便指给他们哪处水深、哪处玉多；若有人贪心撒网，潮声就会忽然近在耳边。"),
    Character(40012, "苏折柳", "渡人之道", 4, 4, "suzheliu", MELEE, "speed", "忘川旧渡口的撑船姑娘，见惯离别，却始终学不会道别。她下船时只折了一枝柳，插在岸边，如今已长成一片能替行人遮雨的林子。"),
    Character(50001, "澜生", "跃门之道", 2, 1, "lansheng", OWN, "attack", "龙门之下第九百九十九次跃起的锦鲤。门内的龙族问他为何不再跳最后一次，他抖落一身水光笑道：门是你们的，浪是我的。"),
    Character(50002, "听澜", "悬壶之道", 4, 4, "tinglan", OWN, "guard", "行走江海之间的医者，能从脉息里听出风雨。她的药方从不收钱，只收一段故事，故事攒满了一只旧葫芦，摇一摇，便有千百人的悲喜轻轻作响。"),
    Character(50003, "缓歌", "陌上之道", 3, 4, "huange", RANGED, "speed", "春日陌上第一朵花开时的声音所化。她走得极慢，慢到沿途的花都来得及开。有人催她赶路，她便歪着头问：花都没有急，你急什么。"),
    Character(50004, "曜灵", "执日之道", 1, 2, "yaoling", OWN, "attack", "为太阳执辔的神女，日复一日驾车自东而西。某日她勒住缰绳，让黄昏多停了一刻，只因人间有一场仗还没打完，有一个人还没回家。"),
    Character(50005, "寂照", "无尘之道", 4, 1, "jizhao", OWN, "attack", "雪山孤寺里的扫地僧，扫了四十年落叶，扫尽了心中的尘，也扫尽了山中的妖。他收妖从不动怒，只把扫帚横在身前，温声劝它们回头。"),
    Character(50006, "扶光", "扶桑之道", 1, 3, "fuguang", RANGED, "guard", "扶桑树上值夜的仙童，替十日盖被，也替十日吹灯。他怀里总抱着一团未醒的晨光，谁若在长夜里走得太久，他便分出一点，塞进那人手心。"),
    Character(50010, "薜萝", "山阿之道", 3, 3, "biluo", OWN, "speed", "披薜荔而带女萝的山灵，乘赤豹，从文狸，雨来时在山阿间独自等一个约定。等得久了，便把满山的精怪都管教得服服帖帖，好叫那人来时路上平安。"),
    Character(50011, "烛幽", "衔烛之道", 2, 2, "zhuyou", OWN, "guard", "钟山之北的烛龙一脉，睁眼为昼，合眼为夜。她不忍让人间太暗，便从不敢睡得太沉，连打盹时也要留一只眼，替守夜的人亮着。"),
    Character(50012, "长庚", "启明之道", 4, 2, "changgeng", OWN, "speed", "晨昏之间走遍十州的星官后人，左手提灯，右手持罗盘。他找到的每一处宝地都不曾据为己有，只在图上点一颗星，留给后来的赶路人。"),
]

# Base attributes of a quality, in thousandths of quality 2.
QUALITY_SHARE = {2: 1000, 3: 1125, 4: 1250, 5: 1375}
FRAGMENTS_TO_CALL = {2: 10, 3: 20, 4: 40, 5: 80}
# What sets characters of one quality apart, in thousandths: hit points, attack, defence, and points of speed.
LEANS = {"": (1000, 1000, 1000, 0), "attack": (950, 1080, 950, 1), "guard": (1080, 950, 1100, 0), "speed": (980, 1000, 960, 4)}

DETAIL_FIELDS = [
    "character_id", "name", "aliases", "quality", "country", "career", "name_img", "icon", "small_img", "hot_springs_img",
    "gacha_img", "half_img", "full_img", "img_animation", "hs_animation", "avata_animation", "attr", "talent", "skill_open",
    "base_skill", "particular_skill", "exchange_skill", "general_attack", "exchange_id", "super_exchange_id",
    "need_exchange_num", "story",
]  # fmt: skip


def base_attributes(quality, lean):
    share, above = QUALITY_SHARE[quality], quality - 2
    hp, attack, defence, speed = LEANS[lean]
    return [
        [1, 1600 * share * hp // 1000000],
        [2, 80 * share * attack // 1000000],
        [3, 16 * share * defence // 1000000],
        [4, 70 + 3 * above + speed],
        [5, 7 + above],
        [6, 5 + above],
        [7, 0],
        [11, 0],
        [12, 1000],
        [16, 10000],
        [30, 20],
        [31, 20],
        [32, 15],
        [33, 7],
        [34, 0.01],
    ]


def detail_row(c):
    quality, key = c.id // 10000, str(c.id)
    fifth = "" if quality == 2 else f"{key}5"  # awakens as it is and becomes no other skill
    return [
        key, c.name, c.title, quality, c.country, c.career,
        f"character_name_img_{key}", f"character_img_icon_{key}", f"character_img_small_{key}", f"c_hot_springs_img__{key}",
        f"character_gacha_img_{key}", f"character_img_half_{key}", f"character_img_full_{key}",
        f"img_animation_{key}", f"xizao_{c.art}", f"battle_{c.art}",
        base_attributes(quality, c.lean), [c.career * 100 + n for n in range(1, 12)], [1, 0, 0, 0],
        [c.id * 10 + n for n in range(1, 5)], fifth, "", c.attack or key,
        f"27{key}", str(2599 + quality), FRAGMENTS_TO_CALL[quality], c.story,
    ]  # fmt: skip


# Experience from a level to the next for quality 2; what follows grows with what the campaign brings each day.
FIRST_NEEDS = [60, 180, 360, 600, 1800, 3600, 5400, 7200, 9000, 11100, 13500, 16200, 19200, 22500, 26100, 30000, 33900, 37800]
NEED_SHARE = {2: 10, 3: 12, 4: 15, 5: 20}
# Growth of the attributes 1, 2, 3, 5 and 6 for each level, in tenths.
LEVEL_GROWTH = {2: (1600, 80, 16, 7, 5), 3: (1800, 90, 18, 8, 6), 4: (2000, 100, 20, 9, 7), 5: (2200, 110, 22, 10, 8)}
TOP_LEVEL = 60


def level_needs():
    return [neat(need) for need in curve(FIRST_NEEDS, 1.5, 1.095, 0.83, TOP_LEVEL)]


def level_rows():
    for quality in range(2, 6):
        for level, need in enumerate(level_needs(), 1):
            growth = [[code, tenths * (level - 1) // 10] for code, tenths in zip((1, 2, 3, 5, 6), LEVEL_GROWTH[quality])]
            yield [f"{quality}-{level}", str(level), str(quality), need * NEED_SHARE[quality] // 10, growth, 1000 * (level - 1)]


# Battle actions: the ending of the skill, and the shortest and longest length in thirtieths of a second.
ACTIONS = [("", 28, 35), ("11", 52, 80), ("41", 84, 130), ("51", 148, 148)]
WITH_FIFTH_ACTION = (50001, 50004)


def action_rows():
    for c in CHARACTERS:
        for ending, short, long in ACTIONS:
            if ending == "51" and c.id not in WITH_FIFTH_ACTION:
                continue
            skill = f"{c.id}{ending}" if ending else c.attack or str(c.id)
            frames = short + c.id * 7 % (long - short + 1)
            pause = 1 if ending == "41" and c.lean in ("guard", "speed") else 0
            yield [f"{c.id}-{skill}", str(c.id), skill, round(frames / 30, 4), pause]


def make():
    write_table("character_detail", "text", DETAIL_FIELDS, map(detail_row, CHARACTERS))
    write_table("character_lv", "text", ["id", "level", "quality", "need_exp", "extra_add", "fatiguevalue"], level_rows())
    write_table("action_time", "text", ["id", "character_id", "skill_id", "duration", "offsettime"], action_rows())
