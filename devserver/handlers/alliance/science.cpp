// Alliance science: gifts of the members, research, and the skills that officials set off.
#include <cmath>

#include "app/rules/alliance.h"
#include "app/rules/common_rows.h"
#include "app/rules/currencies.h"
#include "app/rules/duration.h"
#include "app/rules/effects.h"
#include "app/rules/goods.h"
#include "devserver/handlers/alliance/permit.h"
#include "devserver/handlers/api.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/alliance/store.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/map/mines.h"
#include "devserver/world/players/bonuses.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/tasks.h"

namespace dev {

namespace {

using app::rules::OFFICIAL_LEVEL::OFFICIAL;

std::int64_t secondsLeft(const World& world, double end) {
    return static_cast<std::int64_t>(std::max(0.0, std::ceil(end - world.now())));
}

// is_upgrading comes from the same rounded time as research_left_time, so the two can't disagree.
// An end in the past reads as no research running.
Value technologyState(const World& world, std::int64_t id, const AllianceScience::Technology& technology) {
    const std::int64_t left = secondsLeft(world, technology.end);
    return Value::map({{"config_id", std::to_string(id)},
                       {"level", technology.level},
                       {"donate_point", technology.points},
                       {"research_left_time", left},
                       {"is_upgrading", left > 0 ? 1 : 0}});
}

// The rest is hidden while the skill runs, because ready lies beyond over and would count both.
// With over 100 seconds away and ready 400 away it gives 100 and 0; 100 seconds later it gives 0
// and 300.
Value skillState(const World& world, const AllianceScience::Skill& skill) {
    const std::int64_t running = secondsLeft(world, skill.over);
    return Value::map({{"donate_point", skill.points},
                       {"duration_left_time", running},
                       {"cd_left_time", running > 0 ? 0 : secondsLeft(world, skill.ready)}});
}

// What the member may still give, and what the alliance wants.
Value giving(World& world, Player& player) {
    Donor& donor = donorOf(world, player);
    const Donor::Day& today = donor.day.today(world);
    Value state = Value::map({{"today_donate", today.points},
                              {"recommend", scienceOf(world, player.alliance()).recommend},
                              {"donate_price", today.price()},
                              {"donate_count", donor.chances}});
    // The key is left out when no time for a fresh chance is set, so its absence is not the same
    // as 0 seconds.
    if (donor.next > 0) state.set("next_fresh_left", secondsLeft(world, donor.next));
    return state;
}

// Takes the gift and hands out what it brings; gives the points for the technology or the skill.
std::optional<double> takeGift(World& world, Player& player, bool byCrystal, const Value& goods, int gift) {
    Donor& donor = donorOf(world, player);
    // Only gifts of goods need a chance; a crystal gift goes through with none left. An empty
    // result stands both for this and for a failed payment, and the callers answer both with
    // tooPoor.
    if (!byCrystal && donor.chances <= 0) return {};
    // The crystal price is read before countGift hears of this gift. Goods arrive as a single
    // entry and are wrapped, since pay takes a list of entries.
    const Value price =
        byCrystal ? crystal(static_cast<double>(donor.day.today(world).price())) : Value::list({goods});
    // Nothing has been handed out or counted yet, so a payment that fails leaves no trace of the
    // gift.
    if (!pay(world, player, price)) return {};
    double points = 0;
    // Cultivation and charge entries are summed and returned for the caller to book on the
    // technology or skill; the player receives the other rewards. A row with 10 cultivation and
    // one item returns 10 and gives the item.
    for (const auto& reward : app::rules::readGoodsList(world.table("guild_common")[gift]["common"]))
        if (reward.id == app::rules::CULTIVATION || reward.id == app::rules::CHARGE)
            points += static_cast<double>(reward.count);
        else
            give(world, player, Value::list({reward.value()}));
    countDeed(player, Deed::Donate);
    countGift(world, player, byCrystal, static_cast<std::int64_t>(points));
    return points;
}

// A tech_id taken apart, together with the table row of that level.
struct Step {
    std::int64_t id = 0, level = 0;
    Value row;
};

// The next level of a technology that nothing keeps from being worked on.
std::optional<Step> stepNamed(World& world, Player& player, const Value& args) {
    // The key packs id and level as id * 100 + level: 1203 means technology 12 at level 3. The
    // level therefore has to stay below 100.
    const std::int64_t key = args.integer("tech_id");
    const Step step{key / 100, key % 100, guildTechRow(world, key / 100, key % 100)};
    const AllianceScience& science = scienceOf(world, player.alliance());
    // Looks up with find, so an id from the client that the alliance doesn't have adds no entry.
    const auto known = science.technologies.find(step.id);
    // Only the level right above the present one passes. At level 2 a request for 3 is accepted,
    // while an outdated one for 2 or a jump to 4 is not.
    const bool next = known != science.technologies.end() && known->second.level + 1 == step.level;
    // The test of next has to come first: known may be the end iterator, and only next proves that
    // it can be read. An end in the future means that the research is still running.
    if (!next || known->second.end > world.now() || !mayBeginLevel(world, science, step.id, step.level))
        return {};
    return step;
}

Answer tooLate() { return refuse(REFUSAL::DONATED, "仙门秘术已有变化，请稍后再试"); }
Answer officialsOnly() { return refuse(621, "仅掌门与护法可以进行此操作"); }

}  // namespace

Answer api::get_guild_techs(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    Value states = Value::map(), answer = giving(world, player);
    for (const auto& [id, technology] : scienceOf(world, player.alliance()).technologies)
        states.set(std::to_string(id), technologyState(world, id, technology));
    answer.set("tech_res", states);
    return answer;
}

Answer api::donate_guild_tech(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const auto step = stepNamed(world, player, args);
    if (!step) return tooLate();
    // stepNamed has proved that this entry exists, so the brackets add nothing. It is a reference,
    // and the sum below lands in the alliance's record.
    double& points = scienceOf(world, player.alliance()).technologies[step->id].points;
    // The need is checked before the gift and the sum is not capped afterwards. With a need of 100
    // and 95 there, a gift of 10 makes 105, and the next gift is refused.
    if (points >= step->row.num("tech_number")) return tooLate();
    const auto gift = takeGift(world, player, args.boolean("is_crystal"), step->row["donate_item"][0],
                               app::rules::GUILD_COMMON::TECHNOLOGY_GIFT);
    if (!gift) return tooPoor();
    points += *gift;
    // Called after takeGift, so that the answer shows what the member may still give once this
    // gift is counted.
    Value answer = giving(world, player);
    answer.set("donate_point", points);
    answer.set("guild_coin", allianceOf(world, player.alliance())["res"]["coin"]);
    return answer;
}

Answer api::upgrade_guild_tech(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    if (officeOf(player).level < OFFICIAL) return officialsOnly();
    const auto step = stepNamed(world, player, args);
    if (!step) return tooLate();
    const auto& technology = scienceOf(world, player.alliance()).technologies[step->id];
    // The points gathered by gifts only open the level; the price in need_item is paid on top, and
    // last, so that no earlier refusal costs anything.
    if (technology.points < step->row.num("tech_number")) return refuse(622, "修炼点不足");
    if (!pay(world, player, step->row["need_item"])) return refuse(623, "仙门积分不足");
    recordSpending(world, player, step->row["need_item"], "开始研究", step->row.text("name"));
    researchTogether(world, player.alliance(), step->id, step->row.num("need_time"));
    // technology is a reference, so the state is built from the record as it stands after
    // researchTogether.
    return technologyState(world, step->id, technology);
}

Answer api::official_set_recommend_tech(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    if (officeOf(player).level < OFFICIAL) return officialsOnly();
    AllianceScience& science = scienceOf(world, player.alliance());
    // The suffix tells the two sorts apart: "12_1" is technology 12 and "12_2" is skill 12.
    // Comparing the whole text with one rebuilt from the number turns away "12", "012_1" and
    // "12_1x", so that only the plain form is stored.
    const std::string wanted = args.text("tech_id");
    const std::int64_t id = Value(wanted.substr(0, wanted.find('_'))).integer();
    const bool known = wanted == std::to_string(id) + "_1"   ? science.technologies.contains(id)
                       : wanted == std::to_string(id) + "_2" ? world.table("guild_skill")[id].isMap()
                                                             : false;
    if (!known) return wrongArguments();
    science.recommend = wanted;
    return Value(wanted);
}

// --- skills

Answer api::get_guild_skill(World& world, Player& player, const Value&) {
    if (player.alliance() == 0) return noAlliance();
    Value states = Value::map(), answer = giving(world, player);
    // Goes through the rows of the table and not the alliance's own records, so a skill that
    // nobody has given to yet is listed too.
    for (const std::string& id : world.table("guild_skill").keys())
        states.set(id, skillState(world, scienceOf(world, player.alliance()).skills[Value(id).integer()]));
    answer.set("guild_skill", states);
    return answer;
}

Answer api::donate_guild_skill(World& world, Player& player, const Value& args) {
    if (player.alliance() == 0) return noAlliance();
    const std::int64_t id = args.integer("skill_id");
    const Value& row = world.table("guild_skill")[id];
    AllianceScience& science = scienceOf(world, player.alliance());
    // A skill shares its id with a technology and takes gifts only once that technology has
    // reached level 1.
    if (!row.isMap() || science.technologies[id].level == 0) return wrongArguments();
    AllianceScience::Skill& skill = science.skills[id];
    // ready is set past the end of the run, so this one test covers both the time the skill works
    // and the time it rests.
    if (skill.ready > world.now() || skill.points >= row.num("skill_point")) return tooLate();
    const auto gift = takeGift(world, player, args.boolean("is_crystal"), row["need_item"][0],
                               app::rules::GUILD_COMMON::SKILL_GIFT);
    if (!gift) return tooPoor();
    // Capped here, unlike the points of a technology: with a need of 100 and 95 there, a gift of
    // 10 makes 100. The giver's rewards and the count of the gift are not cut down.
    skill.points = std::min(skill.points + *gift, row.num("skill_point"));
    Value answer = giving(world, player);
    answer.set("donate_point", skill.points);
    answer.set("daily_donate", answer["today_donate"]);
    return answer;
}

// It works for everybody in the alliance, then rests.
Answer api::activate_guild_skill(World& world, Player& player, const Value& args) {
    // Index of the duration within an effect entry; the loop below writes the running time there.
    constexpr int duration = 5;
    if (player.alliance() == 0) return noAlliance();
    if (officeOf(player).level < OFFICIAL) return officialsOnly();
    const std::int64_t id = args.integer("skill_id");
    const Value& row = world.table("guild_skill")[id];
    if (!row.isMap()) return wrongArguments();
    AllianceScience& science = scienceOf(world, player.alliance());
    AllianceScience::Skill& skill = science.skills[id];
    if (skill.ready > world.now()) return tooLate();
    if (skill.points < row.num("skill_point")) return refuse(625, "充能点不足");

    const std::int64_t level = science.technologies[id].level;
    const Value& technology = guildTechRow(world, id, level);
    Value bonuses = Value::list();
    for (const Value& effect : technology["effect"].items()) {
        // This skill applies just the effect whose third field matches the client's skill_index.
        // Other skills apply all the effects of their row.
        if (id == app::rules::SKILL_OF_FOUR && effect[2] != args["skill_index"]) continue;
        // Cloned, because the entry belongs to the shared table and the duration must not be
        // written into it.
        Value bonus = effect.clone();
        bonus.set(duration, row.num("duration_time") * app::rules::HOUR);
        bonuses.push(bonus);
    }
    // Comes before the points are spent, so a skill_index that matches nothing costs the alliance
    // no charge.
    if (bonuses.empty()) return wrongArguments();
    skill.points = 0;
    // The table counts in hours. With a duration of 2 and a rest of 10 the skill is over in 2
    // hours and ready in 12, because the rest starts when the run ends.
    skill.over = world.now() + row.num("duration_time") * app::rules::HOUR;
    skill.ready = skill.over + row.num("cd_time") * app::rules::HOUR;
    // over was set just above, so the last argument is the whole run, the same span that the
    // bonuses carry.
    summonMines(world, player.alliance(), changed(Measure::SummonedMines, 0, bonuses),
                skill.over - world.now());
    // Packs id and level in the same way as tech_id, so skill 12 at level 3 becomes 1203.
    const Value source = Value::list({app::rules::GOODS_TYPE::TYPE_GUILD_TECH, id * 100 + level, 1});
    // Belongs to the official who set the skill off: each mail names that player, not the one who
    // receives it.
    const Value& status = player.status;
    for (Player* member : membersOf(world, player.alliance())) {
        for (const Value& bonus : bonuses.items())
            startBonus(world, *member, bonus, source, app::rules::ORIGIN::ALLIANCE_SKILL);
        tellBonuses(world, *member);
        sendMail(world, *member,
                 Value::map({{"subcategory", EMSG_SUB_CAT::ALLIANCE_SKILL},
                             {"title", "仙门技能"},
                             {"subject", technology.text("name") + "已生效"},
                             {"body_j", Value::map({{"skill", technology["name"]},
                                                    {"skill_id", id},
                                                    {"skill_level", level},
                                                    {"role_name", status["nickname"]},
                                                    {"role_id", player.id},
                                                    {"avatar", status["avatar"]},
                                                    {"icon_frame", status["icon_frame"]}})}}));
    }
    return skillState(world, skill);
}

}  // namespace dev
