/*
 * Gives the stages their common means of showing a round: hits, effects, jumps, shots and removal.
 * Each helper finds the figure through figureOf and copes with its absence, while changes to the
 * role itself are made regardless. Callbacks of shots are bound to the stage's life.
 */
#include "app/ui/battle_ga_pvp/base_vs.h"

#include "app/ui/battle/battle_utils.h"
#include "app/utils/log.h"
#include "app/utils/runtime_options.h"
#include "engine/base/text.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle_ga_pvp {

namespace BattleUtils = battle::BattleUtils;

void BaseVS::setAnimationVisible(const RolePtr& role) const {
    RoleAnimation* figure = figureOf(role);
    if (!figure) return log::info("baseVS:setAnimationVisible role is nil!!!");
    figure->setVisible(true);
    figure->setOpacity(1);
}

double BaseVS::applyEntry(const RolePtr& role, const Value& entry) const {
    // An entry that is no map changes nothing and counts as no change of vigour.
    if (!entry.isMap()) return 0;
    if (RoleAnimation* figure = figureOf(role)) {
        const Value &hurts = entry["hurts"_k], &types = entry["htps"_k];
        // Hurts of 120, 0 and 30 show as -120 and -30, each with the type at the same index.
        for (int i = 0; i < static_cast<int>(hurts.size()); ++i)
            if (hurts[i].num() != 0) figure->changedCurrentHp(-hurts[i].num(), types[i].integer());
    }
    const double before = role->fatigue;
    // A field missing from the entry keeps its present value. Fatigue going from 80 to 65 gives
    // -15.
    role->set_max_hp(entry.num("maxhp"_k, role->max_hp));
    role->set_hp(entry.num("hp"_k, role->hp));
    role->fatigue = entry.num("fatigue"_k, role->fatigue);
    role->hp_dirty = true;
    return role->fatigue - before;
}

void BaseVS::addEffects(const std::string& ids, const RolePtr& target) const {
    RoleAnimation* figure = figureOf(target);
    for (std::string_view id : eng::split(ids, ",")) {
        rules::EffectPtr effect = BattleUtils::createEffect(std::string(id));
        if (effect->error()) {
            log::info("effectId:%s not in skill_show config!", {id});
            // A bad id costs only itself; the rest of the list still plays.
            continue;
        }
        effect->flipx = target->facesLeft();
        if (figure) figure->addEffect(effect);
    }
}

void BaseVS::removeRole(const RolePtr& role) const {
    role->isDead = true;
    if (RoleAnimation* figure = figureOf(role)) figure->setWaitDelete(true);
}

void BaseVS::jump(const RolePtr& role, eng::Vec2 to, float seconds, float height) const {
    RoleAnimation* figure = figureOf(role);
    if (!figure) return;
    // Ordered by where the jump ends: the smaller the y, the higher the order.
    figure->setOrder(static_cast<int>(DESIGN_SIZE.height - to.y));
    figure->run(eng::jumpTo(seconds, to, height, 1));
}

bool BaseVS::shoot(const std::string& id, const RolePtr& from, const RolePtr& to, battle::Flight flight,
                   std::function<void()> landed) const {
    RoleAnimation *shooter = figureOf(from), *target = figureOf(to);
    if (id.empty()) log::info("onAnchorBullet - effid:%s is null", {id});
    // On false, landed is never called, so the caller has to go on by itself.
    if (id.empty() || !shooter || !target) return false;
    battle::shoot(field().getBContainer(), id, *shooter, *target,
                  m_life.bind([this, to, landed = std::move(landed)](const std::string& hit) {
                      // The hit effects are added before landed runs, since landed may already
                      // move the round on.
                      if (!hit.empty()) addEffects(hit, to);
                      landed();
                  }),
                  flight);
    return true;
}

}  // namespace app::ui::battle_ga_pvp
