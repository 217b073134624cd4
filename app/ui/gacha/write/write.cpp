// The player draws a talisman with one stroke of the finger; lifting it calls whoever answers.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/services/game_guide_controller.h"
#include "app/ui/gacha/pools.h"
#include "app/ui/guide_steps.h"
#include "app/ui/ui_effect.h"
#include "engine/scene/shapes.h"
#include "engine/scene/sprite.h"
#include "engine/ui/ui.h"

namespace app::ui::gacha::write {

namespace {

// Ids are compared as text, and a pool other than these two gets the last colour.
eng::Color inkOf(const std::string& pool) {
    if (pool == "1001") return {19, 211, 211};
    if (pool == "2001") return {232, 186, 56};
    return {222, 73, 69};
}

// The paper takes the touch; ink flows only well inside its edge.
class Paper : public eng::Sprite {
  public:
    Paper(const std::string& picture, eng::Color ink) : Sprite(picture), m_ink(ink) {}

    // Sets up both the touch handling and the drawing that the strokes go to, so the paper must
    // get this call before it can be used, and just once: another call would add another drawing.
    void onDrawn(std::function<void()> drawn) {
        setTouchListener({
            .began =
                [this](const eng::Touch& touch) {
                    // A touch beside the paper isn't claimed and can reach the root view, which
                    // closes the screen.
                    if (!hit(touch.point)) return eng::Claim::None;
                    // Its edge and a second finger draw nothing, nor do they reach what lies behind.
                    if (!m_enabled || m_draws || !inside(touch.point)) return eng::Claim::Swallow;
                    m_draws = true;
                    m_finger = touch.id;
                    m_last = localPoint(touch.point);
                    return eng::Claim::Swallow;
                },
            .moved =
                [this](const eng::Touch& touch) {
                    if (!isStroke(touch)) return;
                    constexpr float radius = 5;
                    const eng::Vec2 point = localPoint(touch.point);
                    // Both ends must lie inside the edge. If the finger goes from A inside to B
                    // outside and back to C, neither A-B nor B-C is drawn; ink flows again from C
                    // on.
                    if (inside(touch.point) && insideOwn(m_last))
                        m_strokes->segment(m_last, point, radius, m_ink);
                    // Moves on outside the edge too, or the stroke would jump in a straight line
                    // from where it left to where it came back.
                    m_last = point;
                },
            .ended =
                [this, drawn = std::move(drawn)](const eng::Touch& touch) {
                    if (!isStroke(touch)) return;
                    // The paper is used up before the callback runs, so View::drawn() is already
                    // true there. Nothing enables it again. A tap without any movement counts as a
                    // stroke as well.
                    m_draws = m_enabled = false;
                    drawn();
                },
            // The phone took the touch away: nothing is spent, and the player may begin again.
            .cancelled =
                [this](const eng::Touch& touch) {
                    if (!isStroke(touch)) return;
                    m_draws = false;
                    m_strokes->clear();
                },
        });
        m_strokes = eng::make<eng::Drawing>();
        add(m_strokes);
    }
    bool enabled() const { return m_enabled; }

  private:
    // Holds for the finger that began the stroke; moves and lifts of others are ignored.
    bool isStroke(const eng::Touch& touch) const { return m_draws && touch.id == m_finger; }
    bool insideOwn(eng::Vec2 point) const {
        // On a paper 200 wide, x has to lie between 20 and 180, both excluded.
        constexpr float edge = 20;
        return point.x > edge && point.y > edge && point.x < size().width - edge &&
               point.y < size().height - edge;
    }
    bool inside(eng::Vec2 world) const { return insideOwn(localPoint(world)); }

