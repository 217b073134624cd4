// The lucky wheel: draws for crystal, and the draw points open boxes.
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/activities/lucky_roll/disc.h"
#include "app/ui/activities/lucky_roll/wheel.h"
#include "app/ui/cost_label.h"
#include "app/ui/goods_cell.h"
#include "app/ui/pay.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/buildings.h"
#include "engine/ui/ui.h"

namespace app::ui::activities::lucky_roll {

namespace {

// Holds the wheel as the server last told it. read() replaces it whole, so don't keep references
// into its slots or boxes across a call.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const Wheel& wheel() const { return m_wheel; }
    void read(const Value& state) { m_wheel = Wheel::read(state); }

  private:
    void onCreate() override { getData("lucky_gacha_get_info"); }
    void onEnter() override { read(data()); }

    Wheel m_wheel;
};

std::string iconOf(const rules::Goods& goods) {
    // Empty goods are tested first, as there is no item to look up for them.
    return goods ? res_utils::getIcon(getItemCfg(goods).icon) : "";
}

// Draws what the model holds and runs the disc. It sends no requests itself: buttons post messages
// to the control, except for the skip button, which ends the turn right here.
class View : public PopOf<Model> {
  public:
    void refresh() {
        const Wheel& wheel = model().wheel();
        // Goes over the slots of the disc, not over the goods of the pool, so that old pictures
        // are cleared: with 10 goods, slots 11 and 12 become blank.
        for (std::size_t i = 0; i < SLOTS; ++i) {
            auto slot = get<eng::Component>("disc/slot_" + std::to_string(i + 1));
            const rules::Goods goods = i < wheel.slots.size() ? wheel.slots[i] : rules::Goods{};
            slot->get<eng::Picture>("reward")->setUrl(iconOf(goods));
            slot->setTitle(goods ? std::to_string(goods.count) : "");
        }
        get<eng::Text>("lb_times")->setText(_("activities_roll_times") + std::to_string(wheel.drawsLeft));
        showDraw("btn_l", wheel.one, wheel.free);
        showDraw("btn_r", wheel.many, false);
        get<eng::Component>("btn_more")
            ->setTitle(std::to_string(wheel.claimedBoxes()) + "/" + std::to_string(wheel.boxes.size()));
        // The box window is made when first opened; until then there are no buttons to update.
        if (m_boxes) showBoxes();
    }

    // `done` is called when the wheel stands still, or when the player or the screen's end cuts it short.
    void turn(std::vector<int> slots, std::function<void()> done) {
        // Set before the disc starts, because with no slots to show turnTo calls back before it
        // returns. The other way round, the screen would stay in its turning state.
        u_view->controller("turning").select("yes");
        m_disc->turnTo(std::move(slots), [this, done = std::move(done)] {
            u_view->controller("turning").select("no");
            done();
        });
    }
    void finishTurn() { m_disc->finish(); }
    bool turning() const { return m_disc->turning(); }

    void showTimeLeft(std::int64_t seconds) {
        get<eng::Text>("lb_time")->setText(time_util::calcLastHMS(static_cast<double>(seconds)));
    }

    void showPop() {
        // Made once and then only hidden, so its buttons and their handlers are kept for the next
        // opening.
        if (!m_boxes) makePop();
        m_boxes->center();
        m_boxes->setVisible(true);
        auto score = m_boxes->get<eng::ProgressBar>("pgb_score");
        const Wheel& wheel = model().wheel();
        // The boxes are sorted by points, so the last one gives the full length. Without boxes
        // there is no last one, and 1 stands in.
        score->setMax(wheel.boxes.empty() ? 1 : static_cast<double>(wheel.boxes.back().num));
        score->setValue(static_cast<double>(wheel.points));
    }
    void hidePop() {
        if (m_boxes) m_boxes->setVisible(false);
    }

  private:
    void onCreate() override {
        consumeTouch(false);  // the tabs and the way back belong to the screen below
        m_disc = std::make_unique<Disc>(get<eng::Component>("disc"), get<eng::Widget>("needle"));
        postOnClick("btn_l", "draw_once"_k);
        postOnClick("btn_r", "draw_mul"_k);
        postOnClick("btn_more", "showpop"_k);
        get<eng::Widget>("skip")->onClick([this] { finishTurn(); });
    }

    void showDraw(const char* name, const Price& price, bool free) {
        auto button = get<eng::Component>(name);
        // The button needs enough draws left for the whole order: with 9 left, an order of 10 is
        // disabled.
        button->setEnabled(model().wheel().allows(price));
        free || !price.cost ? hideCostPrefab(*button) : updateCostPrefab(*button, price.cost);
        // A free draw shows no discount, even when the price behind it has one.
        button->controller("off").select(free || price.off.empty() ? "no" : "yes");
        button->get<eng::Text>("lb_zhekou")->setText(price.off);
    }

    void makePop() {
        m_boxes = createObject("Activities", "acti_wheel_pop");
        m_boxes->setName("acti_wheel_pop");
        u_view->add(m_boxes);
        postOnClick(m_boxes->get<eng::Widget>("btn_back"), "hidepop"_k);
        m_boxes->get<eng::Widget>("btn_back")->setCommand(eng::Command::Leave);
        m_boxes->get<eng::Text>("lb_title")->setText(_("activities_roll_extra"));
        showBoxes();
    }

