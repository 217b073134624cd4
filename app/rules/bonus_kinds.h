#pragma once

#include <array>
#include <cstdint>
#include <vector>

#include "app/rules/currencies.h"
#include "engine/base/value.h"

// All that bonuses do: whatever the game grants by a row of the table "effect" has its row here. Whoever
// needs a time, an amount or an attribute asks `changed`, the stand-in server for what happens, and screens
// for what they announce. No other file names an effect by its number.
namespace app::rules {

// What a bonus changes.
enum class Measure {
    Nothing,
    NamedRealm,  // what a level of the study tells; the realms' own technologies ask for that level
    // the player's town
    BuildSeconds,
    ResearchSeconds,
    StaminaSeconds,
    BathSeconds,
    BathPlaces,
    OutputOfSecond,
    Capacity,  // of what fills by itself
    PlotHarvest,
    Harvest,
    StoreRoom,
    FreeDraws,
    FreeDrawSeconds,
    HelpsOfRequest,
    ScoutSeconds,
    ScoutSees,
    // its teams
    Teams,
    GatherSeconds,
    GatheredGoods,
    PlunderedGoods,
    Experience,
    SealStamina,
    SealPacks,
    // its alliance
    HelpSeconds,
    Members,
    AllianceRoom,
    SummonedMines,
    Flags,
    FlagSeconds,
    FlagPrice,
    Durability,
    RallyCharacters,
    RallySeconds,
    // a fighter
    Life,
    Attack,
    Defence,
    Speed,
    DamageDealt,
    DamageTaken,
    HealingTaken,
    Energy,
    EffectChance,    // of a stun and the like
    HealedByAttack,  // in per cent of the attack
    ShieldByAttack,
};

// How a bonus of v counts.
enum class Counts {
    Plus,     // v more
    Minus,    // v less
    More,     // v per cent more
    Less,     // v per cent less
    Faster,   // what took the time of 100 + v takes that of 100
    PerStar,  // v per cent more for each star of the character who has it
};

// Who can have it.
enum class Whose {
    Building,  // only the one whose level gives it
    Player,    // by buildings, technologies, privileges, costumes, temples, runes, goods …
    Team,      // as a player, and by what its characters wear and know
    Alliance,  // only by its technologies
};

// Where a bonus counts that doesn't count everywhere: for a currency or a summoning pool, on some errand, or
// at some moment of a battle.
using Scope = std::uint32_t;
namespace SCOPE {
inline constexpr Scope EVERYWHERE = 0;

constexpr Scope of(int currency) { return 1U << (currency - FOOD); }
inline constexpr Scope CHARACTER_POOL = 1U << 5;
inline constexpr Scope EQUIPMENT_POOL = 1U << 6;

// Errands, and the team that goes.
inline constexpr Scope MONSTERS = 1U << 7;
inline constexpr Scope GATHERING = 1U << 8;  // and attacked there
inline constexpr Scope RALLY = 1U << 9;
inline constexpr Scope GARRISON = 1U << 10;
inline constexpr Scope THREE_RACES = 1U << 11;  // in the team

// Moments of a battle.
inline constexpr Scope START = 1U << 12;
inline constexpr Scope UNHURT = 1U << 13;      // with more than nine tenths of the hit points
inline constexpr Scope WOUNDED = 1U << 14;     // with less than half
inline constexpr Scope NEAR_DEATH = 1U << 15;  // attacks with less than three tenths
inline constexpr Scope NORMAL_ATTACK = 1U << 16;
inline constexpr Scope SKILL = 1U << 17;
inline constexpr Scope HIT = 1U << 18;  // by somebody
inline constexpr Scope KILL = 1U << 19;
inline constexpr Scope LAYS_EFFECT = 1U << 20;
inline constexpr Scope BEARS_EFFECT = 1U << 21;
inline constexpr Scope LONG_FIGHT = 1U << 22;  // once more every four rounds
inline constexpr Scope TRIUMPH = 1U << 23;     // two rounds after a kill
inline constexpr Scope REFRESHED = 1U << 24;   // two rounds after a healing
inline constexpr Scope FURY = 1U << 25;        // three rounds, by luck after an attack
inline constexpr Scope COVER = 1U << 26;       // a round, by luck after an attack
inline constexpr Scope CAUTION = 1U << 27;     // a round, by luck after a hit
inline constexpr Scope MOMENTS = ~(START - 1);
}  // namespace SCOPE

struct BonusKind {
    int effect;  // a row of the table "effect"
    Measure measure;
    Counts counts;
    Whose whose;
    Scope scope = SCOPE::EVERYWHERE;
};

inline constexpr auto BONUS_KINDS = [] {
    using enum Measure;
    using enum Counts;
    using enum Whose;
    using namespace SCOPE;
    return std::to_array<BonusKind>({
        {1, Teams, Plus, Building},
        {2, FreeDrawSeconds, Plus, Building, CHARACTER_POOL},
        {3, FreeDrawSeconds, Plus, Building, EQUIPMENT_POOL},
        {4, FreeDraws, Plus, Building},
        {5, RallyCharacters, Plus, Player},
        {6, ResearchSeconds, Faster, Player},
        {7, NamedRealm, Plus, Building},
        {8, HelpsOfRequest, Plus, Building},
        {9, ScoutSees, Plus, Building},
        {10, ScoutSeconds, Plus, Building},
        {11, BathPlaces, Plus, Building},
        {14, PlotHarvest, More, Building},
        {15, OutputOfSecond, Plus, Building, of(WOOD)},
        {16, OutputOfSecond, Plus, Building, of(JADE)},
        {17, OutputOfSecond, Plus, Building, of(DEW)},
        {19, Capacity, Plus, Building, of(WOOD)},
        {20, Capacity, Plus, Building, of(JADE)},
        {21, Capacity, Plus, Building, of(DEW)},
        {22, PlunderedGoods, Less, Player},
        {23, Attack, More, Player, GATHERING},
        {24, Life, More, Player, GATHERING},
        {25, StoreRoom, Plus, Building, of(FOOD)},
        {26, StoreRoom, Plus, Building, of(WOOD)},
        {27, StoreRoom, Plus, Building, of(JADE)},
        {28, StoreRoom, Plus, Building, of(DEW)},
        {29, HelpSeconds, Plus, Alliance},
        {30, Members, Plus, Alliance},
        {31, FlagSeconds, Faster, Alliance},
        {32, DamageDealt, More, Team, MONSTERS},
        {33, Experience, More, Team},
        {35, GatherSeconds, Faster, Team, of(FOOD)},
        {36, GatherSeconds, Faster, Team, of(WOOD)},
        {37, GatherSeconds, Faster, Team, of(JADE)},
        {38, GatherSeconds, Faster, Team, of(DEW)},
        {39, BathSeconds, Faster, Team},
        {40, SummonedMines, Plus, Alliance},
        {41, AllianceRoom, More, Alliance},
        {42, FlagPrice, Less, Alliance},
        {43, Flags, Plus, Alliance},
        {44, Durability, More, Alliance},
        {45, RallySeconds, Minus, Player},
        {46, ShieldByAttack, Plus, Player, START},
        {50, Life, More, Team},
        {51, Attack, More, Team},
        {52, Defence, More, Team},
        {56, GatherSeconds, Faster, Team, of(CRYSTAL)},
        {57, BuildSeconds, Faster, Player},
        {58, Harvest, More, Player, of(FOOD)},
        {59, Harvest, More, Player, of(WOOD)},
        {60, Harvest, More, Player, of(JADE)},
        {61, Harvest, More, Player, of(DEW)},
        {62, StoreRoom, More, Player},
        {63, EffectChance, More, Team, LAYS_EFFECT},
        {64, EffectChance, Less, Team, BEARS_EFFECT},
        {65, Speed, More, Team},
        {66, DamageDealt, More, Team},
        {67, DamageDealt, More, Team},
        {68, StaminaSeconds, Faster, Player},
        {69, Attack, More, Team, RALLY},
        {70, GatherSeconds, Faster, Team},
        {71, Harvest, More, Player},
        {72, Attack, More, Team, RALLY},
        {73, DamageTaken, Less, Team, GARRISON},
        {75, DamageDealt, More, Team, RALLY},
        {76, Attack, More, Team, GARRISON},
        {77, DamageTaken, Less, Team, RALLY},
        {79, DamageDealt, More, Team, GARRISON},
        {80, Defence, More, Team, RALLY},
        {81, GatheredGoods, More, Team},
        {82, Defence, More, Team, GATHERING},
        {83, Energy, Plus, Team, NORMAL_ATTACK},
        {84, HealingTaken, More, Team},
        {85, DamageTaken, Less, Team},
        {86, Attack, More, Team, REFRESHED},
        {87, Attack, PerStar, Team},
        {88, Defence, PerStar, Team},
        {89, Life, PerStar, Team},
        {90, DamageDealt, More, Team, LONG_FIGHT},
        {91, Attack, More, Team, TRIUMPH},
        {92, DamageDealt, More, Team, FURY},
        {93, DamageDealt, More, Team, UNHURT},
        {94, Attack, More, Team, WOUNDED},
        {95, Energy, Plus, Team, HIT},
        {96, DamageTaken, Less, Team, COVER},
        {97, HealedByAttack, Plus, Team, SKILL},
        {98, Energy, Plus, Team, NEAR_DEATH},
        {99, Defence, More, Team, WOUNDED},
        {100, DamageTaken, Less, Team, CAUTION},
        {101, SealStamina, Minus, Team},
        {102, SealPacks, Plus, Team},
        {103, DamageTaken, Less, Team, MONSTERS},
        {104, HealedByAttack, Plus, Team, KILL},
        {105, DamageTaken, Less, Team, SKILL},
        {106, DamageTaken, Less, Team, THREE_RACES},
        {107, Nothing, Plus, Building},  // there are two birds at every level
    });
}();

const BonusKind* bonusKind(int effect);  // null for one that nothing grants

// What a time, an amount or an attribute becomes with a list of bonuses (see Effect), in a scope or several
// joined ones. `race`: of the character whom it is about.
double changed(Measure measure, double base, const eng::Value& bonuses, Scope scope = SCOPE::EVERYWHERE,
               int race = 0);

// The bonuses with which a team goes out: its player's, and of each kind what that one of its characters
// brings who has most of it.
eng::Value teamBonuses(const eng::Value& player, const std::vector<eng::Value>& characters);

}  // namespace app::rules
