// Every bonus that the game grants changes what the list of their kinds says, by the rule that it says, and
// nothing else.
#include <gmock/gmock.h>

#include "app/rules/bonus_kinds.h"
#include "app/rules/building_kinds.h"
#include "devserver/handlers/api.h"
#include "devserver/handlers/push.h"
#include "devserver/world/alliance/help.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/battle/battles.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/map/scouts.h"
#include "devserver/world/map/strongholds.h"
#include "devserver/world/map/temples.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/characters.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/status.h"
#include "devserver/world/town/buildings.h"
#include "devserver/world/town/farm.h"
#include "devserver/world/town/hot_spring.h"
#include "devserver/world/town/research.h"
#include "tests/devserver/client.h"

using namespace dev;
using app::rules::BonusKind;
using app::rules::Counts;
using app::rules::Scope;
using app::rules::Whose;

namespace {

// Read by the rule of each kind: 50 units for those that add or subtract, 50 percent for the
// others.
constexpr double GIVEN = 50;

// What somebody sees of the world, and which bonuses may change it: by their rule when it is the last
// measure.
struct Seen {
    std::string what;
    double value = 0;
    // A bonus of any measure listed here must change the value. The exact rule is checked only for
    // the last one, since the earlier ones act on a part of the result before the last is applied.
    std::vector<Measure> measures;
    Scope scope = SCOPE::EVERYWHERE;
    bool isLimit = false;  // tells only whether it has been reached

    // A kind without a scope of its own reaches everything with its measure; any other must share
    // at least one bit with the scope here. A bonus for wood alone therefore has to leave the
    // harvest of food as it was.
    bool follows(const BonusKind& kind) const {
        return std::ranges::find(measures, kind.measure) != measures.end() &&
               (kind.scope == SCOPE::EVERYWHERE || (kind.scope & scope) != 0);
    }
};

class Bonuses : public testing::Test, protected Play {
  protected:
    const std::vector<std::string> TEAM{"50001", "40012", "20002"};  // of three races
    static constexpr int BUILT = 12;                                 // the kind of a building that rises
    static constexpr int SHARED = 1001;  // a technology that the alliance has learned

    // Brings a rich "late" player to a state in which each bonus can be seen: technologies and
    // privileges that would blur the result are set to zero, and each thing to be measured is made
    // available. The steps build on one another, up to the store limits, which are measured last.
    Bonuses() {
        if (player.alliance() == 0) joinAlliance(world, player, 1);
        for (auto& [technology, level] : player.part<Research>().levels) level = 0;
        auto& technologies = scienceOf(world, player.alliance()).technologies;
        for (auto& [id, technology] : technologies) technology = {};
        // One technology stays learned at level 1, because the effects of its row count only then;
        // the bonuses of the alliance are added to that row.
        technologies[SHARED].level = 1;
        // The temporary shares its contents with the player's status, so set() writes into the
        // player. The same way of writing is used for the goods below.
        Value(player.status["vip"]).set("level", 0);
        player.status.set("power_max", 1000);
        refreshRealms(world, player);
        // Only this player counts as connected, and what the server sends them ends up in the
        // function below. A new rally is announced by such a message and not returned by a call,
        // so it is kept from there for seeAlliance().
        world.connected = [this](const Player& one) { return &one == &player; };
        world.deliver = [this](const Player&, std::string_view message, const Value& body) {
            if (message == "Ga__create__s2c") rally = body["ga_info"];
        };
        // Teams may be on their way in the "late" world. They are called back before their cards
        // are replaced.
        for (int number = 1; number <= 2; ++number) callBackTeam(world, player, *teamOf(player, number));
        teamOf(player, 1)->cards = TEAM;
        teamOf(player, 1)->leader = 1;
        flag = freeBlock();
        teamOf(player, 2)->cards = {"30003"};
        teamOf(player, 2)->leader = 1;
        beRich();
        // The second team builds the flag and stays bound to it, which leaves the first one free
        // for the mines, seals and rallies of each look. The price is paid from what beRich() has
        // just given.
        startStronghold(world, player, 2, flag, false);
        // The building must still be rising at the last of many looks, each of which has a member
        // help with it and so takes some seconds off. Hence the long time.
        startBuilding(world, player, buildingOf(player, BUILT), 1e6);
        // Crystal is left out here, as isFull() knows only the four goods from food to reiki.
        for (int currency = app::rules::FOOD; currency < app::rules::CRYSTAL; ++currency)
            limits[currency] = storeLimit(currency);
    }

