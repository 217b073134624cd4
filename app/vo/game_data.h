#pragma once

#include <cstdint>
#include <memory>
#include <optional>

#include "app/game_context.h"
#include "app/vo/building_records.h"
#include "app/vo/guide_progress.h"
#include "app/vo/hand_over.h"
#include "app/vo/product_prices.h"

namespace app {

class AllianceData;
class CacheData;
class ChatData;
class EffectData;
class EquipData;
class GaData;
class OfficialPowerRemindersData;
class Player;
class QueueData;
class ReddotData;
class TempleData;
class UiData;
class UserAccount;
class WildData;

// All that the client knows of the signed-in player. Every good answer of the server passes through
// updateGameData; a change of account brings a new object.
//
// What the server sends stays a Value. An operation here or on the value objects that gives a `const Value&`
// hands out the stored record itself, and a copy of that Value is still the same record; one that gives a
// `Value` hands out a record of the caller's own.
class GameData : public BuildingRecords, public GuideProgress, public HandOver, public ProductPrices {
  public:
    GameData();
    ~GameData();

    const std::shared_ptr<UserAccount> account;
    const std::shared_ptr<Player> player;
    const std::shared_ptr<ChatData> chatData;
    const std::shared_ptr<CacheData> cacheData;
    const std::shared_ptr<ReddotData> reddotData;
    const std::shared_ptr<GaData> gaData;  // rallies
    const std::shared_ptr<UiData> uiData;
    const std::shared_ptr<TempleData> templeData;
    const std::shared_ptr<WildData> wildData;  // blocks of the world map
    const std::shared_ptr<OfficialPowerRemindersData> remindersData;
    const std::shared_ptr<AllianceData> allianceData;
    const std::shared_ptr<EffectData> effectData;
    const std::shared_ptr<EquipData> equipData;

    QueueData& getQueueData() const;
    EffectData& getEffectData() const { return *effectData; }
    EquipData& getEquipData() const { return *equipData; }

    // --- the user status
    // Each one replaces the last, tells the HUD, and the event bus of a new alliance or combat power. Who
    // changes a field stores a changed copy.
    void setUserStatus(Value status, bool notUpdateCurrency = false);
    const Value& getUserStatusData() const { return m_tUserStatusData; }
    const Value& getUserStatusByKey(Key key) const { return m_tUserStatusData[key]; }
    const Value& getUserStatusByKey(Key key, Key key2) const { return m_tUserStatusData[key][key2]; }

    std::int64_t getServerTime() const;  // seconds since 1970; all countdowns go by it
    std::int64_t getStamina() const;     // as it has grown since the last answer
    std::int64_t getFightCombatNum() const { return getFightCombatNum(getUserStatusByKey("fight_combat"_k)); }
    std::int64_t getFightCombatNum(const Value& parts) const;
    std::int64_t calCombat(const Value& attributes) const;  // of one fighter
    bool isMale() const { return isMale(getUserStatusByKey("gender"_k)); }
    bool isMale(const Value& gender) const { return gender.num() == 1; }
    bool hasGuild() const { return getUserStatusByKey("guild_id"_k).num() > 0; }

    // Applies a good answer: user status, changed characters, items and equipment, red dots. Once or twice is
    // the same.
    void updateGameData(const Value& answer, bool notUpdateCurrency = false);

    const Value& getCardInfoById(const Value& id) const;
    void updateRemindersData(const Value& reminders);

  private:
    void announceChanges(const Value& old) const;
    void tellGoodsChanged();
    void setClock(const Value& serverTime);

    Value m_tUserStatusData = Value::map();
    std::optional<double> m_serverStart;  // the server's time when this client's clock stood at 0
    std::optional<double> m_lateSince;    // by that clock: every answer since then tells an earlier time
    bool m_tellsGoods = false;            // in the next frame
    eng::Life m_life;
};

}  // namespace app
