#pragma once

#include "app/rules/places.h"
#include "app/services/data_base.h"
#include "app/vo/rally.h"
#include "engine/ui/ui.h"

// What the windows of flags, forts and temples share.
namespace app::ui::mine {

// The rally that attacks the place; nothing happens when it is over.
void fetchRally(dataBase& model, const Value& ga_id, std::function<void(const Rally& rally)> found);

// Shows exactly these buttons of a window, spread over the panel "sprite_bg".
void showActions(eng::Component& window, std::initializer_list<const char*> all,
                 const std::vector<std::string_view>& shown);

// Shares the place that the player opened last on the map, under this name.
void sharePosition(controlBase& screen, const std::string& name);

// A question mark that shows the rules, a row of the table "notice", in place of the rest: pages 0 and 1 of a
// controller.
void addRules(eng::Component& window, int notice, const char* controller = "status");

}  // namespace app::ui::mine
