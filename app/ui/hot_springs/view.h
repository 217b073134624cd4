#pragma once

#include <memory>
#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/countdowns.h"
#include "app/ui/hot_springs/model.h"
#include "engine/ui/ui.h"

namespace app::ui::hot_springs {

// The pool with those who bathe, and in front of it those who wait. They are dragged into the water, and
// about in it.
class View : public PopOf<Model> {
  public:
    void refresh();  // everybody as the model has them now

    // Null where there is nobody.
    eng::Ref<eng::Widget> firstWaiting() const;
    eng::Ref<eng::Component> frontFigure() const;
    eng::Ref<eng::Widget> backButton() const { return get<eng::Widget>("btn_back"); }
    eng::Vec2 poolFoot() const;  // in the world

  private:
    struct Figure {
        std::string id;
        eng::Ref<eng::Component> widget;
        eng::Vec2 place;      // in the world, on the water
        bool bathes = false;  // as it shows
    };

    void onCreate() override;
    void addLayer(const char* holder, const char* picture);
    void fillCell(int index, eng::Component& cell) const;

    void refresh(const Bather& bather);
    void addFigure(const Bather& bather);
    void moveTo(Figure& figure, eng::Vec2 place);
    void sortFigures();  // whoever sits lower on the screen is in front
    eng::Rect poolArea() const;
    eng::Vec2 placeFor(eng::Vec2 point) const;

    eng::Claim touchBegan(const eng::Touch& touch);
    void touchMoved(const eng::Touch& touch);
    void touchEnded(const eng::Touch& touch, bool cancelled);
    Figure* figureAt(eng::Vec2 world);
    int waitingAt(eng::Vec2 world) const;
    void carry(eng::Vec2 world);

    eng::Ref<eng::List> m_waiting;
    eng::Ref<eng::Component> m_pool;
    std::vector<Figure> m_figures;  // the highest on the screen first
    Countdowns m_countdowns;

    // Of the present touch.
    std::string m_touched;  // a character; empty without a touch
    bool m_fromPool = false, m_moved = false;
    eng::Ref<eng::Node> m_carried;  // who is on the way into the water
};

}  // namespace app::ui::hot_springs
