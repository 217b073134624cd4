/*
 * Turns the loose parameters of a finished battle into a typed Outcome and derives from it what
 * the screen plays and says. read() settles the differences between callers: two ways to say
 * victory, two places for the kind of event, and defaults for what is absent. animation() and
 * tips() then depend just on the fields it has filled.
 */
#include "app/ui/battle/settle/outcome.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/rules/added_up.h"
#include "app/utils/res_utils.h"
#include "app/utils/ui_const.h"
#include "app/vo/chapter_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::battle::settle {

namespace {

namespace TEAM_EVENT = ui_const::TEAM_EVENT;

// Limits both the conditions and the tips.
constexpr std::size_t MOST_ROWS = 3;

bool isSealFight(int event) { return event == TEAM_EVENT::SEAL_1 || event == TEAM_EVENT::SEAL_2; }

// The rally watch says 0 for a victory, everybody else says true.
bool isVictory(const Value& win) { return win.isNumber() ? win.num() == 0 : win.boolean(); }

// For developers who open the screen by itself.
Value sample() {
    Value rewards = Value::list();
    for (int i = 0; i < 6; ++i) rewards.push(Value::list({2, 101 + i % 2, 2}));
    return Value::map({{"chapter_id", 1},
                       {"leader_id", "40001"},
                       {"star", 2},
                       {"win", true},
                       {"cond", Value::list({1, 1, 1})},
                       {"rewards", rewards},
                       {"team_event", TEAM_EVENT::PVE_MISSION}});
}

std::vector<Outcome::Condition> readConditions(const Value& reached) {
    std::vector<Outcome::Condition> conditions;
    for (const auto& condition : game_data->player->chapter_data->getChapterInfo().conditions) {
        if (conditions.size() == MOST_ROWS) break;
        // The number of conditions collected so far is also the index into the answers, so this
        // must be read before the push. A missing answer counts as met.
        const Value& met = reached[static_cast<int>(conditions.size())];
        conditions.push_back({condition.desc, met.isNone() || met.boolean()});
    }
    return conditions;
}

}  // namespace

Outcome Outcome::read(const Value& given) {
    const Value params = given.empty() ? sample() : given;
    const Value& aim = params["aim_info"_k];
    // The kind of event in aim_info goes before team_event when that map is there. Stars are kept
    // between 1 and 3: 0 becomes 1, 5 becomes 3, and none given means 3.
    Outcome outcome{.won = isVictory(params["win"_k]),
                    .team_event = static_cast<int>(aim.isMap() ? aim.integer("aim_type"_k)
                                                               : params.integer("team_event"_k)),
                    .star = static_cast<int>(std::clamp<std::int64_t>(params.integer("star"_k, 3), 1, 3)),
                    .chapter_id = static_cast<int>(params.integer("chapter_id"_k)),
                    .leader_id = params.text("leader_id"_k)};
    if (outcome.leader_id.empty()) outcome.leader_id = "40001";
    // What a seal has held is told by the report.
    if (!isSealFight(outcome.team_event)) outcome.rewards = rules::readGoodsList(params["rewards"_k]);
    // The sample's six rewards are left as separate entries.
    if (!given.empty()) outcome.rewards = rules::addedUp(outcome.rewards);
    // Without stars or answers the battle has no conditions to show, and the list stays empty.
    if (params.has("star"_k) || params.has("cond"_k)) outcome.conditions = readConditions(params["cond"_k]);
    return outcome;
}

std::string Outcome::animation() const {
    if (isSealFight(team_event)) return won ? "win_fengyao" : "lose_fengyao";
    // A mission won with two stars plays "win2".
    if (team_event == TEAM_EVENT::PVE_MISSION) return won ? "win" + std::to_string(star) : "lose";
    return won ? "win_caikuang" : "lose_caikuang";
}

std::vector<Outcome::Tip> Outcome::tips() const {
    // Event 14 gives "14_0" when won and "14_1" when lost.
    const std::string key = std::to_string(team_event) + (won ? "_0" : "_1");
    std::vector<Tip> tips;
    for (const Value& id : getTableConfig("battle_settle_type")[key]["type"_k].items()) {
        Row tip = getTableConfig("battle_settle_tips")[id.asKey()];
        // An id without a row is passed over and takes up none of the places.
        if (tip && tips.size() < MOST_ROWS)
            tips.push_back({res_utils::getIcon(tip["icon"_k].text()), tip["story"_k].text()});
    }
    return tips;
}

}  // namespace app::ui::battle::settle
