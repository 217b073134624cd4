/*
 * Carries a view from its layout to its end: attach stores control, model and layout, createView
 * holds the packages and builds the widgets, and destroy undoes this in reverse. In between, taps
 * become messages that go to the control, which the view refers to weakly. The touch lock and the
 * fitting to the safe area work on the widgets built here, and sceneBase adds the root for full
 * scenes.
 */
#include "app/frame/view_base.h"

#include "app/frame/screen_model.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/ui/followers.h"
#include "engine/ui/packages.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_root.h"

namespace app {

namespace {

eng::UiPackages& packages() { return *eng::context().packages; }

// Searches depth first in child order and passes over invisible widgets with everything below
// them. With empty set, a field that already has text does not count, though its children are
// still searched; null means that nothing fits.
eng::Ref<eng::TextInput> firstInput(const eng::Node& below, bool empty) {
    for (const auto& child : below.children()) {
        if (!child->visible()) continue;
        auto input = std::dynamic_pointer_cast<eng::TextInput>(child);
        if (input && (!empty || input->text().empty())) return input;
        if (auto within = firstInput(*child, empty)) return within;
    }
    return nullptr;
}

}  // namespace

// Throws once the control is gone, unlike post and updateMsg, which then drop the message quietly.
controlBase& viewBase::control() const {
    auto control = m_control.lock();
    if (!control) throw eng::Fault("a view asks for its control after the screen has ended");
    return *control;
}

// Has to run before createView, which reads the layout and asks for the control's name.
void viewBase::attach(const std::shared_ptr<controlBase>& control, Layout layout) {
    m_control = control;
    m_model = control->modelBase();
    m_layout = std::move(layout);
}

eng::Ref<eng::Widget> viewBase::createView() {
    for (const std::string& package : m_layout.alsoUses) addPackage("ui/" + package);
    m_rootView = createRoot();
    if (m_layout.component.empty()) {
        u_view = eng::make<eng::Component>();
        eng::UiRoot::fillScreen(u_view);
    } else {
        addPackage("ui/" + m_layout.package);
        u_view = createObject(m_layout.package, m_layout.component, m_layout.fullScreen);
    }
    m_rootView->add(u_view);
    // A layout that does not fill the screen is centred, whereas a full-screen one was already
    // sized and fitted by createObject.
    if (!m_layout.fullScreen) {
        u_view->center();
        m_rootView->followers().add({u_view, false, 0.5f});  // it stays there in a window of another width
    }
    // One that is built by half would fail again and again, or worse: the screen does not open.
    m_built = eng::guarded("building " + control().name(), [&] { onCreate(); });
    // The root and the held packages remain after a failure; destroy() frees them and, as m_built
    // is false, leaves onDestroy out.
    if (!m_built) return nullptr;
    createdRoot();
    return m_rootView;
}

// The order counts: onDestroy still finds its widgets, and the packages are released after the
// widgets made from them are disposed of.
void viewBase::destroy() {
    log::info(getType() == ViewType::Pop ? "[pop_base] destroy view:%s" : "[scene_base] destroy view %s",
              {m_model->getName()});
    if (m_built) onDestroy();
    if (m_rootView) m_rootView->dispose();
    for (const std::string& package : m_packages) packages().release(package);
    m_packages.clear();
}

void viewBase::post(MsgKey msg, Value data) const {
    if (auto control = m_control.lock()) control->updateMsg(msg, std::move(data));
}

// The handler keeps its own data and posts a copy, so a second tap sends the same content as the
// first.
void viewBase::postOnClick(const eng::Ref<eng::Widget>& widget, MsgKey msg, Value data) {
    if (Key(msg) == Key(MSG_CLOSE)) widget->setCommand(eng::Command::Leave);
    widget->onClick([this, msg, data = std::move(data)] { post(msg, data); });
}

void viewBase::postOnClick(std::string_view path, MsgKey msg, Value data) {
    postOnClick(get<eng::Widget>(path), msg, std::move(data));
}

void viewBase::confirmOnReturn(std::string_view path) {
    get<eng::Widget>(path)->setCommand(eng::Command::Confirm);
    u_view->after(0, [this] {
        // An unfilled field is preferred: with a remembered account name and an empty password,
        // the password gets the focus. If every visible field has text, the first one is taken.
        auto input = firstInput(*u_view, true);
        if (!input) input = firstInput(*u_view, false);
        if (input) input->focus();
    });
}

void viewBase::updateMsg(MsgKey msg, Value data, std::string_view to, Value alias) const {
    if (auto control = m_control.lock()) control->updateMsg(msg, std::move(data), to, std::move(alias));
}

// Each hold is noted once, so a package added twice is also released twice.
void viewBase::addPackage(std::string path) {
    packages().hold(path);
    m_packages.push_back(std::move(path));
}

eng::Ref<eng::Component> viewBase::createObject(std::string_view package, std::string_view component,
                                                bool isFullScreen) {
    auto created = packages().create(package, component);
    if (isFullScreen) {
        eng::UiRoot::fillScreen(created);
        adaptComponent(*created);
    }
    return created;
}

void viewBase::adaptComponent(eng::Component& component) {
    // Without AdaptAuxL nothing is moved, not even an AdaptAuxR that stands alone.
    auto left = component.find<eng::Widget>("AdaptAuxL");
    if (!left) return;
    eng::Director& director = *eng::context().director;
    // Half of the unsafe width goes to each side: a screen of 1280 with a safe width of 1200 gives
    // a margin of 40, so the left marker stands at 40 and the right one at 1240.
    float margin = (director.size().width - director.safeArea().width) / 2;
    left->setX(margin);
    if (auto right = component.find<eng::Widget>("AdaptAuxR")) right->setX(director.size().width - margin);
}

void viewBase::lockTouch() {
    constexpr int OVER_ALL = 1000;
    // Locks do not add up: a second call finds the mask and returns, and a single unlockTouch ends
    // the lock.
    if (!m_rootView || m_maskView) return;
    // No widget, as nobody sees it: for the player a tap still meets what shows behind it.
    m_maskView = eng::make<eng::Node>();
    m_maskView->setTouchListener({.began = [](const eng::Touch&) { return eng::Claim::Swallow; }});
    m_rootView->add(m_maskView, OVER_ALL);
}

void viewBase::unlockTouch() {
    // The member is emptied first, so unlocking twice is harmless and a later lockTouch builds a
    // new mask.
    if (auto mask = std::exchange(m_maskView, nullptr)) mask->dispose();
}

void reInitUIPackage() {
    packages().setTexts([](std::string_view key) { return eng::Markup::source(_(key)); });
    // Common is held again after this call, since releasing everything would let go of it too.
    packages().releaseAll();
    packages().hold("ui/Common");
}

eng::Ref<eng::Component> sceneBase::createRoot() {
    log::info("[scene_base] create - %s", {control().name()});
    auto root = eng::make<eng::Component>();
    eng::UiRoot::fillScreen(root);
    return root;
}

}  // namespace app
