// What the overview of the player's bonuses lists.
#include "devserver/world/players/bonuses.h"

#include "app/rules/bonus_kinds.h"
#include "app/rules/effects.h"
#include "devserver/handlers/api.h"

namespace dev {

// A plot's harvest is nothing to the other plots.
Answer api::get_buff_list(World& world, Player& player, const Value&) {
    const Value all = allBonuses(world, player);
    Value shared = Value::list();
    for (const Value& bonus : all.items()) {
        const app::rules::BonusKind* kind = app::rules::bonusKind(app::rules::Effect::read(bonus).id);
        if (!kind || kind->measure != Measure::PlotHarvest) shared.push(bonus);
    }
    return shared;
}

}  // namespace dev
