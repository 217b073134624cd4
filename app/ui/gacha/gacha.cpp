// The summon screen: pools with their free draws, and the ways to draw from them.
#include <algorithm>

#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/gacha/pools.h"
#include "app/ui/guide_steps.h"
#include "app/ui/ui_effect.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::gacha {

namespace {

enum class Msg { Preview, DrawOne, DrawAll };

// The free draws of one pool. The next one is kept as a moment rather than a duration, so wait()
// counts down by itself as server time goes on, with no new request.
struct FreeDraws {
    std::int64_t free_count = 0, max_free_count = 0;
    std::int64_t next = 0;  // by the server's clock
    std::int64_t left_count = 0;

    std::int64_t wait() const { return std::max<std::int64_t>(0, next - game_data->getServerTime()); }
    // Both are needed: a draw that is left over may still have to wait.
    bool ready() const { return free_count >= 1 && wait() == 0; }
    // Hours, minutes and seconds: a wait of 3725 gives 1, 2 and 5.
    std::string countdown() const {
        return _("gacha_count_down_template", {wait() / 3600, wait() / 60 % 60, wait() % 60});
    }
};

// Holds the open pools and, under the same index, their free draws. m_current points into both, so
// at least one pool must be open before pool() or free() is called.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Pool>& pools() const { return m_pools; }
    const Pool& pool() const { return m_pools[m_current]; }
    int current() const { return m_current; }  // from 0
    // An index outside the list goes to the nearest pool: with three pools, 5 becomes 2 and -1
    // becomes 0.
    void select(int index) { m_current = std::clamp(index, 0, static_cast<int>(m_pools.size()) - 1); }

    const FreeDraws& freeOf(int index) const { return m_free[index]; }
    const FreeDraws& free() const { return freeOf(m_current); }
    // False as soon as one pool's wait is over, which blanks lb_countdown in refresh().
    bool allCounting() const {
        return std::ranges::all_of(m_free, [](const FreeDraws& draws) { return draws.wait() > 0; });
    }

    void read(const Value& status) {
        m_free.resize(m_pools.size());
        for (std::size_t i = 0; i < m_pools.size(); ++i) {
            const Value& sent = status[m_pools[i].id];
            // next_free_time comes as seconds still to go: at server time 1000, a sent 600 is kept
            // as 1600.
            m_free[i] = {sent.integer("free_count"_k), sent.integer("max_free_count"_k),
                         game_data->getServerTime() + sent.integer("next_free_time"_k),
                         sent.integer("left_count"_k)};
        }
    }

  private:
    void onCreate() override { getData("refresh_free_open"); }
    void onEnter() override {
        // The order counts: read() goes through m_pools, and select() limits the index by their
        // number.
        m_pools = openPools();
        read(data());
        select(params().integer("pageIdx"_k));
    }

    std::vector<Pool> m_pools;
    std::vector<FreeDraws> m_free;
    int m_current = 0;
};

// Draws in three depths: showPools() on entering, showPool() when another pool is chosen, and
// refresh() for tickets, free draws and countdowns. refresh() takes its numbers from the model and
// the player's goods and changes neither, so it can run every second.
class View : public PopOf<Model> {
  public:
    void showPools() {
        m_tabs->setCount([this] { return std::ssize(model().pools()); });
        showHoldings(*get<eng::List>("list_currency"), {{rules::GOODS_TYPE::TYPE_ITEM, 2901, 1},
                                                        {rules::GOODS_TYPE::TYPE_ITEM, 2902, 1},
                                                        {rules::GOODS_TYPE::TYPE_ITEM, 2903, 1},
                                                        rules::crystal(1)});
    }

    void showPool() {
        const char* const moods[] = {"baowu", "gaoji", "putong"};
        const int position = model().current() + 1;
        // The first two positions have an animation of their own, and from the third on the last
        // is used: position 4 gives min 3, so index 2. Without a picture from createAnim() the
        // step is skipped.
        if (m_ground) m_ground->play(moods[std::min(position, 3) - 1], true);
        if (m_scroll) m_scroll->play("action" + std::to_string(position), true);
        for (const char* button : {"btn_one", "btn_all"})
            get<eng::Component>(button)->get<eng::Picture>("icon")->setUrl("ui://Gacha/gacha_item_bi_" +
                                                                           std::to_string(position));
        refresh();
    }

    void refresh() {
        m_tabs->refresh();
        const std::int64_t tickets = model().pool().tickets();
        const bool free = model().free().ready();
        auto one = get<eng::Component>("btn_one");
        one->controller("face").select(free ? "free" : "ticket");
        one->setTitle(free ? _("gacha_free_gacha") : _("gacha_one"));
        auto all = get<eng::Component>("btn_all");
        // Hidden while a free draw is ready, and below ALL_FROM tickets: 9 hide it, 10 show it.
        all->setVisible(!free && tickets >= ALL_FROM);
        all->get<eng::Text>("lb_count")->setText("x" + std::to_string(tickets));
        get<eng::Text>("lb_limit")->setVar("count", std::to_string(model().free().left_count));
        // Whether it shows depends on all pools, but the time is that of the chosen one.
        get<eng::Text>("lb_countdown")->setText(model().allCounting() ? model().free().countdown() : "");
    }

    eng::Ref<eng::Node> tab(int index) const { return m_tabs->row(index); }
    eng::Ref<eng::Node> widget(const char* name) const { return get<eng::Widget>(name); }

