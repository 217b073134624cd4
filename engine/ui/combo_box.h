#pragma once

#include <vector>

#include "engine/ui/button.h"

namespace eng {

// A button that opens a list of choices below or above itself and shows the chosen one as its title.
class ComboBox : public Button {
  public:
    void setItems(std::vector<Markup> items);
    int itemCount() const { return static_cast<int>(m_items.size()); }
    void setSelectedIndex(int index);  // -1: none; calls no handler
    int selectedIndex() const { return m_index; }
    void onSelect(Handler<int> handler) { m_chosen = std::move(handler); }  // by the player

    // The address of the component that drops down; its child "list" takes the items.
    void setDropdown(std::string url) { m_dropdown = std::move(url); }
    void open();
    void close();

  protected:
    void clicked(UiEvent& event) override;

  private:
    void choose(int index);

    std::vector<Markup> m_items;
    int m_index = -1;
    std::string m_dropdown;
    Ref<Component> m_popup;  // kept for the next time
    Handler<int> m_chosen;
};

}  // namespace eng
