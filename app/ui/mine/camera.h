#pragma once

#include <optional>

#include "app/rules/world_map.h"
#include "engine/scene/backdrop.h"
#include "engine/ui/component.h"

namespace app::ui::mine {

using rules::Block;

// The window on the map: what of it shows, near by or from so far that it fits the screen's width. Points
// count from the map's upper left corner, y down.
class Camera {
  public:
    // `window` scrolls over its child "loader_map", which carries the map.
    Camera(const eng::Ref<eng::Component>& window, eng::Ref<eng::Node> map);

    eng::Scroll& scroll() const { return m_window->scroll(); }
    eng::Backdrop& backdrop() const { return *m_backdrop; }
    eng::Vec2 mapPoint(eng::Vec2 onScreen) const;
    eng::Vec2 screenPoint(eng::Vec2 onMap) const { return m_ground->toScreen(onMap * m_scale); }
    eng::Vec2 topLeft() const { return scroll().offset() * (1 / m_scale); }
    eng::Vec2 bottomRight() const;

    void lookAt(Block block);
    bool isFar() const { return m_scale != 1; }
    void toggleScale();
    // From afar to near by, with the same place at this point of the screen.
    void approach(eng::Vec2 onScreen);

  private:
    void setScale(float scale);

    eng::Ref<eng::Component> m_window;
    eng::Ref<eng::Widget> m_ground;
    eng::Ref<eng::Backdrop> m_backdrop = eng::make<eng::Backdrop>();
    eng::Ref<eng::Node> m_map;
    float m_scale = 1;
    eng::Vec2 cacheMapViewOffset;  // to return to from afar
};

}  // namespace app::ui::mine