    eng::Color m_ink;
    eng::Vec2 m_last;
    eng::Ref<eng::Drawing> m_strokes;
    bool m_enabled = true, m_draws = false;
    int m_finger = 0;
};

class View : public PopOf<dataBase> {
  public:
    // True from the moment the finger is lifted, and from then on the screen can't be closed by
    // the player.
    bool drawn() const { return !m_paper->enabled(); }
    eng::Ref<eng::Node> whole() const { return u_view; }
    void showHint(bool visible) {
        if (m_hint) m_hint->setVisible(visible);
    }
    void playFlash(std::function<void()> ended) {
        auto flash = createAnim("chouka_juan_tx", {}, {}, "ui_ef/gacha/");
        // Without the animation the callback still has to run, since it is what opens the result.
        if (!flash) return ended();
        get<eng::Component>("scene")->add(flash);
        flash->play("action1", std::move(ended));
    }

  private:
    void onCreate() override {
        addGrayBg();
        const Pool pool = poolOf(modelBase()->params().text("poolID"_k));
        auto scroll = createAnim("chouka_juan", {}, {}, "ui_ef/gacha/");
        // The paper hangs in a slot of this skeleton, so unlike the flash and the hint it can't
        // simply be left out.
        if (!scroll) scroll = eng::Skeleton::load("");
        get<eng::Component>("scene")->add(scroll);
        scroll->play("action1", [scroll = scroll.get()] { scroll->play("action2", true); });
        // The pool's index chooses the picture and its id the ink: index 2 takes
        // tex_gacha_juanzhou2.png.
        m_paper = eng::make<Paper>(
            "res/textures/gacha/tex_gacha_juanzhou" + std::to_string(pool.index) + ".png", inkOf(pool.id));
        m_paper->onDrawn([this] { post("drawn"_k); });
        scroll->slot("juan")->add(m_paper);
        m_hint = createAnim("huafu");
        if (m_hint) {
            m_hint->play("action", true);
            // Stays hidden until the tutorial asks for it in execGuide().
            m_hint->setVisible(false);
            scroll->slot("juan")->add(m_hint);
        }
        // Receives the touches that the paper doesn't claim, so a touch beside it means leaving.
        getRootView()->onTouchBegin([this] { post(MSG_CLOSE); });
        postOnClick("btn_back", MSG_CLOSE);
    }

    eng::Ref<Paper> m_paper;
    eng::Ref<eng::Skeleton> m_hint;
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on(MSG_CLOSE, [this] {
            const int step = guide::present();
            // Once the stroke is done the draw is on its way, and during the tutorial's two steps
            // the player has to go through with it; leaving is refused in both cases.
            if (view().drawn() || step == GUIDED_DRAWING || step == GUIDED_RESULT) return;
            model().params()["callback"_k]();
            closeView();
        });
        // Hint off, flash, then the result: the result screen opens only when the flash has ended.
        on("drawn"_k, [this] {
            view().showHint(false);
            view().playFlash([this] { showGachaResult(); });
        });
        on("execGuide"_k, &Control::execGuide);
    }
    void onEnter() override { execGuide(); }

    // Opening the result is what makes the draw, so pool and kind of draw are passed on unchanged.
    // This screen stays for another 0.15 seconds; a close message in that time is refused because
    // the paper is used up, so the callback isn't called twice.
    void showGachaResult() {
        openView("gacha.result", Value::map({{"poolID", model().params()["poolID"_k]},
                                             {"gachaType", model().params()["gachaType"_k]}}));
        model().params()["callback"_k]();
        after(0.15, [this] { closeView(); });
    }

    // Runs on entering and again on the message, since the tutorial may reach this step while the
    // screen is already open.
    void execGuide() {
        if (guide::present() != GUIDED_DRAWING) return;
        view().showHint(true);
        guide::pointAt(*this, {.step = GUIDED_DRAWING,
                               .saves = GUIDED_DRAWING,
                               .target = view().whole(),  // lets the stroke through, wherever it begins
                               .params = Value::map({{"notClose", true}, {"noFocus", true}})});
    }
};

}  // namespace

Screen screen() { return screenOf<dataBase, Control, View>({.package = "Gacha", .component = "Write"}); }

}  // namespace app::ui::gacha::write
