#pragma once

#include <memory>
#include <optional>
#include <string>
#include <vector>

#include "app/game_context.h"
#include "app/rules/goods.h"

namespace app::ui::mainscene {

// What the workshop is making.
struct Production {
    std::int64_t endtime = 0;  // server time
    std::int64_t totaltime = 0;
    std::string name;  // "灵木芯x10"
    std::string icon;
    bool operator==(const Production&) const = default;
};

// One of the nine function buildings of the town, as it stands now. Only the town's model writes it.
struct BuildingEntry {
    enum class Status { Built = 0, CanUnlock = 1, Locked = 2 };

    int index = 0;  // 1 to 9: its place in the town
    int config_id = 0;
    bool visible = true;  // the arena stands in no town yet
    std::string title, story;
    int minlv = 1, maxlv = 0;
    bool needlvup = false;  // it starts unbuilt

    Value id;  // of the player's record
    int level = 0;
    std::int64_t lefttime = 0;  // of a running unlock or upgrade
    std::vector<int> can_help;  // kinds of help that the alliance can still be asked for
    Status status = Status::Locked;

    std::optional<Production> children;       // only the workshop has these two
    std::vector<rules::Goods> build_rewards;  // ready to be collected
};

using BuildingRef = std::shared_ptr<BuildingEntry>;

}  // namespace app::ui::mainscene