    // Searches column 20 downwards for a block on the map that nothing occupies. The id is empty
    // if none is found, and the flag could not be built then.
    std::string freeBlock() const {
        for (int row = 5; row < 100; ++row)
            if (const std::string id = "20-" + std::to_string(row);
                isOnMap(id) && !worldMap(world).others.has(id) && !worldMap(world).blocks.has(id))
                return id;
        return {};
    }

    // Fills the player's and the alliance's stores far beyond any need, so that nothing in a look
    // fails for its price.
    void beRich() {
        for (const char* name : {"food", "wood", "jade", "reiki", "crystal", "power"})
            Value(player.status["res"]).set(name, 1e12);
        Value shared = allianceOf(world, player.alliance())["res"];
        for (const char* name : {"food", "wood", "jade", "reiki", "coin"}) shared.set(name, 1e12);
    }

    // Sets the player's amount and then asks whether one more unit would find the store full. The
    // amount stays changed, so callers have to restore it with beRich().
    bool isFull(int currency, double amount) {
        const char* names[] = {"food", "wood", "jade", "reiki"};
        Value(player.status["res"]).set(names[currency - app::rules::FOOD], amount);
        return storeIsFull(world, player, listOf(Goods::Currency, currency, 1));
    }
    double storeLimit(int currency) {
        double low = 0, high = 1e12;
        // Halves the range between an amount that still fits and one at which the store is full,
        // until they are one apart. For a limit of 5000 it ends with low at 4999 and high at 5000,
        // after about 40 steps from 1e12.
        while (high - low > 1) {
            const double middle = std::floor((low + high) / 2);
            (isFull(currency, middle) ? high : low) = middle;
        }
        return high;
    }

    // New mail stands first in the box, and its body is JSON kept as text.
    Value lastMail() { return *eng::parseJson(player.part<Mailbox>().mails[0].text("body_j")); }

    // --- what the player sees

    void seeTown(std::vector<Seen>& seen) {
        seen.push_back({"time to build",
                        buildingForClient(world, player, buildingOf(player, 9)).num("nexttime"),
                        {Measure::BuildSeconds}});
        const Answer research = api::get_research_data(world, player, Value::map({{"tech_id", "155"}}));
        seen.push_back({"time to research", research.data.num("research_time"), {Measure::ResearchSeconds}});
        // Sets the last recovery far back, so that recoverStamina() has something to do before the
        // pause is read from the status.
        player.status.set("power_fresh_time", 0);
        recoverStamina(world, player);
        seen.push_back({"time for stamina", player.status.num("power_internal"), {Measure::StaminaSeconds}});
        seen.push_back(
            {"time to bathe", treatmentOf(world, player, TEAM[0]).seconds, {Measure::BathSeconds}});
        seen.push_back(
            {"places to bathe", static_cast<double>(poolSize(world, player)), {Measure::BathPlaces}});
        // The number of teams is treated as a limit: a bonus must change it, but need not change
        // it by the full 50.
        seen.push_back({"teams", teamList(world, player).num("maxnum"), {Measure::Teams}, {}, true});
        const Answer draws = api::refresh_free_open(world, player, {});
        seen.push_back({"free draws", draws.data["1001"].num("max_free_count"), {Measure::FreeDraws}});
        Value plot = buildingOf(player, app::buildings::KIND_FARM, 1);
        // Grown from the start, so the harvest can be read at once without moving the clock.
        sow(world, plot, "107", 1e9);
        seen.push_back({"harvest of a field",
                        ripeCrop(world, player, plot)[0][2].num(),
                        {Measure::PlotHarvest, Measure::Harvest},
                        SCOPE::of(app::rules::FOOD)});
        // The currency is counted off from the kind of building: one kind after the farm is one
        // currency after food. Both lists must keep the same order.
        for (int kind = app::buildings::KIND_WOOD; kind <= app::buildings::KIND_DEW; ++kind) {
            const int currency = app::rules::FOOD + kind - app::buildings::KIND_FARM;
            const Value building = buildingOf(player, kind);
            // The same harvest tells two measures apart. With 2000 it depends on the output of
            // each second, with 1e9 on how much the building can hold.
            for (const auto& [since, measure] :
                 {std::pair{2000.0, Measure::OutputOfSecond}, {1e9, Measure::Capacity}}) {
                startFilling(world, building, since);
                seen.push_back({"harvest of " + std::to_string(currency),
                                ripeCrop(world, player, building)[0][2].num(),
                                {measure, Measure::Harvest},
                                SCOPE::of(currency)});
            }
        }
        // The store is filled to 25 above its usual limit and is therefore full. A bonus of 50
        // raises the limit past that amount, and the answer turns from 1 to 0.
        for (const auto& [currency, limit] : limits)
            seen.push_back({"full store",
                            double(isFull(currency, limit + GIVEN / 2)),
                            {Measure::StoreRoom},
                            SCOPE::of(currency),
                            true});
        // isFull() has left the goods at the amounts it tried, too little for what the later parts
        // of the look have to pay.
        beRich();
    }