  private:
    void onCreate() override {
        auto stand = [this](const char* name) {
            auto picture = createAnim(name, {}, {}, "ui_ef/gacha/");
            if (picture) get<eng::Component>("scene")->add(picture);
            return picture;
        };
        m_ground = stand("chouka_bg");
        m_scroll = stand("chouka_bg_juan");
        m_tabs = get<eng::List>("list_pools");
        m_tabs->onRender([this](int index, eng::Component& row) { showTab(index, row); });
        // Only the index is posted; the tab looks chosen after the control has changed the model
        // and called showPool().
        m_tabs->onClickItem([this](int index, eng::Component&) { post("select"_k, index); });
        postOnClick("btn_back", MSG_CLOSE);
        postOnClick("btn_preview", Msg::Preview);
        postOnClick("btn_one", Msg::DrawOne);
        postOnClick("btn_all", Msg::DrawAll);
    }

    void showTab(int index, eng::Component& row) {
        constexpr eng::Color chosen{255, 255, 255}, others{164, 164, 164};
        const FreeDraws& free = model().freeOf(index);
        const Pool& pool = model().pools()[index];
        const bool current = index == model().current();
        row.setIcon("ui://Gacha/locale_gacha_pool_" + pool.id);
        // While the pool has to wait its tab counts down, and otherwise it shows the free draws
        // there are out of the most there can be.
        row.setTitle(free.wait() > 0 ? free.countdown()
                                     : _(index == 0 ? "gacha_free_times" : "gacha_free_times2",
                                         {free.free_count, free.max_free_count}));
        row.setScale(current ? 1 : 0.9f);
        row.setTint(current ? chosen : others);
    }

    eng::Ref<eng::Skeleton> m_ground, m_scroll;
    eng::Ref<eng::List> m_tabs;
};

// Takes taps, news and steps of the tutorial to the model and the view. A draw goes through
// start(), which checks and asks, and then write(), which opens the drawing screen. New numbers
// come in with the summoned event or through askAnew().
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, &Control::close);
        on(Msg::Preview, [this] { openView("gacha.preview"); });
        on(Msg::DrawOne, [this] { start(Draw::One); });
        on(Msg::DrawAll, [this] { start(Draw::AllTickets); });
        on("select"_k, [this](const Value& index) { select(index.integer()); });
        on("summoned"_k, [this](const Value& status) {
            // Without a map the old numbers stay, but the view is still redrawn.
            if (status.isMap())
                model().read(status);
            else
                log::error("gacha: no free_status");
            view().refresh();
        });
        on(UI_EVENT::GOODS_CHANGED, [this] { view().refresh(); });
        for (Key news : {"outdated"_k, Key(UI_EVENT::NEW_DAY)}) on(news, &Control::askAnew);
        on("execGuide"_k, &Control::execGuide);
    }

    void onEnter() override {
        view().showPools();
        view().showPool();
        // Each second the countdowns move on, and a free draw whose wait has ended appears with no
        // request.
        setTimer(1, [this](double) { view().refresh(); });
        after(0.2, [this] { execGuide(); });
    }

    void askAnew() {
        // The same request as on opening. The pools and the chosen index are left as they are, so
        // the player stays where they were.
        model().getNetData("refresh_free_open", {}, [this](const Value& answer) {
            model().read(answer);
            view().refresh();
        });
    }

    void close() {
        // While the drawing screen counts as open, a close only ends that state; this screen stays
        // until the next close.
        if (m_drawing) {
            m_drawing = false;
            return;
        }
        closeView();
        game_guide_controller->goOn();
    }

    void select(int index) {
        model().select(index);
        view().showPool();
    }

    void start(Draw draw) {
        // The limit comes before all else and so holds for free draws too.
        if (model().free().left_count <= 0) return addMoveTips(_("gacha_none_left"));
        // A free draw costs nothing, so there is nothing to confirm.
        if (draw == Draw::One && model().free().ready()) return write(draw);
        confirmDraw(model().pool(), draw, model().free().left_count,
                    life().bind([this, draw] { write(draw); }));
    }

    void write(Draw draw) {
        // Set before the screen opens, and cleared by its callback or by close().
        m_drawing = true;
        openView("gacha.write", Value::map({{"gachaType", static_cast<int>(draw)},
                                            {"poolID", model().pool().id},
                                            {"callback", callbackOf([this] { m_drawing = false; })}}));
    }

    // Goes on from the step that present() gives, so it can be called again after a tap as well as
    // on entering. Steps without a case here do nothing.
    void execGuide() {
        constexpr int secondPool = 2003, draw = 2004, leave = 2007;
        switch (guide::present()) {
            case secondPool:
                return pointAt(view().tab(1), secondPool, draw, [this] {
                    // The tap does what a click on the tab does, and then the step is looked up
                    // afresh.
                    select(1);
                    execGuide();
                });
            case draw:
                // With neither a free draw nor a ticket the step is passed over. moveTo() has to
                // come before the new call, which reads the step again.
                if (!model().free().ready() && model().pool().tickets() == 0) {
                    guide::moveTo(leave);  // drawn already, before the line broke off
                    return execGuide();
                }
                return after(0.2, [this] {
                    pointAt(view().widget("btn_one"), draw, 2005, [this] { start(Draw::One); });
                });
            case leave:
                return pointAt(view().widget("btn_back"), leave, 2101, [this] { close(); });
            default:
                return;
        }
    }

    void pointAt(const eng::Ref<eng::Node>& target, int step, int saves, std::function<void()> tapped) {
        guide::pointAt(*this, {.step = step, .saves = saves, .target = target, .tapped = std::move(tapped)});
    }

    bool m_drawing = false;  // the drawing screen is open
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Gacha", .component = "Main", .covers = true});
}

}  // namespace app::ui::gacha
