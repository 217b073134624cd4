/*
 * Takes in the server's answers and spreads them over the value objects, then tells the screens
 * what changed. An answer first replaces the user status, which also sets the clock and sends its
 * events, and then updates cards, items, equipment and red dots. Listeners to the status events
 * therefore run before the rest of the answer is stored, while the news of changed goods waits for
 * the scheduler. Server time is the device's monotonic clock plus an offset learned from the
 * answers, and stamina is computed from that time.
 */
#include "app/vo/game_data.h"

#include "app/frame/root_controller.h"
#include "app/rules/combat_power.h"
#include "app/rules/stamina.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/alliance_data.h"
#include "app/vo/cache_data.h"
#include "app/vo/chat_data.h"
#include "app/vo/effect_data.h"
#include "app/vo/equip_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/official_power_reminders_data.h"
#include "app/vo/player.h"
#include "app/vo/reddot_data.h"
#include "app/vo/temple_data.h"
#include "app/vo/ui_data.h"
#include "app/vo/user_account.h"
#include "app/vo/wild_data.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"

namespace app {

GameData::GameData()
    : account(std::make_shared<UserAccount>()),
      player(std::make_shared<Player>()),
      chatData(std::make_shared<ChatData>()),
      cacheData(std::make_shared<CacheData>()),
      reddotData(std::make_shared<ReddotData>()),
      gaData(std::make_shared<GaData>()),
      uiData(std::make_shared<UiData>()),
      templeData(std::make_shared<TempleData>()),
      wildData(std::make_shared<WildData>()),
      remindersData(std::make_shared<OfficialPowerRemindersData>()),
      allianceData(std::make_shared<AllianceData>()),
      effectData(std::make_shared<EffectData>()),
      equipData(std::make_shared<EquipData>()) {}

GameData::~GameData() = default;

QueueData& GameData::getQueueData() const { return *player->queueData; }

const Value& GameData::getCardInfoById(const Value& id) const { return player->getCardByID(id); }

std::int64_t GameData::getFightCombatNum(const Value& parts) const { return rules::combatPower(parts); }

std::int64_t GameData::calCombat(const Value& attributes) const { return rules::attributePower(attributes); }

void GameData::setUserStatus(Value status, bool notUpdateCurrency) {
    // An answer without a status leaves the last one in place and tells nobody.
    if (status.empty()) return;
    if (!status.isMap()) return log::warning("a user_status that is no record was dropped");
    // A changed copy of the last status carries the server's time of back then.
    const Value& time = status["server_time"_k];
    if (time != m_tUserStatusData["server_time"_k]) setClock(time);
    // The last status is kept for the comparisons below. They find a difference only if the new
    // status is a record of its own; changing the stored one in place would alter both sides at
    // once.
    Value old = std::exchange(m_tUserStatusData, std::move(status));
    player->setUid(getUserStatusByKey("role_id"_k));
    // Comes after the exchange, so listeners that ask for the status get the new one.
    announceChanges(old);

    rootController->announce("updateNameCard"_k);
    if (!notUpdateCurrency) rootController->announce("updateCurrency"_k);
    rootController->announce("updateCurrencyCrystal"_k);
    rootController->announce("refreshPower"_k);
    event_mgr->dispatchEvent(UI_EVENT::CURRENCY_CHANGED);
    if (old["res"_k] != m_tUserStatusData["res"_k]) tellGoodsChanged();
}

// Once for all that an answer brings, when it is stored whole.
void GameData::tellGoodsChanged() {
    // Later calls before the event goes out are covered by it, so resources, items and equipment
    // of one answer give one event.
    if (std::exchange(m_tellsGoods, true)) return;
    eng::context().scheduler->after(
        0,
        [this] {
            // Cleared before the event, so that a listener that changes goods itself gets a
            // further event scheduled.
            m_tellsGoods = false;
            event_mgr->dispatchEvent(UI_EVENT::GOODS_CHANGED);
        },
        m_life.alive());
}

// The first status after the start changes nothing.
void GameData::announceChanges(const Value& old) const {
    if (old.empty()) return;
    if (old.integer("guild_id"_k) != m_tUserStatusData.integer("guild_id"_k)) {
        // Emptied before the event, so that no listener finds the old alliance's data.
        allianceData->cleanData();  // of the one that the player has left
        event_mgr->dispatchEvent(ui_const::EVENT_GUILD_CHANGED, old["guild_id"_k]);
    }
    // Both totals are computed by the same rule from the parts in each status. The event carries
    // the difference, which is negative for a loss: 1200 after 1500 sends -300.
    std::int64_t gained = getFightCombatNum() - getFightCombatNum(old["fight_combat"_k]);
    if (gained != 0) event_mgr->dispatchEvent(UI_EVENT::COMBAT_CHANGED, gained);
}

// Of two answers the one knows the time better that was less long on its way. Only a server that has set its
// clock goes far back, or stays back for longer than any answer is on its way.
void GameData::setClock(const Value& serverTime) {
    constexpr double USUAL_WAY = 5, LONGEST_WAY = 60;
    // With no time from the server the offset is forgotten, and getServerTime goes by the device's
    // clock.
    if (serverTime.isNone()) return m_serverStart.reset();
    // `start` is the server's time at this clock's 0. A time of 1000 told at 100 gives 900; a time
    // of 1010 told at 112 gives 898, which is 2 late, so 900 stays. The first answer counts as 0
    // late and is taken.
    const double now = eng::context().clock->monotonic(), start = serverTime.num() - now;
    const double late = m_serverStart ? *m_serverStart - start : 0;
    // Being less than 5 seconds late is usual and ends a run of late answers; otherwise the run
    // keeps the time of its first one.
    if (late < USUAL_WAY)
        m_lateSince.reset();
    else if (!m_lateSince)
        m_lateSince = now;
    // Two ways to believe an earlier time: 60 seconds late or more at once, or at least 5 seconds
    // late in every answer over 60 seconds. A single answer that is 10 seconds late changes
    // nothing.
    const bool setBack = late >= LONGEST_WAY || (m_lateSince && now - *m_lateSince >= LONGEST_WAY);
    // A later start is taken at once, as it comes from an answer that was quicker on its way.
    if (late <= 0 || setBack) m_serverStart = start;
}

std::int64_t GameData::getServerTime() const {
    const eng::Clock& clock = *eng::context().clock;
    const auto device = static_cast<std::int64_t>(clock.device());
    // The monotonic clock carries the time on between answers, so changing the device's clock
    // doesn't move it. The device's time serves only before the first answer or when the sum can't
    // be made a whole number.
    return m_serverStart ? eng::wholeOf(*m_serverStart + clock.monotonic()).value_or(device) : device;
}

std::int64_t GameData::getStamina() const {
    const Value& status = m_tUserStatusData;
    // All the figures are those of the last status; only the time passed to at() moves on, so the
    // stored status isn't changed by asking.
    return rules::Stamina{.power = status["res"_k].integer("power"_k),
                          .max = status.integer("power_max"_k),
                          .interval = status.integer("power_internal"_k),
                          .nextPoint = status.integer("power_fresh_time"_k),
                          .toldAt = status.integer("server_time"_k)}
        .at(getServerTime());
}

void GameData::updateGameData(const Value& answer, bool notUpdateCurrency) {
    setUserStatus(answer["user_status"_k], notUpdateCurrency);
    const Value& data = answer["data"_k];
    const Value& changed = data["_client_cache_update"_k];
    player->updateCardData(changed["characters"_k]);
    player->updateItemData(changed["packages"_k]);
    player->updateEquipData(changed["equips"_k]);
    // If the status has already asked for the event, this adds no second one.
    if (!changed["packages"_k].empty() || !changed["equips"_k].empty()) tellGoodsChanged();
    // An answer without badges says nothing about red dots, so they stay as they are.
    if (!data.has("badge"_k)) return;
    reddotData->updateRedDotStatus(data["badge"_k]);
    reddotData->updateKeyAll();
}

void GameData::updateRemindersData(const Value& reminders) {
    // Answers without reminders keep the earlier ones.
    if (!reminders.isNone()) remindersData->init(reminders);
}

}  // namespace app
