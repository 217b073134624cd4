#include "app/frame/root_controller.h"

#include <algorithm>

#include "app/frame/screen.h"
#include "app/frame/screen_model.h"
#include "app/frame/view_base.h"
#include "app/utils/build_settings.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/draw/textures.h"
#include "engine/scene/director.h"
#include "engine/skeleton/skeleton_cache.h"
#include "engine/ui/component.h"

namespace app {

namespace {

const char* const TOWN = "mainscene";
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
        closeSingle(name, alias);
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
                                const std::shared_ptr<eng::Widget>& root) {
    const auto former = m_open.scene;
    const bool leavesTown = former && former->name() == TOWN && control->name() != TOWN;
    Snapshot snapshot = makeLastSceneSnapshot();
    if (former) destroy(former);
    m_open.scene = control;
    replaceScene(root);
    enter(control);
    if (leavesTown) static_restoreList = std::move(snapshot);
}

void RootController::placeLayerScreen(const std::shared_ptr<controlBase>& control,
                                      const std::shared_ptr<eng::Widget>& root, int layer) {
    auto container = getRootWin(layer);
    if (!container) return destroy(control);
    closeFormer(*control);
    m_open.addLayerScreen(control, layer);
    container->add(root);
    enter(control);
}

void RootController::placePop(const std::shared_ptr<controlBase>& control,
                              const std::shared_ptr<eng::Widget>& root) {
    auto layer = m_open.scene ? getRootWin(control->m_view->getPriority()) : nullptr;
    if (!layer) return destroy(control);
    closeFormer(*control);
    layer->add(root);
    if (m_open.addPop(control)) childChanged(*control, true);
    enter(control);
}

// The screen was asked for twice while its data was on the way: the later one replaces the earlier.
void RootController::closeFormer(const controlBase& control) {
    if (!control.m_model->multiple()) closeSingle(control.name());
}

void RootController::enter(const std::shared_ptr<controlBase>& control) {
    eng::guarded("entering " + control->name(), [&] {
        control->onUpdate();
        control->m_view->onEnter();
        control->onEnter();
    });
    if (control->m_destroyed) return;
    if (!popStack().empty() && control->takesPartInHud()) updateWidgetState();
    if (isNeedRestoreScene(control->name())) restoreScene();
}

// --- closing

void RootController::closeView(std::string_view name, Value alias) {
    for (const auto& control : m_open.named(name, alias)) destroy(control);
}

// Makes room for a screen that is opened once. Instances that were opened beside others stay: they have
// something of their own to ask.
void RootController::closeSingle(std::string_view name, const Value& alias) {
    for (const auto& control : m_open.named(name, alias))
        if (!control->m_model->multiple()) destroy(control);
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

    if (control == m_open.scene) {
        cleanPopStack();
        m_open.scene = nullptr;
    }
    if (control->m_view) eng::guarded("closing the view of " + name, [&] { control->m_view->destroy(); });
    eng::guarded("closing the model of " + name, [&] { control->m_model->onDestroy(); });
    control->m_model->m_life.end();
    if (m_open.remove(control)) childChanged(*control, false);

    // The handler that closed the screen may still be running in it: it goes with the next frame.
    eng::context().scheduler->after(0, [control] {});
}

void RootController::cleanPopStack() {
    for (;;) {
        const auto pops = m_open.pops();
        // One that is being closed already, and so has led here, goes by itself.
        auto last =
            std::find_if(pops.rbegin(), pops.rend(), [](const auto& pop) { return !pop->m_destroyed; });
        if (last == pops.rend()) return;
        destroy(*last);
    }
}

void RootController::closeAll() {
    if (m_open.scene) destroy(m_open.scene);
    for (const auto& [control, layer] : std::vector(m_open.layerScreens())) destroy(control);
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
        controlBase* scene = m_open.scene ? m_open.scene.get() : sender;
        if (scene) scene->receive({msg, std::move(data)}, false);
    } else if (m_open.hasPop(to)) {
        for (const auto& control : m_open.named(to, alias)) control->receive({msg, data}, immediately);
    } else if (auto control = m_open.find(to, alias); control && control != m_open.scene) {
        control->receive({msg, std::move(data)}, immediately);
    }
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
    updateMsg(getPopStackTop() == "home" ? "openScroll"_k : "closeScroll"_k, control.name(), "home");
}

void RootController::addLoading(Value protoIds) {
    openView(OpenScreens::WAIT_OVERLAY, Value::map({{"ids", std::move(protoIds)}}));
}

void RootController::updateView() {
    auto update = [this] {
        if (m_open.scene) m_open.scene->onUpdate();
        for (const auto& control : m_open.pops()) control->onUpdate();
    };
    eng::context().scheduler->after(0, update, m_life.alive());
}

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
    updateMsg("updateState"_k, areas, "widget", {}, true);
}

// --- the town's snapshot

RootController::Snapshot RootController::makeLastSceneSnapshot() const {
    if (!m_open.scene || m_open.scene->name() != TOWN) return {};
    Snapshot models{m_open.scene->m_model};
    for (const std::string& name : popStack())
        if (auto pop = m_open.single(name); pop && !pop->m_destroyed) models.push_back(pop->m_model);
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
    for (const auto& [control, layer] : m_open.layerScreens())
        content.emplace_back(layer, control->viewOf()->getRootView());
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