    // Each stands at its share of the bar.
    void showBoxes() {
        constexpr float BAR_BEGINS = 300, BAR = 744, FULL = 100, Y = 390;
        int number = 0;
        for (const PointBox& box : model().wheel().boxes) {
            auto button = m_boxes->get<eng::Component>("btn_" + std::to_string(++number));
            // A box for 50 points stands at 300 + 744 * 50 / 100 = 672.
            button->setXY(BAR_BEGINS + BAR * static_cast<float>(box.num) / FULL, Y);
            button->setTitle(std::to_string(box.num));
            // The number of the state picks the controller's page, so the pages must keep the
            // order of the enum: Far 0, Ready 1, Claimed 2.
            button->controller("state").select(static_cast<int>(box.state));
            // The number is captured by value, as the loop goes on counting; the second button
            // posts 2.
            button->onClick([this, number] { post("open_ext"_k, number); });
        }
    }

    std::unique_ptr<Disc> m_disc;
    eng::Ref<eng::Component> m_boxes;
};

// Takes a draw from the click to the reward: draw() checks it and has it paid, request() asks the
// server, the view turns the disc, and only then are the new state and the reward shown. Until
// that moment the model keeps the state from before the draw.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // Comes from the activities screen, which sends the seconds left to the page's screen
        // name.
        on("tick"_k, [this](const Value& seconds) { view().showTimeLeft(seconds.integer()); });
        on("draw_once"_k, [this] { draw(model().wheel().one, model().wheel().free); });
        on("draw_mul"_k, [this] { draw(model().wheel().many, false); });
        on("showpop"_k, [this] { view().showPop(); });
        on("hidepop"_k, [this] { view().hidePop(); });
        on("open_ext"_k, [this](const Value& number) { openBox(number.integer()); });
        on(UI_EVENT::NEW_DAY, [this] {
            model().getNetData("lucky_gacha_get_info", {}, [this](const Value& answer) {
                // Ending the turn presents its reward and with it the state from that draw's
                // answer. The new day's state must be shown after that, or the older one would
                // replace it.
                view().finishTurn();
                show(answer);
            });
        });
        // What was won is still presented when the page goes while the wheel turns.
        on(MSG_CLOSE, [this] {
            // Must come before closeView: presenting the reward still refreshes the view.
            view().finishTurn();
            closeView();
        });
    }

    void onEnter() override { view().refresh(); }

    void draw(const Price& price, bool free) {
        const Wheel& wheel = model().wheel();
        // Checked again here besides the disabled buttons, and a second order is refused while the
        // disc turns.
        if (!wheel.allows(price) || view().turning()) return;
        if (buildings::playerLevel(wheel.gate.kind) < wheel.gate.level) {
            // The table may have no row for this level; the message then goes out without a name.
            const auto* needed = buildings::level(wheel.gate.kind, wheel.gate.level);
            return addMoveTips(
                _("activities_roll_cond_build", {needed ? needed->name : "", wheel.gate.level}));
        }
        // Takes only whether it is the many draw, not the price itself: that is a reference into
        // the wheel, which may have been read anew by the time the player has agreed to pay.
        auto order = [this, many = price.draws > 1] {
            request(many ? "lucky_gacha_many_once_open" : "lucky_gacha_get_once_open", {},
                    [this](const std::vector<rules::Goods>& rewards, std::function<void()> present) {
                        // The slots are looked up in the wheel the player still sees, as the
                        // answer's state is read only in `present`. If no slot shows the rewards,
                        // the list is empty and `present` follows at once.
                        view().turn(model().wheel().slotsOf(rewards), std::move(present));
                    });
        };
        // A free draw skips the payment and is ordered directly.
        free ? order() : pay(*this, price.cost, order);
    }

    void openBox(std::int64_t number) {
        const auto& boxes = model().wheel().boxes;
        // The number counts from 1 in the sorted order of the boxes, the same that showBoxes gives
        // its buttons.
        if (number < 1 || number > static_cast<std::int64_t>(boxes.size())) return;
        // Only a box that is ready reaches the server; the others just tell the player why not.
        switch (boxes[number - 1].state) {
            case PointBox::State::Far:
                return addMoveTips(_("activities_roll_point_not_enough"));
            case PointBox::State::Claimed:
                return addMoveTips(_("activities_roll_point_got"));
            case PointBox::State::Ready:
                // No wheel turns for a box, so its reward is presented without waiting.
                return request("lucky_gacha_get_extra_reward", Value::map({{"box_id", number}}),
                               [](const auto&, const std::function<void()>& present) { present(); });
        }
    }

    // `won` gets what the server gave, and calls `present` when the player may see it.
    using Won = std::function<void(const std::vector<rules::Goods>& rewards, std::function<void()> present)>;
    void request(const char* api, Value params, Won won) {
        // The draws pass no parameters, but the pool has to be set in a map.
        if (!params.isMap()) params = Value::map();
        params.set("config_id"_k, model().wheel().pool);
        model().getReward(api, params, [this, won](const Value& answer) {
            const std::vector<rules::Goods> rewards = rules::readGoodsList(answer["reward"_k]);
            // Rewards and state are kept in the callback, because the turn goes on for seconds
            // after the answer has been handled.
            won(rewards, [this, rewards, state = answer["info"_k]] {
                // The state goes first, so draws left and boxes are up to date behind the reward
                // window.
                show(state);
                rewardsTip(rewards);
            });
        });
    }

    void show(const Value& state) {
        // The view draws from the model, so the model must be read first.
        model().read(state);
        view().refresh();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Activities", .component = "acti_wheel"});
}

}  // namespace app::ui::activities::lucky_roll
