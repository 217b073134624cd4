/*
 * Plays the tutorial steps that happen on the map, chosen by step number. chooseTarget puts the
 * first block into the model's to_map_id, and run later reads it there, so it has to come first.
 * The second block is kept in guide_to_map_id_next, which secondBlock fills before step 3307 uses
 * it. Each step reports whether it now waits for the player, and run locks or frees the dragging
 * of the map accordingly.
 */
#include "app/ui/mine/map_guide.h"

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_steps.h"
#include "app/ui/mine/control.h"
#include "engine/base/context.h"
#include "engine/base/random.h"

namespace app::ui::mine {

namespace {

constexpr int TALK = 30;               // team of steps
constexpr float PART_OF_BLOCK = 0.4f;  // that a finger points at

}  // namespace

void MapGuide::chooseTarget() {
    const int id = guide::present();
    Model& model = m_map.model();
    if (id == 3007 || id == 3204) model.to_map_id = randomFogged();
    if (id < 3208 || id > 3304) return;
    // Takes the first waiting box whose block is also explored; if there is none, to_map_id stays
    // as it was.
    for (const Block& block : model.exploredReward())
        if (model.exploredBlocks().contains(block)) {
            model.to_map_id = block;
            return;
        }
}

void MapGuide::run() {
    if (!getGuideOpen()) return;
    // A step whose target is not there is not waited for.
    const bool waits = runStep(guide::present());
    // Dragging is locked while a step waits, so that its target can't be moved away.
    m_map.view().setDraggable(!waits);
}

bool MapGuide::runStep(int id) {
    const int talked = game_guide_controller->getMaxIdByTeam(TALK);
    const auto& target = m_map.model().to_map_id;
    if (id >= 3007 && id < talked) {
        guide::say(id);
        return true;
    }
    if (id == talked) {
        // The last talking step doesn't wait for another call of run: it moves on to 3204 and
        // plays that at once. This ends only if the talk's last id is not 3204 itself.
        guide::moveTo(3204);
        return runStep(3204);
    }
    if (id == 3204) return pointAtBlock(id, 3205, target);
    if (id == 3205)
        return pointAtScoutButton(id, 3206, target, [] {
            if (guide::present() == 3206) guide::hold(3206);
        });
    // Must stand before the range check below, which covers 3304 too and would point at a box that
    // is gone.
    if (id == 3304 && m_map.model().exploredReward().empty()) {
        guide::moveTo(3306);  // the box was opened before, when the line broke off
        return secondBlock(3306);
    }
    if (id >= 3208 && id <= 3304) return pointAtBlock(id, 3304, target);
    if (id == 3305)
        return guide::pointAt(m_map,
                              {.step = id, .saves = 3306, .target = m_map.view().btn_guide_receive_reward()});
    if (id == 3306) return secondBlock(id);
    if (id == 3307) return pointAtScoutButton(id, 3308, guide_to_map_id_next);
    if (id == 3309) guide::handToHud(m_map);
    return false;
}

bool MapGuide::pointAtBlock(int step, int saves, const std::optional<Block>& block) {
    auto tile = block ? m_map.view().tiles().sprite(layer::BOX, *block) : nullptr;
    if (!tile) return false;
    showHud();
    return guide::pointAt(m_map, {.step = step, .saves = saves, .target = tile, .part = PART_OF_BLOCK});
}

bool MapGuide::pointAtScoutButton(int step, int saves, const std::optional<Block>& block,
                                  std::function<void()> sent) {
    if (!block) return false;
    return guide::pointAt(m_map, {.step = step,
                                  .saves = saves,
                                  .target = m_map.view().btn_guide_scouting(),
                                  .tapped =
                                      [this, block = *block, sent = std::move(sent)] {
                                          // The block is copied into this handler, because the
                                          // optional it came from may hold another one by the time
                                          // of the tap.
                                          m_map.view().hideScoutPopup();
                                          m_map.sendScout(block, sent);
                                      },
                                  .params = Value::map({{"noFinger", true}})});
}

bool MapGuide::secondBlock(int id) {
    guide_to_map_id_next = randomFogged();
    if (!guide_to_map_id_next) return false;
    m_map.moveTo(*guide_to_map_id_next);
    // The finger waits 0.2 seconds for the map to move. True is returned before that, so dragging
    // is already locked in between.
    m_map.after(0.2, [this, id] { pointAtBlock(id, 3307, guide_to_map_id_next); });
    return true;
}

std::optional<Block> MapGuide::randomFogged() const {
    std::vector<Block> fogged;
    // The model also lists mountains beside explored blocks; a scout can't be sent there, so they
    // are dropped.
    for (const Block& block : m_map.model().getCanExploreBlocks())
        if (m_map.view().tiles().isOpen(block)) fogged.push_back(block);
    if (fogged.empty()) return {};
    // Five blocks give indexes 0 to 4; an empty list has to return earlier, as last would be -1.
    const auto last = static_cast<std::int64_t>(fogged.size()) - 1;
    return fogged[eng::context().random->range(0, last)];
}

void MapGuide::showHud() {
    m_map.after(0.1, [this] { m_map.showHud({"lb", "l", "lt"}); });
}

}  // namespace app::ui::mine
