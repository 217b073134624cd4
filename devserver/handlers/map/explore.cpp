// The two birds that uncover the world map and look into what others hold there, and the boxes they find.
#include <algorithm>
#include <array>
#include <cmath>

#include "app/rules/building_kinds.h"
#include "app/rules/effects.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/battle/fight_reports.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/garrison.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/place_letters.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/map/warnings.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

using app::rules::Measure;

// Sends a player's two birds over the map, either to uncover a block or to spy on whoever holds a
// place. A request is checked, given a duration and handed to sendScout() with a function for the
// bird's arrival, so the results depend on the world as it is then. Exploring adds the block and a
// box to the player's Scouts, and opening the box later draws a weighted reward. Spying ends in a
// letter put together by report(), with detail that depends on the scouts' building.
Value listed(const auto& ids) {
    Value list = Value::list();
    for (const std::string& id : ids) list.push(id);
    return list;
}

// How long the next exploration takes: the further a player has come, the longer.
double exploringSeconds(World& world, std::int64_t number) {
    // Each band has a first and a last number, both included. With 1 to 10 at 60 seconds and 11 to
    // 50 at 120, the 11th exploration takes 120.
    const Table& bands = world.table("explore_time");
    for (const std::string& id : bands.keys()) {
        const Value& band = bands[id]["num"][0];
        if (band[0].integer() <= number && number <= band[1].integer()) return bands[id].num("time");
    }
    // A number outside the bands takes the time of the last row, so the 51st in that example also
    // takes 120.
    return bands[bands.keys().back()].num("time");
}

// One of the goods of the design table; each has a share of the chances.
Value drawReward(World& world) {
    const Value& all = world.table("explore_reward")["1"]["reward"];
    std::int64_t sum = 0;
    for (const Value& goods : all.items()) sum += goods[3].integer();
    // The draw starts at 1, not 0, so that goods with a share of 0 can't come up. With shares of
    // 50, 30 and 20 a draw of 65 leaves 15 after the first and -15 after the second, which is
    // chosen.
    std::int64_t drawn = world.random.range(1, sum);
    for (const Value& goods : all.items())
        if ((drawn -= goods[3].integer()) <= 0) return Value::list({goods[0], goods[1], goods[2]});
    return {};
}

// The two birds have the ids 1 and 2; both orders below check this before a bird is sent.
bool isBird(std::int64_t id) { return id == 1 || id == 2; }

// How much the birds make out: names, stars, skills, numbers, or realms, as their building's level says.
int sightOf(World& world, const Player& player) {
    // The first rows of levels 2 to 5, in rising order.
    constexpr int FROM[] = {29, 35, 41, 45};  // rows of "build_effect_name"
    const double seen = givenBy(world, player, app::buildings::KIND_SCOUTS, Measure::ScoutSees);
    // Level 1 is given without reaching a row. A value of 36 has passed 29 and 35, which makes
    // level 3, and from 45 on it is level 5.
    return 1 + static_cast<int>(std::ranges::count_if(FROM, [&](int first) { return first <= seen; }));
}

// Whom the bird finds at a place, and with which team. The team has a meaning only when there is a
// player.
struct Guarding {
    Player* player = nullptr;  // null: nobody's
    std::int64_t team = 0;
};

// How many of each people stand in each realm.
Value realmsOf(World& world, const Value& cards) {
    constexpr std::int64_t REALMS = 5;
    // One flat array, five realms for each race in turn. Race 2 in realm 3 is counted at (2 - 1) *
    // 5 + 3 - 1 = 7.
    std::array<std::int64_t, app::rules::RACES * REALMS> counts{};
    for (const Value& card : cards.items()) {
        const std::int64_t race = world.table("character_detail")[card.text("cid")].integer("country");
        const std::int64_t place = (race - 1) * REALMS + card.integer("stratum_level") - 1;
        // Drops a card whose place falls outside the array, such as one with race 0 and realm 1,
        // which gives -5.
        if (place >= 0 && place < std::ssize(counts)) ++counts[place];
    }
    Value list = Value::list();
    // Zeros are listed too, so the length is fixed and the position alone tells race and realm.
    for (const std::int64_t count : counts) list.push(count);
    return list;
}

// Adds up the percentages of the cards and doesn't average them: one card at half and one at full
// vigour make 150. The maximum is taken as at least 1, so a missing or zero value can't lead to a
// division by zero. Rounding comes last, on the sum.
double vigourOf(const Player& player, const Value& cards) {
    double percent = 0;
    for (const Value& card : cards.items()) {
        const Value& properties = player.characters[card.text("cid")]["propertys"];
        percent += 100 * properties.num("fatigueVule") / std::max(1.0, properties.num("maxfatigue"));
    }
    return std::round(percent);
}

// What the bird has seen: who holds the place, and whom he has put there.
void report(World& world, Player& player, int kind, const std::string& place, const std::string& holder,
            const Guarding& guard, const std::string& block) {
    // The flag is that of the alliance holding the block, which need not have to do with the
    // holder named in the letter: at a mine that is the miner.
    const Value flag = allianceOf(world, holderOf(worldMap(world).at(block)));
    // Without a guard the cards are an empty list, and the letter goes out with no characters,
    // zeros for the realms and a vigour of 0.
    const Value cards = guard.player ? teamCards(*guard.player, guard.team) : Value::list();
    sendMail(
        world, player,
        Value::map(
            {{"subcategory", kind},
             {"title", "侦察报告"},
             {"subject", "侦察" + holder + "的" + place},
             {"body_j",
              Value::map({{"obj", place},
                          {"subject", holder},
                          {"info_level", sightOf(world, player)},
                          {"card_info", guard.player ? withSkills(*guard.player, cards, "skill_id") : cards},
                          {"stratum", realmsOf(world, cards)},
                          {"character_num", cards.size()},
                          {"team_fatigue", guard.player ? vigourOf(*guard.player, cards) : 0},
                          {"guild_icon", flag.text("icon")},
                          {"guild_short_name", flag.text("short_name")},
                          {"district_id", areaOf(world, block)},
                          {"map_id", block}})}}));
}

