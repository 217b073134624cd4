/*
 * Keeps the accounts as a part of the world, turns passwords into salted locks and gives an
 * account one player per server. Signing up and entering a server run inside world.happens with a
 * record of what was done, while seeded accounts are put in directly. A lock carries its own salt,
 * so a password is checked by deriving the lock again and comparing.
 */
#include "devserver/world/players/accounts.h"

#include <openssl/evp.h>
#include <openssl/rand.h>

#include <algorithm>

#include "devserver/world/players/newcomer.h"
#include "engine/base/errors.h"

namespace dev {

namespace {

struct Accounts {
    std::map<std::string, Account> byName;
};

// Two hex digits for each of the 16 random bytes that lockFor draws.
constexpr std::size_t SALT = 32;  // characters

// The high half of a byte comes first: 47 becomes "2f".
std::string digits(std::span<const unsigned char> bytes) {
    std::string text;
    for (const unsigned char byte : bytes)
        for (const int half : {byte >> 4, byte & 15}) text += "0123456789abcdef"[half];
    return text;
}

// A lock is the salt's 32 characters and then 64 for the key. The salt goes in as text, so opens
// can pass on the start of a lock as it is. The number of rounds isn't stored in the lock: with
// another number, existing locks no longer open.
std::string derive(const std::string& password, const std::string& salt) {
    constexpr int ROUNDS = 10'000;
    std::array<unsigned char, 32> key;
    // A result of 0 means failure, and the key would then hold no meaningful bytes.
    if (!PKCS5_PBKDF2_HMAC(password.data(), static_cast<int>(password.size()),
                           reinterpret_cast<const unsigned char*>(salt.data()), static_cast<int>(salt.size()),
                           ROUNDS, EVP_sha256(), static_cast<int>(key.size()), key.data()))
        throw eng::Fault("no key for a password");
    return salt + digits(key);
}

}  // namespace

std::map<std::string, Account>& accountsOf(World& world) { return world.part<Accounts>().byName; }

bool hasAccount(World& world, const Player& player) {
    return std::ranges::any_of(accountsOf(world), [&](const auto& account) {
        return std::ranges::any_of(account.second.players,
                                   [&](const auto& owned) { return owned.second == player.id; });
    });
}

// Each call draws a new salt, so one password gives different locks; compare with opens, not by
// calling this again.
std::string lockFor(const std::string& password) {
    std::array<unsigned char, SALT / 2> salt;
    if (RAND_bytes(salt.data(), static_cast<int>(salt.size())) != 1) throw eng::Fault("no random bytes");
    return derive(password, digits(salt));
}

bool opens(const std::string& password, const std::string& lock) {
    // An account without a lock has an empty one, which the length check turns down before substr
    // and the derivation.
    return lock.size() > SALT && derive(password, lock.substr(0, SALT)) == lock;
}

void addAccounts(World& world) {
    const Value seeds = world.seed("accounts");
    for (const Value& seed : seeds.items()) {
        const std::string server = seed.text("server_id");
        const Player& player = addPlayerLike(world, seed.text("player"));
        // A later seed of the same name replaces the earlier account whole.
        accountsOf(world)[seed.text("name")] = {
            lockFor(seed.text("password")), {{server, player.id}}, server};
    }
}

// Takes the finished lock, so no password gets into the record. An existing account of that name
// would be replaced together with its players, so the name has to be free.
void addAccount(World& world, const std::string& name, const std::string& lock) {
    world.happens(Value::map({{"account", name}, {"lock", lock}}),
                  [&] { accountsOf(world)[name] = {.lock = lock}; });
}

Player& enterServer(World& world, const std::string& name, const std::string& server) {
    Value record = Value::map({{"enter", name}, {"server", server}});
    world.happens(record, [&] {
        Account& account = accountsOf(world)[name];
        std::int64_t& played = account.players[server];
        // The map makes a missing entry as 0, which stands for no player yet; `played` refers to
        // that entry, so the new id is stored in the account.
        if (played == 0) played = addPlayerLike(world, "new").id;
        // The id is known only inside the change, and the return below reads it from the record.
        record.set("player", played);
        account.lastServer = server;
        world.player(played)->status.set("server_id", server);
    });
    return *world.player(record.integer("player"));
}

}  // namespace dev
