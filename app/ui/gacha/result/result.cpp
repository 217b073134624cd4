// What a draw has brought, one thing after the other. A new character has a moment of its own.
#include <set>

#include "app/config_utils/goods_info.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/gacha/pools.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_steps.h"
#include "app/ui/ui_effect.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::gacha::result {

namespace {

enum class Msg { Again };

using Guide = GameGuideController::Step;

constexpr int PER_ROW = 6;

class Model : public dataBase {
  public:
    Pool pool;
    std::vector<rules::Goods> rewards;
    std::set<std::string> known;  // characters whom the player had before the draw

    // Has to run before the request is sent: by the time the answer is shown, the player's list
    // may already hold the characters just drawn, and none of them would count as new.
    void begin() {
        known.clear();
        for (const auto& [id, record] : game_data->player->getCardList().entries()) known.insert(id.toText());
    }
    // `known` doesn't grow while rewards are revealed, so a new character drawn twice in one draw
    // counts as new both times.
    bool isNew(const rules::Goods& reward) const {
        return reward.type == rules::GOODS_TYPE::TYPE_CARD && !known.contains(reward.key());
    }

  private:
    // The pool must be set before the view asks for its ticket icon and before the draw request
    // takes its id.
    void onEnter() override { pool = poolOf(params().text("poolID"_k)); }
};

class View : public PopOf<Model> {
  public:
    void showHoldings() {
        gacha::showHoldings(*get<eng::List>("list_currency"), {model().pool.ticket, rules::crystal(1)});
    }

    // The single draw is offered whatever the number of tickets; the draw with all of them needs
    // at least ALL_FROM. The count is read anew on each call, so this has to be called again after
    // tickets were spent.
    void showButtons(bool visible) {
        const std::int64_t tickets = model().pool.tickets();
        u_view->controller("draws").select(tickets >= ALL_FROM ? "all" : "one");
        get<eng::Widget>("btn_one")->setVisible(visible);
        auto all = get<eng::Component>("btn_all");
        all->setVisible(visible && tickets >= ALL_FROM);
        all->get<eng::Text>("lb_count")->setText("x" + std::to_string(tickets));
    }

    void clear() { m_list->setCount(0); }

    // Cells take their room a row at a time.
    void reveal(int index) {
        if (index % PER_ROW == 0) {
            // Set before the count, because the renderer reads it to hide the cells still to come.
            // With 8 rewards, index 0 makes 6 cells, all hidden; index 6 sets m_revealed to 5 and
            // the count to min(8, 12) = 8, which adds two hidden cells.
            m_revealed = index - 1;
            m_list->setCount(std::min<std::ptrdiff_t>(std::ssize(model().rewards), index + PER_ROW));
            m_list->scroll().toBottom(0.2f);
        }
        // Moves on even when there is no row object for the index: the renderer will then show the
        // reward without the glow once the row is drawn.
        m_revealed = index;
        auto row = m_list->row(index);
        if (!row) return;
        row->get<eng::Widget>("reward")->setVisible(true);
        playGlow(*row, model().rewards[index]);
    }

    eng::Ref<eng::Node> confirmButton() const { return get<eng::Widget>("btn_confirm"); }

  private:
    void onCreate() override {
        addGrayBg();
        if (auto title = createAnim("jiesuan_huode", {}, {}, "ui_ef/gacha/")) {
            get<eng::Component>("headline")->add(title);
            title->play("action");
        }
        m_list = get<eng::List>("list_rewards");
        m_list->setPivot({0.5f, 0.5f});
        // The handler covers later changes of size, the direct call below the size the screen
        // opens with.
        u_view->onSize([this] { fillScreen(); });
        fillScreen();
        m_list->onRowKind([this](int) {
            // Up to 12 rewards use the large cells, 13 or more the small ones.
            const bool few = std::ssize(model().rewards) <= 2 * PER_ROW;
            return std::string(few ? "ui://Gacha/reward" : "ui://Gacha/reward_small");
        });
        // Visibility follows from m_revealed and not from the row, so a row that is drawn again
        // keeps its state. A hidden row also loses its effect, which may be left from a reward it
        // showed before.
        m_list->onRender([this](int index, eng::Component& row) {
            row.get<eng::Widget>("reward")->setVisible(index <= m_revealed);
            if (index > m_revealed) row.get<eng::Picture>("effect")->setContent(nullptr);
            const rules::Goods& reward = model().rewards[index];
            createMaterial(reward, *row.get<eng::Component>("cell"), {.hideName = true});
            row.setTitle(getItemCfg(reward).name);
        });
        for (const char* button : {"btn_one", "btn_all"})
            get<eng::Component>(button)->get<eng::Picture>("icon")->setUrl(model().pool.ticketIcon());
        get<eng::Widget>("btn_one")->onClick([this] { post(Msg::Again, static_cast<int>(Draw::One)); });
        get<eng::Widget>("btn_all")->onClick(
            [this] { post(Msg::Again, static_cast<int>(Draw::AllTickets)); });
        for (const char* leave : {"btn_confirm", "background"}) postOnClick(leave, MSG_CLOSE);
        confirmOnReturn("btn_confirm");
    }

    // A wide screen shows them larger, as far as its height allows.
    void fillScreen() {
        constexpr float WIDE = 1450, LARGEST = 1.12f;
        // Widths up to 1450 keep scale 1, 1600 gives about 1.10, and from 1624 on it stays at
        // 1.12.
        m_list->setScale(std::clamp(u_view->width() / WIDE, 1.f, LARGEST));
    }

