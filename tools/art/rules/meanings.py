"""What a name speaks of: technologies, runes and blessings show it as their picture."""

# Picture, colour, and the words that call for them; the first word found in a name decides.
MEANINGS = [
    ("sun", "#d9a441", "天族"),
    ("paw", "#b45fae", "妖族"),
    ("leaf", "#4aa38f", "灵族"),
    ("person", "#c65f4b", "人族"),
    ("peach", "jade", "仙果 丰 寻珍"),
    ("wood", "jade", "灵木 木 林"),
    ("jade", "jade", "玄玉 玉"),
    ("crystal", "violet", "水晶"),
    ("dew", "sky", "露 甘霖 晶"),
    ("monster", "#7e5a86", "妖 怪物"),
    ("gate", "wood", "城"),
    ("flag", "cinnabar", "集结"),
    ("people", "#4f86b8", "师 同 众"),
    ("people", "jade", "贤 合作"),
    ("shield", "#4f86b8", "防 壁 坚 守 固 铁骨 金刚"),
    ("mountain", "jade", "山"),
    ("water", "sky", "泉"),
    ("gourd", "jade", "元"),
    ("heart", "cinnabar", "疗愈 回春 生 护体"),
    ("book", "#4f86b8", "道 修"),
    ("lotus", "jade", "心 澄明"),
    ("wind", "sky", "燕 风 速度 行气 令"),
    ("hammer", "wood", "巧 建造 工"),
    ("token", "gold", "碑"),
    ("bag", "wood", "纳物"),
    ("chest", "wood", "仓 载"),
    ("coin", "gold", "宝"),
    ("exp", "#4f86b8", "经验 历练 勤"),
    ("flame", "cinnabar", "脉 怒"),
    ("swords", "cinnabar", "战 攻 勇"),
    ("sword", "cinnabar", "锋 军 伤害"),
    ("bow", "wood", "命中"),
    ("star", "gold", "摘星"),
    ("crane", "jade", "护送"),
    ("hammer", "cinnabar", "朽"),
]


def meaning(name, fallback="star"):
    for motif, colour, words in MEANINGS:
        if any(word in name for word in words.split()):
            return motif, colour
    return fallback, "jade"


# What a skill does, by the first of these words in its story.
SKILLS = [
    ("lotus", "jade", "治疗 恢复 复活"), ("shield", "#4f86b8", "护盾 防御 免疫 受到的伤害"), ("heart", "#b9565f", "生命提升"),
    ("snow", "#6f9fc8", "冰冻 眩晕 沉默 无法"), ("skull", "#7e5a86", "毒 流血"), ("flame", "#b9782f", "攻击提升 灼烧 怒气"),
    ("wind", "#4aa38f", "速度 闪避"), ("star", "#8f7cc0", "会心 概率"), ("swords", "#a5483c", "全体 随机"),
    ("sword", "#8a5a3f", "伤害 攻击")
]


def skill(story):
    return next(((motif, colour) for motif, colour, words in SKILLS if any(word in story for word in words.split())),
                ("star", "#5d5570"))


def is_male(row):
    """What a character's story calls it; None where it does not say."""
    he, she = row["story"].count("他"), row["story"].count("她")
    return None if he == she else he > she
