/*
 * Asks the server to close the badge of one entry and, when the answer comes, takes over the new
 * states before all keys are updated from them.
 */
#include "app/services/red_dots.h"

#include "app/services/network_wrap.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"

namespace app {

void cleanRedotByKey(std::string_view entry) {
    sendRequest(
        std::make_shared<NetParams>("close_badge", Value::map({{"key", entry}}), [](const Value& answer) {
            game_data->reddotData->updateRedDotStatus(answer["data"_k]);
            game_data->reddotData->updateKeyAll();
        }));
}

}  // namespace app
