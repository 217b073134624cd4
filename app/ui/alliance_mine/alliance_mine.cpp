// The treasure mines of the alliance: the one that is built or mined, or all four to choose from.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/clean_redot.h"
#include "app/services/data_base.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/alliance_mine/treasure.h"
#include "app/ui/detail_tips.h"
#include "app/ui/passed_seconds.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_effect.h"
#include "app/utils/event_mgr.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance_mine {

namespace {

// Holds the active mine as an own copy that runs on locally, so that the countdowns and amounts
// move between the messages of the server. Each new record replaces the local guess entirely.
class Model : public dataBase {
  public:
    const Value& mine() const { return m_mine; }  // the active one, or none
    void take(const Value& record) {
        // Any status below BUILDING leaves an empty value here, and the view takes that as "no
        // active mine". The record is cloned because tick() writes into it, and copies of a Value
        // share their content: without the clone the message's own data would change too.
        m_mine = statusOf(record) >= BUILDING ? record.clone() : Value();
        m_passed.restart();
    }

    // Between two messages of the server the record goes on by its own pace.
    void tick() {
        // Read once, before the two cases, so that both work with the same span. The seconds are
        // added to a running amount, so they must be those since the last tick, not those since
        // the record came.
        const double seconds = m_passed.take();
        if (statusOf(m_mine) == BUILDING) build(m_mine, seconds);
        if (statusOf(m_mine) == MINING)
            m_mine.set("resource_mined"_k,
                       m_mine.num("resource_mined"_k) + seconds * m_mine.num("mining_speed"_k));
    }

  private:
    void onCreate() override { getData("guild_info", AllianceData::own()); }
    // The opening data lists several mines, most of which may be idle. Idle ones are skipped
    // rather than taken, since take() would clear an active mine found earlier in the list.
    void onEnter() override {
        for (const Value& record : params()["guild_mine_data"_k].items())
            if (statusOf(record) >= BUILDING) take(record);
    }

    Value m_mine;
    PassedSeconds m_passed;
};

class View : public PopOf<Model> {
  public:
    // Runs on entering, on each tick of the timer and after each record, so it may set values
    // again but must not add children or listeners; those belong in onCreate().
    void refreshUI() {
        const Value& mine = model().mine();
        u_view->controller("state").select(mine.isMap() ? "active" : "idle");
        // Grey shows the player that the rank is too low. The rank is asked for once more when the
        // order to build arrives in the control.
        for (int number = 1; number <= rules::TREASURES; ++number)
            get<eng::Widget>("tag" + std::to_string(number) + "/btn_build")
                ->setGrey(game_data->allianceData->ownLevel() < alliance::OFFICIAL);
        // Without an active mine the panel has no record to show, so its parts keep their last
        // content behind the "idle" page.
        if (!mine.isMap()) return;
        const bool builds = statusOf(mine) == BUILDING;
        const int number = numberOf(mine);
        m_panel->controller("state").select(builds ? "building" : "mining");
        m_panel->get<eng::Picture>("img_name")->setUrl(picture("locale", number));
        m_panel->get<eng::Picture>("img_mine")->setUrl(picture(builds ? "building" : "bigicon", number));
        builds ? showConstruction(mine) : showMining(mine);
        showOwnTeam(mine);
    }

    void showRules() const {
        commonDetailTips(
            *get<eng::Widget>("btn_info"),
            {.text = _("guild_mine_rules"), .popupDirection = eng::UiRoot::Side::Below, .w = 420});
    }

  private:
    void onCreate() override {
        m_panel = get<eng::Component>("pgb_processing");
        // The glow is decoration: if its animation can't be made, the window opens without it.
        if (auto glow = createAnim("skeleton", {}, {}, "res/anim_effect/alliance_mine/")) {
            get<eng::Component>("anim")->add(glow);
            glow->play("action", true);
        }
        postOnClick("btn_back", MSG_CLOSE);
        postOnClick("btn_info", "info"_k);
        postOnClick(m_panel->get<eng::Widget>("btn_action"), "joinOrView"_k);
        for (int number = 1; number <= rules::TREASURES; ++number) createCard(number);
    }

    // Pictures and listeners of a card depend on its number alone, so once is enough. The number
    // is captured by value because the click comes long after the loop has ended.
    void createCard(int number) {
        auto card = get<eng::Component>("tag" + std::to_string(number));
        card->get<eng::Picture>("img_tag")->setUrl(picture("tag", number));
        card->get<eng::Picture>("img_name")->setUrl(picture("locale", number));
        card->get<eng::Widget>("btn_build")->onClick([this, number] { post("buildto"_k, number); });
    }

