// What stands in the middle of a block: monsters, free land, or the flag or fort of an alliance.
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/view_base.h"
#include "app/rules/duration.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/cost_label.h"
#include "app/ui/errands.h"
#include "app/ui/game_tips.h"
#include "app/ui/guild_flag.h"
#include "app/ui/idol/rally.h"
#include "app/ui/mine/detail/pop/model.h"
#include "app/ui/pay.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"

namespace app::ui::mine::detail::pop {

namespace {

using namespace ui_const;

// The same name opens, updates and closes the garrison's window, so the three must agree.
constexpr const char* GARRISON = "mine.detail.queue";

// What the view's buttons post and Control::onCreate binds to orders. Choose and Repair carry a
// value: the place in the menu from 1, and whether the alliance pays.
enum class Msg {
    Rally = 1,
    Build = 2,
    Support = 3,
    TearDown = 4,
    Repair = 5,
    Choose = 6,
    JoinRally = 7,
    Watch = 8,
    Scout = 9,
    Alliance = 10
};

// Draws the model and posts clicks, but changes nothing in the model itself. updateBuilding
// redraws for a new state, updateProgress only what moves each second, and refreshBuildingCost and
// chose serve free land.
class View : public PopOf<Model> {
  public:
    void updateBuilding();
    void refreshBuildingCost();
    void chose();
    void updateProgress();

  private:
    void onCreate() override;
    void showTitle();
    void showFlag(const std::string& code);
    void showRepairs();
    void showOwner();
    std::string durabilityText() const;

