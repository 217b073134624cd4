/*
 * Keeps the level reached in each technology, answers from it and the config tables what may rise
 * next, and lets the running research be hastened. read() and take() are the only ways in, and
 * take() drops what the tables lack, so the other methods meet known technologies only. The level
 * map doesn't say what is being researched: that comes from game_data.
 */
#include "app/ui/science/research.h"

#include <algorithm>
#include <ranges>

#include "app/frame/control_base.h"
#include "app/frame/toast.h"
#include "app/ui/speedup/speed_up_target.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/tech_data.h"

namespace app::ui::science {

namespace {

constexpr int GROUPS = 2;
// Ids are the group's hundreds plus a number from 1 up: group 2 starts at 201.
int firstOf(int group) { return group * 100 + 1; }

}  // namespace

std::shared_ptr<Technologies> Technologies::of(const Value& params) {
    auto shared = params["data"_k].object<Technologies>();
    return shared ? shared : std::make_shared<Technologies>();
}

// Starts from nothing, so a technology absent from the data is forgotten.
void Technologies::read(const Value& data) {
    m_levels.clear();
    for (const auto& [id, record] : data["tech_res"_k].entries()) take(record);
}

void Technologies::take(const Value& record) {
    // A newer server may know technologies and levels that the tables here lack.
    const int tech = record.integer("config_id"_k), highest = technology::highestLevel(tech);
    // A record without a level keeps the one held. Others are brought into range: 12 becomes 10
    // where the highest is 10.
    if (highest > 0)
        m_levels[tech] =
            static_cast<int>(std::clamp<std::int64_t>(record.integer("level"_k, level(tech)), 0, highest));
}

int Technologies::level(int tech) const {
    auto found = m_levels.find(tech);
    return found == m_levels.end() ? 0 : found->second;
}

std::vector<int> Technologies::ofGroup(int group) const {
    std::vector<int> techs;
    for (const auto& [tech, level] : m_levels) {
        // A technology still at level 0 is looked up by its first level, so it is listed too.
        const auto* row = technology::level(tech, std::max(1, level));
        if (row && row->sort == group) techs.push_back(tech);
    }
    return techs;
}

std::vector<technology::Gate> Technologies::unmet(const config::PersonalTech& step) const {
    std::vector<technology::Gate> gates;
    for (int number : step.pre_id) {
        const auto gate = technology::Gate::read(number);
        if (gate.tech != 0 && level(gate.tech) < gate.level) gates.push_back(gate);
    }
    return gates;
}

bool Technologies::mayRise(int tech) const {
    // At the highest level there is no next row, and the answer is no.
    const auto* next = technology::level(tech, level(tech) + 1);
    return next && next->need_build_level <= buildings::playerLevel(buildings::KIND_SCIENCE) &&
           unmet(*next).empty();
}

// Up the ids of the group, the first that nothing keeps from rising; else the first below its highest level.
int Technologies::nextOf(int group) const {
    int closed = 0;
    // Ends at the first id that isn't held, so the ids of a group must follow one another without
    // a gap.
    for (int tech = firstOf(group); has(tech); ++tech) {
        if (mayRise(tech)) return tech;
        if (!closed && level(tech) < technology::highestLevel(tech)) closed = tech;
    }
    return closed;
}

int Technologies::recommended() const {
    int best = 0;
    // false sorts before true, so one that may rise beats one that may not; then the lower number
    // within the group wins: 203 beats 105. On a tie the earlier group stays.
    const auto rank = [this](int tech) { return std::pair(!mayRise(tech), tech % 100); };
    for (int group = 1; group <= GROUPS; ++group) {
        const int next = nextOf(group);
        if (next && (!best || rank(next) < rank(best))) best = next;
    }
    return best;
}

constexpr int HELP_RESEARCH = 2;  // the building itself may rise, too

bool mayAskForHelp() {
    const Value building = game_data->getBuildingDataById(buildings::KIND_SCIENCE);
    return buildings::hasHelpers() &&
           std::ranges::any_of(building["can_help"_k].items(),
                               [](const Value& kind) { return kind.integer() == HELP_RESEARCH; });
}

std::string helpTitle() { return _(mayAskForHelp() ? "xianmen_speedup" : "normal_speedup"); }

// Either asks the alliance or opens the window for items. `asked` runs only in the first case,
// once the server has answered.
void hasten(controlBase& screen, dataBase& model, std::function<void()> asked) {
    if (!mayAskForHelp()) return screen.openView("speedup", SpeedUpTarget::runningResearch().params());
    model.getNetData("guild_help_request",
                     Value::map({{"target_type", HELP_RESEARCH},
                                 {"target_id", game_data->player->techData->getUpgradingTechInfo().id}}),
                     [asked = std::move(asked)](const Value&) {
                         addMoveTips(_("alliance_cooperation_requested"));
                         asked();
                     });
}

}  // namespace app::ui::science
