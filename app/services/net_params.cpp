/*
 * Builds the record of one API request, whose address is fixed by the account and settings at hand
 * when it is made.
 */
#include "app/services/net_params.h"

#include "app/utils/build_settings.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/codec/json.h"

namespace app {

NetParams::NetParams(std::string_view apiName, Value params, std::function<void(const Value&)> callback,
                     std::string_view method)
    : apiName(apiName),
      requestParams(std::move(params)),
      responseFunc(std::move(callback)),
      requestMethod(method) {
    // The account has to exist by now. An empty SERVICE_URL falls back to the build's master
    // address.
    const std::string& server = game_data->account->SERVICE_URL;
    requestUrl = (server.empty() ? build_settings().MASTER_URL_IP : server) + "/";
}

std::string NetParams::argumentsJson() const {
    return requestParams.empty() ? "{}" : eng::writeJson(requestParams);
}

bool NetParams::secret() const {
    return apiName == "login" || apiName == "register" || apiName == "make_user";
}

}  // namespace app
