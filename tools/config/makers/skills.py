"""Skills: what characters can do, their talents, and the effects that a battle plays.

A skill's rows are keyed by its id and the level, a talent's row by its id alone.
"""
from tables import write_table

from makers.characters import CHARACTERS, MELEE, RANGED
from makers.enemies import MONSTERS

DETAIL_FIELDS = [
    "id", "skill_name", "voice", "damage", "target_num", "skill_story", "skill_levelup", "skill_icon", "skill_type", "skill_cost",
    "rate", "cd", "pre_cd", "skill_priority", "skill_sprite", "attart", "power",
]  # fmt: skip
ATTACK, SINGLE, GROUP, HEAL, BOOST, WEAKEN, CONTROL, SHIELD, TALENT, POISON, FROST, TAUNT, THORNS, CHAIN, ANSWER = range(1, 16)
LEVELS = range(1, 6)

# What a skill does: type, targets, text, and the number in it at level 1 and its growth for each level.
KINDS = {
    "击": (SINGLE, 1, "对敌方单体造成{}%攻击力的伤害", 160, 20),
    "散": (GROUP, 3, "对随机3名敌人造成{}%攻击力的伤害", 100, 12),
    "扫": (GROUP, 5, "对敌方全体造成{}%攻击力的伤害", 80, 10),
    "医": (HEAL, 1, "为我方生命最低的道灵恢复{}%攻击力的生命", 160, 20),
    "愈": (HEAL, 5, "为我方全体恢复{}%攻击力的生命", 70, 9),
    "鼓": (BOOST, 5, "我方全体攻击提升{}%，持续2回合", 10, 3),
    "疾": (BOOST, 5, "我方全体速度提升{}%，持续2回合", 8, 2),
    "破": (WEAKEN, 5, "敌方全体防御降低{}%，持续2回合", 10, 3),
    "缓": (WEAKEN, 5, "敌方全体速度降低{}%，持续2回合", 8, 2),
    "定": (CONTROL, 1, "对敌方单体造成{}%攻击力的伤害，并使其麻痹1回合", 120, 15),
    "困": (CONTROL, 5, "敌方全体各有{}%概率麻痹1回合", 20, 5),
    "盾": (SHIELD, 5, "为我方全体施加护盾，吸收{}%攻击力的伤害，持续3回合", 80, 10),
    "毒": (POISON, 3, "使随机3名敌人中毒，每回合损失{}%攻击力的生命，持续2回合", 50, 6),
    "冰": (FROST, 1, "对敌方单体造成{}%攻击力的伤害，并将其冰冻1回合", 120, 15),
    "嘲": (TAUNT, 5, "嘲讽敌方全体，使其优先攻击自己，持续2回合", 100, 0),
    "刺": (THORNS, 1, "以荆棘护身，反弹所受伤害的{}%，持续2回合", 30, 5),
    "链": (CHAIN, 5, "使我方全体心神相连，由同伴分担{}%的伤害，持续2回合", 30, 5),
    "应": (ANSWER, 1, "受到攻击后反击，造成{}%攻击力的伤害", 70, 10),
}
# Lasting bonuses of the second and third skill: text, effect id, value at level 1 and growth.
PASSIVES = {"力": ("攻击", 51, 4, 2), "体": ("生命", 50, 4, 2), "御": ("防御", 52, 4, 2), "速": ("出手速度", 65, 2, 1)}
# By place of the skill: its cost in energy, cool-down, first round, and share of damage, healing and shields in per cent.
# A round brings a fighter about 60 energy: a cool-down lets it save up for the larger skill.
ACTIVES = {1: (80, 3, 0, 100), 4: (160, 4, 1, 130), 5: (240, 5, 2, 170)}
# What the skills for all change, and for how many rounds.
CHANGES = {"鼓": 51, "疾": 65, "破": 52, "缓": 65}
CHANGED_ROUNDS = 2

