/*
 * Shows a change of hit points as a short animation on the fighter's node. The hit type and the
 * sign of the value pick a carrier skeleton's action, slot and font; a label, or the dodge picture
 * for a miss, is hung in that slot and rides along. Numbers still on the fighter are found again
 * by their node name and pushed up before the next one joins them. Two hit types first play an
 * extra effect and then go on as critical hits.
 */
#include "app/ui/battle/hit_number.h"

#include <algorithm>
#include <cmath>
#include <vector>

#include "app/rules/battle/battle_const.h"
#include "app/rules/numbers.h"
#include "app/ui/battle/animation.h"
#include "app/ui/ui_effect.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace app::ui::battle {

using namespace BATTLE_CONST;

namespace {

constexpr const char* NUMBER = "number";
constexpr int ABOVE = 100;  // depth on the fighter
constexpr double EFFECT_STAYS = 0.2;

// Each kind rises in its own way: a slot of the carrier and the action that moves it.
struct Look {
    const char* font;
    const char* slot;
    const char* action;
};
constexpr Look MISS{"", "baoji1", "baoji"}, HEAL{"fonts/shuzi_zengyi.fnt", "zhiliao", "zhiliao"},
    CRITICAL{"fonts/shuzi_skill.fnt", "baoji1", "baoji"}, PLAIN{"fonts/shuzi_pt.fnt", "pugong", "pugong"};

// The order of the tests matters: a positive value is a heal even on a critical hit, so 50 with
// HTP_CRIT gives HEAL and -50 gives CRITICAL.
const Look& lookOf(double value, int hitType) {
    if (hitType == HTP_MISS) return MISS;
    if (value > 0) return HEAL;
    return hitType == HTP_CRIT ? CRITICAL : PLAIN;
}

// Numbers rise. Those of the same moment have not done so yet, nor those of a fast battle: they make room for
// the next, so that each can be read.
void makeRoom(const eng::Node& fighter, float height) {
    constexpr float LINE = 38;
    std::vector<eng::Node*> before;
    float lift = 0;
    for (const auto& number : fighter.children()) {
        if (number->name() != NUMBER) continue;
        before.push_back(number.get());
        const eng::Vec2 place = fighter.localPoint(number->children().front()->worldPoint({}));
        // With height 100, numbers at 100 and 130 ask for 38 and 8. The larger lift goes to both,
        // which keeps their distance; one already at 150 asks for -12 and changes nothing.
        lift = std::max(lift, height + LINE - place.y);
    }
    for (eng::Node* number : before) number->setPosition(number->position() + eng::Vec2{0, lift});
}

void showSpecial(eng::Node& fighter, eng::Vec2 at, const char* name) {
    auto effect = createAnimation(
        name, {.action = "action1", .loop = false, .folder = "anim_effect", .onEvent = playBattleSound});
    if (!effect) return;
    effect->onComplete([node = effect.get()](const eng::SkeletonReport&) {
        node->after(EFFECT_STAYS, [node] { node->dispose(); });
    });
    effect->setPosition(at);
    fighter.add(effect, ABOVE);
}

}  // namespace

void showHitNumber(eng::Node& fighter, eng::Vec2 at, double value, int hitType) {
    if (value == 0 && hitType != HTP_MISS) return;
    if (hitType == HTP_ZHONG_JI || hitType == HTP_CRIT_DANG) {
        showSpecial(fighter, at, hitType == HTP_ZHONG_JI ? "effect_zhansha" : "effect_didang");
        // From here on the hit is drawn as a critical one, unless the value is positive.
        hitType = HTP_CRIT;
    }
    const Look& look = lookOf(value, hitType);
    auto carrier =
        createAnimation("shanghai_shuzi",
                        {.action = look.action, .loop = false, .folder = "ui_ef/battle", .removeSelf = true});
    if (!carrier) return;
    if (hitType == HTP_MISS)
        carrier->slot(look.slot)->add(eng::make<eng::Sprite>("ui/battle/hit_dodge.png"));
    else
        carrier->slot(look.slot)->add(eng::make<eng::Label>(
            (value > 0 ? "+" : "-") + rules::withSeparators(std::abs(value)), 0, look.font));
    // Must come before the carrier is added, or the new number would lift itself too.
    makeRoom(fighter, at.y);
    carrier->setName(NUMBER);
    carrier->setPosition(at);
    fighter.add(carrier, ABOVE);
}

}  // namespace app::ui::battle
