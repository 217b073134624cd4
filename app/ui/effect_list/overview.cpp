/*
 * Turns the player's bonus list into the text lines of the two tabs. The table "gain_effect" says
 * which effects appear, and these are entered with no shares first, so that an effect without any
 * bonus still gets a line with a total of zero. The bonuses are then added up by effect and
 * origin, in combat also by race. Each group becomes a main line with the sum, followed by one
 * line for each origin. The ordered maps fix the order of the lines, and a pair of lines for the
 * privilege level closes each tab.
 */
#include "app/ui/effect_list/overview.h"

#include <algorithm>
#include <array>
#include <map>
#include <set>

#include "app/config_utils/config_tables.h"
#include "app/rules/bonus_kinds.h"
#include "app/rules/contains.h"
#include "app/rules/effects.h"
#include "app/utils/string_config.h"

namespace app::ui::effect_list {

namespace {

constexpr int TYPE_ECONOMY = 1, TYPE_COMBAT = 2;  // of the table "gain_effect"
constexpr int KIND_COMBAT = 1;                    // of the table "effect"

using Shares = std::map<int, double>;  // by origin

// Collects the effect ids of a table, which stand first in the pairs of "effectid". Type 0 takes
// the rows of all types, and an id that occurs in several rows is kept once.
std::set<int> effectsOf(const Table& table, int type = 0) {
    std::set<int> effects;
    for (Row row : table)
        if (type == 0 || row["type"_k].integer() == type)
            for (const Value& pair : row["effectid"_k].items()) effects.insert(pair[0].integer());
    return effects;
}

// Bonuses for all goods have no line of their own: they count in those of each kind.
std::vector<int> linesOf(int effect, const std::set<int>& shown) {
    // If two shown effects have the same measure but a narrower scope, a bonus of 5 for everywhere
    // returns both of them, and the caller adds 5 to each.
    const rules::BonusKind* kind = rules::bonusKind(effect);
    std::vector<int> lines;
    for (int other : shown)
        if (const rules::BonusKind* one = rules::bonusKind(other);
            kind && one && kind->scope == rules::SCOPE::EVERYWHERE && one->measure == kind->measure &&
            one->scope != rules::SCOPE::EVERYWHERE)
            lines.push_back(other);
    // An effect without a known kind, with a narrower scope, or with no matching line among those
    // shown keeps a line of its own.
    return lines.empty() ? std::vector{effect} : lines;
}

// Life, attack and defence, which each race has for itself.
bool isByRace(int effect) {
    using enum rules::Measure;
    const rules::BonusKind* kind = rules::bonusKind(effect);
    return kind && rules::contains(std::array{Life, Attack, Defence}, kind->measure);
}

// The entries of the list that count on one of the tabs.
std::vector<rules::Effect> countedBonuses(const Value& bonuses, bool combat) {
    // An entry has to occur in both tables to count, whatever its type there. Which tab it belongs
    // to is decided by the type in the table "effect" alone.
    const std::set<int> gains = effectsOf(getTableConfig("gain_effect"));
    const std::set<int> teams = effectsOf(getTableConfig("teameffect"));
    std::vector<rules::Effect> counted;
    for (const Value& entry : bonuses.items()) {
        const rules::Effect effect = rules::Effect::read(entry);
        const bool isCombat = getTableConfig("effect")[effect.id]["type"_k].integer() == KIND_COMBAT;
        if (gains.contains(effect.id) && teams.contains(effect.id) && isCombat == combat)
            counted.push_back(effect);
    }
    return counted;
}

// Only a value above zero gets a plus; zero stands without a sign.
std::string signedText(double value, const char* unit) {
    return (value > 0 ? "+" : "") + eng::numberText(value) + unit;
}

const char* unitOf(int effect) {
    return getTableConfig("effect")[effect]["ispercent"_k].boolean() ? "%" : "";
}
std::string nameOf(int effect) { return getTableConfig("effect")[effect]["name"_k].text(); }

double sum(const Shares& shares) {
    double total = 0;
    for (const auto& [origin, value] : shares) total += value;
    return total;
}

Line share(int origin, double value, const char* unit) {
    return {.isMain = false,
            .title = _("build_effect_list_origin_" + std::to_string(origin)),
            .value = signedText(value, unit)};
}

// The table holds the saving as a positive number, so 20 is shown as "-20%" and marked as a
// reduction, while 0 gives a plain "0%". The privilege is the only origin, so the main line and
// its share show the same value.
void addPrivilege(std::vector<Line>& lines, const char* title, int vip, Key field) {
    const double saved = getTableConfig("vip")[std::to_string(vip)][field].num();
    const std::string value = (saved > 0 ? "-" : "") + eng::numberText(saved) + "%";
    lines.push_back({.title = _(title), .value = value, .isReduction = saved > 0});
    lines.push_back(share(rules::ORIGIN::PRIVILEGE, 0, "%"));
    // Replaces the text from share(), which would put a plus before a positive number.
    lines.back().value = value;
    lines.back().isReduction = saved > 0;
}

}  // namespace

std::vector<Line> economyLines(const Value& bonuses, int vip) {
    const std::set<int> shown = effectsOf(getTableConfig("gain_effect"), TYPE_ECONOMY);
    std::map<int, Shares> effects;
    // Reading effects[line] is enough to create the empty entry. An effect for everywhere creates
    // the narrower lines it counts in, not one for itself.
    for (int effect : shown)
        for (int line : linesOf(effect, shown)) effects[line];
    // Several bonuses from one origin add up to a single share.
    for (const rules::Effect& bonus : countedBonuses(bonuses, false))
        for (int line : linesOf(bonus.id, shown)) effects[line][bonus.origin] += bonus.value;
    std::vector<Line> lines;
    for (const auto& [effect, shares] : effects) {
        const char* unit = unitOf(effect);
        lines.push_back({.title = nameOf(effect), .value = signedText(sum(shares), unit)});
        for (const auto& [origin, value] : shares) lines.push_back(share(origin, value, unit));
    }
    addPrivilege(lines, "build_effect_list_vip_1", vip, "equip_material_speed"_k);
    return lines;
}

std::vector<Line> combatLines(const Value& bonuses, int vip) {
    std::map<std::pair<int, int>, Shares> byRace;  // by effect and race
    std::map<int, Shares> others;
    // Creates the empty groups: one for each race where the effect is split by race, otherwise a
    // single one.
    for (int effect : effectsOf(getTableConfig("gain_effect"), TYPE_COMBAT)) {
        if (!isByRace(effect)) others[effect];
        for (int race = 1; isByRace(effect) && race <= rules::RACES; ++race) byRace[{effect, race}];
    }
    for (const rules::Effect& bonus : countedBonuses(bonuses, true)) {
        if (!isByRace(bonus.id)) {
            others[bonus.id][bonus.origin] += bonus.value;
            continue;
        }
        // Race 0 means all races. With a life bonus of 10 for race 0 and one of 5 for race 2, race
        // 2 has 15 and the others 10.
        for (int race = 1; race <= rules::RACES; ++race)
            if (bonus.race == 0 || bonus.race == race) byRace[{bonus.id, race}][bonus.origin] += bonus.value;
    }

    std::vector<Line> lines;
    // The key sorts by effect first and then by race, so the races of one effect stand together.
    for (const auto& [key, shares] : byRace) {
        const auto& [effect, race] = key;
        const char* unit = unitOf(effect);
        // Effect 7 for race 2 takes its title from "build_effect_list_7_2". Totals on this tab
        // carry no plus, unlike the shares below them.
        lines.push_back(
            {.title = _("build_effect_list_" + std::to_string(effect) + "_" + std::to_string(race)),
             .value = eng::numberText(sum(shares)) + unit});
        // Runs backwards, so that the origin with the highest number comes first; the effects
        // without races list theirs upwards.
        for (auto origin = shares.rbegin(); origin != shares.rend(); ++origin)
            lines.push_back(share(origin->first, origin->second, unit));
    }
    for (const auto& [effect, shares] : others) {
        const char* unit = unitOf(effect);
        lines.push_back({.title = nameOf(effect), .value = eng::numberText(sum(shares)) + unit});
        for (const auto& [origin, value] : shares) lines.push_back(share(origin, value, unit));
    }
    addPrivilege(lines, "build_effect_list_vip_2", vip, "treat_resource"_k);
    return lines;
}

}  // namespace app::ui::effect_list
