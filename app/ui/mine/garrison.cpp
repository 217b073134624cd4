/*
 * Shows who garrisons a flag, fort or temple and sends the player's joins, leaves and wishes for
 * races. The building record comes in with the window's parameters and is replaced whole by each
 * "update", after which updateBuilding redraws the window from the model. Between updates a timer
 * calls tick every second, which rewrites only the texts for strength, state, time and score. The
 * view changes nothing itself: it posts orders, and the control chooses the temple or the building
 * form of each request.
 */
#include "app/ui/mine/garrison.h"

#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/rules/alliance.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/errands.h"
#include "app/ui/idol/rally.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"

namespace app::ui::mine {

using namespace ui_const;

namespace {

const char* const COIN = "res/icon/icon_currency_0008.png";

bool isPlayers(const Value& member) { return isMe(member["role_id"_k]); }

std::string clock(double seconds) {
    return time_util::convertSecondToString(seconds, time_util::DurationStyle::DaysClock);
}

// The cast cuts the fraction off instead of rounding: 0.756 gives "75", and 0.999 still gives
// "99".
std::string percent(const Value& part) { return std::to_string(static_cast<int>(part.num() * 100)); }

}  // namespace

// --- the garrison

bool GarrisonModel::isTemple() const { return static_cast<bool>(getTableConfig("temple")[block().text()]); }
// The temple test comes first, so a temple never counts as rising, whatever its status says.
bool GarrisonModel::rises() const { return !isTemple() && status() == BUILD_STATUS::Building; }
int GarrisonModel::cardsIn() const { return idol::cardsIn(m_building["member_data"_k], "queue"_k); }

int GarrisonModel::limit() const {
    // Forts alone use row 901; flags and temples both fall to row 801.
    const char* kind = m_building.integer("is_fort"_k) == 1 ? "901" : "801";
    return getTableConfig("temple_base")[kind]["battle_num"_k].integer();
}

// While a building rises, each helps with one team.
bool GarrisonModel::mayJoin() const {
    // A full garrison refuses everyone, rising or not. With room left, a finished place takes
    // further teams of a player who is already in it, while a rising one refuses as soon as one
    // member is the player.
    if (cardsIn() >= limit()) return false;
    return !rises() || std::ranges::none_of(m_building["member_data"_k].items(), isPlayers);
}

bool GarrisonModel::mayWish() const {
    const Value& members = m_building["member_data"_k];
    // The first member heads the garrison, and the list must be known to hold one before it is
    // indexed. A record without a guild level counts as level 1.
    return (!members.empty() && isPlayers(members[0])) ||
           m_building.integer("role_guild_level"_k, 1) >= rules::OFFICIAL_LEVEL::OFFICIAL;
}

// --- the window

void GarrisonView::onCreate() {
    GaAndSupportParentView::onCreate();
    get<eng::Text>("n0/lb_title")->setText(_("idol_support"));
    get<eng::Picture>("comTip/loader_score_icon")->setUrl(COIN);
    // Kept because showPlace and tick write into it on every refresh, so neither may run before
    // onCreate.
    m_title = ga_info_item->get<eng::Component>("support_title");
}

void GarrisonView::updateBuilding() {
    const bool rises = model().rises();
    // Both controllers named "c2" need pages with these two names, since one choice drives the
    // item and the tip alike.
    const char* const page = rises ? "building" : "guard";
    ga_info_item->controller("c2").select(page);
    get<eng::Component>("comTip")->controller("c2").select(page);
    setTip(rises);
    setGroupSuggest(!rises && model().mayWish(), model().building().text("suggest_cnt"_k));
    showPlace();
    setMembers(static_cast<int>(model().building()["member_data"_k].size()), model().mayJoin());
    // Has to follow showPlace, which blanks the state text unless the guild holds the place; tick
    // then fills in the repair share or the time left at once, not a second later.
    tick();
}

void GarrisonView::showPlace() {
    GaData::AimShowInfo place;
    game_data->gaData->updateSlotNameAndIcon(place, model().block());
    m_title->get<eng::Text>("lbTitle1")->setText(place.name);
    idol::showAim(*m_title->get<eng::Component>("comAim"), place);

    const int status = model().status();
    const bool held = !model().isTemple() && status == BUILD_STATUS::Guild;
    m_title->get<eng::Text>("lbCurStatus")->setText(held ? _("mine_state_whole") : "");
    auto bar = m_title->get<eng::ProgressBar>("prog");
    bar->setMax(model().limit());
    bar->setValue(model().cardsIn());
    bar->get<eng::Text>("lb_cd")->setText(_("idol_soldier_num", {model().cardsIn(), model().limit()}));
    // Temples hide this text, so whatever tick writes into it stays unseen there.
    m_title->get<eng::Widget>("lbTitle2")->setVisible(!model().isTemple());
}

void GarrisonView::tick() {
    const Value& building = model().building();
    auto strength = m_title->get<eng::Text>("lbTitle2");
    auto state = m_title->get<eng::Text>("lbCurStatus");
    // Durability is written first for every place; further down a rising one overwrites it with
    // its building progress, so the two steps can't be swapped.
    strength->setText(
        _("idol_prog_naijiu", {util::shortNumberCombat(std::floor(building.num("durability"_k))),
                               util::shortNumberCombat(building["durability_max"_k])}));
    if (!model().isTemple() && model().status() == BUILD_STATUS::Repairing)
        state->setText(_("mine_state_repair", {percent(building["building_process"_k])}));
    // From here on the texts belong to the "building" page, which updateBuilding selects under the
    // same condition.
    if (!model().rises()) return;

    state->setText(_("science_lefttime2") + clock(building.num("building_left_time"_k)));
    strength->setText(_("idol_prog_build2", {percent(building["building_process"_k])}));
    get<eng::Text>("comTip/lbl_score_current")
        ->setVar("cur", building.text("daily_score"_k))
        .setVar("max", building.text("daily_score_max"_k));
    get<eng::Text>("comTip/lbl_score_refresh_time")->setVar("time", time_util::getTodayLeftStr());
    list->eachRow([&](int index, eng::Component& row) {
        // The first extraJoinNum rows stand for no member and are skipped. With one such row, row
        // 3 shows member 2.
        if (index >= extraJoinNum) showScore(building["member_data"_k][index - extraJoinNum], row);
    });
}

void GarrisonView::showScore(const Value& member, eng::Component& row) const {
    row.get<eng::Text>("lbTime")->setVar("time", clock(member.num("join_time"_k)));
    row.get<eng::Text>("lbScore")->setText(util::shortNumberCombat(member["score"_k]));
}

void GarrisonView::renderMember(int index, eng::Component& row) {
    // The index already counts members here, so unlike in tick nothing is subtracted from it.
    const Value& member = model().building()["member_data"_k][index];
    row.controller("c1").select(model().rises() ? "building" : "plain");
    row.get<eng::Text>("name")->setText(member.text("role_name"_k));
    row.get<eng::Text>("lbCombat")->setVar("combat", util::shortNumberCombat(member["team_fight"_k]));
    row.get<eng::Widget>("labLeader")->setVisible(index == 0);
    row.get<eng::Picture>("loader_score_icon")->setUrl(COIN);
    if (model().rises()) showScore(member, row);
    const int status = model().status();
    idol::showTeam(row, member["queue"_k],
                   status != BUILD_STATUS::Guild && status != BUILD_STATUS::Repairing);
    auto revert = row.get<eng::Widget>("btnRevert");
    revert->setVisible(isPlayers(member));
    // The handler carries the team's own index, not the row's, so the order doesn't depend on
    // where the member stands in the list.
    revert->onClick([this, team = member["index"_k]] { post("Leave"_k, team); });
}

// --- its orders

namespace {

class Control : public ControlOf<GarrisonModel, GarrisonView> {
    void onCreate() override {
        on("Join"_k, &Control::join);
        on("Leave"_k,
           [this](const Value& team) { send(proto::wild_leave_temple, proto::wild_leave_building, team); });
        // The join itself goes out here, once a team exists; join() only asks for permission and
        // opens the formation.
        on(MSG_TEAM::Team_Created,
           [this](const Value& team) { send(proto::wild_join_temple, proto::wild_join_building, team); });
        on("update"_k, [this](const Value& building) {
            // The model must take the record first, as updateBuilding reads everything from it.
            model().setBuilding(building);
            view().updateBuilding();
        });
        on("SuggestCountryChanged"_k, [this](const Value& flags) {
            // The local record takes the flags at once, without waiting for the server to answer.
            model().wish(flags);
            model().sendToServer(proto::wild_suggest_country,
                                 Value::map({{"block_id", model().block()}, {"suggest_cnt", flags}}));
        });
    }

