/*
 * Finds the current tutorial step, the id saved under the highest team number, and saves a step
 * when the kind is "set"; other kinds do nothing.
 */
#include "app/game_guide_controller.h"

#include "app/vo/game_data.h"

namespace app {

int GameGuideController::getGuideId() const {
    // Stays 101 unless a team above 0 is saved.
    int current = 101;
    std::int64_t latest = 0;
    for (const auto& [team, id] : game_data->getGuideData().entries()) {
        std::int64_t number = Value(team.toText()).integer();
        if (number > latest) latest = number, current = static_cast<int>(id.integer());
    }
    return current;
}

void GameGuideController::gameGuide(std::string_view kind, int team, int id, const Value&, int) {
    if (kind == "set") game_data->setGuideData(team, id);
}

}  // namespace app
