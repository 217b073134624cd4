/*
 * Fetches either one player's record or the lists of all groups, and keeps them for the friends
 * screen. The same test of usr steers the request in onCreate and the storing in onEnter, so the
 * two must agree. Later answers replace the groups through setGroups, setFriends and setBlocked.
 */
#include "app/ui/friend/my_friend/model.h"

#include "app/ui/friend/players.h"

namespace app::ui::friend_::my_friend {

// The order decides where several flags are set: friend wins, and of two crossed requests
// has_reqed wins, so that the player can be accepted.
Relationship getRelationshipStatus(const Value& player) {
    if (player.boolean("friend"_k)) return Relationship::Friend;
    if (player.boolean("has_reqed"_k)) return Relationship::HasAsked;
    return player.boolean("has_sendreqed"_k) ? Relationship::Asked : Relationship::Stranger;
}

void Model::onCreate() {
    if (const Value& player = params()["usr"_k]; player.isMap())
        getData("friend_detail", Value::map({{"role_id", player["uid"_k]}}));
    else
        getData("friend_list");
}

void Model::onEnter() {
    const bool onPlayer = getInitPage() == Page::Player;
    // A player's page sets its groups from an empty Value, so that group() finds a key where at()
    // would throw.
    setGroups(onPlayer ? Value() : data());
    if (onPlayer) usr = data();
}

Page Model::getInitPage() const {
    if (params()["usr"_k].isMap()) return Page::Player;
    return params().integer("page"_k) == static_cast<int>(Page::Search) ? Page::Search : Page::Tree;
}

void Model::setGroups(const Value& lists) {
    m_groups = {{GroupConst::NewRequests, largestFirst(lists["requestlist"_k], "req_time"_k)},
                {GroupConst::Friend, listOr(lists["whitelist"_k])},
                {GroupConst::Group, listOr(lists["grouplist"_k])},
                {GroupConst::BlackList, listOr(lists["blacklist"_k])}};
}

void Model::setBlocked(const Value& player, bool blocked) {
    Value& list = m_groups[GroupConst::BlackList];
    // Taking out an old entry first keeps a player blocked twice from being listed twice.
    if (const int at = positionOf(list, player["uid"_k]); at >= 0) list.erase(at);
    if (blocked) list.push(player);
}

const Value& Model::friendOf(const Value& uid) const {
    const Value& friends = group(GroupConst::Friend);
    return friends[positionOf(friends, uid)];
}

}  // namespace app::ui::friend_::my_friend
