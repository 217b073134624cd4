#pragma once

#include <initializer_list>
#include <string_view>

#include "engine/base/geometry.h"
#include "engine/ui/markup.h"

namespace app {

// The text of a key for a label. Its mark-up acts, while what fills its %s and %d is literal, whatever
// brackets a player has put into it; an argument acts only when it is made by Markup::source:
//
//     label->setText(richText("mail_from", {sender.name}));
eng::Markup richText(std::string_view key, std::initializer_list<eng::Markup> arguments = {});

// A part of a text in another colour or size.
eng::Markup inColor(eng::Color color, const eng::Markup& text);
eng::Markup inSize(float points, const eng::Markup& text);

}  // namespace app
