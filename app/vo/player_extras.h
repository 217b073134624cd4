/*
 * Most methods replace a stored Value whole or hand it out by reference; the rest merge a partial
 * change or write a single key. Nothing here announces a change, so whoever stores data must also
 * tell the screens. Most members start as empty maps, so that single keys can be written before
 * the server has sent the whole.
 */
#pragma once

#include "app/game_context.h"

namespace app {

// Plain stores of what the server can send for features without a screen: gems, gifts, hired fighters,
// contests, formations by position. Ids are taken as numbers or as texts.
class PlayerExtras {
  public:
    // --- gems and artifacts: id → count
    void setGemsData(const Value& id, int added);  // nothing left takes the gem away
    // Replaces all counts and leaves out those of 0 or less.
    void setGemsData2(const Value& counts);
    // setGemsData adds to this result, so it relies on an unknown id counting as 0.
    double getGemsCountByKey(const Value& id) const { return m_tGemData.num(id.text()); }
    const Value& getGemsData() const { return m_tGemData; }
    // Takes the counts as they come, without the check for used-up gems that the two setters make.
    void updateGemByCacheData(const Value& changed) { m_tGemData.merge(changed); }
    void updateArtifactByCacheData(const Value& changed) { m_tArtifactData.merge(changed); }

    // --- gifts: id → count
    void updateGiftData(const Value& changed) { m_giftsData.merge(changed); }
    void removeGiftData(const Value& ids);
    double countGiftForId(const Value& id) const;
    const Value& getGiftData() const { return m_giftsData; }
    const Value& getFlowerData() const { return m_flowerData; }

    // --- hired fighters: {max_times, expire}, and how often each kind was used
    void setMercenarysUseData(const Value& data) { m_mercenaryUses = data; }
    // Kept apart from the uses, so a new list of fighters leaves the times left untouched.
    void setMercenarysMember(const Value& data) { m_tMercenarysData.set("members"_k, data); }
    // An empty list stands in for none, so that callers can go through the result without a check.
    Value getMercenarysMember() const;
    double getMercenarysTrunk() const { return timesLeft(m_mercenaryUses["trunk"_k]); }
    double getMercenarysJourney() const { return timesLeft(m_mercenaryUses["journey"_k]); }
    // This kind is counted separately for each life, one level deeper than the other two.
    double getMercenarysLifeJourneyByLife(const Value& life) const {
        return timesLeft(m_mercenaryUses["life_journey"_k][life.text()]);
    }
    const Value& getMercenarysExpire() const { return m_mercenaryUses["expire"_k]; }

    // --- the contest of many ranks; the player's own guess is kept while the server masks it
    void setMultiRankSingle(const Value& data, bool need_mask);
    // Changes only the panel on show. The separate copy of the own guess stays, and a later
    // setMultiRankSingle without mask keeps the panel set here.
    void updateMultiRankSingleWithPanelInfo(const Value& info) {
        m_multi_rank_single.set("panel_info"_k, info);
    }
    const Value& getMultiRankSingle() const { return m_multi_rank_single; }
    // The `panel_info` of the last setMultiRankSingle, even when the panel on show is still an
    // older one.
    const Value& getMultiRankSingleOwnGuessPdata() const { return m_multi_rank_single_own_guess_pdata; }

    // --- activities
    void setActivitiesOpen(const Value& open) { m_activitiesOpen = open; }
    const Value& getActivitiesOpen() const { return m_activitiesOpen; }
    // Writes 0 instead of erasing the key, so the entry itself remains.
    void closeFirstCharge() { m_activitiesOpen.set("2"_k, 0); }

    // --- marks of new characters: id → true, and `count`
    void removeNewCardDataById(const Value& id);

