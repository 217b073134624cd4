// The world map: scouts into the fog, boxes that they have found, and teams that gather.
#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/ui/mine/detail/model.h"
#include "app/ui/mine/view.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/wild_data.h"
#include "tools/play/chores.h"

namespace play {

namespace {

using app::rules::Block;
using app::ui::mine::View;

// Null means that the map didn't open and that this is already noted, so a caller has only to
// return. The view belongs to the controller and isn't to be deleted.
View* openMap(Player& player) {
    if (!player.building(app::buildings::KIND_MAP, "build_enter_20.png") || !player.waitFor("mine")) {
        player.note("the world map doesn't open");
        return nullptr;
    }
    player.client.wait(1);
    return &static_cast<View&>(*app::rootController->find("mine")->viewOf());
}

// The offset has to be read after the centring, because the centring moves it. A block whose
// middle lies at x 2000 is touched at 600 when the map is scrolled by 1400.
void touchBlock(Player& player, View& map, Block block) {
    map.centerMapToPosition(block, false);  // as a finger would draw it there
    player.client.wait(0.4);
    player.tap(block.middle() - map.camera().scroll().offset(), 0.8);
}

app::ui::mine::Model& modelOf(View&) {
    return static_cast<app::ui::mine::Model&>(*app::rootController->find("mine")->modelBase());
}

// The places of the mines: first those of what the player is shortest of for the main hall's next step.
std::vector<int> minesByNeed() {
    using app::ui::mine::detail::MineEntry;
    const int hall = app::buildings::KIND_MAIN;
    const auto* step = app::buildings::level(hall, app::buildings::playerLevel(hall));
    // Tells how many times the stock pays for what the step asks: 300 in stock for a cost of 600
    // gives 0.5, 900 gives 1.5, so the first mine comes earlier. Goods that the step doesn't ask
    // for give MANY and go to the end, as all do when there is no next step.
    const auto stepsPaid = [&](const MineEntry& mine) {
        constexpr double MANY = 1e9;
        if (!step) return MANY;
        for (const app::rules::Goods& cost : step->need_item)
            if (cost.key() == mine.config["resource"].text())
                return static_cast<double>(app::game_data->player->countForType(cost.type, cost.id)) /
                       static_cast<double>(cost.count);
        return MANY;
    };
    // The list is that of the model of "mine.detail", which is used unchecked, so that screen has
    // to be open before this is called; gather waits for it.
    std::vector<MineEntry> mines =
        static_cast<app::ui::mine::detail::Model&>(*app::rootController->find("mine.detail")->modelBase())
            .getMineDataList();
    // Stable, so mines with the same share, above all those with MANY, stay in the order of the
    // model.
    std::ranges::stable_sort(mines, {}, stepsPaid);
    std::vector<int> places;
    for (const MineEntry& mine : mines) places.push_back(mine.position());
    return places;
}

}  // namespace

void explore(Player& player) {
    constexpr int MOST_BOXES = 20;
    if (app::buildings::playerLevel(app::buildings::KIND_SCOUTS) < 1) return;
    View* map = openMap(player);
    if (!map) return;
    // The list is read anew each round, since a box that was received should be gone from it.
    // MOST_BOXES ends the loop if the same one stays in front.
    for (int boxes = 0; boxes < MOST_BOXES && !modelOf(*map).exploredReward().empty(); ++boxes) {
        touchBlock(player, *map, modelOf(*map).exploredReward().front());
        player.client.wait(1.5);
        if (!player.press("popup/btn_receive_reward", 1.5)) break;
    }
    // A copy, so that sending a scout can't change the list while the loop walks through it.
    const dev::Value scouts = app::game_data->getQueueData().getExploreQueue().clone();
    for (const dev::Value& scout : scouts.items()) {
        if (scout.integer("status") != 0) continue;
        // Asked again for each scout, because the one before may have changed which blocks are
        // left. If none is open for this scout, none is for the others either, hence the return
        // instead of a continue.
        const std::set<Block> next = modelOf(*map).getCanExploreBlocks();
        const auto open = std::ranges::find_if(next, [&](Block block) { return map->tiles().isOpen(block); });
        if (open == next.end()) return;
        touchBlock(player, *map, *open);
        if (!player.press("popup/btn_scouting", 0.6) || !player.press("mine.scout.select/btn_scouting", 0.8))
            return player.note("a scout can't be sent");
    }
}

void gather(Player& player) {
    if (!app::game_data->getQueueData().hasIdleQueue()) return;
    View* map = openMap(player);
    const auto home = Block::read(app::game_data->wildData->getBornBlock().text());
    if (!map || !home) return;
    // The mines are listed on the screen that the home's own block opens, so this touch comes
    // before minesByNeed.
    touchBlock(player, *map, *home);
    if (!player.waitFor("mine.detail")) return player.note("the home's block doesn't open");
    player.client.wait(0.6);
    for (const int mine : minesByNeed()) {
        // A team that was sent takes a queue, so this is asked before each mine and not just at
        // the start.
        if (!app::game_data->getQueueData().hasIdleQueue()) return;
        const std::string path = "mine.detail/com_map/" + std::to_string(mine);
        // A mine that shows an avatar is passed over, and so is one that can't be pressed; the
        // next in need gets its turn.
        if (player.sees(path + "/group_avatar") || !player.press(path, 0.5)) continue;
        if (!player.press("popup/btn_mine", 0.8)) continue;
        if (!player.waitFor("formation_mul")) return;
        // If no team can be sent for this mine, the others aren't tried: the formation is closed
        // and the chore ends.
        if (!sendTeam(player, Errand::Gathering)) return player.back("formation_mul");
    }
}

}  // namespace play
