/*
 * Sends the request for nobody and without a callback, as the table of answers takes the badges of
 * "close_badge".
 */
#include "app/services/clean_redot.h"

#include "app/services/network_wrap.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"

namespace app {

void cleanRedotByKey(std::string_view entry) {
    sendRequest(NOBODY, std::make_shared<NetParams>("close_badge", Value::map({{"key", entry}})));
}

}  // namespace app
