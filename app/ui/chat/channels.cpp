/*
 * Builds the channel list and keeps it in order. build() adds the server's own channels and then
 * the groups, turns the saved places into `top` stamps and sorts; pin() and unpin() change one
 * stamp and sort again. places() turns the order back into the numbers that readPlaces() takes. A
 * position holds only until the next sort or removal, so an id is what to keep.
 */
#include "app/ui/chat/channels.h"

#include <algorithm>
#include <tuple>

#include "app/utils/chat_const.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"

namespace app::ui::chat {

namespace {

// A name that is there but empty gives way to the other member's; a group without the field stays
// untitled.
std::string nameOf(const Value& group) {
    const std::string name = group.text("group_name"_k);
    return name.empty() && group.has("group_name"_k) ? otherMember(group).text("name"_k) : name;
}

}  // namespace

const Value& otherMember(const Value& group) {
    // Static, so that the returned reference outlives the call.
    static const Value nobody;
    for (const auto& [id, member] : group["role_dict"_k].entries())
        if (!isMe(id.toText())) return member;
    return nobody;
}

void Channels::build(const Value& groups, const Value& places) {
    m_list.clear();
    addOwn(CHAT_CONST::CH_PUB, _("chat_ch_world"), "ui://Chat/chat_chicon_world");
    if (game_data->hasGuild()) {
        std::string alliance;
        for (const Value& group : groups.items())
            if (group.text("group_id"_k) == CHAT_CONST::CH_BP) alliance = group.text("group_name"_k);
        addOwn(CHAT_CONST::CH_BP, _("chat_ch_guild", {alliance}), "ui://Chat/chat_chicon_guild");
    }
    addOwn(CHAT_CONST::CH_GM, "GM", "ui://Chat/chat_chicon_gm");
    // The alliance's group only lends its name above and gets no entry of its own here.
    for (const Value& group : groups.items())
        if (group.text("group_id"_k) != CHAT_CONST::CH_BP) add(group);
    readPlaces(places);
    sort();
}

void Channels::addOwn(const char* id, std::string title, const char* icon) {
    m_list.push_back({.id = id,
                      .title = std::move(title),
                      .icon = icon,
                      .group = {},
                      .index = static_cast<int>(m_list.size()) + 1});
}

// The first place gets the largest stamp, so that the next pin goes above it.
void Channels::readPlaces(const Value& places) {
    // Places 1, 2 and 3 make this 3 and the stamps 3, 2 and 1; the next pin gets 4.
    m_lastPin = 0;
    for (const Channel& channel : m_list) m_lastPin = std::max<int>(m_lastPin, places.integer(channel.id));
    for (Channel& channel : m_list)
        if (const std::int64_t place = places.integer(channel.id); place >= 1)
            channel.top = m_lastPin + 1 - place;
}

void Channels::sort() {
    // Negated, so that the largest stamp comes first; unpinned channels all give 1 here and go by
    // index.
    std::ranges::stable_sort(m_list, {},
                             [](const Channel& channel) { return std::tuple(-channel.top, channel.index); });
}

int Channels::find(std::string_view id) const {
    const auto found = std::ranges::find(m_list, id, &Channel::id);
    return found == m_list.end() ? -1 : static_cast<int>(found - m_list.begin());
}

void Channels::pin(int position) {
    // at() throws for a position out of range, so a -1 from find() must be caught before.
    m_list.at(position).top = ++m_lastPin;
    sort();
}

void Channels::unpin(int position) {
    m_list.at(position).top = Channel::NOT_PINNED;
    sort();
}

Value Channels::places() const {
    Value places = Value::map();
    int place = 0;
    // The list is sorted with the pinned ones first, so counting along it gives 1, 2, 3 whatever
    // their stamps.
    for (const Channel& channel : m_list)
        places.set(channel.id, channel.pinned() ? ++place : Channel::NOT_PINNED);
    return places;
}

int Channels::add(const Value& group) {
    const std::string id = group.text("group_id"_k);
    if (id.empty()) return -1;
    // A known channel keeps its entry, title included.
    if (const int known = find(id); known >= 0) return known;
    m_list.push_back({.id = id,
                      .title = nameOf(group),
                      .icon = {},
                      .group = group,
                      .index = static_cast<int>(m_list.size()) + 1});
    return static_cast<int>(m_list.size()) - 1;
}

int Channels::remove(std::string_view id) {
    const int position = find(id);
    if (position >= 0) m_list.erase(m_list.begin() + position);
    return position;
}

}  // namespace app::ui::chat