    // The cell shrinks to a third and springs back to the scale it was found with: from 0.6 it
    // starts at 0.2. The glow plays for every reward, the lasting effect only from quality 4 up,
    // where quality 5 takes "action5".
    static void playGlow(eng::Component& row, const rules::Goods& reward) {
        constexpr int precious = 4;
        auto cell = row.get<eng::Component>("cell");
        const float size = cell->scale().x;
        cell->setScale(size / 3);
        cell->run(eng::scaleTo(0.25f, size, eng::ease::backOut));
        const std::string folder = "ui_ef/gacha";
        row.get<eng::Picture>("glow")->setContent(
            createAnimation("chouka_daoju2", {.action = "action1", .loop = false, .folder = folder}));
        if (const int quality = getItemCfg(reward).quality; quality >= precious)
            row.get<eng::Picture>("effect")->setContent(createAnimation(
                "chouka_daoju2_tx", {.action = "action" + std::to_string(quality), .folder = folder}));
    }

    eng::Ref<eng::List> m_list;
    int m_revealed = -1;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, &Control::close);
        on(Msg::Again, [this](const Value& draw) { again(static_cast<Draw>(draw.integer())); });
        // The flag is taken back as it is read, so a message that comes without a showcase, or a
        // second one, can't start another chain of reveals beside the running one.
        on("GachaCardClosed"_k, [this] {
            if (std::exchange(m_showcase, false)) revealNext();
        });
        on("execGuide"_k, [this] { after(0.2, [this] { execGuide(); }); });
    }

    void onEnter() override {
        view().showHoldings();
        doGacha(static_cast<Draw>(model().params().integer("gachaType"_k, 1)));
    }

    // Starts a draw, the first as well as the later ones. The buttons are hidden before the
    // request goes out, so they can't start a second draw while this one is under way.
    void doGacha(Draw draw) {
        model().begin();
        view().showButtons(false);  // until this draw has been seen
        const char* api = draw == Draw::One ? "package_open_card" : "package_open_all_cards";
        auto request = std::make_shared<NetParams>(api, Value::map({{"config_id", model().pool.id}}),
                                                   [this](const Value& answer) { show(answer); });
        // A failed first draw has nothing to show and closes the screen. After a later one the
        // previous rewards are still in the model and the list, so just the buttons return.
        request->failed = [this] { model().rewards.empty() ? closeView() : view().showButtons(true); };
        model().getNetData(request);
    }

    // The old cells are removed and m_next goes back to 0 before the first reveal, which builds
    // the list anew from the new rewards. The holdings are shown again because the draw has
    // changed them.
    void show(const Value& drawn) {
        model().rewards = rules::readGoodsList(drawn["reward"_k]);
        execGuide();
        view().clear();
        m_next = 0;
        revealNext();
        view().showHoldings();
        // The tutorial moves on to the result here, when the draw has come back, so a failed
        // request leaves its step as it was.
        if (game_guide_controller->getGuideId() == GUIDED_DRAWING)
            game_guide_controller->gameGuide(Guide::Set, 20, GUIDED_RESULT);
    }

    // Reveals one reward and arranges for the next. For an item, a new character and an item: the
    // first is followed after 0.1 seconds by the second, whose showcase stops the chain;
    // "GachaCardClosed" starts it again with the third, and the call after that finds the end and
    // shows the buttons.
    void revealNext() {
        constexpr double between = 0.1;
        if (m_next >= model().rewards.size()) {
            view().showButtons(true);
            return execGuide();  // also when nobody new has come, whose showcase would ask for it
        }
        const rules::Goods reward = model().rewards[m_next];
        view().reveal(static_cast<int>(m_next++));
        // Set before the showcase opens, since its closing message is ignored while this is false.
        m_showcase = model().isNew(reward);
        if (m_showcase)
            openView("gacha.result.card", Value::map({{"cardIDs", Value::list({reward.key()})}}));
        else
            after(between, [this] { revealNext(); });
    }

    void again(Draw draw) {
        leaveGuide();
        // The draw starts only when confirmDraw calls back. The callback uses `this`, hence its
        // binding to the life of the screen.
        confirmDraw(model().pool, draw, model().pool.tickets(), life().bind([this, draw] { doGacha(draw); }));
    }

    // The tutorial goes on from what was drawn.
    void close() {
        if (guide::present() == GUIDED_DRAWING) return;
        leaveGuide();
        closeView();
    }

    // The step is sent on only if the tutorial stands at the result; the summoning screen is told
    // to look at its guide in either case.
    void leaveGuide() {
        if (game_guide_controller->getGuideId() == GUIDED_RESULT)
            game_guide_controller->gameGuide(Guide::Send, 20, GUIDED_LEAVE);
        updateMsg("execGuide"_k, {}, "gacha");
    }

    // Called at several moments of a draw, and does nothing unless the tutorial is at the result.
    // A tap on the target goes straight to close().
    void execGuide() {
        if (guide::present() != GUIDED_RESULT) return;
        guide::pointAt(*this, {.step = GUIDED_RESULT,
                               .saves = GUIDED_RESULT,
                               .target = view().confirmButton(),
                               .tapped = [this] { close(); }});
    }

    std::size_t m_next = 0;   // reward to be revealed
    bool m_showcase = false;  // a new character holds the others back
};

}  // namespace

// It draws when it opens, and so must not come back by itself.
Screen screen() {
    return screenOf<Model, Control, View>({.package = "Gacha", .component = "Reward", .comesBack = false});
}

}  // namespace app::ui::gacha::result
