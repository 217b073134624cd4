/*
 * Puts the player's own units on the tiles of the map. Teams are redrawn from a whole list at each
 * call, while scouts are tracked one by one in birdPositions. A scout's target is stored there
 * before its bird takes off and read again when the bird is through, so a removal or a new target
 * in mid-flight keeps the portrait from landing. Portraits and the countdown are children of the
 * tile's sprite and are found again by name.
 */
#include "app/ui/mine/teams.h"

#include "app/ui/mine/team_portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "engine/scene/label.h"

namespace app::ui::mine {

using eng::make;
using eng::Node;
using eng::Ref;

namespace {

constexpr const char* COUNTDOWN = "lbl_explore_countdown";
constexpr int COUNTDOWN_ORDER = 1, PORTRAIT_ORDER = 2;

std::string portraitOf(int scout) { return "scouting_view_" + std::to_string(scout); }

// All that stands on the tile beside one another, the first one on the right.
void layOutRow(Node& tile) {
    // Neighbours stand 30 apart around the middle: with three children place runs 2, 0, -2, which
    // gives offsets of 30, 0 and -30. A single child stays in the middle.
    constexpr float HALF_GAP = 15;
    float place = static_cast<float>(tile.children().size()) - 1;
    for (const Ref<Node>& child : tile.children()) {
        child->setPosition(MIDDLE.x + HALF_GAP * place, child->position().y);
        place -= 2;
    }
}

}  // namespace

void updateMyTeamStatusOnSlot(const Tiles& tiles, Block block, const Value& teams) {
    constexpr int MOST = 5;
    constexpr float GAP = 30;
    auto tile = tiles.sprite(layer::ICON, block);
    if (!tile) return;
    const int count = static_cast<int>(teams.size());
    // Goes over all five names, not over the teams, so that portraits left from a longer list are
    // removed. Teams after the fifth get no portrait.
    for (int i = 1; i <= MOST; ++i) {
        const std::string name = "mining_view_" + std::to_string(i);
        if (i > count) {
            removeChild(*tile, name);
            continue;
        }
        Ref<Node> portrait = tile->child(name);
        if (!portrait) {
            portrait = teamPortrait(teams[i - 1]);
            portrait->setName(name);
            tile->add(portrait, MOST - i);
        }
        updateTeamPortrait(*portrait, teams[i - 1]);
        // Centres the row: two teams stand at -15 and 15, three at -30, 0 and 30.
        portrait->setPosition(MIDDLE.x + GAP * (static_cast<float>(i) - static_cast<float>(count + 1) / 2),
                              MIDDLE.y);
    }
}

void Scouts::createExploreQueue(const Value& scout, bool flies) {
    const int id = scout.integer("id"_k);
    const auto target = Block::read(scout.text("target_id"_k));
    auto tile = target ? m_tiles->sprite(layer::TEXT, *target) : nullptr;
    // A portrait that already stands there means that the scout has landed, so a repeated call
    // changes nothing.
    if (!tile || tile->child(portraitOf(id))) return;
    if (const auto known = birdPositions.find(id); known != birdPositions.end()) {
        if (known->second == *target) return;  // on its way
        removeExploreQueue(id);
    }
    birdPositions[id] = *target;
    auto bird = flies ? createAnim("zhenchaniao") : nullptr;
    auto fog = m_tiles->layer(layer::FOG);
    if (!bird || !fog) return land(scout, *target);

    tile->setVisible(false);
    // On the layer itself: the tile may lie under no fog, and its bird must show.
    bird->setPosition(tile->position() + MIDDLE);
    m_tiles->layer(layer::TEXT)->add(bird, rules::MAP_ROWS);
    // The scout is cloned because the callback runs after this call has returned.
    bird->play("action", [this, scout = scout.clone(), id, target = *target, tile, bird = bird.get()] {
        bird->dispose();
        tile->setVisible(true);
        // The tile is shown again in any case, but the portrait lands only if the scout is still
        // bound for this block.
        const auto known = birdPositions.find(id);
        if (known != birdPositions.end() && known->second == target) land(scout, target);
    });
}

void Scouts::land(const Value& scout, Block block) {
    const int id = scout.integer("id"_k);
    auto tile = m_tiles->sprite(layer::TEXT, block);
    auto portrait = scoutPortrait(scout);
    portrait->setName(portraitOf(id));
    portrait->setPosition(MIDDLE);
    tile->add(portrait, PORTRAIT_ORDER);
    layOutRow(*tile);
}

void Scouts::removeExploreQueue(int scout) {
    const auto known = birdPositions.find(scout);
    if (known == birdPositions.end()) return;
    if (auto tile = m_tiles->sprite(layer::TEXT, known->second)) {
        removeChild(*tile, portraitOf(scout));
        removeChild(*tile, COUNTDOWN);
    }
    // The entry goes even if the tile has no sprite now; otherwise a later order to the same block
    // would count as already on its way.
    birdPositions.erase(known);
}

void Scouts::updateExploreBlock(Block block, std::int64_t seconds) {
    auto tile = m_tiles->sprite(layer::TEXT, block);
    if (!tile) return;
    auto label = std::dynamic_pointer_cast<eng::Label>(tile->child(COUNTDOWN));
    if (!label) {
        label = make<eng::Label>("", 18);
        label->setName(COUNTDOWN);
        label->setColor({116, 79, 47});
        label->setOutline({255, 250, 235});
        label->setPosition(MIDDLE);
        tile->add(label, COUNTDOWN_ORDER);
    }
    // Minutes and seconds: 125 becomes 2 and 5.
    label->setText(_("mine_explore_tips", {seconds / 60, seconds % 60}));
}

}  // namespace app::ui::mine
