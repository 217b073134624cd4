/*
 * Reads a rally from the server's record and answers who leads it, who is in it and whether it
 * still takes teams. The raw record is kept beside the parsed fields. The checks build on each
 * other: takesTeams() needs the alliance, the target, the state and the number of cards.
 */
#include "app/vo/rally.h"

#include <algorithm>

#include "app/rules/effects.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/is_me.h"
#include "app/vo/player.h"

namespace app {

Rally::Member Rally::Member::read(const Value& record) {
    return {.usr = record["usr"_k],
            .cards = record["cards"_k],
            .team_index = static_cast<int>(record.integer("team_index"_k)),
            .area_id = static_cast<int>(record.integer("area_id"_k, 1))};
}

bool Rally::Member::isPlayer() const { return isMe(usr["uid"_k]); }

Rally Rally::read(const Value& record) {
    Rally rally{.ga_id = record.text("ga_id"_k),
                .aim_info = record["aim_info"_k],
                .battle_id = record.text("battle_id"_k),
                .end_time = record.integer("end_time"_k),
                .duration = record.num("duration"_k),
                .duration_index = static_cast<int>(record.integer("duration_index"_k, 1)),
                .limit_card_num = static_cast<int>(record.integer("limit_card_num"_k)),
                .record = record};
    // The order of the server is kept, since leader() takes the first member.
    for (const Value& member : record["members"_k].items()) rally.members.push_back(Member::read(member));
    // A text with fewer than RACES characters is ignored and the default stays, so a reader may
    // rely on that length.
    if (const std::string wished = record.text("suggest_cnt"_k); wished.size() >= rules::RACES)
        rally.suggest_cnt = wished;
    return rally;
}

int Rally::slot() const { return Value(aim_info.text("sub_id"_k)).integer(); }

const Rally::Member& Rally::leader() const {
    // Lets callers read fields of the leader even when the rally has no members.
    static const Member nobody;
    return members.empty() ? nobody : members.front();
}

int Rally::cards() const {
    std::size_t count = 0;
    for (const Member& member : members) count += member.cards.size();
    return static_cast<int>(count);
}

bool Rally::hasPlayer() const { return std::ranges::any_of(members, &Member::isPlayer); }

bool Rally::isAllied() const { return isOwn() || AllianceData::isOwn(leader().usr["guild_base"_k]["id"_k]); }

bool Rally::takesTeams() const {
    const bool welcome = isAllied() || slot() > 0;  // whoever comes by may fight a monster
    // A limit of 0 means no limit. With a limit of 20, a rally of 19 cards still takes teams and
    // one of 20 does not.
    return welcome && !fights() && (limit_card_num == 0 || cards() < limit_card_num);
}

}  // namespace app