# The skills of a character in order: the second and third are lasting bonuses, the fifth is learnt by awakening.
SKILLS = {
    20001: "提灯引路:定 识途:速 谷木佩:体 灯火可亲:愈",
    20002: "朝露一剑:击 向晨:力 惜时:速 蜉蝣一梦:扫",
    20003: "追月扑:击 小恩公:御 狐步:速 月下撒欢:散",
    20004: "拾云成雨:散 晾云:体 霞缝:力 落霞织雨:缓",
    30001: "润物:医 催耕:力 山神早安:体 春雨连绵:愈 百谷生:盾",
    30002: "劈云:击 急性子:速 旧伞:御 拨云见日:扫 雷部先锋:击",
    30003: "根须缠石:击 磐根:御 培土:体 地动山倾:破 一木撑山:嘲",
    30004: "泼墨:散 点睛:力 三百抄经:御 画虎成真:扫 满纸云烟:困",
    40001: "初霜:散 凝寒:力 数叶:体 万木安眠:困 霜降千里:冰",
    40002: "踏夜:击 识归途:速 千里蹄:力 长夜奔雷:定 白驹过隙:击",
    40003: "衔书一击:击 绕道人间:速 路书:力 雁阵惊寒:散 云中锦书:疾",
    40004: "锈剑:击 守山:御 停云:力 空山新雨:散 山门未远:击",
    40005: "清徵:散 余温:体 栖凤木:御 琴斩邪祟:扫 凤兮归来:鼓",
    40006: "燃尾:击 回眸:速 晚霞:力 火环护身:刺 燎原:扫",
    40007: "一式格挡:击 守拙:御 三十年功:体 破势:应 护山大阵:盾",
    40008: "春雷乍响:散 赖床:体 雷鼓:力 万物惊醒:扫 九霄雷动:困",
    40009: "花间小憩:医 守梦:御 晚安:体 海棠春睡:定 一树好梦:愈",
    40010: "量天尺:击 分毫不差:速 丈山量海:力 尺寸千里:缓 九重天高:扫",
    40011: "听潮:散 沉月珠:体 八百年:御 深潭怒浪:扫 白蛟出水:击",
    40012: "折柳:医 渡人:速 不说再见:体 忘川渡口:盾 柳荫成行:链",
    50001: "跃门:击 逆浪:力 金鳞:御 浪打龙门:扫 第一千次:击",
    50002: "悬壶:医 听脉:体 一味风雨:御 葫芦济世:愈 江海无恙:盾",
    50003: "花开缓缓:医 不急:御 陌上行:体 缓步千程:缓 春满人间:愈",
    50004: "执辔:击 六龙:速 不落黄昏:力 焚云:扫 日驭中天:扫",
    50005: "扫尘:击 无尘:御 四十年落叶:体 回头是岸:定 万籁俱寂:扫",
    50006: "分你晨光:盾 值夜:御 盖被:体 十日同升:扫 扶桑不夜:鼓",
    50010: "山阿雨来:散 乘赤豹:速 从文狸:力 女萝缠缚:困 山鬼:毒",
    50011: "睁眼为昼:击 半睡半醒:御 守夜:力 合眼为夜:困 烛照九阴:散",
    50012: "启明:击 罗盘:速 赶路人:力 星落荒丘:散 长夜有灯:鼓",
}

