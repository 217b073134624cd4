/*
 * Answers questions about the farm's crops and levels, turns a link's parameters into a site, and
 * sends planting and harvesting as requests. Crops are read anew from the building records each
 * time, so an answer follows the latest record. Both requests name the building by its record's
 * id, not by its site number.
 */
#include "app/ui/field/model.h"

#include <algorithm>

#include "app/vo/game_data.h"

namespace app::ui::field {

namespace {

constexpr int PLOTS[] = {31, 32, 33, 34};

}  // namespace

Crop Model::cropAt(int site) const { return Crop::read(game_data->getBuildingDataBybId(at(site)->id)); }

int Model::bestPlot() const { return std::max(1, buildings::playerLevel(buildings::KIND_FARM)); }

int Model::plantedPlots() const {
    return static_cast<int>(
        std::ranges::count_if(PLOTS, [&](int site) { return !cropAt(site).seed.empty(); }));
}

int Model::plotFor(bool highest) const {
    const auto level = [&](int site) { return at(site)->level; };
    // On equal levels both searches return the first plot, so four plots of the same level give 31
    // either way.
    return highest ? *std::ranges::max_element(PLOTS, {}, level)
                   : *std::ranges::min_element(PLOTS, {}, level);
}

Model::Jump Model::takeJump() {
    const int kind = m_params.integer("config_id"_k);
    Jump jump{
        .site = 0, .opens = m_params.text("todo"_k) == "lockViewPort", .callback = m_params["callback"_k]};
    // A link that opens the plot gets the one of the highest level, any other link the lowest.
    // Other kinds lead to their first building, and an unknown kind leaves the site at 0.
    if (kind == buildings::KIND_FARM)
        jump.site = plotFor(jump.opens);
    else if (getBuildDataById(kind))
        jump.site = siteOf(kind, 1);
    // Erased last, because the jump is filled from these entries.
    for (Key key : {"todo"_k, "config_id"_k, "callback"_k}) m_params.erase(key);
    return jump;
}

void Model::plant(int plot, const std::string& seed, std::function<void(const Value& record)> planted) {
    const Value& bed = at(siteOf(buildings::KIND_FARM, plot))->id;
    getNetData("plant_farm", Value::map({{"bid", bed}, {"farm_id", seed}}), std::move(planted));
}

// The HUD counts up when the harvest arrives there.
void Model::harvest(int site, std::function<void(const Value& record)> harvested) {
    getReward("plant_harvest", Value::map({{"bid", at(site)->id}}), std::move(harvested));
}

}  // namespace app::ui::field
