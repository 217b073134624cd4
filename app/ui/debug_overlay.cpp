/*
 * Draws translucent marks over nodes and points, and opens a window with the log. The marks are
 * added to the parent of the thing they show, so they share its coordinates. The log window hangs
 * on the running scene, is found there by its name, and handles its own dragging and closing.
 */
#include "app/ui/debug_overlay.h"

#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/base/random.h"
#include "engine/scene/director.h"
#include "engine/scene/shapes.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"

namespace app {

namespace {

constexpr const char* LOG_WINDOW = "debugLogWin";
constexpr float LINE_HEIGHT = 26;
constexpr float EDGE = 100;  // of the log window, above its lines
constexpr eng::Color LINE_COLOR{244, 0, 200};

eng::Ref<eng::ColorLayer> randomLayer(eng::Size size) {
    auto part = [] { return static_cast<std::uint8_t>(eng::context().random->range(0, 255)); };
    // Random colours tell neighbouring marks apart, and the alpha of 100 lets what lies below show
    // through.
    return eng::make<eng::ColorLayer>(eng::Color{part(), part(), part(), 100}, size);
}

struct LogLine {
    explicit LogLine(eng::Component& row) : text(eng::make<eng::Text>()) {
        text->setFontSize(LINE_HEIGHT - 6);
        text->setColor(LINE_COLOR);
        row.add(text);
    }
    eng::Ref<eng::Text> text;
};

eng::Ref<eng::List> logLines(eng::Size size) {
    const auto& log = game_log->lines();
    auto list = eng::make<eng::List>();
    list->setName("scrollView");
    list->setSize(size);
    list->setVirtual(true);
    list->setBlankRows({size.width, LINE_HEIGHT});
    // The lines are copied when the window opens; what is logged later shows only after it is
    // closed and opened again.
    list->onRender<LogLine>([lines = std::vector(log.begin(), log.end())](int index, LogLine& line) {
        line.text->setText(lines[index]);
    });
    list->setCount(std::ssize(log));
    list->setY(-size.height);  // at the window's foot
    return list;
}

}  // namespace

void DebugNodeRect(const eng::Node& node) {
    if (!node.parent()) return;
    const eng::Rect box = node.box();
    // At least 50 each way, so that an empty or thin node can be seen: 10 by 200 is marked with 50
    // by 200.
    auto mark = randomLayer({std::max(box.width, 50.f), std::max(box.height, 50.f)});
    mark->setAnchor(node.anchor());
    mark->setPosition(node.position());
    node.parent()->add(mark, 1);
}

void DebugPoint(eng::Vec2 point, eng::Node& parent) {
    auto mark = randomLayer({30, 30});
    mark->setPosition(point);
    parent.add(mark, 1);
}

void ShowDebugLogWin() {
    eng::Node& scene = *eng::context().director->scene();
    // One window at a time; a further call leaves the open one as it is.
    if (scene.child(LOG_WINDOW)) return;
    const eng::Size screen = eng::context().director->size();
    const eng::Size size{screen.width, screen.height / 2};
    auto window = eng::make<eng::ColorLayer>(eng::Color{0, 0, 0, 200}, size);
    window->setName(LOG_WINDOW);
    // The list is EDGE shorter than the window. A screen 1000 high gives a window of 500 and lines
    // of 400, with 100 left free above them.
    window->add(logLines({size.width, size.height - EDGE}));

    eng::Node* self = window.get();  // its listener ends with it
    // Shared by the touch handler and the delayed reset, which both outlive this function.
    auto taps = std::make_shared<int>(0);
    eng::TouchListener listener;
    listener.began = [self](const eng::Touch& touch) {
        return self->hit(touch.point) ? eng::Claim::Swallow : eng::Claim::None;
    };
    listener.moved = [self](const eng::Touch& touch) {
        self->setPosition(self->position() + touch.point - touch.previous);
    };
    listener.ended = [self, taps](const eng::Touch&) {
        // The first tap sets the count to 1 and starts the delay; a second one before it has run
        // closes the window, a later one starts again at 1. The return keeps a disposed window
        // from getting another delay. The end of a drag counts as a tap too.
        if (++*taps == 2) return self->dispose();
        self->after(1, [taps] { *taps = 0; });
    };
    window->setTouchListener(std::move(listener));
    scene.add(window, 100);
}

}  // namespace app
