/*
 * Answers the level-up window's questions about one character by combining the player's live
 * records with the configuration tables. Only the configuration row and the `Feeding` object, both
 * set on entering, are kept; the rest is read anew, so a use that was just booked shows in the
 * next query. Leaving the window ends the `Feeding`, which tells what still waits.
 */
#include "app/ui/card/levelup/model.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/rules/growth.h"
#include "app/ui/card/roster.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::card::levelup {

void Model::onEnter() {
    m_config = getTableConfig("character_detail")[params().text("cardID"_k)];
    m_feeding = std::make_shared<Feeding>(params().text("cardID"_k));
}

const Value& Model::card() const { return game_data->player->getCardByID(params()["cardID"_k]); }

int Model::cap() const { return getMaxLevel(card().integer("star"_k), m_config["quality"_k].text()); }

double Model::needOf(std::int64_t level) const {
    // The table's keys join quality and level: quality 4 at level 12 reads "4-12".
    const std::string key = m_config["quality"_k].text() + "-" + std::to_string(level);
    return getTableConfig("character_lv")[key]["need_exp"_k].num();
}

// A character that waits for a star shows the level it has completed: at level 20 that is the need
// of 19.
double Model::needExp() const { return needOf(level() - (card().boolean("need_star"_k) ? 1 : 0)); }

std::vector<SupplementRow> Model::materials() const {
    std::vector<SupplementRow> rows;
    for (const auto& [key, record] : game_data->player->getItemsData().entries()) {
        const auto* item = config_tables->find<config::Item>(key.toText());
        if (item && item->item_sort == config::ITEM_SORT::EXPERIENCE && record.integer("amount"_k) > 0)
            rows.push_back({.id = item->id, .amount = record.integer("amount"_k)});
    }
    // Ids are text, and as text 2801 would come before 999; they are compared as numbers.
    std::ranges::sort(rows, {}, [](const SupplementRow& row) { return Value(row.id).integer(); });
    return rows;
}

Model::Use Model::useOf(const std::string& item, std::int64_t num) const {
    Use use;
    // Measured from the start of the current level, as `have` is. With a way of 1000, 200 there
    // and a gain of 900, the overflow is 100 and 800 are added.
    const double way = rules::wayTo(cap(), static_cast<int>(level()), [this](int at) { return needOf(at); });
    const double have = card().num("level_exp"_k);
    use.atCap = way <= 0;
    use.gain = experienceOf(item) * static_cast<double>(num);
    use.overflow = std::max(0.0, have + use.gain - way);
    use.added = use.gain - use.overflow;
    use.rises = needOf(level()) <= have + use.gain;
    return use;
}

std::int64_t Model::quickUse(const std::string& item) const {
    const double offer = experienceOf(item);
    // Also keeps the division below from a zero divisor.
    if (level() >= cap() || offer <= 0) return 0;
    const double missing = (needExp() - card().num("level_exp"_k)) / offer;
    // One level below the cap the count is rounded down, so that nothing is wasted: 250 missing at
    // 100 each gives 2 there, and 3 on lower levels.
    const double count = level() + 1 == cap() ? std::floor(missing) : std::ceil(missing);
    return std::min(game_data->player->countItemForId(item), static_cast<std::int64_t>(count));
}

}  // namespace app::ui::card::levelup
