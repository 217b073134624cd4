/*
 * Turns a command, given as one line or as a name with fields, into an action on the running
 * server. The line form only takes the text apart and hands it to the other obey, which picks the
 * helper. Helpers check their fields before they change anything and return a text that says what
 * was expected; an empty text means that the command was carried out.
 */
#include "devserver/control.h"

#include "app/rules/duration.h"
#include "devserver/server.h"
#include "devserver/world/map/warnings.h"
#include "devserver/world/map/world_map.h"
#include "engine/base/text.h"
#include "engine/codec/url.h"

namespace dev {

namespace {

using Fields = std::map<std::string, std::string>;

// A missing field and an empty one look the same to the callers.
std::string text(const Fields& fields, const std::string& name) {
    const auto found = fields.find(name);
    return found == fields.end() ? "" : found->second;
}

double number(const Fields& fields, const std::string& name, double fallback) {
    return Value(text(fields, name)).numOr(fallback);
}

std::string addFault(Server& server, const Fields& fields) {
    const std::optional<Fault::Kind> kind = faultKind(text(fields, "kind"));
    if (!kind) return "kind: http, refuse, slow, garbage, cut or drop";
    // The fraction is cut off: 2.9 becomes 2.
    const int times = static_cast<int>(number(fields, "times", 1));
    server.faults().add({text(fields, "request"), *kind, number(fields, "value", 0), times});
    return {};
}

// Somebody comes for a place of the map, and whoever holds it is warned until he is there.
std::string march(Server& server, const Fields& fields) {
    World& world = server.world();
    const Player* from = world.playerNamed(text(fields, "from"));
    const std::string to = text(fields, "to");
    if (!from || !isOnMap(to)) return "from: a player's name, to: a block";
    // The record holds the player's id, not the name, and all that sendMarch needs, so it can be
    // carried out from the record alone.
    sendMarch(world, Value::map({{"march", from->id},
                                 {"to", to},
                                 {"kind", number(fields, "kind", 1)},
                                 {"seconds", number(fields, "seconds", 600)}}));
    return {};
}

// Time doesn't go back, and the world lives through all that it skips.
std::string skip(Server& server, const Fields& fields) {
    constexpr double MOST = 365.0 * app::rules::DAY;
    const double seconds = number(fields, "seconds", 0);
    // Written as a negated range so that NaN, for which every comparison is false, is turned down
    // too.
    if (!(seconds >= 0 && seconds <= MOST)) return "seconds: no more than a year";
    server.skip(seconds);
    return {};
}

}  // namespace

// The id in the record must belong to a player, as march() makes sure for its own. Kind 2 is a
// scout and any other number an attack. The later call holds its own copy of the coming march,
// because this function has long returned when the warning ends.
void sendMarch(World& world, const Value& record) {
    world.happens(record, [&] {
        const double seconds = record.num("seconds");
        const Value coming =
            marchOf(world, *world.player(record.integer("march")), record.text("to"), seconds);
        warn(world, record.integer("kind") == 2 ? March::Scout : March::Attack, coming);
        world.time.at(world.now() + seconds, [&world, coming] { endWarning(world, coming); });
    });
}

std::string obey(Server& server, const std::string& command, const Fields& fields) {
    if (command == "fault") return addFault(server, fields);
    if (command == "march") return march(server, fields);
    if (command == "skip") return skip(server, fields);
    if (command == "drop")
        server.dropLines();
    else
        return "commands: fault, march, skip, drop";
    return {};
}

std::string obey(Server& server, const std::string& line) {
    // Without a "?" the end is the line's length: "drop" gives 4, and the clamp below then leaves
    // no fields. "skip?seconds=3600" also gives 4, with the fields from 5 on.
    const std::size_t end = std::min(line.find('?'), line.size());
    Fields fields;
    for (const std::string_view field :
         eng::split(std::string_view(line).substr(std::min(end + 1, line.size())), "&")) {
        // A field without "=" becomes a name with an empty value. Only values are decoded, and
        // when a name comes twice the last one counts.
        const std::size_t sign = std::min(field.find('='), field.size());
        fields[std::string(field.substr(0, sign))] =
            eng::urlDecode(field.substr(std::min(sign + 1, field.size())));
    }
    return obey(server, line.substr(0, end), fields);
}

}  // namespace dev
