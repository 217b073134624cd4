// What a temple or gate is, who holds it, what it gives, and what the player can do about it.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/effects.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/detail_tips.h"
#include "app/ui/errands.h"
#include "app/ui/goods_cell.h"
#include "app/ui/idol/rally.h"
#include "app/ui/mine/place.h"
#include "app/ui/mine/temple/model.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"

namespace app::ui::mine::temple::pop {

namespace {

using namespace ui_const;

// Opened for support, and closed again as soon as the player's alliance doesn't hold the temple.
constexpr const char* GARRISON = "mine.temple.queue";

enum class Msg { Rally = 1, Support = 2, Watch = 3, JoinRally = 4, Scout = 5, Alliance = 6 };

class Model : public dataBase {
  public:
    std::string blockId() const { return params().text("block"_k); }
    TempleKind kind() const { return TempleKind(blockId()); }
    const Value& temple() const { return m_temple; }
    void setTemple(const Value& temple) { m_temple = temple; }
    int status() const { return m_temple.integer("status"_k); }

    // Holding comes before attacking: if both ids were the player's alliance, the side would be
    // Owner. Worked out from the current record at each call, so it changes with setTemple.
    rules::Side side() const {
        if (AllianceData::isOwn(m_temple["own"_k])) return rules::Side::Owner;
        return AllianceData::isOwn(m_temple["ga_guild_id"_k]) ? rules::Side::Attacker : rules::Side::Other;
    }
    rules::PlaceState state() const {
        return {status(), m_temple.integer("is_guild_conflict"_k) == 1, m_temple.num("ga_complete"_k) > 0};
    }
    int getNotice() const {  // a row of that table
        constexpr int ABOUT_TEMPLES = 17, ABOUT_THE_HIGHEST = 18, ABOUT_GATES = 21;
        // The gate is tested first, so a gate gets row 21 whatever its type; of the others, type 1
        // gets 18 and the rest 17.
        return kind().isDoor() ? ABOUT_GATES : kind().type == 1 ? ABOUT_THE_HIGHEST : ABOUT_TEMPLES;
    }
    std::string getBuffStr() const;
    bool isProtected() const;
    // For such a gate the window shows neither a tip nor a time, only the state.
    bool isOpenGate() const {
        return kind().isDoor() && (status() == TEMPLE_STATUS::FIGHTING || status() == TEMPLE_STATUS::PROTECT);
    }

  private:
    // The record given by the opener serves until the first "update" replaces it.
    void onEnter() override { m_temple = params()["templeData"_k]; }

    Value m_temple;
};

// One line for each bonus, such as "name+10%", with no line break at the end. The result is empty
// if the row has no bonus, and loadTempleData then shows a text in its place.
std::string Model::getBuffStr() const {
    std::string lines;
    for (const Value& buff : kind().row["buff"_k].items()) {
        Row effect = getTableConfig("effect")[static_cast<int>(buff[rules::BONUS::EFFECT].integer())];
        lines += (lines.empty() ? "" : "\n") + effect["name"_k].text() + "+" +
                 buff[rules::BONUS::VALUE].text() + "%";
    }
    return lines;
}

// A gate, unless its status is OPEN_CD, is protected just while it is NOT_OPEN. In all other cases
// a coming open_time or a remaining protect_cd protects as well: with open_time 1000 the place is
// still protected at server time 1000, and from 1001 on only if protect_cd isn't 0 or the status
// is NOT_OPEN.
bool Model::isProtected() const {
    if (kind().isDoor() && status() != TEMPLE_STATUS::OPEN_CD) return status() == TEMPLE_STATUS::NOT_OPEN;
    return status() == TEMPLE_STATUS::NOT_OPEN ||
           m_temple.integer("open_time"_k) >= game_data->getServerTime() || m_temple.num("protect_cd"_k) != 0;
}

class View : public PopOf<Model> {
  public:
    void loadTempleData();
    void updateCountDown();

