#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"

namespace app::ui::building {

// What a building works on beside its own next level: the workshop's product, the player's research.
struct Production {
    std::int64_t endtime = 0;  // server time
    std::int64_t totaltime = 0;
    std::string name;  // "灵木芯x10"
    std::string icon;
    bool operator==(const Production&) const = default;
};

// One of the function buildings of the town or the home, as it stands now. Only the screen's model writes it.
struct BuildingEntry {
    enum class Status { Built = 0, CanUnlock = 1, Locked = 2 };

    int config_id = 0;
    int sort = 1;         // of several of its kind
    bool visible = true;  // a few stand nowhere yet
    std::string title, story;
    int minlv = 1, maxlv = 0;
    bool needlvup = false;  // it starts unbuilt

    Value id;  // of the player's record
    int level = 0;
    std::int64_t lefttime = 0, totaltime = 0;  // of a running unlock or upgrade
    std::vector<int> can_help;                 // kinds of help that the alliance can still be asked for
    Status status = Status::Locked;

    std::optional<Production> children;
    std::vector<rules::Goods> build_rewards;  // of the workshop, ready to be collected
    bool soak_over = false;                   // the hot spring's guests may come out
};

using BuildingRef = std::shared_ptr<BuildingEntry>;

}  // namespace app::ui::building