    // Sends the first team through gathering and a battle for a seal and measures times and
    // yields. What the errands use up or change is put back, because the same look is repeated for
    // each bonus.
    void seeErrands(std::vector<Seen>& seen) {
        for (int currency = app::rules::FOOD; currency <= app::rules::CRYSTAL; ++currency) {
            const MineSpot spot{"20-20", 1};
            const std::string id = std::to_string(currency * 100 + 1);
            // Puts a mine with full reserves on the block by hand, with an id made from its goods:
            // currency 3 gives "301". A previous look may have emptied the one that was there.
            minesOf(world, spot.block)[1] = {.id = id, .left = world.table("mine")[id].num("reserves")};
            startMining(world, spot, player, 1);
            Mine& mine = *mineAt(world, spot);
            seen.push_back({"time to gather " + std::to_string(currency),
                            mine.until - mine.since,
                            {Measure::GatherSeconds},
                            SCOPE::of(currency)});
            // Moves the whole gathering into the past second, so that it is complete without
            // skipping time. The duration has been noted before.
            mine.since = (mine.until = world.now()) - 1;
            // Copied now, as the mine may be gone once endMining() has run, and the reference with
            // it.
            const double reserves = mine.left;
            endMining(world, spot);
            const Value report = lastMail()[0];
            // The report lists the extra from bonuses apart. Adding it to the reserves gives the
            // total that a percentage applies to: 1000 and 500 extra are 1500, which is 50% more.
            seen.push_back({"gathered " + std::to_string(currency),
                            reserves + report.num("mine_buff"),
                            {Measure::GatheredGoods},
                            SCOPE::of(currency)});
        }
        seen.push_back({"plundered", plunderOf(world, player), {Measure::PlunderedGoods}});

        const char* seal = "5";
        Seals& seals = player.part<Seals>();
        seen.push_back({"stamina for a seal",
                        sealCost(world, player, *teamOf(player, 1), seal),
                        {Measure::SealStamina}});
        // seal_battle counts places from 1, so the seal at places[0] is fought with seal_index 1.
        seals.level = 25;
        seals.places[0] = seal;
        // The battle teaches the character something. Without the clone put back afterwards, each
        // look would start from a more experienced one and differ even without a bonus.
        const Value learner = player.characters[TEAM[1]].clone();
        const Answer battle =
            api::seal_battle(world, player, Value::map({{"seal_index", 1}, {"team_index", 1}}));
        // Item 701 may come in several rewards, so all of them are added up.
        double packs = 0;
        for (const Value& reward : battle.data["rewards"].items())
            if (reward[1].text() == "701") packs += reward[2].num();
        seen.push_back({"packs from a seal", packs, {Measure::SealPacks}});
        const Value fought = lastMail()["logs"][0]["atk_side"]["team"];
        seen.push_back({"experience", fought[1].num("exp"), {Measure::Experience}});
        player.characters.set(TEAM[1], learner);
        // Makes up for the vigour that the battle has cost, or the team would be too tired after
        // some looks.
        for (const std::string& card : TEAM) changeVigour(player, card, 1000);
    }

