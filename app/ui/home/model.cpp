/*
 * Keeps the ids of the costumes the player wears, taken from the list either on entering or when
 * loadCostumes() asks for it.
 */
#include "app/ui/home/model.h"

#include "app/services/game_guide_controller.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"

namespace app::ui::home {

namespace {

// Keeps the order of the list: ids 7, 8, 9 with status 1, 0, 1 give 7 and 9.
Value wornOf(const Value& costumes) {
    constexpr int worn = 1;
    Value ids = Value::list();
    for (const Value& costume : util::eachOf(costumes))
        if (costume.integer("status"_k) == worn) ids.push(costume["config_id"_k]);
    return ids;
}

}  // namespace

// During the tutorial the home opens at once and dresses the player later.
void Model::onCreate() { getData(game_guide_controller->isOver() ? "fashion_list" : ""); }

void Model::onEnter() {
    if (!data().isNone()) m_worn = wornOf(data());
}

void Model::loadCostumes(std::function<void()> loaded) {
    getNetData("fashion_list", {}, [this, loaded = std::move(loaded)](const Value& answer) {
        // Replaced before loaded() runs, so the callback can already read wornCostumes().
        m_worn = wornOf(answer);
        loaded();
    });
}

}  // namespace app::ui::home
