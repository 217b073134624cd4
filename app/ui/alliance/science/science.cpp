// The science of the player's alliance: two trees of technologies and the page of the skills. `go_recommend`,
// a key of "guild_tech", names a technology to point at in place of the alliance's own recommendation.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/tech_tree.h"
#include "app/services/data_base.h"
#include "app/ui/alliance/alliance.h"
#include "app/ui/alliance/science/science_data.h"
#include "app/ui/detail_tips.h"
#include "app/ui/go_to.h"
#include "app/ui/science/tree_view.h"
#include "app/ui/ui_effect.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::science {

namespace {

// Tabs count from 1: the first two are trees and the third holds the skills. Tests such as `tab <=
// TREES` rely on the skills coming last.
constexpr int TREES = 2, SKILLS_TAB = 3;
// The distance between two columns of a tree, and also the room kept in front of a technology when
// the tree scrolls to it.
constexpr float COLUMN = 400;

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    ScienceData science;
    // Kept apart from `giving.recommend`, because a link may have named another technology to
    // mark.
    std::string recommended;  // what is marked: "1003_1" or "1007_2"
    int tab = 1;

    void refresh(const Value& answer) { science.read(answer); }

    // Sorted by id so that a slot of the list shows the same skill each time, whatever the order
    // of the table.
    static std::vector<int> skills() {
        std::vector<int> ids;
        for (Row row : getTableConfig("guild_skill")) ids.push_back(idOf(row.key().toText()));
        std::ranges::sort(ids);
        return ids;
    }
    // Of the tab; the technologies that the first level of each one needs.
    static std::map<int, std::vector<int>> needsOf(int tab) {
        // Only rows of level 1 count, as the tree is drawn from what is needed to begin. If 1003
        // needs 1001 and 1002, the result has 1003 with both. A technology that needs nothing gets
        // no entry of its own and appears only among the needs of others.
        std::map<int, std::vector<int>> needs;
        for (const auto& row : config_tables->all<config::GuildTech>()) {
            if (row.sort != tab || row.level != 1) continue;
            for (int number : row.pre_id)
                needs[row.guild_tech_id].push_back(technology::Gate::read(number).tech);
        }
        return needs;
    }
    // The tab is looked up in the row of level 1. 0 means that there is no such row, and callers
    // take it as nothing to point at.
    static int tabOf(int tech) {
        const auto* row = technology::allianceLevel(tech, 1);
        return row ? row->sort : 0;
    }
    // The ending tells a technology ("_1") from a skill ("_2"), so the id alone isn't enough.
    bool isRecommended(int id, const char* kind) const { return recommended == std::to_string(id) + kind; }
    // The technology to point at; 0 for none or a skill.
    int recommendedTech() const { return recommended.ends_with("_1") ? idOf(recommended) : 0; }

  private:
    void onCreate() override { getData("get_guild_techs"); }
    void onEnter() override {
        refresh(data());
        const std::string wanted = params().text("go_recommend"_k);
        // A link's wish goes before the alliance's own. The end of its key is replaced, since here
        // it stands for the kind: "1003_5" becomes "1003_1".
        recommended = wanted.empty() ? science.giving.recommend : std::to_string(idOf(wanted)) + "_1";
        // A recommended skill opens the tab of the skills and a technology the tab of its tree.
        // With neither, the first tab stays.
        if (recommended.ends_with("_2")) tab = SKILLS_TAB;
        if (const int named = tabOf(recommendedTech())) tab = named;
    }
};

class View : public PopOf<Model> {
  public:
    // Draws the open tab and the lines common to all. A tree that isn't in view is left as it is
    // until its tab is opened, which calls this again.
    void refresh() {
        u_view->controller("c1").select(model().tab - 1);
        if (model().tab <= TREES) showTree(trees()[model().tab - 1]);
        // In the other tabs the list is emptied, so that no slot is rendered for them.
        get<eng::List>("list_skill")->setCount(model().tab == SKILLS_TAB ? SKILLS : 0);
        showToday();
        showResearch();
    }
    void showToday() {
        get<eng::Text>("lb_today")
            ->setText(_("alliance_science_donate_today", {model().science.giving.today_donate}));
    }
    void showReset() { get<eng::Text>("lb_reset")->setText(time_util::getTodayLeftStr()); }

    // Of several the one that is done first.
    void showResearch() {
        const ScienceData::Technology* next = nullptr;
        const config::GuildTech* row = nullptr;
        // Technologies without an end are skipped. Of two that end at 700 and 900 the first is
        // taken, together with the row of the level it is reaching, which holds the time needed.
        for (const auto& [id, technology] : model().science.technologies())
            if (technology.end && (!next || technology.end < next->end)) {
                next = &technology;
                row = technology::allianceLevel(id, technology.level + 1);
            }
        // Also "none" when the level being reached has no row, because then there is neither an
        // icon nor a duration to show.
        u_view->controller("research").select(row ? "running" : "none");
        if (!row) return;
        get<eng::Picture>("icon_research")->setUrl(res_utils::getIcon(row->icon));
        const std::int64_t left = leftUntil(next->end);
        auto progress = get<eng::ProgressBar>("prog_research");
        progress->setMax(row->need_time);
        // The bar shows the time passed: of 3600 seconds with 900 left it stands at 2700.
        progress->setValue(static_cast<double>(row->need_time - left));
        progress->setTitle(_("alliance_science_lefttime") + ": " + timeText(left));
    }

