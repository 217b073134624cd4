/*
 * Builds the whole bag anew from the player's records and the design tables. Items and pieces of
 * equipment become entries of one kind, are dealt out to the tabs by their sort, and each tab is
 * then arranged. SORTS governs both steps: the list that holds a sort decides the tab, and the
 * place within that list the order. A sort that stands in no list doesn't show in the bag.
 */
#include "app/ui/backpack/entries.h"

#include <algorithm>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::backpack {

namespace {

using namespace rules::GOODS_TYPE;

// The sorts of items in each tab, as they stand one after the other.
const std::array<std::vector<int>, TABS> SORTS = {{
    {7, 8, 6, 5, 1, 2, 3, 4},
    {14, 9, 10, 11, 12, 13},
    {15},
    {20, 19, 21, 22, 23, 24, PIECE, 17, 18, 16},
    {30, 31, 29, 32, 28, 26, 25, 27},
    {},
}};

// Materials and drawings begin with the best, boxes and equipment with the plainest. The others stand by id.
int gradeOrder(const Entry& entry) {
    // Smaller values stand first, so the quality is negated where the best should lead: -5 comes
    // before -3.
    const int sort = entry.sort();
    if ((sort >= 16 && sort <= 18) || (sort >= 25 && sort <= 27)) return -entry.item->quality;
    if (sort == PIECE) return entry.equip["quality"_k].integer();
    return sort >= 19 && sort <= 24 ? entry.item->quality : 0;
}

void arrange(std::vector<Entry>& entries, const std::vector<int>& sorts) {
    auto place = [&sorts](const Entry& entry) {
        const auto sort = std::ranges::find(sorts, entry.sort()) - sorts.begin();
        // Compared from left to right: place of the sort, grade, then id. The length goes before
        // the text so that ids order as numbers: "99" stands before "100", which text alone would
        // turn round.
        return std::tuple(sort, gradeOrder(entry), entry.id.size(), entry.id);  // ids are whole numbers
    };
    std::ranges::sort(entries, {}, place);
}

}  // namespace

int tabOf(int itemSort) {
    // Sort 15 stands in the third list, at index 2, and gives tab 3.
    const auto tab = std::ranges::find_if(
        SORTS, [itemSort](const auto& sorts) { return std::ranges::find(sorts, itemSort) != sorts.end(); });
    return tab == SORTS.end() ? 0 : static_cast<int>(tab - SORTS.begin()) + 1;
}

Bag getBackpackList() {
    Bag bag;
    auto add = [&bag](Entry entry) {
        if (const int tab = tabOf(entry.sort())) bag[tab - 1].push_back(entry);
    };
    const Table& equipment = getTableConfig("equip");
    for (const auto& [key, record] : game_data->player->getItemsData().entries()) {
        const std::string id = key.toText();
        const auto* item = config_tables->find<config::Item>(id);
        const std::int64_t amount = record.integer("amount"_k);
        // Skips items that the tables don't know or hide, and those used up whose record remains.
        if (!item || !item->is_show || amount <= 0) continue;
        const bool drawing = item->item_sort == config::ITEM_SORT::EQUIP_DRAW ||
                             item->item_sort == config::ITEM_SORT::EQUIP_DRAW_CHIP;
        // The id of a drawing or chip, without its first two characters, is the key of its
        // equipment: "12345" looks up "345". It needs at least two characters, or substr throws.
        add({.goods = {TYPE_ITEM, Value(id).integer(), amount},
             .id = id,
             .item = item,
             .equip = drawing ? equipment[id.substr(2)] : Row()});
    }
    // Each piece is an entry of its own with a count of 1, so two alike stay apart by their ids.
    // The goods carry the config id instead.
    for (const auto& [key, record] : game_data->player->getAllEquip().entries())
        if (const Row row = equipment[record.text("config_id"_k)])
            add({.goods = {TYPE_EQUIP, record.integer("config_id"_k), 1},
                 .id = key.toText(),
                 .equip = row,
                 .character_id = record.text("character_id"_k)});
    for (std::size_t tab = 0; tab < bag.size(); ++tab) arrange(bag[tab], SORTS[tab]);
    return bag;
}

}  // namespace app::ui::backpack
