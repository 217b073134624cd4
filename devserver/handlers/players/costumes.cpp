// What the player owns of costumes, and wears.
#include <set>

#include "devserver/handlers/api.h"

namespace dev {

Answer api::fashion_list(World&, Player& player, const Value&) { return player.fashion; }

// Wears these and nothing else.
Answer api::equip_fashion_once(World&, Player& player, const Value& args) {
    std::set<std::string> wanted;
    for (const Value& id : args["fashions"].items()) wanted.insert(id.text());
    // Whatever the player owns is struck off. If something remains, the request is refused before
    // any costume has changed.
    std::set<std::string> missing = wanted;
    for (const auto& [key, costume] : player.fashion.entries()) missing.erase(costume.text("config_id"));
    if (!missing.empty()) return wrongArguments();
    for (const auto& [key, costume] : player.fashion.entries()) {
        // The copy shares its content with the player's costume, so setting the status here
        // changes what he wears. Costumes not asked for get 0.
        Value record = costume;
        record.set("status", wanted.contains(record.text("config_id")) ? 1 : 0);
    }
    return player.fashion;
}

}  // namespace dev
