/*
 * Collects the ways to get an item in the order they are shown: combining, then opening a box,
 * then the links of its config. A drawing is first traced to its chip, so drawings and chips share
 * the box search.
 */
#include "app/ui/supplement_skip/sources.h"

#include <optional>

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::supplement_skip {

namespace {

using rules::GOODS_TYPE::TYPE_ITEM;

// The boxes of chips have ids of their own without a gap.
std::optional<Source> boxWith(std::int64_t chip) {
    constexpr int first = 2101, last = 2130;
    // Ends at the first id without an item. Of several boxes with the chip, the lowest id is
    // taken.
    for (int id = first; id <= last; ++id) {
        const auto* box = config_tables->find<config::Item>(std::to_string(id));
        if (!box) break;
        for (const rules::Goods& choice : rules::readGoodsList(box->use_effect))
            if (choice.id == chip)
                return Source{.actionType = Source::Kind::Use,
                              .item = {TYPE_ITEM, id, game_data->player->countItemForId(id)},
                              .choice = choice};
    }
    log::info("showBoxId not found:%s", {chip});
    return std::nullopt;
}

}  // namespace

std::vector<Source> sourcesOf(const config::Item& item) {
    std::vector<Source> sources;
    std::int64_t chip = item.item_sort == config::ITEM_SORT::EQUIP_DRAW_CHIP ? Value(item.id).integer() : 0;
    if (item.item_sort == config::ITEM_SORT::EQUIP_DRAW) {
        // The target is a pair: the chip's id, then how many one drawing takes.
        const Value& chips = getTableConfig("material_lv")[item.id]["target"_k];
        chip = chips[0].integer();
        sources.push_back(
            {.actionType = Source::Kind::Combine, .item = {TYPE_ITEM, chip, chips[1].integer()}});
    }
    // A chip of 0 means the item is neither kind, which skips the search. A box the player has
    // none of is left out.
    if (const auto box = chip ? boxWith(chip) : std::nullopt; box && box->item.count > 0)
        sources.push_back(*box);
    for (int link : item.source)
        if (const auto* skip = config_tables->find<config::Skip>(std::to_string(link)))
            sources.push_back({.skip = skip});
    return sources;
}

}  // namespace app::ui::supplement_skip
