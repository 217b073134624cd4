/*
 * Turns chat texts into what is sent and what labels show. eachCode is the one scanner for emoji
 * codes: sentText and receivedText use it to decide whether entities are in play, emojParse to put
 * pictures in place of codes. The rest shortens a message for the channel list and formats the
 * sender's name and the time.
 */
#include "app/ui/chat/message_text.h"

#include <algorithm>
#include <functional>

#include "app/rules/game_day.h"
#include "app/utils/string_config.h"
#include "engine/base/calendar.h"
#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/ui/packages.h"

namespace app::ui::chat {

namespace {

constexpr std::string_view CODE = "[:";

bool isDigit(char sign) { return sign >= '0' && sign <= '9'; }
bool isDigits(std::string_view text) { return !text.empty() && std::ranges::all_of(text, isDigit); }
// Digits on both sides of the first underscore: "1_05" passes, "_5" and "1_0_5" do not.
bool isNumbered(std::string_view name) {
    const std::size_t line = name.find('_');
    return line != std::string_view::npos && isDigits(name.substr(0, line)) &&
           isDigits(name.substr(line + 1));
}
// emojParse puts the name into markup source, so this check keeps out quotes and angle brackets
// that would break the tag.
bool isPlain(std::string_view name) {
    return !name.empty() &&
           std::ranges::all_of(name, [](char sign) { return isDigit(sign) || (sign >= 'a' && sign <= 'z'); });
}

// Tells of each code "[:name]" with its place; `visit` says whether it goes on.
void eachCode(std::string_view text,
              const std::function<bool(std::string_view name, std::size_t from, std::size_t to)>& visit) {
    for (std::size_t from = text.find(CODE); from != std::string_view::npos;) {
        // `next` is searched from within this code, to notice one that opens before this one
        // closes. In "[:a[:smile]" the first has end 10 and next 3, so it is skipped, and "smile"
        // is visited with from 3 and to 11. Without a further code `next` is npos, which is larger
        // than any `end`.
        const std::size_t end = text.find(']', from), next = text.find(CODE, from + 1);
        if (end == std::string_view::npos) return;
        const std::string_view name = text.substr(from + CODE.size(), end - from - CODE.size());
        if (next > end && !visit(name, from, end + 1)) return;
        from = next;
    }
}

bool hasNumberedEmoji(std::string_view text) {
    bool found = false;
    // Stops at the first hit, or a later code would overwrite `found`.
    eachCode(text,
             [&](std::string_view name, std::size_t, std::size_t) { return !(found = isNumbered(name)); });
    return found;
}

struct Entity {
    std::string_view sign, entity;
};
constexpr Entity ENTITIES[] = {{"&", "&amp;"}, {"<", "&lt;"}, {">", "&gt;"}};

// In one go, so that nothing is replaced twice.
std::string replaced(std::string_view text, std::string_view Entity::*from, std::string_view Entity::*to) {
    std::string result;
    // Reads each place of the input once and never its own output: "&amp;lt;" becomes "&lt;" and
    // not "<".
    while (!text.empty()) {
        const auto* found = std::ranges::find_if(
            ENTITIES, [&](const Entity& entity) { return text.starts_with(entity.*from); });
        const bool known = found != std::end(ENTITIES);
        result += known ? (*found).*to : text.substr(0, 1);
        text.remove_prefix(known ? ((*found).*from).size() : 1);
    }
    return result;
}

}  // namespace

std::string sentText(std::string_view typed) {
    return hasNumberedEmoji(typed) ? replaced(typed, &Entity::sign, &Entity::entity) : std::string(typed);
}

// Needs no flag from the sender: entities add no bracket or colon, so the same test gives the same
// answer on both sides. A text without a numbered emoji keeps a typed "&lt;" as it is.
std::string receivedText(std::string_view content) {
    return hasNumberedEmoji(content) ? replaced(content, &Entity::entity, &Entity::sign)
                                     : std::string(content);
}

eng::Markup emojParse(std::string_view text, int emojiWidth) {
    eng::Markup shown;
    std::size_t done = 0;
    eachCode(text, [&](std::string_view name, std::size_t from, std::size_t to) {
        const std::string picture = "ui://Chat/" + std::string(name);
        // `done` stays where it is, so an unknown code goes out as literal text with the next
        // piece. In "hi [:smile]!" a known one gives "hi ", the picture and "!".
        if (!isPlain(name) || !eng::context().packages->hasItem(picture)) return true;
        shown += text.substr(done, from - done);
        shown +=
            eng::Markup::source("<img src='" + picture + "' width='" + std::to_string(emojiWidth) + "'/> ");
        done = to;
        return true;
    });
    return shown += text.substr(done);
}

std::string truncatMenuMsg(std::string_view content) {
    // A line of 49 bytes stays whole; one of 50 is cut to at most 47 and gets three dots, so the
    // result never exceeds 50.
    constexpr std::size_t WHOLE = 49, CUT = 47;  // bytes
    // Must be a named variable, because `line` is a view into it.
    const std::string all = receivedText(content);
    const std::string_view line = std::string_view(all).substr(0, all.find('\n'));
    if (line.size() <= WHOLE) return std::string(line);
    return std::string(eng::cutToBytes(line, CUT)) + "...";
}

eng::Markup getChatItemShowName(const Value& sender, bool withAlliance) {
    const Value& alliance = sender["guild_base"_k];
    const std::string name = sender.text("name"_k);
    if (!withAlliance || alliance.num("id"_k) <= 0) return name;
    // Only the bold tags are markup source; the short name and its brackets are added as text.
    return eng::Markup::source("[b]") + ("[" + alliance.text("short_name"_k) + "]") +
           eng::Markup::source("[/b]") + (" " + name);
}

std::string showChatTime(double ts, double now) {
    constexpr int NAMED = 5;        // so long ago a day is still known by its weekday
    // A time in the future becomes `now` and shows as today's clock. `now` must not be negative,
    // as clamp needs ordered bounds.
    ts = std::clamp(ts, 0.0, now);  // another client may write anything
    // Counts changes of the game day, not spans of 24 hours, so a message a few minutes old can
    // already be yesterday's.
    const std::int64_t days =
        rules::dayOf(static_cast<std::int64_t>(now)) - rules::dayOf(static_cast<std::int64_t>(ts));
    const std::string clock = eng::formatTime(ts, "%H:%M");
    if (days <= 0) return clock;
    if (days == 1) return _("common_yesterday") + " " + clock;
    if (days == 2) return _("common_yesterday_before") + " " + clock;
    if (days <= NAMED) return _("arena_btn_week" + std::to_string(eng::dateTime(ts).weekday)) + " " + clock;
    return eng::formatTime(ts, "%Y-%m-%d");
}

}  // namespace app::ui::chat
