// Members give for the next level of a technology; once they have given enough, an official has it
// researched.
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/alliance/science/donation.h"
#include "app/ui/cost_row.h"
#include "app/ui/game_tips.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science::donate {

namespace {

using namespace ui::science;

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    ScienceData science;

    int tech() const { return params().integer("guild_tech_id"_k); }
    // The form in which recommendations are kept: technology 1003 is "1003_1". It is compared with
    // `giving.recommend` and sent when this technology is recommended.
    std::string name() const { return std::to_string(tech()) + "_1"; }
    const ScienceData::Technology& state() const { return science.of(tech()); }
    // `end` is the moment the research is done and 0 when there is none. A moment already past
    // still counts as researched until the data is renewed.
    bool isResearched() const { return state().end > 0; }
    // Null at the highest level.
    const config::GuildTech* next() const { return technology::allianceLevel(tech(), state().level + 1); }
    // Needs a next level, since `next()` is dereferenced; callers check it for null first. Of the
    // goods on offer only the first is used, and an empty list gives empty goods, because
    // `front()` on it would be undefined.
    Donation donation() const {
        return {.points = state().donate_point,
                .target = next()->tech_number,
                .currency = rules::CULTIVATION,
                .goods = next()->donate_item.empty() ? rules::Goods() : next()->donate_item.front()};
    }

  private:
    void onCreate() override { getData("get_guild_techs"); }
    void onEnter() override { science.read(data()); }
};

class View : public PopOf<Model> {
  public:
    // Draws the whole window from the model and can be repeated after each answer. At the highest
    // level it changes nothing, as Control then moves on to another screen.
    void refresh() {
        const config::GuildTech* next = model().next();
        if (!next) return;
        const int level = model().state().level;
        // Null when the present level has no row; the next level's effects are then compared with
        // an empty value.
        const auto* now = technology::allianceLevel(model().tech(), level);
        showTechnology(*u_view,
                       {.name = next->name,
                        .icon = next->icon,
                        .story = next->story,
                        .level = level,
                        .highest = technology::highestAllianceLevel(model().tech()),
                        .effects = compareEffects(now ? now->effect : Value(), next->effect)},
                       [this] { post(MSG_CLOSE); });
        showRecommended(*u_view, model().science.giving.recommend == model().name());
        u_view->controller("c1").select(model().isResearched() ? PAGE::WORKING : PAGE::DONATION);
        get<eng::Widget>("btn_cancel")->setVisible(false);
        get<eng::Picture>("icon_working")->setUrl(res_utils::getIcon(next->icon));

        const Donation donation = model().donation();
        showDonation(*u_view, donation, model().science.giving);
        get<eng::Widget>("btn_donate_lvup")->setVisible(donation.isFull());
        // Has to come after showDonation, which sets this heading and this list to the reward for
        // giving. Once the points are full, say 500 of 500, both are overwritten with what the
        // research costs.
        if (donation.isFull()) {
            get<eng::Component>("heading_donate")->setTitle(_("alliance_science_lvup_needcost"));
            showGoodsRows(*get<eng::List>("list_reward"), next->need_item);
        }
        showTime();
    }

    // The part that changes with the clock alone. The timer calls it every second, so the lists
    // and pictures aren't built again each time.
    void showTime() {
        const config::GuildTech* next = model().next();
        if (!next) return;
        showChance(*u_view, model().donation(), model().science.giving);
        const std::int64_t left = leftUntil(model().state().end);
        if (model().isResearched())
            showWorking(*u_view, next->need_time, static_cast<double>(left), timeText(left));
    }

