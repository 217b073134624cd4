/*
 * Holds the player's characters, items, equipment and bonuses as the server's records, and creates
 * the stores for the other areas. updateCardsOpen fills everything at once; the update methods
 * then apply partial changes. Amounts are looked up by goods type: items come from the records
 * here, currencies from the user status in game_data. Nothing here announces a change, so callers
 * have to tell the screens.
 */
#include "app/vo/player.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/rules/currencies.h"
#include "app/rules/effects.h"
#include "app/rules/goods.h"
#include "app/utils/log.h"
#include "app/vo/chapter_data.h"
#include "app/vo/email_data.h"
#include "app/vo/game_data.h"
#include "app/vo/limit_gift_data.h"
#include "app/vo/queue_data.h"
#include "app/vo/tech_data.h"
#include "app/vo/user_account.h"
#include "app/vo/warning_data.h"

namespace app {

namespace {

// The maps are keyed by record id, so a config id needs a search through the records. The first
// match wins. Without one the result refers to a static none, which stays valid after the call.
const Value& findByConfigId(const Value& records, const Value& configId) {
    static const Value none;
    for (const auto& [id, record] : records.entries())
        if (eng::sameId(record["config_id"_k], configId)) return record;
    return none;
}

bool holds(const Value& numbers, int number) {
    const auto& items = numbers.items();
    return std::any_of(items.begin(), items.end(), [&](const Value& item) { return item.num() == number; });
}

// Anything but a map becomes an empty one, so that later changes always find a map to write to.
Value mapOrEmpty(const Value& records) { return records.isMap() ? records : Value::map(); }

// Changed records come whole; one without an amount left is gone.
void applyAmounts(Value& records, const Value& changed, const char* operation) {
    for (const auto& [id, record] : changed.entries()) {
        // A malformed record is logged and skipped while the rest still apply. Only an amount that
        // is present and 0 removes a record; one without the field is stored.
        if (!record.isMap())
            log::error("%s 数据错误", {operation});
        else if (record.has("amount"_k) && record.num("amount"_k) == 0)
            records.erase(id);
        else
            records.set(id, record);
    }
}

}  // namespace

// The stores are made once and their pointers are const, so they stay the same objects for the
// player's whole life. This needs the complete types, which the header only declares.
Player::Player()
    : chapter_data(std::make_shared<ChapterData>()),
      email(std::make_shared<EmailData>()),
      queueData(std::make_shared<QueueData>()),
      techData(std::make_shared<TechData>()),
      warningData(std::make_shared<WarningData>()),
      limitGiftData(std::make_shared<LimitGiftData>()) {}

Player::~Player() = default;

void Player::setUid(const Value& id) {
    uid = id;
    log::info("uid: %s", {id});
}

// None leaves everything as it was. Otherwise characters, items and equipment are replaced, and a
// missing part empties its map; a missing `buff_list`, however, keeps the old bonuses.
void Player::updateCardsOpen(const Value& data) {
    if (data.isNone()) return;
    game_data->account->setCurrentChatServer(data.text("chat_ws_url"_k));
    m_tCardsData = mapOrEmpty(data["characters"_k]);
    m_itemsData = mapOrEmpty(data["packages"_k]);
    m_tEquipData = mapOrEmpty(data["equips"_k]);
    game_data->setBuildingData(data["builds"_k]);
    updateBuffList(data["buff_list"_k]);
    warningData->setWarningList(data["warning"_k]);
}

const Value& Player::getCardByConfigID(const Value& configId) const {
    return findByConfigId(m_tCardsData, configId);
}

void Player::updateCardData(const Value& changed) { m_tCardsData.merge(changed); }

void Player::addCardByGM(const Value& record) { m_tCardsData.set(record.text("config_id"_k), record); }

// Also takes away the mark as new, so that the count of new characters stays in step.
void Player::removeOneCardDataById(const Value& id) {
    m_tCardsData.erase(id.text());
    removeNewCardDataById(id);
}

void Player::updateItemData(const Value& changed) { applyAmounts(m_itemsData, changed, "updateItemData"); }

void Player::addItemByGM(const Value& record) { m_itemsData.set(record.text("config_id"_k), record); }

const Value& Player::getEquipByID(const Value& configId) const {
    return findByConfigId(m_tEquipData, configId);
}

void Player::updateEquipData(const Value& changed) { applyAmounts(m_tEquipData, changed, "updateEquipData"); }

void Player::removeEquipByIdTable(const Value& ids) {
    for (const Value& id : ids.items()) m_tEquipData.erase(id.text());
}

// Other types are logged and count as 0, so a positive cost of such a type can never be paid.
std::int64_t Player::countForType(int type, const Value& id) const {
    if (type == rules::GOODS_TYPE::TYPE_CURRENCY) return countForType1(id);
    if (type == rules::GOODS_TYPE::TYPE_ITEM) return countForType2(id);
    log::error("_type:%s not found", {type});
    return 0;
}

std::int64_t Player::countForType1(const Value& id) const {
    // Stamina is not among the `res` amounts and has to be answered before the table below is
    // consulted.
    if (id.integer() == rules::STAMINA) return game_data->getStamina();
    static constexpr const char* CURRENCIES[] = {"food", "wood", "jade", "reiki", "crystal", "my_guild_coin"};
    // The names stand in the order of the currency ids, starting at FOOD: FOOD + 2 reads "jade".
    // Ids outside the table give 0.
    std::int64_t place = id.integer() - rules::FOOD;
    if (place < 0 || place >= static_cast<std::int64_t>(std::size(CURRENCIES))) return 0;
    return game_data->getUserStatusByKey("res"_k, CURRENCIES[place]).integer();
}

void Player::updateBuffList(const Value& buffs) {
    // An empty list is still a list and clears the bonuses.
    if (buffs.isList()) m_tBuffList = buffs;
}

// A bonus is shown only if both its origin and its effect are listed; the row SHOWN_EFFECTS of
// `role_common` names the effects. The entries are passed on as they came, since the parsed form
// serves only for the test.
Value Player::getTempBuffList() const {
    constexpr int SHOWN_EFFECTS = 13;
    const Value origins = Value::list({rules::ORIGIN::ITEM, rules::ORIGIN::COSTUME, rules::ORIGIN::RUNE});
    const Value& effects = getTableConfig("role_common")[SHOWN_EFFECTS]["common"_k];
    Value shown = Value::list();
    for (const Value& entry : m_tBuffList.items()) {
        auto effect = rules::Effect::read(entry);
        if (holds(origins, effect.origin) && holds(effects, effect.id)) shown.push(entry);
    }
    return shown;
}

}  // namespace app
