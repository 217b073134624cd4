/*
 * Plays a scene of layered figures that is driven by the ends of their animations. onCreate builds
 * the layers around a common middle and onEnter starts them; when the fish have come, the
 * questions begin. A tap posts "choose", the controller answers by calling choose(), and that
 * sends the figures off and brings the next question after a pause. The last answer calls fadeOut,
 * and the end of the background's leaving posts "finish". m_number picks the animations of the
 * present question, and m_mayChoose lets taps through.
 */
#include "app/ui/cg/view.h"

#include "app/ui/ui_effect.h"
#include "app/utils/game_sound.h"
#include "engine/scene/action.h"

namespace app::ui::cg {

namespace {

using Report = eng::SkeletonReport;

// What most layers play: they come, move for ever and go.
const char* const COMES = "action5";
// Also the stem of the numbered actions: swim() appends the stage to it.
const char* const MOVES = "action";
const char* const GOES = "action6";

// Offsets from the middle, used both to place the answers and to find which one was tapped, so the
// two cannot drift apart.
constexpr eng::Vec2 LEFT{-273, -166}, RIGHT{273, -166};
constexpr eng::Size ANSWER{200, 100};
constexpr float CHOSEN_SCALE = 1.2f, GROWS = 1.f / 12;
// In seconds; the last three all count from the moment of the answer.
constexpr double ANSWERS_AFTER = 0.5, CHOSEN_LEAVES_AFTER = 0.2, FISH_AFTER = 0.8, NEXT_AFTER = 4;
constexpr float LAKE_COMES = 2.4f;
constexpr int FISH_STAGES = 4;

}  // namespace

void View::onCreate() {
    auto listener = eng::make<eng::Node>();
    listener->setTouchListener({.began = [this](const eng::Touch& touch) {
        tapped(touch.point);
        return eng::Claim::Swallow;
    }});
    u_view->add(listener);
    // Must exist before the layers are built, since addLayer hangs each of them on it and places
    // them from the centre. Moving this one node keeps the whole scene centred.
    m_middle = eng::make<eng::Node>();
    u_view->add(m_middle);
    const auto centreIt = [this] {
        m_middle->setPosition(eng::atXY(u_view->width() / 2, u_view->height() / 2));
    };
    centreIt();
    u_view->onSize(centreIt);
    buildLake();
    buildQuestions();
}

void View::onEnter() {
    for (const auto& layer : {m_background, m_fish, m_moon, m_water, m_tree}) layer->play(COMES);
    m_blossom->play(MOVES);
    m_blossom->setOpacity(0);  // it falls before the dark that lifts from all others
    m_blossom->run(eng::fadeIn(LAKE_COMES));
    game_sound->stopBGM();
    game_sound->playUISound("ruchang1");
}

// Whatever is missing is an empty figure, whose actions end at once.
eng::Ref<eng::Skeleton> View::addLayer(const std::string& name, eng::Vec2 fromCentre) {
    // Callers set onComplete on the result without a check, so this has to return a figure even
    // when createAnim has none.
    auto layer = createAnim(name);
    if (!layer) layer = eng::Skeleton::load("anim_effect/" + name);
    layer->setName(name);
    layer->setPosition(fromCentre);
    m_middle->add(layer);
    return layer;
}

void View::buildLake() {
    m_background = addLayer("CG_bg2");
    // This layer alone reports the end of the scene, so "finish" is posted from one place although
    // five layers leave together.
    m_background->onComplete([this](const Report& report) {
        if (report.animation == COMES) m_background->play(MOVES, true);
        if (report.animation == GOES) post("finish"_k);
    });
    m_fish = addLayer("CG_yu");
    m_fish->onComplete([this](const Report& report) {
        if (report.animation == COMES) startQuestions();
        // Only the even stages lead on by their own end. The odd ones loop until an answer calls
        // nextFishStage.
        if (report.animation == "action2" || report.animation == "action4") nextFishStage();
    });
    buildMoon();
    for (auto [layer, name] : {std::pair(&m_water, "CG_shui"), std::pair(&m_tree, "CG_shu")}) {
        *layer = addLayer(name);
        (*layer)->onComplete([figure = layer->get()](const Report& report) {
            if (report.animation == COMES) figure->play(MOVES, true);
        });
    }
    m_blossom = addLayer("CG_taohua");
    // Starts again after whatever has ended, so it has no leaving action of its own.
    m_blossom->onComplete([this](const Report&) { m_blossom->play(MOVES); });
}

// It rests in one of its stages, and changes to the next at the end of a round.
void View::buildMoon() {
    m_moon = addLayer("CG_yue");
    m_moon->onComplete([this](const Report& report) {
        const std::string& played = report.animation;
        if (played == COMES) {
            m_moon->play("action1");
        } else if (played == "action1" || played == "action2" || played == "action3") {
            // The flag is cleared as it is read, so one answer moves the moon one stage: "action1"
            // is followed by "action1a" instead of itself.
            m_moon->play(played + (std::exchange(m_moonChanges, false) ? "a" : ""));
        } else if (played.ends_with('a')) {
            // The digit before the "a" is the stage just left: "action1a" gives 1 + 1, so
            // "action2" follows.
            m_moon->play("action" + std::to_string(played[played.size() - 2] - '0' + 1));
        }
    });
}

void View::buildQuestions() {
    m_left = addLayer("CG_xuanze_a", LEFT);
    m_left->onComplete([this](const Report& report) {
        // The name is made from m_number at the time of the report, so only the arrival for the
        // present question opens the choice. The left figure does this for both answers; the right
        // one merely goes on to its loop.
        if (report.animation != action("_a_1")) return;
        m_mayChoose = true;
        m_left->play(action("_a_2"), true);
    });
    m_right = addLayer("CG_xuanze_b", RIGHT);
    m_right->onComplete([this](const Report& report) {
        if (report.animation == action("_b_1")) m_right->play(action("_b_2"), true);
    });
    m_question = addLayer("CG_wenti");
    m_question->onComplete([this](const Report& report) {
        if (report.animation == action("_1") && m_number < QUESTIONS) m_question->play(action("_2"), true);
    });
}

// --- questions

std::string View::action(const char* part) const { return "t" + std::to_string(m_number) + part; }

void View::startQuestions() {
    m_fishStage = 1;
    swim();
    showNextQuestion();
}

void View::showNextQuestion() {
    // choose() plans this call after the last answer too, and here it ends.
    if (m_number == QUESTIONS) return;
    ++m_number;
    m_question->play(action("_1"));
    u_view->after(ANSWERS_AFTER, [this] {
        // The chosen figure was enlarged to 1.2 by choose(), and the same two figures serve each
        // question.
        m_left->setScale(1);
        m_right->setScale(1);
        m_left->play(action("_a_1"));
        m_right->play(action("_b_1"));
    });
    game_sound->playUISound("xuanze1");
}

void View::tapped(eng::Vec2 world) {
    if (!m_mayChoose) return;
    const eng::Vec2 centre = u_view->worldMiddle();
    for (const eng::Vec2 place : {LEFT, RIGHT}) {
        // The areas lie around the figures' places: from the middle, the left one spans -373 to
        // -173 across and the right one 173 to 373, so a tap can hit only one of them.
        const eng::Vec2 corner = centre + place - eng::Vec2{ANSWER.width / 2, ANSWER.height / 2};
        if (!eng::Rect{corner.x, corner.y, ANSWER.width, ANSWER.height}.contains(world)) continue;
        // Closed before posting, so that a second tap cannot answer the same question; it opens
        // again with the next answers.
        m_mayChoose = false;
        post("choose"_k, place == LEFT);
    }
}

void View::choose(bool left) {
    const auto& chosen = left ? m_left : m_right;
    const std::string leaves = action(left ? "_a_3" : "_b_3");
    chosen->run(eng::scaleTo(GROWS, CHOSEN_SCALE));
    // The chosen figure first grows and then leaves, while the other one goes at once. The
    // callback holds its own copies of the figure and the name.
    u_view->after(CHOSEN_LEAVES_AFTER, [chosen, leaves] { chosen->play(leaves); });
    (left ? m_right : m_left)->play(action(left ? "_b_3" : "_a_3"));
    game_sound->playUISound("dianji1");
    u_view->after(FISH_AFTER, [this] {
        // After the last answer fadeOut has already set the fish and the moon leaving, and another
        // stage would break into that.
        if (m_number < QUESTIONS) {
            m_moonChanges = true;
            nextFishStage();
        }
        game_sound->playUISound("youdong1");
    });
    m_question->play(action("_3"));
    if (m_number == QUESTIONS) fadeOut();
    u_view->after(NEXT_AFTER, [this] { showNextQuestion(); });
}

void View::fadeOut() {
    for (const auto& layer : {m_background, m_fish, m_moon, m_tree, m_water}) layer->play(GOES);
    // Hidden outright, because its onComplete would only start it falling again.
    m_blossom->setVisible(false);
}

// --- the fish: they rest in the odd stages, and an answer leads them through an even one

void View::nextFishStage() {
    // Runs 1, 2, 3, 4 and back to 1. An answer in stage 1 starts "action2", whose end calls this
    // again and brings the fish to rest in stage 3.
    m_fishStage = m_fishStage % FISH_STAGES + 1;
    swim();
}

// The second argument loops the odd stages; an even one plays once, so that its end can be
// reported as the way on.
void View::swim() { m_fish->play(MOVES + std::to_string(m_fishStage), m_fishStage % 2 == 1); }

}  // namespace app::ui::cg
