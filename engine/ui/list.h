#pragma once

#include <functional>
#include <string>
#include <vector>

#include "engine/ui/component.h"

namespace eng {

// Rows of components from a package. The owner says how many there are and fills one at a time:
//
//     list->onRender([this](int index, Component& row) { row.setTitle(m_mails[index].subject); });
//     list->setCount(m_mails.size());
//
// Rows are used again for other indexes, so a renderer sets everything it ever changes. Indexes count from 0.
class List : public Component {
  public:
    enum class Lines {
        Column,    // one below the other
        Row,       // one beside the other
        Grid,      // left to right, then the next line; scrolls down
        GridDown,  // top to bottom, then the next column; scrolls sideways
    };
    using Render = std::function<void(int index, Component& row)>;

    List();
    ~List() override;

    // --- content
    // --------------------------------------------------------------------------------------------
    void onRender(Render render) { m_render = std::move(render); }
    // The same with the struct of a row's children (see Component::parts).
    template <class Parts>
    void onRender(std::function<void(int index, Parts& row)> render) {
        m_render = [render = std::move(render)](int index, Component& row) {
            render(index, row.parts<Parts>());
        };
    }
    void setCount(int count);  // renders what shows
    int count() const { return m_count; }
    void refresh();           // renders again what shows
    void refresh(int index);  // the same for one row
    // The address of the rows' component, or one for each index.
    void setRow(std::string url);
    void onRowKind(std::function<std::string(int index)> kind) { m_kind = std::move(kind); }
    // Builds only the rows in view, for lists without an end. Without it every row exists from setCount on.
    void setVirtual(bool isVirtual);

    Ref<Component> row(int index) const;    // null while it is not built
    int indexOf(const Node& inside) const;  // of the row that holds the node, or -1
    void eachRow(const std::function<void(int index, Component& row)>& visit) const;  // built ones, in order

    // --- choice
    // --------------------------------------------------------------------------------------------- A tap on
    // a row that no handler inside it has stopped. The row's selection has changed before.
    void onClickItem(std::function<void(int index, Component& row)> handler) {
        m_clicked = std::move(handler);
    }
    bool hasClickItem() const { return m_clicked != nullptr; }
    // One row at a time is selected by a tap: its button mode or its controller "selected" shows it.
    void setSelects(bool selects) { m_selects = selects; }
    void select(int index);  // -1: none; calls no handler
    int selected() const { return m_selected; }

    // --- place
    // ----------------------------------------------------------------------------------------------
    void setLines(Lines lines);
    void setGap(float column, float line);
    void setPerLine(int count);  // rows of a grid line; 0: as many as fit
    void setPadding(float left, float top, float right, float bottom);
    void setAlign(Vec2 align);  // of content smaller than the list: {0.5, 0} centres it
    enum class Place { Nearest, Start, Middle };
    void scrollTo(int index, bool animated = false, Place place = Place::Nearest);
    int firstInView() const;  // -1 without rows
    // Takes the size of its rows, at most so many lines; 0: of all. A list inside a row shows all it holds
    // so.
    void sizeToContent(int maxLines = 0);

    void update(double seconds) override;

  protected:
    void sizeChanged(Size before) override;
    void clicked(UiEvent& event) override;

  private:
    struct Slot {
        Rect frame;
        bool measured = false;  // the size came from a built row
        std::string kind;
        Ref<Component> row;
    };
    bool vertical() const { return m_lines == Lines::Column || m_lines == Lines::Grid; }
    void place(int from);
    void showRows();
    void build(int index);
    void release(int index);
    void render(int index);
    void showSelected(int index);

    std::vector<Slot> m_slots;
    std::vector<std::pair<std::string, Ref<Component>>> m_spare;  // by kind
    std::string m_row;
    std::function<std::string(int)> m_kind;
    Render m_render;
    std::function<void(int, Component&)> m_clicked;
    int m_count = 0, m_selected = -1, m_perLine = 0;
    bool m_virtual = false, m_selects = false, m_dirty = false;
    Lines m_lines = Lines::Column;
    Vec2 m_gap, m_align;
    Rect m_padding;  // left, top, right, bottom
};

}  // namespace eng