# Talents by career: effect id, value and text. A talent is what a career is good for outside and inside a battle.
TALENTS = {
    1: [
        (35, 30, "仙果采集速度提升30%"), (36, 30, "灵木采集速度提升30%"), (37, 30, "玄玉采集速度提升30%"),
        (38, 30, "晶露采集速度提升30%"), (82, 10, "采集时防御提升10%"), (81, 5, "采集时额外获得5%资源"),
        (88, 1, "自身每有一星，防御提升1%"), (56, 20, "水晶采集速度提升20%"), (99, 6, "生命低于50%时，防御提升6%"),
        (70, 15, "所有资源采集速度提升15%"), (96, 15, "攻击有20%概率使下一回合受到的伤害降低15%"),
    ],
    2: [
        (83, 6, "普通攻击额外获得6点怒气"), (67, 3, "造成的伤害提升3%"), (91, 10, "击杀目标后，2回合内攻击提升10%"),
        (65, 3, "出手速度提升3%"), (87, 1, "自身每有一星，攻击提升1%"), (72, 5, "攻城时攻击提升5%"),
        (94, 8, "生命低于50%时，攻击提升8%"), (76, 5, "驻防时攻击提升5%"), (93, 8, "生命高于90%时，造成的伤害提升8%"),
        (92, 15, "攻击有10%概率狂暴，3回合内伤害提升15%"), (90, 2, "每过4回合，造成的伤害提升2%，最多叠加10层"),
    ],
    3: [
        (32, 5, "对怪物造成的伤害提升5%"), (101, 10, "参与封妖时，消耗的体力减少10点"), (103, 6, "受到怪物的伤害降低6%"),
        (33, 5, "获得的经验提升5%"), (102, 5, "击败封妖怪物后，额外获得5个初级资源包"), (63, 5, "效果命中提升5%，更易使敌方麻痹与冰冻"),
        (104, 160, "击杀目标后，恢复160%攻击力的生命"), (95, 20, "每次受到攻击，额外获得20点怒气"), (105, 9, "受到的技能伤害降低9%"),
        (98, 25, "生命低于30%时，每次攻击额外获得25点怒气"), (32, 12, "对怪物造成的伤害提升12%"),
    ],
    4: [
        (84, 10, "受到的治疗效果提升10%"), (39, 5, "自身的疗愈速度提升5%"), (64, 5, "效果抵抗提升5%，更不易被麻痹与冰冻"),
        (86, 5, "受到治疗后，2回合内攻击提升5%"), (89, 1, "自身每有一星，生命提升1%"), (79, 5, "驻防时造成的伤害提升5%"),
        (100, 20, "受到攻击时有20%概率，1回合内受到的伤害降低20%"), (73, 5, "驻防时受到的伤害降低5%"),
        (106, 5, "队伍中有3个不同种族时，受到的伤害降低5%"), (97, 30, "释放技能后，为全队恢复30%攻击力的生命"),
        (85, 6, "受到的伤害降低6%"),
    ],
}  # fmt: skip


def level_preview(values):
    """The value of every level; the reader colours that of the skill's own level through its variable."""
    return " / ".join(f"[color={{c{level}=#D7B394}}]{value}%[/color]" for level, value in zip(LEVELS, values))


# What monsters know beside the skills of characters.
MONSTER_SKILLS = {90001: "毒雾:毒", 90002: "寒息:冰", 90003: "挑衅:嘲", 90004: "棘甲:刺", 90005: "同命:链", 90006: "还击:应"}


