// Opens what the bag holds: boxes, stamina and bonuses at once, goods when the main hall's next step lacks
// them.
#include <algorithm>
#include <set>

#include "app/config_utils/config_tables.h"
#include "app/rules/item_sorts.h"
#include "app/ui/backpack/entries.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "app/vo/player.h"
#include "tools/play/chores.h"

namespace play {

namespace {

using namespace app::rules::ITEM_SORT;
using app::ui::backpack::Entry;
using Goods = app::rules::Goods;

std::vector<Goods> lacking() {
    const int hall = app::buildings::KIND_MAIN;
    const auto* now = app::buildings::level(hall, app::buildings::playerLevel(hall));
    return now ? app::missingGoods(now->need_item).goods : std::vector<Goods>();
}

// Whether an item brings goods that are lacking, by itself or as one of its choices.
bool bringsLacking(const app::config::Item& item) {
    const std::vector<Goods> lacks = lacking();
    return std::ranges::any_of(app::rules::readGoodsList(item.use_effect), [&](const Goods& goods) {
        if (goods.type == app::rules::GOODS_TYPE::TYPE_ITEM) return !lacks.empty();
        return std::ranges::any_of(
            lacks, [&](const Goods& lack) { return lack.type == goods.type && lack.id == goods.id; });
    });
}

bool isWanted(const Entry& entry) {
    constexpr int LAST_OF_GOODS = 4;
    if (entry.button() != 1 || entry.sort() == EQUIP_MAT_CUSTOM_BOX) return false;  // the forge opens those
    const bool goods =
        entry.sort() <= LAST_OF_GOODS || entry.sort() == CURRENCY_RANDOM || entry.sort() == CURRENCY_CUSTOM;
    return !goods || bringsLacking(*entry.item);
}

// Of a box of choice: the chips of which the player has most, so that a drawing comes together; goods that
// are lacking; else the first.
int choiceOf(const app::config::Item& item) {
    const std::vector<Goods> choices = app::rules::readGoodsList(item.use_effect);
    const auto worth = [&](const Goods& choice) -> std::int64_t {
        if (item.item_sort == EQUIP_DRAW_CHIP_CUSTOM_BOX)
            return app::game_data->player->countItemForId(choice.key());
        const auto* pack = app::config_tables->find<app::config::Item>(choice.key());
        return item.item_sort == CURRENCY_CUSTOM && pack && bringsLacking(*pack);
    };
    return static_cast<int>(std::ranges::max_element(choices, {}, worth) - choices.begin());
}

void use(Player& player, const Entry& entry, int row) {
    player.scrollTo("backpack/list_content", row);
    if (!player.press("backpack/list_content/#" + std::to_string(row))) return;
    player.press("backpack/btn_max", 0.2);
    player.press("backpack/btn_use", 0.6);
    if (player.client.isOpen("backpack.box")) {
        player.press("backpack.box/list_content/#" + std::to_string(choiceOf(*entry.item)));
        player.press("backpack.box/btn_use", 0.6);
    }
    player.calm();
}

}  // namespace

void openBag(Player& player) {
    std::set<std::string> seen;  // a bonus that runs already stays
    const auto next = [&](const std::vector<Entry>& tab) {
        return std::ranges::find_if(
            tab, [&](const Entry& entry) { return isWanted(entry) && !seen.contains(entry.id); });
    };
    for (int tab = 0; tab < app::ui::backpack::TABS; ++tab) {
        for (bool shows = false;;) {
            const std::vector<Entry> entries = app::ui::backpack::getBackpackList()[tab];
            const auto found = next(entries);
            if (found == entries.end()) break;
            if (!player.client.isOpen("backpack") && !player.press("widget/backpack", 0.8)) return;
            if (!std::exchange(shows, true)) player.press("backpack/list_menu/#" + std::to_string(tab));
            seen.insert(found->id);
            use(player, *found, static_cast<int>(found - entries.begin()));
        }
    }
}

}  // namespace play
