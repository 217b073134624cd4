#include "app/ui/mine/map_guide.h"

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/guide_target.h"
#include "app/ui/mine/control.h"
#include "engine/base/context.h"
#include "engine/base/random.h"

namespace app::ui::mine {

namespace {

using Step = GameGuideController::Step;

constexpr int TALK = 30, SCOUTING = 32, BOX = 33;  // teams of steps
constexpr int BLOCK_PART_PERCENT = 40;             // of a tile that a finger points at

}  // namespace

void MapGuide::chooseTarget() {
    if (!getGuideOpen()) return;
    const int id = game_guide_controller->getGuideId();
    Model& model = m_map.model();
    if (id == 3007 || id == 3204) model.to_map_id = randomFogged();
    if (id < 3208 || id > 3304) return;
    for (const Block& block : model.exploredReward())
        if (model.exploredBlocks().contains(block)) {
            model.to_map_id = block;
            return;
        }
}

void MapGuide::run() {
    if (!getGuideOpen()) return;
    // A step whose target is not there is not waited for.
    const bool waits = runStep(game_guide_controller->getGuideId());
    m_map.view().setDraggable(!waits);
}

bool MapGuide::runStep(int id) {
    const int talked = game_guide_controller->getMaxIdByTeam(TALK);
    const auto& target = m_map.model().to_map_id;
    if (id >= 3007 && id < talked) {
        game_guide_controller->gameGuide(Step::Show, TALK, id + 1, Value::map({{"guide_remain_arrow", true}}),
                                         id);
        return true;
    }
    if (id == talked) {
        game_guide_controller->setGuideId(SCOUTING, 3204);
        return runStep(3204);
    }
    if (id == 3204) return pointAtBlock(SCOUTING, 3205, id, target);
    if (id == 3205)
        return pointAtScoutButton(SCOUTING, 3206, id, target, [] {
            if (game_guide_controller->getGuideId() == 3206)
                game_guide_controller->gameGuide(Step::Show, SCOUTING, 3206, Value::map({{"noFocus", true}}),
                                                 3206);
        });
    if (id >= 3208 && id <= 3304) return pointAtBlock(BOX, 3304, id, target);
    if (id == 3305) return show(BOX, 3306, id, m_map.view().btn_guide_receive_reward());
    if (id == 3306) return secondBlock(id);
    if (id == 3307) return pointAtScoutButton(BOX, 3308, id, guide_to_map_id_next);
    return false;
}

bool MapGuide::show(int team, int step, int id, const std::shared_ptr<eng::Node>& target, Value more) {
    if (!target || !target->onStage()) return false;
    Value params = guideTarget(target);
    params.merge(more);
    game_guide_controller->gameGuide(Step::Show, team, step, params, id);
    return true;
}

bool MapGuide::pointAtBlock(int team, int step, int id, const std::optional<Block>& block) {
    auto tile = block ? m_map.view().tiles().sprite(layer::FOG, *block) : nullptr;
    if (!tile) return false;
    showHud();
    return show(team, step, id, tile, guideTarget(tile, BLOCK_PART_PERCENT / 100.f));
}

bool MapGuide::pointAtScoutButton(int team, int step, int id, const std::optional<Block>& block,
                                  std::function<void()> sent) {
    if (!block) return false;
    const Value tapped = m_map.callbackOf([this, block = *block, sent = std::move(sent)] {
        m_map.view().hideScoutPopup();
        m_map.sendScout(block, sent);
    });
    return show(team, step, id, m_map.view().btn_guide_scouting(),
                Value::map({{"noFinger", true}, {"callback", tapped}}));
}

bool MapGuide::secondBlock(int id) {
    guide_to_map_id_next = randomFogged();
    if (!guide_to_map_id_next) return false;
    m_map.moveTo(*guide_to_map_id_next);
    m_map.after(0.2, [this, id] { pointAtBlock(BOX, 3307, id, guide_to_map_id_next); });
    return true;
}

std::optional<Block> MapGuide::randomFogged() const {
    std::vector<Block> fogged;
    for (const Block& block : m_map.model().getCanExploreBlocks())
        if (m_map.view().tiles().isOpen(block)) fogged.push_back(block);
    if (fogged.empty()) return {};
    const auto last = static_cast<std::int64_t>(fogged.size()) - 1;
    return fogged[static_cast<std::size_t>(eng::context().random->range(0, last))];
}

void MapGuide::showHud() {
    m_map.after(0.1, [this] { m_map.showHud({"lb", "l", "lt"}); });
}

}  // namespace app::ui::mine
