// Who is in an alliance, and how high they stand in it.
#include "devserver/handlers/api.h"

namespace dev {

namespace {

// Nobody is promoted yet: the oldest member leads, and the experienced ones have a say.
int officialLevel(const Player& member, bool first) {
    constexpr int leader = 5, elder = 3, plain = 1, experienced = 15;
    if (first) return leader;
    return member.status.integer("level") >= experienced ? elder : plain;
}

}  // namespace

Answer api::guild_info(World& world, Player&, const Value& args) {
    const std::int64_t alliance = args.integer("guild_id");
    if (alliance == 0) return refuse(606, "你还没有加入仙门");
    Value members = Value::list(), official = Value::map();
    for (const auto& [id, member] : world.players()) {
        if (member->alliance() != alliance) continue;
        official.set(std::to_string(id), officialLevel(*member, members.empty()));
        members.push(Value::map({{"role_id", id},
                                 {"nickname", member->status["nickname"]},
                                 {"avatar", member->status["avatar"]},
                                 {"icon_frame", member->status["icon_frame"]},
                                 {"level", member->status["level"]}}));
    }
    return Value::map({{"members", members}, {"official", official}});
}

}  // namespace dev
