// The entry of technology: two groups to choose from, and how the present research goes. When it is over, a
// tap anywhere takes it in.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/upgrade_mng.h"
#include "app/ui/science/research.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"
#include "engine/scene/sprite.h"
#include "engine/ui/ui.h"

namespace app::ui::science::enter {

namespace {

enum class Msg { OpenGroup = 1, Hasten = 3 };

// Read afresh at each use, as the running research changes while the screen is open.
const Research& research() { return game_data->player->techData->getUpgradingTechInfo(); }

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::shared_ptr<Technologies>& technologies() const { return m_technologies; }

    // What a link wants the player to research, given once: the entry may come back.
    struct Wish {
        bool recommends = false;
        Value tech, callback;
    };
    Wish takeWish() {
        const Wish wish{.recommends = params().text("todo"_k) == "recommend",
                        .tech = params()["t_id"_k],
                        .callback = params()["callback"_k]};
        for (Key field : {"todo"_k, "t_id"_k, "callback"_k}) m_params.erase(field);
        return wish;
    }

  private:
    void onCreate() override { getData("get_personal_techs"); }
    // On the first entry the params usually hold no object and of() makes one; it is then put into
    // them, so a later entry finds the same one and fills it again.
    void onEnter() override {
        m_technologies = Technologies::of(params());
        m_technologies->read(data());
        m_params.set("data"_k, Value::object(m_technologies));  // when it comes back, the tree has the same
    }

    std::shared_ptr<Technologies> m_technologies;
};

class View : public PopOf<Model> {
  public:
    // Called by the timer as well as by refresh(). A research whose time is up counts as not
    // running even before its state changes, and the page goes to "none". The button's title is
    // set before the early return because it is needed in both cases.
    void updateCountdown() {
        const std::int64_t left = research().endtime - game_data->getServerTime();
        const bool running = research().is_upgrading != Research::IDLE && left > 0;
        u_view->controller("research").select(running ? "running" : "none");
        get<eng::Component>("btn_help")->setTitle(helpTitle());
        if (!running) return;
        get<eng::Text>("lb_countdown")
            ->setVar("countdown", time_util::convertSecondToString(static_cast<double>(left)));
        auto progress = get<eng::ProgressBar>("progress");
        progress->setMax(static_cast<double>(research().totaltime));
        // The bar shows the time spent: of 600 seconds in all with 150 left, it stands at 450.
        progress->setValue(static_cast<double>(research().totaltime - left));
    }

    // The figure gathers its strength about what it researches.
    void setPracticeAnim() {
        const int state = research().is_upgrading;
        // The slot is shared by effect, icon and the burst of playActivated(); without clearing
        // it, each refresh would pile another pair on top.
        m_skill->removeChildren();
        m_figure->play(state == Research::RUNNING ? "action2" : "action1", true);
        for (int group = 1; group <= 2; ++group)
            if (auto& emblem = m_groups[group - 1])
                emblem->play(state == Research::RUNNING && research().sort == group ? "action2" : "action1",
                             true);
        // The mask takes the tap that posts "active_science", so it may only be there while a
        // finished research waits.
        get<eng::Widget>("mask")->setVisible(state == Research::OVER);
        if (state == Research::IDLE) return;
        showEffect(state == Research::OVER ? "effect_yuanqikelingqu" : "effect_yuanqi");
        constexpr float WIDTH = 96;
        auto icon = eng::make<eng::Sprite>(res_utils::getIcon(research().icon));
        // Brings icons of any size to the same width: one 192 wide is scaled by 0.5, height
        // included.
        icon->setScale(WIDTH / icon->size().width);
        m_skill->add(icon);
    }

    // Hiding the mask keeps a further tap from asking for the same activation again. The group is
    // handed in, since the present research may no longer be the one just learned.
    void playActivated(int group) {
        get<eng::Widget>("mask")->setVisible(false);
        m_skill->removeChildren();
        if (auto effect = createAnim("effect_yuanqikelingqu")) {
            m_skill->add(effect);
            // The effect removes itself at its end; the callback takes the bare pointer and so
            // adds no Ref of its own to it.
            effect->play(group == 1 ? "action2" : "action3", [effect = effect.get()] { effect->dispose(); });
        }
    }

