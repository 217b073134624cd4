#include "app/vo/game_data.h"

#include "app/vo/user_account.h"

namespace app {

GameData::GameData() : account(std::make_shared<UserAccount>()) {}
GameData::~GameData() = default;

void GameData::setUserStatus(const Value& status, bool) {
    if (!status.empty()) m_tUserStatusData = status;
}

void GameData::updateGameData(const Value& answer, bool notUpdateCurrency) {
    setUserStatus(answer["user_status"_k], notUpdateCurrency);
}

}  // namespace app
