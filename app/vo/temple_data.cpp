/*
 * Turns a list of temples into a map by "tid", marks whose each one is, and stores it under its
 * area in place of the earlier map.
 */
#include "app/vo/temple_data.h"

#include "app/utils/string_config.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"

namespace app {

namespace {

constexpr int FREE = 1, OURS = 3, THEIRS = 4;  // _status

}  // namespace

void TempleData::setTempleList(const Value& data, const Value& area) {
    Value temples = Value::map();
    for (Value temple : data["list"_k].items()) {
        const Value& guild = temple["guild_id"_k];
        bool owned = guild.integer() != 0;
        const bool ours = AllianceData::isOwn(guild);
        temple.set("open_time"_k, 0);
        // Ownership is asked first: with guild_id 0 a temple is FREE, whatever isOwn says.
        temple.set("_status"_k, !owned ? FREE : ours ? OURS : THEIRS);
        temple.set("_fight_status"_k, 0);
        if (owned)
            temple.set("_owner"_k,
                       Value::map({{"name", StringConfig::getGuildName(temple)}, {"protect_cd", 0}}));
        temples.set(temple.text("tid"_k), temple);
    }
    // Stored under the area's text, as getAreaInfo looks it up.
    templeListInfo.set((area.isNone() ? data["area"_k] : area).text(), temples);
}

}  // namespace app