    void onEnter() override {
        view().updateBuilding();
        setTimer(1, [this](double) { view().tick(); });
    }

    void join() {
        const char* const action = model().isTemple() ? "join_temple" : "join_building";
        // The server checks the action before the formation opens, so the player doesn't put a
        // team together for a place that turns it down.
        model().getNetData(
            "wild_block_action_check", Value::map({{"block_id", model().block()}, {"action", action}}),
            [this](const Value&) { openFormation(*this, FormationParams(TEAM_EVENT::MINE_BUILD_FLAG)); });
    }

    void send(int ofTemple, int ofBuilding, const Value& team) {
        const bool temple = model().isTemple();
        // Temples and buildings differ in the message and also in the key that names the place,
        // "temple_id" or "block_id"; the value is the same block in both cases.
        model().sendToServer(
            temple ? ofTemple : ofBuilding,
            Value::map({{temple ? "temple_id"_k : "block_id"_k, model().block()}, {"team_index", team}}));
    }
};

}  // namespace

Screen garrisonScreen() {
    return screenOf<GarrisonModel, Control, GarrisonView>({.package = "Idol",
                                                           .component = "com_idol_ga_pop",
                                                           .alsoUses = {"TeamList"},
                                                           .transfer = true,
                                                           .comesBack = false});
}

}  // namespace app::ui::mine
