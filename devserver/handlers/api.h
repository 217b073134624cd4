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

// How many of something a request means; one when it doesn't say. Less than one, a part of one, and more than
// sums with it would bear are no count: the handler ends here, and the request has wrong arguments.
std::int64_t countOf(const Value& num);

// Runs the handler and gives the envelope.
Value answerPlayer(World& world, Player& player, const std::string& name, const Value& args);

// One whole request: finds the player by the token, or refuses with SIGNED_OUT.
inline constexpr int SIGNED_OUT = 103;
Value answerApi(World& world, const std::string& name, const Value& args, const std::string& token);

}  // namespace dev
