#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/scene/ref.h"

namespace eng {

class Controller;
class Widget;

// A page of each of these controllers must be selected.
struct PageCondition {
    const Controller* controller;
    std::uint64_t pages;  // a bit for each
};

// What a change of a widget leaves behind: the way back.
using Undo = std::function<void(Widget&)>;
using Change = std::function<Undo(Widget&)>;

// What the pages of a component's controllers make of its children: which ones show, and what looks different
// as long as a page is selected.
class PageRules {
  public:
    void showOn(const Ref<Widget>& widget, std::vector<PageCondition> conditions);
    void changeOn(const Ref<Widget>& widget, std::vector<PageCondition> conditions,
                  std::vector<Change> changes);
    void apply();

  private:
    struct Rule {
        std::weak_ptr<Widget> widget;
        std::vector<PageCondition> conditions;
        std::vector<Change> changes;  // none: the rule is about showing it
        std::vector<Undo> undos;
        bool active = false;
        bool holds() const;
    };
    std::vector<Rule> m_rules;
};

}  // namespace eng
