// Chat: who hears a message, what a conversation remembers, and what the neighbours answer.
#include "devserver/handlers/players/chat.h"

#include <algorithm>

#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/ties.h"

namespace dev {

namespace {

// Also the limit of what is kept for an absent player.
constexpr std::size_t REMEMBERED = 50;  // messages of one conversation
constexpr const char* CONSOLE = "ch9";  // a player speaks with himself there

// A private chat of two, or several players. Who has left doesn't hear of it any more; in a private chat the
// next message brings it back.
struct Group {
    std::string id, name;
    // Listeners are a part of the members. Leaving a private chat takes the player from the
    // listeners alone; leaving a larger group takes him from both.
    std::set<std::int64_t> members, listeners;

    // Goes by the present number of members, so it has to be asked again after somebody has left.
    bool isPrivate() const { return members.size() == 2; }
};

// One for the world, filled from the seeds by chatsOf. Code outside the seeding should get it
// there, so that the earlier talk is in place.
struct Chats {
    std::map<std::string, Value> histories;  // by conversation, the newest first
    std::vector<Group> groups;
    std::map<std::int64_t, std::vector<Value>> missed;  // by player who was away; the oldest first

    // The pointer leads into the vector of groups and must not be kept across an addition to it.
    Group* group(const std::string& id) {
        const auto found = std::ranges::find(groups, id, &Group::id);
        return found == groups.end() ? nullptr : &*found;
    }
};

// Every alliance speaks on "ch2" and a pair of players on each other's id, so neither names a conversation.
std::string conversation(const Player& player, const std::string& channel) {
    // Alliance 12 gets the key "ch2:12", so each alliance has a history of its own.
    if (channel == "ch2") return channel + ":" + std::to_string(player.alliance());
    if (channel.starts_with("ch") || channel.starts_with("g")) return channel;
    const std::string own = std::to_string(player.id);
    // Both players must reach the same history, so the two ids are put in order. They are compared
    // as text: players 9 and 10 share "10&9", whichever of them speaks.
    return std::min(channel, own) + "&" + std::max(channel, own);
}

Value chatMessage(World& world, const Player& from, const std::string& channel, Value record, double time) {
    // The time is written into the record that was passed in, as text in whole seconds. A caller
    // must therefore hand over a record of its own.
    record.set("ts", std::to_string(static_cast<std::int64_t>(time)));
    return Value::map(
        {{"to", channel}, {"fr", std::to_string(from.id)}, {"msg", record}, {"usr", userOf(world, from)}});
}

// --- what was said before anybody came

// The newest comes first; `pause` is how long it was quiet after a message.
void remember(World& world, Chats& chats, const std::string& channel, const Value& said) {
    constexpr double PAUSE = 90;
    const Player* speaker = world.playerNamed(said.text("from"));
    if (!speaker) return;
    Value& history =
        chats.histories.try_emplace(conversation(*speaker, channel), Value::list()).first->second;
    // Seeds are appended from newest to oldest, so the last entry is the oldest so far and the
    // next one lies before it. With the usual pause and now at 1000, the first message gets 910
    // and the second 820. In an empty history nothing is found here and the count starts from now.
    const Value& last = history[static_cast<int>(history.size()) - 1];
    const double time = (last.isNone() ? world.now() : last["msg"].num("ts")) - said.num("pause", PAUSE);
    const Value record = Value::map({{"type", said.integer("type", 1)}, {"content", said["content"]}});
    history.push(chatMessage(world, *speaker, channel, record, time));
}

void addSeedGroup(World& world, Chats& chats, const Value& seed) {
    Group group{"g" + std::to_string(world.newId()), seed.text("name"), {}, {}};
    for (const Value& name : seed["members"].items())
        if (const Player* member = world.playerNamed(name.text())) group.members.insert(member->id);
    // A name that is unknown or given twice leaves the set smaller than the list, and then the
    // whole group is left out.
    if (group.members.size() < seed["members"].size()) return;
    group.listeners = group.members;
    const Value& talk = seed["talk"];
    // A group's talk is written with the oldest first, but remember wants the newest first, so it
    // is read backwards. The group needn't be in the list yet, because an id with "g" is its own
    // conversation.
    for (std::size_t left = talk.size(); left > 0; --left)
        remember(world, chats, group.id, talk[static_cast<int>(left - 1)]);
    chats.groups.push_back(std::move(group));
}

Chats& chatsOf(World& world) {
    Chats& chats = world.part<Chats>();
    // A history that exists shows that the seeds were laid already. remember and addSeedGroup take
    // `chats` as an argument, because calling chatsOf while there is no history would start the
    // seeding again.
    if (!chats.histories.empty()) return chats;
    const Value earlier = world.seed("chat"), groups = world.seed("chat_groups");
    for (const Value& said : earlier.items()) remember(world, chats, said.text("channel", "ch0"), said);
    for (const Value& group : groups.items()) addSeedGroup(world, chats, group);
    return chats;
}

Value& historyOf(World& world, const std::string& conversation) {
    // A conversation nobody has used yet gets an empty history here, so callers needn't check for
    // one.
    return chatsOf(world).histories.try_emplace(conversation, Value::list()).first->second;
}

// Why the player has no part in a channel, "" where it has.
std::string refusalOf(World& world, const Player& player, const std::string& channel) {
    if (channel == "ch0" || channel == CONSOLE) return "";
    if (channel == "ch2") return player.alliance() == 0 ? "你还没有加入仙门" : "";
    // The fixed channels were dealt with above. What is left is a group's id or else the id of
    // another player, who must exist.
    if (const Group* group = chatsOf(world).group(channel))
        return group->members.contains(player.id) ? "" : "你不在这个群组中";
    return world.player(Value(channel).integer()) ? "" : "对方不存在";
}

// --- speaking

void keepMissed(Chats& chats, std::int64_t player, const Value& message) {
    auto& missed = chats.missed[player];
    missed.push_back(message);
    // The oldest message makes room, so somebody long away gets the latest 50.
    if (missed.size() > REMEMBERED) missed.erase(missed.begin());
}

void spread(World& world, const Player& from, const std::string& channel, const Value& message) {
    std::set<std::int64_t> hearing;
    const bool toAll = channel == "ch0" || channel == "ch2";
    if (toAll) {
        for (const auto& [id, player] : world.players())
            if (channel == "ch0" || player->alliance() == from.alliance()) hearing.insert(id);
    } else if (Group* group = chatsOf(world).group(channel)) {
        // A message in a private chat brings back whoever had left it, before the hearers are
        // chosen.
        if (group->isPrivate()) group->listeners = group->members;
        hearing = group->listeners;
    } else if (channel == CONSOLE) {
        hearing = {from.id};
    } else {
        // A plain player id: the speaker hears his own message too. The set keeps it to one copy
        // if he names himself.
        hearing = {from.id, Value(channel).integer()};
    }
    for (const std::int64_t id : hearing) {
        Player& player = *world.player(id);
        // The hearer's ties decide whether he gets messages of this speaker; otherwise the message
        // is neither pushed nor kept for later.
        if (!tiesOf(world, player).hears(from.id)) continue;
        // Messages to a group or a single player are kept while the hearer is away. Those to
        // everybody or to the alliance are not: they can be read from the history.
        if (!toAll && !world.isPlayed(player))
            keepMissed(chatsOf(world), id, message);
        else
            world.push(player, "Chat__chat__s2c", message);
    }
}

void say(World& world, const Player& from, const std::string& channel, const Value& record) {
    const Value message = chatMessage(world, from, channel, record, world.now());
    Value& history = historyOf(world, conversation(from, channel));
    // The newest stands in front, so what exceeds the limit is removed from the end. A seeded
    // history longer than that is cut when somebody first speaks there.
    history.insert(0, message);
    while (history.size() > REMEMBERED) history.erase(static_cast<std::int64_t>(history.size()) - 1);
    spread(world, from, channel, message);
}

// Somebody who hears the channel and is played by nobody.
const Player* neighbour(World& world, const Player& speaker, const std::string& channel) {
    const Group* group = chatsOf(world).group(channel);
    std::vector<const Player*> hearing;
    for (const auto& [id, player] : world.players()) {
        if (player.get() == &speaker || hasAccount(world, *player)) continue;
        // A group is judged by its members, so one who stopped listening may still answer. A
        // channel that is a plain player id matches none of these, and nobody is chosen for it.
        const bool hears = group              ? group->members.contains(id)
                           : channel == "ch2" ? player->alliance() == speaker.alliance()
                                              : channel == "ch0";
        if (hears) hearing.push_back(player.get());
    }
    // Leaves before the draw, which needs at least one to choose from.
    if (hearing.empty()) return nullptr;
    return hearing[world.random.range(0, static_cast<std::int64_t>(hearing.size()) - 1)];
}

// In a private chat always, elsewhere now and then.
void answerLater(World& world, const Player& speaker, const std::string& channel) {
    const Group* group = chatsOf(world).group(channel);
    // Outside private chats one message in three goes on to look for an answer. In a private chat
    // no number is drawn at all.
    if (!(group && group->isPrivate()) && world.random.range(1, 3) > 1) return;
    const Player* other = neighbour(world, speaker, channel);
    if (!other) return;
    const Value answers = world.seed("chat_answers")[group ? "private" : channel.c_str()];
    const auto chosen =
        static_cast<int>(world.random.range(0, static_cast<std::int64_t>(answers.size()) - 1));
    const Value record = Value::map({{"type", 1}, {"content", answers[chosen]}});
    // The answer comes 3 to 8 seconds later, when this call is long over, so channel and record
    // are captured by value. It goes through say and not through answerLater, so neighbours don't
    // go on answering each other.
    world.time.at(world.now() + static_cast<double>(world.random.range(3, 8)),
                  [&world, other, channel, record] { say(world, *other, channel, record); });
}

// --- groups

Value groupRecord(World& world, const Group& group) {
    Value members = Value::map();
    for (const std::int64_t id : group.members) {
        const Value& status = world.player(id)->status;
        members.set(std::to_string(id), Value::map({{"name", status["nickname"]},
                                                    {"avatar", status["avatar"]},
                                                    {"icon_frame", status["icon_frame"]}}));
    }
    return Value::map({{"group_id", group.id}, {"group_name", group.name}, {"role_dict", members}});
}

}  // namespace

std::set<std::int64_t> groupMates(World& world, const Player& player) {
    std::set<std::int64_t> mates;
    // Chats of two don't count. The player is among the members of each group that does, so he is
    // taken out at the end.
    for (const Group& group : chatsOf(world).groups)
        if (!group.isPrivate() && group.members.contains(player.id))
            mates.insert(group.members.begin(), group.members.end());
    mates.erase(player.id);
    return mates;
}

void deliverMissed(World& world, const Player& player) {
    // The list is emptied as it is taken, so a message isn't delivered twice. The oldest goes
    // first, as they were kept.
    for (const Value& message : std::exchange(chatsOf(world).missed[player.id], {}))
        world.push(player, "Chat__chat__s2c", message);
}

void push::chat_chat(World& world, Player& player, const Value& body) {
    const std::string channel = body.text("to");
    if (const std::string refusal = refusalOf(world, player, channel); !refusal.empty())
        return pushError(world, player, "2001", refusal);
    // The message is cloned because chatMessage writes the time into it, and the client's body
    // should stay as it came.
    say(world, player, channel, body["msg"].clone());
    answerLater(world, player, channel);
}

void push::chat_history(World& world, Player& player, const Value& body) {
    const std::string channel = body.text("chid");
    if (channel == CONSOLE) return;  // what stands there is known to the client alone
    // Without a part in the channel the player gets no reply here, whereas speaking there brings
    // an error.
    if (!refusalOf(world, player, channel).empty()) return;
    Value messages = Value::list();
    // What the player doesn't want to hear is left out of his copy; the shared history keeps it
    // for the others.
    for (const Value& message : historyOf(world, conversation(player, channel)).items())
        if (tiesOf(world, player).hears(message.integer("fr"))) messages.push(message);
    world.push(player, "Chat__history__s2c", Value::map({{"chid", channel}, {"msgs", messages}}));
}

Answer api::chat_group_list(World& world, Player& player, const Value& args) {
    Value groups = Value::list();
    // The alliance's channel is shown as the first group, without a list of members.
    if (const Value alliance = allianceOf(world, player.alliance()); alliance.isMap())
        groups.push(Value::map({{"group_id", "ch2"}, {"group_name", alliance["name"]}}));
    // Goes by listeners, so a private chat that the player left stays hidden until it is brought
    // back.
    for (const Group& group : chatsOf(world).groups)
        if (group.listeners.contains(player.id)) groups.push(groupRecord(world, group));
    return groups;
}

Answer api::chat_create_group(World& world, Player& player, const Value& args) {
    std::set<std::int64_t> members{player.id};
    for (const Value& id : args["role_ids"].items()) {
        if (!world.player(id.integer())) return refuse(301, "对方不存在");
        members.insert(id.integer());
    }
    // The set already holds the player and drops repeated ids, so naming nobody but himself isn't
    // enough for a chat.
    if (members.size() < 2) return wrongArguments();
    Chats& chats = chatsOf(world);
    // Groups are compared by their members, in whatever order the ids came. Asking again for the
    // same people gives the group that exists, with its history.
    auto known = std::ranges::find(chats.groups, members, &Group::members);
    if (known == chats.groups.end()) {
        chats.groups.push_back({"g" + std::to_string(world.newId()), "", members, {}});
        known = std::prev(chats.groups.end());
        // In a new group everybody listens at once. In a private chat the other one isn't added
        // yet; spread does that with the first message.
        if (!known->isPrivate()) known->listeners = members;
    }
    known->listeners.insert(player.id);
    return groupRecord(world, *known);
}

Answer api::chat_unfollow_group(World& world, Player& player, const Value& args) {
    Group* group = chatsOf(world).group(args.text("group_id"));
    // Erasing tells whether he was listening, so leaving twice is refused the second time.
    if (!group || group->listeners.erase(player.id) == 0) return refuse(302, "你不在这个群组中");
    // A private chat keeps both members, so that it stays private and can be found and brought
    // back.
    if (!group->isPrivate()) group->members.erase(player.id);
    return {};
}

}  // namespace dev
