/*
 * Keeps the login data and the server that requests go to. The account name lies in the key-value
 * store, apart from the password. A login answer runs through setServerList, selectDefault and
 * setCurrentServer, which sets role and SERVICE_URL along with the server. Game and chat addresses
 * both pass through accepted.
 */
#include "app/vo/user_account.h"

#include "app/frame/toast.h"
#include "app/utils/build_settings.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/store/credentials.h"
#include "engine/store/key_value_store.h"

namespace app {

namespace {

const char* const ACCOUNT = "kv_account";
const char* const PASSWORD = "kv_password";
const char* const API_TOKEN = "kv_api_auth_token";

}  // namespace

UserAccount::SavedLogin UserAccount::getAccountInfo() const {
    return {eng::context().store->text(ACCOUNT), eng::context().credentials->get(PASSWORD)};
}

void UserAccount::save(const std::string& account, eng::Secret password) {
    eng::context().credentials->set(PASSWORD, std::move(password));
    eng::context().store->set(ACCOUNT, account);
    // A failed flush is only warned of, and the caller does not learn of it.
    if (auto done = eng::context().store->flush(); !done) eng::warnOnce(done.error());
}

// An empty account is what hasAccount takes for none.
void UserAccount::clearAccountCache() { save("", {}); }

bool UserAccount::setServerList(const Value& loginData) {
    server_list = loginData["servers"_k];
    setCurrentServer(selectDefault(loginData["current_server"_k]));
    if (!current_server.isNone()) return true;
    addMoveTips(_("login_no_server"));
    return false;
}

const Value& UserAccount::selectDefault(const Value& serverId) const {
    for (const Value& server : server_list.items())
        if (eng::sameId(server["server_id"_k], serverId)) return server;
    // For an empty list the index is -1, and setServerList takes a none from here for no server.
    return server_list[static_cast<int>(server_list.size()) - 1];
}

void UserAccount::setCurrentServer(const Value& server) {
    current_server = server;
    current_role = getRoleId(server);
    // The chat address shares this flag, so it has to be set after the server, or its refusal
    // would be forgotten here.
    m_refused = false;
    SERVICE_URL = accepted(server.text("master_url"_k));
}

void UserAccount::setCurrentChatServer(const std::string& url) { chat_ws_url = accepted(url); }

std::string UserAccount::accepted(const std::string& url) {
    // An empty address is no refusal and leaves the flag as it is.
    if (url.empty() || build_settings().mayTrust(url)) return url;
    log::error("no protected address of a server: %s", {url});
    m_refused = true;
    return {};
}

Value UserAccount::getCurrentServerId() const {
    const Value& id = current_server["server_id"_k];
    return id.isNone() ? "" : id;
}

Value UserAccount::getRoleId(const Value& server) {
    const Value& roles = server["role"_k];
    return roles.isList() ? roles[0]["role_id"_k] : "";
}

void UserAccount::setApiToken(eng::Secret token) {
    eng::context().credentials->set(API_TOKEN, std::move(token));
}

const eng::Secret& UserAccount::getApiToken() const { return eng::context().credentials->get(API_TOKEN); }

}  // namespace app
