// Friends: asking, accepting and parting, whom a player doesn't want to hear, and the search for others.
#include <algorithm>

#include "app/rules/combat_power.h"
#include "app/rules/friends.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/players/chat.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/players/accounts.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/ties.h"
#include "engine/codec/url.h"

namespace dev {

namespace {

// How `player` sees another one.
Value cardOf(World& world, Player& player, Player& other) {
    // Both ties are read from the viewer's side except has_sendreqed: a request is kept with the
    // player who receives it, so whether `player` has asked `other` stands in the ties of `other`.
    const Ties& own = tiesOf(world, player);
    const Value alliance = allianceOf(world, other.alliance());
    Value card = userOf(world, other);
    card.set("guild_name", alliance.text("name"));
    card.set("guild_short_name", alliance.text("short_name"));
    card.set("fight", app::rules::combatPower(statusOf(world, other)["fight_combat"]));
    card.set("online", world.isPlayed(other));
    card.set("friend", own.friends.contains(other.id));
    card.set("has_reqed", own.requests.contains(other.id));
    card.set("has_sendreqed", tiesOf(world, other).requests.contains(player.id));
    card.set("black", own.blocked.contains(other.id));
    card.set("chat_mute", own.muted.contains(other.id));
    return card;
}

// The cards come in ascending order of id, as the set holds them. Each id must belong to a player
// that the world knows, for the result of the lookup is dereferenced untested.
Value cardsOf(World& world, Player& player, const std::set<std::int64_t>& ids) {
    Value cards = Value::list();
    for (const std::int64_t id : ids) cards.push(cardOf(world, player, *world.player(id)));
    return cards;
}

// Requests are built in a loop of their own, because their cards carry the time of asking, which
// the other three lists don't have.
Value listsOf(World& world, Player& player) {
    const Ties& ties = tiesOf(world, player);
    Value requests = Value::list();
    for (const auto& [id, time] : ties.requests) {
        Value card = cardOf(world, player, *world.player(id));
        card.set("req_time", time);
        requests.push(card);
    }
    return Value::map({{"whitelist", cardsOf(world, player, ties.friends)},
                       {"requestlist", requests},
                       {"grouplist", cardsOf(world, player, groupMates(world, player))},
                       {"blacklist", cardsOf(world, player, ties.blocked)}});
}

// The player that a request names, if it is another one.
Player* otherOf(World& world, const Player& player, const Value& args) {
    // An unknown id and the player's own id both end as null, so callers need a single test before
    // they touch two different players' ties.
    Player* other = world.player(args.integer("role_id"));
    return other == &player ? nullptr : other;
}
Answer nobody() { return refuse(401, "玩家不存在"); }

// The limit itself is already full: with MOST_FRIENDS friends there is no room, with one fewer
// there is.
bool hasRoom(World& world, Player& player) {
    return std::ssize(tiesOf(world, player).friends) < app::rules::MOST_FRIENDS;
}
Answer tooManyFriends() { return refuse(406, "好友数量已达上限"); }

// A request that finds no room for one more friend stays.
bool befriend(World& world, Player& player, Player& other) {
    // Both sides are tested before either is changed, so a full list can't leave a friendship that
    // only one of the two knows of.
    if (!hasRoom(world, player) || !hasRoom(world, other)) return false;
    // The second round swaps the roles. Each gets the other as a friend and loses the other's
    // request, so two requests that crossed are both settled by one agreement.
    for (auto [one, two] : {std::pair{&player, &other}, {&other, &player}}) {
        tiesOf(world, *one).friends.insert(two->id);
        tiesOf(world, *one).requests.erase(two->id);
    }
    return true;
}

// Who is played by nobody agrees after a while.
void answerLater(World& world, Player& player, Player& other) {
    constexpr double THINKS = 60;
    // A player with an account answers for himself, so nothing is scheduled.
    if (hasAccount(world, other)) return;
    // The callback keeps references, not ids: the world and both players must still exist when it
    // runs.
    world.time.at(world.now() + THINKS, [&world, &player, &other] {
        // The request is looked up again when the time comes, as it may have been deleted or
        // settled meanwhile. If either list is full by then, befriend changes nothing and the
        // request goes on waiting.
        if (tiesOf(world, other).requests.contains(player.id)) befriend(world, player, other);
    });
}

}  // namespace

Answer api::friend_list(World& world, Player& player, const Value&) { return listsOf(world, player); }

Answer api::friend_detail(World& world, Player& player, const Value& args) {
    Player* other = otherOf(world, player, args);
    return other ? cardOf(world, player, *other) : nobody();
}

// All whose name holds the text; who has exactly that name comes first.
Answer api::search_friend(World& world, Player& player, const Value& args) {
    constexpr std::size_t MOST = 20;
    const std::string wanted = eng::urlDecode(args.text("alias"));
    // Every name contains the empty text, so without this refusal a blank search would match all
    // players.
    if (wanted.empty()) return wrongArguments();
    Value found = Value::list();
    for (const auto& [id, other] : world.players()) {
        const std::string name = other->status.text("nickname");
        if (other.get() == &player || name.find(wanted) == std::string::npos) continue;
        // An exact match goes to the front and the others to the back. The list is cut from its
        // end only after all players were seen, so of 25 matches the last five go, while an exact
        // one stays even if it was met last.
        found.insert(name == wanted ? 0 : found.size(), cardOf(world, player, *other));
    }
    while (found.size() > MOST) found.erase(static_cast<std::int64_t>(found.size()) - 1);
    return found;
}

// All refusals come before the request is written, so a refused one leaves no entry, no red dot
// and no scheduled answer.
Answer api::add_request(World& world, Player& player, const Value& args) {
    Player* other = otherOf(world, player, args);
    if (!other) return nobody();
    if (tiesOf(world, player).friends.contains(other->id)) return refuse(402, "已是好友");
    // Only the asker's room is tested here. The other's list may be full now and have room later,
    // so that side is left to befriend at the time of agreeing.
    if (!hasRoom(world, player)) return tooManyFriends();
    Ties& theirs = tiesOf(world, *other);
    if (theirs.blocked.contains(player.id)) return refuse(403, "对方拒绝了你的申请");
    // try_emplace doesn't touch an entry that is there already: asking twice is refused and the
    // time of the first request stays.
    if (!theirs.requests.try_emplace(player.id, world.second()).second) return refuse(404, "已申请");
    setRedDot(world, *other, "friend", 1);
    answerLater(world, player, *other);
    return {};
}

Answer api::agree_request(World& world, Player& player, const Value& args) {
    Player* other = otherOf(world, player, args);
    // Consent needs a request that is still waiting, so nobody can become a friend by naming an
    // arbitrary id. An unknown player and the player's own id get the same refusal.
    if (!other || !tiesOf(world, player).requests.contains(other->id)) return refuse(405, "申请已失效");
    // befriend doesn't tell whose list was full, so the player's own is tested again to choose the
    // message. If both are full, the player hears of his own limit.
    if (!befriend(world, player, *other))
        return hasRoom(world, player) ? refuse(407, "对方的好友数量已达上限") : tooManyFriends();
    return listsOf(world, player);
}

Answer api::agree_all_request(World& world, Player& player, const Value&) {
    // This must be a copy: befriend erases from the stored requests, which would invalidate the
    // iterator of a loop over them.
    const auto requests = tiesOf(world, player).requests;
    // Results are ignored on purpose of the rule above: with three requests and room for two, two
    // become friends and the third keeps waiting.
    for (const auto& [id, time] : requests) befriend(world, player, *world.player(id));
    return listsOf(world, player);
}

Answer api::delete_request(World& world, Player& player, const Value& args) {
    // The id is erased without looking up the player. One that never asked changes nothing and is
    // answered like a success.
    tiesOf(world, player).requests.erase(args.integer("role_id"));
    return {};
}

Answer api::delete_all_request(World& world, Player& player, const Value&) {
    tiesOf(world, player).requests.clear();
    return listsOf(world, player);
}

Answer api::delete_friend(World& world, Player& player, const Value& args) {
    Player* other = otherOf(world, player, args);
    if (!other) return nobody();
    // Both sides are erased, as befriend wrote both. For two who aren't friends this does nothing,
    // and the answer is simply the current list.
    tiesOf(world, player).friends.erase(other->id);
    tiesOf(world, *other).friends.erase(player.id);
    return cardsOf(world, player, tiesOf(world, player).friends);
}

Answer api::add_black(World& world, Player& player, const Value& args) {
    Player* other = otherOf(world, player, args);
    if (!other) return nobody();
    Ties& ties = tiesOf(world, player);
    // The limit is tested before the insertion, so the set never grows past MOST_BLOCKED through
    // this request.
    if (std::ssize(ties.blocked) >= app::rules::MOST_BLOCKED) return refuse(408, "屏蔽数量已达上限");
    // Only the blocked set changes: a friendship or a waiting request between the two stays. What
    // blocking stops in this handler's neighbours is a new request, which add_request refuses.
    ties.blocked.insert(other->id);
    return cardsOf(world, player, ties.blocked);
}

Answer api::delete_black(World& world, Player& player, const Value& args) {
    Ties& ties = tiesOf(world, player);
    // Unblocking an id that isn't blocked is harmless, and the answer is the whole remaining list
    // either way.
    ties.blocked.erase(args.integer("role_id"));
    return cardsOf(world, player, ties.blocked);
}

Answer api::set_chat_mute(World& world, Player& player, const Value& args) {
    Player* other = otherOf(world, player, args);
    if (!other) return nobody();
    // Muting has a set apart from blocking, so a muted player can still send a friend request.
    // Adding or removing twice makes no difference.
    std::set<std::int64_t>& muted = tiesOf(world, player).muted;
    if (args.boolean("is_add"))
        muted.insert(other->id);
    else
        muted.erase(other->id);
    return {};
}

}  // namespace dev
