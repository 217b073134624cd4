// A technology and its next level: what it costs, what it lacks, or how far it is.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/rules/deeds.h"
#include "app/services/data_base.h"
#include "app/services/upgrade_mng.h"
#include "app/ui/build_info/build_lvs/level_table.h"
#include "app/ui/cost_label.h"
#include "app/ui/cost_row.h"
#include "app/ui/game_skip_mng.h"
#include "app/ui/pay.h"
#include "app/ui/science/research.h"
#include "app/ui/science/tech_window.h"
#include "app/ui/supplement_tips/supplement_tips.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"
#include "engine/base/errors.h"
#include "engine/ui/ui.h"

namespace app::ui::science::upgrade {

namespace {

enum class Msg { AtOnce = 1, Research };

std::string durationText(std::int64_t seconds) {
    return time_util::convertSecondToString(static_cast<double>(seconds));
}

// Level, next row and research state are looked up anew at each call, so they follow the player's
// data while the window is open. Only the prices are a stored answer and have to be fetched again
// when something changes them.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    int tech() const { return params().integer("tech"_k); }
    int level() const { return m_technologies->level(tech()); }
    int highest() const { return technology::highestLevel(tech()); }
    // At level 0 this is the key of level 1. At the highest level it names a level without a row,
    // so the price requests check next() first.
    std::string nextKey() const { return technology::keyOf(tech(), level() + 1); }

    // Before the first level its own row tells what it will be.
    const config::PersonalTech& now() const { return *technology::level(tech(), std::max(1, level())); }
    // Null when the table has no further level; the window takes that as the highest level
    // reached.
    const config::PersonalTech* next() const { return technology::level(tech(), level() + 1); }

    bool isRunning() const { return stateOfThis() == Research::RUNNING; }
    bool isOver() const { return stateOfThis() == Research::OVER; }
    bool buildingTooLow() const {
        // Without a next level there is nothing the building could be too low for.
        return next() && buildings::playerLevel(buildings::KIND_SCIENCE) < next()->need_build_level;
    }
    // Dereferences next(), so callers must have ruled out the highest level before.
    std::vector<technology::Gate> unmet() const { return m_technologies->unmet(*next()); }

    void readPrices(const Value& answer) { m_prices = answer; }
    std::int64_t crystal() const { return m_prices.integer("crystal"_k); }
    std::int64_t researchTime() const { return m_prices.integer("research_time"_k); }

  private:
    // Prices belong to a next level; at the highest one no price request is named.
    void onCreate() override {
        m_technologies = Technologies::of(params());
        if (next())
            getData("get_research_data", Value::map({{"tech_id", nextKey()}}));
        else
            getData();
    }
    void onEnter() override { readPrices(data()); }
    // The player's record holds one research. If it belongs to another technology, this one counts
    // as IDLE, so isRunning() and isOver() speak only of the technology shown.
    int stateOfThis() const {
        const Research& research = game_data->player->techData->getUpgradingTechInfo();
        return technology::idOf(research.id) == tech() ? research.is_upgrading : Research::IDLE;
    }

    std::shared_ptr<Technologies> m_technologies;
    Value m_prices;
};

// Draws from the model alone and turns taps into messages for the Control. refresh() redraws the
// whole window, showProgress() just the part that changes with time.
class View : public PopOf<Model> {
  public:
    void refresh() {
        showHead();
        u_view->controller("c1").select(page());
        // Everything below reads next(), so the highest level has to leave here, after its head
        // and page are set.
        if (!model().next()) return get<eng::Text>("lb_tip")->setText(_("science_upgrade_max"));
        showCostRows(*get<eng::List>("list_cost"), model().next()->need_item);
        // The pages for costs and for conditions have a cost list each; both are filled, whichever
        // page is selected.
        showCostRows(*get<eng::List>("list_condition_cost"), model().next()->need_item);
        showMissing();
        updateCostPrefab(*get<eng::Component>("btn_now"), rules::crystal(model().crystal()));
        updateCostPrefab(*get<eng::Component>("btn_lvup"), {.num = durationText(model().researchTime()),
                                                            .icon = "ui://Common/common_sp_shalou"});
        showProgress();
    }

