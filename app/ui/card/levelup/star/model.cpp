/*
 * Supplies the star upgrade with its data. `begin` builds a new `Plan` from the character's star
 * and star experience, a lookup for what a star needs, and the materials of the character's grade,
 * then places a list of items in it. `refresh` passes the remembered recipe and `update` what is
 * placed at the moment, so a plan survives a change in the player's goods. The cache stores
 * whether recipes are kept and when the question about special materials was last ticked.
 */
#include "app/ui/card/levelup/star/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/rules/growth.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::card::levelup::star {

namespace {

constexpr const char* NO_RECIPE = "upgrade_star_no_recipe";

double starExp(const config::Item& item) {
    return rules::experienceFrom(item.use_effect, rules::STAR_EXPERIENCE);
}

// All materials of the character's grade, and the fragments that the player has. The best first.
std::vector<Material> materialsFor(int quality) {
    std::vector<Material> materials;
    for (const config::Item& item : config_tables->all<config::Item>()) {
        const std::int64_t amount = game_data->player->countItemForId(item.id);
        // Star materials are listed even when the player has none; fragments need an amount above
        // 0.
        const bool listed = item.item_sort == config::ITEM_SORT::STAR_MATERIAL ||
                            (item.item_sort == config::ITEM_SORT::FRAGMENT && amount > 0);
        if (listed && item.quality == quality)
            materials.push_back({.id = item.id,
                                 .amount = amount,
                                 .exp = starExp(item),
                                 .luck = item.use_effect[0][3].num(),
                                 .special = item.item_sort == config::ITEM_SORT::FRAGMENT});
    }
    // Ordinary materials go before fragments, and within each group the higher id leads: 30, 20,
    // then fragments 45, 41. Ids are compared as numbers.
    std::ranges::sort(materials, [](const Material& a, const Material& b) {
        return a.special != b.special ? b.special : Value(a.id).integer() > Value(b.id).integer();
    });
    return materials;
}

}  // namespace

Row Model::config() const { return getTableConfig("character_detail")[id()]; }
const Value& Model::card() const { return game_data->player->getCardByID(Value(id())); }

void Model::refresh() { begin(m_recipe); }
// Copies the list first, because `begin` replaces the plan that it comes from.
void Model::update() { begin(std::vector(m_plan.placed())); }

void Model::begin(const std::vector<std::string>& placed) {
    const std::string quality = config()["quality"_k].text();
    m_plan = Plan(
        {static_cast<int>(card().integer("star"_k, 1)), card().num("star_exp"_k)},
        [quality](int star) {
            // Here the star leads and the quality follows: star 2 of quality 4 reads "2-4".
            const std::string key = std::to_string(star) + "-" + quality;
            return getTableConfig("character_star")[key]["need_starexp"_k].num();
        },
        materialsFor(config()["quality"_k].integer()));
    for (const std::string& item : placed) m_plan.place(item);
}

void Model::rememberRecipe() {
    if (keepsRecipe()) m_recipe = m_plan.placed();
}

// The cache holds the refusal, not the consent, so reading and writing both negate it.
bool Model::keepsRecipe() { return !game_data->cacheData->getBool(NO_RECIPE); }
void Model::keepRecipe(bool keep) { game_data->cacheData->setBool(NO_RECIPE, !keep); }

// Only fragments need the question, and a tick made today silences it until tomorrow. An item that
// the plan doesn't know never asks.
bool Model::asksBefore(const std::string& item) const {
    const Material* material = m_plan.find(item);
    const std::string ticked = game_data->cacheData->get(ui_const::CACHE_KEY::STAR_COST_SPECIAL);
    return material && material->special && !time_util::isToday(Value(ticked).num());
}

}  // namespace app::ui::card::levelup::star
