/*
 * Hands out random tokens and finds players by them, with one token at most for each player.
 */
#include "devserver/world/players/sessions.h"

#include <random>

namespace dev {

namespace {
struct Sessions {
    std::map<std::string, std::int64_t> players;  // by token
};
}  // namespace

std::string newToken() {
    static std::random_device source;
    std::string token;
    // The low four bits pick one of 16 digits.
    for (int i = 0; i < 32; ++i) token += "0123456789abcdef"[source() & 15];
    return token;
}

std::string openSession(World& world, const Player& player) {
    auto& players = world.part<Sessions>().players;
    // Before the new token is entered, as this would remove it too.
    std::erase_if(players, [&](const auto& session) { return session.second == player.id; });
    const std::string token = newToken();
    players[token] = player.id;
    return token;
}

Player* playerOfSession(World& world, const std::string& token) {
    const auto& players = world.part<Sessions>().players;
    const auto found = players.find(token);
    // An unknown or ended token gives null.
    return found == players.end() ? nullptr : world.player(found->second);
}

}  // namespace dev
