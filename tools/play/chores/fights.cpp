// The story's chapters and the seals near the town, until a fight is lost or stamina and vigour are spent.
#include "app/frame/root_controller.h"
#include "app/rules/building_kinds.h"
#include "app/rules/deeds.h"
#include "app/services/data_base.h"
#include "app/ui/formation_mul/model.h"
#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"
#include "devserver/world/battle/campaign.h"
#include "devserver/world/players/tasks.h"
#include "tools/play/chores.h"

namespace play {

namespace {

using app::rules::Formation;

// Runs fights in a loop: open the place, pick a target, send the strongest team, watch the battle
// to its settlement and decide whether to go on. sendTeam() and watch() are shared by chapters and
// seals, and need the formation screen and the battle to be opened by the steps before them.
// Chapters go on while the server's campaign advances; seals go on while battles are won and there
// is enough power for another.
constexpr double LONGEST_BATTLE = 600;

// From the battle to its settlement and back to the town; whether it was won.
bool watch(Player& player, std::string_view battle) {
    // A battle that doesn't show in time counts as not won, and so does one that never settles.
    if (!player.waitFor(battle, 5)) return false;
    if (!player.client.untilOpen("battle.settle", LONGEST_BATTLE)) {
        player.note("a battle doesn't end: " + std::string(battle));
        return false;
    }
    // Read while the settlement is still open, before the steps that lead back to the town.
    const bool won = app::rootController->find("battle.settle")->modelBase()->params()["win"].boolean();
    player.client.wait(4);
    player.calm();
    player.waitFor("mainscene", 10);
    player.client.wait(1);
    player.calm();
    return won;
}

double powerOf(const app::CardEntry& card) { return card.data["total_fight"].num("total"); }

// Those who gather leave the strongest to the fights, if there are others.
std::vector<std::string> teamFor(const app::ui::formation_mul::Model& screen, Errand errand) {
    // Cards in another team are out of reach; those in no team or in the one that shows can be
    // placed.
    std::vector<app::CardEntry> free;
    for (const app::CardEntry& card : screen.cards())
        if (const int team = screen.teamOf(card.id); team == 0 || team == screen.shown())
            free.push_back(card);
    std::ranges::stable_sort(free, std::greater(), powerOf);
    // The list runs from strong to weak, so the front is cut off. If SLOTS were 5, eight free
    // cards would leave the three weakest; with five or fewer, all of them stay.
    if (errand == Errand::Gathering && std::ssize(free) > Formation::SLOTS)
        free.erase(free.begin(), free.begin() + Formation::SLOTS);
    std::vector<std::string> best;
    // Below zero, so that a team without any power still counts as one. The result is empty when
    // no card is free.
    double most = -1;
    // Each free card is tried as leader and the room filled with the strongest others. A leader of
    // 100 with room for two and a 90 makes 190; a leader of 80 with room for three makes 270 with
    // both of those and wins. On a tie the stronger leader stays.
    for (const app::CardEntry& leader : free) {
        std::vector<std::string> team{leader.id};
        double power = powerOf(leader);
        const int room = Formation::slotsOpenedBy(leader.data.integer("star"));
        for (const app::CardEntry& other : free) {
            if (std::ssize(team) >= room) break;
            if (other.id == leader.id) continue;
            team.push_back(other.id);
            power += powerOf(other);
        }
        if (power > most) {
            most = power;
            best = team;
        }
    }
    return best;
}

}  // namespace

// The strongest team: a leader with many stars has room for more at their side.
bool sendTeam(Player& player, Errand errand) {
    player.client.wait(0.5);
    // The formation screen must be open already, since what find() returns is used without a
    // check.
    auto& screen =
        static_cast<app::ui::formation_mul::Model&>(*app::rootController->find("formation_mul")->modelBase());
    const std::vector<std::string> best = teamFor(screen, errand);
    if (best.empty()) return false;
    // A team that stands there in the same order is sent as it is, without taking it apart.
    if (screen.formation(screen.shown()).cards() != best) {
        for (int slot = Formation::SLOTS; slot >= 1; --slot)
            if (!screen.formation(screen.shown()).card(slot).empty())
                player.press("formation_mul/carditem" + std::to_string(slot), 0.5);
        // The leader is first in the list and so is placed first. The row is looked up again for
        // each card, in case the list has moved after a press.
        for (const std::string& card : best) {
            const auto at = static_cast<int>(std::ranges::find(screen.cards(), card, &app::CardEntry::id) -
                                             screen.cards().begin());
            player.scrollTo("formation_mul/u_cardList", at);
            player.press("formation_mul/u_cardList/#" + std::to_string(at), 0.4);
        }
    }
    player.press("formation_mul/btn_action", 0.8);
    // The screen may take a moment to go, so it gets a short wait before the answer is false.
    return !player.client.isOpen("formation_mul") || player.client.untilClosed("formation_mul", 2);
}

void fightChapters(Player& player) {
    constexpr int MOST = 12;
    app::game_data->cacheData->setBool(app::ui_const::CACHE_KEY_IS_MISSION_AUTO, true);
    for (int fights = 0; fights < MOST; ++fights) {
        player.town();
        if (!player.press("widget/story", 2)) return player.note("the story doesn't open");
        if (fights == 0) {
            player.press("chapter_big/btn_onekey", 1);
            player.calm();
        }
        if (!player.client.isOpen("chapter")) {
            // Searches down from the highest number: when stages 1 to 3 show, it takes 3.
            int stage = 5;
            while (stage > 0 && !player.sees("chapter_big/stage" + std::to_string(stage))) --stage;
            if (!player.press("chapter_big/stage" + std::to_string(stage), 1.5)) return;
        }
        if (!player.client.isOpen("chapter")) return;  // the stage wants a higher hall
        // The same search among the chapters; 0 means that none can be started.
        int next = 5;
        while (next > 0 && !player.sees("chapter/chapter" + std::to_string(next) + "/detail/btn_go")) --next;
        if (next == 0 || !player.press("chapter/chapter" + std::to_string(next) + "/detail/btn_go", 0.8))
            return;
        if (!player.waitFor("formation_mul")) return;
        // Noted before the team goes. If the number is the same after the battle, nothing new was
        // passed and another round would repeat the fight.
        const auto before = dev::highestPassed(player.onServer().part<dev::Campaign>());
        sendTeam(player);
        if (!watch(player, "mission")) return;
        if (dev::highestPassed(player.onServer().part<dev::Campaign>()) == before) return;
    }
}

// Else it would only keep the team away.
bool wantsKing(Player& player) {
    const auto task = player.onServer().part<dev::Tasks>().main;
    return player.world().table("main_task")[task]["condition"][0][0].integer() ==
           app::rules::Deed::DefeatKing;
}

// Sometimes a king has come: others of the alliance join the rally against it.
void meetKing(Player& player) {
    if (!app::game_data->hasGuild() || !player.press("seal_monster/m1", 0.8)) return;
    if (player.press("seal_monster.monster_pop/btnFightBoss", 0.8) && player.waitFor("formation_mul")) {
        sendTeam(player);
        player.client.wait(1);
        // Either screen can be left, depending on whether the team was sent, so both are tried.
        for (const char* screen : {"idol.gather", "formation_mul"})
            if (player.client.isOpen(screen)) player.back(screen);
    }
    if (player.client.isOpen("seal_monster.monster_pop")) player.tap({20, 730}, 0.5);
}

void fightSeals(Player& player) {
    constexpr int COST = 50, MOST = 8;
    for (int fights = 0; fights < MOST; ++fights) {
        // Checked before each fight, so 120 power pays for two at this cost and the third round
        // ends with 20 left.
        if (app::game_data->getUserStatusByKey("res", "power").integer() < COST) return;
        if (!player.building(app::buildings::KIND_SEALS, "build_enter_23.png") ||
            !player.waitFor("seal_monster"))
            return player.note("the seals don't open");
        player.client.wait(0.5);
        // The king gets one try in a visit, in the first round.
        if (fights == 0 && wantsKing(player)) meetKing(player);
        bool found = false;
        for (const char* place : {"m2", "m3", "m4", "m5"}) {  // the strongest first
            player.press(std::string("seal_monster/") + place, 0.8);
            found = player.press("seal_monster.monster_pop/btnFightMonster", 0.8);
            if (found) break;
            // The window of a target that can't be fought would cover the next one, so it is
            // closed first.
            if (player.client.isOpen("seal_monster.monster_pop")) player.tap({20, 730}, 0.5);
        }
        if (!found) {
            // A refresh uses up one of the eight rounds, which keeps a map without targets from
            // being refreshed forever.
            if (!player.press("seal_monster/btnRefresh", 1)) return;
            continue;
        }
        if (!player.waitFor("formation_mul")) return;
        if (!sendTeam(player) || !watch(player, "battle")) return;
    }
}

}  // namespace play
