/*
 * Builds what pop-up windows have in common: a root that fills the screen, a black backing behind
 * the content, the ways to close and the opening animation. createRoot has to run first, because
 * the later steps use the m_grayBg it makes. Taps on the root and on the close button both end in
 * MSG_CLOSE.
 */
#include <algorithm>

#include "app/frame/view_base.h"
#include "engine/base/context.h"
#include "engine/scene/action.h"
#include "engine/scene/director.h"
#include "engine/ui/group.h"
#include "engine/ui/rectangle.h"
#include "engine/ui/text.h"
#include "engine/ui/ui_root.h"

namespace app {

namespace {

// A window that is wider than a tablet's screen shrinks about its middle, with all that stands in its group.
void fitScreen(const eng::Widget& frame) {
    // A frame that doesn't stand in a group is left at its size.
    auto* window = dynamic_cast<eng::Group*>(frame.parent());
    if (!window) return;
    constexpr float margin = 10;
    const float room = eng::context().director->size().width - 2 * margin;
    // On a screen 1000 wide the room is 980, so a frame of 1225 gets the scale 0.8, while one of
    // 900 stays at 1.
    const float scale = std::min(1.f, room / frame.width());
    window->setScale(scale);
    // Makes up for the way the centre moves: at scale 0.8 a centre at 600 lands on 480, and the
    // shift of 120 brings it back.
    window->setShift(frame.frame().centre() * (1 - scale));
}

}  // namespace

eng::Ref<eng::Component> popBase::createRoot() {
    auto root = eng::make<eng::Component>();
    eng::UiRoot::fillScreen(root);
    root->setPivot({0.5f, 0.5f});
    takeTouches(*root, true);

    m_grayBg = eng::make<eng::Rectangle>();
    // The RootController looks for this name, and for the backing being visible, to tell whether a
    // window darkens what lies behind it.
    m_grayBg->setName("gray_bg");
    m_grayBg->setColor({0, 0, 0, 255});
    m_grayBg->setOpacity(0);
    m_grayBg->setVisible(false);
    m_grayBg->setTouchable(false);
    m_grayBg->setSize(root->size());
    // The root holds this handler, so a counted reference to the root in it would keep the root
    // alive for good.
    root->onSize([root = root.get(), backing = m_grayBg] { backing->setSize(root->size()); });
    root->add(m_grayBg, -1);
    return root;
}

void popBase::createdRoot() {
    if (m_layout.transfer) action_option();
}

void popBase::setAutoClose(const eng::Ref<eng::Widget>& widget) {
    m_maskCloseCom = widget;
    getRootView()->setCommand(eng::Command::Leave);
}

void popBase::tappedBeside(eng::UiEvent& event) {
    event.stop();
    // With no widget set, or with one that is gone, the tap is used up and closes nothing.
    auto content = m_maskCloseCom.lock();
    if (content && !content->hit(event.touch.point)) post(MSG_CLOSE);
}

void popBase::consumeTouch(bool all) { takeTouches(*getRootView(), all); }

void popBase::takeTouches(eng::Component& root, bool all) {
    root.setOpaque(all);
    if (all)
        root.onClick([this](eng::UiEvent& event) { tappedBeside(event); });
    else
        root.onClick(nullptr);  // whoever listens takes touches, too
}

void popBase::setPriority(int order) {
    m_priority = order;
    getRootView()->setOrder(order);
}

void popBase::addGrayBg() {
    m_grayBg->setVisible(true);
    m_grayBg->setOpacity(m_mask_r);
}

void popBase::addPopCloseListener() {
    postOnClick("common_pop_normal_1/btn_win_close", MSG_CLOSE);
    auto frame = get<eng::Component>("common_pop_normal_1");
    fitScreen(*frame);
    // The plain pointer is enough, as the listener is tied to the frame's own life.
    eng::context().director->onResize([frame = frame.get()] { fitScreen(*frame); }, frame->life().alive());
}

void popBase::window(const eng::Markup& title) {
    addGrayBg();
    addPopCloseListener();
    get<eng::Text>("common_pop_normal_1/txt_win_title")->setText(title);
}

void popBase::action_option() {
    using namespace eng;
    const float frame = 1.f / 60;
    // The content grows; the backing behind it only darkens, so that the screen's edges never show.
    u_view->setPivot({0.5f, 0.5f}, u_view->pivotIsAnchor());
    u_view->setScale(0.94f);
    u_view->setOpacity(0);
    // Growing and settling take 8/60 + 0.2 = 0.33 seconds, as long as the 20 frames in which the
    // backing darkens. The content is fully opaque after half of that.
    u_view->run(together(sequence(scaleTo(8 * frame, 1.06f), scaleTo(0.2f, 1)), fadeIn(10 * frame)));
    m_grayBg->setOpacity(0);
    m_grayBg->run(fadeTo(20 * frame, m_mask_r));
}

}  // namespace app
