#pragma once

#include <functional>

#include "engine/scene/table_view.h"

namespace app {

// A scrolling field of equal cells, several to a line. A finger that rests on a cell clicks it long.
class ui_tableview_mul : public eng::TableView {
  public:
    enum class Event { Highlight, Unhighlight, Clicked, LongClicked };
    struct Options {
        eng::Size viewSize{300, 200};
        Direction direction = Direction::Vertical;
        int totalItem = 33, column = 4;
        float row = 4;  // 4.5 shows half of a fifth row
        // Gets a cell that is out of use, or none.
        std::function<eng::Ref<eng::Node>(int index, eng::Ref<eng::Node> used)> newCell = plainCell;
        std::function<void(Event event, int index, eng::Vec2 point, const eng::Ref<eng::Node>& cell)>
            itemOnClick;
        bool isCycle = false;     // behind the last cell comes the first
        bool isPageTurn = false;  // comes to rest at whole pages
    };
    explicit ui_tableview_mul(Options options);

    void touchEnded(const eng::Touch& touch) override;

  private:
    static eng::Ref<eng::Node> plainCell(int index, eng::Ref<eng::Node> used);

    bool down() const { return m_options.direction == Direction::Vertical; }
    int perLine() const { return down() ? m_options.column : static_cast<int>(m_options.row); }
    int lines() const { return (m_options.totalItem + perLine() - 1) / perLine(); }  // of one round
    eng::Size cellSize() const;
    eng::Vec2 placeInLine(int number) const;
    eng::Ref<eng::Node> line(int index);
    void report(Event event, int line, const eng::Ref<eng::Node>& cells, const eng::Touch& touch);

    Options m_options;
    double m_pressedAt = 0;
    std::uint64_t m_longPress = 0;  // the timer of the cell that is pressed
};

}  // namespace app
