#include "app/ui/battle_ga_pvp/base_vs.h"

#include "app/ui/battle/battle_utils.h"
#include "app/ui/game_const.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;
namespace BattleUtils = battle::BattleUtils;

namespace {

constexpr int BULLET_DEPTH = 10, LOWEST_HIT = 80, HIGHEST_HIT = 120;
constexpr float BEHIND_TARGET = 20, ARC_HEIGHT = 150;

}  // namespace

void BaseVS::setAnimationVisible(const RolePtr& role) const {
    RoleAnimation* figure = figureOf(role);
    if (!figure) return log::info("baseVS:setAnimationVisible role is nil!!!");
    figure->setVisible(true);
    figure->setOpacity(1);
}

double BaseVS::applyEntry(const RolePtr& role, const Value& entry) const {
    if (!entry.isMap()) return 0;
    if (RoleAnimation* figure = figureOf(role)) {
        const Value &hurts = entry["hurts"_k], &types = entry["htps"_k];
        for (int i = 0; i < static_cast<int>(hurts.size()); ++i)
            if (hurts[i].num() != 0)
                figure->changedCurrentHp(-hurts[i].num(), static_cast<int>(types[i].integer()));
    }
    const double before = role->fatigue;
    role->set_max_hp(entry.num("maxhp"_k, role->max_hp));
    role->set_hp(entry.num("hp"_k, role->hp));
    role->fatigue = entry.num("fatigue"_k, role->fatigue);
    role->hp_dirty = true;
    return role->fatigue - before;
}

void BaseVS::addEffects(const std::string& ids, const RolePtr& target) const {
    RoleAnimation* figure = figureOf(target);
    for (std::size_t from = 0; from < ids.size();) {
        const std::size_t to = std::min(ids.find(',', from), ids.size());
        const std::string id = ids.substr(from, to - from);
        from = to + 1;
        rules::EffectPtr effect = BattleUtils::createEffect(id);
        if (effect->error()) {
            log::info("effectId:%s not in skill_show config!", {id});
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
    figure->setOrder(static_cast<int>(eng::Director::designSize.height - to.y));
    figure->run(eng::jumpTo(seconds, to, height, 1));
}

bool BaseVS::shoot(const std::string& id, const RolePtr& from, const RolePtr& to, Flight flight,
                   std::function<void()> landed) const {
    RoleAnimation *shooter = figureOf(from), *target = figureOf(to);
    if (id.empty()) log::info("onAnchorBullet - effid:%s is null", {id});
    if (id.empty() || !shooter || !target) return false;

    eng::Node& container = field().getBContainer();
    const float beyond = to->facesLeft() ? -BEHIND_TARGET : BEHIND_TARGET;
    const auto height = static_cast<float>(eng::context().random->range(LOWEST_HIT, HIGHEST_HIT));
    eng::Vec2 start = shooter->getSlotPosition("zidan", &container, shooter->position());
    const eng::Vec2 end = target->position() + eng::Vec2{beyond, height};

    const rules::EffectPtr row = BattleUtils::createEffect(id);
    const bool arc = row->track == rules::EffectModel::Arc;
    const bool turned = !arc && row->track != rules::EffectModel::Straight;
    // Drawn flying to the left: one that is not turned is mirrored only on its way to the right.
    auto [bullet, model] = BattleUtils::createBulletEffect(id, turned || end.x > start.x);
    if (turned) {
        bullet->setRotation(BattleUtils::getBulletAngle(start, end));
        start.x += beyond;
    }
    bullet->setPosition(start);
    container.add(bullet, BULLET_DEPTH);
    const auto rhythm = static_cast<float>(game_switches().global_rhythm);
    bullet->run(
        eng::sequence(arc ? eng::jumpTo(flight.arc / rhythm, end, ARC_HEIGHT, 1)
                          : eng::moveTo(flight.straight / rhythm, end, eng::ease::in(2)),
                      eng::call(mine([this, to, hit = model->hitEffectId, landed = std::move(landed)] {
                          addEffects(hit, to);
                          landed();
                      })),
                      eng::disposeNode()));
    return true;
}

}  // namespace app::ui::battle_ga_pvp
