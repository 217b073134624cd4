#pragma once

#include <array>
#include <map>
#include <vector>

#include "devserver/world/battle/teams.h"
#include "devserver/world/daily.h"

namespace dev {

// The story campaign: volumes hold stages, stages hold chapters, and a chapter is fought as a row of battles,
// team after team against wave after wave.
struct Campaign {
    static constexpr int CONDITIONS = 3;

    struct Chapter {
        int star = 0;                        // the most that were earned at once
        std::array<int, CONDITIONS> cond{};  // of the best try: 1 for one that was kept
        Daily<bool> rewarded;
    };
    std::map<std::int64_t, Chapter> passed;
    std::vector<Team> teams;  // its own, by number from 1

    // What the player fights now.
    struct Attempt {
        std::int64_t chapter = 0;  // 0: none
        std::vector<Value> battles;
        bool win = false;
        std::array<int, CONDITIONS> cond{};
    };
    Attempt attempt;
};

// Battles in waves that reports tell of, by the id in the report, for those who want to watch them again.
struct KeptBattles {
    std::map<std::string, Value> byId;
};

// `stars`: a digit for each chapter that the player has passed.
void beginCampaign(Player& player, const std::string& stars);

bool isChapterOpen(World& world, Player& player, std::int64_t chapter);
std::int64_t highestPassed(const Campaign& campaign);
bool hasDailyReward(const World& world, Campaign::Chapter& chapter);
void updateCampaignRedDots(World& world, Player& player);

// Fights all battles of a chapter at once; the client shows them one after the other.
Campaign::Attempt fightChapter(World& world, Player& player, std::int64_t chapter);

}  // namespace dev