  private:
    void onCreate() override;
    void showOwner();
    void showKillReward();
    void explainState() const;

    eng::Ref<eng::Component> m_info;
};

void View::onCreate() {
    m_info = get<eng::Component>("com_base_info");
    postOnClick("loader_bg", MSG_CLOSE);
    const std::pair<const char*, Msg> buttons[] = {
        {"btnGA", Msg::Rally},          {"btnSupport", Msg::Support},
        {"btnWatchBattle", Msg::Watch}, {"btnSupportGA", Msg::JoinRally},
        {"btnDetect", Msg::Scout},      {"com_base_info/loader_more_info", Msg::Alliance}};
    // Each handler keeps its own copy of the message, as the click comes long after the loop.
    for (const auto& [button, msg] : buttons)
        get<eng::Widget>(button)->onClick([this, msg = msg] { post(msg); });
    postOnClick("btnShare", "Share"_k);
    get<eng::Widget>("loader_icon")->onClick([this] { explainState(); });
    addRules(*u_view, model().getNotice());
}

// Fills the whole window from the model, both on entry and after each "update", so every part must
// be set in either direction and not only switched on.
void View::loadTempleData() {
    const TempleKind kind = model().kind();
    // The state of the place and the player's side together decide the page and the buttons; the
    // view makes no choice of its own.
    const rules::PlaceActions actions = rules::templeActions(model().state(), model().side());
    get<eng::Text>("lbTitle")->setText(kind.row["name"_k].text());
    m_info->controller("status").select(actions.page);
    showActions(*u_view, {"btnGA", "btnSupport", "btnWatchBattle", "btnSupportGA", "btnDetect"},
                actions.buttons);
    get<eng::Picture>("loader_icon")->setUrl(res_utils::getImage(kind.row["icon"_k].text()));
    const std::string bonus = model().getBuffStr();
    m_info->get<eng::Text>("lbBuff")->setText(bonus.empty() ? _("mine_temple_door_buff_tips") : bonus);
    showOwner();
    showKillReward();

    const bool safe = model().isProtected();
    get<eng::Picture>("loader_temple_status")
        ->setUrl(safe ? "ui://Mine/mine_temple_icon_protect" : "ui://Mine/mine_temple_icon_fight");

    const int status = model().status();
    // Indexed by status, where an empty string means no tip. Status 1, 3 and 4 have one; 0, 2 and
    // anything from 5 on hide the label.
    const char* const tips[] = {"", "mine_temple_battle_tips", "", "mine_temple_open_tips",
                                "mine_temple_open_countdown_tips"};
    // The range is tested before the array is read, so a status that the table doesn't know is
    // harmless.
    const bool told = !model().isOpenGate() && status > 0 && status < std::ssize(tips) && *tips[status];
    get<eng::Widget>("lbTips")->setVisible(told);
    if (told) get<eng::Text>("lbTips")->setText(_(tips[status]));
    updateCountDown();
}

void View::showOwner() {
    const Value& temple = model().temple();
    // An empty name means that nobody holds the place; the button that leads to the holder is then
    // hidden, as there is none to show.
    const std::string name = temple.text("guild_name"_k);
    m_info->get<eng::Text>("lbBuildOwner")
        ->setText(name.empty() ? _("common_none") : "[" + temple.text("guild_short_name"_k) + "]" + name);
    m_info->get<eng::Widget>("loader_more_info")->setVisible(!name.empty());
}

void View::showKillReward() {
    static constexpr float SCALE = 0.64f;
    // A reward of 0 in the record means that it can still be won. Otherwise the page changes and
    // the list isn't filled.
    const bool open = model().temple().integer("reward"_k) == 0;
    u_view->controller("kill_reward").select(open ? 1 : 0);
    if (!open) return;
    const auto reward = rules::readGoodsList(model().kind().row["reward"_k]);
    auto list = get<eng::List>("list_reward");
    list->onRender([reward](int index, eng::Component& row) {
        createMaterial(reward[index], *row.get<eng::Component>("cell"), {.hideName = true, .scale = SCALE});
    });
    list->setCount(std::ssize(reward));
}

void View::explainState() const {
    constexpr int PROTECTED = 28, CONTESTED = 29;
    const int status = model().status();
    // Only these two states have an explanation; in any other a click on the icon does nothing.
    if (status != TEMPLE_STATUS::FIGHTING && status != TEMPLE_STATUS::PROTECT) return;
    const int row = status == TEMPLE_STATUS::FIGHTING ? CONTESTED : PROTECTED;
    commonDetailTips(
        *get<eng::Widget>("lbl_temple_countdown"),
        {.text = getTableConfig("notice")[row]["word"_k].text(), .popupDirection = eng::UiRoot::Side::Below});
}

// The time that the state lasts, or the state alone where it has no end.
void View::updateCountDown() {
    // Starts with the state alone, which stays if no counter is above 0. If both counters run, the
    // later protect_cd replaces the text of battle_cd. The counters are only read here: the shown
    // time moves when the record itself changes.
    std::string text = _(model().isProtected() ? "mine_temple_protected" : "mine_temple_contested");
    constexpr std::pair<const char*, const char*> COUNTERS[] = {
        {"battle_cd", "mine_temple_fighting_cd_tips"}, {"protect_cd", "mine_temple_protecting_cd_tips"}};
    for (const auto& [counter, words] : COUNTERS)
        if (const double left = model().temple().num(Key(counter)); left > 0 && !model().isOpenGate())
            text =
                _(words) + "\n" + time_util::convertSecondToString(left, time_util::DurationStyle::DaysClock);
    get<eng::Text>("lbl_temple_countdown")->setText(text);
}

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Rally, [this] {
            // Nothing is opened unless actsForAlliance returns true.
            if (!actsForAlliance(*this)) return;
            openFormation(*this, FormationParams(TEAM_EVENT::GA_TEMPLE_BOSS, TEAM_ACTION::GA_Create,
                                                 model().blockId()));
        });
        on(Msg::Support, [this] {
            openView(GARRISON,
                     Value::map({{"block", model().blockId()}, {"buildingData", model().temple()}}));
        });
        on(Msg::Watch, [this] {
            // Only the id of the rally is at hand, so it is fetched first and the battle opens
            // from the callback. Joining below works the same way.
            fetchRally(model(), model().temple()["ga_id"_k],
                       [this](const Rally& rally) { idol::watchRally(*this, rally); });
        });
        on(Msg::JoinRally, [this] {
            fetchRally(model(), model().temple()["ga_id"_k],
                       [this](const Rally& rally) { openView("idol.gather", rally.record); });
        });
        on(Msg::Scout, [this] {
            // The request is sent only once a scout has been chosen.
            chooseScout(*this, [this](const Value& scout) {
                model().sendToServer(
                    proto::wild_scout_world_map,
                    Value::map(
                        {{"sub_id", ""}, {"type", 1}, {"id", scout}, {"target_id", model().blockId()}}));
            });
        });
        on(Msg::Alliance, [this] { showHolder(*this, model().temple()["guild_id"_k]); });
        on("update"_k, [this](const Value& temple) {
            // The model comes first, because the view and side both read from it. The garrison
            // closes after the redraw if the new record names another holder.
            model().setTemple(temple);
            view().loadTempleData();
            if (model().side() != rules::Side::Owner) closeView(GARRISON);
        });
        on("Share"_k, [this] { sharePosition(*this, ""); });
    }
    void onEnter() override {
        view().loadTempleData();
        // Each second renews the countdown's text alone; buttons, tips and owner wait for the next
        // "update".
        setTimer(1, [this](double) { view().updateCountDown(); });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_mine_temple_detail_pop", .comesBack = false});
}

}  // namespace app::ui::mine::temple::pop
