#pragma once

#include <string>
#include <string_view>

#include "app/game_context.h"
#include "engine/ui/markup.h"

// What players write: how it is sent, and how a label shows it. Whatever they write stays literal; of it only
// the codes of emojis, "[:smile]", become pictures.
namespace app::ui::chat {

// A text with a numbered emoji, "[:1_05]", travels with & < > as entities.
std::string sentText(std::string_view typed);
std::string receivedText(std::string_view content);

// With the emojis that the package "Chat" has, so many points wide.
eng::Markup emojParse(std::string_view text, int emojiWidth);
// One short line for the list of channels.
std::string truncatMenuMsg(std::string_view content);

// The sender; `withAlliance` puts the sign of theirs before the name.
eng::Markup getChatItemShowName(const Value& sender, bool withAlliance);

// When something was said, seen from `now`: "10:05", "昨天 10:05" … Days are those of the game.
std::string showChatTime(double ts, double now);

}  // namespace app::ui::chat
