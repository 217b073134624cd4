/*
 * Touches on the farm, its menu and the seed bag leave here as posted messages, and the public
 * methods draw what follows from them. onCreate has to run first: it builds the farm, the menu,
 * the bag and the planting, which the other methods use without a check. A building's state is
 * read from the model whenever it is drawn. The view itself keeps the actions of the menu and the
 * flags for guide marks, a running reveal and a touch already used.
 */
#include "app/ui/field/view.h"

#include "app/services/game_guide_controller.h"
#include "app/ui/building/building_panorama.h"
#include "app/ui/building/building_reveal.h"
#include "app/ui/go_to.h"
#include "app/ui/item_fly.h"
#include "app/ui/ui_effect.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/label.h"

namespace app::ui::field {

using namespace eng;
using building::BuildingEntry;

namespace {

// The tutorial opens these sites when it comes to them.
bool stands(int site) {
    if (!getGuideOpen()) return true;
    const int step = game_guide_controller->getGuideId();
    // At step 1250, for example, the barrier stands and the crane does not. Other sites pass both
    // tests at any step.
    return (site != SITE_BARRIER || step >= 1201) && (site != SITE_CRANE || step >= 1301);
}

const char* iconOf(View::Action action) {
    switch (action) {
        case View::Action::Info:
            return "mainscene_build_btn_info.png";
        case View::Action::LevelUp:
            return "mainscene_build_btn_lvup.png";
        case View::Action::Seeds:
            return "build_enter_7.png";
        case View::Action::SpeedUp:
            return "mainscene_build_btn_speedup.png";
    }
    return "";
}

}  // namespace

void View::onCreate() {
    context().textures->addSheet("res/textures/main_scene.plist");
    // A later change of this flag reaches the marks of a building only when refresh runs for it
    // again.
    build_guide_canshow = game_guide_controller->passed(building::MARKS_FROM_TEAM);
    m_farm = make<Farm>();
    get<Component>("holder")->add(m_farm);
    m_farm->fitInto(u_view->width());
    u_view->onSize([this] { m_farm->fitInto(u_view->width()); });
    for (const auto& site : m_farm->sites()) hearSite(*site);
    if (stands(SITE_CRANE)) m_farm->letCraneWalk();

    m_menu = make<building::BuildingRing>();
    m_menu->setVisible(false);
    get<Component>("holder")->add(m_menu);
    // The first building that takes a tap sets the flag, and the click of the ground then posts
    // "rest" only if none did.
    get<Widget>("ground")->onTouchBegin([this] { m_tapTaken = false; });
    get<Widget>("ground")->onClick([this] {
        if (!m_tapTaken) post("rest"_k);
    });
    postOnClick("btn_back", MSG_CLOSE);
    get<Widget>("btn_back")->setVisible(build_guide_canshow);

    m_bag.emplace(u_view);
    // Planting is given the farm and the bag, so both must exist by now. It is declared after them
    // in the class and so is destroyed before them.
    m_planting.emplace(u_view, *m_farm, *m_bag,
                       Planting::Events{.dropped =
                                            [this](const std::string& seed, int plot) {
                                                post("plant"_k, Value::list({seed, plot}));
                                            },
                                        .ended = [this] { post("hideSeedInSlot"_k); }});
}

void View::hearSite(Site& site) {
    site.setVisible(stands(site.number()));
    site.onTap([this, &site](Vec2) {
        const bool walks = site.number() == SITE_CRANE && m_farm->craneWalks();
        // std::exchange returns the old value: the first building under a touch reads false and
        // goes on, a second reads true and stops. It stands last, so a tap refused because of a
        // reveal or the walking crane does not claim the touch.
        if (flagNewOpen || walks || std::exchange(m_tapTaken, true)) return;
        post("showPop"_k, Value::list({site.number()}));
    });
    site.onHarvest([this, &site] { post("reward"_k, site.number()); });
}

void View::refresh(int number) {
    // The number must be one that the model has a record for, since the result is dereferenced at
    // once.
    const BuildingEntry& entry = *model().at(number);
    Site& site = m_farm->site(number);
    site.refreshLevel(entry, build_guide_canshow);
    site.refreshLock(entry, build_guide_canshow);
    site.refreshHelp(entry, build_guide_canshow && buildings::hasHelpers());
    site.refreshPgb(entry, game_data->getServerTime());
    site.refreshCrop(model().cropAt(number), entry.lefttime > 0);
}

void View::playFinished(int site) {
    m_farm->site(site).playFinished([this, site] { post("finished"_k, site); });
}

// --- the menu

void View::showMenu(int number, const Value& pointer) {
    constexpr float abovePlate = 50, highest = 130;  // below the HUD
    const BuildingEntry& entry = *model().at(number);
    const Site& site = m_farm->site(number);
    // The order here is the order of the buttons. A plot below its highest level gets Info,
    // LevelUp, Seeds; while it is being upgraded, Info, Seeds, SpeedUp.
    m_actions = {Action::Info};
    if (entry.lefttime <= 0 && entry.level < entry.maxlv) m_actions.push_back(Action::LevelUp);
    if (site.isPlot()) m_actions.push_back(Action::Seeds);
    if (entry.lefttime > 0) m_actions.push_back(Action::SpeedUp);

    std::vector<std::string> icons;
    for (Action action : m_actions) icons.emplace_back(iconOf(action));
    // The ring reports a position, which m_actions turns into an action, so the list must stay as
    // it is while the menu is open.
    m_menu->show(icons, [this](int index) { post("menu"_k, static_cast<int>(m_actions[index])); });
    const Vec2 plate = m_menu->parent()->localPoint(site.menuInWorld());
    // A plate at 60 puts the menu at 110; one at 100 would give 150 and is held at 130.
    m_menu->setPosition(plate.x, std::min(plate.y + abovePlate, highest));
    m_menu->setVisible(true);
    // During an upgrade the pointer goes to the last button, SpeedUp. Otherwise it goes to the
    // second: LevelUp, or Seeds for a plot at its highest level. With Info alone there is nothing
    // to point at.
    if (m_actions.size() > 1)
        pointAt(pointer, m_menu->buttons()[entry.lefttime > 0 ? m_actions.size() - 1 : 1]);
}

void View::hideMenu() {
    m_planting->cancel();
    m_menu->setVisible(false);
}

eng::Ref<Node> View::menuButton(Action action) const {
    const auto found = std::ranges::find(m_actions, action);
    // m_actions outlives the menu it was filled for, hence the test of visibility.
    if (!m_menu->visible() || found == m_actions.end()) return nullptr;
    return m_menu->buttons()[found - m_actions.begin()];
}

// --- seeds

void View::showSeeds(int plot) {
    m_planting->cancel();
    m_farm->posePlots("action1", plot, "action2");
    m_bag->show(model().bestPlot(), [this] { post("execGuide"_k); });
}

void View::hideSeeds() {
    m_planting->cancel();
    m_farm->posePlots("action3");
    m_bag->hide();
}

// --- a harvest

void View::flyHarvest(int number, const rules::Goods& harvest, int heap) {
    // A heap of 5 is passed on as 8. The true gain is told by the label, from harvest.count.
    constexpr int more = 3;
    const Site& site = m_farm->site(number);
    openItemFly(
        {.data_list = {{.item = {harvest.type, harvest.id, heap + more}, .start_pos = site.cropInWorld()}}});

    auto gain = createAnimation(
        "zongjingyan", {.action = "action", .loop = false, .folder = "anim_effect", .removeSelf = true});
    // Without the animation only the rising amount is left out; the items are already on their
    // way.
    if (!gain) return;
    auto amount = make<Label>("+" + util::shortNumberCombat(harvest.count), 22, "common_fnt_title_label");
    amount->setColor({107, 231, 131});
    amount->setOutline({31, 76, 64, 255});
    gain->slot("jingyan")->add(amount);
    gain->setPosition(m_menu->parent()->localPoint(site.harvestButton()->worldMiddle()));
    m_menu->parent()->add(gain);
}

// --- the tutorial

void View::reveal(int number) {
    Site& site = m_farm->site(number);
    // Taps on all buildings are ignored from here until the opened callback clears the flag.
    flagNewOpen = true;
    // hearSite decided on visibility when the view was created, so a site opened since then must
    // be shown by hand.
    site.setVisible(true);
    building::revealBuilding(*u_view, site,
                             {.appears =
                                  [this] {
                                      updateMsg("hideall"_k, {}, "widget");
                                      post("execGuide"_k);
                                  },
                              .opened =
                                  [this] {
                                      flagNewOpen = false;
                                      post("opened"_k);
                                  },
                              .closed =
                                  [this] {
                                      updateMsg("showall"_k, {}, "widget");
                                      post("execGuide"_k);
                                  }});
}

}  // namespace app::ui::field
