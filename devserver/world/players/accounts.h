#pragma once

#include <map>
#include <string>

#include "devserver/world/world.h"

namespace dev {

// Who may sign in, and the player that each has on every server.
struct Account {
    std::string lock;  // what its password is checked by; never the password itself
    std::map<std::string, std::int64_t> players;  // by server id
    std::string lastServer;
};
std::map<std::string, Account>& accountsOf(World& world);  // by name

std::string lockFor(const std::string& password);
bool opens(const std::string& password, const std::string& lock);

// Whether somebody plays this player, signed in or not. All others are neighbours, for whom the server acts.
bool hasAccount(World& world, const Player& player);

void addAccounts(World& world);  // of devserver/seed/accounts.json, with their players

// Both are told to the journal.
void addAccount(World& world, const std::string& name, const std::string& lock);
// The player whom the account plays on that server; a new one where it has none.
Player& enterServer(World& world, const std::string& name, const std::string& server);

}  // namespace dev
