/*
 * Keeps the state of one building from its latest record and derives costs, time and price from
 * the level tables and the player's bonuses. take() and takeBonuses() replace that state, and the
 * getters compute from it at each call.
 */
#include "app/ui/build_lvup/model.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/crystal_cost.h"
#include "app/rules/bonus_kinds.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/missing_goods.h"

namespace app::ui::build_lvup {

void Model::onEnter() {
    takeBonuses(data());
    take(game_data->getBuildingDataBybId(id()));
}

void Model::take(const Value& record) {
    m_kind = record.integer("config_id"_k);
    m_level = record.integer("level"_k);
    m_upgrading = record.integer("status"_k) == 1;
    m_leftTime = record.num("lefttime"_k);
    m_totalTime = buildings::stepSeconds(record);
}

const config::BuildLv* Model::now() const { return buildings::level(m_kind, m_level); }
const config::BuildLv* Model::next() const { return buildings::level(m_kind, m_level + 1); }

std::vector<config::BuildGate> Model::unmetGates() const {
    std::vector<config::BuildGate> gates = buildings::unmetGates(m_kind, m_level + 1);
    std::ranges::sort(gates, {}, &config::BuildGate::kind);
    return gates;
}

double Model::progress() const {
    // Without a total time there is nothing to divide by, and the step counts as done.
    if (m_totalTime <= 0) return 100;
    const double done = std::clamp(1 - m_leftTime / m_totalTime, 0.0, 1.0);
    // Rounds down to hundredths of a per cent: 30 of 90 seconds left gives 66.66. The tiny addend
    // keeps an exact value from dropping a hundredth through floating-point error.
    return std::floor(done * 10000 + 1e-6) / 100;
}

std::int64_t Model::nextTime() const {
    if (!now()) return 0;
    // A begun second counts as a whole one.
    return std::llround(std::ceil(rules::changed(rules::Measure::BuildSeconds, now()->need_time, m_bonuses)));
}

std::int64_t Model::instantPrice() const {
    return now() ? commonCalcCrystal(missingGoods(now()->need_item).goods, nextTime()) : 0;
}

}  // namespace app::ui::build_lvup
