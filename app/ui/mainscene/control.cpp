/*
 * Runs the town scene through the messages that onCreate registers. Building records from the game
 * data are folded by the model into town entries, which the view then draws; the timer messages
 * take the same way for one building. A tap arrives as function_pop and ends in a request for
 * help, in collecting rewards or in the building's menu. Two flags steer the rest: m_celebrates
 * puts off the message about combat power, and forcehide cuts off the handling of messages.
 */
#include "app/ui/mainscene/control.h"

#include <algorithm>

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_guide_controller.h"
#include "app/services/network_wrap.h"
#include "app/services/push/connect_mgr.h"
#include "app/services/push/proto_ids.h"
#include "app/services/upgrade_mng.h"
#include "app/ui/building/open_building.h"
#include "app/ui/goods_cell.h"
#include "app/utils/event_mgr.h"
#include "app/utils/game_sound.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"

namespace app::ui::mainscene {

namespace {

constexpr double HUD_AFTER = 0.2;

const char* const HUD = "widget";
const char* const RECOMMENDATION = "alliance_recommend";

}  // namespace

void Control::onCreate() {
    on(MSG_CLOSE, [] {});  // only another scene replaces the town
    on("function_pop"_k, &Control::openBuilding);
    on("lockViewPort"_k,
       [this](const Value& data) { view().lockViewPort(data[0].text(), data[1], data[2]); });
    // A running timer only needs its help sign brought up to date, while a finished one is
    // celebrated. Both skip records for which update() gives null.
    on("update_tick"_k, [this](const Value& record) {
        if (auto entry = update(record)) view().refreshHelp(*entry);
    });
    on("end_tick"_k, [this](const Value& record) {
        if (auto entry = update(record)) celebrate(*entry);
    });
    // Lets a sender put off the combat message for as long as its own show lasts.
    on("celebrates"_k, [this](const Value& seconds) { celebrateFor(seconds.num()); });
    on("finished"_k, [this](const Value& kind) { finished(kind.integer()); });
    on("execGuide"_k, [this](const Value& resumes) { m_guide.run(resumes.boolean()); });
    on("execTriggerGuide"_k, [this] { m_guide.runTrigger(); });
    on("updateGuideDrama"_k, [this](const Value& shows) { showMarks(shows.boolean()); });
    on(UI_EVENT::WS_CONNECT_SUCCESS, &Control::pullMineData);
    on(UI_EVENT::COMBAT_CHANGED, [this](const Value& gained) {
        // Zero seconds still means later: handlers of the same moment finish first, so an end_tick
        // that comes after this message can raise m_celebrates before it is looked at.
        after(0, [this, change = gained.integer()] {
            showCombatChange(change);
        });  // a building may be its cause
    });
    on("fireGuild"_k, [this] { model().getNetData("guild_all_list", Value::map({{"p1", 1}, {"p2", 100}})); });
    on("hide"_k, &Control::hide);
    on("shows"_k, [this](const Value& how) { view().backdrop().show(eng::Backdrop::Shows(how.integer())); });
}

// Nothing in this class lowers forcehide again, so after hide() the handlers above stay silent for
// the rest of this object's life.
void Control::onHandle(Key msg, const Value& data) {
    if (!forcehide) controlBase::onHandle(msg, data);
}

void Control::onEnter() {
    after(HUD_AFTER, [this] {
        openView(HUD);
        rootController->updateWidgetState();
        rootController->updateMsg("hudOpens"_k, {}, "guide_pop");  // a dialogue may have begun
    });
    game_sound->playBgmByKey("wodejia");
    setBuildData();
    connect_mgr->connect();
    // When screens are being restored, the tutorial goes on from where it was; otherwise the
    // town's own guide takes the lead.
    if (rootController->restoresScreens())
        game_guide_controller->goOn();
    else
        m_guide.run(true);
    if (!rootController->restoresScreens()) checkAllicaneRecommend();  // else it would cover them
    model().loadRedDots();
}

// The scene opened these two itself, so it takes them along when it goes.
void Control::onDestroy() {
    closeView(HUD);
    closeView(RECOMMENDATION);
}

// --- buildings

void Control::setBuildData() {
    // Walks over a copy, so that a change to the game data inside the loop can't disturb it.
    const Value records = game_data->getBuildingData().clone();
    for (const auto& [id, record] : records.entries()) {
        if (auto entry = model().updateBuildData(record)) view().refresh(*entry);
        // Stands outside the condition on purpose of the result: a building without a town entry
        // has its record registered, too.
        game_upgrade_mng->register_case(record);
    }
}

// The town entry of a record's building, folded anew and shown; null for a building of another place.
building::BuildingRef Control::update(const Value& record) {
    // Only the kind is taken from the message. The state itself is read from the game data, so an
    // outdated record can't overwrite the entry.
    const int kind = record.integer("config_id"_k);
    if (!model().getBuildDataById(kind)) return nullptr;
    auto entry = model().updateBuildData(game_data->getBuildingDataById(kind));
    if (!entry) return nullptr;
    view().refreshMarks(*entry);
    view().refreshRewards(*entry);
    return entry;
}

// Expects the tapped entry as build_info. One tap does one thing, in a fixed order: ask for help,
// else collect rewards, else open the menu. A link brings a callback and skips the first two,
// because it has to reach the menu.
void Control::openBuilding(const Value& data) {
    auto entry = data["build_info"_k].object<building::BuildingEntry>();
    view().panorama().stop();
    const bool led = data["callback"_k].isFunction();  // by a link, to the menu
    if (!led && view().asksForHelp(entry->config_id)) {
        model().askForHelp(*entry);
        return view().refreshHelp(*entry);
    }
    if (!led && view().hasRewards(entry->config_id)) return reqGetReward();
    building::openBuildingPop(*entry, data);
}

void Control::reqGetReward() {
    model().getNetData("material_get", {}, [this](const Value& answer) {
        rewardsTip(rules::readGoodsList(answer["reward"_k]));
        // Read when the answer is there and not when the request leaves, so that the entry shows
        // the workshop without the goods just collected.
        const Value record = game_data->getBuildingDataById(buildings::KIND_WORKSHOP);
        if (auto entry = model().updateBuildData(record)) view().refreshRewards(*entry);
    });
}

void Control::celebrate(const building::BuildingEntry& entry) {
    constexpr double lasts = 1.5;
    celebrateFor(lasts);
    view().playFinished(entry);
}

// While the flag is up, showCombatChange keeps putting itself off.
void Control::celebrateFor(double seconds) {
    m_celebrates = true;
    after(seconds, [this] { m_celebrates = false; });
}

void Control::finished(int kind) {
    constexpr int TEAM = 24, UPGRADED = 2409, NEXT = 2410;
    // Only the main building moves the tutorial on, and only at step 2409. It is then set to 2410
    // and the guide runs from there; at another step nothing happens.
    if (kind != buildings::KIND_MAIN || game_guide_controller->getGuideId() != UPGRADED) return;
    game_guide_controller->gameGuide(GameGuideController::Step::Set, TEAM, NEXT);
    m_guide.run(false);
}

// The wish to show marks counts only once the tutorial has passed MARKS_FROM_TEAM. Entries without
// an id have no record of the player behind them and aren't redrawn.
void Control::showMarks(bool wanted) {
    view().setGuideMarks(wanted && game_guide_controller->passed(building::MARKS_FROM_TEAM));
    for (const building::BuildingRef& entry : model().buildings())
        if (!entry->id.isNone()) view().refresh(*entry);
}

void Control::hide() {
    closeView("chat");
    closeView(HUD);
    forcehide = true;
    view().hideOverlays();
    eng::context().director->showStatistics(false);
}

// --- server

void Control::checkAllicaneRecommend() {
    if (game_data->hasGuild()) return;
    auto request = std::make_shared<NetParams>("guild_suggest");
    request->setNoLoading();
    request->responseFunc = [this](const Value& answer) {
        // Over the tutorial it would hide what that points at, and elsewhere nobody has asked for it.
        if (!answer.empty() && game_guide_controller->isOver() && rootController->popStack().empty())
            openView(RECOMMENDATION, answer);
    };
    model().getNetData(request);
}

void Control::pullMineData() {
    constexpr float ABOVE_WINDOWS = 110;
    model().sendToServer(proto::wild_map_world, {}, [](const Value&) {
        addMoveTips({.text = "野外地图数据已更新",
                     .at = eng::Vec2{eng::context().director->size().width / 2, ABOVE_WINDOWS}});
    });
}

// Looks again each second until nothing is in the way. If a building is finished at 0, the flag
// stays up for 1.5 seconds: the looks at 0 and 1 put it off, and the one at 2 shows the change.
void Control::showCombatChange(std::int64_t change) {
    // The moment belongs to what has come.
    constexpr const char* moments[] = {"gacha.result", "gacha.result.card", "card.levelup.star"};
    if (m_celebrates || std::ranges::any_of(moments, [](const char* screen) {
            return rootController->find(screen) != nullptr;
        }))
        return after(1, [this, change] { showCombatChange(change); });
    const eng::Size screen = eng::context().director->size();
    // Only a gain needs its sign added, as to_string writes the minus itself: 120 becomes +120,
    // and -35 stays -35.
    addMoveTips2({.text = eng::Markup::source("<font size='26'><img src='res/icon/ui_combat_icon.png'/> " +
                                              _("common_combat") + std::string(change > 0 ? "+" : "") +
                                              std::to_string(change) + "</font>"),
                  .combat = true,
                  .at = eng::Vec2{screen.width / 2, screen.height / 2}});
}

Screen screen() {
    return screenOf<Model, Control, View>({.package = "MainScene",
                                           .component = "Mainemp",
                                           .hud = {"l", "lt", "lb", "rt", "rb", "r1", "r2", "r3"},
                                           .remembers = true});
}

}  // namespace app::ui::mainscene
