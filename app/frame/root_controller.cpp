/*
 * Leads screens from the wish to open them to their end. openView starts a model, which waits for
 * its data and then calls createControl; that builds the view and places it as scene, layer screen
 * or pop-up before enter runs the hooks. destroy is the one way out, and it also ends what the
 * screen was still waiting for. Leaving a scene that is remembered stores a snapshot in
 * static_restoreList, from which comeBack and restore build the scene and its windows again. What
 * is open is kept in m_open, and what still waits in m_waiting.
 */
#include "app/frame/root_controller.h"

#include <algorithm>

#include "app/frame/acting.h"
#include "app/frame/screen.h"
#include "app/frame/screen_model.h"
#include "app/frame/view_base.h"
#include "app/utils/build_settings.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/draw/textures.h"
#include "engine/scene/backdrop.h"
#include "engine/scene/director.h"
#include "engine/skeleton/skeleton_cache.h"
#include "engine/ui/component.h"
#include "engine/ui/package.h"

namespace app {

namespace {

// Seconds until unused memory is freed. destroy holds a closed control until the next frame, and
// its pictures count as used for that long.
constexpr double CLOSED_IS_GONE = 0.1;

// A window darkens what lies behind it.
bool darkens(const viewBase& view) {
    const auto backing = view.getRootView()->child("gray_bg");
    return backing && backing->visible();
}

// Pictures that stay in memory are not worth a line each.
bool isKeptAnyway(const std::string& file) {
    return file.find("res/anim/") != file.npos || file.find("res/map/images/map_") != file.npos;
}

void freeUnused() {
    log::info("control_base:freeMemory ========>>>");
    eng::context().skeletons->freeUnused();  // first: they hold pictures
    eng::context().textures->freeUnused();
    if (build_settings().DEBUG < 2) return;
    for (const std::string& file : eng::context().textures->list())
        if (!isKeptAnyway(file)) log::info("%s", {file});
}

}  // namespace

RootController::RootController(const std::vector<ScreenEntry>& screens) : m_screens(screens) {}
RootController::~RootController() = default;

void RootController::follow(std::shared_ptr<RootController> former) {
    // Ends what is tied to the former controller's life at once, but keeps the object until
    // replaceScene has put up the first new scene.
    former->m_life.end();
    m_former = std::move(former);
}

// --- opening

void RootController::openView(std::string_view name, Value params, Value alias, bool ismulity,
                              controlBase* asker) {
    const ScreenEntry* found = entry(name);
    if (!found)
        return eng::warnOnce("no screen is called \"" + std::string(name) +
                             "\": app/screens.def has them all");
    const Screen screen = found->screen();
    if (!ismulity) {
        if (hasChild(name, alias)) {
            log::info("control_base:openView:already hasChild '%s'; now closed first! ", {name});
            // Returns before stopWaiting, so a screen that stays open leaves a waiting model of
            // the same name alone.
            if (screen.layout.staysOpen) return;
            closeSingle(name, alias);
        }
        stopWaiting(name, alias);  // the later wish takes the place of the earlier
    }
    // For the remembered scene the snapshot's params and alias are used, and those given here are
    // dropped.
    if (isNeedRestoreScene(name)) return comeBack(*static_restoreList.scene);
    start(screen.model(), *found, std::move(params), std::move(alias), ismulity, asker);
}

// --- waiting for data

void RootController::start(const std::shared_ptr<ScreenModel>& model, const ScreenEntry& entry, Value params,
                           Value alias, bool multiple, controlBase* asker) {
    // The numbers only rise, so comparing two of them tells which screen was asked for later.
    model->m_number = ++m_asked;
    model->m_askedIn = Acting::handler();
    model->m_askedFrom = askerOf(asker ? asker : Acting::screen());
    model->createModel(entry, std::move(params), std::move(alias), multiple);
    // A model that needed no answer has made its control inside createModel and has nothing to
    // wait for.
    if (model->m_control.lock()) return;

    // The list doesn't keep models alive, so entries whose request was dropped are cleared out
    // here.
    std::erase_if(m_waiting, [](const auto& one) { return one.expired(); });
    m_waiting.push_back(model);
}

// The window that asked. One that has closed already speaks for the one that had opened it: so a question
// that has been answered, and a window that makes room for another.
std::shared_ptr<controlBase> RootController::askerOf(controlBase* screen) const {
    // If A opened B, and B closes and then asks for C, the walk goes from B to A, and C belongs to
    // A.
    auto asker = screen ? screen->shared_from_this() : nullptr;
    while (asker && asker->m_destroyed) asker = asker->m_model->m_askedFrom.lock();
    // The scene is recorded as no asker. Its wishes therefore don't end in forgetWishesOf;
    // isStillWanted judges them by the scene that is open then.
    return asker == m_open.scene ? nullptr : asker;
}

// Whoever asked for a screen may have left the place meanwhile: gone to another scene, or to a window that
// covers this one.
bool RootController::isStillWanted(const ScreenModel& model) const {
    // A waiting model of number 5 is outdated by a scene of number 7 with another name, but not by
    // one of number 3, which was there before it.
    auto leadsAway = [&](const std::shared_ptr<controlBase>& open) {
        return open->m_model->m_number > model.m_number && open->name() != model.getName();
    };
    if (!model.m_life.alive() || (m_open.scene && leadsAway(m_open.scene))) return false;
    // An ordered model is measured against the scene only; windows that cover the place don't stop
    // it.
    if (model.m_ordered) return true;
    for (const auto& pop : m_open.pops())
        if (pop->m_view && pop->m_view->m_layout.covers && leadsAway(pop)) return false;
    return true;
}

void RootController::stopWaiting(std::string_view name, const Value& alias) {
    // Ending the life marks the model as unwanted without touching the list. Models that have a
    // control are left to destroy, and those that may be open several times don't replace each
    // other.
    for (const auto& waiting : m_waiting)
        if (auto model = waiting.lock(); model && !model->m_control.lock() && model->getName() == name &&
                                         !model->multiple() && (alias.isNone() || model->getAlias() == alias))
            model->m_life.end();
}

// What was asked for in a window that closes has no place any more.
void RootController::forgetWishesOf(const std::shared_ptr<controlBase>& control) {
    for (const auto& waiting : m_waiting) {
        auto model = waiting.lock();
        if (!model || model->m_ordered || model->m_control.lock() || model->m_askedFrom.lock() != control)
            continue;
        // The warning is for a wish and a closing within the same handler. When they come from
        // different handlers the wait ends without a word.
        if (model->m_life.alive() && model->m_askedIn != 0 && model->m_askedIn == Acting::handler())
            eng::warnOnce(control->name() + " asks for " + model->getName() +
                          " and closes, which ends its wait: use replaceBy");
        model->m_life.end();
    }
}

// Models keep the pointer as m_entry, so the list of screens must stay in place as long as they
// live.
const ScreenEntry* RootController::entry(std::string_view name) const {
    auto found = std::ranges::find(m_screens, name, &ScreenEntry::name);
    return found == m_screens.end() ? nullptr : &*found;
}

// The order matters: the control starts before its view exists, and m_view is set before
// createView, so that destroy can take down the view as well if no root comes of it.
void RootController::createControl(const std::shared_ptr<controlBase>& control, const ScreenEntry& entry) {
    const Screen screen = entry.screen();
    control->_widgetState = screen.layout.hud;
    control->start();
    auto view = screen.view();
    view->attach(control, screen.layout);
    control->m_view = view;
    auto root = view->createView();
    if (!root) return destroy(control);

    if (view->getType() == ViewType::Scene) return placeScene(control, root);
    if (int layer = view->layerOfScreen(); layer != LAYER_NONE) return placeLayerScreen(control, root, layer);
    placePop(control, root);
}

void RootController::placeScene(const std::shared_ptr<controlBase>& control,
                                const eng::Ref<eng::Widget>& root) {
    const auto former = m_open.scene;
    // Has to be taken before the former scene is destroyed, since that closes the pop-ups which
    // the snapshot lists.
    Snapshot snapshot = makeLastSceneSnapshot();
    const bool leavesTown = snapshot.scene && control->name() != snapshot.scene->entry->name;
    if (former) destroy(former);
    m_open.scene = control;
    replaceScene(root);
    enter(control);
    // Stored only after enter, which may still need the old list to restore the windows of the
    // scene that has just come. A scene that is merely opened again leaves no snapshot.
    if (leavesTown) static_restoreList = std::move(snapshot);
}

void RootController::placeLayerScreen(const std::shared_ptr<controlBase>& control,
                                      const eng::Ref<eng::Widget>& root, int layer) {
    auto container = getRootWin(layer);
    if (!container) return destroy(control);
    // No alias is given, so whatever the alias, an earlier instance that is opened once makes
    // room.
    if (!control->m_model->multiple()) closeSingle(control->name());
    m_open.addLayerScreen(control, layer);
    container->add(root);
    enter(control);
}

void RootController::placePop(const std::shared_ptr<controlBase>& control,
                              const eng::Ref<eng::Widget>& root) {
    // A pop-up needs a scene to stand on; if the scene has gone while the data was on the way, the
    // control is given up.
    auto layer = m_open.scene ? getRootWin(control->m_view->getPriority()) : nullptr;
    if (!layer) return destroy(control);
    // It may have been asked for twice while its data was on the way: the later one replaces the earlier.
    if (!control->m_model->multiple()) closeSingle(control->name(), control->m_model->getAlias());
    layer->add(root);
    // After this a quick second tap on a button that leaves no longer passes for a repeat of the
    // first. The wait overlay doesn't count as a window here.
    if (control->name() != OpenScreens::WAIT_OVERLAY) m_taps.windowOpened();
    if (m_open.addPop(control)) childChanged(*control, true);
    enter(control);
}

void RootController::enter(const std::shared_ptr<controlBase>& control) {
    eng::guarded("entering " + control->name(), [&] {
        control->onUpdate();
        control->m_view->onEnter();
        control->onEnter();
        // The turns are taken out of the model first, so the loop runs over a list that nothing
        // can change meanwhile.
        for (const ScreenMessage& turn : std::exchange(control->m_model->m_turns, {}))
            control->receive(turn, true);
    });
    // One of the hooks may have closed the screen again.
    if (control->m_destroyed) return;
    if (!popStack().empty() && control->takesPartInHud()) updateWidgetState();
    // The list is emptied before the windows return, so it is used just once.
    if (isNeedRestoreScene(control->name())) restore(std::exchange(static_restoreList, {}).pops);
}

// --- closing

void RootController::closeView(std::string_view name, Value alias) {
    stopWaiting(name, alias);
    // named returns a list of its own, which stays whole while destroy takes the controls out of
    // m_open.
    for (const auto& control : m_open.named(name, alias)) destroy(control);
}

// Makes room for a screen that is opened once. Instances under another alias stay, and those that were opened
// beside others: they have something of their own to ask.
void RootController::closeSingle(std::string_view name, const Value& alias) {
    for (const auto& control : m_open.named(name))
        if (!control->m_model->multiple() && (alias.isNone() || control->m_model->getAlias() == alias))
            destroy(control);
}

// Takes the pointer by value, so the control lives on through all the steps even when m_open lets
// go of it.
void RootController::destroy(std::shared_ptr<controlBase> control) {
    if (control->m_destroyed) return;
    // Set before the hooks run: one that closes the same screen again returns at the check above
    // instead of going round.
    control->m_destroyed = true;
    const std::string name = control->name();
    log::info("[control_base] destroy control %s", {name});
    eng::guarded("closing " + name, [&] { control->onDestroy(); });

    eng::context().scheduler->stop(control->m_enterId);
    control->m_msg = nullptr;
    control->m_timerList.clear();
    control->m_life.end();
    forgetWishesOf(control);

    if (control == m_open.scene) {
        // The pop-ups close while the scene is still set, the last in the list first.
        cleanPopStack();
        m_open.scene = nullptr;
    } else {
        stopWaiting(name, control->m_model->getAlias());  // it may have been about to come anew
    }
    if (control->m_view) eng::guarded("closing the view of " + name, [&] { control->m_view->destroy(); });
    eng::guarded("closing the model of " + name, [&] { control->m_model->onDestroy(); });
    control->m_model->m_life.end();
    if (m_open.remove(control)) childChanged(*control, false);

    // The handler that closed the screen may still be running in it: it goes with the next frame.
    eng::context().scheduler->after(0, [control] {});
}

void RootController::cleanPopStack() {
    // The list is fetched anew each round, because closing one window may close or open others.
    for (;;) {
        const auto pops = m_open.pops();
        // One that is being closed already, and so has led here, goes by itself.
        auto last =
            std::find_if(pops.rbegin(), pops.rend(), [](const auto& pop) { return !pop->m_destroyed; });
        if (last == pops.rend()) return;
        destroy(*last);
    }
}

void RootController::closeAbove(std::string_view name) {
    const std::vector<std::string> open = popStack();
    // With [bag, item, tip] open and bag given, tip closes first and then item. A name that isn't
    // in the stack closes them all.
    for (auto pop = open.rbegin(); pop != open.rend() && *pop != name; ++pop) closeView(*pop);
}

void RootController::makeFront(std::string_view pop) {
    closeAbove(pop);
    // What this window has asked for would otherwise still open above it.
    forgetWishesOf(find(pop));
}

void RootController::closeAll() {
    if (m_open.scene) destroy(m_open.scene);
    // Runs over a copy, since destroy removes each screen from the list.
    for (const auto& [control, layer] : std::vector(m_open.layerScreens())) destroy(control);
}

void RootController::skipToView(controlBase& caller, std::string_view name, Value params) {
    // A layer screen stays open when it leads elsewhere. A pop-up goes first, so one that skips to
    // its own name is opened anew unless another instance is there.
    if (caller.m_view->layerOfScreen() == LAYER_NONE) destroy(caller.shared_from_this());
    if (!hasChild(name)) return openView(name, params);
    closeAbove(name);
    if (params.has("map_id"_k))  // for a screen that shows places
        updateMsg(Key(ui_const::MSG_WILD::MOVE_TO_SLOT), params["map_id"_k], name);
}

// --- messages

void RootController::updateMsg(Key msg, Value data, std::string_view to, Value alias, bool immediately,
                               controlBase* sender) {
    // The scene is reached under this name only, and its message is never delivered immediately; a
    // scene's own name finds nobody below.
    if (to == "parent") {
        controlBase* scene = m_open.scene ? m_open.scene.get() : sender;
        if (scene) scene->receive({msg, std::move(data)}, false);
    } else if (m_open.hasPop(to)) {
        for (const auto& control : m_open.named(to, alias)) control->receive({msg, data}, immediately);
    } else if (auto control = m_open.find(to, alias); control && control != m_open.scene) {
        control->receive({msg, std::move(data)}, immediately);
    }
}

// The list is separate from m_open, so receivers may open and close screens while a message goes
// round.
std::vector<std::shared_ptr<controlBase>> RootController::allOpen() const {
    auto all = m_open.pops();
    if (m_open.scene) all.insert(all.begin(), m_open.scene);
    for (const auto& [control, layer] : m_open.layerScreens()) all.push_back(control);
    return all;
}

void RootController::announce(Key msg, const Value& data, bool immediately) {
    for (const auto& control : allOpen())
        if (control->hears(msg)) control->receive({msg, data, true}, immediately);
}

void RootController::announceState(Key msg, const Value& data, const Value& of) {
    for (const auto& control : allOpen())
        if (control->hears(msg)) control->receiveState({msg, data, true}, of);
}

// --- notices

std::string RootController::getPopStackSed() const {
    return popStack().size() < 2 ? "" : popStack()[popStack().size() - 2];
}

void RootController::childChanged(const controlBase& control, bool opened) {
    if (control.name() == OpenScreens::WAIT_OVERLAY) return;
    if (!opened) {
        event_mgr->dispatchEvent(UI_EVENT::POPVIEW_CLOSE, control.name());
        if (control.takesPartInHud()) updateWidgetState();
    }
    // A window that scrolls does so only while it is on top.
    for (const auto& pop : m_open.pops()) {
        // Of the windows that hear these messages, the top one may scroll and all others stop.
        const Key msg = pop->name() == getPopStackTop() ? "openScroll"_k : "closeScroll"_k;
        if (pop->hears(msg)) pop->receive({msg, control.name()}, false);
    }
    // A place stands still behind a window, and isn't drawn below what fills the screen.
    using Shows = eng::Backdrop::Shows;
    Shows shows = Shows::All;
    auto tell = [&](controlBase& place) {
        if (place.hears("shows"_k)) place.receive({"shows"_k, static_cast<int>(shows)}, true);
    };
    const auto pops = m_open.pops();
    // From the top down, each is told what the windows above leave visible, before its own effect
    // is added. With a darkening dialog over a window that covers, the dialog gets All, the window
    // Picture and the scene Nothing.
    for (auto pop = pops.rbegin(); pop != pops.rend(); ++pop) {
        tell(**pop);
        const viewBase& view = *(*pop)->m_view;
        const bool fadesIn = view.m_layout.transfer;
        // A covering window that fades in lets the place below be seen meanwhile, so that keeps
        // its picture.
        if (view.m_layout.covers && !fadesIn)
            shows = Shows::Nothing;
        else if (shows == Shows::All && (view.m_layout.covers || darkens(view)))
            shows = Shows::Picture;
    }
    if (m_open.scene) tell(*m_open.scene);
}

void RootController::addLoading(Value protoIds) {
    openView(OpenScreens::WAIT_OVERLAY, Value::map({{"ids", std::move(protoIds)}}));
}

void RootController::updateView() {
    auto update = [this] {
        if (m_open.scene) m_open.scene->onUpdate();
        for (const auto& control : m_open.pops()) control->onUpdate();
    };
    // Waits for the next frame, so changes made in the present handler are in by then. Layer
    // screens aren't updated.
    eng::context().scheduler->after(0, update, m_life.alive());
}

// The topmost window that takes part decides which areas show, and the scene does if there is
// none. A name that was opened twice is passed over, because single finds nothing for it.
void RootController::updateWidgetState() {
    auto shown = m_open.scene;
    for (auto name = popStack().rbegin(); name != popStack().rend(); ++name) {
        const auto pop = m_open.single(*name);
        if (!pop || !pop->takesPartInHud()) continue;
        shown = pop;
        break;
    }
    Value areas = Value::list();
    if (shown)
        for (const std::string& area : shown->widgetState()) areas.push(area);
    announce("updateState"_k, areas, true);
}

// --- the town's snapshot

RootController::Remembered RootController::remember(const ScreenModel& model) {
    const auto asker = model.m_askedFrom.lock();
    // A layer screen outlives the scene and isn't in the snapshot, so what it asked for is
    // remembered as standing by itself.
    const bool belongs = asker && !asker->m_destroyed && asker->m_view->layerOfScreen() == LAYER_NONE;
    return {model.m_entry, model.m_params, model.m_alias, model.m_data, belongs ? asker->name() : "",
            model.m_turns};
}

RootController::Snapshot RootController::makeLastSceneSnapshot() const {
    if (!m_open.scene || !m_open.scene->m_view->m_layout.remembers) return {};
    Snapshot snapshot{remember(*m_open.scene->m_model), {}};
    // The pop-ups are noted from the bottom up, which is the order in which restore needs them.
    for (const std::string& name : popStack())
        if (auto pop = m_open.single(name); pop && !pop->m_destroyed && pop->m_view->m_layout.comesBack)
            snapshot.pops.push_back(remember(*pop->m_model));
    return snapshot;
}

bool RootController::isNeedRestoreScene(std::string_view name) const {
    return static_restoreList.scene && static_restoreList.scene->entry->name == name;
}

// The answer is old by now: it builds the screen again, but the player's state and the clock have moved on.
void RootController::comeBack(const Remembered& screen) {
    auto model = screen.entry->screen().model();
    // With the old answer in place the model builds its screen without a request. One with
    // m_duress starts empty and so asks again.
    if (!model->m_duress) model->m_data = screen.data;
    model->m_turns = screen.turns;
    start(model, *screen.entry, screen.params, screen.alias, false);
}

// A screen that hears "outdated" brings itself up to date and needn't be built again.
bool RootController::opensAnew(const controlBase& pop) {
    return pop.m_model->m_duress && !pop.hears("outdated"_k);
}

void RootController::renewScreens() {
    announce("outdated"_k);
    std::vector<Remembered> pops = makeLastSceneSnapshot().pops;
    const auto isOutdated = [this](const Remembered& pop) { return opensAnew(*find(pop.entry->name)); };
    // With [a, b, c] open and only b outdated, b and c are left: c has to be put back above the
    // new b.
    pops.erase(pops.begin(), std::ranges::find_if(pops, isOutdated));  // what lies below stays where it is
    if (pops.empty()) return;
    const auto open = m_open.pops();
    std::vector<std::string> settled = popStack();  // whoever opened them may do so again
    // Among the windows above the first outdated one, those that don't come back are sorted: one
    // that stands by itself is taken off the settled names and so ends on top, one that another
    // window opened is closed.
    for (auto pop = open.rbegin(); (*pop)->name() != pops.front().entry->name; ++pop) {
        if ((*pop)->m_view->m_layout.comesBack) continue;
        if (remember(*(*pop)->m_model).askedFrom.empty())
            std::erase(settled, (*pop)->name());
        else
            destroy(*pop);
    }
    restore(std::move(pops), std::move(settled));
}

// In their old order, each once the one before it has got its data. What belongs to a window comes back with
// it or not at all. Windows that are renewed are still open: one that has closed meanwhile stays closed, and
// what isn't among the `settled` stays above all.
void RootController::restore(std::vector<Remembered> pops, std::vector<std::string> settled) {
    const bool renews = !settled.empty();
    struct Return {
        std::vector<Remembered> pops;
        std::size_t next = 0;
        std::string last = {};  // its data may still be on the way
    };
    // The progress is shared because isComplete is copied into the timer, and both copies must go
    // on from the same place.
    auto all = std::make_shared<Return>(Return{std::move(pops)});
    if (renews) m_renewal = all;
    auto isComplete = [this, all, renews, settled = std::move(settled)] {
        for (;;) {
            const auto last = find(all->last);  // it may open others by itself
            // Waits for the last window's own data and for whatever that window has asked for in
            // turn, so the next one doesn't come in between.
            const bool waits = std::ranges::any_of(m_waiting, [&](const auto& one) {
                const auto model = one.lock();
                return model && !model->m_control.lock() && model->m_life.alive() &&
                       (model->getName() == all->last || (last && model->m_askedFrom.lock() == last));
            });
            if (waits) return false;
            if (all->next == all->pops.size()) {
                if (renews)
                    for (const std::string& name : std::vector(popStack()))
                        if (std::ranges::find(settled, name) == settled.end()) raise(find(name));
                return true;
            }
            const Remembered& pop = all->pops[all->next++];
            const auto asker = find(pop.askedFrom), open = find(pop.entry->name);
            if ((!asker && !pop.askedFrom.empty()) || (renews && !open)) continue;
            // A window that isn't outdated is only moved to the top and keeps its state.
            if (open && !opensAnew(*open)) {
                raise(open);
                continue;
            }
            log::info("[oo_controlBase RestoreScene]open View Model:%s", {pop.entry->name});
            // comeBack names no asker, so start takes the one that is acting; this ties the window
            // to its opener again.
            const Acting acting(asker);
            comeBack(pop);
            all->last = pop.entry->name;
        }
    };
    // If no data has to be awaited, everything is back already and no timer is needed.
    if (isComplete()) return;
    // The callback needs the id to stop itself, but the id is known only once the timer has been
    // made. The timer is tied to the scene, so leaving the scene ends the return.
    auto timer = std::make_shared<eng::TimerId>(0);
    *timer = eng::context().scheduler->every(
        0,
        [isComplete, timer](double) {
            if (isComplete()) eng::context().scheduler->stop(*timer);
        },
        m_open.scene->life().alive());
}

void RootController::raise(const std::shared_ptr<controlBase>& pop) {
    const auto& root = pop->m_view->getRootView();
    // Adding the root again under its own order brings it in front of its neighbours; the lists in
    // m_open follow, and then the others learn who is on top.
    root->parent()->add(root, root->order());
    m_open.raise(pop->name());
    childChanged(*pop, true);
}

// --- the engine's scene

eng::Ref<eng::Component> RootController::getRootWin(int layer) const {
    if (auto found = m_layers.layer(layer)) return found;
    log::error("层级优先级参数不支持:%s", {layer});
    return nullptr;
}

// The new scene enters while this runs. Layer screens outlive the change.
void RootController::replaceScene(const eng::Ref<eng::Widget>& component) {
    // The roots of the layer screens are handed to the new scene together with its own, which is
    // how they stay visible.
    UiLayers::Content content{{ui_const::Layer_NORMAL, component}};
    for (const auto& [control, layer] : m_open.layerScreens())
        content.emplace_back(layer, control->viewOf()->getRootView());
    m_layers.replaceScene(content);
    eng::Scheduler& scheduler = *eng::context().scheduler;
    // The former controller is let go one frame later, when the new scene is in place.
    if (m_former) scheduler.after(0, [former = std::exchange(m_former, nullptr)] {});
    freeMemory();
}

// Empties the caches at once, without the delay of freeMemory. The skeletons go first, because
// they hold pictures.
void RootController::freeAllMemory() {
    eng::context().skeletons->purge();
    eng::Package::forgetImages();
    eng::context().director->purgeCaches();
}

// What closes now holds its pictures until the frame has ended.
void RootController::freeMemory() {
    eng::context().scheduler->after(CLOSED_IS_GONE, freeUnused, m_life.alive());
}

}  // namespace app
