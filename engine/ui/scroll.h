#pragma once

#include <functional>

#include "engine/ui/group.h"
#include "engine/ui/scroll_view.h"

namespace eng {

// The scroll area of a component, which holds the component's children. Offsets count from the upper left of
// the content, y down; the base class has the movements by code.
class Scroll : public ScrollView {
  public:
    explicit Scroll(Direction direction = Direction::Vertical);

    const Ref<Group>& items() const { return m_items; }
    // By default the content ends with its last visible child, looked at once a frame and by the functions
    // below; code that knows better gives the size.
    void setItemsSize(Size size);
    void fit();

    void toTop(float seconds = 0);
    void toBottom(float seconds = 0);                      // of a horizontal area: to its right end
    void toShow(const Widget& inside, float seconds = 0);  // as little as needed
    bool canMove() const;                                  // the content is larger than the view

    void setPaged(bool paged) { m_paged = paged; }  // comes to rest at whole views
    int page() const { return static_cast<int>(std::lround(pagesIn())); }
    void toPage(int page, float seconds = 0.3f);

    void onTouchEnd(Handler<> handler) { m_touchEnd = std::move(handler); }  // of a drag or a tap

    // --- for TouchRoad
    // It never asks for touches itself: those on its children and those beside them reach it by their road.
    Claim touchBegan(const Touch&) override { return Claim::None; }
    bool follow(const Touch& touch);  // whether this touch may become a drag here
    bool wantsDrag(Vec2 way) const;   // the finger has gone this way
    void touchEnded(const Touch& touch) override;
    bool wheeled(Vec2 world, Vec2 notches) override;

    void step(double seconds) override;

  protected:
    bool takesTouchAt(Vec2) const override { return false; }

  private:
    float pagesIn() const;  // how many views the offset is

    Direction m_way;
    Ref<Group> m_items;
    Size m_itemsSize;
    int m_pageBefore = 0;  // when the finger came
    bool m_sizeGiven = false, m_paged = false;
    Handler<> m_touchEnd;
};

}  // namespace eng