    // Asks for help, prices a flag, calls a rally and sends a scout, all as the player would. The
    // request, the rally and the birds are cleared again, so that the next look can do the same.
    void seeAlliance(std::vector<Seen>& seen) {
        const std::int64_t alliance = player.alliance();
        const Value building = buildingOf(player, BUILT);
        askForHelp(world, player, HELP_BUILDING, building);
        const double end = building.num("end_time");
        const Value requests = helpRequests(world, player);
        // Other members may have requests of their own in the list, and only the player's tells
        // how many helps this player can get.
        for (const Value& request : requests.items())
            if (request["user"].integer("role_id") == player.id)
                seen.push_back({"helps", request["help"].num("maxnum"), {Measure::HelpsOfRequest}});
        // Once the end of the building has moved, the condition holds back the remaining members.
        // The difference is thus what a single help brings, not the sum of all.
        for (Player* member : membersOf(world, alliance))
            if (member != &player && building.num("end_time") == end) helpAll(world, *member);
        seen.push_back({"seconds of a help", end - building.num("end_time"), {Measure::HelpSeconds}});
        withdrawRequests(world, player);

        seen.push_back(
            {"alliance's store", mostStored(world, alliance).num("food"), {Measure::AllianceRoom}});
        seen.push_back(
            {"flags", buildingTerms(world, alliance).num("guild_blocks_max_num"), {Measure::Flags}});
        seen.push_back(
            {"price of a flag", priceOfStronghold(world, alliance, false)[0][2].num(), {Measure::FlagPrice}});
        seen.push_back({"durability", mostDurability(world, alliance, false), {Measure::Durability}});
        // Has the time for the flag worked out anew; it would otherwise still be the one from
        // before the bonus.
        guardsChanged(world, flag);
        seen.push_back({"time to build a flag",
                        strongholdRecord(world, player, flag).num("building_left_time"),
                        {Measure::FlagSeconds}});

        push::ga_create(
            world, player,
            Value::map(
                {{"ga_info", Value::map({{"aim_info", Value::map({{"aim_type", 9}, {"aim_id", "24-19"}})},
                                         {"members", Value::list({Value::map({{"team_index", 1}})})},
                                         {"duration_index", 3}})}}));
        seen.push_back({"characters in a rally", rally.num("limit_card_num"), {Measure::RallyCharacters}});
        seen.push_back({"time for a rally", rally.num("duration"), {Measure::RallySeconds}});
        // Frees the first team and makes room for the rally of the next look.
        push::ga_cancel(world, player, Value::map({{"ga_id", rally["ga_id"]}}));

        push::wild_scout_world_map(world, player, Value::map({{"id", 1}, {"target_id", "20-20"}}));
        const Value bird = player.part<Scouts>().birds[0];
        seen.push_back(
            {"time to scout", bird.num("complete_time") - bird.num("start_time"), {Measure::ScoutSeconds}});
        // A fresh Scouts supplies birds at rest in place of the one just sent out.
        player.part<Scouts>().birds = Scouts().birds;
    }