    // With a column before it. `shows` gets its icon once it is in view; not in another tab.
    void moveTo(int tech, std::function<void(const eng::Ref<eng::Widget>& icon)> shows) {
        constexpr double SCROLLED = 0.7;
        // The skills have no tree, and `trees()` would be read past its end.
        if (model().tab > TREES) return;
        TreeView& tree = trees()[model().tab - 1];
        // When the tree has to scroll, the icon is used only after 0.7 seconds, once it has come
        // to rest. Otherwise there is no wait.
        const double pause = tree.moveTo(tech, COLUMN) ? SCROLLED : 0;
        // Without an icon for this technology nothing happens, and `shows` is never called.
        if (auto icon = tree.iconOf(tech))
            control().after(pause, [icon, shows = std::move(shows)] { shows(icon); });
    }

    void highlight(const eng::Ref<eng::Widget>& icon) {
        constexpr float LASTS = 5, AROUND_ICON = 0.6f;
        auto ring = createAnim("xuanzhong");
        if (!ring) return;
        // The ring is a child of the icon, so the middle is half its size: in an icon of 120 by
        // 100 it lies at 60, 50.
        ring->setPosition(eng::atXY(icon->width() / 2, icon->height() / 2));
        ring->setScale(AROUND_ICON);
        ring->play("action1", true);
        icon->add(ring);
        // The animation repeats without end, so the ring has to be removed by this sequence after
        // 5 seconds.
        ring->run(eng::sequence(eng::delay(LASTS), eng::disposeNode()));
    }

  private:
    using TreeView = ui::science::TreeView;
    static constexpr int SKILLS = 4;

    void onCreate() override {
        postOnClick("btn_back", MSG_CLOSE);
        for (int tab = 1; tab <= SKILLS_TAB; ++tab)
            get<eng::Widget>("btn_tab" + std::to_string(tab))->onClick([this, tab] {
                post("change"_k, tab);
            });
        auto today = get<eng::Widget>("btn_today");
        today->onClick([today = today.get()] {
            constexpr int DONATIONS = 8;
            commonDetailTips(
                *today, {.text = eng::Markup::source(getTableConfig("notice")[DONATIONS]["word"_k].text())});
        });
        get<eng::List>("list_skill")->onRender([this](int index, eng::Component& slot) {
            showSkill(index, slot);
        });
    }

    // Built at the first call and kept. All trees are added before the vector is handed out, so
    // references to one of them stay valid afterwards. Later calls only change what the nodes
    // show.
    std::vector<TreeView>& trees() {
        if (!m_trees.empty()) return m_trees;
        for (int tab = 1; tab <= TREES; ++tab) {
            auto area = get<eng::Component>("tree" + std::to_string(tab));
            TreeView tree(area, [this](int tech) { post("inner"_k, tech); });
            // The layout gives each node a column and a height within the area. Each id in it must
            // have a row of level 1, whose name is read without a check.
            const rules::TechTree layout(Model::needsOf(tab), area->height());
            for (const auto& column : layout.columns())
                for (const auto& node : column)
                    tree.add(node.id, technology::allianceLevel(node.id, 1)->name,
                             {.left = COLUMN * static_cast<float>(node.column), .middle = node.y},
                             node.needs);
            m_trees.push_back(std::move(tree));
        }
        return m_trees;
    }

    void showTree(TreeView& tree) {
        for (int id : tree.technologies()) {
            const ScienceData::Technology& now = model().science.of(id);
            const auto* next = technology::allianceLevel(id, now.level + 1);
            // At level 0 there is no row for the present level, so the icon comes from level 1. A
            // node is ready when a next level exists, no research runs for it and its points reach
            // the target, for instance 500 of 500.
            tree.show(id, {.icon = technology::allianceLevel(id, std::max(1, now.level))->icon,
                           .level = now.level,
                           .highest = technology::highestAllianceLevel(id),
                           .researched = now.end > 0,
                           .ready = next && !now.end && now.donate_point >= next->tech_number,
                           .recommended = model().isRecommended(id, "_1")});
        }
    }

