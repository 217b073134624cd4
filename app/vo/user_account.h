#pragma once

#include <string>

#include "app/game_context.h"
#include "engine/store/secret.h"

namespace app {

// Who signs in, and where: what the way through the login leaves for every later request. Password and API
// token lie in the protected credential store; nobody writes them anywhere else.
class UserAccount {
  public:
    struct SavedLogin {
        std::string account;
        eng::Secret password;
    };
    SavedLogin getAccountInfo() const;
    bool hasAccount() const { return !getAccountInfo().account.empty(); }
    void save(const std::string& account, eng::Secret password);
    void clearAccountCache();

    // The server records of a login answer and the one it chooses: the named one, else the last of the list.
    // Without any the player is told and the result is false.
    bool setServerList(const Value& loginData);
    const Value& getServerList() const { return server_list; }

    // Every later request goes to the chosen server, unless its address is refused.
    void setSelectedServerIndex(const Value& server) { setCurrentServer(server); }
    void setCurrentServer(const Value& server);
    const Value& getCurrentServer() const { return current_server; }
    const Value& getCurrentServerRole() const { return current_server["role"_k]; }
    Value getCurrentServerId() const;  // "" before a server is chosen
    bool hasUserInCurrentServer() const { return getCurrentServerRole().isList(); }
    const Value& getUserId() const { return current_server["uid"_k]; }

    // The player's role there: "" on a server that knows no roles, none where there is no role yet.
    static Value getRoleId(const Value& server);
    void setCurrentRoleId(Value role) { current_role = std::move(role); }
    const Value& getCurrentRoleId() const { return current_role; }

    // The login's token buys the API token, which authorises every request from then on.
    void setGameToken(eng::Secret token) { game_token = std::move(token); }
    const eng::Secret& getGameToken() const { return game_token; }
    void resetGameToken() { game_token = {}; }
    void setApiToken(eng::Secret token);
    const eng::Secret& getApiToken() const;
    void resetApiToken() { setApiToken({}); }

    void setCurrentChatServer(const std::string& url);
    const std::string& getCurrentChatServer() const { return chat_ws_url; }

    // The server has named an address whose line is open to others. It is not kept, nobody gets the token,
    // and the way into the game ends at the login, which says so.
    bool isServerRefused() const { return m_refused; }

    std::string SERVICE_URL;  // base address of the chosen server; empty before there is one

  private:
    const Value& selectDefault(const Value& serverId) const;
    std::string accepted(const std::string& url);

    Value server_list;
    Value current_server;
    Value current_role;
    eng::Secret game_token;
    std::string chat_ws_url;
    bool m_refused = false;
};

}  // namespace app
