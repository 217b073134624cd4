#pragma once

#include <optional>
#include <span>
#include <string>
#include <utility>
#include <vector>

#include "engine/base/geometry.h"
#include "engine/ui/markup.h"

namespace eng {

// What the tags around a piece of text ask for; the label's own style gives the rest.
struct MarkupLook {
    std::optional<Color> color;
    std::optional<float> size;
    bool bold = false;
    std::string link;  // the address behind it
    bool operator==(const MarkupLook&) const = default;
};

struct MarkupRun {
    std::string text;
    MarkupLook look;
    std::string image;  // the address of a picture instead of the text
    Size imageSize;     // {0, 0}: its own
};

using MarkupVars = std::span<const std::pair<std::string, Markup>>;

std::vector<MarkupRun> parseMarkup(const Markup& markup, MarkupVars vars = {});

}  // namespace eng
