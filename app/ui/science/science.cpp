// One group of technologies as a tree that scrolls sideways, with the present research below it.
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/game_tips.h"
#include "app/ui/go_to.h"
#include "app/ui/science/research.h"
#include "app/ui/science/tree_view.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"
#include "engine/ui/ui.h"

namespace app::ui::science {

namespace {

enum class Msg { OpenUpgrade = 1, AskToCancel, Hasten };

constexpr float CONTENT_HEIGHT = 475, COLUMN = 300;

// Looked up at each call, so that handlers and timer see the present state, not the one at
// opening.
const Research& research() { return game_data->player->techData->getUpgradingTechInfo(); }

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::shared_ptr<Technologies>& technologies() const { return m_technologies; }
    int group() const { return params().integer("scienceType"_k); }
    // The link's id is reduced to the technology it belongs to; onEnter() moves to it unless it is
    // 0.
    int wanted() const { return technology::idOf(params().text("t_id"_k)); }  // 0: none

    // Those that must come before it; the tree draws a line from each.
    static std::vector<int> parentsOf(int tech) {
        // For 240 to 243 the loop stops after the first parent, so 241 with two conditions gets a
        // single line. For all others it goes on to the end or to a 0.
        constexpr int firstSingle = 240, lastSingle = 243;  // would cross all others
        std::vector<int> parents;
        for (int number : technology::level(tech, 1)->pre_id) {
            if (number == 0 || (!parents.empty() && tech >= firstSingle && tech <= lastSingle)) break;
            parents.push_back(technology::Gate::read(number).tech);
        }
        return parents;
    }

  private:
    // The entry shares its own.
    void onCreate() override { getData(params()["data"_k].isNone() ? "get_personal_techs" : ""); }
    // With an object from the entry nothing is read, as it is filled already. Opened without one,
    // this screen has asked the server itself and fills its own.
    void onEnter() override {
        m_technologies = Technologies::of(params());
        if (params()["data"_k].isNone()) m_technologies->read(data());
    }
    std::shared_ptr<Technologies> m_technologies;
};

class View : public PopOf<Model> {
  public:
    // The nodes must be in the tree before refreshNodes(), which goes through those the tree has.
    void loadTechList() {
        for (int tech : model().technologies()->ofGroup(model().group())) addNode(tech);
        refreshNodes();
    }

    void refreshNodes() {
        const bool running = research().is_upgrading == Research::RUNNING;
        for (int tech : m_tree->technologies()) {
            const int level = model().technologies()->level(tech);
            // Level 0 borrows the icon of level 1. The running research is known by the id of its
            // step, which idOf() brings down to the technology before the two are compared.
            m_tree->show(tech, {.icon = technology::level(tech, std::max(1, level))->icon,
                                .level = level,
                                .highest = technology::highestLevel(tech),
                                .researched = running && technology::idOf(research().id) == tech});
        }
    }

    // Redraws all that hangs on the state of the research, the nodes included, but not the time,
    // which showTime() writes.
    void showResearch() {
        const bool running = research().is_upgrading == Research::RUNNING;
        u_view->controller("research").select(running ? "running" : "none");
        get<eng::Component>("btn_help")->setTitle(helpTitle());
        // Without a running research the page is "none", and the former icon may stay.
        if (running) get<eng::Picture>("icon_research")->setUrl(res_utils::getIcon(research().icon));
        refreshNodes();
    }

    void showTime(std::int64_t left) {
        get<eng::Text>("lb_countdown")
            ->setText(_("science_lefttime2") +
                      time_util::convertSecondToString(static_cast<double>(left),
                                                       time_util::DurationStyle::DaysClock));
        auto progress = get<eng::ProgressBar>("progress");
        progress->setMax(static_cast<double>(research().totaltime));
        // Counts up while the text counts down: with 40 of 100 seconds left, the bar is at 60.
        progress->setValue(static_cast<double>(research().totaltime - left));
    }