    // Compares the first fighter of the team on each errand, because many bonuses hold only there.
    // On an errand against monsters, a bonus for rallies must not show.
    void seeFighter(std::vector<Seen>& seen) {
        constexpr std::pair<const char*, Measure> ATTRIBUTES[] = {{"hp", Measure::Life},
                                                                  {"atk", Measure::Attack},
                                                                  {"defend", Measure::Defence},
                                                                  {"speed", Measure::Speed}};
        constexpr std::pair<const char*, Measure> RATES[] = {{"hurt_add_rate", Measure::DamageDealt},
                                                             {"heal_rate", Measure::HealingTaken}};
        for (const Scope errand :
             {SCOPE::EVERYWHERE, SCOPE::MONSTERS, SCOPE::GATHERING, SCOPE::RALLY, SCOPE::GARRISON}) {
            const Value fighter = fightersOf(world, player, TEAM, errand)[0];
            // The three characters are of three races, so bonuses for such a mixed team count on
            // each errand too.
            const Scope scope = errand | SCOPE::THREE_RACES;
            const std::string where = " on errand " + std::to_string(errand);
            for (const auto& [name, measure] : ATTRIBUTES)
                seen.push_back({name + where, fighter.num(eng::Key(name)), {measure}, scope});
            // These rates are what is added to 1. Starting from 0, a percentage could not be seen;
            // as 1 + rate, a bonus of 50% turns 1 into 1.5, which fits the common rule.
            for (const auto& [name, measure] : RATES)
                seen.push_back({name + where, 1 + fighter.num(eng::Key(name)), {measure}, scope});
            // Counted the other way round: a reduction of 0.5 leaves half of the damage, the 0.5
            // that 50% less should give.
            seen.push_back({"hurt_reduce_rate" + where,
                            1 - fighter.num("hurt_reduce_rate"),
                            {Measure::DamageTaken},
                            scope});
        }
        // They wait for their moment in the battle.
        double talents = 0;
        const Value fighter = fightersOf(world, player, TEAM, SCOPE::EVERYWHERE)[0];
        // The fifth entry of an effect is its amount, as in bonus(), so a talent added to the
        // fighter raises the sum by its 50.
        for (const Value& talent : fighter["talents"].items()) talents += talent[4].num();
        seen.push_back({"talents", talents, {}, SCOPE::MOMENTS});
    }

    // Results are compared by position, so each part must add the same entries in the same order
    // every time, whatever bonuses there are.
    std::vector<Seen> look() {
        std::vector<Seen> seen;
        seeTown(seen);
        seeErrands(seen);
        seeAlliance(seen);
        seeFighter(seen);
        return seen;
    }

    // --- who gives a bonus

    static Value bonus(const BonusKind& kind) { return Value::list({11, 0, kind.effect, 0, GIVEN, -1}); }

    // The effects of a row that the player has at this moment.
    Value effectsFrom(Whose source, const BonusKind& kind) {
        // What is returned shares its contents with the player's buffs or with a row of the game's
        // tables. Adding an effect to it changes the game itself, and the caller has to take it
        // out again.
        if (source == Whose::Player) return player.buffs;
        if (source == Whose::Alliance) return guildTechRow(world, SHARED, 1)["effect"];
        if (source == Whose::Team)
            return world.table("skill_detail")["101"]["attart"];  // a talent of its first
        // Finds a building that grants this effect at some level. The key is kind and level, so
        // for "9-3" the kind is 9. The effects returned are those of the building's present level,
        // as only these count now.
        const Table& levels = world.table("build_lv");
        for (const std::string& key : levels.keys())
            for (const Value& effect : levels[key]["effect"].items())
                if (effect[2].integer() == kind.effect)
                    return levelEffects(world,
                                        buildingOf(player, Value(key.substr(0, key.find('-'))).integer()));
        return {};
    }

    // Bonuses counted by stars come only from a character's talents. Others for a team can also be
    // running on the player, so both ways are tried.
    static std::vector<Whose> sourcesOf(const BonusKind& kind) {
        if (kind.counts == Counts::PerStar) return {Whose::Team};
        if (kind.whose == Whose::Team) return {Whose::Player, Whose::Team};
        return {kind.whose};
    }

    // For a value of 200 the rules give 250 for Plus, 150 for Minus, 300 for More, 100 for Less
    // and 133.3 for Faster. PerStar multiplies the percentage by the stars of the first character:
    // four of them give 200 * 3 = 600.
    double expected(const BonusKind& kind, double before) const {
        switch (kind.counts) {
            case Counts::Plus:
                return before + GIVEN;
            case Counts::Minus:
                return std::max(0.0, before - GIVEN);
            case Counts::More:
                return before * (1 + GIVEN / 100);
            case Counts::PerStar:
                return before * (1 + player.characters[TEAM[0]].num("star") * GIVEN / 100);
            case Counts::Less:
                return before * (1 - GIVEN / 100);
            case Counts::Faster:
                return before * 100 / (100 + GIVEN);
        }
        return before;
    }

