// Player cards, what players change about themselves, and how the members of an alliance compare.
#include <cmath>

#include "app/rules/combat_power.h"
#include "app/rules/common_rows.h"
#include "app/rules/text_util.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/alliance/treasure.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/newcomer.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/tasks.h"

namespace dev {

namespace {

// Of the rows of "player_icon" and "player_icon_frame" every player has the first ones.
constexpr std::int64_t PORTRAITS = 8, FRAMES = 9;

// Only the number of all kills is kept. Half of them were of the lowest stratum, half of the rest of the next
// …
Value killsByStratum(std::int64_t all) {
    constexpr int strata = 5;
    Value kills = Value::map();
    for (int stratum = 1; stratum <= strata; ++stratum) {
        const std::int64_t here = stratum == strata ? all : (all + 1) / 2;
        kills.set("stratum" + std::to_string(stratum), here);
        all -= here;
    }
    return kills;
}

Answer rename(World& world, Player& player, const std::string& name) {
    constexpr std::string_view token = "2908";
    constexpr int widest = 12;
    if (app::util::isInvisible(name)) return refuse(120, "名称不能为空");
    if (app::util::truncateStringByMaxByte(name, widest) != name) return refuse(121, "名称过长");
    if (world.playerNamed(name)) return refuse(122, "该名称已被使用");
    const Value byToken = listOf(Goods::Item, std::string(token), 1);
    const Value byCrystal =
        Value::list({world.table("role_common")[app::rules::ROLE_COMMON::NAME_PRICE]["common"]});
    const bool first = isNameless(world, player);  // no crystal is asked for it
    if (!pay(world, player, byToken) && !first && !pay(world, player, byCrystal)) return tooPoor();
    player.status.set("nickname", name);
    player.status.set("show_name", name);
    return {};
}

Answer wear(Player& player, eng::Key what, std::int64_t id, std::int64_t owned) {
    if (id < 1 || id > owned) return refuse(123, "尚未解锁");
    player.status.set(what, id);
    return {};
}

}  // namespace

Answer api::profile_index(World& world, Player&, const Value& args) {
    Player* shown = world.player(args.integer("role_id"));
    if (!shown) return refuse(124, "玩家不存在");
    const Value status = statusOf(world, *shown);
    Value card = Value::map({{"kill", killsByStratum(status.integer("kill_num"))}});
    for (const char* field :
         {"role_id", "nickname", "avatar", "icon_frame", "fashion_count", "fight_combat", "kill_num"})
        card.set(field, status[field]);
    const Value alliance = allianceOf(world, shown->alliance());
    card.set("guild_name", alliance["name"]);
    card.set("guild_short_name", alliance["short_name"]);
    card.set("daily_building_coin", builtToday(world, *shown));
    return card;
}

// Whoever has no alliance may look, too, and isn't led away to join one as by noAlliance().
Answer api::guild_ranking_list(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return refuse(125, "尚未加入仙门");
    Value members = Value::list();
    for (Player* member : membersOf(world, player.alliance())) {
        const Value status = statusOf(world, *member);
        const std::int64_t level = status.integer("level");
        Value user = userOf(world, *member);
        user.set("all_fight", app::rules::combatPower(status["fight_combat"]));
        // What members did before the server began grows with the time that they have played.
        members.push(Value::map({{"user", user},
                                 {"kill", killsByStratum(status.integer("kill_num"))},
                                 {"donate", level * 120 + donorOf(world, *member).total},
                                 {"build_time", level * 900 + std::floor(member->part<Merits>().building)},
                                 {"help_count", level * 3 + member->part<Merits>().helps}}));
    }
    return members;
}

Answer api::update_role(World& world, Player& player, const Value& args) {
    if (args.has("nickname")) return rename(world, player, args.text("nickname"));
    if (args.has("avatar")) {
        const Answer answer = wear(player, "avatar", args.integer("avatar"), PORTRAITS);
        if (answer.status == 0) countDeed(player, Deed::ChoosePortrait);
        return answer;
    }
    if (args.has("icon_frame")) return wear(player, "icon_frame", args.integer("icon_frame"), FRAMES);
    return wrongArguments();
}

}  // namespace dev
