/*
 * Builds one table of push messages from a shared definition list and finds entries in it by id or
 * by name. hearPush takes such an entry and runs its handler for the sending player, while
 * pushError sends a refusal back as a push of its own.
 */
#include "devserver/handlers/push.h"

#include "engine/base/errors.h"

namespace dev {

namespace {

// The same list declares the handlers in the header, so a new FROM_CLIENT line also needs a
// function in push. Entries of the other two kinds keep a null handler.
constexpr PushMessage MESSAGES[] = {
#define FROM_CLIENT(id, module, operation, name) {id, #module "__" #operation "__c2s", push::name},
#define TO_CLIENT(id, module, operation, name) {id, #module "__" #operation "__s2c"},
#define UNHEARD(id, message, name) {id, message},
#include "app/rules/push_messages.def"
};

}  // namespace

const PushMessage* pushMessage(int id) {
    const auto found = std::ranges::find(MESSAGES, id, &PushMessage::id);
    return found == std::end(MESSAGES) ? nullptr : found;
}

const PushMessage* pushMessage(std::string_view name) {
    const auto found = std::ranges::find(MESSAGES, name, &PushMessage::name);
    return found == std::end(MESSAGES) ? nullptr : found;
}

// The handler is called untested, so the message must be a FROM_CLIENT one. The event handed to
// world.happens names the player, the push and the body, and the work itself runs inside it under
// eng::guarded.
void hearPush(World& world, Player& from, const PushMessage& message, const Value& body) {
    world.happens(Value::map({{"player", from.id}, {"push", message.name}, {"body", body}}),
                  [&] { eng::guarded(message.name, [&] { message.handler(world, from, body); }); });
}

void pushError(World& world, const Player& player, std::string_view code, std::string_view text) {
    world.push(player, "System__error__s2c", Value::map({{"code", code}, {"errmsg", text}}));
}

}  // namespace dev
