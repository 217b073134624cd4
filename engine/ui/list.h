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
    using OnRow = Handler<int, Component&>;  // the index and its row

    List();
    ~List() override;

    // --- content ---------------------------------------------------------------------------------------
    void onRender(OnRow render) { m_render = std::move(render); }
    // The same with the struct of a row's children (see Component::parts).
    template <class Parts>
    void onRender(std::function<void(int index, Parts& row)> render) {
        m_render = [render = std::move(render)](int index, Component& row) {
            render(index, row.parts<Parts>());
        };
    }
    void setCount(std::ptrdiff_t count);  // renders the rows anew; below 0 counts as 0
    // For rows that can go before the owner says so: the list asks again whenever it is to show or to hand
    // out one, and no handler hears of an index beyond the last.
    void setCount(std::function<std::ptrdiff_t()> counts);
    int count() const { return static_cast<int>(m_slots.size()); }
    void refresh();
    void refresh(int index);  // one row, if it is built
    // The address of the rows' component, or one for each index.
    void setRow(std::string url) { m_row = std::move(url); }
    // Rows that are no component of a package: empty ones of this size, for a renderer to put things into.
    void setBlankRows(Size size) { m_blank = size; }
    void onRowKind(std::function<std::string(int index)> kind) { m_kindOf = std::move(kind); }
    // Builds only the rows in view. Without it every row exists from setCount on. A list that stands in a row
    // of another, as long as its own rows, shows what the outer one shows of it.
    void setVirtual(bool isVirtual) { m_virtual = isVirtual; }

    Ref<Component> row(int index) const;  // null while it is not built
    void eachRow(
        const std::function<void(int index, Component& row)>& visit) const;  // the built ones, in order
    int indexAt(Vec2 world) const;  // of the row at a point of the scene, or -1

    // --- choice
    // A tap on a row that no handler in it has stopped. The selection has changed before.
    void onClickItem(OnRow handler) { m_clicked = std::move(handler); }
    bool hasClickItem() const { return static_cast<bool>(m_clicked); }
    // One row at a time is selected by a tap. It shows it as a button does, or by its controller "selected".
    void setSelects(bool selects) { m_selects = selects; }
    void select(int index);  // -1: none; calls no handler
    int selected() const { return m_selected; }

    // --- place -----------------------------------------------------------------------------------------
    void setLines(Lines lines);
    void setGap(Vec2 gap);                                          // across and down
    void setPerLine(int count);                                     // of a grid; 0: as many as fit
    void setPadding(Rect sides);                                    // left, top, right, bottom
    void setStretches(bool stretches) { m_stretches = stretches; }  // rows of a column are as wide as it is
    void setAlign(Vec2 align);  // of content smaller than the list, and of its lines: {0.5, 0} centres them
    enum class Place { Nearest, Start, Middle };
    void scrollTo(int index, float seconds = 0, Place place = Place::Nearest);
    // Takes the size of its rows, at most of so many lines; 0: of all, as a list inside a row does.
    void sizeToContent(int maxLines = 0);

    void step(double seconds) override;

  protected:
    void sizeChanged(Size before) override;
    void clicked(UiEvent& event) override;

  private:
    // Rows of one component, with those that wait for their next use.
    struct Kind {
        std::string url;
        Size size;
        std::vector<Ref<Component>> spare;
    };
    static constexpr std::size_t NO_KIND = ~std::size_t{0};
    struct Slot {
        Rect frame;
        std::size_t kind = NO_KIND;
        Ref<Component> row;
    };
    bool vertical() const { return m_lines == Lines::Column || m_lines == Lines::Grid; }
    Slot& at(int index) { return m_slots[static_cast<std::size_t>(index)]; }
    const Slot& at(int index) const { return m_slots[static_cast<std::size_t>(index)]; }
    Kind& kindAt(int index) { return m_kinds[at(index).kind]; }
    void resize(std::ptrdiff_t count);
    bool has(int index) const;  // the owner, at this moment
    std::size_t kindOf(int index);
    Ref<Component> makeRow(const std::string& url) const;
    Size rowSize(const Kind& kind) const;  // at first; a renderer may change it
    Ref<Component> take(Kind& kind);
    void render(int index);
    void release(Slot& slot);
    int perLine() const;
    void place();
    void alignLines(const std::vector<std::pair<std::size_t, float>>& lines);
    void showRows();
    bool buildRows(int first, int last);
    bool measureRows();
    bool rowsGrew() const;
    int firstWhole() const;
    float along(int index) const;  // where the row begins
    void stretchRows();
    std::pair<float, float> stretchInView() const;
    std::pair<int, int> rangeInView() const;
    void showSelected(int index);

    std::string m_row;
    std::function<std::string(int)> m_kindOf;
    std::function<std::ptrdiff_t()> m_counts;
    OnRow m_render, m_clicked;
    std::vector<Kind> m_kinds;
    std::vector<Slot> m_slots;
    std::vector<int> m_built;  // ascending
    int m_selected = -1, m_perLine = 0;
    bool m_virtual = false, m_selects = false, m_stretches = false, m_showing = false;
    std::pair<float, float> m_shown{-1, -1};  // the stretch that rows were built for
    Lines m_lines = Lines::Column;
    Vec2 m_gap, m_align, m_aside;  // aside: where content smaller than the list begins
    Rect m_padding;
    Size m_contentSize, m_blank;
};

}  // namespace eng
