/*
 * Turns the server's gift list into two sorted lists, one per tab, and two bars, for the gift
 * level and the treasure. Each call of initGameData replaces all of it, while expire changes
 * statuses in place between calls. Times are kept as end moments on the server's clock, so left()
 * can count down without another request.
 */
#include "app/ui/alliance/gift/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"

namespace app::ui::alliance::gift {

std::int64_t Gift::left() const { return std::max<std::int64_t>(0, end - game_data->getServerTime()); }

void Model::initGameData(const Value& list) {
    level = {.level = list.integer("gift_level"_k), .value = list.num("gift_exp"_k)};
    level.max = getTableConfig("guild_gift_lv")[static_cast<int>(level.level)]["exp"_k].num();
    const Value& super = list["super"_k];
    treasure = {.level = super.integer("level"_k), .value = super.num("value"_k)};
    treasure.max = getTableConfig("guild_super_gift")[static_cast<int>(treasure.level)]["exp"_k].num();
    treasureReady = super.integer("status"_k) != 0;

    m_gifts = {};
    for (const Value& record : list["gifts"_k].items()) {
        const Row config = getTableConfig("guild_gift")[record.text("config_id"_k)];
        const std::int64_t tab = config["quality"_k].integer();
        // A quality other than 1 or 2 has no list; without this check tab - 1 would index outside
        // m_gifts.
        if (tab != PACKS && tab != KINGS) continue;
        m_gifts[tab - 1].push_back({.instance_id = record["instance_id"_k],
                                    .config = config,
                                    .status = static_cast<int>(record.integer("status"_k)),
                                    .end = game_data->getServerTime() + record.integer("lefttime"_k),
                                    .create_time = record.num("create_time"_k),
                                    .reward = rules::Goods::read(record["rewards"_k][0])});
    }
    // Newest first; at equal times the lower status leads, so open stands before claimed. A
    // claimed gift of time 200, (-200, 1), still precedes an open one of time 100, (-100, 0).
    for (std::vector<Gift>& gifts : m_gifts)
        std::ranges::stable_sort(gifts, {},
                                 [](const Gift& gift) { return std::pair(-gift.create_time, gift.status); });
}

void Model::expire() {
    for (std::vector<Gift>& gifts : m_gifts)
        for (Gift& gift : gifts)
            if (gift.status == Gift::OPEN && gift.left() == 0) gift.status = Gift::EXPIRED;
}

}  // namespace app::ui::alliance::gift