    // The clock stops at one second instead of running to zero or below: with 0.3 seconds left it
    // still shows 1, until a record with the next status arrives.
    void showConstruction(const Value& mine) {
        m_panel->get<eng::Text>("lb_activity")
            ->setText(_("guild_mine_building") + " " + clock(std::max(1.0, secondsToBuild(mine))));
        auto progress = m_panel->get<eng::ProgressBar>("progress");
        progress->setMax(designOf(numberOf(mine))["durability"_k].num());
        progress->setValue(mine.num("durability"_k));
    }

    void showMining(const Value& mine) {
        const double left = mine.num("mining_finish_time"_k) - time_util::serverTime();
        m_panel->get<eng::Text>("lb_countdown")
            ->setText(_("guild_mine_refresh_tickdown2") + " " + clock(std::max(1.0, left)));
        // The label is shared with the construction, so it has to be emptied when the player has
        // mined nothing yet; otherwise the text of the building phase would remain.
        const double mined = minedBy(ownMember(mine));
        m_panel->get<eng::Text>("lb_activity")
            ->setText(mined == 0 ? "" : _("guild_mine_collecting") + util::shortNumberCombat(mined));
    }

    void showOwnTeam(const Value& mine) {
        const Value& own = ownMember(mine);
        auto head = m_panel->get<eng::Component>("pfb_head");
        head->setVisible(own.isMap());
        if (own.isMap()) {
            // The leader's place counts from one and the queue from zero: a "queue_li" of 3 means
            // the card at index 2.
            const auto leader = static_cast<int>(own.integer("queue_li"_k)) - 1;
            setPfbHead(*head, own["queue"_k][leader].text("cid"_k));
        }
        // A player with a team here gets the label for looking, whatever the status; the others
        // get the one for joining. Both lead to the same order, "joinOrView".
        const char* const join =
            statusOf(mine) == BUILDING ? "guild_mine_build_mainbtn_join" : "guild_mine_title_caiji";
        m_panel->get<eng::Button>("btn_action")
            ->setTitle(_(own.isMap() ? "guild_mine_build_mainbtn_look" : join));
    }

    eng::Ref<eng::Component> m_panel;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("buildto"_k, [this](const Value& number) {
            if (alliance::reachesLevel(alliance::OFFICIAL, "guild_mine_build_official_unenough"))
                openView("alliance_mine.buildto", Value::map({{"c_type", number}}));
        });
        // The record goes along as the parameters of the team window, which clones it on entering
        // and then advances its own copy. With no active mine the click does nothing.
        on("joinOrView"_k, [this] {
            if (const Value& mine = model().mine(); mine.isMap())
                openView(statusOf(mine) == BUILDING ? TEAM_BUILD : TEAM_COLLECT, mine);
        });
        on("info"_k, [this] { view().showRules(); });
        on(UI_EVENT::WS_CONNECT_SUCCESS, [this] { model().sendToServer(proto::guildmine_enter_guild_mine); });
        // Turns the list of all mines into the message for a single one, so that this window and
        // the team windows handle both the same way. The first active mine is sent on; if the
        // statuses are all below BUILDING, the first of the list goes instead, and take() then
        // clears the shown mine. An empty list announces nothing.
        on("map_data_s2c"_k, [](const Value& message) {
            const auto& mines = message["guild_mine_data"_k].items();
            const auto active =
                std::ranges::find_if(mines, [](const Value& mine) { return statusOf(mine) >= BUILDING; });
            if (!mines.empty())
                rootController->announce(
                    "data_s2c"_k,
                    Value::map({{"guild_mine_data", active == mines.end() ? mines[0] : *active}}));
        });
        on("data_s2c"_k, [this](const Value& message) { changed(message["guild_mine_data"_k]); });
    }

    void onEnter() override {
        view().refreshUI();
        setTimer(1, [this](double) {
            model().tick();
            view().refreshUI();
        });
        auto& redDots = *game_data->reddotData;
        if (redDots.get_redot_alliance_mine_unlock()) cleanRedotByKey("guild_mine_unlock");
        if (redDots.get_redot_alliance_mine_mining()) cleanRedotByKey("guild_mine_mining");
    }

    void onDestroy() override { model().sendToServer(proto::guildmine_leave_guild_mine); }

    // The record is taken before the view is drawn and before the windows above are judged. When a
    // mine goes from BUILDING to MINING, an open TEAM_BUILD no longer fits and is closed, while
    // TEAM_COLLECT would stay. After a mine is torn down neither fits.
    void changed(const Value& mine) {
        model().take(mine);
        view().refreshUI();
        // One that lies below another window stays, so that this one can answer it.
        const std::string top = rootController->getPopStackTop();
        if ((top == TEAM_BUILD && statusOf(mine) != BUILDING) ||
            (top == TEAM_COLLECT && statusOf(mine) != MINING))
            closeView(top);
        model().getNetData("build_list");
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "AllianceMine", .component = "Main", .covers = true});
}

}  // namespace app::ui::alliance_mine
