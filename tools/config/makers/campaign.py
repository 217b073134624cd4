"""The story campaign: 8 volumes of 5 stages of 5 chapters, and the enemy waves of each chapter."""
from tables import write_table

# Volume, then its stages: the five chapter titles and the look of the enemy who ends the stage.
VOLUMES = [
    ("青要山", [
        ("初入山门 竹影疑踪 夜宿荒亭 石桥问路 山阿来客", 250010),
        ("寒潭试水 碧波暗涌 渔灯引路 水府传书 龙宫赴宴", 210005),
        ("阴云不散 雷泽听鼓 断云成雨 伞下故人 拨云见霁", 230002),
        ("海棠春睡 梦里行舟 蝶过重门 似醒非醒 花下解梦", 240009),
        ("墨池泛波 画中有虎 三百抄经 纸上点兵 朱砚定形", 230004),
    ]),
    ("云梦泽", [
        ("泽国初晴 芦荡藏舟 水寇拦江 河灯逆流 河伯夜宴", 210029),
        ("断崖悬壁 根缠万石 石语低鸣 将倾之山 磐根问心", 230003),
        ("赤崖传警 火照山红 白首赤足 兵戈之兆 朱厌现形", 210033),
        ("忘川旧渡 无人撑船 彼岸花开 柳下别情 折柳渡人", 240012),
        ("江海无风 葫芦夜话 疫起渔村 一方良药 听澜问脉", 250002),
    ]),
    ("赤水渡", [
        ("九月初寒 霜落无声 草木皆眠 冰纹锁径 霜序问时", 240001),
        ("迟到家书 三千里路 蹄声如雨 长夜无灯 照夜追风", 240002),
        ("云路拥塞 雁阵惊寒 错投一信 路书残卷 归鸿衔书", 240003),
        ("空山鸟语 锈剑无锋 旧宗残碑 守门之人 停云试剑", 240004),
        ("琴声入林 凤去台空 余温未冷 弦断三更 青梧栖凤", 240005),
    ]),
    ("幽都城", [
        ("星火燎草 晚霞拖尾 误烧旧窝 追火入山 赤狸回首", 240006),
        ("妖潮压境 满山剑冷 三十年功 一式格挡 怀瑾守阵", 240007),
        ("万物贪眠 春雷未响 鼓落人间 地动山摇 惊蛰初鸣", 240008),
        ("昼长夜短 残梦未收 噩兆成形 守梦之人 棠下长眠", 240009),
        ("尺量山海 寸步难行 九重之差 量天有误 玄圭交差", 240010),
    ]),
    ("钟山道", [
        ("潭底沉月 渔网成空 潮声近耳 白蛟出水 沉璧听潮", 240011),
        ("重回旧渡 柳已成荫 孤舟夜雨 未竟之别 渡口重逢", 240012),
        ("龙门水急 百跃不过 逆浪而行 金鳞满江 澜生跃门", 250001),
        ("邽山风恶 善恶颠倒 虎翼遮天 忠奸莫辨 穷奇惑心", 210042),
        ("陌上花迟 蝶不肯飞 春去何处 缓步千程 花开缓歌", 250003),
    ]),
    ("归墟海", [
        ("荒原枯骨 顽石不化 傲狠成性 兽吼连营 梼杌难驯", 210043),
        ("日车失辙 黄昏不落 金乌惊飞 六龙停鞭 曜灵执辔", 250004),
        ("天门虚掩 断戟沉沙 旧甲生尘 逆命之将 天将堕凡", 210040),
        ("雪山孤寺 落叶满阶 扫尘扫心 劝妖回头 寂照无言", 250005),
        ("食尽千村 釜底无粮 铜鼎生牙 贪念如壑 饕餮夜宴", 210044),
    ]),
    ("蓬莱洲", [
        ("扶桑枝上 十日同眠 吹灯守夜 晨光走失 扶光值夜", 250006),
        ("讹火四起 独足踏枝 青羽赤文 火灭又燃 毕方衔火", 210025),
        ("钟山以北 昼夜不分 半梦半醒 烛照九阴 烛幽闭目", 250011),
        ("无面无目 歌舞不休 七窍难开 天地初蒙 混沌归一", 210045),
        ("十州图残 星落荒丘 罗盘失向 启明在东 长庚指路", 250012),
    ]),
    ("昆仑巅", [
        ("九首吞山 毒水成渊 土崩三次 众帝之台 相柳伏诛", 210046),
        ("剑宗旧约 故友执剑 青锋再淬 一剑问道 停云出鞘", 240004),
        ("昆仑雪深 仙草难寻 以身试药 医者仁心 听澜破关", 250002),
        ("天梯九折 神将列阵 日轮当空 焚云炼雾 曜灵问天", 250004),
        ("建木之巅 万灵同行 天道有缺 山海无言 山阿重逢", 250010),
    ]),
]  # fmt: skip
STAGES = [stage for _, stages in VOLUMES for stage in stages]
TITLES = [title for titles, _ in STAGES for title in titles.split()]
CHAPTERS = range(1, len(TITLES) + 1)
SCENERY = ["zhulin2", "bingshan", "fengye", "jiangnan", "humian", "huangshan", "bianhua"]  # one a stage, in turn

