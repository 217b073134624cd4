// The tutorial's progress: the client keeps it and saves it whole.
#include "devserver/handlers/api.h"
#include "devserver/world/players/characters.h"

namespace dev {

namespace {

struct Opening {
    bool answered = false;
};

}  // namespace

Answer api::guide_step(World&, Player& player, const Value& args) {
    if (!args["step"].isMap()) return wrongArguments();
    player.guide.set("guide_step", args["step"]);
    return {};
}

Answer api::stage_guide_step(World&, Player& player, const Value& args) {
    if (!args["stage_step"].isMap()) return wrongArguments();
    player.guide.set("stage_step", args["stage_step"]);
    return {};
}

// The opening's answers: three choose the first companion, the fourth says who the player is. Told again,
// since nobody heard that they had come, they change nothing.
Answer api::guide_first_gacha(World& world, Player& player, const Value& args) {
    const std::int64_t gender = args.integer("gender");
    if (gender != 1 && gender != 2) return wrongArguments();
    for (const Value& pair : world.table("guide_gacha")["1"]["character_id"].items()) {
        if (pair[0].integer() != args.integer("choice")) continue;
        if (std::exchange(player.part<Opening>().answered, true)) return {};
        player.status.set("gender", gender);
        addCharacter(world, player, pair[1].text());
        return {};
    }
    return wrongArguments();
}

}  // namespace dev
