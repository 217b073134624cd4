/*
 * Fetches a player's card and prepares what the screen shows of it. onCreate asks the server, and
 * onEnter takes the reply as the record and builds the list of kills, from which killCount and
 * killScore add up their totals. For the own card readOwn replaces the record with the stored
 * state, so that later changes can be shown without another request.
 */
#include "app/ui/profile/model.h"

#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"

namespace app::ui::profile {

namespace {

constexpr int STRATA = 5;

// Scores are counted in tenths; sums of 0.2 would not stay so by themselves.
double inTenths(double score) { return std::round(score * 10) / 10; }

}  // namespace

void Model::onCreate() {
    const Value& own = game_data->getUserStatusByKey("role_id"_k);
    getData("profile_index", Value::map({{"role_id", params().has("uid"_k) ? params()["uid"_k] : own}}));
}

void Model::onEnter() {
    const Value& card = data();
    m_editable = isMe(card["role_id"_k]);
    m_record = card;
    if (m_editable) readOwn();

    const Value& kills = card["kill"_k];
    for (int i = 1; i <= STRATA; ++i) {
        const std::string number = std::to_string(i);
        // Stratum 3 has its design row under "1_3" and its count under "stratum3".
        const Row stratum = getTableConfig("stratum")["1_" + number];  // the same in every country
        const std::int64_t count = kills["stratum" + number].integer();
        // Three kills at 0.2 points give 0.6000000000000001 as a double; rounding makes it 0.6.
        m_kills.push_back({stratum["name"_k].text(), count,
                           inTenths(stratum["Kill_points"_k].num() * static_cast<double>(count))});
    }
}

void Model::readOwn() {
    const Value& card = data();
    // A clone, because the guild names set below must not end up in the player's stored state.
    m_record = game_data->getUserStatusData().clone();
    if (!game_data->hasGuild()) return;
    m_record.set("guild_name"_k, card["guild_name"_k]);
    m_record.set("guild_short_name"_k, card["guild_short_name"_k]);
}

std::int64_t Model::combat() const { return game_data->getFightCombatNum(m_record["fight_combat"_k]); }

std::int64_t Model::killCount() const {
    std::int64_t count = 0;
    for (const Kill& kill : m_kills) count += kill.count;
    return count;
}

double Model::killScore() const {
    double score = 0;
    for (const Kill& kill : m_kills) score += kill.score;
    // Rounded once more, since adding rounded tenths brings back small errors.
    return inTenths(score);
}

}  // namespace app::ui::profile