    // Found first thing in onCreate, since the drawing methods reach their texts and bars through
    // it.
    eng::Ref<eng::Component> m_info;
};

void View::onCreate() {
    m_info = get<eng::Component>("com_text_info");
    postOnClick("loader_bg", MSG_CLOSE);
    const std::pair<const char*, Msg> buttons[] = {{"btnGa", Msg::Rally},
                                                   {"btnBuild", Msg::Build},
                                                   {"btnSupport", Msg::Support},
                                                   {"btnDestroy", Msg::TearDown},
                                                   {"btnSupportGA", Msg::JoinRally},
                                                   {"btnWatchBattle", Msg::Watch},
                                                   {"btnDetect", Msg::Scout},
                                                   {"com_text_info/loader_more_info", Msg::Alliance}};
    // The message is copied into each handler, because the table of buttons is gone by the time of
    // a click.
    for (const auto& [button, msg] : buttons)
        get<eng::Widget>(button)->onClick([this, msg = msg] { post(msg); });
    // Both buttons send the same message; the value tells Control::repair who pays.
    postOnClick("btnFireFightingByGuildCoin", Msg::Repair, true);
    postOnClick("btnFireFighting", Msg::Repair, false);
    postOnClick("btnShare", "Share"_k);
    get<eng::List>("com_pop_menu")->onClickItem([this](int index, eng::Component&) {
        // The list counts from 0 and Choice from 1, so index 0 becomes 1, the flag.
        post(Msg::Choose, index + 1);
    });
    addRules(*u_view, model().notice());
}

// Redraws everything that depends on status and side. On free land refreshBuildingCost has to
// follow, because it decides anew about two widgets set here: the cost group and the label for
// tips.
void View::updateBuilding() {
    const Value& building = model().building();
    const int status = model().status();
    const rules::PlaceActions actions = rules::strongholdActions(model().state(), model().side());
    m_info->controller("status").select(actions.page);
    // These are the buttons that the rules decide about; btnDestroy is not among them and gets its
    // own condition below.
    showActions(*u_view,
                {"btnGa", "btnDetect", "btnSupport", "btnSupportGA", "btnBuild", "btnWatchBattle",
                 "btnFireFighting", "btnFireFightingByGuildCoin"},
                actions.buttons);

    // Free land has no owner's icon, so it shows role_guild_icon, the same field that chose uses.
    showFlag(building.text(status == BUILD_STATUS::None ? "role_guild_icon"_k : "guild_icon"_k));
    showTitle();
    showOwner();

    auto tips = get<eng::Text>("lbl_pve_tips");
    // On free land the same label carries the unmet condition, which refreshBuildingCost puts in.
    tips->setVisible(status == BUILD_STATUS::Monster);
    tips->setText(getTableConfig("temple_base")["801"]["tips"_k].text());
    get<eng::Widget>("group_build_progress")->setVisible(status == BUILD_STATUS::Building);
    get<eng::Widget>("group_build_cost")->setVisible(status == BUILD_STATUS::None);
    get<eng::Widget>("com_pop_menu")->setVisible(status == BUILD_STATUS::None);
    if (status == BUILD_STATUS::Burning || status == BUILD_STATUS::Repairing)
        m_info->get<eng::Component>("prog")->controller("c1").select(status == BUILD_STATUS::Burning ? 2 : 3);
    m_info->get<eng::Text>("lbl_prog_durability")->setText(durabilityText());
    showRepairs();

    // Only the leader of the owning alliance sees it. The last comparison relies on the numeric
    // order of BUILD_STATUS, as does the one in showTitle.
    get<eng::Widget>("btnDestroy")
        ->setVisible(model().side() == rules::Side::Owner &&
                     model().ownLevel() == rules::OFFICIAL_LEVEL::LEADER && status > BUILD_STATUS::None);
    updateProgress();
}

void View::showTitle() {
    const bool cutOff =
        model().building().integer("is_linked"_k) == 0 && model().status() > BUILD_STATUS::Building;
    get<eng::Text>("lbTitle")->setText(_(model().showsFort() ? "mine_type_fort" : "mine_type_flag") +
                                       (cutOff ? _("mine_type_disable") : ""));
}

// Monsters get their own flag whatever the code says. A fort hides the holder with the flag and
// shows sp_fort in its place, so a change of choice only needs another call.
void View::showFlag(const std::string& code) {
    auto head = get<eng::Picture>("sp_building_head_bg");
    const bool fort = model().showsFort();
    get<eng::Widget>("sp_fort")->setVisible(fort);
    auto holder = eng::make<eng::Node>();
    auto flag = getFlagNode(model().status() == BUILD_STATUS::Monster ? "monster" : code);
    flag->setScale(1.1f);
    flag->setPosition(0, 70);
    holder->add(flag);
    holder->setVisible(!fort);
    head->setContent(holder);
}

// With a name the text reads like "[ABC]Name". Without one the link to the alliance is hidden too,
// as there would be no holder to open.
void View::showOwner() {
    const Value& building = model().building();
    const std::string name = building.text("guild_name"_k);
    m_info->get<eng::Text>("lbBuildOwner")
        ->setText(name.empty() ? _("common_blank") : "[" + building.text("guild_short_name"_k) + "]" + name);
    m_info->get<eng::Widget>("loader_more_info")->setVisible(!name.empty());
}

std::string View::durabilityText() const {
    // The record's speed is per second, as Model::tick uses it; the text gives it per hour.
    const double speed = model().building().num("building_speed"_k) * rules::HOUR;
    switch (model().status()) {
        case BUILD_STATUS::Guild:
            return "100%";
        case BUILD_STATUS::Burning:
            // The speed is negative here. It is turned positive before it is formatted, and the
            // minus sign is written in front by hand.
            return "-" + util::shortNumber(-speed) + "/" + _("common_time_hour2");
        case BUILD_STATUS::Repairing:
            return "+" + util::shortNumber(speed) + "/" + _("common_time_hour2");
        default:
            return "";
    }
}

// Runs on every full redraw and, while the place burns or is repaired, each second through
// updateProgress, so that the buttons recover as soon as the cooldown is over.
void View::showRepairs() {
    const double cooldown = model().repairCooldown();
    for (const auto& [name, byAlliance] :
         {std::pair{"btnFireFighting", false}, std::pair{"btnFireFightingByGuildCoin", true}}) {
        auto button = get<eng::Component>(name);
        const rules::Goods cost = model().repairCost(byAlliance);
        button->get<eng::Picture>("loader_cost")->setUrl(res_utils::getIcon(getItemCfg(cost).icon));
        button->get<eng::Text>("lbl_cost")->setText(util::shortNumber(cost.count));
        // The cooldown greys both buttons; the one that the alliance pays for is also grey for
        // members below the official rank.
        button->setGrey(cooldown > 0 || (byAlliance && !model().isOfficial()));
    }
    auto countdown = get<eng::Text>("lbl_fire_fighting_countdown");
    // Others than the owner don't see the countdown, nor does the owner when nothing burns.
    countdown->setVisible(cooldown > 0 && model().side() == rules::Side::Owner &&
                          model().status() == BUILD_STATUS::Burning);
    countdown->setVar("countdown",
                      time_util::convertSecondToString(cooldown, time_util::DurationStyle::DaysClock));
}

// --- what it would cost

void View::refreshBuildingCost() {
    // Costs concern free land alone; Control calls this in any status, so the test stands here.
    if (model().status() != BUILD_STATUS::None) return;
    const std::string condition = model().unmetCondition();
    // Either the price or the condition is visible, never both. If goods are short, unmetCondition
    // is empty and the price appears with the missing goods in the colour for too dear.
    get<eng::Widget>("group_build_cost")->setVisible(condition.empty());
    get<eng::Widget>("lbl_pve_tips")->setVisible(!condition.empty());
    if (!condition.empty()) get<eng::Text>("lbl_pve_tips")->setText(condition);

    auto list = get<eng::List>("list_build_cost");
    // The rows keep the cost as it was at this call, so a new choice needs a new call to renew
    // them.
    list->onRender([cost = model().buildingCost()](int index, eng::Component& row) {
        constexpr std::int64_t WAN = 10000;
        const Value& goods = cost[index];
        const std::int64_t count = goods[2].integer();
        row.setIcon(res_utils::getIcon(getItemCfg(rules::Goods::read(goods)).icon));
        auto title = row.get<eng::Text>("title");
        // Whole multiples of ten thousand are shortened exactly: 50000 becomes "5" with the unit's
        // text. 12345 and 0 go through shortNumber.
        title->setText(count > 0 && count % WAN == 0 ? std::to_string(count / WAN) + _("m_wan")
                                                     : util::shortNumber(count));
        title->setColor(goods[3].integer() == 1 ? CostLabel::AFFORDABLE : CostLabel::TOO_DEAR);
    });
    list->setCount([this] { return std::ssize(model().buildingCost()); });
    const Value& building = model().building();
    m_info->get<eng::Text>("lbTips")
        ->setVar("cur_block", building.text("guild_blocks_num"_k))
        .setVar("max_block", building.text("guild_blocks_max_num"_k))
        .setVar("cur_fort", building.text("guild_forts_num"_k))
        .setVar("max_fort", building.text("guild_forts_max_num"_k));
}

void View::chose() {
    // The way back from Choice to the list's index: the fort, 2, is item 1.
    get<eng::List>("com_pop_menu")->select(static_cast<int>(model().choice()) - 1);
    // Control::onEnter comes through here in any status. Where something stands already, title and
    // flag follow the record and not the choice.
    if (model().status() != BUILD_STATUS::None) return;
    showTitle();
    showFlag(model().building().text("role_guild_icon"_k));
}

// The part that is cheap enough for each second. Construction has a bar of its own outside m_info;
// the other statuses share the bar "prog".
void View::updateProgress() {
    const Value& building = model().building();
    const int status = model().status();
    auto bar = status == BUILD_STATUS::Building ? get<eng::ProgressBar>("prog_build_progress")
                                                : m_info->get<eng::ProgressBar>("prog");
    const double durability = building.num("durability"_k), most = building.num("durability_max"_k);
    // The bar's maximum stays at 1 or more, even if the record has none yet.
    bar->setMax(std::max(1.0, most));
    bar->setValue(durability);
    // Construction shows the time left and is done here, as the numbers and repair buttons below
    // don't belong to it.
    if (status == BUILD_STATUS::Building)
        return m_info->get<eng::Text>("lbTime")->setText(
            time_util::convertSecondToString(building.num("building_left_time"_k)));
    const bool changes = status == BUILD_STATUS::Burning || status == BUILD_STATUS::Repairing;
    // Ticks leave fractions in the durability, so it is rounded down: 4998.6 is shown as 4998. A
    // place that is neither burning nor being repaired gets no numbers.
    bar->setTitle(
        changes ? util::shortNumberCombat(std::floor(durability)) + "/" + util::shortNumberCombat(most) : "");
    if (changes) showRepairs();
}

// Turns clicks into orders to the server and news into changes of the model, then has the view
// redraw. The server's pushes and the answer at the start of a new day both go through changed, so
// there is one place that decides whether the window stays open.
class Control : public ControlOf<Model, View> {
  public:
    Control() { m_takesPartInHud = false; }  // the block's own areas stay

