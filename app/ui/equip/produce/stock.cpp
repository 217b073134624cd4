/*
 * Sorts the player's items into the groups the workshop lists, and finds places in them. stockOf()
 * builds the groups afresh from the recipe table, so a Place holds only for the groups it was
 * found in. placeOf() finds an item again after a rebuild, and nextAfter() picks a replacement
 * when it is gone. Both rely on itemAt() returning null past the end.
 */
#include "app/ui/equip/produce/stock.h"

#include <algorithm>
#include <functional>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::equip::produce {

namespace {

constexpr int MATERIAL_GROUPS = 4, DRAWING_GROUPS = 8;

int qualityOf(const config::MaterialLv* recipe) {
    return config_tables->find<config::Item>(recipe->id)->quality;
}

}  // namespace

// Chips that suffice for a drawing stand in a group of their own as well; without any there is no such group.
std::vector<Group> stockOf(Kind kind) {
    const bool drawings = kind == Kind::Drawings;
    const int sort = drawings ? config::ITEM_SORT::EQUIP_DRAW_CHIP : config::ITEM_SORT::EQUIP_MAT;
    const std::vector<std::string> names = texts("equip_material_group");
    // The names of both kinds share one text list: entries 0 to 3 are for the materials, 4 to 11
    // for the drawings.
    std::vector<Group> groups(drawings ? DRAWING_GROUPS : MATERIAL_GROUPS);
    for (std::size_t i = 0; i < groups.size(); ++i)
        if (const std::size_t name = i + (drawings ? MATERIAL_GROUPS : 0); name < names.size())
            groups[i].name = names[name];

    for (const config::MaterialLv& recipe : config_tables->all<config::MaterialLv>()) {
        const auto* item = config_tables->find<config::Item>(recipe.id);
        const std::int64_t owned = game_data->player->countItemForId(recipe.id);
        if (!item || item->item_sort != sort || owned <= 0) continue;
        // Materials of group 1 go to index 0. Drawings of group 5 go to index 1, since index 0
        // holds the chips that suffice.
        const int group = recipe.group - (drawings ? 4 : 1);
        if (group < 0 || group >= static_cast<int>(groups.size())) continue;
        groups[group].items.push_back(&recipe);
        // With 12 owned and 10 needed a chip is listed here as well as in its own group; with 9 it
        // is only in its own.
        if (drawings && recipe.takes() > 0 && recipe.takes() <= owned) groups[0].items.push_back(&recipe);
    }
    // Stable, so items of equal quality keep the order of the table and do not jump about after a
    // refresh.
    for (Group& group : groups) std::ranges::stable_sort(group.items, std::greater(), qualityOf);
    // This moves each later group down by one index, so places from an earlier call no longer fit.
    if (drawings && groups[0].items.empty()) groups.erase(groups.begin());
    return groups;
}

const config::MaterialLv* itemAt(const std::vector<Group>& groups, Place place) {
    if (!place || place.group >= static_cast<int>(groups.size())) return nullptr;
    const auto& items = groups[place.group].items;
    return place.item < static_cast<int>(items.size()) ? items[place.item] : nullptr;
}

Place placeOf(const std::vector<Group>& groups, const std::string& item, std::string_view group) {
    Place first;
    for (int g = 0; g < static_cast<int>(groups.size()); ++g)
        for (int i = 0; const auto* recipe = itemAt(groups, {g, i}); ++i) {
            if (recipe->id != item) continue;
            if (groups[g].name == group) return {g, i};
            // Remembered in case the named group no longer holds the item.
            if (!first) first = {g, i};
        }
    return first;
}

Place nextAfter(const std::vector<Group>& groups, Place usedUp) {
    // The groups are already without the item: after item 2 is used up, item 1 is chosen; after
    // item 0, the one that has moved up into its place.
    if (itemAt(groups, {usedUp.group, 0})) return {usedUp.group, std::max(0, usedUp.item - 1)};
    for (int group = usedUp.group - 1; group >= 0; --group)
        if (itemAt(groups, {group, 0})) return {group, 0};
    for (int group = usedUp.group + 1; group < static_cast<int>(groups.size()); ++group)
        if (itemAt(groups, {group, 0})) return {group, 0};
    return {};
}

}  // namespace app::ui::equip::produce
