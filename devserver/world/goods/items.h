#pragma once

#include <optional>

#include "devserver/world/world.h"

namespace dev {

// What so many pieces of an item give, as a list of goods. Random boxes draw anew for each piece; of a box of
// choices the player names one entry. None for an item that is not used like that, or without a proper
// choice.
std::optional<Value> contentsOf(World& world, const std::string& item, std::int64_t num,
                                const Value& choice = {});

// The same, with the packs of currency in it opened as well.
std::optional<Value> finalContentsOf(World& world, const std::string& item, std::int64_t num,
                                     const Value& choice = {});

}  // namespace dev