    // The order matters: the session is opened first, then the player is looked up by its token,
    // and the body of the constructor uses both.
    std::string token = enter("late");
    World& world = server.world();
    Player& player = *playerOfSession(world, token);
    std::string flag;
    std::map<int, double> limits;
    Value rally;
};

TEST_F(Bonuses, ChangeWhatTheyPromiseAndNothingElse) {
    // Some of their results come later, or in ways of their own, which other tests go.
    constexpr Measure ELSEWHERE[] = {Measure::Nothing,         Measure::NamedRealm, Measure::ScoutSees,
                                     Measure::FreeDrawSeconds, Measure::Members,    Measure::SummonedMines};
    // One look serves as the reference for all kinds. This holds only while each look and each
    // bonus leave nothing behind.
    const std::vector<Seen> before = look();
    for (const BonusKind& kind : app::rules::BONUS_KINDS) {
        if (std::ranges::find(ELSEWHERE, kind.measure) != std::end(ELSEWHERE)) continue;
        for (const Whose source : sourcesOf(kind)) {
            SCOPED_TRACE("effect " + std::to_string(kind.effect) + " from source " +
                         std::to_string(static_cast<int>(source)));
            Value effects = effectsFrom(source, kind);
            effects.push(bonus(kind));
            // A character's attributes are stored and not worked out on reading. They are
            // refreshed when the bonus comes and again when it has gone.
            refreshCharacter(world, player, TEAM[0]);
            const std::vector<Seen> after = look();
            // Removes the last effect, so nothing else may be appended to the list during the
            // look.
            effects.erase(static_cast<int>(effects.size()) - 1);
            refreshCharacter(world, player, TEAM[0]);

            bool works = false;
            for (std::size_t i = 0; i < before.size(); ++i) {
                // Bonuses that wait for a moment in battle can be seen beforehand only as a larger
                // sum of talents. That entry has no measures, so follows() would reject them all.
                const bool waits = before[i].scope == SCOPE::MOMENTS && (kind.scope & SCOPE::MOMENTS) != 0;
                if (!waits && !before[i].follows(kind)) {
                    EXPECT_NEAR(after[i].value, before[i].value, 1e-6) << before[i].what;
                    continue;
                }
                works = true;
                // What the player has of other bonuses already makes a new one count a little less.
                EXPECT_NE(after[i].value, before[i].value) << before[i].what;
                // If 10% is there already, a base of 100 shows 110 before and 160 after, while the
                // rule expects 165. The tolerance of 15% of the value, here 16.5, allows for that;
                // small values may be off by 1.
                if (!before[i].isLimit && !waits && before[i].measures.back() == kind.measure)
                    EXPECT_NEAR(after[i].value, expected(kind, before[i].value),
                                std::max(1.0, 0.15 * before[i].value))
                        << before[i].what;
            }
            // Catches a kind in the list whose measure no part of the look shows.
            EXPECT_TRUE(works) << "nobody sees it";
        }
    }
}

TEST_F(Bonuses, FindTheirMomentInABattle) {
    constexpr const char* stunsSome = "400014";
    auto logOf = [&](std::int64_t chapter, const Value& talent) {
        // The same seed for each fight, so that two logs can differ only because of the talent.
        world.random = eng::Random(5);
        Fighters own = fightersOf(world, player, TEAM, SCOPE::MONSTERS);
        own[0].set("skills", Value::list({Value::map({{"config_id", stunsSome}, {"level", 1}})}));
        const Value& wave = world.table("chapter")[chapter]["monster_team"][0];
        Fighters foes = enemyFighters(world, world.table("enemy_team")[wave.integer()]["enemy_team"]);
        // Both sides get the talent, as its moment may come in attack or in defence. For the
        // reference fight the talents that they have are cleared.
        for (Fighters* side : {&own, &foes})
            for (Value& one : *side) one.set("talents", talent.isNone() ? talent : Value::list({talent}));
        return fight(world, own, foes)["log"];
    };
    for (const BonusKind& kind : app::rules::BONUS_KINDS) {
        if ((kind.scope & SCOPE::MOMENTS) == 0) continue;
        bool found = false;
        // Not every battle offers the moment that a kind waits for. Up to six chapters, 100 to 200
        // in steps of 20, are tried until one log changes.
        for (std::int64_t chapter = 100; chapter <= 200 && !found; chapter += 20)
            found = logOf(chapter, bonus(kind)) != logOf(chapter, {});
        EXPECT_TRUE(found) << "effect " << kind.effect;
    }
}

TEST_F(Bonuses, ComeFromAllThatThePlayerHas) {
    const std::string temple = "24-19", suit = world.table("fashion_suit").keys()[0], technology = "101";
    // Each of the sources below counts only if the player has it, so a technology, a title, a
    // temple and all costumes of a suit are handed out first.
    player.part<Research>().levels[technology] = 1;
    officeOf(player).title = 1;
    takeTemple(world, temple, player.alliance());
    for (const Value& costume : world.table("fashion_suit")[suit]["fashion_list"].items())
        player.fashion.set("worn " + costume.text(), Value::map({{"config_id", costume}, {"status", 1}}));

    // These values share the rows of the tables, so an effect added to one works in the game at
    // once. The row "0" of the privileges fits the level that the constructor has set.
    const std::pair<const char*, Value> sources[] = {
        {"a building", levelEffects(world, buildingOf(player, 9))},
        {"a technology", technologyRow(world, technology, 1)["effect"]},
        {"the alliance's", guildTechRow(world, SHARED, 1)["effect"]},
        {"a title", world.table("guild_position")["1"]["effect"]},
        {"privileges", world.table("vip")["0"]["effect"]},
        {"a temple", world.table("temple")[temple]["buff"]},
        {"costumes", world.table("fashion_suit")[suit]["attr"]},
        {"a rune", player.buffs}};
    const BonusKind& faster =
        *std::ranges::find(app::rules::BONUS_KINDS, Measure::BuildSeconds, &BonusKind::measure);
    const double before = changed(world, player, Measure::BuildSeconds, 1000);
    for (auto [name, effects] : sources) {
        // Added to one source at a time and removed before the next, so that each has to shorten
        // the 1000 seconds by itself.
        effects.push(bonus(faster));
        EXPECT_LT(changed(world, player, Measure::BuildSeconds, 1000), before) << name;
        effects.erase(static_cast<int>(effects.size()) - 1);
    }
}

TEST_F(Bonuses, OfDifferentSourcesRunSideBySide) {
    // The last two numbers are the amount and the seconds: 50 for an hour against 1 for ten
    // minutes.
    const Value strong = Value::list({11, 4, 70, 0, 50, 3600}), weak = Value::list({11, 4, 70, 0, 1, 600});
    startBonus(world, player, strong, {});
    startBonus(world, player, weak, {}, app::rules::ORIGIN::RUNE);
    EXPECT_EQ(player.buffs.size(), 2);
    // The same bonus from the same source starts no third entry but adds its time: 3600 + 3600 =
    // 7200 seconds.
    startBonus(world, player, strong, {});
    ASSERT_EQ(player.buffs.size(), 2);
    EXPECT_NEAR(player.buffs[0][5].num(), 7200, 1) << "the same one lasts longer";
}

TEST_F(Bonuses, OfABuildingBringFreeDrawsBackSooner) {
    // Level 10 of the building decides how long the next free draw takes, here 30 hours, given in
    // seconds.
    Value(buildingOf(player, app::buildings::KIND_SUMMON)).set("level", 10);
    const Answer drawn = api::package_open_card(world, player, Value::map({{"config_id", "2001"}}));
    EXPECT_EQ(drawn.data["free_status"]["2001"].num("next_free_time"), 30 * 3600);
}

TEST_F(Bonuses, SummonMinesForAWhile) {
    // Counts only mines on blocks that the alliance holds.
    auto mines = [&] {
        std::size_t count = 0;
        for (const auto& [id, block] : worldMap(world).blocks.entries())
            if (holderOf(block) == player.alliance()) count += minesOf(world, id.toText()).size();
        return count;
    };
    const std::size_t before = mines();
    summonMines(world, player.alliance(), 5, 100);
    EXPECT_EQ(mines(), before + 5);
    // One second more than the mines last; the frame lets the server remove them.
    server.skip(101);
    frame();
    EXPECT_EQ(mines(), before);
}

}  // namespace
