// The activities that run for a time. There is one, the lucky wheel, in rounds of some days.
#include <optional>
#include <set>

#include "app/rules/discount.h"
#include "app/rules/duration.h"
#include "devserver/handlers/api.h"
#include "devserver/world/daily.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/town/buildings.h"

namespace dev {

namespace {

// The world begins on the day on which the first round opens.
struct Rounds {
    // In world seconds; 0 until presentRound is first asked, which then fixes it.
    std::int64_t serverOpened = 0;
};

// Worked out afresh from the table and the clock whenever it is asked for, so no step is needed to
// open or close a round.
struct Round {
    std::int64_t id = 0, end = 0;  // 0: none runs
    std::string pool;
};

// Turns the day numbers of the table into moments counted from serverOpened, and returns the first
// row that is running and has a pool.
Round presentRound(World& world) {
    const Table& rows = world.table("activity_1");
    auto& opened = world.part<Rounds>().serverOpened;
    // Places the opening so that the first row starts now. If that row opens on day 3, the opening
    // is set three days back, and start below comes out as the present second.
    if (opened == 0) opened = world.second() - rows["1"].integer("server_open_time") * app::rules::DAY;
    for (const std::string& key : rows.keys()) {
        const Value& row = rows[key];
        const std::int64_t start = opened + row.integer("server_open_time") * app::rules::DAY;
        const std::int64_t end = start + row.integer("duration_time") * app::rules::DAY;
        const std::string pool = row.text("gacha_id");
        // Both ends belong to the round. A row whose pool is not in card_team is passed over, so
        // callers that get an id above 0 can read the rules of its pool.
        if (start <= world.second() && world.second() <= end && world.table("card_team")[pool].isMap())
            return {row.integer("round_id"), end, pool};
    }
    return {};
}

// What a player has done in a round.
struct Draws {
    // The round to which all the other fields belong; drawsOf compares it with the one that runs.
    std::int64_t round = 0;
    // Moments in world seconds. Both are 0 in a new round, so the free draw and the cheaper one
    // are ready at once.
    std::int64_t nextFree = 0, nextDiscount = 0;
    Daily<std::int64_t> drawn;
    // One for every draw, kept for the whole round while drawn counts a single day.
    std::int64_t points = 0;
    std::set<std::int64_t> boxes;  // claimed, by their points
};

// Clears everything when the round has changed, including when none runs, so points and claimed
// boxes do not pass into the next round. The result refers to the player's own part, and changes
// made through it last.
Draws& drawsOf(World& world, Player& player) {
    auto& draws = player.part<Draws>();
    if (const Round round = presentRound(world); draws.round != round.id) {
        draws = {};
        draws.round = round.id;
    }
    return draws;
}

// The second and third values of the condition are a building and the level it must have.
bool mayDraw(World& world, const Player& player, const std::string& pool) {
    const Value& gate = world.table("card_team")[pool]["pre_condition"][0];
    return levelOf(player, gate[1].integer()) >= gate[2].integer();
}

// Needs a running round, as the pool is empty without one; the callers make sure of that first.
// With a daily limit of 50 and 12 draws made today, remain_point is 38.
Value stateFor(World& world, Player& player) {
    Draws& draws = drawsOf(world, player);
    const std::string pool = presentRound(world).pool;
    const Value& rules = world.table("card_team")[pool];
    const bool free = world.second() >= draws.nextFree && mayDraw(world, player, pool);
    Value boxes = Value::list();
    for (std::int64_t num : draws.boxes) boxes.push(num);
    return Value::map({{"free_time", free ? 1 : 0},
                       {"dis_time", world.second() >= draws.nextDiscount ? 1 : 0},
                       {"remain_point", rules.integer("day_maxnum") - draws.drawn.today(world)},
                       {"total_points", draws.points},
                       {"round_id", draws.round},
                       {"box_list", boxes}});
}

// The state is read here, so a caller must have booked its draws or its claimed box before
// calling.
Answer won(World& world, Player& player, const Value& rewards) {
    give(world, player, rewards);
    return Value::map({{"reward", rewards}, {"info", stateFor(world, player)}});
}

// Whether the player may take part, and asks for the wheel that runs.
std::optional<Answer> refusal(World& world, Player& player, const Value& args) {
    const Round round = presentRound(world);
    // The id must be that of the present pool, so a client that still shows an earlier wheel is
    // refused as if the activity were over.
    if (round.id == 0 || args.text("config_id") != round.pool) return refuse(140, "活动已结束");
    if (!mayDraw(world, player, round.pool)) return refuse(130, "仙府等级不足");
    return std::nullopt;
}

// Checks the round, the gate and the daily limit, then settles the price, pays, books the draws
// and at last draws the rewards. Each refusal comes before anything is booked.
Answer draw(World& world, Player& player, const Value& args, bool many) {
    if (auto refused = refusal(world, player, args)) return *refused;
    const std::string pool = presentRound(world).pool;
    const Value& rules = world.table("card_team")[pool];
    Draws& draws = drawsOf(world, player);
    const std::int64_t count = many ? rules.integer("repeat_num") : 1;
    // A reference, so the addition further down is what counts the draws.
    std::int64_t& today = draws.drawn.today(world);
    // A series is taken whole or not at all: with a limit of 50 and 45 drawn, a series of 10 makes
    // 55 and is refused.
    if (today + count > rules.integer("day_maxnum")) return refuse(141, "今日次数已用完");

    const bool free = !many && world.second() >= draws.nextFree;
    // A free draw does not count as a cheaper one, so the discount stays ready for the next single
    // draw.
    const bool cheaper = !many && !free && world.second() >= draws.nextDiscount;
    const double percentOff = many ? rules.num("discount") : cheaper ? rules.num("discount_Prop") : 0;
    const Value& one = rules["need_item"][0];
    // The table gives percent off, the rule wants the part that remains: 20 off becomes 0.8,
    // applied to the price of all draws together.
    const auto price = app::rules::discountedPrice(one[2].integer() * count, (100 - percentOff) / 100);
    if (!free && !pay(world, player, Value::list({Value::list({one[0], one[1], price})}))) return tooPoor();
    // The waiting times start anew after payment has succeeded, so a player who was too poor keeps
    // the free or cheaper draw.
    if (free) draws.nextFree = world.second() + rules.integer("free_time");
    if (cheaper) draws.nextDiscount = world.second() + rules.integer("discount_time");
    today += count;
    draws.points += count;

    Value rewards = Value::list();
    for (std::int64_t i = 0; i < count; ++i) rewards.push(drawFrom(world, pool));
    return won(world, player, rewards);
}

}  // namespace

Answer api::lucky_gacha_get_activity_list(World& world, Player&, const Value&) {
    constexpr int wheel = 1;
    Value list = Value::list();
    // The list is empty between rounds. The field duration_time carries the moment of the end, not
    // a length.
    if (const Round round = presentRound(world); round.id > 0)
        list.push(Value::map({{"activity_id", wheel}, {"duration_time", round.end}}));
    return list;
}

Answer api::lucky_gacha_get_info(World& world, Player& player, const Value&) {
    if (presentRound(world).id == 0) return refuse(140, "活动已结束");
    return stateFor(world, player);
}

Answer api::lucky_gacha_get_once_open(World& world, Player& player, const Value& args) {
    return draw(world, player, args, false);
}

Answer api::lucky_gacha_many_once_open(World& world, Player& player, const Value& args) {
    return draw(world, player, args, true);
}

Answer api::lucky_gacha_get_extra_reward(World& world, Player& player, const Value& args) {
    if (auto refused = refusal(world, player, args)) return *refused;
    const Value& box = world.table("lucky_gacha_reward")[args.text("box_id")];
    if (!box.isMap()) return wrongArguments();
    Draws& draws = drawsOf(world, player);
    if (draws.points < box.integer("num")) return refuse(142, "积分不足");
    // The claim is entered and tested in one step: insert reports false if the box was taken
    // before. It comes after the test of the points, so a claim made too early does not use up the
    // box. Points are compared and not spent.
    if (!draws.boxes.insert(box.integer("num")).second) return refuse(131, "奖励无法领取");
    return won(world, player, box["reward"]);
}

}  // namespace dev
