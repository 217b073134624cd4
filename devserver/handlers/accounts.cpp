// Signing in: accounts, the list of servers, and the player that an account has on each of them.
#include "devserver/handlers/api.h"
#include "devserver/world/newcomer.h"
#include "devserver/world/sessions.h"

namespace dev {

namespace {

constexpr int kUnknownAccount = 311;  // the client then registers the account by itself

// The password stays empty for accounts that come with a phone's token.
struct Account {
    std::string password;
    std::map<std::string, std::int64_t> players;  // by server id
    std::string lastServer;
};

// Reached through accountsOf(), which sees to the seeds. A login token leads to the name, and the
// name to the account.
struct Accounts {
    std::map<std::string, Account> byName;
    std::map<std::string, std::string> signedIn;  // login token to name
};

// Fills the accounts from the seeds on first use, and takes an empty byName as the sign that this
// is still to be done. An account added by another way before that would keep the seeds out, so go
// through here each time. Each seed gets a player of its own on its one server.
Accounts& accountsOf(World& world) {
    Accounts& accounts = world.part<Accounts>();
    if (!accounts.byName.empty()) return accounts;
    const Value seeds = world.seed("accounts");
    for (const Value& seed : seeds.items()) {
        const std::string server = seed.text("server_id");
        const Player& player = addPlayerLike(world, seed.text("player"));
        accounts.byName[seed.text("name")] = {seed.text("password"), {{server, player.id}}, server};
    }
    return accounts;
}

// The servers as this account sees them. Where it has a player, uid is the id as a number and role
// lists the same id as text; elsewhere uid is an empty text and the list is empty.
Value serverList(World& world, const Account& account) {
    Value servers = world.seed("servers");
    for (Value server : servers.items()) {
        server.set("master_url", world.address + "/api");
        const auto player = account.players.find(server.text("server_id"));
        const bool known = player != account.players.end();
        server.set("uid", known ? Value(player->second) : Value(""));
        Value roles = Value::list();
        if (known) roles.push(Value::map({{"role_id", std::to_string(player->second)}}));
        server.set("role", roles);
    }
    return servers;
}

}  // namespace

Answer api::login(World& world, const Value& args) {
    Accounts& accounts = accountsOf(world);
    // The phone's sign-in vouches for its players: their token is the account.
    const bool vouched = args.has("token");
    const std::string name = vouched ? "phone:" + args.text("token") : args.text("name");
    // Makes the account at the first sign-in and leaves it alone later, so its players stay.
    // Without this a new phone would be refused as unknown.
    if (vouched) accounts.byName.try_emplace(name);
    const auto found = accounts.byName.find(name);
    if (found == accounts.byName.end()) return refuse(kUnknownAccount, "账号不存在");
    const Account& account = found->second;
    if (!vouched && account.password != args.text("password")) return refuse(312, "密码错误");
    // This token is only for make_user, which finds the account's name by it.
    const std::string token = newToken(world);
    accounts.signedIn[token] = name;
    return Value::map({{"login_info", Value::map({{"game_token", token}})},
                       {"servers", serverList(world, account)},
                       {"current_server", account.lastServer},
                       {"current_role", ""}});
}

Answer api::register_account(World& world, const Value& args) {
    const std::string name = args.text("name");
    if (name.empty() || args.text("password").empty()) return refuse(313, "请输入账号和密码");
    // A name that is taken keeps its old password, and second is then false. Registering doesn't
    // sign in; the client has to call login next.
    const bool fresh =
        accountsOf(world).byName.try_emplace(name, Account{.password = args.text("password")}).second;
    return fresh ? Answer() : refuse(314, "账号已存在");
}

Answer api::make_user(World& world, const Value& args) {
    Accounts& accounts = accountsOf(world);
    const auto name = accounts.signedIn.find(args.text("token"));
    if (name == accounts.signedIn.end()) return refuse(103, "登录已失效，请重新登录");
    Account& account = accounts.byName[name->second];
    const std::string server = args.text("server_id");
    // A server that is new to the account gets an entry of 0, which means no player yet. The
    // reference writes the new id straight into the account, so the next call for this server
    // finds the same player.
    std::int64_t& player = account.players[server];
    if (player == 0) player = addPlayerLike(world, "new").id;
    // The next login returns it as current_server.
    account.lastServer = server;
    world.player(player)->status.set("server_id", server);
    // Has the same key as the token from login, but this one comes from openSession and belongs to
    // the player, not the account.
    return Value::map({{"game_token", openSession(world, *world.player(player))}});
}

}  // namespace dev
