#pragma once

#include <functional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/handler.h"

namespace eng {

// A choice of a component between pages ("empty" or "list"). What each page shows stands in the package; code
// only selects. Pages count from 0.
class Controller {
  public:
    Controller() = default;  // without pages: every selection is ignored
    // `show` makes the component show the selected page.
    Controller(std::string name, std::vector<std::string> pages, std::function<void()> show)
        : m_name(std::move(name)), m_pages(std::move(pages)), m_show(std::move(show)) {}

    void select(int page);
    void select(std::string_view page);
    int page() const { return m_page; }
    int pageCount() const { return static_cast<int>(m_pages.size()); }
    int find(std::string_view page) const;  // the number of a page given by name or number; -1: none
    const std::string& name() const { return m_name; }

    // Replaces the former handler; called after the page shows.
    void onChange(Handler<int> handler) { m_changed = std::move(handler); }

  private:
    std::string m_name;
    std::vector<std::string> m_pages;  // their names
    std::function<void()> m_show;
    Handler<int> m_changed;
    int m_page = 0;
};

}  // namespace eng
