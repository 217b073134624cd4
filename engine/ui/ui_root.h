#pragma once

#include <functional>
#include <vector>

#include "engine/ui/component.h"

namespace eng {

// The root of a scene's UI: as large as the screen, with ordered layers and the pop-ups above them.
class UiRoot : public Component {
  public:
    explicit UiRoot(int layers = 1);

    Ref<Component> layer(int index) const;  // from the bottom; null where there is none
    int layerCount() const { return static_cast<int>(m_layers.size()); }

    // Makes a component as large as the screen and keeps it so when the window changes.
    static void fillScreen(const Ref<Component>& component);

    // Every touch that begins anywhere on the screen, whoever takes it; xy from the upper left corner.
    void onAnyTouch(std::function<void(Vec2 xy)> handler) { m_anyTouch = std::move(handler); }

    // --- pop-ups
    // ---------------------------------------------------------------------------------------------
    enum class Side { Auto, Above, Below };
    // Shows a component beside a target, kept on the screen, until a touch elsewhere, hidePopup, or the end
    // of the target. The touch that closes it still reaches what it meets. Another pop-up closes it too,
    // unless the new one's target lies in it. `hidden` is told once it is gone.
    void showPopup(const Ref<Component>& popup, const Widget& target, Side side = Side::Auto,
                   std::function<void()> hidden = {});
    void showPopupAt(const Ref<Component>& popup, Vec2 xy, std::function<void()> hidden = {});
    void hidePopup(const Ref<Component>& popup);
    void hidePopups();
    bool showsPopup(const Component& popup) const;

    void enter() override;
    void update(double seconds) override;

  private:
    struct Popup {
        Ref<Component> component;
        std::weak_ptr<const Node> target;
        std::function<void()> hidden;
    };
    void open(const Ref<Component>& popup, const Widget* target, std::function<void()> hidden);
    void closeFrom(std::size_t first);
    void touchedAnywhere(const Touch& touch);

    std::vector<Ref<Component>> m_layers;
    Ref<Component> m_popupLayer;
    std::vector<Popup> m_popups;
    std::function<void(Vec2)> m_anyTouch;
};

}  // namespace eng