# The middle enemies of the first seven chapters, two waves each.
FIRST_LOOKS = [
    (210009, 240008), (210009, 210008), (210008, 210015), (210015, 210019), (210018, 250010), (210011, 210009), (210011, 210018),
]  # fmt: skip
# After them, by volume: who stands at the sides, and who leads the waves in turn.
VOLUME_LOOKS = [
    (210001, [210013, 210011, 210006, 210014, 210016, 210010, 210002]),
    (210027, [210028, 210013, 210003, 210024, 210037, 210038]),
    (210004, [210026, 210020, 210021, 210017, 210023, 210019]),
    (210030, [210038, 210039, 210037, 210031, 210006]),
    (210034, [210032, 210036, 210028, 210035, 210024]),
    (210032, [210034, 210040, 210021, 210023, 210035, 210033]),
    (210012, [210026, 210025, 210021, 210039, 210036]),
    (210041, [210040, 210035, 210033, 210025, 210031]),
]

STORIES_IN_A_ROW = 16  # chapters that each end with a story; after them one closes every stage
CHAPTER_FIELDS = [
    "id", "stage", "name", "chapter_total", "stage_total", "battle_map", "battle_icon", "voice", "script_id", "is_boss",
    "conditions", "monster_team", "queue_max", "suggest_fight",
]  # fmt: skip


def stage_of(chapter):
    return (chapter + 4) // 5


def volume_of(chapter):
    return (chapter + 24) // 25


def is_boss_chapter(chapter):
    return chapter % 5 == 0


# Levels of the monsters at some chapters. They begin a little below those of the characters who come there. A team of level
# 45 with its equipment beats monsters of 60, so the last volumes rise faster: they are for characters who have grown up.
LEVELS = [(1, 1), (2, 2), (3, 2), (4, 3), (6, 3), (7, 4), (14, 6), (28, 9), (40, 11), (55, 13), (85, 21), (125, 34), (160, 46), (170, 72), (200, 90)]


def on_line(points, place):
    """The value at a place, on the line between the two given points beside it."""
    (first, low), (last, high) = next(pair for pair in zip(points, points[1:]) if place <= pair[1][0])
    return low + (place - first) * (high - low) // (last - first)


def chapter_level(chapter):
    return on_line(LEVELS, chapter)


def group_size(chapter):
    """How many enemies a wave has."""
    return 1 if chapter <= 25 else 2 if chapter <= 75 else 3


def wave_look(chapter, wave, slot):
    """The look of one enemy: slot 2 leads the wave, and a stage's last wave is led by the enemy who ends it."""
    followers, leaders = VOLUME_LOOKS[volume_of(chapter) - 1]
    if slot != 2:
        return followers
    if chapter <= len(FIRST_LOOKS):
        return FIRST_LOOKS[chapter - 1][wave - 1]
    if is_boss_chapter(chapter) and wave == 2:
        return STAGES[stage_of(chapter) - 1][1]
    return leaders[(2 * chapter + wave) % len(leaders)]


def chapter_rows():
    for chapter in CHAPTERS:
        volume, stage = volume_of(chapter), stage_of(chapter)
        story = chapter <= STORIES_IN_A_ROW or is_boss_chapter(chapter)
        yield [
            chapter, f"{volume}-{chapter - 25 * (volume - 1)}", TITLES[chapter - 1], volume, stage,
            SCENERY[(stage - 1) % len(SCENERY)], f"battle_icon_{wave_look(chapter, 2, 2) % 100000}", f"bg_{chapter}",
            chapter + 10 if story else 0, int(is_boss_chapter(chapter)), [], [2 * chapter - 1, 2 * chapter],
            1 if volume <= 3 else 2, 900 + 100 * chapter,
        ]  # fmt: skip


def wave_rows():
    for chapter in CHAPTERS:
        slots = (2, 1, 3)[: group_size(chapter)]
        for wave in (1, 2):
            yield [2 * chapter + wave - 2, [100000 + chapter * 100 + wave * 10 + slot for slot in slots]]


def volume_rows():
    for volume, (name, _) in enumerate(VOLUMES, 1):
        picture = (volume - 1) % 3 + 1
        yield [volume, [5 * volume - 4 + n for n in range(5)], name, f"bg_{picture}", f"chapter_icon_{picture}"]


def make():
    write_table("chapter", "number", CHAPTER_FIELDS, chapter_rows())
    write_table("chapter_total", "number", ["id", "stage", "name", "bg", "icon"], volume_rows())
    write_table("enemy_team", "number", ["id", "enemy_team"], wave_rows())