    // Runs in refresh() and once a second from the Control's timer. It does nothing while this
    // technology isn't being researched, so the timer needn't be stopped.
    void showProgress() {
        if (!model().isRunning()) return;
        const Research& research = game_data->player->techData->getUpgradingTechInfo();
        // Held at zero when the end has passed: an endtime of 1000 at server time 1003 leaves 0
        // seconds and a full bar, not a negative time.
        const std::int64_t left = std::max<std::int64_t>(0, research.endtime - game_data->getServerTime());
        showWorking(*u_view, static_cast<double>(research.totaltime), static_cast<double>(left),
                    _("science_doing") + ": " + durationText(left));
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_info", "level_tip"_k);
        postOnClick("btn_now", Msg::AtOnce);
        postOnClick("btn_lvup", Msg::Research);
        postOnClick("btn_cancel", "cancel"_k);
    }

    // The order of the checks matters. HIGHEST comes first because unmet() needs a next level.
    // WORKING comes before the conditions, so a research under way is shown even if a condition is
    // unmet.
    int page() const {
        if (!model().next()) return PAGE::HIGHEST;
        if (model().isRunning()) return PAGE::WORKING;
        return model().buildingTooLow() || !model().unmet().empty() ? PAGE::CONDITIONS : PAGE::COSTS;
    }

    void showHead() {
        const config::PersonalTech& now = model().now();
        std::vector<EffectValue> effects;
        for (const Value& entry : now.effect.items()) {
            const auto effect = rules::Effect::read(entry);
            const Row config = getTableConfig("effect")[effect.id];
            // Only increases are shown: a value that goes from 5 to 3 has a gain of -2, which
            // becomes 0 and leaves a plain "5". From 3 to 4 the text is 3 with +1 behind it, each
            // with its unit.
            const double gain = std::max(0.0, gainOf(effect));
            const bool unlocks = effect.value == 0 && gain == 0;  // there is nothing to count
            effects.push_back({effectName(effect, config),
                               unlocks ? eng::Markup() : gainText(effect.value, gain, effectUnit(config))});
        }
        showTechnology(*u_view,
                       {.name = now.name,
                        .icon = now.icon,
                        .story = now.story,
                        .level = model().level(),
                        .highest = model().highest(),
                        .effects = effects},
                       [this] { post(MSG_CLOSE); });
    }

    // The difference between the next level's value and the present one. At level 0, now() is
    // already the row of level 1, so there is nothing to add to it. An effect that the next level
    // doesn't list gives 0.
    double gainOf(const rules::Effect& effect) const {
        if (!model().next() || model().level() == 0) return 0;
        for (const Value& entry : model().next()->effect.items()) {
            const auto coming = rules::Effect::read(entry);
            // Both id and race must match, since a level may list one effect id for several races.
            if (coming.id == effect.id && coming.race == effect.race) return coming.value - effect.value;
        }
        return 0;
    }

