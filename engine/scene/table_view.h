#pragma once

#include <functional>
#include <map>
#include <vector>

#include "engine/scene/scroll_view.h"

namespace eng {

// A scrolling row of cells, from the top down or from the left. Builds only those in view and hands cells
// that left it out again.
class TableView : public ScrollView {
  public:
    struct Source {
        std::function<int()> count;
        std::function<Size(int index)> size;
        std::function<Ref<Node>(int index)> cell;  // may refill reusable()
    };
    struct Events {
        std::function<void(int index, const Ref<Node>&cell, const Touch&touch)> touched, highlight,
            unhighlight;
        std::function<void(const Ref<Node>& cell)> willRecycle;
    };
    // Stays empty until the first reload().
    TableView(Size view, Direction direction, Source source, Events events = {});

    void reload();
    Ref<Node> reusable();               // a cell out of use, or none
    Ref<Node> cellAt(int index) const;  // none when out of view

    Claim touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;
    void touchEnded(const Touch& touch) override;
    void touchCancelled(const Touch& touch) override;

  protected:
    void moved() override;

  private:
    void recycle(int index);
    void showCells();
    int indexAt(float along) const;
    void place(int index, Node& cell) const;
    void release(const Touch& touch);

    Source m_source;
    Events m_events;
    bool m_down;
    std::vector<float> m_starts{0};  // of each cell along the way, and the end of the last
    std::map<int, Ref<Node>> m_cells;
    std::vector<Ref<Node>> m_spare;
    int m_pressed = -1;
};

}  // namespace eng
