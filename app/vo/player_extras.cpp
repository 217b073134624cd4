/*
 * Carries out those changes to the stores that take more than one assignment: dropping used-up
 * counts, falling back to a second map, and creating nested maps on first use. Several methods
 * edit a nested map through a Value that shares it with the store.
 */
#include "app/vo/player_extras.h"

namespace app {

void PlayerExtras::setGemsData(const Value& id, int added) {
    // `added` may be negative: 3 held and -3 added leave 0, and the empty Value takes the entry
    // away.
    double count = getGemsCountByKey(id) + added;
    m_tGemData.set(id.text(), count > 0 ? Value(count) : Value());
}

void PlayerExtras::setGemsData2(const Value& counts) {
    m_tGemData = Value::map();
    for (const auto& [id, count] : counts.entries())
        if (count.num() > 0) m_tGemData.set(id, count);
}

void PlayerExtras::removeGiftData(const Value& ids) {
    for (const Value& id : ids.items()) m_giftsData.erase(id.text());
}

double PlayerExtras::countGiftForId(const Value& id) const {
    // The materials are asked only for an id that the gifts lack; the two counts are never added
    // up.
    return m_giftsData.num(id.text(), m_giftMaterialsData.num(id.text()));
}

Value PlayerExtras::getMercenarysMember() const {
    const Value& members = m_tMercenarysData["members"_k];
    return members.isNone() ? Value::list() : members;
}

void PlayerExtras::setMultiRankSingle(const Value& data, bool need_mask) {
    // Has to be read before the new data replaces it. Without `need_mask` the old panel stays on
    // show, except the first time, and the new one is kept only as the own guess.
    Value shown = m_multi_rank_single["panel_info"_k];
    bool first = m_multi_rank_single.isNone();
    m_multi_rank_single = data.clone();
    m_multi_rank_single_own_guess_pdata = data["panel_info"_k].clone();
    if (!need_mask && !first) m_multi_rank_single.set("panel_info"_k, shown);
}

void PlayerExtras::removeNewCardDataById(const Value& id) {
    // Lowers the count only for ids that are marked, so a second removal changes nothing.
    if (!m_newCardIdTab.has(id.text())) return;
    m_newCardIdTab.erase(id.text());
    m_newCardIdTab.set("count"_k, m_newCardIdTab.num("count"_k) - 1);
}

Value PlayerExtras::tacticalStones() {
    if (!m_tacticalStone["stones"_k].isMap()) m_tacticalStone.set("stones"_k, Value::map());
    return m_tacticalStone["stones"_k];
}

void PlayerExtras::updateTrunkData(const Value& data) {
    if (!data.isNone()) m_trunkData = data;
}

void PlayerExtras::updateArenaAlignment(const Value& team, int slot, const Value& id) {
    if (!m_arena_alignment.has(team.text())) m_arena_alignment.set(team.text(), Value::map());
    Value(m_arena_alignment[team.text()]).set(slot, id);
}

}  // namespace app
