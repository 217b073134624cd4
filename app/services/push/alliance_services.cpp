/*
 * Hands three push messages on to rootController, each announced under the same name as its
 * method. Nothing in them is read or stored here, so listeners must cope with whatever fields
 * arrive.
 */
#include "app/frame/root_controller.h"
#include "app/services/push/services.h"
#include "app/utils/log.h"

namespace app {

void GuildMineService::map_data_s2c(const Value& message) {
    log::info("===================  >>>>  返回主数据");
    rootController->announce("map_data_s2c"_k, message);
}

void GuildMineService::data_s2c(const Value& message) {
    log::info("===================  >>>>  返回分数据");
    rootController->announce("data_s2c"_k, message);
}

void GuildService::withdraw_guild_role_res_get_s2c(const Value& message) {
    log::info("===================  >>>>  返回奖励数据");
    rootController->announce("withdraw_guild_role_res_get_s2c"_k, message);
}

}  // namespace app