    // The index goes straight into the sorted ids, so the table must hold at least as many skills
    // as the list has slots. Each one also needs a row in the table of technologies.
    void showSkill(int index, eng::Component& slot) {
        const int id = Model::skills()[index];
        const int level = model().science.of(id).level;
        const auto* row = technology::allianceLevel(id, std::max(1, level));
        slot.setTitle(row->name);
        slot.setIcon(res_utils::getIcon(row->icon));
        slot.get<eng::Text>("lb_des")->setText(row->story);
        // Grey stands for a skill at level 0. It can still be tapped, and Control then opens the
        // window that tells what it waits for.
        for (const char* part : {"sp_bg", "icon"}) slot.get<eng::Widget>(part)->setGrey(level == 0);
        slot.get<eng::Widget>("sp_recommend")->setVisible(model().isRecommended(id, "_2"));
        slot.onClick([this, id] { post("exec_skill"_k, id); });
    }

    std::vector<TreeView> m_trees;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        onTab("change"_k, [this](const Value& tab) { changeTab(tab.integer()); });
        on("inner"_k, [this](const Value& tech) { openTechnology(idOf(tech)); });
        on("goto"_k, [this](const Value& key) { openTechnology(idOf(key)); });
        on("skipTo"_k, [this](const Value& tech) { pointTo(idOf(tech)); });
        on("exec_skill"_k, [this](const Value& skill) {
            // The level decides the window: from 1 on the skill's own, at 0 the one about what is
            // lacking, which `isSkill` turns to its page for skills.
            const int level = model().science.of(idOf(skill)).level;
            openView(level ? "alliance.science.skill" : "alliance.science.ills",
                     Value::map({{"guild_tech_id", skill}, {"level", level}, {"isSkill", true}}));
        });
        // Comes from a window that has already sent the wish, so only the mark is moved and
        // nothing is loaded.
        on("recommend"_k, [this](const Value& wanted) {
            model().recommended = wanted.text();
            view().refresh();
        });
        on("today_donate"_k, [this](const Value& points) {
            model().science.giving.today_donate = points.integer();
            view().showToday();
        });
        // These can change levels, points or the running research of several technologies, so
        // everything is loaded again instead of mending single values.
        for (Key changed : {"lv_up"_k, "reqIndex"_k, "finishLvup"_k, "outdated"_k, Key(UI_EVENT::NEW_DAY)})
            on(changed, &Control::fetch);
    }

    void onEnter() override {
        if (game_data->allianceData->getAllianceData().isNone()) fetchAlliance();
        // The page is drawn first and then ticks once by hand, or the time until the reset would
        // be missing for the first second. Pointing comes last, since it may change the tab and
        // scroll the tree just drawn.
        view().refresh();
        setTimer(1, [this](double) { tick(); });
        tick();
        if (const int tech = model().recommendedTech()) pointTo(tech);
    }

    // Links lead here past the hub, which keeps the record with the player's official level while it is open.
    void fetchAlliance() { model().getNetData("guild_info", AllianceData::own()); }
    void onDestroy() override { forgetAlliance(name()); }

    void changeTab(int tab) {
        // Another tap on the open tab, or pointing within it, costs no redraw.
        if (tab == model().tab) return;
        model().tab = tab;
        view().refresh();
    }

    void fetch() {
        model().getNetData("get_guild_techs", {}, [this](const Value& answer) {
            model().refresh(answer);
            view().refresh();
        });
    }

    // Where its next level stands decides which window tells about it.
    void openTechnology(int tech) {
        const int level = model().science.of(tech).level;
        // An id without a first level isn't in the table and opens nothing.
        if (!technology::allianceLevel(tech, 1)) return;
        // The order matters: without a next level there are no needs to ask about, and giving is
        // offered only when none is unmet.
        const char* const screen = !technology::allianceLevel(tech, level + 1) ? "alliance.science.most"
                                   : !model().science.unmet(tech).empty()      ? "alliance.science.ills"
                                                                               : "alliance.science.donate";
        openView(screen, Value::map({{"guild_tech_id", tech}}));
    }

    // A link that led here marks it in its own way.
    void pointTo(int tech) {
        const int tab = Model::tabOf(tech);
        if (!tab) return;
        // The tab must be changed first, because `moveTo` searches the tree of the open tab only.
        changeTab(tab);
        view().moveTo(tech, [this](const eng::Ref<eng::Widget>& icon) {
            const Value& pointer = model().params()["callback"_k];
            // A link may bring a function of its own to point with; without one the ring is shown
            // for a while.
            if (pointer.isFunction())
                pointAt(pointer, icon);
            else
                view().highlight(icon);
        });
    }

    void tick() {
        // Comes before the drawing, so that showResearch sees the technologies as this call leaves
        // them. The result is kept for the two steps after it.
        const bool finished = model().science.endFinished();
        view().showReset();
        view().showResearch();
        // The hub's first page reloads the alliance's card on this, while this screen loads its
        // own data below.
        if (finished) updateMsg("techfinish"_k, {}, "alliance.panel_infos");
        if (finished) fetch();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Alliance", .component = "allScience", .hud = {"rt"}, .covers = true});
}

}  // namespace app::ui::alliance::science
