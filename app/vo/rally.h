#pragma once

#include <string>
#include <vector>

#include "app/game_context.h"

namespace app {

// A rally: players gather their teams against one target. An attack or a scout on its way has the same
// record.
struct Rally {
    struct Member {
        Value usr;    // the player: uid, name, ico, frame, guild_base …
        Value cards;  // the team: {cid, lv, star_lv, combat, stratum_level} each
        int team_index = 0;
        int area_id = 1;

        static Member read(const Value& record);
        bool isPlayer() const;  // the one at this device
    };

    std::string ga_id;
    Value aim_info;               // the target: aim_type (a TEAM_EVENT), aim_id, sub_id, owner, area_id
    std::vector<Member> members;  // its leader first; a player with several teams is there for each of them
    std::string battle_id;        // none while it gathers
    std::int64_t end_time = 0;    // when all have gathered
    double duration = 0;          // of gathering, in seconds
    int duration_index = 1;
    int limit_card_num = 0;            // the most characters in it; 0: any number
    std::string suggest_cnt = "0000";  // "1" where that race is wished for
    Value record;                      // as the server sent it; screens are opened with it

    static Rally read(const Value& record);
    bool isWhole() const { return !ga_id.empty() && !members.empty(); }

    int aimType() const { return aim_info.integer("aim_type"_k); }
    std::string block() const { return aim_info.text("aim_id"_k); }
    int slot() const;  // of a monster around a temple, from 1; 0: the target is the place itself
    bool attacksAlliance() const { return aim_info["owner"_k].num("id"_k) != 0; }

    const Member& leader() const;
    int cards() const;  // of all teams together
    bool fights() const { return !battle_id.empty(); }

    bool isOwn() const { return leader().isPlayer(); }  // the player has called for it, and alone may end it
    bool isAllied() const;                              // it is the player's, or of the same alliance
    bool hasPlayer() const;
    bool takesTeams() const;  // of the player
};

}  // namespace app
