#pragma once

#include "engine/ui/component.h"

namespace eng {

// A component to press. Its children "title" and "icon" show what is set; a controller "button" with the
// pages "up", "down", "selected" and "disabled" (any of them) gives states a look of their own.
class Button : public Component {
  public:
    enum class Mode {
        Push,
        Check,  // a tap switches selected on and off
        Radio,  // a tap selects; whoever owns it takes the selection away
    };
    enum class PressLook {
        Zoom,  // a little smaller than its own scale, whatever that is, and back with a swing
        Tint,
        None,
    };

    void setMode(Mode mode) { m_mode = mode; }
    void setSelected(bool selected);  // calls no handler
    bool selected() const { return m_selected; }
    void onChange(Handler<bool> handler) { m_changed = std::move(handler); }  // by a tap

    // A tab: a tap selects that page of the controller, and the button is selected while the page shows.
    void bindPage(Component& owner, std::string_view controller, int page);

    void setTitleColor(Color color);
    void setTitleSize(float size);
    void setPressLook(PressLook look) { m_pressLook = look; }

    bool hit(Vec2 world) const override;
    void step(double seconds) override;

  protected:
    Affine computeToParent() const override;
    bool takesTouches() const override { return true; }
    bool showPress(bool down) override;
    void clicked(UiEvent& event) override;

  private:
    void showState();

    Mode m_mode = Mode::Push;
    PressLook m_pressLook = PressLook::Zoom;
    bool m_selected = false, m_down = false, m_shownEnabled = true;
    float m_zoom = 1;
    float m_sincePress = 10;  // seconds since it went down or up
    Handler<bool> m_changed;
    std::function<void()> m_selectPage;
    std::function<bool()> m_pageShown;
};

}  // namespace eng
