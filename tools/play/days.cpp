#include "tools/play/days.h"

#include <cstdio>

#include "devserver/world/buildings.h"
#include "tools/play/chores.h"

namespace play {

namespace {

constexpr double BETWEEN_VISITS[] = {4, 4, 4,
                                     12};  // hours: in the morning, at noon, in the afternoon, at night

constexpr Chore CHORES[] = {
    {"tutorial", followTutorial},
    {"tasks", claimTasks},
    {"mail", claimMail},
    {"farm", tendFarm},
    {"alliance", meetAlliance},
    {"buildings", raiseBuildings},
    {"research", research},
    {"summoning", summon},
    {"characters", growCharacters},
    {"more buildings", raiseBuildings},
    {"equipment", forge},
    {"chapters", fightChapters},
    {"seals", fightSeals},
    {"spring", bathe},
    {"exploring", explore},
    {"gathering", gather},
    {"tasks again", claimTasks},
    {"buildings again", raiseBuildings},
};

// What a visit leaves behind, for whoever asks what the player waits for.
void tellGoods(Player& player) {
    std::string text = "  goods:";
    for (const char* name : {"food", "wood", "jade", "reiki", "crystal", "power"})
        text += std::string(" ") + name + " " + player.onServer().status["res"].text(name);
    for (const auto& [id, building] : player.onServer().buildings.entries())
        if (const auto left = dev::buildingForClient(player.world(), building).integer("lefttime"); left > 0)
            text += "; building " + building.text("config_id") + " to " +
                    std::to_string(building.integer("level") + 1) + " for " + std::to_string(left / 60) +
                    " min";
    std::puts(text.c_str());
}

void visit(Player& player) {
    for (const Chore& chore : CHORES) {
        try {
            player.town();
            chore.run(player);
        } catch (const eng::Fault& fault) {
            player.note(std::string(chore.name) + ": " + fault.what());
        }
    }
    player.town();
    if (player.tells()) tellGoods(player);
    for (const std::string& report : player.client.takeReports())
        player.note("reported: " + report.substr(0, report.find('\n')));
}

}  // namespace

std::span<const Chore> chores() { return CHORES; }

int playDays(Player& player, int days, const std::function<void(const std::string& text)>& tell) {
    player.begin();
    for (int day = 1; day <= days; ++day) {
        for (const double hours : BETWEEN_VISITS) {
            visit(player);
            if (hours == std::end(BETWEEN_VISITS)[-1])
                tell(player.diary.close(day, player.world(), player.onServer()));
            player.leave(hours);
            player.come();
        }
    }
    return player.diary.longestWait();
}

}  // namespace play
