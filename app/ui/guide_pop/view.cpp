#include "app/ui/guide_pop/view.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/fashion/fashion_utils.h"
#include "app/ui/ui_effect.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/scene/label.h"

namespace app::ui::guide_pop {

namespace {

constexpr double TOUCH_DELAY_BEGIN = 0.2;     // after a step is shown
constexpr double TOUCH_DELAY_GONGNENG = 0.8;  // after a touch that counted
constexpr double ASTRAY = 2;                  // then a step that can't be done begins anew

// The spotlight: clear around the target, dark further out.
constexpr float CLEAR = 75, DARK_FROM = 200;
constexpr eng::Color DARKNESS{0, 0, 0, 102};

// The swipe hint: how far its own animation goes, and where the hand's middle lies from the tip of its
// finger.
constexpr float SWIPE_LENGTH = 367.8f;
constexpr eng::Vec2 FINGERTIP{50, 10};

// The step in which the player cultivates has a scene of its own behind it, from the back.
const char* const CULTIVATION = "1661";
struct Part {
    const char* animation;
    const char* action;
    bool repeats = true;
};
constexpr Part CULTIVATION_PARTS[] = {
    {"xiulian_bg", "action"},  {"xiulian_fuwen", "action"}, {"xiulian_shengji", "action", false},
    {"xiulian_nv", "action3"}, {"xiulian_juqi", "action"},  {"xiulian_tx", "action"},
};
const char* const CULTIVATING_MAN = "xiulian_nan";  // stands in for the fourth

const char* const NARRATION = "4";
constexpr eng::Color LIGHT{255, 246, 222, 255}, DARK{59, 47, 36, 255}, CAPTION{55, 55, 55, 255};
constexpr float PLAYER_SCALE = 1.35f;
constexpr eng::Vec2 PLAYER_AT{-10, -670};  // of a woman; a man stands lower
constexpr float LOWER = 60;

eng::Vec2 toWidget(eng::Vec2 world) { return {world.x, world.y - eng::context().director->size().height}; }

}  // namespace

View::View() { m_layerScreen = ui_const::Layer_GUIDE; }

void View::onCreate() {
    const eng::Size screen = eng::context().director->size();
    m_spotlight = eng::make<eng::ColorLayer>(DARKNESS, screen);
    m_spotlight->setPosition(0, -screen.height);
    u_view->add(m_spotlight, -1);

    m_text = get<eng::Text>("lb_content");
    m_box = get<eng::Picture>("sp_content_bg");
    m_left = get<eng::Component>("pfb_left");
    m_right = get<eng::Component>("pfb_right");
    m_playerHolder = get<eng::Component>("role_left");
    m_speakerHolder = get<eng::Component>("node_base_role");
    m_speakerIcon = get<eng::Picture>("role_right");
    m_animation = get<eng::Component>("node_anim");
    m_background = get<eng::Component>("node_bg");

    getRootView()->onClick(nullptr);
    consumeTouch(false);
    u_view->setTouchable(false);  // the listener decides about every touch
    auto listener = eng::make<eng::Node>();
    listener->setTouchListener({.began = [this](const eng::Touch& touch) { return touchBegan(touch); },
                                .ended = [this](const eng::Touch& touch) { touchEnded(touch); },
                                // Whatever lies below has made a drag of it.
                                .cancelled =
                                    [this](const eng::Touch&) {
                                        if (m_hearsEnd && !m_step.dialogue) missed();
                                    },
                                .coversAll = true});
    getRootView()->add(listener, 1);
    m_listener = listener;
    u_view->every(0, [this](double seconds) { watch(seconds); });
}

void View::onEnter() { show(modelBase()->params()); }

void View::show(const Value& params) {
    m_step = Step::read(params, m_speaker);
    m_speaker = m_step.dialogue ? m_step.dialogue->speaker : "";
    m_hearsEnd = false;  // a finger that is still down was meant for the step before
    m_pressed = false;
    m_astray = 0;
    redraw();
}

// What the step points at may move, as in a window of another width, or go, whatever the player has done to
// it; and a press may have led to nothing. No step is left that can't be done.
void View::watch(double seconds) {
    if (m_step.dialogue || !m_step.target || eng::context().director->touches().active()) return;
    const auto seen = m_step.seen();
    if (seen) m_step.target = seen;
    if (seen && !m_pressed) pointAtTarget();
    m_astray = seen.has_value() == m_pressed ? m_astray + seconds : 0;
    if (m_astray < ASTRAY) return;
    m_astray = 0;
    if (!seen) return post("lost"_k);
    m_pressed = false;
    redraw();
}

bool View::waits() const {
    if (m_step.dialogue) return false;
    return m_pressed || (!m_step.target && !m_step.callback.isFunction());
}

void View::redraw() {
    lockTouches(TOUCH_DELAY_BEGIN);
    m_listener->setCommand(m_step.goesOnAnywhere() ? eng::Command::GoOn : eng::Command::None);
    drawBackground();
    if (m_step.dialogue)
        drawDialogue(*m_step.dialogue);
    else
        drawPointer();
}

// Unless it shows already. After a touch everything is drawn anew.
void View::drawBackground() {
    const bool cultivation = m_step.background.empty() && m_step.id == CULTIVATION;
    const std::string shown = cultivation ? CULTIVATION : m_step.background;
    if (shown == m_backgroundShown) return;
    m_backgroundShown = shown;
    m_background->removeChildren();
    m_cultivates = false;
    if (cultivation)
        drawCultivation();
    else if (!shown.empty())
        addBackground(shown, m_step.backgroundAction, true);
}

eng::Ref<eng::Skeleton> View::addBackground(std::string_view name, std::string_view action, bool repeats) {
    auto animation = createAnim(name);
    if (!animation) return nullptr;
    animation->play(action, repeats);
    m_background->add(animation);
    return animation;
}

// No touch counts before the new level has shone up once.
void View::drawCultivation() {
    for (const Part& part : CULTIVATION_PARTS) {
        const bool player = part.animation == std::string_view("xiulian_nv");
        auto animation = addBackground(player && game_data->isMale() ? CULTIVATING_MAN : part.animation,
                                       part.action, part.repeats);
        if (!animation || part.repeats) continue;
        m_cultivates = true;
        animation->onComplete([this](const eng::SkeletonReport&) { m_cultivates = false; });
    }
}

// --- somebody speaks

void View::drawDialogue(const Dialogue& dialogue) {
    const bool speaks = !dialogue.text.empty();
    hidePointer();
    m_box->setVisible(speaks);
    m_text->setVisible(speaks);
    m_text->setText(dialogue.text);
    m_box->setUrl("ui://Dialog/Dialog_bg_type" + dialogue.style);
    m_text->setColor(dialogue.style == NARRATION ? LIGHT : DARK);
    drawPlayer(dialogue);
    drawSpeaker(dialogue);
    drawAnimation(dialogue);
    eng::context().scheduler->stop(m_delay);
    if (m_step.delay) m_delay = u_view->after(*m_step.delay, [this] { m_animationPlays = false; });
}

void View::drawPlayer(const Dialogue& dialogue) {
    const bool speaks = !dialogue.text.empty() && dialogue.playerSpeaks;
    m_left->setVisible(speaks && dialogue.style != NARRATION);
    m_left->get<eng::Text>("lb_name")->setText(_("story_me"));
    m_playerHolder->setVisible(speaks);
    m_playerHolder->removeChildren();  // the player may have changed clothes
    if (!speaks) return;
    auto figure = fashion_utils::createStillFigure();
    figure->setScale(PLAYER_SCALE);
    figure->setPosition(game_data->isMale() ? PLAYER_AT - eng::Vec2{0, LOWER} : PLAYER_AT);
    m_playerHolder->add(figure);
}

// The speaker stays where he is while the player answers.
void View::drawSpeaker(const Dialogue& dialogue) {
    const Row npc = getTableConfig("npc")[dialogue.speaker];
    const bool speaks = npc && !dialogue.text.empty() && !dialogue.playerSpeaks;
    m_right->setVisible(speaks && dialogue.style != NARRATION);
    m_right->get<eng::Text>("lb_name")->setText(npc["name"_k].text());

    m_speakerIcon->setVisible(speaks && dialogue.speakerIcon);
    if (speaks && dialogue.speakerIcon) m_speakerIcon->setUrl(res_utils::getIcon(npc["icon"_k].text()));
    const std::string figure = dialogue.speakerIcon ? "" : npc["img_animation"_k].text();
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
    caption->setColor(CAPTION);
    caption->setWidth(400);
    caption->setAnchor({0.5f, 1});
    place->add(caption);
}

// --- a place is pointed at

void View::drawPointer() {
    hideDialogue();
    m_spotlight->setVisible(!m_step.noFocus);
    drawFinger();
    pointAtTarget();
    drawSwipe();
}

void View::drawFinger() {
    if (!m_finger && (m_finger = createAnim("zhiyinshou"))) {
        m_finger->play("action", true);
        get<eng::Component>("node_xuanzhong")->add(m_finger);
    }
    if (m_step.target) m_pointed = m_step.target->centre();
    if (m_finger) m_finger->setVisible(m_pointed && !m_step.noFocus && !m_step.noFinger);
}

// Without a target they stay where they were.
void View::pointAtTarget() {
    const eng::Size screen = eng::context().director->size();
    m_spotlight->setSize(screen);
    if (m_step.target) m_pointed = m_step.target->centre();
    if (!m_pointed) return;
    if (m_finger) m_finger->setPosition(toWidget(*m_pointed));
    if (m_step.target && !m_step.noFocus) m_spotlight->setHole(*m_pointed, CLEAR, DARK_FROM);
}

void View::drawSwipe() {
    if (m_swipe) m_swipe->setVisible(false);
    if (!m_step.swipeTo || !m_step.swipeFrom || *m_step.swipeTo == *m_step.swipeFrom) return;
    if (!m_swipe && (m_swipe = createAnim("effect_huadongyindao"))) {
        get<eng::Component>("node_huadong")->add(m_swipe);
        if ((m_swipeHand = createAnim("zhiyinshou"))) {
            m_swipeHand->play("action2", true);
            m_swipe->slot("shouzhi")->add(m_swipeHand);
        }
    }
    if (!m_swipe) return;
    const eng::Vec2 way = *m_step.swipeTo - *m_step.swipeFrom;
    const float scale = way.length() / SWIPE_LENGTH;
    const float turn = -std::atan2(way.y, way.x) * 180 / static_cast<float>(M_PI);
    m_swipe->setVisible(true);
    m_swipe->setPosition(toWidget(*m_step.swipeFrom + FINGERTIP));
    m_swipe->setRotation(turn);
    m_swipe->setScale(scale);
    m_swipe->play("action1", true);
    if (!m_swipeHand) return;
    m_swipeHand->setRotation(-turn);  // upright and of its own size
    m_swipeHand->setScale(1 / scale);
}

void View::hideDialogue() {
    m_animationPlays = false;
    m_animation->removeChildren();
    m_speakerHolder->removeChildren();
    for (const eng::Ref<eng::Widget>& shown : std::initializer_list<eng::Ref<eng::Widget>>{
             m_box, m_text, m_left, m_right, m_playerHolder, m_speakerIcon})
        shown->setVisible(false);
}

void View::hidePointer() {
    m_spotlight->setVisible(false);
    if (m_finger) m_finger->setVisible(false);
    if (m_swipe) m_swipe->setVisible(false);
}

// --- touches

void View::lockTouches(double seconds) {
    m_locked = true;
    eng::context().scheduler->stop(m_unlock);
    m_unlock = u_view->after(seconds, [this] { m_locked = false; });
}

eng::Claim View::touchBegan(const eng::Touch& touch) {
    m_hearsEnd = !m_locked;
    if (m_locked || m_animationPlays || m_cultivates) return eng::Claim::Swallow;
    lockTouches(TOUCH_DELAY_GONGNENG);
    if (m_step.dialogue) {
        post("touch"_k);
        return eng::Claim::Swallow;
    }
    if (!m_step.inside(touch.point)) return eng::Claim::Swallow;
    const bool called = m_step.callback.isFunction();
    m_pressed = true;
    if (called || m_backgroundShown.empty()) clear();
    // Without a callback the real button below is pressed.
    return called || m_step.swallow ? eng::Claim::Swallow : eng::Claim::Follow;
}

// What was pressed is all dark until the next step shows.
void View::clear() {
    hideDialogue();
    m_background->removeChildren();
    m_backgroundShown.clear();
    m_spotlight->closeHole();
    if (m_finger) m_finger->setVisible(false);
    if (m_swipe) m_swipe->setVisible(false);
}

void View::touchEnded(const eng::Touch& touch) {
    if (!m_hearsEnd || m_step.dialogue) return;
    if (!m_step.target && m_step.callback.isFunction()) return callBack();
    if (!m_pressed || !m_step.inside(touch.point)) return missed();
    if (m_step.callback.isFunction()) return callBack();
    post("touch"_k);
}

// The target hasn't been pressed; but it may have been dragged to its place.
void View::missed() {
    m_pressed = m_pressed && m_step.swipeTo;
    redraw();
}

void View::callBack() {
    const Step step = m_step;  // the callback may show the next one
    step.callback();
    if (step.needClose) post("close"_k);
}

}  // namespace app::ui::guide_pop
