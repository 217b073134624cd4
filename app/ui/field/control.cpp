/*
 * Connects the field's messages to its model, view and guide. A tap on a site goes to openSite,
 * which remembers the site in selpop and shows its menu; the action chosen there then works on
 * selpop. Planting and harvesting go through the model, whose callback brings back a record. That
 * record, like those from the timers, is first stored in the model and then drawn at the site it
 * belongs to. The guide is told of the finished steps so that it can go on.
 */
#include "app/ui/field/control.h"

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/effects.h"
#include "app/rules/farm.h"
#include "app/services/game_guide_controller.h"
#include "app/services/upgrade_mng.h"
#include "app/ui/building/building_panorama.h"
#include "app/ui/building/open_building.h"
#include "app/ui/go_to.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"

namespace app::ui::field {

using building::BuildingEntry;

void Control::onCreate() {
    on(MSG_CLOSE, [this] {
        closeView();
        game_guide_controller->goOn();
    });
    on("showPop"_k, [this](const Value& tap) { openSite(tap[0].integer(), tap[1]); });
    on("menu"_k, [this](const Value& action) { runMenu(static_cast<View::Action>(action.integer())); });
    on("rest"_k, [this] {
        view().hideMenu();
        showSeeds(false);
    });
    on("plant"_k, [this](const Value& drop) { plant(drop[0].text(), drop[1].integer()); });
    // Passed on only while the guide is at planting; otherwise hiding the seeds doesn't run it.
    on("hideSeedInSlot"_k, [this] {
        if (m_guide.plants()) m_guide.run();
    });
    on("reward"_k, [this](const Value& site) { harvest(site.integer()); });

    on("execGuide"_k, [this] { m_guide.run(); });
    on("opened"_k, [this] { m_guide.buildingPresented(); });
    on("finished"_k, [this](const Value& site) { m_guide.buildingFinished(site.integer()); });
    on("updateGuideDrama"_k, [this](const Value& shows) {
        // The marks need both the request and a guide that has passed MARKS_FROM_TEAM. All sites
        // are then redrawn to take the new setting.
        view().setGuideMarks(shows.boolean() && game_guide_controller->passed(building::MARKS_FROM_TEAM));
        for (const auto& site : view().farm().sites()) view().refresh(site->number());
    });
    on("shows"_k, [this](const Value& how) { view().farm().show(eng::Backdrop::Shows(how.integer())); });
    hearTimers();
}

void Control::hearTimers() {
    on("update_tick"_k, &Control::refresh);
    on("end_get_tick"_k, &Control::refresh);
    on("end_res_tick"_k, [this](const Value& record) {
        refresh(record);
        // The record is applied a second time to learn whether it belongs to a building here; only
        // then does the guide hear of it.
        if (model().updateBuildData(record)) m_guide.grown();
    });
    on("end_tick"_k, [this](const Value& record) {
        // The menu is closed first, since it was opened for the state before the work ended.
        view().hideMenu();
        refresh(record);
        if (const auto entry = model().updateBuildData(record))
            view().playFinished(siteOf(entry->config_id, entry->sort));
    });
}

void Control::onEnter() {
    // The order matters: the model takes in all the records before any site is drawn from it, and
    // the jump comes last, when the sites it may open or point at are ready.
    for (const auto& [id, record] : game_data->getBuildingData().entries()) model().updateBuildData(record);
    for (const auto& site : view().farm().sites()) view().refresh(site->number());
    view().refreshPlanted();
    setTimer(1, [this](double) { view().tick(); });
    m_guide.run();
    jump();
}

void Control::jump() {
    const Model::Jump jump = model().takeJump();
    // Site 0 means that nobody asked for a jump. Otherwise the site is either opened, with the
    // callback passed along as its pointer, or only pointed at.
    if (!jump.site) return;
    if (jump.opens) return openSite(jump.site, jump.callback);
    pointAt(jump.callback, view().farm().site(jump.site).hitNode());
}

void Control::setHud(std::vector<std::string> areas) {
    // The areas are stored before the root controller is told to update, so that it finds the new
    // list.
    _widgetState = std::move(areas);
    rootController->updateWidgetState();
}

void Control::refresh(const Value& record) {
    // A record that yields no entry changes nothing on the screen.
    if (const auto entry = model().updateBuildData(record))
        view().refresh(siteOf(entry->config_id, entry->sort));
}

void Control::take(const Value& record) {
    refresh(record);
    view().refreshPlanted();
}

// --- buildings

void Control::openSite(int site, const Value& pointer) {
    // The seeds are put away before the early returns, so a tap on a site closes them even when
    // nothing opens.
    showSeeds(false);
    if (m_guide.harvests() || view().toldOfPlot()) return;
    BuildingEntry& entry = *model().at(site);
    // A pointer that is a function marks an opening with a callback, as from a jump. Asking for
    // help is skipped then, so that the site really opens.
    if (!pointer.isFunction() && view().farm().site(site).asksForHelp()) {
        model().askForHelp(entry);
        return view().refresh(site);
    }
    // Below level 1 there is no menu; the building's own window opens instead, and selpop keeps
    // its old value.
    if (entry.level < 1) return building::openBuildingPop(entry, Value::map({{"callback", pointer}}));
    // Set before the menu appears, because runMenu and showSeeds read the site from here.
    selpop = site;
    view().showMenu(site, pointer);
    m_guide.run();
    if (site == SITE_TREASURY) m_guide.explainTreasury();
}

void Control::runMenu(View::Action action) {
    // The menu goes away whatever the action; selpop stays, and the seeds are then shown for its
    // sort.
    view().hideMenu();
    const Value record = Value::map({{"id", model().at(selpop)->id}});
    switch (action) {
        case View::Action::Info:
            return openView("build_info", record);
        case View::Action::LevelUp:
            return openView("build_lvup", record);
        case View::Action::SpeedUp:
            return openView("speedup", record);
        case View::Action::Seeds:
            return showSeeds(true);
    }
}

// --- seeds and crops

void Control::showSeeds(bool shown) {
    if (shown) {
        view().showSeeds(sortOf(selpop));
        // The HUD is narrowed while seeds are shown and widened when they are hidden. Early in the
        // guide it is cut further, to nothing with the seeds open and to "rt" alone with them
        // closed.
        return setHud(m_guide.isBefore(1501) ? std::vector<std::string>{}
                                             : std::vector<std::string>{"l", "rt", "r1", "r2"});
    }
    view().hideSeeds();
    setHud(m_guide.isBefore(1601) ? std::vector<std::string>{"rt"}
                                  : std::vector<std::string>{"l", "lb", "rt", "rb", "r1", "r2", "r3"});
}

void Control::plant(const std::string& seed, int plot) {
    // The checks run from the guide's veto to the occupied plot and then to the level, so at most
    // one message is shown. A seed with build_lv 3 is refused while bestPlot gives 2.
    if (!m_guide.mayPlant(plot)) return;
    const auto* row = config_tables->find<config::ProduceSeed>(seed);
    if (!model().cropAt(siteOf(buildings::KIND_FARM, plot)).seed.empty())
        return addMoveTips(richText("field_solt_not_empty"));
    if (row->build_lv > model().bestPlot())
        return addMoveTips(richText("field_solt_level_limit", {row->build_lv}));
    model().plant(plot, seed, [this](const Value& record) {
        take(record);
        m_guide.planted();
        // Both ends of the range are plots, hence the + 1. Once every plot is planted the seeds
        // have nowhere to go and are put away.
        if (model().plantedPlots() == LAST_PLOT - FIRST_PLOT + 1) showSeeds(false);
    });
}

void Control::harvest(int site) {
    model().harvest(site, [this, site](const Value& record) {
        // Returning here leaves the site undrawn and the guide untold, so the harvest step isn't
        // taken as done.
        if (!record.text("farm_id"_k).empty()) return;  // it still grows
        take(record);
        constexpr int plotHeap = 4;
        const BuildingEntry& entry = *model().at(site);
        const auto harvest = rules::Goods::read(record["harvest"_k]);
        const config::BuildLv* level = buildings::level(entry.config_id, entry.level);
        // A level missing from the table gives a room of 0.
        const double room = level ? level->effect[1][rules::BONUS::VALUE].num() : 0;
        view().flyHarvest(site, harvest,
                          site >= FIRST_PLOT ? plotHeap : rules::harvestHeap(harvest.count, room));
        m_guide.harvested();
    });
}

Screen screen() {
    // The same areas that showSeeds(false) sets once the guide is no longer before 1601; a change
    // to one list belongs in the other too.
    return screenOf<Model, Control, View>({.package = "Field",
                                           .component = "Main",
                                           .hud = {"l", "lb", "rt", "rb", "r1", "r2", "r3"},
                                           .covers = true});
}

}  // namespace app::ui::field
