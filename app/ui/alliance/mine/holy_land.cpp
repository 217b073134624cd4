/*
 * Turns the server's record of the alliance's holdings into forts, flags, income and the player's
 * stored share. Forts, flags and income are read from the record at each call, while the share is
 * copied once on entering and then changed here, by ticking and emptying.
 */
#include "app/ui/alliance/mine/holy_land.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/rules/duration.h"

namespace app::ui::alliance::mine {

std::int64_t Stronghold::percent() const {
    if (total_durability <= 0) return 0;
    // Rounded down, so 100 appears only at full durability: 2999 of 3000 gives 99.
    return eng::wholeOf(std::floor(durability * 100 / total_durability)).value_or(0);
}

Stronghold Stronghold::read(const Value& record) {
    Stronghold stronghold{.place = record["block_id"_k],
                          .name = record.text("name"_k),
                          .status = record.integer("status"_k),
                          .durability = record.num("durability"_k),
                          .total_durability = record.num("total_durability"_k)};
    // A district's name from the table takes precedence over the record's own.
    if (record.has("district_id"_k))
        stronghold.name = getTableConfig("area")[record.integer("district_id"_k)]["name"_k].text();
    return stronghold;
}

// Forts count from 1, the record's list from 0.
Stronghold Model::fort(int number) const { return Stronghold::read(data()["guild_forts"_k][number - 1]); }

FortTerms Model::termsOf(int fort) {
    // Fort 2 has the key "9_2"; its "unlock" holds the members first, then the combat.
    const Value& unlock = getTableConfig("guild_statue_cost")["9_" + std::to_string(fort)]["unlock"_k];
    return {unlock[0].num(), unlock[1].num()};
}

bool Model::meets(const FortTerms& terms) const {
    return data().num("demand_num"_k) >= terms.members && data().num("demand_fight"_k) >= terms.combat;
}

std::vector<Stronghold> Model::flags() const {
    std::vector<Stronghold> flags;
    for (const Value& record : data()["block_info"_k].items()) flags.push_back(Stronghold::read(record));
    return flags;
}

double Model::hourlyIncome(int currency) const {
    return data()["res_increase"_k].num(std::to_string(currency)) * rules::HOUR;
}

void Model::initGameData(const Value& holyLand) {
    m_passed.restart();
    const Value& stored = holyLand["role_res_store"_k];
    for (const auto& [currency, amount] : stored.entries())
        m_store.push_back(
            {{rules::GOODS_TYPE::TYPE_CURRENCY, Value(currency.toText()).integer(), 1}, amount.num()});
    // Sorted by currency id, because the screen addresses the shares by their index.
    std::ranges::sort(m_store, {}, [](const Share& share) { return share.goods.id; });
}

bool Model::hasStored() const {
    return std::ranges::any_of(m_store, [](const Share& share) { return share.amount > 0; });
}

void Model::tickDataResStore() {
    const double seconds = m_passed.take();
    // The increase is per second: 0.5 over 60 seconds adds 30. Fractions are kept, so nothing is
    // lost between ticks.
    for (Share& share : m_store)
        share.amount += data()["role_res_increase"_k].num(std::to_string(share.goods.id)) * seconds;
}

void Model::emptyStore() {
    for (Share& share : m_store) share.amount = 0;
}

}  // namespace app::ui::alliance::mine