  private:
    void onCreate() override {
        on(Msg::Rally, &Control::rally);
        on(Msg::Build, &Control::build);
        // The garrison's window gets the model's current record along with the block, and changed
        // keeps it informed later.
        on(Msg::Support, [this] {
            openView(GARRISON,
                     Value::map({{"block", model().blockId()}, {"buildingData", model().building()}}));
        });
        on(Msg::TearDown, &Control::tearDown);
        on(Msg::Repair, [this](const Value& byAlliance) { repair(byAlliance.boolean()); });
        on(Msg::Choose, [this](const Value& choice) { choose(static_cast<Choice>(choice.integer())); });
        // The record holds only the rally's id, so joining and watching both fetch the rally first
        // and open their window with the answer.
        on(Msg::JoinRally, [this] {
            fetchRally(model(), model().building()["ga_id"_k],
                       [this](const Rally& rally) { openView("idol.gather", rally.record); });
        });
        on(Msg::Watch, [this] {
            fetchRally(model(), model().building()["ga_id"_k],
                       [this](const Rally& rally) { idol::watchRally(*this, rally); });
        });
        on(Msg::Scout, &Control::scout);
        on(Msg::Alliance, [this] { showHolder(*this, model().building()["guild_id"_k]); });
        on("Share"_k, [this] { sharePosition(*this, model().targetName()); });
        on(MSG_TEAM::Team_Created, &Control::teamPicked);
        on(MSG_WILD::BUILDING,
           [this](const Value& message) { changed(message["wild_block_building_data"_k]); });
        // Ticks only add to the daily points, so the new day's count has to come from the server.
        on(UI_EVENT::NEW_DAY,
           [this] { model().askAnew([this](const Value& building) { changed(building); }); });
    }