  private:
    void onCreate() override {
        // createAnim() may give nothing. A Skeleton loaded in its stead keeps the callers going,
        // as they use the result at once, through slot() and later play().
        auto stand = [this](const char* place, const char* name) {
            auto figure = createAnim(name);
            if (!figure) figure = eng::Skeleton::load("");
            get<eng::Component>(place)->add(figure);
            figure->play("action1", true);
            return figure;
        };
        stand("scene", "changjing_xiulian");
        m_figure = stand("figure", "changjing_dazuonv");
        // The slot belongs to the figure, so the figure has to stand before it can be asked for.
        m_skill = m_figure->slot("skill");
        const char* const emblems[][3] = {{"science_1", "effect_xiudao", "xiudao"},
                                          {"science_2", "effect_lianti", "lianti"}};
        for (int group = 1; group <= 2; ++group) {
            const auto& [button, effect, label] = emblems[group - 1];
            m_groups[group - 1] = stand((std::string(button) + "/effect").c_str(), effect);
            // The label names both the slot and the picture of the lettering: "xiudao" goes into
            // ziti_xiudao as loc_science_xiudao.png.
            m_groups[group - 1]
                ->slot(std::string("ziti_") + label)
                ->add(eng::make<eng::Sprite>(std::string("res/ui/Science/loc_science_") + label + ".png"));
            get<eng::Widget>(button)->onClick([this, group] { post(Msg::OpenGroup, group); });
        }
        postOnClick("btn_back", MSG_CLOSE);
        postOnClick("btn_help", Msg::Hasten);
        postOnClick("mask", "active_science"_k);
    }

    void showEffect(const char* name) {
        auto effect = createAnim(name);
        if (!effect) return;
        m_skill->add(effect);
        effect->play("action1", true);
    }

    eng::Ref<eng::Skeleton> m_figure, m_groups[2];
    eng::Ref<eng::Node> m_skill;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::OpenGroup, [this](const Value& group) { openTree(group.integer()); });
        on(Msg::Hasten, [this] { hasten(*this, model(), [this] { view().updateCountdown(); }); });
        // The record is taken in before the redrawing, and as the tree holds the same
        // Technologies, it sees the new level too.
        on("UpdatePersonalTech"_k, [this](const Value& record) {
            model().technologies()->take(record);
            refresh();
        });
        on("active_science"_k, &Control::activate);
    }

    void onEnter() override {
        updateMsg("updateCurrency"_k, {}, "widget");
        refresh();
        // Each second only the countdown is renewed; setPracticeAnim() would start the animations
        // over.
        setTimer(1, [this](double) { view().updateCountdown(); });
        // What has just been learned is taken in first.
        const Model::Wish wish = model().takeWish();
        if (wish.recommends && research().is_upgrading != Research::OVER) recommend(wish);
    }

    void refresh() {
        view().updateCountdown();
        view().setPracticeAnim();
    }

    // The tree gets this very object, not a copy of the levels, and therefore needn't ask the
    // server again.
    void openTree(int group, Value more = Value::map()) {
        more.set("scienceType"_k, group);
        more.set("data"_k, Value::object(model().technologies()));
        openView("science", more);
    }

    // A wish without an id leaves the choice to recommended(). 0 means that there is nothing to
    // open. The hundreds of the id are the group: 203 opens group 2.
    void recommend(const Model::Wish& wish) {
        const int tech =
            wish.tech.isNone() ? model().technologies()->recommended() : technology::idOf(wish.tech.text());
        if (tech == 0) return;
        openTree(tech / 100, Value::map({{"t_id", tech}, {"callback", wish.callback}}));
    }

    void activate() {
        // Noted before the request, because research() may tell of something else once the answer
        // is there.
        const int group = research().sort;
        model().getNetData("active_personal_tech", Value::map({{"tech_id", research().id}}),
                           [this, group](const Value& answer) {
                               // The answer brings the whole list, which replaces the levels held
                               // so far; then the burst is played, and the buildings are asked for
                               // anew.
                               model().technologies()->read(answer);
                               view().playActivated(group);
                               model().getNetData("build_list");
                           });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Science", .component = "Science_Enter", .hud = {"rt"}, .covers = true});
}

}  // namespace app::ui::science::enter