  private:
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_donate1", "donate1"_k);
        postOnClick("btn_donate2", "donate2"_k);
        auto upgrade = get<eng::Component>("btn_donate_lvup");
        upgrade->setTitle(_("build_btnpop_2"));
        postOnClick(upgrade, "lvup"_k);
        postOnClick("btn_sign", "recommend"_k);
        postOnClick("btn_info", "showinfo"_k);
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on("donate1"_k, [this] {
            // The crystal is checked before the question is asked, and the donation is sent only
            // from the callback of the answer. The number of chances left plays no part here.
            if (canGiveCrystal(model().science.giving))
                askForPrice("alliance_donate_tips", crystalPrice(model().science.giving), *this,
                            [this] { donate(true); });
        });
        on("donate2"_k, [this] {
            // When goods are missing, this redraw runs after the player returns from getting them.
            // It is bound to the screen's life because the window may be closed by then.
            if (canGiveGoods(model().donation(), model().science.giving,
                             life().bind([this] { view().refresh(); })))
                donate(false);
        });
        on("lvup"_k, &Control::askToResearch);
        on("recommend"_k, [this] {
            // The tree keeps a mark of its own, so the new one is stored here, drawn, and then
            // sent there too.
            recommend(model(), model().science.giving, model().name(), [this](const std::string& wanted) {
                model().science.giving.recommend = wanted;
                view().refresh();
                updateMsg("recommend"_k, wanted, TREE);
            });
        });
        on("outdated"_k, &Control::askAnew);
        on("showinfo"_k, [this] { openLevelTable(*this, model().tech()); });
        on(UI_EVENT::NEW_DAY, &Control::askAnew);
    }

    void onEnter() override {
        // Without a next level there is nothing to give for, so neither the window is drawn nor
        // the timer started.
        if (!model().next()) return showHighest();
        view().refresh();
        setTimer(1, [this](double) { tick(); });
    }

    // Another member has had the last level researched.
    void showHighest() {
        // The tree answers this by loading its data again, so it no longer shows the old level
        // when the player returns.
        updateMsg("reqIndex"_k, {}, TREE);
        replaceBy("alliance.science.most", model().params());
    }

    void tick() {
        view().showTime();
        // A finished research closes the window, and the tree fetches the new level. It returns
        // before the countdown below, so no second request starts from a closing screen.
        if (model().isResearched() && leftUntil(model().state().end) == 0) {
            updateMsg("finishLvup"_k, {}, TREE);
            return closeView();
        }
        Giving& giving = model().science.giving;
        // Zero means that no countdown runs. With 3 seconds left this returns; at 0 the field is
        // cleared before the request, so the next ticks stop here while the answer is still under
        // way.
        if (giving.fresh == 0 || leftUntil(giving.fresh) > 0) return;
        giving.fresh = 0;  // asked once
        askAnew();
    }

    void askAnew() {
        model().getNetData("get_guild_techs", {}, [this](const Value& answer) {
            model().science.read(answer);
            // The answer may show that the last level has been reached meanwhile. This must be
            // tested before any use of `donation()`, which needs a next level.
            if (!model().next()) return showHighest();
            view().refresh();
        });
    }

    // Names the row of the next level, not the technology, so it too needs `next()` to be there.
    Value args() const { return Value::map({{"tech_id", model().next()->id}}); }

    void donate(bool crystal) {
        Value gift = args();
        gift.set("is_crystal"_k, crystal ? 1 : 0);
        model().getNetData("donate_guild_tech", gift, [this](const Value& data) {
            addMoveTips(_("alliance_science_donate_success"));
            // The answer brings only this technology's points and the player's giving. Both have
            // to be stored before the redraw, which reads them from the model.
            model().science.setPoints(model().tech(), data.integer("donate_point"_k));
            model().science.giving.read(data);
            view().refresh();
            // The first chance that is missing comes back at a time that this answer doesn't tell.
            if (model().science.giving.fresh == 0) askAnew();
            updateMsg("today_donate"_k, data["today_donate"_k], TREE);
            // Full points change how the technology looks in the tree, so the tree loads its data
            // again. Short of that, today's sum sent above is enough for it.
            if (model().donation().isFull()) updateMsg("reqIndex"_k, {}, TREE);
        });
    }

    void askToResearch() {
        // Whoever is below an official is told so by the given text, and no question is asked.
        if (!reachesLevel(OFFICIAL, "alliance_science_lvup_only_officialer")) return;
        openGameTips({.content = richText("alliance_science_dev", {model().next()->name}),
                      .callback = life().bind([this](bool yes) {
                          if (yes) research();
                      })});
    }
    void research() {
        model().getNetData("upgrade_guild_tech", args(), [this](const Value& answer) {
            // The answer is taken into the data at hand before the redraw, so the window can turn
            // to the running research without a further request.
            model().science.take(answer);
            view().refresh();
            updateMsg("lv_up"_k, {}, TREE);
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Common", .component = "pop_common_lvup", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::alliance::science::donate
