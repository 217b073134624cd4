#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "app/game_context.h"
#include "app/vo/player_extras.h"

namespace app {

class ChapterData;
class EmailData;
class LimitGiftData;
class QueueData;
class TechData;
class WarningData;

// What the player owns. Records are those of the server, keyed by their id as text; each change of one brings
// it whole, so who kept an old record reads it again after an answer. Ids are taken as numbers or as texts.
class Player : public PlayerExtras {
  public:
    Player();
    ~Player();

    const std::shared_ptr<ChapterData> chapter_data;  // the story campaign
    const std::shared_ptr<EmailData> email;
    const std::shared_ptr<QueueData> queueData;  // teams and scouts
    const std::shared_ptr<TechData> techData;    // personal research
    const std::shared_ptr<WarningData> warningData;
    const std::shared_ptr<LimitGiftData> limitGiftData;

    void setUid(const Value& id);
    const Value& getUid() const { return uid; }  // none before the first user status

    void updateCardsOpen(const Value& data);  // the payload of "card_open": everything anew

    // --- characters
    const Value& getCardList() const { return m_tCardsData; }
    const Value& getCardByID(const Value& id) const { return m_tCardsData[id.text()]; }
    const Value& getCardByConfigID(const Value& configId) const;
    void updateCardData(const Value& changed);
    void addCardByGM(const Value& record);
    void removeOneCardDataById(const Value& id);

    // --- items
    const Value& getItemsData() const { return m_itemsData; }
    std::int64_t getItemCountById(const Value& id) const { return countItemForId(id); }
    std::int64_t countItemForId(const Value& id) const { return m_itemsData[id.text()].integer("amount"_k); }
    void updateItemData(const Value& changed);  // an amount of 0 takes the item away
    void addItemByGM(const Value& record);

    // --- equipment
    const Value& getAllEquip() const { return m_tEquipData; }
    const Value& getEquipByID(const Value& configId) const;
    void updateEquipData(const Value& changed);  // as for items
    void removeEquipByIdTable(const Value& ids);

    // --- amounts by goods reference
    std::int64_t countForType(int type, const Value& id) const;  // currencies and items only
    std::int64_t countForType1(const Value& id) const;           // currencies 2 to 8
    std::int64_t countForType2(const Value& id) const { return countItemForId(id); }

    // --- running bonuses, see rules::Effect
    void updateBuffList(const Value& buffs);  // none changes nothing
    const Value& getBuffList() const { return m_tBuffList; }
    Value getTempBuffList() const;  // those that the HUD shows

  private:
    Value uid;
    Value m_tCardsData = Value::map();
    Value m_itemsData = Value::map();
    Value m_tEquipData = Value::map();
    Value m_tBuffList = Value::list();
};

}  // namespace app
