/*
 * Gives the members of an alliance gifts and treasures, and draws what is in them. Each member has
 * a box of its own; `claimGift` draws the content of a gift and passes the points that come with
 * it to the alliance. Gift points raise the level of the gifts, which settles the treasure; enough
 * key points give each member one treasure to open. Adding, claiming and opening are followed by
 * `updateGiftRedDots`, which works out the dots afresh from the whole box.
 */
#include "devserver/world/alliance/gifts.h"

#include <algorithm>
#include <cmath>
#include <set>

#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "app/rules/random_sample.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/red_dots.h"

namespace dev {

namespace {

int statusOf(const World& world, const Gift& gift) {
    constexpr int OPEN = 0, CLAIMED = 1, EXPIRED = 2;
    // Asked first, so that a claimed gift still counts as claimed after its end.
    if (gift.claimed()) return CLAIMED;
    return gift.open(world.now()) ? OPEN : EXPIRED;
}

// One of a list of goods with their weights.
Value draw(World& world, const Value& weighted) {
    // The choice below is dereferenced, so a list with nothing to draw from has to end here.
    if (weighted.empty()) return Value::list();
    const auto& slots = weighted.items();
    const Value& drawn = *app::rules::weightedChoice(
        slots, [](const Value& slot) { return slot[3].integer(); }, world.random);
    // Leaves out the weight: a drawn [1, 2, 3, 40] becomes [[1, 2, 3]], a list of goods like any
    // other.
    return Value::list({Value::list({drawn[0], drawn[1], drawn[2]})});
}

Value contentOf(World& world, const std::string& kind) {
    // A relation that starts with "box_" names a column in the one row of box contents; any other
    // names a row of the boss table.
    const std::string relation = world.table("guild_gift")[kind].text("relation");
    if (relation.starts_with("box_")) return draw(world, world.table("guild_gift_box_random")[1][relation]);
    return draw(world, world.table("guild_gift_boss_random")[relation]["boss_gift_reward"]);
}

// Ten levels of the gifts share a treasure.
std::int64_t treasureLevel(const Value& alliance) { return (alliance.integer("gift_level", 1) + 9) / 10; }

// Gift level 10 gives (10 + 9) / 10 = 1 and level 11 gives 20 / 10 = 2.
const Value& treasureRow(World& world, const Value& alliance) {
    return world.table("guild_super_gift")[treasureLevel(alliance)];
}

void addGiftPoints(World& world, Value alliance, double points) {
    const Table& levels = world.table("guild_gift_lv");
    std::int64_t level = alliance.integer("gift_level", 1);
    points += alliance.num("gift_points");
    // Points count from the start of the current level. If level 1 takes 100 and level 2 takes
    // 200, then 320 points at level 1 end as 20 at level 3. At the last level they just pile up.
    for (; levels[level + 1].isMap() && points >= levels[level].num("exp"); ++level)
        points -= levels[level].num("exp");
    alliance.set("gift_level", level);
    alliance.set("gift_points", points);
}

void addKeyPoints(World& world, Value alliance, double points) {
    points += alliance.num("key_points");
    const double full = treasureRow(world, alliance).num("exp");
    const bool filled = full > 0 && points >= full;
    // One call fills at most one treasure, and the rest is kept: with 100 needed, 90 + 30 leaves
    // 20. Where the row asks for nothing, none is ever filled.
    alliance.set("key_points", filled ? points - full : points);
    if (!filled) return;
    for (Player* member : membersOf(world, alliance.integer("id"))) {
        ++giftsOf(*member).treasures;
        updateGiftRedDots(world, *member);
    }
}

void addGift(World& world, Player& member, const std::string& kind, double created) {
    const double end = created + world.table("guild_gift")[kind].num("time") * app::rules::HOUR;
    giftsOf(member).gifts.push_back({.id = world.newId(), .kind = kind, .created = created, .end = end});
    updateGiftRedDots(world, member);
    // Takes the dot away when the gift runs out, even if nobody asks. The timer holds the member,
    // not the gift, which may move as the box grows. A gift already past its end needs none.
    if (end > world.now()) world.time.at(end, [&world, &member] { updateGiftRedDots(world, member); });
}

}  // namespace

GiftBox& giftsOf(Player& member) {
    GiftBox& box = member.part<GiftBox>();
    // A box belongs to one alliance: the first look after a change empties it, gifts and treasures
    // alike, and references to its gifts end there.
    if (box.alliance != member.alliance()) box = {.alliance = member.alliance()};
    return box;
}

// Gives the first kind with this relation, and nothing if there is none.
void presentGifts(World& world, const Player& member, std::string_view relation) {
    const Table& kinds = world.table("guild_gift");
    const auto kind = std::ranges::find_if(
        kinds.keys(), [&](const std::string& key) { return kinds[key].text("relation") == relation; });
    if (kind != kinds.keys().end()) presentGift(world, member, *kind);
}

void presentGift(World& world, const Player& member, const std::string& kind) {
    // The giver is among the members and gets a gift too. Without an alliance nobody does.
    for (Player* other : membersOf(world, member.alliance())) addGift(world, *other, kind, world.now());
}

void addAlliancePoints(World& world, std::int64_t alliance, const Value& points) {
    const Value record = allianceOf(world, alliance);
    for (const Value& goods : points.items()) {
        // The second entry of the goods tells the currency and the third the amount; other
        // currencies are passed over.
        if (goods[1].integer() == app::rules::KEY_POINTS) addKeyPoints(world, record, goods[2].num());
        if (goods[1].integer() == app::rules::GIFT_POINTS) addGiftPoints(world, record, goods[2].num());
    }
}

Value claimGift(World& world, Player& member, Gift& gift) {
    const Value& points = world.table("guild_gift")[gift.kind]["reward_common"];
    gift.rewards = contentOf(world, gift.kind);
    give(world, member, gift.rewards);
    // Cloned, as the points are added for the answer only; the gift keeps just the goods that the
    // member was given.
    Value won = gift.rewards.clone();
    for (const Value& goods : points.items()) won.push(goods);
    addAlliancePoints(world, member.alliance(), points);
    updateGiftRedDots(world, member);
    return won;
}

// Needs at least one treasure in the box, as the count goes down in any case. Each of the four
// parts yields one draw, or nothing if it is empty.
Value openTreasure(World& world, Player& member) {
    // The level of the gifts at this moment counts, not the one at which the treasure was gained.
    const Value& row = treasureRow(world, allianceOf(world, member.alliance()));
    Value won = Value::list();
    for (const char* part : {"reward1", "reward2", "reward3", "reward4"}) {
        const Value drawn = draw(world, row[part]);
        for (const Value& goods : drawn.items()) won.push(goods);
    }
    --giftsOf(member).treasures;
    give(world, member, won);
    updateGiftRedDots(world, member);
    return won;
}

void updateGiftRedDots(World& world, Player& member) {
    const GiftBox& box = giftsOf(member);
    // A set, so that open gifts of qualities 3, 1 and 3 give the tabs 1 and 3, each once and in
    // order.
    std::set<std::int64_t> tabs;
    for (const Gift& gift : box.gifts)
        if (gift.open(world.now())) tabs.insert(world.table("guild_gift")[gift.kind].integer("quality"));
    Value open = Value::list();
    for (std::int64_t tab : tabs) open.push(tab);
    setRedDot(world, member, "guild_gift", open.empty() ? Value(0) : open);
    setRedDot(world, member, "guild_super_gift", box.treasures > 0 ? 1 : 0);
}

void addGifts(World& world, Player& player, const Value& seed) {
    for (const Value& wanted : seed["gifts"].items()) {
        // The age puts the gift into the past, so it may have run out already.
        addGift(world, player, wanted.text("kind"), world.now() - wanted.num("age"));
        Gift& gift = giftsOf(player).gifts.back();
        if (wanted.boolean("claimed")) gift.rewards = contentOf(world, gift.kind);
    }
    giftsOf(player).treasures = seed.integer("treasures");
    // Needed once more, since `addGift` set the dots before the gift was marked as claimed and the
    // treasures were counted.
    updateGiftRedDots(world, player);
}

// Times go out in whole seconds, and what is left never falls below 0: 3.7 seconds become 3, and a
// gift long past its end shows 0.
Value giftList(World& world, Player& member) {
    const GiftBox& box = giftsOf(member);
    const Value alliance = allianceOf(world, member.alliance());
    Value gifts = Value::list();
    for (const Gift& gift : box.gifts)
        gifts.push(Value::map({{"instance_id", gift.id},
                               {"config_id", gift.kind},
                               {"status", statusOf(world, gift)},
                               {"lefttime", std::max(0.0, std::floor(gift.end - world.now()))},
                               {"create_time", std::floor(gift.created)},
                               {"rewards", gift.rewards}}));
    return Value::map({{"gifts", gifts},
                       {"gift_exp", alliance.num("gift_points")},
                       {"gift_level", alliance.integer("gift_level", 1)},
                       {"super", Value::map({{"level", treasureLevel(alliance)},
                                             {"value", alliance.num("key_points")},
                                             {"status", box.treasures > 0 ? 1 : 0}})}});
}

}  // namespace dev