void reportOnMine(World& world, Player& player, const MineSpot& spot) {
    const Mine* mine = mineAt(world, spot);
    // The mine may have been used up while the bird was on its way, and then no letter is sent.
    if (!mine) return;
    Player* miner = world.player(mine->miner);
    const std::string name = world.table("mine")[mine->id].text("name");
    // The miner hears of the visit unless he is scouting his own mine. An unoccupied mine has
    // nobody to tell and is reported as unclaimed land.
    if (miner && miner != &player) tellOfScout(world, player, *miner, name);
    report(world, player, EMSG_SUB_CAT::REPORT_SCOUT_MINE, name,
           miner ? miner->status.text("nickname") : "无主之地", {miner, mine->team}, spot.block);
}

void reportOnPlace(World& world, Player& player, const std::string& block) {
    const std::int64_t alliance = holderOf(worldMap(world).at(block));
    tellOfScout(world, player, block);
    const std::vector<Guard>& guards = garrisonOf(world, block).guards;
    // The first guard stands for the whole garrison: the letter shows his team and none of those
    // behind him.
    const Guarding guard =
        guards.empty() ? Guarding() : Guarding{world.player(guards.front().player), guards.front().team};
    report(world, player, EMSG_SUB_CAT::REPORT_SCOUT_BUILD, nameOfPlace(world, block),
           alliance == 0 ? "无主之地" : allianceOf(world, alliance).text("name"), guard, block);
}

}  // namespace

Answer api::get_explore_teams(World& world, Player& player, const Value&) {
    const Scouts& scouts = player.part<Scouts>();
    return Value::map({{"explore_teams", scouts.birds},
                       {"explore_num", scouts.explored},
                       {"total_block_num", blocksToExplore(world)}});
}

Answer api::get_role_explore_blocks(World&, Player& player, const Value&) {
    const Scouts& scouts = player.part<Scouts>();
    // The blocks stay on record for good here, while a box leaves its list when it is opened.
    return Value::map({{"explored_blocks", listed(scouts.blocks)}, {"explore_reward", listed(scouts.boxes)}});
}

Answer api::get_explore_reward(World& world, Player& player, const Value& args) {
    std::vector<std::string>& boxes = player.part<Scouts>().boxes;
    const auto box = std::ranges::find(boxes, args.text("block_id"));
    if (box == boxes.end()) return refuse(401, "这里没有可领取的奖励");
    // Taken out before the reward is drawn, so a second request for the same block finds nothing.
    boxes.erase(box);
    const Value reward = drawReward(world);
    // give() gets a list of goods, so the single reward is wrapped, while the answer carries it
    // bare.
    give(world, player, Value::list({reward}));
    return Value::map({{"reward", reward}});
}

void push::wild_explore_world_map(World& world, Player& player, const Value& body) {
    const std::int64_t id = body.integer("id");
    const std::string block = body.text("target_id");
    // The client knows this pair and lets the player choose again.
    if (!isBird(id) || !canExplore(world, player, block)) return pushError(world, player, "100", "4017");
    // The bands count the exploration about to begin, so a player who has explored nothing asks
    // for number 1.
    const double seconds = exploringSeconds(world, player.part<Scouts>().explored + 1);
    // The function runs after this call is over. The block is therefore captured by value, while
    // the world and the player are held by reference and must still exist when the bird arrives.
    sendScout(world, player, static_cast<int>(id), block, ScoutTask::Explore, seconds,
              [&world, &player, block] {
                  Scouts& scouts = player.part<Scouts>();
                  if (!scouts.blocks.insert(block).second) return;  // both birds were there
                  ++scouts.explored;
                  // Explored blocks, their number and the boxes grow together here, past the check
                  // for a block already known.
                  scouts.boxes.push_back(block);
                  updateTaskRedDots(world, player);
              });
}

// Those who hold the place notice the bird until it is there.
void push::wild_scout_world_map(World& world, Player& player, const Value& body) {
    const std::int64_t id = body.integer("id");
    const std::string block = body.text("target_id");
    // Ground is enough for a target, whether or not somebody holds it. What stands there is looked
    // at on arrival.
    if (!isBird(id) || tileOn(world, "ground", block) == 0)
        return pushError(world, player, "4019", "无法侦察该地点");
    // The time comes from the scouts' building and not from the distance.
    const double seconds = givenBy(world, player, app::buildings::KIND_SCOUTS, Measure::ScoutSeconds);
    // An explore_type equal to Scout aims at a single mine inside the block; other values aim at
    // the place as a whole.
    const bool intoBlock = body.integer("explore_type") == static_cast<int>(ScoutTask::Scout);
    // Made in both cases. When the place as a whole is scouted, only its block is used and the
    // position doesn't matter.
    const MineSpot mine{block, static_cast<int>(Value(body.text("sub_id")).integer())};
    sendScout(
        world, player, static_cast<int>(id), block, ScoutTask::Scout, seconds,
        [&world, &player, mine, intoBlock] {
            intoBlock ? reportOnMine(world, player, mine) : reportOnPlace(world, player, mine.block);
        },
        marchOf(world, player, block, seconds));
}

}  // namespace dev
