/*
 * Deals the sections of the session's first answer out to the stores in game_data, with the user
 * status taken from its own argument.
 */
#include "app/vo/card_open.h"

#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"

namespace app {

void fillFromCardOpen(const Value& data, const Value& userStatus) {
    game_data->setGuideDataAll(data["guide"_k]);
    game_data->player->updateCardsOpen(data);
    game_data->setUserStatus(userStatus);
    game_data->setFashionData(data["fashion"_k]);
    game_data->reddotData->updateRedDotStatus(data["badge"_k]);
}

}  // namespace app
