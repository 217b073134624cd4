#pragma once

#include <functional>

#include "engine/ui/list.h"

namespace app {

// A scrolling field of equal cells, several to a line. A finger that rests on a cell clicks it long.
class ui_tableview_mul : public eng::List {
  public:
    enum class Event { Highlight, Unhighlight, Clicked, LongClicked };
    struct Options {
        eng::Size viewSize{300, 200};
        eng::Scroll::Direction direction = eng::Scroll::Direction::Vertical;
        int totalItem = 33, column = 4;
        float row = 4;  // 4.5 shows half of a fifth row
        // Gets a cell that is out of use, or none.
        std::function<eng::Ref<eng::Node>(int index, eng::Ref<eng::Node> used)> newCell = plainCell;
        // With the point of the cell, from its upper left.
        std::function<void(Event event, int index, eng::Vec2 point, const eng::Ref<eng::Node>& cell)>
            itemOnClick;
        bool isCycle = false;     // behind the last cell comes the first
        bool isPageTurn = false;  // comes to rest at whole pages
    };
    explicit ui_tableview_mul(Options options);

  private:
    static eng::Ref<eng::Node> plainCell(int index, eng::Ref<eng::Node> used);

    int perLine() const;
    int round() const;  // places that one round through all cells takes
    void fill(int index, eng::Component& row);
    void report(Event event, int index, eng::Vec2 point, const eng::Ref<eng::Node>& cell);

    Options m_options;
    double m_pressedAt = 0;
    std::uint64_t m_longPress = 0;  // the timer of the cell that is pressed
};

}  // namespace app
