/*
 * Keeps the temples: who has taken them and until when they are fought over and protected, and the
 * slots around them where monsters and runes take turns. The status is worked out from stored
 * moments whenever it is asked for, and slots whose time is over are filled again when
 * templeRecord is made. For those who look, watchTemple plans a call at the next moment that
 * matters; it pushes the record, which refreshes the slots and plans the following call. The chain
 * ends when nobody looks any more.
 */
#include "devserver/world/map/temples.h"

#include <cmath>

#include "app/rules/place_status.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/sieges.h"
#include "devserver/world/chronicle.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/bonuses.h"

namespace dev {

namespace {

using namespace app::rules::TEMPLE_STATUS;

// Filled by templeAt on first use. References to a temple stay valid while others are added, which
// methods here rely on when they hold one across further calls.
struct Temples {
    std::map<std::string, Temple> byId;
};

// Whoever holds a temple may guard it against others, also when the time of its conquest is over.
int statusOf(World& world, const std::string& id) {
    const Temple& temple = templeAt(world, id);
    // Taken at 1000 with a `time` of 600 and a `protect` of 3600, a temple is fought over until
    // 1600 and protected from then until 5200. After that it counts as fought over again as long
    // as somebody holds it.
    if (world.now() >= temple.fightsUntil && world.now() < temple.protectedUntil) return PROTECT;
    return holderOf(worldMap(world).at(id)) == 0 ? IDLE : FIGHTING;
}

// The whole slot is replaced, so a former gatherer is forgotten too. A row without a lifetime
// gives an hour.
void newMonster(World& world, const std::string& id, TempleSlot& slot) {
    slot = {.kind = TempleSlot::MONSTER, .config = world.table("temple")[id].integer("fight")};
    slot.until = world.now() + world.table("temple_fight")[slot.config].num("lifetime", 3600);
}

// What has had its time makes room for the next monster.
void refresh(World& world, const std::string& id, Temple& temple) {
    for (std::size_t i = 0; i < temple.slots.size(); ++i) {
        TempleSlot& slot = temple.slots[i];
        // A rune being gathered or a slot under siege outlives its time, so that neither vanishes
        // under a team on its way. The first refresh after that replaces it. Sieges name slots
        // from 1, hence i + 1.
        const bool busy = slot.gatherer != 0 || !siegeOf(world, id, std::to_string(i + 1)).isNone();
        if (slot.until <= world.now() && !busy) newMonster(world, id, slot);
    }
}

// Draws a position in the drop list, which must not be empty, and takes the second element of that
// entry.
Value drawRune(World& world, std::int64_t guardian) {
    const Value& drop = world.table("temple_fight")[guardian]["drop"];
    return drop[static_cast<int>(world.random.range(0, std::ssize(drop.items()) - 1))][1];
}

// Rounds up so that a countdown shows 0 only when the moment has come: 10.2 seconds left give 11,
// a past moment 0.
std::int64_t leftOf(World& world, double moment) {
    return std::max<std::int64_t>(0, static_cast<std::int64_t>(std::ceil(moment - world.now())));
}

void pushGathering(World& world, Player& player, std::size_t slot, bool gathers) {
    world.push(player, "Wild__sync_runes_status__s2c",
               Value::map({{"position_id", slot + 1}, {"status", gathers ? 1 : 0}}));
}

void tellGathering(World& world, const std::string& id, std::size_t slot, bool gathers) {
    for (const auto& [playerId, player] : world.players())
        if (player->part<TempleVisit>().temple == id) pushGathering(world, *player, slot, gathers);
}

// Runs both when a team breaks off and when it has taken the rune, so it only frees the slot and
// leaves the rune in place.
void endGathering(World& world, const std::string& id, std::size_t slot) {
    templeAt(world, id).slots[slot].gatherer = 0;
    tellGathering(world, id, slot, false);
}

// The effects are read from the rune's row first, since newMonster overwrites the slot that `rune`
// refers to. Visitors get the record last, when the new monster stands there.
void takeRune(World& world, Player& player, int team, const std::string& id, std::size_t slot) {
    TempleSlot& rune = templeAt(world, id).slots[slot];
    const Value from = Value::list({16, rune.config, 1});
    for (const Value& effect : world.table("temple_runes")[rune.config]["effect"].items())
        startBonus(world, player, effect, from, app::rules::ORIGIN::RUNE);
    tellBonuses(world, player);
    recallTeam(world, player, *teamOf(player, team));
    endGathering(world, id, slot);
    newMonster(world, id, rune);
    tellTempleVisitors(world, id);
}

}  // namespace

// Makes the temple on first use, with the conquest read from the map and no time of fighting or
// protection left. Gates get no slots, so whatever walks over the slots does nothing there.
Temple& templeAt(World& world, const std::string& id) {
    constexpr std::size_t SLOTS = 6;
    auto& all = world.part<Temples>().byId;
    if (const auto known = all.find(id); known != all.end()) return known->second;
    Temple& temple = all[id];
    temple.taken = holderOf(worldMap(world).at(id)) != 0;
    if (world.table("temple")[id]["goto_area"][0].integer() != 0) return temple;  // a gate
    temple.slots.resize(SLOTS);
    for (TempleSlot& slot : temple.slots) newMonster(world, id, slot);
    // One monster has been beaten lately.
    TempleSlot& rune = temple.slots.back();
    // The draw still reads the monster's row, because the new slot is complete before it is
    // assigned. It keeps the monster's time instead of getting a rune's lifetime.
    rune = {TempleSlot::RUNE, drawRune(world, rune.config).integer(), rune.until};
    return temple;
}

void takeTemple(World& world, const std::string& id, std::int64_t alliance) {
    const Value& row = world.table("temple")[id];
    Temple& temple = templeAt(world, id);
    dismissGuards(world, id);
    // Tested before `taken` is set below, so the feat counts once until freeTemple clears the
    // mark.
    if (row.integer("type") == app::rules::IDOL_TYPE::Sanctuary && !temple.taken)
        countFeat(world, Feat::TAKE_SANCTUARY, alliance);
    temple.taken = true;
    // The protection begins where the fighting ends, so the two spans never overlap.
    temple.fightsUntil = world.now() + row.num("time");
    temple.protectedUntil = temple.fightsUntil + row.num("protect");
    Value fields = heldBy(world, alliance);
    fields.merge(Value::map({{"own", alliance}, {"status", FIGHTING}}));
    changeBlock(world, id, fields);
    tellTempleVisitors(world, id);
}

// Both moments go back to 0, which ends any protection at once. The slots with their monsters and
// runes stay as they are.
void freeTemple(World& world, const std::string& id) {
    Temple& temple = templeAt(world, id);
    dismissGuards(world, id);
    temple.taken = false;
    temple.fightsUntil = temple.protectedUntil = 0;
    Value fields = heldBy(world, 0);
    fields.merge(Value::map({{"own", 0}, {"status", IDLE}}));
    changeBlock(world, id, fields);
    tellTempleVisitors(world, id);
}

bool isProtected(World& world, const std::string& id) {
    // The id may be that of an ordinary block. The test in front keeps statusOf from making a
    // temple entry for it.
    return worldMap(world).others.has(id) && statusOf(world, id) == PROTECT;
}

// Compares texts, so a name that is no slot number simply finds nothing.
bool hasMonster(World& world, const std::string& id, std::string_view slot) {
    if (!worldMap(world).others.has(id)) return false;
    const auto& slots = templeAt(world, id).slots;
    for (std::size_t i = 0; i < slots.size(); ++i)
        if (slot == std::to_string(i + 1)) return slots[i].kind == TempleSlot::MONSTER;
    return false;
}

void beatMonster(World& world, const std::string& id, std::size_t slot) {
    Temple& temple = templeAt(world, id);
    // Does nothing where the slot has turned into a rune already or doesn't exist, as at a gate.
    if (slot >= temple.slots.size() || temple.slots[slot].kind != TempleSlot::MONSTER) return;
    const std::int64_t rune = drawRune(world, temple.slots[slot].config).integer();
    temple.slots[slot] = {TempleSlot::RUNE, rune,
                          world.now() + world.table("temple_runes")[rune].num("lifetime")};
    tellTempleVisitors(world, id);
}

std::string refusalToGatherRune(World& world, const std::string& id, std::size_t slot) {
    const Temple& temple = templeAt(world, id);
    if (slot >= temple.slots.size() || temple.slots[slot].kind != TempleSlot::RUNE) return "符文已经消失";
    return temple.slots[slot].gatherer != 0 ? "该符文正在被采集" : "";
}

// Expects that refusalToGatherRune has found nothing, as the slot isn't checked again. The
// gatherer is noted first, which keeps others and refresh away from the rune until endGathering.
void gatherRune(World& world, Player& player, int team, const std::string& id, std::size_t slot) {
    TempleSlot& rune = templeAt(world, id).slots[slot];
    rune.gatherer = player.id;
    sendTeam(world, player, *teamOf(player, team), TEAM_STATUS::PICK_RUNE, TEAM_EVENT::TEMPLE_MONSTER, id, {},
             [&world, id, slot] { endGathering(world, id, slot); });
    tellGathering(world, id, slot, true);
    // Bound to the team's errand, so that a team whose errand is over before `plucktime` has
    // passed takes nothing.
    world.time.at(world.now() + world.table("temple_runes")[rune.config].num("plucktime"),
                  teamOf(player, team)->errand.bind([&world, &player, team, id, slot] {
                      takeRune(world, player, team, id, slot);
                  }));
}

Value templeRecord(World& world, const std::string& id) {
    Temple& temple = templeAt(world, id);
    // Comes first, so that the slots listed below are the present ones.
    refresh(world, id, temple);
    const Value& place = worldMap(world).at(id);
    // Only one countdown runs at a time. With fighting until 1600 and protection until 5200, the
    // client reads 100 and 0 at 1500, then 0 and 3600 at 1600.
    const std::int64_t fights = leftOf(world, temple.fightsUntil),
                       safe = fights > 0 ? 0 : leftOf(world, temple.protectedUntil);
    Value record = heldBy(world, place.integer("own"));
    record.merge(siegeFields(world, id));
    Value positions = Value::list();
    for (std::size_t i = 0; i < temple.slots.size(); ++i) {
        const TempleSlot& slot = temple.slots[i];
        Value position = Value::map({{"position", i + 1},
                                     {"type", static_cast<int>(slot.kind)},
                                     {"config_id", slot.config},
                                     {"finish_time", std::floor(slot.until)}});
        if (const Value rally = siegeOf(world, id, std::to_string(i + 1)); !rally.isNone())
            position.set("ga_info", rally);
        positions.push(position);
    }
    record.merge(Value::map({{"tid", id},
                             {"status", statusOf(world, id)},
                             {"own", place.integer("own")},
                             {"battle_cd", fights},
                             {"protect_cd", safe},
                             {"open_time", 0},
                             {"reward", temple.taken ? 1 : 0},
                             {"positions", positions},
                             {"member_data", guardRecords(world, id)},
                             {"suggest_cnt", garrisonOf(world, id).suggested}}));
    return record;
}

// The record doesn't say which runes are being gathered.
void pushTemple(World& world, Player& player, const std::string& id) {
    world.push(player, "Wild__temple_map_data__s2c",
               Value::map({{"temple_map_data", templeRecord(world, id)}}));
    const std::vector<TempleSlot>& slots = templeAt(world, id).slots;
    for (std::size_t i = 0; i < slots.size(); ++i)
        if (slots[i].gatherer != 0) pushGathering(world, player, i, true);
}

void tellTempleVisitors(World& world, const std::string& id) {
    bool visited = false;
    for (const auto& [playerId, player] : world.players()) {
        if (player->part<TempleVisit>().temple != id) continue;
        visited = true;
        pushTemple(world, *player, id);
    }
    if (visited) watchTemple(world, id);
}

// Picks the earliest moment still ahead among the conquest and the slots. `tells` remembers it, so
// repeated calls for the same moment plan nothing new, and a planned call whose moment is no
// longer the one in `tells` does nothing.
void watchTemple(World& world, const std::string& id) {
    Temple& temple = templeAt(world, id);
    double next = INFINITY;
    const auto counts = [&](double moment) {
        if (moment > world.now()) next = std::min(next, moment);
    };
    counts(temple.fightsUntil);
    counts(temple.protectedUntil);
    for (const TempleSlot& slot : temple.slots) counts(slot.until);
    if (next == INFINITY || next == temple.tells) return;
    temple.tells = next;
    world.time.at(next, [&world, id, next] {
        if (templeAt(world, id).tells == next) tellTempleVisitors(world, id);
    });
}

}  // namespace dev
