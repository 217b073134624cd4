// The fields of a record read by name, as rules and screens do all the time.

#include <unordered_map>

#include "bench/frame/bench.h"
#include "engine/base/value.h"

namespace {

using eng::operator""_k;

// Hands each name of the player's status to a reader.
template <class Read>
void readStatus(Read read) {
    read("role_id"_k, "role_id");
    read("guild_id"_k, "guild_id");
    read("guild_short_name"_k, "guild_short_name");
    read("vip"_k, "vip");
    read("level"_k, "level");
    read("gender"_k, "gender");
    read("server_time"_k, "server_time");
    read("fight_combat"_k, "fight_combat");
    read("timezone"_k, "timezone");
    read("cur_avatar"_k, "cur_avatar");
}

}  // namespace

int main() {
    eng::Value record;
    std::unordered_map<std::string, eng::Value> table;
    readStatus([&](eng::Key key, const char* name) {
        record.set(key, 7);
        table[name] = 7;
    });
    return bench::run({{
        .name = "field of a record by name",
        .ours = [&] { readStatus([&](eng::Key key, const char*) { bench::keep(record[key].num()); }); },
        .yardstick =
            [&] {
                readStatus([&](eng::Key, const char* name) { bench::keep(table.find(name)->second.num()); });
            },
        .aim = 0.2,
        .steps = 10,
    }});
}
