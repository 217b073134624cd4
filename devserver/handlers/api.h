#pragma once

#include <string>

#include "devserver/handlers/answer.h"
#include "devserver/world/world.h"

namespace dev {

// The handlers, as api.def lists them.
namespace api {
#define API(name) Answer name(World& world, Player& player, const Value& args);
#define ENTRANCE(name, function) Answer function(World& world, const Value& args);
#include "devserver/handlers/api.def"
#undef API
#undef ENTRANCE
}  // namespace api

// Runs the handler and gives the envelope.
Value answerPlayer(World& world, Player& player, const std::string& name, const Value& args);

// One whole request: finds the player by the token, or refuses with SIGNED_OUT.
inline constexpr int SIGNED_OUT = 103;
Value answerApi(World& world, const std::string& name, const Value& args, const std::string& token);

}  // namespace dev
