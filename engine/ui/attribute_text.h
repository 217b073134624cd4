#pragma once

#include <initializer_list>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/ui/markup.h"

namespace eng {

class Package;

// The value of an attribute in a package file. A value that cannot be read is reported with its place and
// reads as the nearest harmless one.
struct AttributeText {
    const Package& package;
    pugi::xml_node node;
    std::string_view name, text;

    float number() const;
    Vec2 pair() const;        // "10,20"; one number stands for both
    Rect sides() const;       // "left,top,right,bottom"; one number for all, two for across and down
    Size size() const;        // "200x30", "200" (no height)
    bool flag() const;        // "yes" or "no"
    Color color() const;      // "#RRGGBB" or a colour's name
    Markup markup() const;    // mark-up, or "@key" for a text of the string table
    std::string url() const;  // "item", "Common/item", "icon/file.png" or a full address
    template <class Choice>
    Choice oneOf(std::initializer_list<std::pair<std::string_view, Choice>> choices) const {
        std::string known;
        for (auto& [word, choice] : choices) {
            if (word == text) return choice;
            known += (known.empty() ? "" : ", ") + std::string(word);
        }
        complain("is none of " + known);
        return choices.begin()->second;
    }
    void complain(const std::string& problem) const;
};

// Splits at blanks: "c1:0 c2:1"
std::vector<std::string_view> words(std::string_view text);

}  // namespace eng
