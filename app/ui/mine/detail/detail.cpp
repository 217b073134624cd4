// Inside a block of the world map: its flag or fort, its mines, and the player's teams that are busy there.
#include "app/rules/team_status.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/errands.h"
#include "app/ui/mine/detail/view.h"
#include "app/utils/event_mgr.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"

namespace app::ui::mine::detail {

namespace {

using namespace ui_const;

// Mine buttons arrive as messages that carry a MineEntry and end in the action methods below.
// Starting to mine and attacking take three steps: the server's check, the formation screen, then
// the Team_Created event, which hands the chosen team to m_withTeam.
class Control : public ControlOf<Model, View> {
    using Act = void (Control::*)(const MineEntry& mine);

    void onCreate() override {
        onMine(static_cast<int>(Msg::StartMining), &Control::startMining);
        onMine(static_cast<int>(Msg::StopMining), &Control::stopMining);
        onMine(static_cast<int>(Msg::Attack), &Control::attack);
        onMine(static_cast<int>(Msg::ShowMiner), &Control::showMiner);
        onMine("Share"_k, &Control::share);
        onMine("Scout"_k, &Control::scout);
        on(Msg::OpenFlag, [this] {
            openView("mine.detail.pop",
                     Value::map({{"block", model().blockId()}, {"blockData", model().block()}}));
        });
        on("openAlliance"_k, [this](const Value& guild) { showHolder(*this, guild); });
        // The pending action is emptied before it runs, so one choice of a team serves one action.
        // A team that is created while nothing waits for it is ignored here.
        on(MSG_TEAM::Team_Created, [this](const Value& team) {
            if (const auto pending = std::exchange(m_withTeam, {})) pending(team);
        });
        on(MSG_WILD::NORMAL, [this](const Value& block) {
            model().updateMineData(block["wild_block_data"_k]);
            show();
        });
        // Sends the same request as Model::onCreate, so that the server counts the player as
        // inside the block again and the data is renewed.
        for (const char* changed : {UI_EVENT::WS_CONNECT_SUCCESS, EVENT_GUILD_CHANGED, "outdated"})
            on(changed, [this] {
                model().sendToServer(proto::wild_enter_block, Value::map({{"block_id", model().blockId()}}));
            });
        // This news leaves the mines as they are, so redrawing the flag is enough.
        on(MSG_WILD::BUILDING, [this](const Value& message) {
            model().updateMineDataByBuildingData(message["wild_block_building_data"_k]);
            view().setFlagData(model().block());
        });
        // The messages' content is not used: showPortraits reads the queues afresh.
        for (const char* msg :
             {MSG_WILD::SYNC_EXPLORE, MSG_WILD::COMPLETE_EXPLORE, MSG_WILD::TEAM_QUEUE_CHANGED})
            on(msg, &Control::showPortraits);
    }

    void onEnter() override {
        show();
        showPortraits();
        setTimer(1, [this](double) { tick(); });
    }

    // Counterpart of wild_enter_block, which the model sends when it is created; a new way out of
    // the screen must still end here.
    void onDestroy() override {
        model().sendToServer(proto::wild_leave_block, Value::map({{"block_id", model().blockId()}}));
        updateMsg("mineDetailClose"_k, model().blockId(), "mine");
    }

    // The payload is dereferenced at once, so whoever posts a message registered here must pass a
    // MineEntry with it.
    void onMine(Key msg, Act act) {
        on(msg, [this, act](const Value& mine) { (this->*act)(*mine.object<MineEntry>()); });
    }

    // The block is drawn before the search result is pointed out. The model gives that result away
    // once, so a later redraw does not point at the mine again.
    void show() {
        view().showBlock();
        if (const auto found = model().takeSearchResult()) view().showSearchResult(*found);
    }

    // The counter is raised before the test: ticks 1 to 5 pass false, tick 6 passes true, and so
    // does tick 12.
    void tick() {
        constexpr int SHINE = 6;
        view().tick(++m_ticks % SHINE == 0);
    }

