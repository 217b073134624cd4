// The end of every battle: victory or defeat, what was won, which conditions were met, and what to do better.
#include "app/config_utils/chapter_cfg_util.h"
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/battle/animation.h"
#include "app/ui/battle/settle/outcome.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_effect.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "engine/scene/label.h"
#include "engine/ui/ui.h"

namespace app::ui::battle::settle {

namespace {

// Reads the parameters once on entering; the view and the control then work from this one Outcome.
class Model : public dataBase {
  public:
    Outcome outcome;

  private:
    void onEnter() override { outcome = Outcome::read(params()); }
};

// Plays the result skeleton and hangs the conditions, leader and tips into its slots, while the
// rewards have a skeleton of their own. Everything animated goes through play(), which puts it on
// the stage and remembers it for tapped().
class View : public PopOf<Model> {
  private:
    void onCreate() override {
        addGrayBg();
        fitStage();
        u_view->onSize([this] { fitStage(); });
        postOnClick("btn_close", MSG_CLOSE);
        get<eng::Component>("touch")->onClick([this] { tapped(); });

        // Kept in m_result because addRow() and the leader need its slots. Its end is what allows
        // a tap to leave the screen.
        m_result = play("jiesuan", model().outcome.animation(), [this] {
            m_ended = true;
            get<eng::Widget>("lb_continue")->setVisible(true);
        });
        showRewards();
        play("lihui", "");
        // The rewards above don't depend on this skeleton, but everything below hangs in its
        // slots.
        if (!m_result) return;
        showConditions();
        // The leader is shown only when the character table knows the id and an animation can be
        // made for it.
        if (getTableConfig("character_detail")[model().outcome.leader_id])
            if (auto leader = createWaitAnimation(model().outcome.leader_id))
                m_result->slot("npc")->add(leader);
        showTips();
    }

    void fitStage() {
        constexpr float needed = 1240;  // the leader beside the largest row of rewards
        // A view 620 wide halves the stage; one wider than 1240 leaves it at full size, never
        // enlarged.
        get<eng::Component>("stage")->setScale(std::min(1.f, u_view->width() / needed));
    }

    eng::Ref<eng::Skeleton> play(const std::string& name, const std::string& action,
                                 std::function<void()> ended = {}) {
        auto skeleton =
            createAnimation(name, {.action = action,
                                   .loop = false,
                                   .folder = "ui_ef/battle_settle",
                                   .atlas = name == "lihui" ? "jiesuan" : "",
                                   .onEvent = playBattleSound,
                                   .onComplete = [ended = std::move(ended)](const eng::SkeletonReport&) {
                                       if (ended) ended();
                                   }});
        if (!skeleton) {
            if (ended) ended();
            return nullptr;
        }
        // Being on the stage, the skeleton shrinks with it in fitStage().
        get<eng::Component>("stage")->add(skeleton);
        // The list lets a tap speed up the rewards and the other skeletons together with the
        // result.
        m_skeletons.push_back(skeleton);
        return skeleton;
    }

    // The skeleton has one animation for each number of rewards; what is more than it can carry scrolls.
    void showRewards() {
        const std::vector<rules::Goods>& rewards = model().outcome.rewards;
        if (rewards.empty()) return;
        auto shelf = play("daoju", "");
        if (!shelf) return;
        auto heading = eng::make<eng::Label>(_("battle_settle_t1"), 30, "common_fnt_title_label");
        heading->setColor({255, 233, 184});
        shelf->slot("huodejiangli")->add(heading);
        // Four rewards ask for "daoju4". If the skeleton lacks that animation, the scrolling list
        // takes over under the same heading.
        const std::string action = "daoju" + std::to_string(rewards.size());
        if (!shelf->has(action)) return showManyRewards(*shelf->slot("huodejiangli"));
        shelf->play(action);
        for (std::size_t i = 0; i < rewards.size(); ++i) {
            auto cell = createMaterial(rewards[i], {.hideName = true, .scale = 0.72f, .bigicon = true});
            // A reward without a cell leaves its slot empty, and the others keep their places.
            if (!cell) continue;
            cell->setPivot({0.5f, 0.5f}, true);
            // Slots count from 1, so the first reward goes to "djk1".
            shelf->slot("djk" + std::to_string(i + 1))->add(cell);
        }
    }

    void showManyRewards(eng::Node& heading) {
        constexpr float below = 24;
        auto rewards = createObject("BattleSettlement", "rewards");
        auto list = rewards->get<eng::List>("list");
        // Rows fetch their goods from the model by index, and the count below comes from the same
        // list, so an index stays within it. The renderer is set before the count, ready for the
        // first rows.
        list->onRender([this](int index, eng::Component& row) {
            createMaterial(model().outcome.rewards[index], *row.get<eng::Component>("cell"),
                           {.hideName = true, .bigicon = true});
        });
        list->setCount([this] { return std::ssize(model().outcome.rewards); });
        // Half the width to the left centres the list on the heading: 400 wide, it starts at -200.
        rewards->setXY(-rewards->width() / 2, below);
        heading.add(rewards);
    }

    void showConditions() {
        int place = 0;
        for (const Outcome::Condition& condition : model().outcome.conditions) {
            // Conditions use the slots "t1" to "t3"; the tips use "1" to "3". Outcome hands over
            // no more than three of either.
            auto row = addRow("t" + std::to_string(++place), "condition");
            row->controller("state").select(condition.met ? "met" : "missed");
            row->setTitle(condition.text);
        }
    }

    void showTips() {
        int place = 0;
        for (const Outcome::Tip& tip : model().outcome.tips()) {
            auto row = addRow(std::to_string(++place), "tip");
            row->setIcon(tip.icon);
            row->setTitle(tip.text);
        }
    }

    eng::Ref<eng::Component> addRow(const std::string& slot, const char* component) {
        auto row = createObject("BattleSettlement", component);
        // Centred on the slot in height only: a row 40 high starts at -20, with its left edge at
        // the slot.
        row->setXY(0, -row->height() / 2);
        // Needs m_result, so rows may be added only after onCreate() has checked it.
        m_result->slot(slot)->add(row);
        return row;
    }

    // The first tap hurries, one after the end leaves.
    void tapped() {
        // Until the result has ended, a tap doubles the speed of the skeletons and the screen
        // stays; further taps before then change nothing more.
        if (m_ended) return post(MSG_CLOSE);
        for (const auto& skeleton : m_skeletons) skeleton->setTimeScale(2);
    }

    std::vector<eng::Ref<eng::Skeleton>> m_skeletons;
    eng::Ref<eng::Skeleton> m_result;
    bool m_ended = false;
};

// Answers MSG_CLOSE, which the view sends both from its close button and from a tap after the end.
class Control : public ControlOf<Model, View> {
    void onCreate() override { on(MSG_CLOSE, &Control::leave); }

    // To the chapter's story, or back to the town: the battle below ends with the scene.
    void leave() {
        const Outcome& outcome = model().outcome;
        // The story follows a won mission whose chapter has a script. The chapter is looked up
        // last, so other events, which may carry no chapter_id, don't get that far.
        const bool story = outcome.won && outcome.team_event == ui_const::TEAM_EVENT::PVE_MISSION &&
                           ChapterCfgUtil(outcome.chapter_id).getCurChapter()["script_id"_k].integer() != 0;
        // The story needs to know its chapter; the town is opened without parameters.
        const Value params = story ? Value::map({{"chapter_id", outcome.chapter_id}}) : Value();
        replaceBy(story ? "story" : "mainscene", params);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "BattleSettlement", .component = "pop_win"});
}

}  // namespace app::ui::battle::settle
