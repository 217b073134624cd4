/*
 * Turns the normal_shop table into one sorted list for each tab. A row gets in if its item is
 * known, it is marked to appear, its kind has a tab and vip::isForNothing doesn't hold for it. The
 * lists are sorted only after they are filled, each by the rule of its tab.
 */
#include "app/ui/shop/putong/shelves.h"

#include <algorithm>
#include <functional>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/ui/vip/privileges.h"

namespace app::ui::shop::putong {

namespace {

// Of the kind of an item; 0: not sold here.
int tabOf(int sort) {
    if ((sort >= 1 && sort <= 8) || sort == 30 || sort == 31) return 1;
    if (sort >= 9 && sort <= 14) return 2;
    if (sort == 15) return 3;
    if ((sort >= 25 && sort <= 29) || sort == 32) return 4;
    return 0;
}

}  // namespace

std::array<std::vector<Article>, TABS> fillShelves() {
    std::array<std::vector<Article>, TABS> shelves;
    for (const Row& row : getTableConfig("normal_shop")) {
        const auto* item = config_tables->find<config::Item>(row.key().text());
        // The item is tested first because tabOf() needs its kind; tab 0 drops the row.
        const int tab = item && row["is_appear"_k].integer() == 1 ? tabOf(item->item_sort) : 0;
        if (tab && !vip::isForNothing(*item))
            shelves[tab - 1].push_back({item->id, row["price"_k].integer()});
    }
    // Compares ids as numbers: as text, "10" would come before "9".
    auto id = [](const Article& article) { return article.goods().id; };
    auto grade = [id](const Article& article) {
        const auto* item = config_tables->find<config::Item>(article.id);
        return std::make_tuple(item->item_sort, item->quality, id(article));
    };
    // Descending by kind, then quality, then id: kind 31 comes before kind 8, whatever their
    // quality.
    std::ranges::sort(shelves[0], std::greater(), grade);
    std::ranges::sort(shelves[1], std::less(), id);
    std::ranges::sort(shelves[2], std::greater(), id);
    std::ranges::sort(shelves[3], std::less(), id);
    return shelves;
}

}  // namespace app::ui::shop::putong
