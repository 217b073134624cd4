#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/vo/ga_data.h"
#include "app/vo/team.h"

namespace app::ui::teamlist {

// What a team is after, as the server tells it. Which fields there are depends on what it does.
struct Target {
    Rally rally;
    std::int64_t start = 0, finish = 0;  // of gathering

    static Target read(const Value& record);
};

// What a row tells of a team.
struct TeamLook {
    std::string doing;  // of a rally that still gathers, its time follows
    std::string place;
    std::string icon;                        // of the target
    std::optional<GaData::AimShowInfo> aim;  // the target itself, in place of the icon
    std::int64_t rallyEnds = 0;
    std::int64_t start = 0, finish = 0;  // a bar shows the time between them
    std::string goTo;                    // the screen where the team is, "" for none
    std::string block;                   // on the world map

    static TeamLook of(const Team& team, const Target& target);
};

// A scouting bird that is out.
struct Bird {
    int id = 0, status = 0;
    std::string place, aim;
    std::int64_t back = 0;

    static Bird read(const Value& record);
    bool isOut(std::int64_t now) const { return status != 0 && back >= now; }
};

}  // namespace app::ui::teamlist
