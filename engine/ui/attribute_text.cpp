/*
 * Turns the raw text of one attribute into a typed value. The list-like readers share numbers(),
 * which yields an empty list on any bad part, so that a single check of the count catches both
 * wrong numbers and a wrong amount of them. A reader that finds no match calls complain(), which
 * reports through the package, and then returns a fallback.
 */
#include "engine/ui/attribute_text.h"

#include <cmath>
#include <vector>

#include "engine/base/context.h"
#include "engine/base/numbers.h"
#include "engine/base/text.h"
#include "engine/ui/package.h"
#include "engine/ui/packages.h"

namespace eng {

namespace {

constexpr double LARGEST = 1e6;  // no layout reaches as far

// The numbers of a list, or nothing when it holds anything else.
std::vector<float> numbers(std::string_view text, std::string_view separator) {
    std::vector<float> result;
    for (std::string_view part : split(text, separator)) {
        // One bad part spoils the whole list: "10,abc" gives nothing, not a lone 10 that would
        // pass for a valid single number.
        const auto number = parseNumber(part);
        if (!number || std::abs(*number) > LARGEST) return {};
        result.push_back(static_cast<float>(*number));
    }
    return result;
}

}  // namespace

void AttributeText::complain(const std::string& problem) const {
    package.complain(node, std::string(name) + "=\"" + std::string(text) + "\" " + problem);
}

float AttributeText::number() const {
    auto found = numbers(text, ",");
    if (found.size() == 1) return found[0];
    complain("is no number");
    return 0;
}

Vec2 AttributeText::pair() const {
    auto found = numbers(text, ",");
    if (found.size() == 1) return {found[0], found[0]};
    if (found.size() == 2) return {found[0], found[1]};
    complain("is no pair \"x,y\"");
    return {};
}

Rect AttributeText::sides() const {
    auto found = numbers(text, ",");
    if (found.size() == 1) return {found[0], found[0], found[0], found[0]};
    // "10,5" becomes left 10, top 5, right 10, bottom 5.
    if (found.size() == 2) return {found[0], found[1], found[0], found[1]};
    if (found.size() == 4) return {found[0], found[1], found[2], found[3]};
    complain("does not give the sides as \"all\", \"across,down\" or \"left,top,right,bottom\"");
    return {};
}

Size AttributeText::size() const {
    auto found = numbers(text, "x");
    if (found.size() == 1) return {found[0], 0};
    if (found.size() == 2) return {found[0], found[1]};
    complain("is no size \"200x30\"");
    return {};
}

// "no" stands first because oneOf() falls back to its first choice: an unreadable flag is false.
bool AttributeText::flag() const { return oneOf<bool>({{"no", false}, {"yes", true}}); }

Color AttributeText::color() const {
    if (auto found = package.color(text)) return *found;
    complain("is neither \"#RRGGBB\" nor the name of a colour");
    return {255, 0, 255, 255};
}

Markup AttributeText::markup() const {
    if (text.starts_with('@')) return context().packages->textOf(text.substr(1));
    std::string source(text);
    // XML makes a blank of a line end inside an attribute.
    for (std::size_t at; (at = source.find("\\n")) != std::string::npos;) source.replace(at, 2, "\n");
    return Markup::source(std::move(source));
}

std::string AttributeText::url() const {
    if (text.empty() || text.find(':') != std::string_view::npos || text.find('.') != std::string_view::npos)
        return std::string(text);
    if (text.find('/') != std::string_view::npos) return "ui://" + std::string(text);
    return "ui://" + package.name() + "/" + std::string(text);
}

std::vector<std::string_view> words(std::string_view text) {
    std::vector<std::string_view> result;
    // Two blanks in a row give an empty part, which is no word. The results are views into the
    // text and must not outlive it.
    for (std::string_view part : split(text, " "))
        if (!part.empty()) result.push_back(part);
    return result;
}

}  // namespace eng
