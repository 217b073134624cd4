#pragma once

#include <regex>
#include <string>
#include <vector>

#include "app/frame/root_controller.h"
#include "app/frame/screen.h"
#include "app/frame/view_base.h"
#include "engine/ui/text.h"

// What a screen shows, to compare it with what it showed at another time.
namespace slow_line {

inline void collect(const eng::Node& node, std::vector<std::string>& texts) {
    // What goes on by itself: times, dots that walk, and the last digits of amounts in millions.
    static const std::regex moves(
        "([0-9]+天 ?)?[0-9]+(:[0-9]{2})+|[0-9]+ ?(秒|分|s)|[.]+$|(,[0-9]{3})(?![0-9,])(?=$|[^0-9])");
    if (!node.visible()) return;
    if (auto text = dynamic_cast<const eng::Text*>(&node); text && !text->text().empty())
        texts.push_back(text->name() + ": " + std::regex_replace(text->text(), moves, "~"));
    for (const auto& child : node.children()) collect(*child, texts);
}

inline std::vector<std::string> textsOf(const std::string& screen) {
    std::vector<std::string> texts;
    if (auto control = app::rootController->find(screen)) collect(*control->viewOf()->getRootView(), texts);
    return texts;
}

inline std::vector<std::string> changes(const std::vector<std::string>& before,
                                        const std::vector<std::string>& after) {
    std::vector<std::string> changes;
    for (std::size_t i = 0; i < std::max(before.size(), after.size()); ++i) {
        const std::string was = i < before.size() ? before[i] : "nothing";
        const std::string is = i < after.size() ? after[i] : "nothing";
        if (was != is) changes.push_back(was + " -> " + is);
    }
    return changes;
}

}  // namespace slow_line
