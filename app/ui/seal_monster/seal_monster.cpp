// Seal monsters near the town: fought alone, and bosses together with others.
#include <algorithm>
#include <array>
#include <optional>

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/countdowns.h"
#include "app/ui/guide_steps.h"
#include "app/ui/seal_monster/seal.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/action.h"
#include "engine/ui/ui.h"

namespace app::ui::seal_monster {

using namespace ui_const;

namespace {

// Sizes the array of seals and the table of scales, and bounds the names "m1" to "m5" of the
// places in the layout.
constexpr int PLACES = 5;
constexpr const char* WINDOW = "seal_monster.monster_pop";
constexpr const char* KEY_LOCK = "CK_SEAL_REFRESH_LOCK_END_TIME";

// Holds the monsters of the last answer, when the next tier comes, and the rally being followed.
// The lock of the refresh button lives in the user cache instead, so it outlasts this window.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }  // after a battle the monsters are others

    // Takes the answers to both "seals_list" and "refresh_seal_enemy". Places count from 1 and
    // lists from 0, so place 1 comes from entry 0. Each place is overwritten, also with an empty
    // Seal.
    void read(const Value& answer) {
        for (int place = 1; place <= PLACES; ++place)
            m_seals[place - 1] = Seal::of(answer["seal_id_list"_k][place - 1], place);
        m_nextLevel = answer["next_seal_lv"_k];
        m_nextRefresh = answer.integer("next_seal_refresh"_k);
    }
    // Expects a place from 1 to PLACES; it isn't checked here.
    const Seal& seal(int place) const { return m_seals[place - 1]; }
    // Looks at place 1 alone, the one where showMonster() draws a boss in its large size.
    bool hasBoss() const { return seal(1).isBoss(); }
    bool has(const std::string& sealId) const {
        return std::ranges::count(m_seals, sealId, &Seal::sealId) > 0;
    }
    const Value& nextLevel() const { return m_nextLevel; }
    std::int64_t nextRefresh() const { return m_nextRefresh; }

    // The device remembers until when the player has to wait.
    static std::int64_t lockEnd() { return Value(game_data->cacheData->getUserCache(KEY_LOCK)).integer(); }
    // The end itself is free again: locked at 1000, the button is barred through 1009 and open at
    // 1010.
    static bool locked() { return lockEnd() > game_data->getServerTime(); }
    static void lock() {
        constexpr std::int64_t WAIT = 10;
        game_data->cacheData->setUserCache(KEY_LOCK, game_data->getServerTime() + WAIT);
    }

    // The rally against a boss that the player follows.
    void follow(const Rally& rally) { m_rally = rally.ga_id; }
    // False while no rally is followed, so ordinary sync messages don't cause a request.
    bool rallyIsGone() const { return !m_rally.empty() && !game_data->gaData->getGaInfoById(m_rally); }

  private:
    // Picks up a rally that began before this window opened. If several fit, the last in the list
    // is followed.
    void onEnter() override {
        for (const Rally& rally : game_data->gaData->getGaList())
            if (rally.aimType() == TEAM_EVENT::SEAL_2) follow(rally);
    }

    std::array<Seal, PLACES> m_seals;
    Value m_nextLevel;
    std::string m_rally;
    std::int64_t m_nextRefresh = 0;
};

// Each show method can be called again: it clears or stops what it left before and draws from the
// model's present state.
class View : public PopOf<Model> {
  public:
    void showMonsters() {
        for (int place = 1; place <= PLACES; ++place) showMonster(model().seal(place), *this->place(place));
    }

    void showRefreshButton() {
        auto button = get<eng::Component>("btnRefresh");
        const bool locked = Model::locked();
        // The lock picks the page of "c1": 0 is free, 1 is waiting. The end of the countdown sets
        // 0 again without a new call.
        button->controller("c1").select(locked);
        // A countdown left from before would go on writing to the button, so it is stopped.
        if (!locked) return m_countdowns.stop(*button);
        m_countdowns.start(
            button, Model::lockEnd(),
            [button = button.get()](std::int64_t left) {
                button->get<eng::Text>("title2")->setText(time_util::calcLastHMS(static_cast<double>(left)));
            },
            [button = button.get()] { button->controller("c1").select(0); });
    }

