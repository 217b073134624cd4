/*
 * Ties the HUD to the rest of the game: messages about changes redraw its parts, other screens ask
 * it for panels and button places, and its buttons open screens. onCreate registers the handlers
 * in three groups, and onEnter draws each part once and asks the server for the teams. Most
 * handlers only call a refresh in the view, which reads the present state itself. The Control
 * keeps little of its own: the teams last told, for refreshes that bring none, and whether a
 * tutorial dialogue runs.
 */
#include "app/ui/widget/control.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/currencies.h"
#include "app/services/game_guide_controller.h"
#include "app/services/push/proto_ids.h"
#include "app/ui/widget/messages.h"
#include "app/utils/chat_const.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/queue_data.h"
#include "app/vo/warning_data.h"

namespace app::ui::widget {

namespace {

const char* const FLASH = "mine_warning.screen_flash";

}  // namespace

void Control::onCreate() {
    hearChanges();
    hearScreens();
    hearButtons();
}

void Control::onEnter() {
    // Draws the teams empty at first; the answers to requestTeams fill them in later.
    view().teams().refresh(nullptr, {});
    view().nameCard().refresh();
    view().nameCard().refreshStamina();
    view().currencies().refresh();
    view().changeTitle();
    showChat();
    requestTeams();
    setTimer(1, [this](double) { view().nameCard().refreshStamina(); });
    checkWarning();
    view().buffs().refresh();
}

// Asks for the teams and the explorers in two requests. Their answers may come in either order, as
// each one just redraws from what is stored. No loading sign is shown, so the player can go on.
void Control::requestTeams() {
    for (const char* api : {"team_list", "get_explore_teams"}) {
        auto request =
            std::make_shared<NetParams>(api, Value(), [this](const Value&) { refreshTeams(nullptr); });
        request->setNoLoading();
        model().getNetData(request);
    }
}

// --- what has changed

void Control::hearChanges() {
    // For messages whose data does not matter: the handler drops it and runs a plain refresh.
    auto shows = [this](Key msg, std::function<void()> show) {
        on(msg, [show = std::move(show)] { show(); });
        once(msg);
    };
    shows("updateCurrency"_k, [this] { view().currencies().refresh(); });
    shows("updateCurrencyCrystal"_k, [this] { view().currencies().refresh(rules::CRYSTAL); });
    shows("updateCurrencyJump"_k, [this] { view().currencies().countUp(); });
    shows("updateNameCard"_k, [this] { view().nameCard().refresh(); });
    shows("refreshPower"_k, [this] { view().nameCard().refreshStamina(); });
    shows(UI_EVENT::MINE_WARNING_CHANGED, [this] { checkWarning(); });
    shows(UI_EVENT::BUFF_LIST_CHANGED, [this] { view().buffs().refresh(); });
    on(ui_const::EVENT_GUILD_CHANGED, [this](const Value& former) {
        // The message carries the former alliance. A number above 0 means that the player was in
        // one, so its windows close; otherwise the player has just joined, and the ways to join
        // close.
        former.num() > 0 ? closeAlliance() : closeWaysIn();
        model().sendToServer(proto::ga_sync_list);
        model().updateChannels();
        showChat();
        if (game_data->hasGuild())  // what the new comrades have said, in place of what others did
            model().sendToServer(proto::chat_history, Value::map({{"chid", CHAT_CONST::CH_BP}}));
    });
    for (Key msg : {"RecvText"_k, "RecvHistory"_k}) {
        on(msg, [this](const Value& data) {
            // Messages of channels that the preview does not show cause no redraw.
            if (model().showsChannel(readChannel(data))) showChat();
        });
    }
    keepNewest("RecvText"_k, "ch"_k);
    once("RecvHistory"_k);
    on("leftAlliance"_k, [this] {
        // The order matters: "alliance.join" begins with "alliance.", so closeAlliance would close
        // it again if it were opened first.
        closeAlliance();
        rootController->openView("alliance.join");
    });
    on("update_teamlist"_k, [this](const Value& data) { refreshTeams(data.object<TeamInfo>()); });
}

// The scouts alone may have changed: then the teams are those of the last time.
void Control::refreshTeams(const std::shared_ptr<TeamInfo>& teams) {
    if (teams) m_teams = teams;
    view().teams().refresh(m_teams, model().scoutStates());
}

// The player has left it, or was sent away: what its windows show is no longer theirs, and what those of the
// world map, of receivers and of talks offer went by it.
void Control::closeAlliance() {
    // Beginnings of view names. "mine.detail." takes the views below the detail but not
    // "mine.detail" itself. No entry is the beginning of another, so a view matches once at most
    // and is closed once; a new entry should keep to that.
    static constexpr const char* OF_ALLIANCE[] = {"alliance.",     "alliance_mine", "idol.",
                                                  "mail.select",   "mine.detail.",  "mine.temple.",
                                                  "chat.share_pop"};
    bool closed = false;
    for (const std::string& open : std::vector(rootController->popStack()))
        for (const char* ofAlliance : OF_ALLIANCE)
            if (open.starts_with(ofAlliance)) {
                closeView(open);
                closed = true;
            }
    // One toast however many windows were closed, and none if the player had none open.
    if (closed) addMoveTips(_("alliance_left"));
}

// An official has let the player in, who has no application to make any more.
void Control::closeWaysIn() {
    // Here the names are matched whole, so other alliance views stay open.
    bool closed = false;
    for (const char* way :
         {"alliance.create", "alliance.alliance_list", "alliance.join", "alliance_recommend"})
        if (rootController->hasChild(way)) {
            closeView(way);
            closed = true;
        }
    if (closed) addMoveTips(_("alliance_joined"));
}

void Control::showChat() { view().chat().refresh(model().chatMessages()); }

// Follows the present state in both directions, so it can be called on entering and after any
// change alike.
void Control::checkWarning() {
    view().warning().refresh();
    if (game_data->player->warningData->isNeedPlayWarningFlash())
        openView(FLASH);
    else
        closeView(FLASH);
}

// --- other screens

void Control::hearScreens() {
    on("updateState"_k, [this](const Value& panels) {
        view().changeTitle();
        // During a tutorial dialogue the wish for other panels is dropped, not kept for later,
        // while the title still follows.
        if (!m_talking) view().panels().want(panels);
    });
    on("hideall"_k, [this] { view().panels().setVisible(false); });
    on("showall"_k, [this] {
        view().panels().setVisible(true);
        game_data->getQueueData().updateMainUIData();
    });
    on("guide_talking"_k, [this] { m_talking = true; });
    on("guide_talkend"_k, [this] { m_talking = false; });
    on("execGuide"_k, [this] { m_guide.run(); });
    // Answers with a message of the same name, sent to the screen and alias that the request
    // names. The targets are gathered at that moment, so they fit the present layout.
    on("getWidgetView"_k, [this](const Value& data) {
        const auto wanted = TargetsWanted::read(data);
        const Value targets = Value::object(std::make_shared<HudTargets>(view().targets()));
        updateMsg("getWidgetView"_k, targets, wanted.screen, wanted.alias);
    });
    on("getViewPosition"_k, [this](const Value& data) {
        const auto wanted = ButtonPlaceWanted::read(data);
        // The asker brings its own callback here, so no message goes back.
        wanted.answer(view().rightButtonPlace(wanted.index));
    });
}

// --- buttons

void Control::hearButtons() {
    // A touch beside the menu of a building closes it, and so does a press here.
    const auto pressed = [this](Key button, std::function<void(const Value&)> lead) {
        on(button, [lead = std::move(lead)](const Value& data) {
            // Sent before the lead runs, so the building's menu is told to close before another
            // screen opens.
            rootController->updateMsg(MSG_CLOSE, {}, "mainscene.function_pop", {}, true);
            lead(data);
        });
    };
    // For these the button's message and the view's name are the same word.
    for (const char* screen : {"activities", "chat", "vip", "mail", "mine_warning", "teamlist"})
        pressed(Key(screen), [screen](const Value&) { rootController->openView(screen); });
    pressed("task"_k, [](const Value&) { rootController->openView("daily"); });
    pressed("home"_k, [this](const Value&) { goHome(); });
    pressed("namecard"_k, [](const Value&) {
        // While a tutorial is under way the name card does nothing.
        if (!getGuideOpen() || game_guide_controller->isOver()) rootController->openView("profile");
    });
    pressed("currency"_k, [this](const Value& place) {
        // Places count from 1, as the currency bar hands them over, and the crystals are the last
        // of its five.
        constexpr int CRYSTAL_PLACE = 5;  // it can only be bought
        if (place.integer() != CRYSTAL_PLACE) openView("supplement", Value::map({{"index", place}}));
    });
    pressed("ClickTeam"_k, [this](const Value& row) { openTeam(row.integer()); });
    pressed("mainbuttons"_k, [this](const Value& name) { openButton(name.text()); });
}

// With nothing open it leads to "home". With "mine.detail" on top it closes just that one and
// leaves what lies below. In other cases it clears the whole stack and then lets the tutorial go
// on.
void Control::goHome() {
    if (rootController->getChildrenNum() == 0) {
        rootController->openView("home");
    } else if (rootController->getPopStackTop() == "mine.detail") {
        closeView("mine.detail");
    } else {
        rootController->cleanPopStack();
        game_guide_controller->goOn();
    }
    // Stands after all three cases, since each can change which screen is in front.
    view().changeTitle();
}

// Rows count from 1, so row 3 is teams[2]. With four teams, row 5 lies past the list and opens the
// scouts' pop, which also keeps the index below in range.
void Control::openTeam(int row) {
    const auto teams = game_data->getQueueData().getMainUIQueueList();
    if (row > static_cast<int>(teams.size())) {
        rootController->openView("mine.scout.popup");
        return;
    }
    const Team& team = teams[row - 1];
    // A team with a block on the map leads there, whatever its status. Without one, an idle team
    // gives a tip and any other does nothing.
    const std::string block = team.event_info.text("map_id"_k);
    if (!block.empty())
        skipToView("mine", Value::map({{"map_id", block}}));
    else if (team.status == ui_const::TEAM_STATUS::IDLE)
        addMoveTips(richText("team_idle_touch_tip"));
}

// Two names need more than opening a view; any other name is taken as the view's own.
void Control::openButton(const std::string& name) {
    if (name == "alliance") {
        rootController->openView(game_data->hasGuild() ? "alliance.main" : "alliance.join");
    } else if (name == "story") {
        // Set before the view opens, so that the view can already find the chapter.
        game_data->player->chapter_data->setLastMissionChapterId();
        rootController->openView("chapter_big");
    } else {
        rootController->openView(name);
    }
}

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Widget", .component = "Main", .fullScreen = false});
}

}  // namespace app::ui::widget
