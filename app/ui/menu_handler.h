#pragma once

#include <functional>
#include <string>
#include <vector>

namespace app {

// A group of tabs of which one is selected. The owner decides at each click whether it may change.
class MenuHandler {
  public:
    using Highlight = std::function<void(bool selected)>;  // shows one tab so

    // Clicks the first tab at once.
    MenuHandler(std::vector<Highlight> tabs, std::function<bool(int tab)> change, std::string name);

    void onClick(int tab);                       // from 1
    int selected() const { return m_selected; }  // 0 before a change was allowed

  private:
    std::vector<Highlight> m_tabs;
    std::function<bool(int)> m_change;
    std::string m_name;  // for the log
    int m_selected = 0;
};

}  // namespace app