    // --- formations and positions
    void updateTrunkData(const Value& data);
    // Holds until updateTrunkData brings the next record, which replaces this one whole.
    void resetTrunkDataHangupTime() { m_trunkData.set("hang_up_time"_k, 0); }
    void updateAlignmentData(const Value& slots) { m_tFormationData = slots; }
    // Changes one slot and leaves the others, whereas updateAlignmentData replaces them all.
    void updateAlignment(int slot, const Value& id) { m_tFormationData.set(slot, id); }
    // Team → slot → id; updateArenaAlignment changes a single slot and adds a team that is not
    // there yet.
    void setArena_alignment(const Value& teams) { m_arena_alignment = teams; }
    const Value& getArena_alignment() const { return m_arena_alignment; }
    void updateArenaAlignment(const Value& team, int slot, const Value& id);
    void updateOpenPosition(const Value& data) { m_openPositionData = data; }
    void updateArtifactPosData(const Value& data) { m_tArtifactPosData = data; }
    void updateJewelleryPos(const Value& data) { m_jewelleryPosData = data; }
    void setEquipPreset(const Value& data) { m_tEquip_preset = data; }
    const Value& getEquipPreset() const { return m_tEquip_preset; }
    const Value& getAllPosLevel() const { return m_tPosLvData; }
    void setExtendCardBagNeedMoney(int gold) { card_bag_extend_need_gold = gold; }
    int getExtendCardBagNeedMoney() const { return card_bag_extend_need_gold; }

    void updateCampIndexData(const Value& data) { m_campIndexData = data; }
    void updateCampIndex(const Value& camp, const Value& index) { m_campIndexData.set(camp.text(), index); }

    // --- tactical stones: {eye, pos, stones}
    void setTacticalStone(const Value& data) { m_tacticalStone = data; }
    // This and the next method each replace one part of the record; the other parts stay.
    void updateTacticalEye(const Value& eye) { m_tacticalStone.set("eye"_k, eye); }
    void updateTacticalStonePos(const Value& places) { m_tacticalStone.set("pos"_k, places); }
    // Stones are merged by id, so those not named in the message stay. Going through
    // tacticalStones() makes this and the removal work even if the record came without `stones`.
    void updateTacticalStone(const Value& stones) { tacticalStones().merge(stones); }
    void removeTacticalStoneByID(const Value& id) { tacticalStones().erase(id.text()); }

    // --- single values
    const Value& get_guild_lvup() const { return m_guild_lvup; }
    void reset_guild_lvup() { m_guild_lvup = {}; }
    bool isAutoDisbandLowCard() const { return m_autoDisbandLowCard; }
    const Value& getFashionActive() const { return m_fashionActive; }

  private:
    // Hands out the stored map and not a clone of it, because the callers merge into the result or
    // erase from it.
    Value tacticalStones();
    // All kinds share one `max_times`, but each is charged only with its own uses: with 5 allowed
    // and 2 used, 3 are left. The result is not clamped and falls below 0 if more were used.
    double timesLeft(const Value& used) const { return m_mercenaryUses.num("max_times"_k) - used.num(); }

    Value m_tGemData = Value::map(), m_tArtifactData = Value::map();
    Value m_giftsData = Value::map(), m_giftMaterialsData = Value::map(), m_flowerData = Value::map();
    Value m_tMercenarysData = Value::map(), m_mercenaryUses;
    // None until the first data arrives; setMultiRankSingle recognises the first time by that.
    Value m_multi_rank_single, m_multi_rank_single_own_guess_pdata;
    Value m_activitiesOpen = Value::map();
    Value m_trunkData = Value::map(), m_tFormationData = Value::map(), m_arena_alignment = Value::map();
    Value m_openPositionData = Value::map(), m_tArtifactPosData = Value::map(),
          m_jewelleryPosData = Value::map();
    Value m_tEquip_preset = Value::map(), m_tPosLvData = Value::map();
    // The count lies among the ids under its own key, so whoever walks through the entries has to
    // leave it out.
    Value m_newCardIdTab = Value::map({{"count", 0}});
    Value m_campIndexData = Value::map(), m_tacticalStone = Value::map();
    Value m_guild_lvup, m_fashionActive;
    bool m_autoDisbandLowCard = false;
    // Applies until setExtendCardBagNeedMoney brings another amount.
    int card_bag_extend_need_gold = 100;
};

}  // namespace app
