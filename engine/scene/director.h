#pragma once

#include <memory>
#include <vector>

#include "engine/base/handler.h"
#include "engine/draw/canvas.h"
#include "engine/scene/keyboard.h"
#include "engine/scene/node.h"
#include "engine/scene/touches.h"

namespace eng {

class Statistics;

// Holds the one running scene and leads it through the frames. The view is always as high as the design; its
// width follows the window, but is never less than `narrowest`: then strips lie above and below.
class Director {
  public:
    explicit Director(Size design, float narrowest = 0);
    ~Director();

    // Ends the running scene, puts the new one on stage and reports its entry, all before it returns: no
    // frame shows half a change, and `entered` runs exactly once. Asked for again meanwhile, the later change
    // follows the earlier one.
    void replaceScene(Ref<Node> scene, Handler<> entered = {});
    const Ref<Node>& scene() const { return m_scene; }
    void restart();      // ends the scene, every touch and the focus, and purges the caches
    void purgeCaches();  // pictures and drawn characters; what is on show stays

    // --- size and coordinates ------------------------------------------------------------------------------
    Size size() const { return m_size; }            // of the view in points
    Rect safeArea() const;                          // in world points: clear of the device's insets
    void onResize(Handler<> resized, Alive owner);  // the view has another width
    // Three systems: window pixels (origin upper left), world points (lower left, y up), and screen points
    // (upper left, y down), in which UI layouts count.
    Vec2 windowToWorld(Vec2 pixel) const;
    Vec2 worldToWindow(Vec2 world) const;
    Vec2 worldToScreen(Vec2 world) const { return {world.x, m_size.height - world.y}; }
    Vec2 screenToWorld(Vec2 screen) const { return {screen.x, m_size.height - screen.y}; }
    float pixelsPerPoint() const;

    Touches& touches() { return m_touches; }
    Keyboard& keyboard() { return m_keyboard; }
    Canvas& canvas() { return m_canvas; }

    // To who types; what that one leaves, and all while nobody does, presses a node: see Command.
    void press(EditKey key);
    // Scrolls what lies under the point, {right, up} in notches; of areas inside one another the innermost
    // that can still move. Where nothing goes up and down, the same wheel moves what goes sideways.
    void wheel(Vec2 world, Vec2 notches);

    // The scene as it stands now, as a picture; at scale 0.5 it has half as many pixels.
    ImageRef capture(float scale = 1);
    void showStatistics(bool show);

    // --- called by the runtime -----------------------------------------------------------------------------
    void resized(int pixelWidth, int pixelHeight);
    void step(double seconds);  // actions, then updates
    void draw();
    void emptyBin();

    // Keeps what left the tree until the frame's end, so that nothing dies under a running handler.
    void bin(Ref<Node> node) { m_bin.push_back(std::move(node)); }

  private:
    Canvas m_canvas;
    Touches m_touches;
    Keyboard m_keyboard;
    Ref<Node> m_scene;
    std::vector<Ref<Node>> m_bin;
    std::vector<Node*> m_walk;
    std::vector<std::pair<Ref<Node>, Handler<>>> m_changes;
    std::vector<std::pair<Handler<>, Alive>> m_resizeListeners;
    bool m_changing = false;
    Size m_size;
    float m_narrowest, m_strip = 0;  // the strip's height in points
    int m_pixelWidth, m_pixelHeight;
    std::unique_ptr<Statistics> m_statistics;  // while shown
};

}  // namespace eng
