#pragma once

#include "app/rules/bonus_kinds.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/daily.h"

namespace dev {

// What the members of an alliance learn together. They give points for the next level of a technology; once
// there are enough, an official has it researched, which takes its time. Some technologies are skills:
// charged in the same way, an official sets them off for all members.
struct AllianceScience {
    struct Technology {
        std::int64_t level = 0;
        double points = 0;
        double end = 0;  // of its research; 0: none runs
    };
    struct Skill {
        double points = 0;
        double over = 0, ready = 0;  // when it has run out, and when it may be set off again
    };
    std::map<std::int64_t, Technology> technologies;  // all of "guild_tech"
    std::map<std::int64_t, Skill> skills;
    std::string recommend;  // "1003_1": a technology, "1007_2": a skill
    std::map<std::int64_t, std::int64_t> givenToday,
        givenThisWeek;  // points by member, until they are ranked
};
void resetScience(World& world, std::int64_t alliance);  // to what it began with
AllianceScience& scienceOf(World& world, std::int64_t alliance);

const Value& guildTechRow(World& world, std::int64_t technology, std::int64_t level);
bool mayBeginLevel(World& world, const AllianceScience& science, std::int64_t technology, std::int64_t level);
void researchTogether(World& world, std::int64_t alliance, std::int64_t technology, double seconds);

// What a member may still give today: a gift of goods uses up one of the chances, which come back in time,
// and each gift of crystal costs more than the last.
struct Donor {
    int chances = app::rules::MOST_DONATIONS;
    double next = 0;  // when a chance comes back; 0: none is away
    struct Day {
        std::int64_t points = 0, crystalGifts = 0;
        std::int64_t price() const;
    };
    Daily<Day> day;
    std::int64_t total = 0;
};
Donor& donorOf(World& world, Player& member);  // as of now

// Each day and each week end with a mail that ranks the givers and rewards those who gave enough.
void countGift(World& world, Player& member, bool crystal, std::int64_t points);

// The bonuses that all members have of the technologies, and what those make of a time or an amount of the
// alliance's own.
Value technologyBonuses(World& world, std::int64_t alliance);
double changedForAll(World& world, std::int64_t alliance, app::rules::Measure measure, double base);

}  // namespace dev
