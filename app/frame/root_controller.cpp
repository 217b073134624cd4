#include "app/frame/root_controller.h"

#include <algorithm>

#include "app/build_settings.h"
#include "app/frame/data_base.h"
#include "app/frame/screen.h"
#include "app/frame/view_base.h"
#include "app/ui/ui_const.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/director.h"
#include "engine/skeleton/skeleton_cache.h"
#include "engine/ui/component.h"

namespace app {

namespace {

const char* const TOWN = "mainscene";
const char* const WAIT_OVERLAY = "loading";
constexpr double OLD_SCENE_GONE = 0.1;

// Pictures that stay in memory are not worth a line each.
bool isKeptAnyway(const std::string& file) {
    return file.find("res/anim/") != file.npos || file.find("res/map/images/map_") != file.npos;
}

}  // namespace

RootController::RootController(const std::vector<ScreenEntry>& screens) : m_screens(screens) {}
RootController::~RootController() = default;

void RootController::follow(std::shared_ptr<RootController> former) {
    former->m_life.end();
    m_former = std::move(former);
}

// --- opening

void RootController::openView(std::string_view name, Value params, Value alias, bool ismulity) {
    if (!ismulity && hasChild(name, alias)) {
        log::info("control_base:openView:already hasChild '%s'; now closed first! ", {name});
        if (name == "guide_pop") return;  // the open tutorial overlay stays
        closeFormer(name, alias);
    }
    const ScreenEntry* found = entry(name);
    if (!found) return log::info("-------------- not find %s", {name});

    if (isNeedRestoreScene(name)) {
        auto town = static_restoreList.front();
        static_restoreList.erase(static_restoreList.begin());
        return town->rebuild();
    }
    found->screen().model()->createModel(*found, std::move(params), std::move(alias), ismulity);
}

const ScreenEntry* RootController::entry(std::string_view name) const {
    auto found = std::ranges::find(m_screens, name, &ScreenEntry::name);
    return found == m_screens.end() ? nullptr : &*found;
}

void RootController::createControl(const std::shared_ptr<controlBase>& control, const ScreenEntry& entry) {
    control->start();
    const Screen screen = entry.screen();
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
                                const std::shared_ptr<eng::Widget>& root) {
    bool leavesTown = static_rootControl && static_rootControl->name() == TOWN && control->name() != TOWN;
    Snapshot snapshot = makeLastSceneSnapshot();
    if (static_rootControl) destroy(static_rootControl);
    static_rootControl = control;
    static_pageId = 0;
    control->m_pageId = static_pageId++;
    replaceScene(root);
    enter(control);
    if (leavesTown) static_restoreList = std::move(snapshot);
}

void RootController::placeLayerScreen(const std::shared_ptr<controlBase>& control,
                                      const std::shared_ptr<eng::Widget>& root, int layer) {
    auto container = getRootWin(layer);
    if (!container) return destroy(control);
    auto& instances = static_ghostChildren[control->name()];
    if (!control->m_model->multiple()) {
        while (!instances.empty()) {
            log::info("---------- closeView");
            destroy(instances.back().control);
        }
    } else if (control->m_model->getAlias().isNone()) {
        // Each instance can be told apart, so that an answer reaches the one that asked.
        control->m_model->m_alias = ++m_lastInstance;
    }
    static_ghostChildren[control->name()].push_back({control, layer});
    control->m_pageId = static_pageId++;
    container->add(root);
    enter(control);
}

void RootController::placePop(const std::shared_ptr<controlBase>& control,
                              const std::shared_ptr<eng::Widget>& root) {
    auto layer = static_rootControl ? getRootWin(control->m_view->getPriority()) : nullptr;
    if (!layer) return destroy(control);

    // The screen was asked for twice while its data was on the way: the later one replaces the earlier.
    if (!control->m_model->multiple()) closeFormer(control->name());

    layer->add(root);
    control->m_pageId = static_pageId++;
    if (Child* open = child(control->name())) {
        addInstance(*open, control);
    } else {
        pushPopStack(control->name());
        m_children.push_back({control->name(), {control}});
        childChanged(control->name(), true, control->takesPartInHud());
    }
    enter(control);
}

void RootController::enter(const std::shared_ptr<controlBase>& control) {
    eng::guarded("entering " + control->name(), [&] {
        control->onUpdate();
        control->m_view->onEnter();
        control->onEnter();
    });
    if (control->m_destroyed) return;
    if (!m_popStack.empty() && control->takesPartInHud()) updateWidgetState();
    if (isNeedRestoreScene(control->name())) restoreScene();
}

// --- closing

void RootController::closeView(std::string_view name, Value alias) {
    if (const Child* open = child(name)) {
        auto instances = open->instances;
        for (const auto& control : instances)
            if (alias.isNone() || !open->aliased || control->m_model->getAlias() == alias) destroy(control);
        return;
    }
    auto layer = static_ghostChildren.find(name);
    if (layer == static_ghostChildren.end()) return;
    auto instances = layer->second;
    for (const auto& [control, number] : instances)
        if (alias.isNone() || control->m_model->getAlias() == alias) destroy(control);
}

// Makes room for a screen that is opened once. Instances that were opened beside others stay: they have
// something of their own to ask.
void RootController::closeFormer(std::string_view name, const Value& alias) {
    const Child* open = child(name);
    if (!open) return closeView(name, alias);
    auto instances = open->instances;
    for (const auto& control : instances)
        if (!control->m_model->multiple() && (alias.isNone() || control->m_model->getAlias() == alias))
            destroy(control);
}

void RootController::destroy(std::shared_ptr<controlBase> control) {
    if (control->m_destroyed) return;
    control->m_destroyed = true;
    const std::string name = control->name();
    log::info("[control_base] destroy control %s", {name});
    eng::guarded("closing " + name, [&] { control->onDestroy(); });

    eng::context().scheduler->stop(control->m_enterId);
    control->m_msg = nullptr;
    control->m_timerList.clear();
    control->m_life.end();

    if (control == static_rootControl) {
        cleanPopStack();
        static_rootControl = nullptr;
    }
    if (control->m_view) eng::guarded("closing the view of " + name, [&] { control->m_view->destroy(); });
    eng::guarded("closing the model of " + name, [&] { control->m_model->onDestroy(); });
    control->m_model->m_life.end();
    removeInstance(control);

    // The handler that closed the screen may still be running in it: it goes with the next frame.
    eng::context().scheduler->after(0, [control] {});
}

void RootController::cleanPopStack() {
    while (!m_children.empty()) closeView(std::string(m_children.back().name));
}

void RootController::closeAll() {
    if (static_rootControl) destroy(static_rootControl);
    while (!static_ghostChildren.empty()) closeView(std::string(static_ghostChildren.begin()->first));
}

void RootController::removeInstance(const std::shared_ptr<controlBase>& control) {
    const std::string& name = control->name();
    if (auto layer = static_ghostChildren.find(name); layer != static_ghostChildren.end()) {
        std::erase_if(layer->second, [&](const LayerScreen& screen) { return screen.control == control; });
        if (layer->second.empty()) static_ghostChildren.erase(layer);
    }
    Child* open = child(name);
    if (!open || std::erase(open->instances, control) == 0) return;
    removePopStack(name);
    if (!open->instances.empty()) return;
    std::erase_if(m_children, [&](const Child& entry) { return entry.name == name; });
    childChanged(name, false, control->takesPartInHud());
}

void RootController::addInstance(Child& open, const std::shared_ptr<controlBase>& control) {
    auto number = [](const std::shared_ptr<controlBase>& instance, int fallback) {
        if (instance->m_model->m_alias.isNone()) instance->m_model->m_alias = fallback;
    };
    if (!open.aliased) number(open.instances.front(), 1);
    open.aliased = true;
    number(control, static_cast<int>(open.instances.size()) + 1);
    open.instances.push_back(control);
}

// --- what is open

RootController::Child* RootController::child(std::string_view name) {
    auto found =
        std::find_if(m_children.begin(), m_children.end(), [&](const Child& c) { return c.name == name; });
    return found == m_children.end() ? nullptr : &*found;
}

const RootController::Child* RootController::child(std::string_view name) const {
    return const_cast<RootController*>(this)->child(name);
}

bool RootController::hasChild(std::string_view name, const Value& alias) const {
    if (!static_rootControl) return false;
    if (const Child* open = child(name)) {
        if (alias.isNone()) return true;
        return open->aliased &&
               std::any_of(open->instances.begin(), open->instances.end(),
                           [&](const auto& control) { return control->m_model->getAlias() == alias; });
    }
    return static_ghostChildren.contains(name);
}

std::shared_ptr<controlBase> RootController::find(std::string_view name, const Value& alias) const {
    auto wanted = [&](const std::shared_ptr<controlBase>& control) {
        return alias.isNone() || control->m_model->getAlias() == alias;
    };
    if (static_rootControl && static_rootControl->name() == name) return static_rootControl;
    if (const Child* open = child(name)) {
        auto found = std::find_if(open->instances.begin(), open->instances.end(), wanted);
        return found == open->instances.end() ? nullptr : *found;
    }
    auto layer = static_ghostChildren.find(name);
    if (layer == static_ghostChildren.end()) return nullptr;
    for (auto screen = layer->second.rbegin(); screen != layer->second.rend(); ++screen)
        if (wanted(screen->control)) return screen->control;
    return nullptr;
}

void RootController::skipToView(controlBase& caller, std::string_view name, Value params) {
    auto self = caller.shared_from_this();
    if (!hasChild(name))
        openView(name, params);
    else if (name == "mine")
        updateMsg(Key(ui_const::MSG_WILD::MOVE_TO_SLOT), params["map_id"_k], name);
    if (caller.name() != "widget") destroy(self);
}

// --- messages

void RootController::updateMsg(Key msg, Value data, std::string_view to, Value alias, bool immediately,
                               controlBase* sender) {
    if (to == "parent") {
        if (static_rootControl)
            static_rootControl->receive({msg, std::move(data)}, false);
        else if (sender)
            sender->receive({msg, std::move(data)}, false);
        return;
    }
    if (const Child* open = child(to)) {
        auto instances = open->instances;
        bool all = alias.isNone() || !open->aliased;
        for (const auto& control : instances)
            if (all || control->m_model->getAlias() == alias) control->receive({msg, data}, immediately);
        return;
    }
    if (static_ghostChildren.contains(to))
        if (auto control = find(to, alias)) control->receive({msg, std::move(data)}, immediately);
}

// --- pop stack and notices

void RootController::pushPopStack(const std::string& name) {
    if (name == WAIT_OVERLAY) return;
    removePopStack(name);
    m_popStack.push_back(name);
}

std::string RootController::getPopStackSed() const {
    return m_popStack.size() < 2 ? "" : m_popStack[m_popStack.size() - 2];
}

void RootController::removePopStack(std::string_view name) { std::erase(m_popStack, name); }

void RootController::childChanged(const std::string& name, bool opened, bool updatesHud) {
    if (name == WAIT_OVERLAY) return;
    if (!opened) {
        event_mgr->dispatchEvent(UI_EVENT::POPVIEW_CLOSE, name);
        if (updatesHud) updateWidgetState();
    }
    updateMsg(getPopStackTop() == "home" ? "openScroll"_k : "closeScroll"_k, name, "home");
}

void RootController::updateView() {
    eng::context().scheduler->after(
        0,
        [this] {
            std::vector<std::shared_ptr<controlBase>> open{static_rootControl};
            for (const Child& one : m_children)
                open.insert(open.end(), one.instances.begin(), one.instances.end());
            for (const auto& control : open)
                if (control && !control->m_destroyed) control->onUpdate();
        },
        m_life.alive());
}

void RootController::updateWidgetState() {
    const controlBase* shown = static_rootControl.get();
    for (auto name = m_popStack.rbegin(); name != m_popStack.rend(); ++name) {
        const Child* open = child(*name);
        if (!open || open->aliased || !open->instances.front()->takesPartInHud()) continue;
        shown = open->instances.front().get();
        break;
    }
    Value areas = Value::list();
    if (shown)
        for (const std::string& area : shown->widgetState()) areas.push(area);
    updateMsg("updateState"_k, areas, "widget", {}, true);
}

// --- the town's snapshot

RootController::Snapshot RootController::makeLastSceneSnapshot() const {
    if (!static_rootControl || static_rootControl->name() != TOWN) return {};
    std::vector<std::shared_ptr<controlBase>> pops;
    for (const Child& open : m_children)
        if (!open.aliased && open.name != WAIT_OVERLAY) pops.push_back(open.instances.front());
    std::sort(pops.begin(), pops.end(),
              [](const auto& a, const auto& b) { return a->pageId() < b->pageId(); });

    Snapshot models{static_rootControl->m_model};
    for (const auto& control : pops) models.push_back(control->m_model);
    return models;
}

bool RootController::isNeedRestoreScene(std::string_view name) const {
    return name == TOWN && !static_restoreList.empty();
}

void RootController::restoreScene() {
    Snapshot models = std::exchange(static_restoreList, {});
    for (const auto& model : models) {
        log::info("[oo_controlBase RestoreScene]open View Model:%s", {model->getName()});
        model->rebuild();
    }
}

// --- the engine's scene

std::shared_ptr<eng::Component> RootController::getRootWin(int layer) const {
    if (auto found = m_layers.layer(layer)) return found;
    log::error("层级优先级参数不支持:%s", {layer});
    return nullptr;
}

// The new scene enters while this runs. Layer screens outlive the change.
void RootController::replaceScene(const std::shared_ptr<eng::Widget>& component) {
    UiLayers::Content content{{ui_const::Layer_NORMAL, component}};
    for (const auto& [name, instances] : static_ghostChildren)
        for (const LayerScreen& screen : instances)
            content.emplace_back(screen.layer, screen.control->viewOf()->getRootView());
    m_layers.replaceScene(content);
    eng::Scheduler& scheduler = *eng::context().scheduler;
    if (m_former) scheduler.after(0, [former = std::exchange(m_former, nullptr)] {});
    // The old scene holds its pictures until the frame has ended.
    scheduler.after(
        OLD_SCENE_GONE, [this] { freeMemory(); }, m_life.alive());
}

void RootController::freeAllMemory() {
    eng::context().skeletons->purge();
    eng::context().director->purgeCaches();
}

void RootController::freeMemory() {
    log::info("control_base:freeMemory ========>>>");
    eng::context().skeletons->freeUnused();  // first: they hold pictures
    eng::context().textures->freeUnused();
    if (build_settings().DEBUG < 2) return;
    for (const std::string& file : eng::context().textures->list())
        if (!isKeptAnyway(file)) log::info("%s", {file});
}

}  // namespace app
