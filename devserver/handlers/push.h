#pragma once

#include <string_view>

#include "devserver/world/world.h"

namespace dev {

// The handlers.
namespace push {
#define FROM_CLIENT(id, module, operation, name) void name(World& world, Player& player, const Value& body);
#define TO_CLIENT(id, module, operation, name)
#define UNHEARD(id, message, name)
#include "app/rules/push_messages.def"
}  // namespace push

struct PushMessage {
    int id;
    std::string_view name;
    void (*handler)(World&, Player&, const Value&) = nullptr;
};

const PushMessage* pushMessage(int id);  // none for an unknown id
const PushMessage* pushMessage(std::string_view name);

void hearPush(World& world, Player& from, const PushMessage& message, const Value& body);

// Tells the player that a push request was refused.
void pushError(World& world, const Player& player, std::string_view code, std::string_view text);

}  // namespace dev