    void moveTo(int tech) { m_tree->moveTo(tech); }
    eng::Ref<eng::Node> iconOf(int tech) const { return m_tree->iconOf(tech); }

  private:
    void onCreate() override {
        window(richText("science_type" + std::to_string(model().group())));
        // The tree needs the window's content, which can't be had before onCreate(); hence the
        // optional, which must be filled before any other method here uses it.
        m_tree.emplace(get<eng::Component>("content"), [this](int tech) { post(Msg::OpenUpgrade, tech); });
        postOnClick("btn_cancel", Msg::AskToCancel);
        postOnClick("btn_help", Msg::Hasten);
    }

    // In the middle of its band: a column is cut into as many as it has technologies.
    void addNode(int tech) {
        const config::PersonalTech& row = *technology::level(tech, 1);
        // A row without all three numbers (column, place in it, places in all) gets no node.
        if (row.position.size() < 3) return;
        // Column 2, place 1 of 2: the band is 475 / 2 = 237.5, so the node is at left 300 and its
        // middle at 118.75. Place 2 has its middle at 356.25.
        const float band = CONTENT_HEIGHT / static_cast<float>(row.position[2]);
        m_tree->add(tech, row.name,
                    {.left = static_cast<float>(row.position[0] - 1) * COLUMN,
                     .middle = band * (static_cast<float>(row.position[1]) - 0.5f)},
                    Model::parentsOf(tech));
    }

    std::optional<TreeView> m_tree;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::OpenUpgrade, [this](const Value& tech) {
            // The upgrade window shares the same Technologies, as this one does with the entry.
            openView("science.upgrade",
                     Value::map({{"tech", tech}, {"data", Value::object(model().technologies())}}));
        });
        on(Msg::AskToCancel, [this] {
            // The answer may come after this screen has gone, so the callback is bound to its
            // life; it uses `this` through cancel().
            openGameTips({.content = richText("science_upgrade_cancel"),
                          .callback = life().bind([this](bool confirmed) {
                              if (confirmed) cancel();
                          })});
        });
        on(Msg::Hasten, [this] {
            hasten(*this, model(), [this] {
                view().showResearch();
                // The entry has the same help button, and its handler for this message redraws it.
                updateMsg("UpdatePersonalTech"_k, {}, "science.enter");
            });
        });
        on("moveToRecommend"_k, [this](const Value& tech) { view().moveTo(tech.integer()); });
        on("UpdatePersonalTech"_k, [this](const Value& record) {
            // First the new level, then the drawing, which reads it. A finished research closes
            // the screen, so the time is written only when it stays open.
            model().technologies()->take(record);
            view().showResearch();
            if (research().is_upgrading == Research::OVER) return closeView();  // the entry takes it in
            showTime();
        });
    }

    // The check for a finished research comes before anything is built or any timer set. The nodes
    // must be loaded before moveTo() can look for one of them.
    void onEnter() override {
        if (research().is_upgrading == Research::OVER) return closeView();  // while this was away
        view().loadTechList();
        view().showResearch();
        setTimer(1, [this](double) { showTime(); });
        if (const int wanted = model().wanted()) {
            view().moveTo(wanted);
            // The pointer is set a moment after the move, and only if the tree has an icon for the
            // technology by then.
            after(0.1, [this, wanted] {
                if (auto icon = view().iconOf(wanted)) pointAt(model().params()["callback"_k], icon);
            });
        }
        showTime();
    }

    void showTime() {
        // Held at 0 when the end has passed but the state still says running: the bar is then
        // full, and the text doesn't go below zero.
        if (research().is_upgrading == Research::RUNNING)
            view().showTime(std::max<std::int64_t>(0, research().endtime - game_data->getServerTime()));
    }

    void cancel() {
        // Nothing is done with the answer here; the drawing changes when "UpdatePersonalTech"
        // comes in.
        model().getNetData("cancel_personal_tech_upgrade", Value::map({{"tech_id", research().id}}));
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Science", .component = "Main", .hud = {"rt"}});
}

}  // namespace app::ui::science
