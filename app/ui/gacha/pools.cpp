/*
 * Turns rows of card_team into pools, picks those open to the player, and asks before a draw is
 * paid for. openPools() filters by a row's conditions and builds its pools with poolOf(), which
 * can also be called alone for a pool that is not open. confirmDraw() spends nothing itself: it
 * calls begin, either at once or after a yes.
 */
#include "app/ui/gacha/pools.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/ui/game_tips.h"
#include "app/ui/pay.h"
#include "app/ui/purse.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/util.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/list.h"

namespace app::ui::gacha {

namespace {

// The place in this list gives both the order of openPools() and Pool::index.
const char* const POOLS[] = {"1001", "2001", "3001", "4001"};
const char* const OTHER_FEATURE = "4001";

// A pool without conditions is open. Otherwise the first one decides: [13, 2, 5] asks for
// playerLevel(2) of 5 or more, and a first number other than 13 keeps the pool closed.
bool isPoolOpen(const Value& conditions) {
    constexpr int buildingLevel = 13;
    if (conditions.empty()) return true;
    const Value& condition = conditions[0];
    return condition[0].integer() == buildingLevel &&
           buildings::playerLevel(condition[1].integer()) >= condition[2].integer();
}

}  // namespace

std::int64_t Pool::tickets() const { return game_data->player->countItemForId(ticket.key()); }
std::string Pool::ticketName() const { return getItemCfg(ticket).name; }
std::string Pool::ticketIcon() const { return "ui://Gacha/gacha_item_bi_" + std::to_string(index); }

Pool poolOf(const std::string& poolId) {
    const Row row = getTableConfig("card_team")[poolId];
    // Counted from 0, then raised by 1: 3001 gives 2 and so index 3.
    const auto place = std::ranges::find(POOLS, poolId) - std::begin(POOLS);
    return {.id = poolId,
            .index = static_cast<int>(place) + 1,
            .ticket = rules::Goods::read(row["need_item"_k][0]),
            .crystal = rules::Goods::read(row["need_crystal"_k][0]).count};
}

std::vector<Pool> openPools() {
    std::vector<Pool> pools;
    // string_view makes the comparison one of text, where two char pointers would compare
    // addresses. 4001 is left out here, though poolOf() still reads it.
    for (const char* id : POOLS)
        if (const Row row = getTableConfig("card_team")[id];
            row && id != std::string_view(OTHER_FEATURE) && isPoolOpen(row["pre_condition"_k]))
            pools.push_back(poolOf(id));
    return pools;
}

void confirmDraw(const Pool& pool, Draw draw, std::int64_t limit, std::function<void()> begin) {
    const std::int64_t tickets = pool.tickets();
    if (draw == Draw::One && tickets > 0) return begin();
    const Value owned(std::to_string(tickets));
    // The question for all tickets names the limit only when it matters: with 20 draws left, 12
    // tickets give the first text, and 30 give the second with 20 in it.
    const eng::Markup question =
        draw == Draw::One ? richText("gacha_none_buy_tip", {pool.ticketName(), std::to_string(pool.crystal)})
        : tickets <= limit
            ? richText("gacha_cost_all_tip", {owned.text(), pool.ticketName()})
            : richText("gacha_cost_all_tip2", {owned.text(), pool.ticketName(), std::to_string(limit)});
    auto ask = [question, begin = std::move(begin)] {
        openGameTips({.content = question, .callback = [begin](bool confirmed) {
                          if (confirmed) begin();
                      }});
    };
    // Only the single draw without a ticket is paid in crystal, so only it goes through
    // withEnough().
    draw == Draw::One ? withEnough(rules::crystal(pool.crystal), ask) : ask();
}

void showHoldings(eng::List& list, std::vector<rules::Goods> goods) {
    // Counts are read while a row is drawn, so refresh() shows new ones; goods is kept by value
    // because the handler outlives this call.
    list.onRender([goods](int index, eng::Component& row) {
        const rules::Goods& one = goods[index];
        row.setIcon(res_utils::getIcon(getItemCfg(one).icon));
        row.setTitle(util::shortNumber(game_data->player->countForType(one.type, one.id)));
    });
    list.setCount(goods.size());
    whenGoodsChange(list, [&list] { list.refresh(); });
}

}  // namespace app::ui::gacha
