#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "app/config_utils/material.h"

// What the player has for the workshop, in the groups in which it is listed.
namespace app::ui::equip::produce {

enum class Kind { Materials, Drawings };

struct Group {
    std::string name;
    std::vector<const config::MaterialLv*> items;  // the best first
};
std::vector<Group> stockOf(Kind kind);

// A place in the list, or none.
struct Place {
    int group = -1, item = -1;
    explicit operator bool() const { return group >= 0; }
    bool operator==(const Place&) const = default;
};
const config::MaterialLv* itemAt(const std::vector<Group>& groups, Place place);
// The first place of an item, in the named group if it is there, too.
Place placeOf(const std::vector<Group>& groups, const std::string& item, std::string_view group = {});

// What is chosen when the item at a place has been used up: its neighbour, else the nearest group's first.
Place nextAfter(const std::vector<Group>& groups, Place usedUp);

}  // namespace app::ui::equip::produce