def active_rows(skill, place, name, kind, grade):
    cost, cooldown, first, share = ACTIVES[place]
    if kind == "应":
        cost, cooldown, first = 0, 1, 0
    sort, targets, text, start, growth = KINDS[kind]
    share = share + 5 * (grade - 2) if "攻击力的" in text else 100
    values = [(start + growth * (level - 1)) * share // 100 for level in LEVELS]
    for level, value in zip(LEVELS, values):
        yield [
            f"{skill}{level}", name, "", 10 * level * (sort in (SINGLE, GROUP)), targets, text.format(value) + "。",
            level_preview(values), f"skill_icon_{skill}", sort, cost, value, cooldown, first, place, f"skill_{skill}",
            [[11, 2, CHANGES[kind], 0, value, CHANGED_ROUNDS]] if kind in CHANGES else [],
            str(100 * level * place),
        ]  # fmt: skip


def passive_rows(skill, place, name, kind):
    what, effect, start, growth = PASSIVES[kind]
    values = [start + growth * (level - 1) for level in LEVELS]
    for level, value in zip(LEVELS, values):
        yield [
            f"{skill}{level}", name, "", 0, 1, f"自身{what}提升{value}%。", level_preview(values), f"skill_icon_{skill}", BOOST, 0,
            100, 99, 0, place, f"skill_{skill}", [[11, 1, effect, 0, value, -1]], str(100 * level * place),
        ]  # fmt: skip


def talent_rows():
    for career, talents in TALENTS.items():
        for number, (effect, value, text) in enumerate(talents, 1):
            key = str(career * 100 + number)
            yield [
                key, f"天赋·{number}", "", 0, 1, text, "", f"skill_icon_talent_{career}", TALENT, 0, 100, 10 if key == "111" else 99, 0, 0,
                f"skill_{key}", [[11, 4, effect, 0, value, -1]], "900",
            ]  # fmt: skip


def skill_rows():
    yield from talent_rows()
    for attack in sorted({MELEE, RANGED, *(c.attack or str(c.id) for c in CHARACTERS)}):
        yield [f"{attack}1", "普通攻击", "", 0, 1, "对敌方单体造成100%攻击力的伤害。", "", "skill_icon_attack", ATTACK, 0, 100, 0, 0, 0,
               f"skill_{attack}", [], "0"]
    for character, skills in SKILLS.items():
        for place, (name, kind) in enumerate((skill.split(":") for skill in skills.split()), 1):
            skill = character * 10 + place
            if place in ACTIVES:
                yield from active_rows(skill, place, name, kind, character // 10000)
            else:
                yield from passive_rows(skill, place, name, kind)
    for skill, known in MONSTER_SKILLS.items():
        yield from active_rows(skill, 1, *known.split(":"), 2)


# Effects. A fighter's family is 1 and four digits: 0 and the number of a monster's look, or a character's id without its second digit.
SHOW_FIELDS = ["id", "file", "hit", "action", "play_type", "zorder", "pos", "offsetX", "offsetY", "time", "track"]
ONCE, ON_HIT, LOOP = 1, 2, 3
ON_TARGETS, AT_CENTRE = 1, 3
STRAIGHT_TURNED, STRAIGHT, ARC = 0, 1, 3
HIT = "effect_putongbeiji"
BULLET_MONSTERS = {2: (HIT, "action1", STRAIGHT_TURNED), 4: ("battle_xiaoguai4_tx", "attack", ARC)}  # look: what its bullet shows where it lands
BUFF_FILES = {1: "effect_buff_shuxing", 2: "effect_buff_kongzhi", 3: "effect_buff_chixu"}
# Buffs of single skills and the effect that each shows; 1200111 is the first buff of the first skill of 20001.
SKILL_BUFFS = [1200111, 1200441, 1300211, 1300341, 1400141, 1400641, 1400741, 1500321, 1500411, 1500431]


def effect_rows():
    def show(key, file, action, zorder=2, pos=ON_TARGETS, hit="", play=0, time=0, track=0):
        return [str(key), file, hit, action, play, zorder, pos, 0, 0, time, track]

    yield show(100000, HIT, "action1", zorder=1)
    for look in range(1, len(MONSTERS) + 1):
        family = 1000000 + look * 100
        if look in BULLET_MONSTERS:
            file, action, track = BULLET_MONSTERS[look]
            yield show(family + 6, f"battle_xiaoguai{look}_zd", "attack", hit=str(family + 7), time=1, track=track)
            yield show(family + 7, file, action)
        else:
            yield show(family + 1, HIT, "action1")
    for c in CHARACTERS:
        family = (10000 + c.id // 10000 * 1000 + c.id % 1000) * 100
        yield show(family + 1, HIT, "action1")
        if c.attack == RANGED:
            yield show(family + 6, f"battle_{c.art}_zd", "attack", hit=str(family + 7), time=1, track=STRAIGHT)
            yield show(family + 7, HIT, "action1")
        for place, (_, kind) in enumerate((skill.split(":") for skill in SKILLS[c.id].split()), 1):
            if place in ACTIVES:
                wide, action = KINDS[kind][1] == 5, 3 if place == 5 else place  # a fighter has four actions
                yield show(family + action * 10, f"battle_{c.art}_tx", f"skill{action}", pos=AT_CENTRE if wide else ON_TARGETS)
    for group, numbers, play in ((1, range(1, 19), ONCE), (2, (*range(1, 10), 20), LOOP), (3, range(1, 11), ON_HIT)):
        for number in numbers:
            yield show(10000 + group * 1000 + number, BUFF_FILES[group], "action1", zorder=1, play=play)
    for key in SKILL_BUFFS:
        yield show(key, BUFF_FILES[3], "action1", zorder=1, play=LOOP)


def make():
    write_table("skill_detail", "text", DETAIL_FIELDS, sorted(skill_rows(), key=lambda row: int(row[0])))
    write_table("skill_show", "text", SHOW_FIELDS, sorted(effect_rows(), key=lambda row: int(row[0])))