    void showNextTier() {
        auto label = get<eng::Text>("lbLockTip");
        // The old countdown stops before the label is emptied; otherwise its next tick could fill
        // the label again. With no refresh ahead the label then stays blank.
        m_countdowns.stop(*label);
        label->setText("");
        if (model().nextRefresh() <= game_data->getServerTime()) return;
        m_countdowns.start(
            label, model().nextRefresh(),
            [label = label.get(), level = model().nextLevel()](std::int64_t left) {
                label->setText(
                    _("seal_level_lock_tips", {level, time_util::calcLastHMS(static_cast<double>(left))}));
            },
            [label = label.get()] { label->setText(""); });
    }

    void announceBoss() {
        auto show = createAnim("fengyao_boss");
        if (!show) return;
        auto stage = get<eng::Component>("boss_stage");
        stage->add(show);
        // The animation removes itself when it has played. Its callback holds a raw pointer and so
        // doesn't own what it disposes of.
        show->play("action", [show = show.get()] { show->dispose(); });
    }

    eng::Ref<eng::Component> place(int number) const {
        return get<eng::Component>("m" + std::to_string(number));
    }
    eng::Ref<eng::Widget> backButton() const { return get<eng::Widget>("btn_back"); }
    eng::Ref<eng::Widget> refreshButton() const { return get<eng::Widget>("btnRefresh"); }

  private:
    void onCreate() override {
        postOnClick(backButton(), MSG_CLOSE);
        postOnClick("btnRefresh", "Refresh"_k);
        for (int number = 1; number <= PLACES; ++number)
            place(number)->onClick([this, number] { post("TouchMonster"_k, number); });
    }

    // It stands in the middle of its place, under its title.
    void showMonster(const Seal& seal, eng::Component& place) {
        // Monsters are drawn again after each new list. Without this the old ones would stay under
        // the new; the names must match those set below.
        for (const char* old : {"monster", "monster_title"})
            if (auto node = place.child(old)) node->dispose();
        auto monster = seal.sealId.empty()
                           ? nullptr
                           : createAnimation(seal.enemyShowCfg["animation"_k].text(), {.action = "wait"});
        // An empty place and a missing animation end alike: neither figure nor title.
        if (!monster) return;
        constexpr float SCALES[PLACES] = {0.85f, 0.8f, 1.1f, 0.8f, 1.1f}, BOSS = 1.5f;
        constexpr float FEET = 22, ABOVE = 40;
        // A boss gets 1.5 only on place 1. On another place it takes that place's scale, for
        // example 1.1 on place 3.
        const bool large = seal.isBoss() && seal.sealIndex == 1;
        const float scale = large ? BOSS : SCALES[seal.sealIndex - 1];
        const bool mirrored = eng::context().random->range(0, 1) == 1;
        monster->setName("monster");
        // A negative horizontal scale turns the figure to the other side. The height is scaled
        // with the positive value either way.
        monster->setScale(mirrored ? -scale : scale, scale);
        // The figure's position is 22 points above the lower edge: in a place 200 high, at 178.
        monster->setPosition(eng::atXY(place.width() / 2, place.height() - FEET));
        monster->setOpacity(0);
        monster->run(eng::fadeIn(0.35f));
        place.add(monster);

        auto title = createObject("SealMonster", seal.isBoss() ? "com_title_boss" : "com_title_monster");
        title->setName("monster_title");
        title->get<eng::Text>("lbLevel")->setText(_("common_level", {seal.config["level"_k]}));
        title->get<eng::Text>("lbName")->setText(seal.config["name"_k].text());
        // The title is centred and sits above the figure's scaled height: a place of 300, a figure
        // of 100 at scale 1.5 and the gap of 40 give 300 - 150 - 40 = 110.
        title->setXY((place.width() - title->width()) / 2,
                     place.height() - monster->bounds().height * scale - ABOVE);
        place.add(title);
    }

