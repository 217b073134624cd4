/*
 * Lines up the bonuses of two building levels and writes what changes between them. bonusChanges()
 * joins both lists by effect id, and changeText() turns each pair of values into coloured text,
 * with the combat power passing through the same path.
 */
#include "app/ui/build_lvup/bonus_change.h"

#include <cmath>
#include <map>
#include <optional>

#include "app/config_utils/level_bonus.h"
#include "app/utils/game_const.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"

namespace app::ui::build_lvup {

namespace {

constexpr eng::Color PRESENT{0x6a, 0x4a, 0x39};

std::string textOf(LevelBonus bonus, double value) {
    bonus.value = value;
    return bonus.text(rules::DurationStyle::PlainWords);
}

// A named bonus has no difference to show, so the next name stands alone, coloured only if it
// differs. For numbers the sign is written here and the amount is made positive: 300 to 240 gives
// "300 -60".
eng::Markup changeText(const LevelBonus& bonus, double now, double next) {
    if (bonus.kind == LevelBonus::Kind::Name) {
        const std::string name = textOf(bonus, next);
        return name == textOf(bonus, now) ? eng::Markup(name) : inColor(GAIN_ON_PAPER, name);
    }
    eng::Markup text = inColor(PRESENT, textOf(bonus, now));
    if (next != now)
        text += inColor(GAIN_ON_PAPER, (next > now ? " +" : " -") + textOf(bonus, std::abs(next - now)));
    return text;
}

}  // namespace

std::vector<BonusChange> bonusChanges(const config::BuildLv& now, const config::BuildLv& next) {
    struct Pair {
        LevelBonus bonus;
        double now = 0, next = 0;
    };
    // A bonus found at only one level keeps 0 on the other side, so a new one shows as a gain from
    // 0.
    std::map<int, Pair> pairs;
    for (const LevelBonus& bonus : levelBonuses(now.effect)) pairs[bonus.effect] = {bonus, bonus.value, 0};
    for (const LevelBonus& bonus : levelBonuses(next.effect)) {
        Pair& pair = pairs[bonus.effect];
        pair.bonus = bonus;
        pair.next = bonus.value;
    }
    std::vector<BonusChange> changes;
    for (const auto& [effect, pair] : pairs)
        changes.push_back({pair.bonus.name, changeText(pair.bonus, pair.now, pair.next)});
    changes.push_back({_("alliance_list_title_2"), changeText({}, now.combat, next.combat)});
    return changes;
}

}  // namespace app::ui::build_lvup