    // Teams that gather show on their mine.
    void showPortraits() {
        // A scout counts if it is bound for this block and already scouting; one with another
        // status is left out.
        Value scouts = Value::list(), teams = Value::list();
        for (const Value& scout : game_data->getQueueData().getExploreQueue().items())
            if (scout.text("target_id"_k) == model().blockId() &&
                scout.integer("status"_k) == rules::SCOUT_STATUS::SCOUTING)
                scouts.push(scout);
        for (const Value& team : game_data->getQueueData().getQueueOnMine(model().blockId()).items())
            if (team.integer("status"_k) != TEAM_STATUS::PICK) teams.push(team);
        view().showPortraits(scouts, teams);
    }

    // --- mines

    void startMining(const MineEntry& mine) {
        // Position and goods are copied out because the callbacks run after the server's answer,
        // when the entry may be gone. The table keeps the resource as text, hence the detour
        // through Value to get a number.
        const int position = mine.position(), goods = Value(mine.config["resource"_k].text()).integer();
        model().blockActionCheck("start_mining", position, [this, position, goods] {
            // Set before the formation opens, since the Team_Created handler takes whatever stands
            // here.
            m_withTeam = [this, position](const Value& team) {
                model().sendToServer(proto::wild_start_mining,
                                     Value::map({{"block_id", model().blockId()},
                                                 {"role_id", game_data->player->getUid()},
                                                 {"position", position},
                                                 {"team_index", team}}));
            };
            openFormation(*this, FormationParams(goods));  // the errands have the numbers of the goods
        });
    }

    // Needs neither a team nor a check beforehand: block and position are enough to name the mine.
    void stopMining(const MineEntry& mine) {
        model().sendToServer(
            proto::wild_stop_mining,
            Value::map({{"block_id", model().blockId()}, {"position", mine.data.text("position"_k)}}));
    }

    // Goes the way of startMining up to the choice of a team. Then nothing is sent from here; the
    // battle screen receives the name of the request and its parameters instead.
    void attack(const MineEntry& mine) {
        const int position = mine.position();
        model().blockActionCheck("attack_miner", position, [this, position] {
            m_withTeam = [this, position](const Value& team) {
                const Value fight = Value::map({{"district_id", model().getCurrentArea()},
                                                {"block_id", model().blockId()},
                                                {"position", position},
                                                {"team_index", team}});
                openView("battle", Value::map({{"apiName", "attack_miner"},
                                               {"apiParams", fight},
                                               {"team_event", TEAM_EVENT::ATTACK_PLAYER}}));
            };
            openFormation(*this, FormationParams(TEAM_EVENT::ATTACK_PLAYER));
        });
    }

    void scout(const MineEntry& mine) {
        static constexpr int A_MINE = 2;
        // The target is the block, and the mine's position within it goes along as sub_id. It is
        // copied because the player chooses the scout later.
        chooseScout(*this, [this, position = mine.data.text("position"_k)](const Value& scout) {
            model().sendToServer(proto::wild_scout_world_map, Value::map({{"explore_type", A_MINE},
                                                                          {"id", scout},
                                                                          {"target_id", model().blockId()},
                                                                          {"sub_id", position}}));
        });
    }

    void showMiner(const MineEntry& mine) {
        openView("profile", Value::map({{"uid", mine.data["miner_role_id"_k]}}));
    }

    void share(const MineEntry& mine) {
        const Value position = model().getSharePositionInfo();
        // The mine's name is set before the pop-up receives the position. Without a row in the
        // table the position is shared as the model gave it.
        if (mine.config) ChatData::setSharePositionTargetName(position, mine.config["name"_k].text());
        openView("chat.share_pop", position);
    }

    std::function<void(const Value& team)> m_withTeam;  // what the team is for that the player picks now
    int m_ticks = 0;
};

}  // namespace

// The classes above are local to this file, so other code reaches them through this description.
Screen screen() {
    return screenOf<Model, Control, View>({.package = "Mine",
                                           .component = "Detail",
                                           .hud = {"l", "lb", "rb", "rt", "r1", "r2", "r3"},
                                           .covers = true});
}

}  // namespace app::ui::mine::detail
