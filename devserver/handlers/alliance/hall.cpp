// The alliance's hall: who holds its titles, and what it owns.
#include "app/rules/duration.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/store.h"

namespace dev {

namespace {

Value figureOf(const Player& member) {
    Value worn = Value::list();
    // Only costumes with status 1 count as worn. When there are none, the key "fashion_ids" is
    // left out instead of holding an empty list.
    for (const auto& [id, costume] : member.fashion.entries())
        if (costume.integer("status") == 1) worn.push(costume["config_id"]);
    Value figure = Value::map(
        {{"role_name", member.status["nickname"]}, {"gender", member.status.integer("gender", 1)}});
    if (!worn.items().empty()) figure.set("fashion_ids", worn);
    return figure;
}

}  // namespace

// The leader stands at place 0, whoever bears a title at the title's number.
Answer api::get_guild_title_fashions(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    Value places = Value::map();
    for (Player* member : membersOf(world, player.alliance())) {
        const Office& office = officeOf(*member);
        // The two tests are independent, so a leader with title 3 appears at both "0" and "3".
        // Places without a holder are absent from the map.
        if (office.level == app::rules::OFFICIAL_LEVEL::LEADER) places.set("0", figureOf(*member));
        if (office.title != 0) places.set(std::to_string(office.title), figureOf(*member));
    }
    return places;
}

Answer api::get_guild_res(World& world, Player& player, const Value&) {
    const std::int64_t alliance = player.alliance();
    if (alliance == 0) return noAlliance();
    // Must come before the stock is read below, or the amounts would lack the income received
    // here.
    receiveIncome(world, alliance);
    const Value owned = allianceOf(world, alliance)["res"], most = mostStored(world, alliance),
                income = incomeOf(world, alliance);
    Value store = Value::map(
        {{"guild_coin", owned.num("coin")}, {"guild_consume_recodes", spendingsOf(world, alliance)}});
    // The limits decide which resources are listed, so one without a limit gets no fields here;
    // the coins are set apart above. Income is per minute and the reply wants it per second: 120
    // becomes 2.
    for (const auto& [name, limit] : most.entries()) {
        const std::string field = "guild_" + name.toText();
        store.set(field, owned.num(name));
        store.set(field + "_max", limit);
        store.set(field + "_increase", income.num(name) / app::rules::MINUTE);
    }
    return store;
}

}  // namespace dev
