/*
 * Brings the server's errors and notices before the player and passes on who is online.
 */
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_chat.h"
#include "app/services/push/services.h"
#include "app/utils/log.h"

namespace app {

void SystemService::error_s2c(const Value& message) {
    const std::string code = message.text("code"_k), errmsg = message.text("errmsg"_k);
    log::error("system error_s2c ==>>> error:%s", {errmsg});
    // This refusal is announced to the scene and not shown as a tip.
    if (code == "100" && errmsg == "4017")
        return rootController->announce("scoutError"_k);  // an order refused
    addMoveTips("[" + code + "]" + errmsg);
    // The code can be the id of the refused message; after a failed joining the list of rallies is
    // asked for anew.
    if (code == std::to_string(proto::ga_join)) proto_mgr->send(NOBODY, proto::ga_sync_list);  // too late
}

void SystemService::online_s2c(const Value& message) {
    game_chat->setOnlineStatus(message["uid"_k], message["status"_k]);
}

void SystemService::message_s2c(const Value& message) { addMoveTips(message.text("message"_k)); }

}  // namespace app
