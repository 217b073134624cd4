/*
 * Turns a stored player into what clients are shown, in full for the player and as a short card
 * for others. The full form first brings the stored stamina up to date and then adds time and
 * combat power to a copy, so that these don't end up in the stored status.
 */
#include "devserver/world/players/status.h"

#include <cmath>

#include "app/rules/game_day.h"
#include "devserver/world/alliance/alliances.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/town/research.h"

namespace dev {

namespace {

Value combatOf(World& world, Player& player) {
    double characters = 0, buildings = 0, research = 0;
    for (const auto& [id, record] : player.characters.entries())
        characters += record["total_fight"].num("total");
    for (const auto& [id, record] : player.buildings.entries())
        buildings +=
            world.table("build_lv")[record.text("config_id") + "-" + record.text("level")].num("combat");
    for (const auto& [technology, level] : player.part<Research>().levels)
        research += technologyRow(world, technology, level).num("power");
    return Value::map({{"role", characters}, {"build", buildings}, {"personal_tech", research}});
}

}  // namespace

void recoverStamina(World& world, Player& player) {
    constexpr int pause = 360;  // seconds between two points
    // Both are handles into the stored player, so what is set on them below is kept.
    Value status = player.status, res = status["res"];
    std::int64_t next = status.integer("power_fresh_time"), power = res.integer("power");
    // The interval is worked out again only when a point is due, so a changed bonus doesn't touch
    // the wait already running.
    if (next <= world.second())
        status.set("power_internal", std::ceil(changed(world, player, Measure::StaminaSeconds, pause)));
    // With an interval of 0 the loop would fill the stamina in one go.
    const std::int64_t interval = std::max<std::int64_t>(1, status.integer("power_internal"));
    // One point for each interval gone by: with `next` at 100, an interval of 60 and the time 230,
    // points fall at 100, 160 and 220, and `next` becomes 280.
    for (; power < status.integer("power_max") && next <= world.second(); next += interval) ++power;
    // While full, the next point stays a whole interval ahead, so time spent full isn't credited
    // later. This needs a call before stamina is spent.
    if (power >= status.integer("power_max")) next = world.second() + interval;
    res.set("power", power);
    status.set("power_fresh_time", next);
}

Value statusOf(World& world, Player& player) {
    recoverStamina(world, player);
    Value status = player.status.clone();
    status.set("role_id", player.id);
    status.set("server_time", world.second());
    status.set("timezone", app::rules::ZONE);
    status.set("oclock", nextDay(world.second()));
    status.set("fight_combat", combatOf(world, player));
    status.set("fashion_count", static_cast<std::int64_t>(player.fashion.size()));
    return status;
}

Value userOf(World& world, const Player& player) {
    const Value& status = player.status;
    Value user = Value::map({{"uid", std::to_string(player.id)},
                             {"name", status["nickname"]},
                             {"lv", status["level"]},
                             {"ico", status.text("avatar")},
                             {"frame", status.text("icon_frame")},
                             {"vip", status["vip"]["level"]}});
    const Value alliance = allianceOf(world, player.alliance());
    if (alliance.isMap())
        user.set("guild_base", Value::map({{"id", alliance["id"]}, {"short_name", alliance["short_name"]}}));
    return user;
}

}  // namespace dev