    // Collects the building first, then the technologies. The goal tells goTo() where to lead: a
    // technology's id, or an empty value for the building.
    void showMissing() {
        std::vector<Condition> conditions;
        auto add = [&](const std::string& icon, const std::string& name, int level, const Value& goal) {
            conditions.push_back({icon, name + _("alliance_science_lv") + std::to_string(level), goal});
        };
        if (model().buildingTooLow()) {
            // Row 1 serves only for the building's name; the level shown is the one that the next
            // level requires.
            const config::BuildLv* building = buildings::level(buildings::KIND_SCIENCE, 1);
            add(buildings::thumbnail(buildings::KIND_SCIENCE), building ? building->name : "",
                model().next()->need_build_level, {});
        }
        for (const technology::Gate& gate : model().unmet())
            if (const auto* row = technology::level(gate.tech, gate.level))
                add(res_utils::getIcon(row->icon), row->name, gate.level, gate.tech);
        showConditions(*u_view, conditions, [this](const Value& goal) { post("goto"_k, goal); });
    }
};

// Turns the View's messages into requests and the game's events into redraws. A successful upgrade
// request closes the window; a failed one keeps it open and loads the prices again.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::AtOnce, [this] {
            // The price is fixed at the tap. The same number is asked about and sent, even if
            // reloadPrices() changes the model while the question is open.
            const std::int64_t price = model().crystal();
            askAtOnce(*this, price, [this, price] { research(price); });
        });
        on(Msg::Research, [this] {
            const auto& costs = model().next()->need_item;
            // The empty price marks the ordinary research. If the goods don't suffice, no request
            // is sent and the window for missing goods opens instead.
            if (canPay(costs)) return research({});
            openSupplementTips(costs);
        });
        on("cancel"_k, [this] {
            constexpr int askToCancel = 2;
            // This window sends no cancel request itself; it hands the wish to the "science"
            // screen.
            updateMsg(Key(askToCancel), {}, "science");
        });
        on("UpdatePersonalTech"_k, [this] {
            if (model().isOver()) return closeView();  // the entry takes it in
            view().refresh();
        });
        on("end_tick"_k, [this] { view().refresh(); });  // a condition may be met
        // The prices come from the server, so they are asked for again; the redraw follows with
        // the answer.
        on(UI_EVENT::GOODS_CHANGED, &Control::reloadPrices);
        on(UI_EVENT::BUFF_LIST_CHANGED, &Control::reloadPrices);
        on("level_tip"_k, [this] {
            openView("build_info.build_lvs", LevelTable{.of = LevelTable::Of::PersonalTech,
                                                        .config_id = model().tech(),
                                                        .name = model().now().name,
                                                        .level = model().level()}
                                                 .params());
        });
        on("goto"_k, &Control::goTo);
    }

    void onEnter() override {
        // Must come before refresh(): now() dereferences a row, and without level 1 there is none
        // to show.
        if (!technology::level(model().tech(), 1)) {
            eng::warnOnce("science.upgrade: no technology " + std::to_string(model().tech()));
            return closeView();
        }
        view().refresh();
        setTimer(1, [this](double) { view().showProgress(); });
    }

    // Sends the key of the level that is next at this moment and redraws when the answer is in the
    // model. At the highest level there is nothing to ask.
    void reloadPrices() {
        if (!model().next()) return;
        auto request = std::make_shared<NetParams>(
            "get_research_data", Value::map({{"tech_id", model().nextKey()}}), [this](const Value& answer) {
                model().readPrices(answer);
                view().refresh();
            });
        request->setNoLoading();
        model().getNetData(request);
    }

    // At once for a price, or the long way. It may have risen meanwhile: then the new one shows.
    void research(std::optional<std::int64_t> price) {
        // The two ways differ in is_calc and price: research(50) sends true and 50, research({})
        // sends false and no price at all.
        Value params = Value::map({{"tech_id", model().nextKey()}, {"is_calc", price.has_value()}});
        if (price) params.set("price"_k, *price);
        auto request = std::make_shared<NetParams>("upgrade_personal_tech", params,
                                                   [this](const Value&) { closeView(); });
        // Set before the request goes out, so that a refusal finds it.
        request->failed = [this] { reloadPrices(); };
        model().getNetData(request);
    }

    // A technology stands in the tree below, the building in the home.
    void goTo(const Value& tech) {
        // This window goes first in both cases. For a technology the tree below stays open and
        // moves to it; for the building the tree and its entry close as well, before the skip
        // leads to the home.
        closeView();
        if (!tech.isNone()) return updateMsg("moveToRecommend"_k, tech, "science");
        closeView("science");
        closeView("science.enter");
        game_skip_mng::skipTo(Value::list({rules::Deed::RaiseBuilding, buildings::KIND_SCIENCE}));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_common_lvup", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::science::upgrade
