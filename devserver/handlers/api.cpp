/*
 * Finds the handler of a request by name, runs it and wraps its answer in an envelope of status,
 * message and data. answerApi takes a whole request: entrances run without a session, while the
 * others need the player behind the token and go on to answerPlayer. There the handler runs inside
 * world.happens, and the player's status and unsent records are added to the envelope afterwards.
 */
#include "devserver/handlers/api.h"

#include <cmath>
#include <stdexcept>

#include "devserver/world/players/sessions.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/tasks.h"

namespace dev {

namespace {

// An entry fills one of the two pointers, and which one is set decides whether a session is
// needed.
struct Handler {
    Answer (*forPlayer)(World&, Player&, const Value&) = nullptr;
    Answer (*forAnybody)(World&, const Value&) = nullptr;
};

const std::map<std::string, Handler> HANDLERS = {
#define API(name) {#name, {.forPlayer = api::name}},
#define ENTRANCE(name, function) {#name, {.forAnybody = api::function}},
#include "devserver/handlers/api.def"
#undef API
#undef ENTRANCE
};

Value envelope(const Answer& answer) {
    Value envelope = Value::map({{"status", answer.status}});
    if (answer.status != 0) envelope.set("msg", answer.message);
    if (!answer.data.isNone()) envelope.set("data", answer.data);
    return envelope;
}

// Carries a bad count from countOf straight out of the handler to run, so handlers need no check
// of their own.
struct NoCount : std::runtime_error {
    using std::runtime_error::runtime_error;
};

Answer run(const Handler& handler, World& world, Player& player, const Value& args) {
    try {
        return handler.forPlayer(world, player, args);
    } catch (const NoCount&) {
        return wrongArguments();
    }
}

Value unknown(const std::string& name) { return envelope(refuse(104, "服务器没有接口 " + name)); }

// Changed records ride on every answer whose payload has room for them; others leave them to the next one.
void addChanges(Player& player, Value& envelope) {
    const Value& data = envelope["data"];
    if (player.unsent.empty() || !(data.isMap() || data.isNone())) return;
    Value enlarged = Value::map();  // the payload may be a stored record
    enlarged.merge(data);
    // Taking the records also empties unsent, so each change is sent once. When the payload is a
    // list, the return above leaves them waiting.
    enlarged.set("_client_cache_update", std::exchange(player.unsent, Value::map()));
    envelope.set("data", enlarged);
}

}  // namespace

std::int64_t countOf(const Value& num) {
    constexpr double MOST = 99'999'999;
    const double count = num.isNone() ? 1 : num.num();
    // The comparison with floor turns away 2.5, and also NaN, which passes the first two tests.
    if (count < 1 || count > MOST || count != std::floor(count)) throw NoCount("no count: " + num.text());
    return static_cast<std::int64_t>(count);
}

Value answerPlayer(World& world, Player& player, const std::string& name, const Value& args) {
    const auto handler = HANDLERS.find(name);
    if (handler == HANDLERS.end() || !handler->second.forPlayer) return unknown(name);
    Value result, note = Value::map({{"player", player.id}, {"api", name}, {"args", args}});
    world.happens(note, [&] {
        const Answer answer = run(handler->second, world, player, args);
        result = envelope(answer);
        note.set("status", answer.status);
        updateTaskRedDots(world, player);  // almost anything may have finished a task
        // While reliving, the envelope goes without user_status and changes, and the unsent
        // records stay where they are.
        if (world.reliving) return recoverStamina(world, player);
        result.set("user_status", statusOf(world, player));
        addChanges(player, result);
    });
    return result;
}

Value answerApi(World& world, const std::string& name, const Value& args, const std::string& token) {
    const auto handler = HANDLERS.find(name);
    if (handler == HANDLERS.end()) return unknown(name);
    // Has to come before the session lookup, as these requests are served without a valid token.
    if (handler->second.forAnybody) return envelope(handler->second.forAnybody(world, args));
    Player* player = playerOfSession(world, token);
    return player ? answerPlayer(world, *player, name, args)
                  : envelope(refuse(SIGNED_OUT, "登录已失效，请重新登录"));
}

}  // namespace dev
