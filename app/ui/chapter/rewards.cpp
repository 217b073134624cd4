/*
 * Draws a chapter's rewards as a row of goods cells, each with a mark laid over it. The two public
 * functions decide from the server's record which rewards count as received and which page the
 * mark shows, then hand the list to one shared routine. That routine empties the holder first, so
 * it can be called again whenever the record changes.
 */
#include "app/ui/chapter/rewards.h"

#include <algorithm>

#include "app/ui/goods_cell.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"
#include "engine/ui/picture.h"

namespace app::ui::chapter {

namespace {

struct Reward {
    rules::Goods goods;
    const char* page;  // of the mark that lies over it
    bool received = false;
};

void showRow(eng::Component& holder, const std::vector<Reward>& rewards, float scale) {
    constexpr float CELL = 140, GAP = 6;
    // In a holder 200 wide, three rewards asked for at 0.5 get (200 / 3 - 6) / 140, about 0.43. A
    // row that fits keeps the scale asked for.
    if (!rewards.empty())  // more than there is room for get smaller
        scale = std::min(scale, (holder.width() / static_cast<float>(rewards.size()) - GAP) / CELL);
    while (!holder.children().empty()) holder.children().back()->dispose();
    float x = 0;
    for (std::size_t at = 0; at < rewards.size(); ++at) {
        auto cell = createMaterial(rewards[at].goods, {.hideName = true, .scale = scale});
        // Goods without a cell take no room, since x stays where it is, but they still count for
        // the star number below.
        if (!cell) continue;
        cell->setXY(x, 0);
        cell->setGrey(rewards[at].received);
        holder.add(cell);
        auto mark = eng::context().packages->create("ChapterCommon", "com_reward_item_top_cond");
        mark->setXY(x, 0);
        mark->setScale(CELL * scale / mark->width());
        mark->controller("c1").select(rewards[at].page);
        // The first three rewards carry stars 1, 2 and 3; from the fourth on it stays 3.
        mark->get<eng::Picture>("ico3Star")
            ->setUrl("ui://ChapterCommon/chapter_common_reward_star" +
                     std::to_string(std::min<std::size_t>(at, 2) + 1));
        holder.add(mark);
        x += CELL * scale + GAP;
    }
}

}  // namespace

void showFirstRewards(eng::Component& holder, const ChapterData::ChapterInfo& chapter, float scale) {
    const bool received = chapter.server.star > 0;
    std::vector<Reward> rewards;
    for (const rules::Goods& goods : chapter.rewards.firstClear)
        rewards.push_back({goods, received ? "received" : "first", received});
    showRow(holder, rewards, scale);
}

void showStarRewards(eng::Component& holder, const ChapterData::ChapterInfo& chapter, float scale) {
    std::vector<Reward> rewards;
    for (const rules::Goods& goods : chapter.rewards.daily) {
        // The list's size is the index of the reward being added. With 2 stars and the day's
        // reward taken, the first two are collected and the third still shows as daily.
        const bool received = chapter.server.day_r_status != 0 && std::ssize(rewards) < chapter.server.star;
        rewards.push_back({goods, received ? "collected" : "daily", received});
    }
    showRow(holder, rewards, scale);
}

}  // namespace app::ui::chapter
