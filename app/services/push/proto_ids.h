#pragma once

// The ids of the push channel's messages by name: the server's module and the operation, and "_handle" behind
// what the server sends.
namespace app::proto {

#define FROM_CLIENT(id, module, operation, name) inline constexpr int name = id;
#define TO_CLIENT(id, module, operation, name) inline constexpr int name = id;
#define UNHEARD(id, message, name) inline constexpr int name = id;
#include "app/rules/push_messages.def"

}  // namespace app::proto
