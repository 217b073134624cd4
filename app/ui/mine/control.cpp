/*
 * Runs the map screen: it turns taps, server messages and the timer into changes of the model, the
 * tiles, the fog and the scouts. A tap or a search result goes through openBlock, which chooses
 * between sending a scout, opening a reward box and opening the block. Exploring goes from explore
 * to sendScout, and its end comes back as a message to completeExplore. The server is told which
 * rooms are in view whenever they change, and the guide is run again when the explored land has
 * grown.
 */
#include "app/ui/mine/control.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/contains.h"
#include "app/rules/team_status.h"
#include "app/services/game_guide_controller.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/mine/slots.h"
#include "app/utils/event_mgr.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/queue_data.h"
#include "app/vo/ui_data.h"
#include "app/vo/wild_data.h"

namespace app::ui::mine {

using namespace ui_const;

namespace {

constexpr const char* INSIDE = "mine.detail";
// Of blocks, temples, rallies and warnings, each before the one that it belongs to.
constexpr const char* WINDOWS[] = {"idol.gather",
                                   "idol.gather_list",
                                   "mine_warning.nasty_detail",
                                   "mine_warning",
                                   "mine.detail.queue",
                                   "mine.detail.pop",
                                   INSIDE,
                                   "mine.temple.queue",
                                   "mine.temple.monster_pop",
                                   "mine.temple.runes_pop",
                                   "mine.temple.pop",
                                   "mine.temple"};
const std::vector<std::string> HUD{"l", "lt", "lb", "rb", "r2", "r3"};

}  // namespace

void Control::onCreate() {
    on(Msg::Search, &Control::search);
    on(Msg::OpenBlock, &Control::openBlock);
    on(Msg::Explore, &Control::explore);
    on(Msg::ShowControls, [this](const Value& all) { view().setAllViewVisible(all.boolean()); });
    on(Msg::OpenSearch, [this] { openView("mine.search"); });
    on(Msg::OpenAreas, [this] { openView("mine.selectarea"); });
    on(Msg::Look, [this] { updateCurArea(false); });
    on("setWidgetVisible"_k,
       [this](const Value& visible) { showHud(visible.boolean() ? HUD : std::vector<std::string>{}); });
    on("execGuide"_k, [this] { m_guide.run(); });
    on("shows"_k,
       [this](const Value& how) { view().camera().backdrop().show(eng::Backdrop::Shows(how.integer())); });
    hearMap();
    hearScouts();
}

void Control::hearMap() {
    // Single and batch updates share this redraw, which reads the record anew from wildData by its
    // id. An id that does not name a block is passed over.
    auto redraw = [this](const Value& id) {
        if (const auto block = Block::read(id.text()))
            updateBlock(view().tiles(), *block, game_data->wildData->getMineDataById(id));
    };
    on("UpdateBlock"_k, redraw);
    on("UpdateBlockBatch"_k, [redraw](const Value& changed) {
        for (const auto& [id, record] : changed.entries()) redraw(id.toText());
    });
    // A result without a readable block means that nothing was found. Otherwise the block is
    // opened like a tapped one, but marked with fromSearch, so that the search data survives and
    // the map may move there.
    on(MSG_WILD::SEARCH, [this](const Value& found) {
        const auto block = Block::read(found.text("block_id"_k));
        if (!block) return addMoveTips(_("mine_search_nothing"));
        openBlock(Value::map({{"width", block->column},
                              {"height", block->row},
                              {"fromSearch", true},
                              {"search_guild", found["search_guild"_k]}}));
    });
    on(MSG_WILD::MOVE_TO_SLOT, [this](const Value& id) {
        if (const auto block = Block::read(id.text())) moveTo(*block);
    });
    on("mineDetailClose"_k, [this] { model().resetSearchData(); });
    on("movedHome"_k, &Control::showHome);
    on(EVENT_GUILD_CHANGED, [this] { updateCurArea(true); });
    // A restored connection and outdated data are handled alike: everything that may have changed
    // is asked for again.
    for (Key changed : {Key(UI_EVENT::WS_CONNECT_SUCCESS), "outdated"_k}) on(changed, &Control::lookAnew);
}

void Control::hearScouts() {
    on(MSG_WILD::TEAM_QUEUE_CHANGED, [this](const Value& teams) {
        // The message may come without teams, and then the queue data that the game already holds
        // is shown.
        showTeams(teams.isNone() ? game_data->getQueueData().getMapQueueData() : teams);
    });
    on(MSG_WILD::SYNC_EXPLORE, [this] { showScouts(true); });
    on(MSG_WILD::COMPLETE_EXPLORE, &Control::completeExplore);
}

// Until step 3301 of the tutorial only the left parts of the HUD are shown. A target given to the
// model goes before the player's home block, and without either the map stays where it is. The
// move comes before the last updateCurArea, which reads the camera's corners.
void Control::onEnter() {
    constexpr int HUD_WHOLE_FROM = 3301;
    const bool whole = !getGuideOpen() || game_guide_controller->getGuideId() >= HUD_WHOLE_FROM;
    showHud(whole ? HUD : std::vector<std::string>{"l", "lt", "lb"});
    view().tiles().make(layer::BACKGROUND);
    view().setArea(game_data->wildData->getMyArea());
    showFog();
    countDown();
    // The same one-second beat drives the scouts' countdown and the check of the visible rooms; as
    // the latter is not forced, a resting map sends nothing.
    setTimer(1, [this](double) {
        countDown();
        updateCurArea(false);  // the map may have gone on by itself after a touch
    });
    showTeams(game_data->getQueueData().getMapQueueData());
    showScouts(false);

    m_guide.chooseTarget();
    if (const auto first =
            model().to_map_id ? model().to_map_id : Block::read(game_data->wildData->getBornBlock().text()))
        moveTo(*first);
    after(0.2, [this] { m_guide.run(); });
    loadSlotDataOnScreen(view().tiles());
    updateCurArea(false);
}

void Control::onDestroy() {
    model().sendToServer(proto::wild_leave_map);
    rootController->freeMemory();
}

void Control::showHud(std::vector<std::string> areas) {
    _widgetState = std::move(areas);
    rootController->updateWidgetState();
}

// --- looking around

// What is open over the map makes room.
void Control::moveTo(Block block) {
    // The windows close in the order of the list, so a window that was opened from another goes
    // before it.
    for (const char* window : WINDOWS) closeView(window);
    view().centerMapToPosition(block, true);
}

void Control::updateCurArea(bool force) {
    const auto rooms = rules::roomsInView(view().camera().topLeft(), view().camera().bottomRight());
    // With `force` the comparison is not even made: after a reconnection or a change of guild the
    // server must hear of the rooms although they are the same.
    if (!force && !model().isAreaChanged(rooms)) return;
    Value area = Value::list();
    for (int room : rooms) area.push(room);
    model().sendToServer(proto::wild_map_world_area, Value::map({{"area", area}}));
}

// While the line was broken, others may have come and the player's scouts arrived.
void Control::lookAnew() {
    updateCurArea(true);
    // The explored blocks are copied into `known` before the question goes out. Comparing them
    // with the list after the answer shows whether a scout arrived meanwhile, and only then does
    // the guide run again.
    model().askWhatIsExplored([this, known = model().exploredBlocks()] {
        showFog();
        loadSlotDataOnScreen(view().tiles());
        showScouts(false);
        if (model().exploredBlocks() != known) m_guide.run();
    });
}

void Control::showHome() {
    // The area is set before the map moves to the new home, and the fog follows later, when the
    // answer has come.
    view().setArea(game_data->wildData->getMyArea());
    if (const auto home = Block::read(game_data->wildData->getBornBlock().text())) moveTo(*home);
    model().askWhatIsExplored([this] { showFog(); });  // now also around the home
}

void Control::search(const Value& wanted) {
    const Value &level = wanted["searchLevel"_k], &resource = wanted["searchType"_k];
    // The search is remembered before it is sent, because openInside later hands it to the block's
    // window. It is dropped when that window closes or when the player opens a block without a
    // search.
    model().setSearchData(level, resource);
    model().sendToServer(
        proto::wild_search_block,
        Value::map({{"guild_name", wanted["guildName"_k]}, {"resource", resource}, {"mine_lv", level}}));
}

// --- blocks

void Control::openBlock(const Value& data) {
    // Here "width" is the column and "height" the row, as the search handler above fills them in.
    const Block block{static_cast<int>(data.integer("width"_k)), static_cast<int>(data.integer("height"_k))};
    // The order of the cases matters: an unexplored block can only be scouted, an explored one
    // with a waiting reward must give its box first, and only then does the block itself open. For
    // a search result the map moves before the popup appears, as the block may lie out of view.
    if (!model().isExplored(block)) {
        if (data.boolean("fromSearch"_k)) moveTo(block);
        return view().showScoutPopup(block);
    }
    if (rules::contains(model().exploredReward(), block)) return openBox(block);
    openInside(block, data);
}

// Three steps follow one another: the box opens, the reward is asked for, and the answer shows it.
// If the request fails the box closes again, so that the player can try once more.
void Control::openBox(Block block) {
    constexpr int BOX_TEAM = 33, BOX_WAITS = 3304, BOX_OPEN = 3305;
    view().fog().showOpenBoxAnimation(block, [this, block] {
        const auto claimed = [this, block](const Value& reward) {
            // The tutorial waits at 3304 for this box, and the reward moves it to 3305. At another
            // step the progress is left alone.
            if (game_guide_controller->getGuideId() == BOX_WAITS)
                game_guide_controller->gameGuide(GameGuideController::Step::Set, BOX_TEAM, BOX_OPEN);
            view().showReceiveRewardPop(reward, block);
        };
        model().getExploreReward(block, claimed, [this, block] { view().fog().closeBox(block); });
    });
}

void Control::openInside(Block block, const Value& data) {
    const std::string id = block.id();
    const int area = view().tiles().number(layer::AREA, block);
    const std::string type = game_data->wildData->getMineDataById(id).text("type"_k);
    game_data->uiData->setCurrentBlockInfo(id, area);
    // A temple or a door has its own window and returns before the search data is touched. Its
    // ground number comes from the id, not from the tile layer.
    if (type == "temple" || type == "door")
        return openView("mine.temple", Value::map({{"id", id}, {"groundGID", Model::getDoorArea(id)}}));
    if (!data.boolean("fromSearch"_k)) model().resetSearchData();
    // A search for a guild only moves the map to the block and opens nothing.
    if (data.boolean("search_guild"_k)) return moveTo(block);
    openView(INSIDE,
             Value::map({{"id", id},
                         {"gid", view().tiles().number(layer::GUILD_MINE, block)},
                         {"groundGID", area},
                         {"searchData", model().getSearchData()},
                         {"sharePositionInfo", game_data->chatData->getSharePositionInfo(id, area)}}));
}

// --- exploring

void Control::showFog() {
    // The layer's visibility and the rewards are set in either case, so that fog which is gone
    // also vanishes from the screen. The tiles are made only while there is fog, and before they
    // are updated.
    view().fog().setFogLayerVisible(model().hasFog());
    view().fog().showFogReward(model().exploredReward());
    if (!model().hasFog()) return;
    view().tiles().make(layer::FOG);
    view().fog().updateFog(model().exploredBlocks());
    view().fog().updateFogCanExplore(model().getCanExploreBlocks());
}

void Control::explore(const Value& blockId) {
    // The block is checked again here, as the message carries only an id. The fog answers from
    // what updateFogCanExplore last gave it.
    const auto block = Block::read(blockId.text());
    if (!block || !view().fog().canExplore(*block)) return addMoveTips(_("mine_explore_disable_tip"));
    sendScout(*block);
}

void Control::sendScout(Block block, std::function<void()> sent) {
    // The selection window calls this with the chosen scout. It may do so after this screen has
    // closed, so `alive` is checked before `this` is used. `sent` is optional and runs after the
    // message has gone out, without waiting for an answer.
    const Value chosen =
        Value::Function([this, block, sent = std::move(sent), alive = life().alive()](const Value& scout) {
            if (!alive) return Value();
            model().sendToServer(proto::wild_explore_world_map,
                                 Value::map({{"id", scout}, {"target_id", block.id()}}));
            if (sent) sent();
            return Value();
        });
    openView("mine.scout.select",
             Value::map({{"type", rules::SCOUT_STATUS::EXPLORING}, {"callback", chosen}}));
}

void Control::showTeams(const Value& teams) {
    for (const auto& [id, there] : teams.entries())
        if (const auto block = Block::read(id.toText()))
            updateMyTeamStatusOnSlot(view().tiles(), *block, there);
}

// Status 0 means that the scout is not out, so its mark is taken away; any other status draws or
// updates it. `fly` is true for news from the server and false when the screen is being filled.
void Control::showScouts(bool fly) {
    for (const Value& scout : model().exploringTeams().items())
        if (scout.integer("status"_k) != 0)
            view().scouts().createExploreQueue(scout, fly);
        else
            view().scouts().removeExploreQueue(scout.integer("id"_k));
}

void Control::countDown() {
    for (const Value& scout : model().exploringTeams().items()) {
        // With an end at 1000 and a server time of 940, 60 is shown. Zero is still shown, but
        // after that the block is left alone until the message of completion arrives. Scouts with
        // another status have no countdown here.
        const std::int64_t left = scout.integer("complete_time"_k) - game_data->getServerTime();
        const auto block = Block::read(scout.text("target_id"_k));
        if (left >= 0 && scout.integer("status"_k) == rules::SCOUT_STATUS::EXPLORING && block)
            view().scouts().updateExploreBlock(*block, left);
    }
}

// The model learns of the block first, because the rewards and the blocks open to exploring are
// read from it right after. A scout that comes back from another task uncovers nothing, but its
// mark goes and the guide runs all the same.
void Control::completeExplore(const Value& done) {
    const auto block = Block::read(done.text("target_id"_k));
    if (!block) return;
    if (done.integer("type"_k) == rules::SCOUT_STATUS::EXPLORING) {
        model().completeExplore(*block);
        view().fog().showExploreCompleteAnim(*block);
        view().fog().showFogReward(model().exploredReward());
        updateBlock(view().tiles(), *block, game_data->wildData->getMineDataById(block->id()));
    }
    view().scouts().removeExploreQueue(done.integer("id"_k));
    view().fog().updateFogCanExplore(model().getCanExploreBlocks());
    m_guide.run();
}

// The screen declares the same HUD areas that the control shows once the tutorial has passed step
// 3301.
Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "Main", .hud = HUD, .covers = true});
}

}  // namespace app::ui::mine
