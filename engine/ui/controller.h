#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

namespace eng {

// A choice of a component between pages ("empty" or "list"). What each page shows stands in the package; code
// only selects. Pages count from 0.
class Controller {
  public:
    Controller() = default;  // without pages: every selection is ignored
    Controller(std::string name, std::vector<std::string> pages)
        : m_name(std::move(name)), m_pages(std::move(pages)) {}

    void select(int page);
    void select(std::string_view page);
    int page() const { return m_page; }
    const std::string& pageName() const;
    int pageCount() const { return static_cast<int>(m_pages.size()); }
    int find(std::string_view page) const;  // its number, or -1
    const std::string& name() const { return m_name; }

    void onChange(std::function<void(int page)> handler) { m_changed = std::move(handler); }

    // The component applies the page through this before the handler hears of it.
    void setApply(std::function<void()> apply) { m_apply = std::move(apply); }

  private:
    std::string m_name;
    std::vector<std::string> m_pages;
    int m_page = 0;
    std::function<void()> m_apply;
    std::function<void(int)> m_changed;
};

}  // namespace eng
