// Signing in: accounts, the list of servers, and the player that an account has on each of them.
#include "devserver/world/players/accounts.h"

#include "app/rules/refusals.h"
#include "devserver/handlers/api.h"
#include "devserver/world/players/sessions.h"
#include "engine/codec/md5.h"

namespace dev {

namespace {

// Lives as a part of the world. login writes a token here and make_user looks it up; signing in
// again adds another token beside the earlier ones.
struct SignedIn {
    std::map<std::string, std::string> accounts;  // by login token
};

Value serverList(World& world, const Account& account) {
    Value servers = world.seed("servers");
    // A Value shares its content when copied, so what is set on `server` shows in `servers`, which
    // is returned.
    for (Value server : servers.items()) {
        server.set("master_url", world.address + "/api");
        const auto player = account.players.find(server.text("server_id"));
        const bool known = player != account.players.end();
        // A server where the account has no player yet gets an empty uid and an empty list of
        // roles.
        server.set("uid", known ? Value(player->second) : Value(""));
        Value roles = Value::list();
        if (known) roles.push(Value::map({{"role_id", std::to_string(player->second)}}));
        server.set("role", roles);
    }
    return servers;
}

}  // namespace

Answer api::login(World& world, const Value& args) {
    // The phone's sign-in vouches for its players: who has the token is the account.
    const bool vouched = args.has("token");
    // A token is turned into a name by its hash, so the same token leads to the same account at
    // the next sign-in and doesn't itself stand in the list of accounts.
    const std::string name = vouched ? "phone:" + eng::md5(args.text("token")) : args.text("name");
    // The first sign-in with a token makes its account. It has no password, and none is asked for
    // below when a token was sent.
    if (vouched && !accountsOf(world).contains(name)) addAccount(world, name, "");
    const auto found = accountsOf(world).find(name);
    if (found == accountsOf(world).end()) return refuse(REFUSAL::UNKNOWN_ACCOUNT, "账号不存在");
    const Account& account = found->second;
    if (!vouched && !opens(args.text("password"), account.lock)) return refuse(312, "密码错误");
    const std::string token = newToken();
    // This ties the new token to the account; make_user depends on it to learn who is choosing a
    // server.
    world.part<SignedIn>().accounts[token] = name;
    return Value::map({{"login_info", Value::map({{"game_token", token}})},
                       {"servers", serverList(world, account)},
                       {"current_server", account.lastServer},
                       {"current_role", ""}});
}

Answer api::register_account(World& world, const Value& args) {
    const std::string name = args.text("name");
    // Empty fields are refused before the name is looked up. Registering doesn't sign in: no token
    // is made, so the client still has to call login.
    if (name.empty() || args.text("password").empty()) return refuse(313, "请输入账号和密码");
    if (accountsOf(world).contains(name)) return refuse(314, "账号已存在");
    addAccount(world, name, lockFor(args.text("password")));
    return {};
}

Answer api::make_user(World& world, const Value& args) {
    const auto& signedIn = world.part<SignedIn>().accounts;
    // The login token is exchanged for a session with the player on the chosen server. It isn't
    // used up, so the same token can serve for another server later.
    const auto name = signedIn.find(args.text("token"));
    if (name == signedIn.end()) return refuse(315, "登录已失效，请重新登录");
    const Player& player = enterServer(world, name->second, args.text("server_id"));
    return Value::map({{"game_token", openSession(world, player)}});
}

// Which account a developer plays.
Answer api::query_token(World& world, Player& player, const Value&) {
    // Accounts know their players but not the other way round, so this walks through them until
    // one holds the player's id. A player without an account, such as a neighbour nobody plays,
    // ends at wrongArguments.
    for (const auto& [name, account] : accountsOf(world))
        for (const auto& [server, id] : account.players)
            if (id == player.id)
                return Value::map({{"name", name},
                                   {"account_id", name},
                                   {"current_role_id", id},
                                   {"current_server_id", server}});
    return wrongArguments();
}

}  // namespace dev
