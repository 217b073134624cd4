// The tutorial's progress: the client keeps it and saves it whole.
#include "devserver/handlers/api.h"

namespace dev {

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

}  // namespace dev
