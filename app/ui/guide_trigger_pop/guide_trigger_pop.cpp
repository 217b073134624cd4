// A hint that a screen shows once, the first time the player reaches it: a speech bubble, and a mark on what
// it speaks of. Any tap or key saves it as seen.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_effect.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/base/format.h"
#include "engine/scene/director.h"
#include "engine/ui/ui.h"

namespace app::ui::guide_trigger_pop {

namespace {

// Widths of the text without and with a speaker; write() adds the bubble's margin.
constexpr float WIDTH_ALONE = 300, WIDTH_SPOKEN = 400;
constexpr float BUBBLE_Y = 430, BUBBLE_ABOVE_TARGET = 30;

constexpr float SPEAKER_Y = 500, SPEAKER_SCALE = 0.9f, EDGE_TO_SPEAKER = 100, SPEAKER_TO_BUBBLE = 200;

// Builds the hint once from its table row and the target in the parameters. Only the placing is
// repeated when the window changes its size, so whatever depends on the width belongs in
// placeBeside() or placeSpeaker().
class View : public PopOf<dataBase> {
  public:
    View() { m_layerScreen = ui_const::Layer_GUIDE; }

  private:
    void onCreate() override {
        getRootView()->onTouchBegin([this] { post("touch"_k); });
        getRootView()->setCommand(eng::Command::GoOn);
        auto escape = eng::make<eng::Node>();
        escape->setTouchListener({.leave = [this] { post("touch"_k); }});
        u_view->add(escape);
        m_bubble = get<eng::Picture>("sp_dramabg");
        m_text = get<eng::Text>("lb_content");

        const Row row = getTableConfig("trigger_guide")[modelBase()->params().text("guideid"_k)];
        const Value& target = modelBase()->params()["tar_data"_k];
        const bool spoken = row["drama_role"_k].num() > 0;
        // A target gets one mark of the two: the arrow if it is a circle, otherwise the frame.
        get<eng::Picture>("sp_frame")->setVisible(!target.empty() && !target.boolean("isCircle"_k));
        get<eng::Picture>("sp_arrow")->setVisible(target.boolean("isCircle"_k));
        if (!target.empty()) mark(target);
        // Has to come before the placing, which reckons with the size that the bubble gets here.
        write(row["drama"_k].text(), target["drama_params"_k], spoken ? WIDTH_SPOKEN : WIDTH_ALONE);
        if (spoken) addSpeaker(row["drama_role"_k].text());
        // The target is captured by value, since this runs again long after onCreate() has
        // returned.
        const auto place = [this, spoken, target] { spoken ? placeSpeaker(target) : placeBeside(target); };
        place();
        u_view->onSize(place);
    }

    void mark(const Value& target) {
        const auto x = static_cast<float>(target.num("x"_k)), y = static_cast<float>(target.num("y"_k));
        if (!target.boolean("isCircle"_k)) {
            auto frame = get<eng::Picture>("sp_frame");
            frame->setSize(static_cast<float>(target.num("width"_k)),
                           static_cast<float>(target.num("height"_k)));
            return frame->setXY(x, y);
        }
        // y is the target's middle and o_height the widget's own height without the ring's margin,
        // so the arrow stands at the widget's upper edge: 300 and 60 give 270.
        get<eng::Picture>("sp_arrow")->setXY(x, y - static_cast<float>(target.num("o_height"_k)) / 2);
        if (auto ring = createAnim("xuanzhong")) {
            ring->setPosition(eng::atXY(x, y));
            ring->play("action1", true);
            u_view->add(ring, -1);  // the arrow lies over it
        }
    }

    // The width is set before the text is measured, because the line breaks and so the height
    // depend on it. At a width of 300 the bubble is 350 wide; a text 40 high gets the least height
    // of 90, one 100 high gets 130.
    void write(const std::string& text, const Value& argument, float width) {
        m_bubble->setVisible(!text.empty());
        m_text->setWidth(width);
        m_text->setText(eng::Markup::source(
            argument.isNone() ? text : eng::formatText(text, {eng::Markup::quoted(argument.text())})));
        m_bubble->setSize(std::max(70.f, width + 50), std::max(90.f, m_text->textSize().height + 30));
    }