    // The tick comes first because it fills in durability_max and the points that the view draws.
    // choose refreshes the cost already, but updateBuilding then sets the same widgets, hence the
    // second refresh at the end.
    void onEnter() override {
        model().tick();
        choose(model().choice());
        view().updateBuilding();
        view().refreshBuildingCost();
        setTimer(1, [this](double) { tick(); });
    }

    void tick() {
        // Read before the model's tick, which may count ga_complete down to 0. Such a change can
        // alter the buttons and needs the full redraw; otherwise moving the bar is enough.
        const bool gathered = model().state().battle();
        if (!model().tick()) return closeView();
        if (model().state().battle() != gathered) return view().updateBuilding();
        view().updateProgress();
    }

    // The model has to know the choice before the view is called, since both view methods read it
    // back from there.
    void choose(Choice choice) {
        model().choose(choice);
        view().chose();
        view().refreshBuildingCost();
    }

    void changed(const Value& building) {
        const std::string block = model().blockId().text();
        // News without a block_id counts as meant for this block, because the default is the
        // block's own id.
        if (building.text("block_id"_k, block) != block) return;  // of one that was open before
        // Compared before update, which would overwrite the old status. When a fire ends, in
        // whatever way, this window and the garrison's close together.
        const bool burnt = model().status() == BUILD_STATUS::Burning;
        if (burnt && building.integer("status"_k) != BUILD_STATUS::Burning) {
            closeView(GARRISON);
            return closeView();
        }
        model().update(building);
        if (!model().tick()) return closeView();  // counts what the news doesn't tell, such as points
        view().updateBuilding();
        view().refreshBuildingCost();
        // Only the owner's side keeps the garrison open; if the place has changed hands, that
        // window is closed instead of updated.
        if (model().side() != rules::Side::Owner) return closeView(GARRISON);
        updateMsg("update"_k, model().building(), GARRISON);
    }

