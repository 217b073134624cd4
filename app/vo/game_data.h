#pragma once

#include <memory>

#include "app/game_context.h"

namespace app {

class UserAccount;

// All that the client knows of the signed-in player. Every good answer of the server passes through updateGameData.
class GameData {
  public:
    GameData();
    ~GameData();

    const std::shared_ptr<UserAccount> account;

    // The stored record itself. Who changes a field stores the record again.
    const Value& getUserStatusData() const { return m_tUserStatusData; }
    const Value& getUserStatusByKey(Key key) const { return m_tUserStatusData[key]; }
    void setUserStatus(const Value& status, bool notUpdateCurrency = false);
    void updateGameData(const Value& answer, bool notUpdateCurrency = false);

  private:
    Value m_tUserStatusData = Value::map();
};

}  // namespace app
