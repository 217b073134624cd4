/*
 * Shows, hides and changes widgets according to the selected pages of controllers. Rules are
 * collected first; apply() then compares them with the current pages and can be repeated, since a
 * flag tells which changes are in force. Widgets are held weakly, and rules of vanished ones are
 * passed over.
 */
#include "engine/ui/page_rules.h"

#include <algorithm>

#include "engine/ui/controller.h"
#include "engine/ui/widget.h"

namespace eng {

void PageRules::showOn(const Ref<Widget>& widget, std::vector<PageCondition> conditions) {
    m_rules.push_back({.widget = widget, .conditions = std::move(conditions), .changes = {}, .undos = {}});
}

void PageRules::changeOn(const Ref<Widget>& widget, std::vector<PageCondition> conditions,
                         std::vector<Change> changes) {
    m_rules.push_back(
        {.widget = widget, .conditions = std::move(conditions), .changes = std::move(changes), .undos = {}});
}

bool PageRules::Rule::holds() const {
    // With pages 5, binary 101, the condition holds on pages 0 and 2; for page 1 the shift gives
    // 2, whose last bit is 0. The page must lie between 0 and 63. A rule without conditions holds.
    return std::all_of(conditions.begin(), conditions.end(),
                       [](const PageCondition& c) { return c.pages >> c.controller->page() & 1; });
}

void PageRules::apply() {
    // What no longer holds is taken back first, the latest first, so that two rules never mix.
    for (auto rule = m_rules.rbegin(); rule != m_rules.rend(); ++rule) {
        auto widget = rule->widget.lock();
        if (!widget || rule->changes.empty() || !rule->active || rule->holds()) continue;
        rule->active = false;
        for (auto undo = rule->undos.rbegin(); undo != rule->undos.rend(); ++undo) (*undo)(*widget);
        rule->undos.clear();
    }
    for (Rule& rule : m_rules) {
        auto widget = rule.widget.lock();
        if (!widget) continue;
        if (rule.changes.empty()) {
            widget->setShownByPage(rule.holds());
        } else if (!rule.active && rule.holds()) {
            rule.active = true;
            // The undos are stored in the order of the changes, which is why the loop above runs
            // them from the back.
            for (const Change& change : rule.changes) rule.undos.push_back(change(*widget));
        }
    }
}

}  // namespace eng
