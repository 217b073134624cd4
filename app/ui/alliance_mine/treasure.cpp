/*
 * Reads and advances the records of treasure mines for the windows that show them. A record holds
 * the changing state, and its "config_id" leads to the row of the "guild_mine" table with the
 * fixed values, such as the full durability. What a member has mined is derived from the server's
 * time, whereas build() moves the durability on by a given span.
 */
#include "app/ui/alliance_mine/treasure.h"

#include "app/config_utils/build_score.h"
#include "app/config_utils/config_tables.h"
#include "app/utils/time_util.h"
#include "app/vo/is_me.h"

namespace app::ui::alliance_mine {

int numberOf(const Value& mine) { return mine.integer("config_id"_k); }
int statusOf(const Value& mine) { return mine.integer("status"_k); }
Row designOf(int number) { return getTableConfig("guild_mine")[number]; }

// The name ends in the goods that the mine yields, not in the mine's own number.
std::string picture(const char* kind, int number) {
    return std::string("ui://AllianceMine/") + kind + "_currency_" + std::to_string(rules::yieldOf(number));
}

bool isPlayers(const Value& member) { return isMe(member["role_id"_k]); }

// Returns a reference into the given record, so that record must outlive its use. The shared empty
// value stands for "no team here"; callers test it with isMap().
const Value& ownMember(const Value& mine) {
    static const Value none;
    for (const Value& member : mine["members"_k].items())
        if (isPlayers(member)) return member;
    return none;
}

// Whole seconds times speed, rounded down: at a speed of 1.5, from 1000 to 1011.8, that is 11
// seconds and 16 units. A start still ahead of the clock gives 0.
double minedBy(const Value& member) {
    const double seconds = std::floor(time_util::serverTime()) - member.num("mining_start_time"_k);
    return std::max(0.0, std::floor(member.num("mining_speed"_k) * seconds));
}

// Changes the caller's record although it comes by value, since copies share their content. At 990
// of 1000 with a speed of 4, five seconds end at 1000, not 1010.
void build(Value mine, double seconds) {
    const double whole = designOf(numberOf(mine))["durability"_k].num();
    mine.set("durability"_k,
             std::min(whole, mine.num("durability"_k) + seconds * mine.num("building_speed"_k)));
}

double secondsToBuild(const Value& mine) {
    return rules::secondsToBuild(mine.num("durability"_k), designOf(numberOf(mine))["durability"_k].num(),
                                 mine.num("building_speed"_k), buildScoreSpeed());
}

std::string clock(double seconds) {
    return time_util::convertSecondToString(seconds, time_util::DurationStyle::SpacedDaysClock);
}

}  // namespace app::ui::alliance_mine
