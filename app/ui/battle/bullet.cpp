/*
 * Works out both ends of the flight from the two fighters, then leaves the rest to one action
 * sequence: fly, report the landing, dispose of the node. The effect's track chooses between an
 * arc, a level picture and one turned along its way.
 */
#include "app/ui/battle/bullet.h"

#include "app/ui/battle/battle_utils.h"
#include "app/utils/game_const.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/action.h"

namespace app::ui::battle {

namespace {

constexpr int DEPTH = 10, LOWEST_HIT = 80, HIGHEST_HIT = 120;
constexpr float BEFORE_TARGET = 20, ARC_HEIGHT = 150;

}  // namespace

void shoot(eng::Node& layer, const std::string& effect, const RoleAnimation& from, const RoleAnimation& to,
           std::function<void(const std::string&)> landed, Flight flight) {
    // The flight ends 20 before the target, on the side it faces.
    const float aside = to.model()->facesLeft() ? -BEFORE_TARGET : BEFORE_TARGET;
    const auto height = static_cast<float>(eng::context().random->range(LOWEST_HIT, HIGHEST_HIT));
    eng::Vec2 start = from.getSlotPosition("zidan", &layer, from.position());
    const eng::Vec2 end = to.position() + eng::Vec2{aside, height};

    const EffectPtr row = BattleUtils::createEffect(effect);
    const bool arc = row->track == EffectModel::Arc;
    const bool turned = !arc && row->track != EffectModel::Straight;
    // Drawn flying to the left: one that is not turned is mirrored only on its way to the right.
    auto [bullet, model] = BattleUtils::createBulletEffect(effect, turned || end.x > start.x);
    // The angle is taken before the start is shifted, so it belongs to the unshifted way.
    if (turned) {
        bullet->setRotation(BattleUtils::getBulletAngle(start, end));
        start.x += aside;
    }
    bullet->setPosition(start);
    layer.add(bullet, DEPTH);
    // Divides the flight times: at rhythm 2 an arc of 0.5 seconds takes 0.25.
    const auto rhythm = static_cast<float>(game_switches().global_rhythm);
    bullet->run(
        eng::sequence(arc ? eng::jumpTo(flight.arc / rhythm, end, ARC_HEIGHT, 1)
                          : eng::moveTo(flight.straight / rhythm, end, eng::ease::in(2)),
                      eng::call([landed = std::move(landed), hit = model->hitEffectId] { landed(hit); }),
                      eng::disposeNode()));
}

}  // namespace app::ui::battle
