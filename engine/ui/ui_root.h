#pragma once

#include <vector>

#include "engine/ui/component.h"

namespace eng {

// The root of a scene's UI: as large as the screen, with ordered layers and pop-ups. Add it to
// the scene's node.
class UiRoot : public Component {
  public:
    // The uppermost `overPopups` of the layers lie above the pop-ups, too.
    explicit UiRoot(int layers = 1, int overPopups = 0);

    Ref<Component> layer(int index) const;  // from the bottom; null where there is none
    int layerCount() const { return static_cast<int>(m_layers.size()); }

    // Makes a component as large as the screen and keeps it so when the window changes.
    static void fillScreen(const Ref<Component>& component);

    // Every touch that begins anywhere on the screen, whoever takes it; xy from the upper left corner.
    void onAnyTouch(Handler<Vec2> handler) { m_anyTouch = std::move(handler); }

    // --- pop-ups
    enum class Side { Auto, Above, Below };  // Above: unless only below it has room
    // Shows a component beside a target and within the screen until a touch elsewhere, Escape, hidePopup or
    // the end of the target. The touch that closes it still does what it would do without it; one that a
    // layer over it takes closes nothing. Another pop-up closes it too, unless that one's target lies in it.
    // `hidden` is told once it is gone.
    void showPopup(const Ref<Component>& popup, const Widget& target, Side side = Side::Auto,
                   Handler<> hidden = {});
    void showPopupAt(const Ref<Component>& popup, Vec2 xy, Handler<> hidden = {});
    void hidePopup(const Ref<Component>& popup);
    void hidePopups() { closeFrom(0); }
    bool showsPopup(const Node& popup) const;
    Ref<Component> topPopup() const { return m_popups.empty() ? nullptr : m_popups.back().component; }
    // The present touch has closed it: the button that opens it asks this, so that a second tap only closes.
    bool closedByTouch(const Node& popup) const;

    void step(double seconds) override;

  private:
    struct Popup {
        Ref<Component> component;
        std::weak_ptr<const Node> target;
        bool hasTarget;
        Handler<> hidden;
    };
    class Beside;
    void open(Popup popup);
    void closeBeside(Vec2 touched);
    void closeFrom(std::size_t first);
    std::size_t holderOf(const Node& node) const;  // counted from 1; 0: in none of them

    std::vector<Ref<Component>> m_layers;
    Ref<Component> m_popupLayer;
    std::vector<Popup> m_popups;  // each one's target lies in the one before
    std::vector<std::weak_ptr<const Node>> m_closedByTouch;
    Handler<Vec2> m_anyTouch;
};

}  // namespace eng
