/*
 * Turns the effects of a level into bonuses that can be shown. levelBonuses reads each entry and
 * lets kindOf decide how its value is meant; LevelBonus::text later formats it by that kind.
 * Output by the second is turned into output by the hour, name and value together, before the
 * bonus is stored, so text has nothing left to convert.
 */
#include "app/config_utils/level_bonus.h"

#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/rules/bonus_kinds.h"
#include "app/rules/effects.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"

namespace app {

namespace {

using rules::Measure;

Measure measureOf(int effect) {
    const rules::BonusKind* kind = rules::bonusKind(effect);
    return kind ? kind->measure : Measure::Nothing;
}

LevelBonus::Kind kindOf(int effect, Row row) {
    // Comes before the row's flags, because the value of these effects is a place in a list of
    // names and not an amount.
    if (measureOf(effect) == Measure::NamedRealm || measureOf(effect) == Measure::ScoutSees)
        return LevelBonus::Kind::Name;
    // Time goes before percent: a row with both flags set is a duration.
    if (row["istime"_k].num() == 1) return LevelBonus::Kind::Duration;
    return row["ispercent"_k].boolean() ? LevelBonus::Kind::Percent : LevelBonus::Kind::Number;
}

std::string byTheHour(const std::string& name) {
    const std::string_view second = "秒";
    const std::size_t at = name.find(second);
    if (at == name.npos) return name;
    // Positions count bytes, so the whole length of the character is skipped. Only its first
    // occurrence is replaced.
    return name.substr(0, at) + _("common_time_hour2") + name.substr(at + second.size());
}

std::string nameAt(double place) {
    const Table& names = getTableConfig("build_effect_name");
    Row row = names[static_cast<int>(place)];
    // A place without a row falls back to the name in row 1.
    return (row ? row : names[1])["name"_k].text();
}

}  // namespace

std::string LevelBonus::text(rules::DurationStyle style) const {
    switch (kind) {
        case Kind::Name:
            return nameAt(value);
        case Kind::Duration:
            return time_util::convertSecondToString(value, style);
        case Kind::Percent:
            return eng::numberText(value) + "%";
        case Kind::Number:
            return eng::numberText(value);
    }
    return "";
}

std::vector<LevelBonus> levelBonuses(const Value& effects) {
    const Table& table = getTableConfig("effect");
    std::vector<LevelBonus> bonuses;
    for (const Value& entry : effects.items()) {
        const rules::Effect effect = rules::Effect::read(entry);
        Row row = table[effect.id];
        if (!row) continue;
        LevelBonus bonus{effect.id, kindOf(effect.id, row), row["name"_k].text(), effect.value};
        if (measureOf(effect.id) == Measure::OutputOfSecond) {
            bonus.name = byTheHour(bonus.name);
            // The small addition keeps a product just under a whole number from losing one to the
            // floor: 1259.9999999 still gives 1260.
            bonus.value = std::floor(effect.value * 3600 + 1e-6);  // 0.35 a second are 1260 an hour
        }
        bonuses.push_back(std::move(bonus));
    }
    return bonuses;
}

}  // namespace app
