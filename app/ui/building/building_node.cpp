/*
 * Puts a building's picture on the stage with all that floats over it, and redraws those marks
 * from a BuildingEntry. The constructor loads the skeleton first, since the name, the bar and the
 * bubbles hang on its slots or on m_ground. The refresh methods then change nodes that are already
 * there, save for the reward bubbles, which are built anew when the rewards differ. Touches come
 * through the hit node that onTap() makes; isUnder() needs that node, while isNameUnder() copes
 * without it.
 */
#include "app/ui/building/building_node.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/red_dot.h"
#include "app/rules/text_util.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/ui_const.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/base/text.h"
#include "engine/scene/action.h"

namespace app::ui::building {

using namespace eng;

namespace {

constexpr float TAP_WAY = 20;  // a longer one scrolls

constexpr Vec2 REWARDS_AT{-10, 180};
constexpr float CHILD_ICON = 29;  // width of what is made or studied there, beside its bar

constexpr Color TITLE_COLOR{255, 246, 222, 255};
constexpr Color OUTLINE_COLOR{60, 40, 26, 255};

// Up and down by the same 20, so that the bubbles do not drift from their place; a round takes 2
// seconds.
ActionPtr bobbing() {
    return forever([] { return sequence(moveBy(1, {0, 20}), moveBy(1, {0, -20})); });
}

Ref<Sprite> sprite(std::string_view address, float scale = 1) {
    auto made = make<Sprite>(address);
    made->setScale(scale);
    return made;
}

// The name runs downwards, so line spacing parts its characters: a name of two gets 10, one of
// three 5, a longer one 1.
float titleSpacing(std::size_t characters) { return characters <= 2 ? 10 : characters == 3 ? 5 : 1; }

}  // namespace

// Loops action3, and lets an action2 that is played in between run into it. The handler answers to
// action2 alone, so it leaves a looping action3 as it is.
void stand(Skeleton& picture) {
    picture.onComplete([&picture](const SkeletonReport&) {
        if (picture.playing() == "action2") picture.play("action3", true);
    });
    picture.play("action3", true);
}

BuildingNode::BuildingNode(const BuildingPlace& place) : m_place(place) {
    setName(place.skeleton);
    setPosition(place.position);
    m_skeleton = createAnim(place.skeleton);
    if (!m_skeleton) m_skeleton = Skeleton::load("");  // an empty one keeps the overlays
    if (!place.onLayer) m_skeleton->play("action", true);
    add(m_skeleton);
    m_ground = place.onLayer ? m_skeleton->slot("name").get() : this;
    addName();
    m_progress = make<BuildingBar>(place.bar);
    m_progress->setPosition(place.marks.bar);
    m_skeleton->slot(place.onLayer ? "name" : "jindu")->add(m_progress);
    addBubbles();
}

void BuildingNode::addName() {
    m_name = sprite("#mainscene_build_namebg.png", 0.5f);
    m_name->setPosition(m_place.marks.name);
    m_skeleton->slot("name")->add(m_name);
    m_title = make<Label>("", 36, "common_fnt_title_label");
    m_title->setColor(TITLE_COLOR);
    m_title->setOutline(OUTLINE_COLOR);
    m_title->setPosition(m_name->size().width / 2, m_name->size().height / 2);
    m_name->add(m_title);

    m_levelPlate = sprite("#mainscene_build_lvbg2.png");
    m_levelPlate->setPosition(m_name->size().width / 2, m_name->size().height);
    m_name->add(m_levelPlate);
    m_level = make<Label>("", 32, "ui_bold");
    m_level->setOutline(OUTLINE_COLOR);
    m_level->setPosition(m_levelPlate->size().width / 2, m_levelPlate->size().height / 2);
    m_levelPlate->add(m_level);
    if (m_place.kind == buildings::KIND_FARM) return;  // a plot has nothing to point at
    game_data->reddotData->registerButtonWithKey(m_name, ui_const::redDotOfBuilding(m_place.kind), {},
                                                 {.right = 5, .top = 15, .scale = 2});
}

void BuildingNode::addBubbles() {
    m_lock = createAnim("jianzhu_suo");
    m_finished = createAnim("shengji01");
    // Either effect may lack its artwork and be null, which is why the later methods test them
    // too. Both wait hidden until refreshLock() or playFinished() shows them.
    for (const auto& effect : {m_lock, m_finished}) {
        if (!effect) continue;
        effect->setPosition(m_place.marks.lock);
        effect->setVisible(false);
        m_ground->add(effect);
    }
    if (m_lock) m_lock->setScale(m_place.marks.lockScale);
    m_help = make<Node>();
    m_help->setPosition(m_place.marks.help);
    m_help->add(sprite("#mainscene_build_coop_bg.png", 0.5f));
    m_helpIcon = sprite("#mainscene_build_coop.png");
    m_help->add(m_helpIcon);
    m_help->setVisible(false);
    m_help->run(bobbing());
    m_ground->add(m_help);

    m_rewards = make<Node>();
    m_rewards->setPosition(REWARDS_AT);
    // The group bobs, not each bubble, so that refreshRewards() can exchange the bubbles without
    // starting the motion again.
    m_rewards->run(bobbing());
    m_ground->add(m_rewards);
}

void BuildingNode::onTap(std::function<void(Vec2 world)> tapped) {
    m_hit = make<Node>();
    m_hit->setName("hit");
    m_hit->setAnchor({0.5f, 0.5f});
    m_hit->setSize(m_place.hitSize);
    m_hit->setPosition(m_place.hitCentre);
    m_hit->setTouchListener({
        .began = [this](const Touch& touch) { return isUnder(touch.point) ? Claim::Follow : Claim::None; },
        .ended =
            [tapped = std::move(tapped)](const Touch& touch) {
                // A way of exactly 20 still counts. Passed on is the point where the finger came
                // down, the one that isUnder() has accepted.
                if ((touch.point - touch.start).length() <= TAP_WAY) tapped(touch.start);
            },
    });
    m_skeleton->slot(m_place.onLayer ? "name" : "jindu")->add(m_hit);
}

bool BuildingNode::isNameUnder(Vec2 world) const { return m_hit && m_name->visible() && m_name->hit(world); }

// Its name and the bubbles that float over a building are a part of it.
bool BuildingNode::isUnder(Vec2 world) const {
    // The group is asked first whether it shows, since refreshHelp() hides the group and not the
    // bubbles in it.
    auto onBubbles = [world](const Node& bubbles) {
        return bubbles.visible() && std::ranges::any_of(bubbles.children(), [world](const auto& bubble) {
                   return bubble->hit(world);
               });
    };
    return m_hit->hit(world) || isNameUnder(world) || onBubbles(*m_help) || onBubbles(*m_rewards);
}

void BuildingNode::refreshLevel(const BuildingEntry& entry, bool marks) {
    m_name->setVisible(marks && entry.visible);
    // The plate shows only on a built one that has more than one level; the title then gives way
    // to it by 10.
    const bool levels = entry.maxlv > 1 && entry.status == BuildingEntry::Status::Built;
    m_levelPlate->setVisible(levels);
    m_level->setText(std::to_string(entry.level));
    m_title->setText(util::stringToVertical(entry.title));
    m_title->setLineSpacing(titleSpacing(characterCount(entry.title)));
    m_title->setPosition(m_name->size().width / 2, m_name->size().height / 2 - (levels ? 10 : 0));
}

void BuildingNode::refreshLock(const BuildingEntry& entry, bool marks) {
    if (!m_lock) return;
    const bool locked = entry.status != BuildingEntry::Status::Built;
    m_lock->setVisible(locked && marks && entry.visible);
    const char* action = entry.status == BuildingEntry::Status::CanUnlock ? "action2" : "action1";
    // Played only when the action changes, else each refresh would throw the loop back to its
    // start.
    if (locked && m_lock->playing() != action) m_lock->play(action, true);
}

void BuildingNode::refreshPgb(const BuildingEntry& entry, std::int64_t serverTime) {
    Sprite& icon = m_progress->icon();
    // The building's own time goes first; what is made there gets the bar once lefttime is down to
    // 0. One icon serves both, so each branch sets picture, anchor and scale.
    if (entry.lefttime > 0 || !entry.children) {
        icon.setImage(m_place.bar.icon);
        icon.setAnchor({0.5f, 0.5f});
        icon.setScale(m_place.bar.iconScale);
        return m_progress->show(entry.lefttime, entry.totaltime);
    }
    icon.setImage(res_utils::getIcon(entry.children->icon));
    icon.setAnchor({1, 0.5f});
    // Needs the new picture in place, as the scale comes from its width: one 58 wide gets 0.5.
    icon.setScale(CHILD_ICON / icon.size().width);
    // endtime is a moment on the server's clock, unlike lefttime: 1000 at a server time of 940
    // leaves 60.
    m_progress->show(entry.children->endtime - serverTime, entry.children->totaltime, entry.children->name);
}

void BuildingNode::refreshHelp(const BuildingEntry& entry, bool canAsk) {
    m_helpIcon->setImage(entry.soak_over ? "#mainscene_build_heart.png" : "#mainscene_build_coop.png");
    // The heart shows even when canAsk is false; the other bubble needs both leave to ask and
    // something to ask for.
    m_help->setVisible(entry.soak_over || (canAsk && !entry.can_help.empty()));
}

void BuildingNode::refreshRewards(const BuildingEntry& entry) {
    if (m_rewardData == entry.build_rewards) return;
    m_rewardData = entry.build_rewards;
    m_rewards->removeChildren();
    const float gap = m_rewardData.empty() ? 0 : 100.f / static_cast<float>(m_rewardData.size());
    // Centres the row on 0: three rewards lie at -33.3, 0 and 33.3. With none, size() - 1 wraps
    // round to a huge number, but the gap of 0 cancels it and the loop does not run.
    float x = -gap * static_cast<float>(m_rewardData.size() - 1) / 2;
    for (const rules::Goods& goods : m_rewardData) {
        auto back = sprite("#mainscene_build_coop_bg.png", 0.5f);
        back->setPosition(x, 0);
        const auto* item = config_tables->find<config::Item>(goods.key());
        auto icon = sprite(res_utils::getIcon(item ? item->icon : ""));
        icon->setPosition(back->size().width / 2, back->size().height / 2 + 10);
        back->add(icon);
        m_rewards->add(back);
        x += gap;
    }
}

void BuildingNode::playFinished(std::function<void()> ended) {
    if (!m_finished) return ended();
    m_finished->setVisible(true);
    m_finished->play("action", [effect = m_finished.get(), ended = std::move(ended)] {
        effect->setVisible(false);
        ended();
    });
}

void BuildingNode::hideOverlays() {
    for (const eng::Ref<Node>& overlay :
         std::initializer_list<eng::Ref<Node>>{m_name, m_progress, m_help, m_lock, m_finished})
        if (overlay) overlay->setVisible(false);
}

}  // namespace app::ui::building
