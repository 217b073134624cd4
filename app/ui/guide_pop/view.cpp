#include "app/ui/guide_pop/view.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/ui_const.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"

namespace app::ui::guide_pop {

namespace {

constexpr double touch_delay_begin = 0.2;     // after a step is shown
constexpr double touch_delay_gongneng = 0.8;  // after a touch that counted

// The spotlight: clear around the target, dark further out.
constexpr float CLEAR = 75, DARK_FROM = 200;
constexpr eng::Color DARKNESS{0, 0, 0, 102};
constexpr float SWIPE_LENGTH = 367.8f;  // of the swipe hint's own animation

const char* const NARRATION = "4";
constexpr eng::Color LIGHT{255, 246, 222, 255}, DARK{59, 47, 36, 255};

eng::Vec2 toWidget(eng::Vec2 world) { return {world.x, world.y - eng::context().director->size().height}; }

}  // namespace

View::View() { m_layerScreen = ui_const::Layer_GUIDE; }

void View::onCreate() {
    const eng::Size screen = eng::context().director->size();
    m_spotlight = eng::make<eng::ColorLayer>(DARKNESS, screen);
    m_spotlight->setPosition(0, -screen.height);
    u_view->add(m_spotlight, -1);

    m_text = get<eng::Text>("lb_content");
    m_box = get<eng::Loader>("sp_content_bg");
    m_left = get<eng::Component>("pfb_left");
    m_right = get<eng::Component>("pfb_right");
    m_playerHolder = get<eng::Component>("role_left");
    m_speakerHolder = get<eng::Component>("node_base_role");
    m_speakerIcon = get<eng::Loader>("role_right");
    m_animation = get<eng::Component>("node_anim");
    m_background = get<eng::Component>("node_bg");

    getRootView()->onClick(nullptr);
    consumeTouch(false);
    u_view->setTouchable(false);  // the listener decides about every touch
    auto listener = eng::make<eng::Node>();
    listener->setTouchListener({.began = [this](const eng::Touch& touch) { return touchBegan(touch); },
                                .ended = [this](const eng::Touch& touch) { touchEnded(touch); }});
    getRootView()->add(listener, 1);
}

void View::onEnter() { show(modelBase()->params()); }

void View::show(const Value& params) {
    m_step = Step::read(params, m_speaker);
    if (m_step.dialogue) m_speaker = m_step.dialogue->speaker;
    redraw();
}

void View::redraw() {
    lockTouches(touch_delay_begin);
    drawBackground();
    if (m_step.dialogue)
        drawDialogue(*m_step.dialogue);
    else
        drawPointer();
}

void View::drawBackground() {
    if (m_step.background.empty()) return m_background->removeChildren();
    if (m_background->child(m_step.background)) return;
    m_background->removeChildren();
    auto animation = createAnim(m_step.background);
    if (!animation) return;
    animation->setName(m_step.background);
    animation->play(m_step.backgroundAction, true);
    m_background->add(animation);
}

// --- somebody speaks

void View::drawDialogue(const Dialogue& dialogue) {
    const bool speaks = !dialogue.text.empty();
    m_spotlight->setVisible(false);
    if (m_finger) m_finger->setVisible(false);
    if (m_swipe) m_swipe->setVisible(false);
    m_box->setVisible(speaks);
    m_text->setVisible(speaks);
    m_text->setText(dialogue.text);
    m_box->setUrl("ui://Dialog/Dialog_bg_type" + dialogue.style);
    m_text->setColor(dialogue.style == NARRATION ? LIGHT : DARK);
    drawSpeaker(dialogue);
    drawAnimation(dialogue);
    if (m_step.delay) u_view->after(*m_step.delay, [this] { m_animationPlays = false; });
}

void View::drawSpeaker(const Dialogue& dialogue) {
    const bool named = dialogue.style != NARRATION && !dialogue.text.empty();
    const Row npc = getTableConfig("npc")[dialogue.speaker];
    const bool other = npc && !dialogue.playerSpeaks;
    m_left->setVisible(named && dialogue.playerSpeaks);
    m_left->get<eng::Text>("lb_name")->setText(_("story_me"));
    m_right->setVisible(named && other);
    m_right->get<eng::Text>("lb_name")->setText(npc["name"_k].text());

    m_playerHolder->setVisible(dialogue.playerSpeaks);
    m_speakerIcon->setVisible(other && dialogue.speakerIcon);
    m_speakerIcon->setUrl(other && dialogue.speakerIcon ? res_utils::getIcon(npc["icon"_k].text()) : "");
    const std::string figure = other && !dialogue.speakerIcon ? npc["img_animation"_k].text() : "";
    m_speakerHolder->setVisible(!figure.empty());
    if (figure.empty() || m_speakerHolder->child(figure)) return;
    m_speakerHolder->removeChildren();
    auto animation = createAnimation(figure, {.action = "action1"});
    if (!animation) return;
    animation->setName(figure);
    m_speakerHolder->add(animation);
}

void View::drawAnimation(const Dialogue& dialogue) {
    m_animationPlays = false;
    if (dialogue.animation.empty()) return m_animation->removeChildren();
    auto animation = std::dynamic_pointer_cast<eng::Skeleton>(m_animation->child(dialogue.animation));
    if (!animation) {
        m_animation->removeChildren();
        animation = createAnim(dialogue.animation);
        if (!animation) return;
        animation->setName(dialogue.animation);
        m_animation->add(animation);
    }
    animation->onComplete([this, goesOn = dialogue.goesOn](const eng::SkeletonReport&) {
        m_animationPlays = goesOn;
        if (goesOn) post("playnext"_k);
    });
    m_animationPlays = animation->play(dialogue.action, dialogue.repeats);
    if (!animation->hasSlot("wenzi")) return;
    auto place = animation->slot("wenzi");
    place->removeChildren();
    if (dialogue.caption.empty()) return;
    auto caption = eng::make<eng::Label>(dialogue.caption, 16);
    caption->setWidth(400);
    caption->setAnchor({0.5f, 1});
    place->add(caption);
}

// --- a place is pointed at

void View::drawPointer() {
    clear();
    const eng::Vec2 centre = m_step.target ? m_step.target->centre() : eng::Vec2{};
    m_spotlight->setVisible(!m_step.noFocus);
    if (m_step.target) m_spotlight->setHole(centre, CLEAR, DARK_FROM);

    if (!m_finger && (m_finger = createAnim("zhiyinshou"))) {
        m_finger->play("action", true);
        get<eng::Component>("node_xuanzhong")->add(m_finger);
    }
    if (m_finger) {
        m_finger->setVisible(!m_step.noFocus && !m_step.noFinger && m_step.target);
        m_finger->setPosition(toWidget(centre));
    }

    if (m_swipe) m_swipe->setVisible(false);
    if (!m_step.swipeTo || !m_step.swipeFrom) return;
    if (!m_swipe && (m_swipe = createAnim("effect_huadongyindao"))) {
        get<eng::Component>("node_huadong")->add(m_swipe);
        if (auto hand = createAnim("zhiyinshou")) {
            hand->play("action2", true);
            m_swipe->slot("shouzhi")->add(hand);
        }
    }
    if (!m_swipe) return;
    const eng::Vec2 way = *m_step.swipeTo - *m_step.swipeFrom;
    m_swipe->setVisible(true);
    m_swipe->setPosition(toWidget(*m_step.swipeFrom + way * 0.5f));
    m_swipe->setRotation(-std::atan2(way.y, way.x) * 180 / static_cast<float>(M_PI));
    m_swipe->setScale(way.length() / SWIPE_LENGTH, 1);
    m_swipe->play("action1", true);
}

void View::clear() {
    m_animationPlays = false;
    m_animation->removeChildren();
    m_speakerHolder->removeChildren();
    for (const std::shared_ptr<eng::Widget>& shown : std::initializer_list<std::shared_ptr<eng::Widget>>{
             m_box, m_text, m_left, m_right, m_playerHolder, m_speakerIcon})
        shown->setVisible(false);
}

// --- touches

void View::lockTouches(double seconds) {
    m_locked = true;
    eng::context().scheduler->stop(m_unlock);
    m_unlock = u_view->after(seconds, [this] { m_locked = false; });
}

eng::Claim View::touchBegan(const eng::Touch& touch) {
    m_hearsEnd = !m_locked;
    if (m_locked || m_animationPlays) return eng::Claim::Swallow;
    lockTouches(touch_delay_gongneng);
    if (m_step.dialogue) {
        post("touch"_k);
        return eng::Claim::Swallow;
    }
    if (!m_step.inside(touch.point)) return eng::Claim::Swallow;
    m_spotlight->closeHole();
    if (m_finger) m_finger->setVisible(false);
    // Without a callback the real button below is pressed.
    return m_step.callback.isFunction() || m_step.swallow ? eng::Claim::Swallow : eng::Claim::Follow;
}

void View::touchEnded(const eng::Touch& touch) {
    if (!m_hearsEnd || m_step.dialogue) return;
    if (!m_step.target && m_step.callback.isFunction()) return callBack();
    if (!m_step.inside(touch.point)) return redraw();
    if (m_step.callback.isFunction()) return callBack();
    post("touch"_k);
}

void View::callBack() {
    const Step step = m_step;  // the callback may show the next one
    step.callback();
    if (step.needClose) post("close"_k);
}

}  // namespace app::ui::guide_pop