    // --- orders

    void rally() {
        if (!actsForAlliance(*this)) return;
        // Monsters and an alliance's place are attacked with different kinds of teams, though the
        // action is the same.
        const bool monsters = model().status() == BUILD_STATUS::Monster;
        FormationParams params(monsters ? TEAM_EVENT::PVE_MINE : TEAM_EVENT::MINE_PVP, TEAM_ACTION::GA_Create,
                               model().blockId());
        params.setExtra(Value::map({{"block_id", model().blockId()}}));
        openFormation(*this, std::move(params));
    }

    void build() {
        if (!actsForAlliance(*this)) return;
        const Value check = Value::map({{"action", "block_building"},
                                        {"block_id", model().blockId()},
                                        {"is_fort", model().choice() == Choice::Fort ? 1 : 0}});
        // The server is asked before the player picks a team. The flag is set only with its
        // answer, so that teamPicked can tell a team for building from one for a rally.
        model().getNetData("wild_block_action_check", check, [this](const Value&) {
            m_builds = true;
            openFormation(*this, FormationParams(TEAM_EVENT::MINE_BUILD_FLAG));
        });
    }

    void teamPicked(const Value& team) {
        // Team_Created arrives for rallies from this window as well; without this test such a team
        // would be sent to build.
        if (!m_builds) return;
        model().sendToServer(proto::wild_block_building,
                             Value::map({{"block_id", model().blockId()},
                                         {"team_index", team},
                                         {"is_fort", model().choice() == Choice::Fort ? 1 : 0}}));
        closeView();
    }

    // Nothing is sent until the player has agreed; a no leaves the window as it is.
    void tearDown() {
        openGameTips({.content = _("mine_tear_down_flag_tips"), .callback = life().bind([this](bool yes) {
                          if (!yes) return;
                          model().sendToServer(proto::wild_tear_down_block_building,
                                               Value::map({{"block_id", model().blockId()}}));
                          closeView();
                      })});
    }

    void repair(bool byAlliance) {
        // Holds for both payers, and reads the cooldown at the moment of the click, not as last
        // drawn.
        if (model().repairCooldown() > 0) return;
        const auto repairs = [this, byAlliance] {
            model().sendToServer(proto::wild_start_repair_building,
                                 Value::map({{"block_id", model().blockId()}, {"is_officer", byAlliance}}));
        };
        // The alliance's repair is ordered at once. The player's own goes through pay, which
        // receives the order as its continuation along with the price.
        byAlliance ? repairs() : pay(*this, model().repairCost(false), repairs);
    }

    // The order is sent once a scout is chosen, and only then does the window close.
    void scout() {
        chooseScout(*this, [this](const Value& scout) {
            model().sendToServer(
                proto::wild_scout_world_map,
                Value::map({{"sub_id", ""}, {"type", 1}, {"id", scout}, {"target_id", model().blockId()}}));
            closeView();
        });
    }

    bool m_builds = false;  // the team that the player picks is to build
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Mine", .component = "com_mine_map_detail_pop", .comesBack = false});
}

}  // namespace app::ui::mine::detail::pop
