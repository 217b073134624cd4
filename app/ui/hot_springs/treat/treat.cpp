// The treatment of a character. Page 0: how much of its vigour it shall recover, for goods and time or at
// once for crystal. Page 1: how far it is, and the ways to be done sooner.
#include <cmath>

#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/ui/cost_label.h"
#include "app/ui/cost_row.h"
#include "app/ui/countdowns.h"
#include "app/ui/game_tips.h"
#include "app/ui/guide_steps.h"
#include "app/ui/hot_springs/treat/model.h"
#include "app/ui/speedup/speed_up_target.h"
#include "app/ui/supplement.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/game_const.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/util.h"
#include "app/vo/missing_goods.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::hot_springs::treat {

namespace {

enum class Msg { AtOnce = 1, Treat, SpeedUp };

constexpr int MOST_STARS = 5;

// Shows what the model works out for the points on the slider. The slider and the input field
// steer each other: typed() moves the slider, and refresh() writes the slider's value into the
// field.
class View : public PopOf<Model> {
  public:
    std::int64_t points() const {
        // Who bathes already has nothing to choose, so all that is missing counts. The slider's
        // value is rounded up: 12.2 gives 13.
        return model().bathes() ? model().missing() : static_cast<std::int64_t>(std::ceil(m_slider->value()));
    }

    void refresh() {
        get<eng::Text>("lb_missing")
            ->setText(util::shortNumberCombat(std::floor(model().bather().missing())));
        updateCostPrefab(*get<eng::Component>("btn_now"), rules::crystal(model().priceAtOnce(points())));
        // The goods, the time and the slider belong to the choice before a bath, so a bather's
        // page ends here.
        if (model().bathes()) return showBath();
        showCostRows(*get<eng::List>("list_cost"), model().costs(points()));
        updateCostPrefab(*treatButton(),
                         {.num = time_util::calcLastHMS(static_cast<double>(model().seconds(points()))),
                          .icon = "ui://Common/common_sp_shalou"});
        m_slider->setTitle(util::shortNumberCombat(points()) + "/" +
                           util::shortNumberCombat(model().missing()));
        // While the player types, the field is left alone, or their digits would be replaced under
        // their hands.
        if (!m_input->focused()) m_input->setText(std::to_string(points()));
    }

    eng::Ref<eng::Component> treatButton() const { return get<eng::Component>("btn_treat"); }

  private:
    void onCreate() override {
        window(_("hotsp_liaoyu"));
        u_view->controller("c1").select(model().bathes() ? "bathes" : "choose");
        showCharacter();
        get<eng::Widget>("btn_now")->onClick([this] { postPoints(Msg::AtOnce); });
        // The button serves both pages, so the state is asked at the tap: a bath leads to the
        // speed-ups, otherwise the chosen points go to the treatment.
        treatButton()->onClick([this] { model().bathes() ? post(Msg::SpeedUp) : postPoints(Msg::Treat); });
        if (model().bathes()) {
            treatButton()->setTitle(_("hotsp_jiasu"));
            treatButton()->controller("cost").select("none");
        }

        m_slider = get<eng::Slider>("slider");
        // The slider starts at a full recovery. Its range and value are set before onChange is
        // connected, because refresh() uses m_input, which is filled further down.
        m_slider->setMax(static_cast<double>(model().missing()));
        m_slider->setValue(static_cast<double>(model().missing()));
        m_slider->onChange([this](double) { refresh(); });
        m_input = get<eng::TextInput>("input_value");
        m_input->onBegin([this] { m_input->setText(""); });
        m_input->onChange([this] { typed(); });
        // The field was emptied when typing began; this writes the slider's points back into it.
        m_input->onEnd([this] { refresh(); });
    }

    void showCharacter() {
        const Bather& bather = model().bather();
        get<eng::Text>("lb_name")->setText(bather.row()["name"_k].text());
        get<eng::Text>("lb_level")->setText("Lv." + bather.card().text("level"_k));
        get<eng::Picture>("figure")->setContent(bather.standing());
        auto stratum = get<eng::Text>("lb_stratum");
        // The tier picks a text and a colour of QUALITY_TABLE, so one outside the table is brought
        // to its nearest end: 0 becomes 1.
        const int tier = std::clamp(model().stratum(), 1, static_cast<int>(std::size(QUALITY_TABLE)));
        stratum->setText(_("hotsp_jingjie_" + std::to_string(tier)));
        stratum->setColor(qualityOf(tier)->onPaper);
        auto stars = get<eng::List>("list_stars");
        // `index` counts from 0: with three stars, 0 to 2 are lit, and 3 and 4 show the
        // background.
        stars->onRender([lit = bather.card().integer("star"_k)](int index, eng::Component& star) {
            star.setIcon(index < lit ? "ui://Common/common_card_star" : "ui://Common/common_card_star_bg");
        });
        stars->setCount(MOST_STARS);
    }

    void postPoints(Msg msg) const {
        // For 0 points nothing is posted, and the player gets a hint instead.
        if (points() <= 0) return addMoveTips(_("common_input_number"));
        post(msg, points());
    }

    void typed() {
        const auto number = eng::parseWhole(m_input->text());
        // Text that is no whole number changes nothing, and the slider keeps its last value.
        if (!number) return;
        const std::int64_t most = model().missing();
        // Too much is cut to what is missing, in the field as on the slider: with 50 missing, 80
        // becomes 50. The field must be set here, because refresh() doesn't write to it while it
        // has the focus.
        if (*number > most) m_input->setText(std::to_string(most));
        m_slider->setValue(static_cast<double>(std::min(*number, most)));
        refresh();
    }

