/*
 * Looks up what an effect number means and applies lists of bonuses to a base value. The bonuses
 * of one list are summed by the way they count before they touch the base, so their order doesn't
 * matter.
 */
#include "app/rules/bonus_kinds.h"

#include <algorithm>
#include <map>

#include "app/rules/effects.h"

namespace app::rules {

const BonusKind* bonusKind(int effect) {
    // The binary search needs BONUS_KINDS sorted by effect. For a gap such as 12 it lands on 14,
    // hence the comparison afterwards.
    const auto kind = std::ranges::lower_bound(BONUS_KINDS, effect, {}, &BonusKind::effect);
    return kind != BONUS_KINDS.end() && kind->effect == effect ? &*kind : nullptr;
}

double changed(Measure measure, double base, const eng::Value& bonuses, Scope scope, int race) {
    double plus = 0, percent = 0, faster = 0;
    for (const eng::Value& entry : bonuses.items()) {
        const Effect bonus = Effect::read(entry);
        const BonusKind* kind = bonusKind(bonus.id);
        if (!kind || kind->measure != measure) continue;
        // One shared bit is enough when several scopes are joined.
        if (kind->scope != SCOPE::EVERYWHERE && (kind->scope & scope) == 0) continue;
        if (bonus.race != 0 && bonus.race != race) continue;
        switch (kind->counts) {
            case Counts::Plus:
                plus += bonus.value;
                break;
            case Counts::Minus:
                plus -= bonus.value;
                break;
            case Counts::More:
            case Counts::PerStar:  // the stars are in the value already
                percent += bonus.value;
                break;
            case Counts::Less:
                percent -= bonus.value;
                break;
            case Counts::Faster:
                faster += bonus.value;
                break;
        }
    }
    // Base 100 with 20 plus and 50 per cent gives 180; 3600 seconds with 20 faster become 3000.
    // Each factor stops at 0, so two negative ones can't make a positive result.
    return std::max(0.0, base + plus) * std::max(0.0, 1 + percent / 100) * 100 / (100 + faster);
}

eng::Value teamBonuses(const eng::Value& player, const std::vector<eng::Value>& characters) {
    std::map<int, double> best;
    for (const eng::Value& bonuses : characters) {
        std::map<int, double> own;
        for (const eng::Value& entry : bonuses.items()) {
            const Effect bonus = Effect::read(entry);
            own[bonus.id] += bonus.value;
        }
        // Sums within a character compete, not single bonuses: 5 + 5 of one beats 8 of another,
        // and 10 goes with the team.
        for (const auto& [effect, value] : own) best[effect] = std::max(best[effect], value);
    }
    // Cloned so that the pushes below leave the player's own list as it was.
    eng::Value team = player.isList() ? player.clone() : eng::Value::list();
    for (const auto& [effect, value] : best) team.push(eng::Value::list({11, 0, effect, 0, value, -1}));
    return team;
}

}  // namespace app::rules
