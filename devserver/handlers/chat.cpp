// Chat: who hears a message, and what a conversation remembers.
#include "devserver/handlers/push.h"
#include "devserver/world/status.h"

namespace dev {

namespace {

// Stores each message under its conversation and pushes it to those who should hear it. Histories
// belong to the world, not to a player, so both sides of a conversation read the same list. The
// channel a client names is first turned into a conversation key; sending and reading history must
// both use that key to meet.
constexpr std::size_t kRemembered = 50;  // messages of one conversation

struct Chats {
    std::map<std::string, Value> histories;  // by conversation, the newest first
};

// Every alliance speaks on "ch2" and a pair of players on each other's id, so neither names a conversation.
std::string conversation(const Player& player, const std::string& channel) {
    if (channel == "ch2") return channel + ":" + std::to_string(player.alliance());
    if (channel.starts_with("ch")) return channel;
    // The two ids are ordered as text, which gives one key from either side: player 9 writing to
    // "10" and player 10 writing to "9" both get "10&9".
    const std::string own = std::to_string(player.id);
    return std::min(channel, own) + "&" + std::max(channel, own);
}

Value chatMessage(World& world, const Player& from, const std::string& channel, Value record, double time) {
    // The time is written into the record itself, so a caller passes one that it may change.
    record.set("ts", std::to_string(static_cast<std::int64_t>(time)));
    return Value::map(
        {{"to", channel}, {"fr", std::to_string(from.id)}, {"msg", record}, {"usr", userOf(world, from)}});
}

// What the neighbours said before anybody came, the newest first.
void rememberEarlierTalk(World& world, Chats& chats) {
    constexpr double kPause = 90;  // seconds between two messages of a conversation
    const Value earlier = world.seed("chat");
    for (const Value& said : earlier.items()) {
        const Player* speaker = world.playerNamed(said.text("from"));
        if (!speaker) continue;
        const std::string channel = said.text("channel", "ch0");
        Value& history =
            chats.histories.try_emplace(conversation(*speaker, channel), Value::list()).first->second;
        const Value record = Value::map({{"type", 1}, {"content", said["content"]}});
        // Each further message of a conversation lies 90 seconds deeper in the past: the first 90
        // before now, the third 270. Pushing at the end therefore keeps the newest first.
        const double time = world.now() - kPause * static_cast<double>(history.size() + 1);
        history.push(chatMessage(world, *speaker, channel, record, time));
    }
}

Value& historyOf(World& world, const std::string& conversation) {
    Chats& chats = world.part<Chats>();
    // Happens once: the line below leaves at least one conversation in the map, so it is not empty
    // again. References to other histories survive the insertion, as std::map does not move its
    // entries.
    if (chats.histories.empty()) rememberEarlierTalk(world, chats);
    return chats.histories.try_emplace(conversation, Value::list()).first->second;
}

void spread(World& world, const Player& from, const std::string& channel, const Value& message) {
    const char* name = "Chat__chat__s2c";
    if (channel == "ch0") return world.pushToAll(name, message);
    if (channel == "ch2") return world.pushToAlliance(from.alliance(), name, message);
    // Whatever is neither "ch0" nor "ch2" is read as a player's id.
    const Player* other = world.player(Value(channel).integer());
    if (!other) return pushError(world, from, "2001", "对方不存在");
    world.push(*other, name, message);
    // The sender gets a copy too, but only one when writing to themselves.
    if (other != &from) world.push(from, name, message);
}

}  // namespace

void push::chat_chat(World& world, Player& player, const Value& body) {
    const std::string channel = body.text("to");
    // Cloned, so that adding the time leaves the request's body unchanged.
    const Value message = chatMessage(world, player, channel, body["msg"].clone(), world.now());
    Value& history = historyOf(world, conversation(player, channel));
    // New messages go in front, so the oldest are dropped from the end: a history of 50 grows to
    // 51 and loses its last.
    history.insert(0, message);
    while (history.size() > kRemembered) history.erase(static_cast<std::int64_t>(history.size()) - 1);
    spread(world, player, channel, message);
}

void push::chat_history(World& world, Player& player, const Value& body) {
    const std::string channel = body.text("chid");
    const Value& messages = historyOf(world, conversation(player, channel));
    // The client gets back the channel it asked for, not the key under which the server keeps the
    // conversation.
    world.push(player, "Chat__history__s2c", Value::map({{"chid", channel}, {"msgs", messages}}));
}

}  // namespace dev