    // The bubble's point shows to its right, or mirrored to its left: there it begins.
    void placeBubble(float point, float top, bool mirrored) {
        constexpr float POINT_WIDTH = 14;
        // The body extends from the point to the left, or to the right when mirrored. With the
        // point at 400 and a width of 350 the middle is 225, or 575 mirrored. The text moves
        // another 7 away from the point, to 218 or 582, to sit in the middle of the body alone.
        const float way = mirrored ? 1 : -1;
        const float middle = point + way * m_bubble->width() / 2;
        m_bubble->setFlip(mirrored, false);
        m_bubble->setXY(middle, top + m_bubble->height() / 2);
        m_text->setXY(middle + way * POINT_WIDTH / 2, m_bubble->y());
    }

    // On the side where there is room.
    void placeBeside(const Value& target) {
        const float screen = u_view->width();
        // Half a bubble right of the screen's middle, so that the body is centred: on a width of
        // 1000 a bubble of 350 has its point at 675 and its middle at 500.
        if (target.empty()) return placeBubble((screen + m_bubble->width()) / 2, BUBBLE_Y, false);
        const auto x = static_cast<float>(target.num("x"_k)), y = static_cast<float>(target.num("y"_k)),
                   width = static_cast<float>(target.num("width"_k));
        // A target in the left half has the bubble on its right: with x 200 and width 80 the point
        // is at 240 and the bubble is mirrored.
        const bool left = x < screen / 2;
        placeBubble(left ? x + width / 2 : x - width / 2, y - BUBBLE_ABOVE_TARGET, left);
    }

    void addSpeaker(const std::string& id) {
        const Row character = getTableConfig("character_detail")[id];
        m_speaker = createAnimation(character["img_animation"_k].text(), {.action = "action1"});
        if (m_speaker) get<eng::Component>("node_base_role")->add(m_speaker);
    }

    // The speaker stands on the side away from the target, or on the right without one, and the
    // bubble points at him. In a safe area from 0 to 1000 he is at 900 with the point at 700, or
    // at 100 with the point at 300.
    void placeSpeaker(const Value& target) {
        const eng::Rect safe = eng::context().director->safeArea();
        const bool right = target.empty() || target.num("x"_k) < u_view->width() / 2;
        const float x = right ? safe.x + safe.width - EDGE_TO_SPEAKER : safe.x + EDGE_TO_SPEAKER;
        get<eng::Component>("node_base_role")->setXY(x, SPEAKER_Y);
        if (m_speaker) {
            // The negative scale mirrors the figure on the left side; the height keeps its sign.
            m_speaker->setScale(right ? SPEAKER_SCALE : -SPEAKER_SCALE, SPEAKER_SCALE);
            // Moves the figure by its scaled waist height, so that figures of different build are
            // all held at the waist.
            m_speaker->setPosition(0, -waistOf(*m_speaker) * SPEAKER_SCALE);
        }
        placeBubble(right ? x - SPEAKER_TO_BUBBLE : x + SPEAKER_TO_BUBBLE, BUBBLE_Y, !right);
    }

    eng::Ref<eng::Picture> m_bubble;
    eng::Ref<eng::Text> m_text;
    eng::Ref<eng::Skeleton> m_speaker;
};

class Control : public ControlOf<dataBase, View> {
    void onCreate() override {
        on("touch"_k, [this] {
            const Value& sendcall = model().params()["sendcall"_k];
            // Without a function to save the hint it closes at once; otherwise the function gets
            // the closing as a callback, and the hint stays until that is called.
            if (!sendcall.isFunction()) return closeView();
            sendcall(callbackOf([this] { closeView(); }));
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "Guide", .component = "Main_Trigger", .alsoUses = {"Dialog"}});
}

}  // namespace app::ui::guide_trigger_pop
