/*
 * Plays whole days: four visits each, with the client closed and the world's clock moved on
 * between them. playDays keeps the calendar, and visit runs the chores from a fixed list, turning
 * a fault in one into a note so that the others still get their turn. Notes and the client's
 * reports gather in the player's diary, which is closed once a day, at the last visit and before
 * the night is skipped. What is in stock and what has been done is printed only if the player
 * tells.
 */
#include "tools/play/days.h"

#include <cstdio>

#include "devserver/world/map/scouts.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/research.h"
#include "tools/play/chores.h"

namespace play {

namespace {

// They add up to 24, so four visits make a day. playDays knows the last visit by its value, so the
// last number must differ from the others; a second 12 would close the diary twice a day.
constexpr double BETWEEN_VISITS[] = {4, 4, 4,
                                     12};  // hours: in the morning, at noon, in the afternoon, at night

// Run from top to bottom at each visit. Tasks and buildings come again at the end, so that what
// the chores between them have earned or finished can be used in the same visit. The name is what
// a note about a fault begins with.
constexpr Chore CHORES[] = {
    {"tutorial", followTutorial},
    {"tasks", claimTasks},
    {"mail", claimMail},
    {"privileges", claimPrivileges},
    {"bag", openBag},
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
    // Only buildings with time left are told, with the level they are rising to. The minutes are
    // cut, not rounded: 150 seconds give 2.
    for (const auto& [id, building] : player.onServer().buildings.entries())
        if (const auto left =
                dev::buildingForClient(player.world(), player.onServer(), building).integer("lefttime");
            left > 0)
            text += "; building " + building.text("config_id") + " to " +
                    std::to_string(building.integer("level") + 1) + " for " + std::to_string(left / 60) +
                    " min";
    std::puts(text.c_str());
}

// How far the player is with what a main task could ask for.
void tellDeeds(Player& player) {
    std::string text = "  done:";
    for (const auto& [id, building] : player.onServer().buildings.entries())
        text += " b" + building.text("config_id") + "=" + building.text("level");
    // A character reads as star and level: c12=3-20 has 3 stars and level 20.
    for (const auto& [id, card] : player.onServer().characters.entries())
        text += " c" + id.toText() + "=" + card.text("star") + "-" + card.text("level");
    // The counts of one kind are added up over all that it was done with: 2 of one and 1 of
    // another give 3.
    for (const auto& [kind, counts] : player.onServer().part<dev::Tasks>().deeds) {
        double sum = 0;
        for (const auto& [what, times] : counts) sum += times;
        text += " " + std::to_string(kind) + "=" + std::to_string(static_cast<std::int64_t>(sum));
    }
    // The levels of all technologies together: one at 2 and one at 3 give 5.
    std::int64_t learned = 0;
    for (const auto& [technology, level] : player.onServer().part<dev::Research>().levels) learned += level;
    // These two aren't taken from the deeds but worked out from the research and the scouts, and
    // written in the same form.
    text += " 1006=" + std::to_string(learned) +
            " 1083=" + std::to_string(player.onServer().part<dev::Scouts>().explored);
    std::puts(text.c_str());
}

void visit(Player& player) {
    for (const Chore& chore : CHORES) {
        try {
            // Chores may return with their screens open, so each one starts with the way back to
            // the town. It stands inside the try, so a fault on the way is noted under the chore's
            // name.
            player.town();
            chore.run(player);
        } catch (const eng::Fault& fault) {
            player.note(std::string(chore.name) + ": " + fault.what());
        }
    }
    player.town();
    if (player.tells()) tellGoods(player);
    // Only the first line of a report is kept. One without a line break stays whole, because
    // substr then gets npos as its length.
    for (const std::string& report : player.client.takeReports())
        player.note("reported: " + report.substr(0, report.find('\n')));
}

}  // namespace

std::span<const Chore> chores() { return CHORES; }

int playDays(Player& player, int lastDay, const std::function<void(const std::string& text)>& tell) {
    // A first day after 1 means that the account already exists, so the player comes back instead
    // of beginning.
    player.firstDay() > 1 ? player.come() : player.begin();
    for (int day = player.firstDay(); day <= lastDay; ++day) {
        for (const double hours : BETWEEN_VISITS) {
            visit(player);
            // The day is closed before leave, so the twelve hours of the night count for the next
            // day.
            if (hours == std::end(BETWEEN_VISITS)[-1]) {
                tell(player.diary.close(day, player.world(), player.onServer()));
                if (player.tells()) tellDeeds(player);
            }
            // This also follows the very last visit, so the run ends with the player signed in on
            // the morning after.
            player.leave(hours);
            player.come();
        }
    }
    return player.diary.longestStandstill();
}

}  // namespace play
