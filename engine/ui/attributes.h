#pragma once

#include <string_view>

#include "engine/ui/attribute_text.h"
#include "engine/ui/page_rules.h"
#include "engine/ui/widget.h"

namespace eng {

// One attribute that package files may give an element. Those that place, name or bind an element are the
// Builder's own.
struct Attribute {
    std::string_view name;
    void (*set)(Widget& widget, const AttributeText& value);
    Undo (*keep)(Widget& widget) = nullptr;  // remembers the present value; without it no page may change it
    bool last = false;                       // set after all others, which it depends on
};

// Null when widgets of this kind have no such attribute.
const Attribute* findAttribute(const Widget& widget, std::string_view name);

}  // namespace eng
