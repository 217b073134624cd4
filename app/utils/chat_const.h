#pragma once

#include <string_view>

// What the chat's screens, service and store call things.
namespace app::CHAT_CONST {

// The server's channels. Every other channel is a group of players, by its id.
inline constexpr const char* CH_PUB = "ch0";  // the whole server
inline constexpr const char* CH_SYS = "ch1";
inline constexpr const char* CH_BP = "ch2";  // the alliance
inline constexpr const char* CH_GM = "ch9";
inline constexpr const char* CH_PRIVATE = "Private";  // the kind of all groups, no channel of its own
constexpr bool isCustomGroup(std::string_view ch) {
    return !(ch.size() > 2 && ch.starts_with("ch") && ch[2] >= '0' && ch[2] <= '9');
}

// Kinds of messages.
inline constexpr int TYPE_TEXT = 1;
inline constexpr int TYPE_VOICE = 2;
inline constexpr int TYPE_SHARE = 3;  // the content is a share record as JSON text

// Kinds of share records.
inline constexpr int SHARE_POSITION = 1;
inline constexpr int SHARE_REPORT = 2;

}  // namespace app::CHAT_CONST