    Countdowns m_countdowns;
};

// Asks for the monsters, puts the answer into the model and then has the View draw it. Rally
// messages, the refresh button and the guide all lead back to the same steps.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, &Control::leave);
        on("TouchMonster"_k, [this](const Value& place) { touch(place.integer()); });
        on("Refresh"_k, &Control::refresh);
        on("execGuide"_k, &Control::guide);
        on(MSG_GA::GA_Created, [this](const Value& record) {
            // Rallies of other players are passed over; only the player's own replaces the one
            // followed.
            if (const Rally rally = Rally::read(record); rally.isOwn()) model().follow(rally);
        });
        on(MSG_GA::GA_SYNC, [this] {
            if (!model().rallyIsGone()) return;
            // Forgotten before the request, so further sync messages don't fetch the list again
            // for the same rally.
            model().follow({});
            fetch([this] { view().showMonsters(); });
        });
    }

    void onEnter() override {
        // The lock is known on the device, so the button needn't wait for the answer. The guide
        // does wait, because guided() reads the monsters.
        view().showRefreshButton();
        fetch([this] {
            guide();
            view().showMonsters();
            view().showNextTier();
        });
    }

    // The order in the answer counts: the model is read first, so that both the callback and the
    // check of the open window see the new monsters.
    void fetch(std::function<void()> came) {
        model().getNetData("seals_list", {}, [this, came = std::move(came)](const Value& answer) {
            model().read(answer);
            came();
            // A beaten monster takes its window along, also one that has come back with the town.
            const auto window = rootController->find(WINDOW);
            // The window is compared by the id it was opened with. If no place holds that id now,
            // it closes.
            if (window && !model().has(window->modelBase()->params().text("sealId"_k))) closeView(WINDOW);
        });
    }

    // The guide goes on only after this window is closed.
    void leave() {
        closeView();
        game_guide_controller->goOn();
    }

    void touch(int place) {
        const Seal& seal = model().seal(place);
        // A tap on an empty place has nothing to open.
        if (seal.sealId.empty()) return;
        openView(WINDOW, seal.params());
    }

    void refresh() {
        // A tap during the wait gives a hint and sends no request.
        if (Model::locked()) return addMoveTips("刷新CD中，请稍后。。。");
        model().getNetData("refresh_seal_enemy", {}, [this](const Value& answer) {
            model().read(answer);
            // The wait begins with the answer, not with the tap. It must be set before
            // showRefreshButton(), which reads it.
            Model::lock();
            view().showMonsters();
            view().showRefreshButton();
            view().showNextTier();
            if (model().hasBoss()) view().announceBoss();
            guide();
        });
    }

    // The second place, or another when its monster has been beaten; none when only a boss is left.
    std::optional<int> guided() const {
        // If place 2 is empty, 3 holds a boss and 4 an ordinary monster, the result is 4. Place 1
        // is tried last.
        for (int place : {2, 3, 4, 5, 1})
            if (const Seal& seal = model().seal(place); !seal.sealId.empty() && !seal.isBoss()) return place;
        return std::nullopt;
    }

    // Runs after each list that arrives on entering or refreshing, and does nothing at steps other
    // than those below.
    void guide() {
        switch (const int id = guide::present()) {
            case 2203:
            case 3606:
                // With a monster to fight, step 2203 points at it and saves 2204, which its window
                // continues from.
                if (const auto place = guided())
                    return pointAt(view().place(*place), id, id + 1, [this, place] { touch(*place); });
                // With only bosses or empty places, the refresh button is the target and the step
                // is saved unchanged. The new list calls guide() again, which can then find a
                // monster.
                return pointAt(view().refreshButton(), id, id, [this] { refresh(); });
            case 2207:
                // Here the step shown isn't the present one: 2207 leads to 2210 and saves 2301.
                // The case below works alike with its own numbers.
                return pointAt(view().backButton(), 2210, 2301, [this] { leave(); });
            case 3610:
                return pointAt(view().backButton(), 3613, 3701, [this] { leave(); });
        }
    }

    void pointAt(const eng::Ref<eng::Widget>& target, int step, int saves, std::function<void()> tapped) {
        guide::pointAt(*this, {.step = step, .saves = saves, .target = target, .tapped = std::move(tapped)});
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "SealMonster", .component = "Main", .hud = {"rt"}, .covers = true});
}

}  // namespace app::ui::seal_monster
