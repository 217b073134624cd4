// The hot spring, in which tired characters recover.
#include "devserver/world/town/hot_spring.h"

#include "app/rules/building_kinds.h"
#include "app/rules/goods.h"
#include "app/rules/hot_spring.h"
#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/goods/prices.h"
#include "devserver/world/players/tasks.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

// Lets tired characters regain vigour in baths that take time, goods or crystal. A character
// bathes as long as HotSpring::baths has an entry for it, and that decides the way through most of
// the code: hotspring_soak starts a bath, or ends a running one for crystal, hotspring_fast
// shortens it with items, and hotspring_complate fetches the bathers. The chosen position is kept
// apart from the bath, in places. The quote of hotspring_fast_info and the charge both come from
// priceAtOnce.
bool bathes(Player& player, const std::string& character) {
    return player.part<HotSpring>().baths.contains(character);
}

// What so many points cost the player with all discounts.
Value costsOf(World& world, const Player& player, const Treatment& treatment, std::int64_t points) {
    const std::int64_t off = world.table("vip")[player.status["vip"].text("level")].integer("treat_resource");
    Value list = Value::list();
    // The discount goes onto the costs of a single point, and the result is then multiplied by the
    // points. The other order could round differently.
    for (const auto& cost :
         app::rules::times(app::rules::pointCosts(app::rules::readGoodsList(treatment.costs), off), points))
        list.push(cost.value());
    return list;
}

double priceAtOnce(World& world, Player& player, const std::string& character, std::int64_t points) {
    // Goods for a running bath were settled when it began, so only its remaining time has a price
    // and the points play no part.
    if (bathes(player, character))
        return instantPrice(world, Value::list(), bathLeft(world, player, character));
    const Treatment treatment = treatmentOf(world, player, character);
    const Value costs = costsOf(world, player, treatment, points);
    return instantPrice(world, splitCosts(world, player, costs).missing,
                        static_cast<double>(app::rules::bathSeconds(treatment.seconds, points)));
}

// The points that a second gives. A bath goes on as it began, whatever bonuses have come or gone since.
double pointsOfSecond(Player& player, const std::string& character, const Treatment& treatment) {
    const auto& baths = player.part<HotSpring>().baths;
    const auto bath = baths.find(character);
    // Both sides give points for each second. A new bath at 12 seconds a point gives 1/12, and a
    // running one of 50 points over 600 seconds gives 1/12 as well.
    return bath == baths.end() ? 1 / treatment.seconds : bath->second.amount / bath->second.seconds;
}

Value told(World& world, Player& player, const std::string& character) {
    return Value::map(
        {{"build", buildingForClient(world, player, buildingOf(player, app::buildings::KIND_HOT_SPRING))},
         {character, batherRecord(world, player, character)}});
}

Answer finishAtOnce(World& world, Player& player, const std::string& character, const Value& args) {
    // The 0 stands for points that aren't looked at, as the character is known to be bathing here.
    const double price = priceAtOnce(world, player, character, 0);
    if (price > args.num("price", price)) return dearer();
    if (!pay(world, player, crystal(price))) return tooPoor();
    // Taking off all the time that is left brings the bath to its end.
    hastenBath(world, player, character, bathLeft(world, player, character));
    return told(world, player, character);
}

}  // namespace

Answer api::hotspring_index(World& world, Player& player, const Value&) {
    Value bathers = Value::map({{"recover_buff", Value::list()}});
    // Goes through all of the player's characters, not just those in the spring.
    for (const auto& [id, record] : player.characters.entries())
        bathers.set(id, batherRecord(world, player, id.toText()));
    return bathers;
}

Answer api::hotspring_fast_info(World& world, Player& player, const Value& args) {
    const std::string character = args.text("card_id");
    if (!player.characters.has(character)) return wrongArguments();
    const Treatment treatment = treatmentOf(world, player, character);
    const std::int64_t points = missingVigour(player, character);
    return Value::map({{"crystal", crystal(priceAtOnce(world, player, character, points))[0]},
                       {"stratum", player.characters[character]["stratum_level"]},
                       {"need_items", treatment.costs},
                       {"need_time", treatment.seconds * args.num("value")},
                       {"num", pointsOfSecond(player, character, treatment)}});
}

Answer api::hotspring_soak(World& world, Player& player, const Value& args) {
    const std::string character = args.text("card_id");
    const bool atOnce = args.integer("crystal") == 1;
    // Handled ahead of the checks for a new bath. A full spring, for one, would otherwise refuse
    // to finish a bath that is already in it.
    if (bathes(player, character) && atOnce) return finishAtOnce(world, player, character, args);
    // No more is treated than is missing: asking for 80 with 30 missing gives 30. With nothing
    // missing the points are 0 and the request is refused.
    const std::int64_t points = std::min(countOf(args["value"]), missingVigour(player, character));
    if (points <= 0 || player.characters[character].integer("status") != 0) return wrongArguments();
    if (std::ssize(player.part<HotSpring>().baths) >= poolSize(world, player)) return refuse(188, "灵泉已满");

    const Treatment treatment = treatmentOf(world, player, character);
    const Value costs = costsOf(world, player, treatment, points);
    // Worked out before the bath starts, since afterwards priceAtOnce would take the character for
    // a bather and price only the time.
    const double price = priceAtOnce(world, player, character, points);
    if (atOnce && price > args.num("price", price)) return dearer();
    // Split before any payment, while the player's goods are still those that the price was based
    // on.
    const Value there = splitCosts(world, player, costs).there;
    if (!pay(world, player, atOnce ? crystal(price) : costs)) return tooPoor();
    // The crystal paid for the missing goods and the time, and now the goods that were there
    // follow. They come second so that a failed crystal payment takes nothing.
    if (atOnce) pay(world, player, there);
    const auto seconds = static_cast<double>(app::rules::bathSeconds(treatment.seconds, points));
    player.part<HotSpring>().places[character] = args.text("position");
    startBath(world, player, character, static_cast<double>(points), seconds);
    // A bath bought at once starts like any other and is then shortened by its full length, so
    // both kinds run through the same steps.
    if (atOnce) hastenBath(world, player, character, seconds);
    // The deed counts when the bath begins, not when the character is fetched.
    countDeed(player, Deed::RecoverVigour, static_cast<double>(points));
    return told(world, player, character);
}

Answer api::hotspring_change_position(World&, Player& player, const Value& args) {
    const std::string character = args.text("character_id");
    if (!bathes(player, character)) return wrongArguments();
    player.part<HotSpring>().places[character] = args.text("position");
    return {};
}

Answer api::hotspring_complate(World& world, Player& player, const Value&) {
    return Value::map({{"reward", fetchBathers(world, player)}});
}

Answer api::hotspring_fast(World& world, Player& player, const Value& args) {
    const std::string character = args.text("card_id");
    const std::int64_t num = countOf(args["num"]);
    const double seconds = speedUpSeconds(world, args.text("config_id")) * static_cast<double>(num);
    // No time left covers both a character that isn't bathing and one whose bath is over, so no
    // item is spent on either.
    if (bathLeft(world, player, character) <= 0 || seconds <= 0) return wrongArguments();
    if (!pay(world, player, listOf(Goods::Item, args["config_id"], static_cast<double>(num))))
        return tooPoor();
    // Must come before the bath is shortened, as it reads the time left. Only time really saved
    // counts: 900 seconds of items on a bath with 400 left count as 400.
    countDeed(player, Deed::HastenBaths, std::min(seconds, bathLeft(world, player, character)));
    hastenBath(world, player, character, seconds);
    return Value::map({{"hots", batherRecord(world, player, character)}});
}

}  // namespace dev