    void showBath() {
        const Bather& bather = model().bather();
        auto time = get<eng::ProgressBar>("prog_time");
        time->setMax(static_cast<double>(bather.totaltime));
        // When it is over, the pool closes this window.
        m_countdowns.start(time, bather.ends, [this, time](std::int64_t left) {
            // The bar fills as the time runs out: of 600 seconds with 150 left it stands at 450.
            time->setValue(time->max() - static_cast<double>(left));
            time->setTitle(time_util::calcLastHMS(static_cast<double>(left)));
            // Asked for again with the countdown, so that time and vigour are drawn for the same
            // moment.
            showVigour();
        });
    }

    void showVigour() {
        const Bather& bather = model().bather();
        auto vigour = get<eng::ProgressBar>("prog_vigour");
        vigour->setMax(static_cast<double>(bather.fatigue_max));
        vigour->setValue(bather.vigour());
        vigour->setTitle(util::shortNumberCombat(std::floor(bather.vigour())));
        get<eng::Text>("lb_missing")->setText(util::shortNumberCombat(std::floor(bather.missing())));
    }

    eng::Ref<eng::Slider> m_slider;
    eng::Ref<eng::TextInput> m_input;
    Countdowns m_countdowns;
};

// Turns the window's messages into requests. News from outside is put into the model before the
// view is redrawn, and where the price may have moved the server is asked again.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::AtOnce, [this](const Value& points) { askAtOnce(points.integer()); });
        on(Msg::Treat, [this](const Value& points) { treat(points.integer()); });
        on(Msg::SpeedUp, &Control::speedUp);
        on(UI_EVENT::GOODS_CHANGED, [this] { view().refresh(); });  // what is there needn't be bought
        // Both messages carry a bather's record, so one handler serves them.
        for (Key shortened : {"fromSpeedup"_k, "bathes"_k}) on(shortened, &Control::follow);
        on(UI_EVENT::BUFF_LIST_CHANGED, &Control::reloadPrice);
    }

    void onEnter() override {
        view().refresh();
        after(0.2, [this] { execGuide(); });
    }

    // By items or by the alliance: what is left costs less, too.
    void follow(const Value& record) {
        // The record may be about another bather and must not overwrite this one.
        if (!eng::sameId(record["config_id"_k], model().bather().config_id)) return;
        // The record goes in first, because the question for the new price is built from what the
        // bather then lacks. The view is redrawn at once with the old price, and again when the
        // new one has come.
        model().take(record);
        view().refresh();
        reloadPrice();
    }

    void reloadPrice() {
        model().askPrice([this] { view().refresh(); });
    }

    void askAtOnce(std::int64_t points) {
        // Worked out once, then checked, shown and sent: should the price change while the
        // question is open, the request still carries the one that the player confirmed.
        const rules::Goods price = rules::crystal(model().priceAtOnce(points));
        if (!app::canPay({price})) return addMoveTips(_("common_currency_not_enough"));
        openGameTips({.content = richText("common_alert_cost2",
                                          {static_cast<double>(price.count), getItemCfg(price).name}),
                      .callback = life().bind([this, points, price](bool confirmed) {
                          if (confirmed) soak(points, price.count);
                      }),
                      .cost = price});
    }

    void treat(std::int64_t points) {
        // Goods that suffice start the bath with no price, so without crystal. Otherwise a window
        // opens for what is lacking and no bath begins; the player has to tap again afterwards.
        if (model().canPay(points)) return soak(points, {});
        openSupplement(uncoveredCosts(model().costs(points)));
    }

    void soak(std::int64_t points, std::optional<std::int64_t> price) {
        auto done = [this] {
            guide::moveTo(3907, 3907, 3908);
            updateMsg("reqIdx"_k, {}, "hot_springs");
            closeView();
        };
        // After a failure the window stays open, and the price is asked for again, as the shown
        // one may be out of date.
        model().soak(points, price, done, [this] { reloadPrice(); });
    }

    void speedUp() {
        const Bather& bather = model().bather();
        openView("hot_springs.speedup", SpeedUpTarget{.kind = SpeedUpTarget::Kind::HotSpring,
                                                      .id = bather.config_id,
                                                      .total_time = bather.totaltime,
                                                      .left_time = bather.left()}
                                            .params());
    }

    // Once for the bath itself, once for the ways to shorten it.
    void execGuide() {
        // The step is read once and copied into `tapped`, so a tap acts for the step that was
        // pointed at. 3907 starts the treatment with the points as they stand at the tap; 3909
        // opens the speed-ups and saves 3910, the step which that window handles. Both point at
        // the same button, because its role changes with the page.
        const int step = guide::present();
        auto tapped = [this, step] { step == 3907 ? treat(view().points()) : speedUp(); };
        if (step == 3907 || step == 3909)
            guide::pointAt(*this, {.step = step,
                                   .saves = step == 3907 ? step : 3910,
                                   .target = view().treatButton(),
                                   .tapped = tapped,
                                   .params = Value::map({{"guide_remain_arrow", true}})});
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Spring",
                                           .component = "pop_liaoyu",
                                           .transfer = true,
                                           .hud = {"rt"},
                                           .comesBack = false});  // it shows a bather of the one below
}

}  // namespace app::ui::hot_springs::treat
