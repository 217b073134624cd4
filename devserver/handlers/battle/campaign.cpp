// The story campaign: its map, its chapters and their battles.
#include "devserver/world/battle/campaign.h"

#include <algorithm>

#include "devserver/handlers/api.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/status.h"
#include "devserver/world/players/tasks.h"

namespace dev {

namespace {

// Shows how far a player has come in the campaign, hands out the daily rewards of passed chapters
// and runs the battles for new ones. All of it works on the player's `Campaign`: the chapters
// passed, the teams and the current attempt. Creating the teams fights the whole chapter at once
// and stores the outcome as the attempt. The client then fetches the stored battles by index, and
// only its confirmation turns a win into stars, rewards and progress.
constexpr int FETCHED = 2, WAITS = 0;

Answer noAttempt() { return refuse(310, "这场战斗已经结束"); }

// None for a stage that the player has not reached.
Value stageRecord(const Campaign& campaign, const Value& stage) {
    const Value& chapters = stage["chapter_detail"];
    // One step ahead is open: with chapter 7 as the highest passed, a stage that begins with 8 is
    // shown and one that begins with 9 is not.
    if (chapters[0].integer() > highestPassed(campaign) + 1) return {};
    int stars = 0;
    for (const Value& chapter : chapters.items())
        if (auto passed = campaign.passed.find(chapter.integer()); passed != campaign.passed.end())
            stars += passed->second.star;
    // The total also counts chapters not yet passed, so it is what the stage can give, not what
    // has been played.
    return Value::map({{"star", stars}, {"total", chapters.size() * Campaign::CONDITIONS}});
}

Value chapterRecord(const World& world, Campaign::Chapter& chapter) {
    Value cond = Value::list();
    for (const int kept : chapter.cond) cond.push(kept);
    return Value::map({{"star", chapter.star},
                       {"cond", cond},
                       {"day_r_status", hasDailyReward(world, chapter) ? WAITS : FETCHED}});
}

// Two parallel lists: the leader at an index belongs to the slots at the same index.
Value teamsOf(const Campaign& campaign) {
    Value queue = Value::list(), leaders = Value::list();
    for (const Team& team : campaign.teams) {
        queue.push(slotsOf(team));
        leaders.push(team.leader);
    }
    return Value::map({{"queue", queue}, {"queue_li", leaders}});
}

}  // namespace

// --- the map

Answer api::chapter_total_list(World& world, Player& player, const Value&) {
    Campaign& campaign = player.part<Campaign>();
    const Table &volumes = world.table("chapter_total"), &stages = world.table("stage_total");
    Value open = Value::map();
    for (const std::string& volume : volumes.keys()) {
        Value records = Value::map();
        for (const Value& stage : volumes[volume]["stage"].items())
            if (Value record = stageRecord(campaign, stages[stage.integer()]); record.isMap())
                records.set(stage.text(), record);
        // A volume appears once at least one of its stages is reached.
        if (!records.empty()) open.set(volume, records);
    }
    // `reward` is the reverse of the red dot: 0 while the dot is set, 1 otherwise. It is only as
    // fresh as the last update of the dots.
    return Value::map({{"chapter", open},
                       {"max_pass_chapter_id", highestPassed(campaign)},
                       {"reward", player.redDots.integer("miss_daily_reward") ? 0 : 1}});
}

// `chapter_id` names a stage.
Answer api::mission_list(World& world, Player& player, const Value& args) {
    Campaign& campaign = player.part<Campaign>();
    const Value& stage = world.table("stage_total")[args.integer("chapter_id")];
    if (!stage.isMap()) return wrongArguments();
    Value records = Value::map();
    // Chapters without a record haven't been passed; they are left out rather than sent with 0
    // stars.
    for (const Value& chapter : stage["chapter_detail"].items())
        if (auto passed = campaign.passed.find(chapter.integer()); passed != campaign.passed.end())
            records.set(chapter.text(), chapterRecord(world, passed->second));
    return records;
}

// Of one chapter, or of all for 0: a reward for each star that was ever earned.
Answer api::mission_daily_reward(World& world, Player& player, const Value& args) {
    const std::int64_t wanted = args.integer("mid");
    Value rewards = Value::list();
    // Taken by reference, since the mark for today has to stay in the player's record.
    for (auto& [id, chapter] : player.part<Campaign>().passed) {
        if ((wanted != 0 && wanted != id) || !hasDailyReward(world, chapter)) continue;
        chapter.rewarded.today(world) = true;
        // The rewards add up: a chapter with 2 stars brings the goods of `reward1` and `reward2`.
        for (int star = 1; star <= chapter.star; ++star)
            for (const Value& goods :
                 world.table("star_reward")[id][eng::Key("reward" + std::to_string(star))].items())
                rewards.push(goods);
    }
    if (rewards.empty()) return refuse(311, "没有可领取的奖励");
    give(world, player, rewards);
    updateCampaignRedDots(world, player);
    // The marks hold for one day, so the dots are worked out again when the next begins. The
    // callback keeps references: world and player must live until then.
    world.time.at(static_cast<double>(nextDay(world.second())),
                  [&world, &player] { updateCampaignRedDots(world, player); });
    return Value::map({{"rewards", rewards}});
}

// --- its teams

Answer api::mission_team_list(World&, Player& player, const Value&) {
    return teamsOf(player.part<Campaign>());
}

Answer api::mission_team_create(World& world, Player& player, const Value& args) {
    const std::int64_t chapter = args.integer("chapter_id");
    const Value& wishes = args["queue"];
    if (!isChapterOpen(world, player, chapter)) return refuse(312, "关卡尚未开启");
    if (static_cast<std::int64_t>(wishes.size()) > world.table("chapter")[chapter].integer("queue_max"))
        return wrongArguments();
    // The teams gather here first; one bad wish refuses the whole request and leaves the old teams
    // and attempt untouched.
    std::vector<Team> teams;
    for (int at = 0; at < static_cast<int>(wishes.size()); ++at) {
        const std::optional<Team> team = wishedTeam(player, wishes[at], args["queue_li"][at].integer());
        if (!team) return wrongArguments();
        teams.push_back(*team);
    }
    // Single teams may be empty, but not all of them, and no card may serve in two.
    const bool anybody = std::ranges::any_of(teams, [](const Team& team) { return !team.cards.empty(); });
    if (!anybody || sharesCards(teams)) return wrongArguments();
    Campaign& campaign = player.part<Campaign>();
    campaign.teams = teams;
    // The fight is decided here. Whatever attempt was still unconfirmed is replaced.
    campaign.attempt = fightChapter(world, player, chapter);
    return teamsOf(campaign);
}

Answer api::mission_team_delete(World&, Player& player, const Value& args) {
    Campaign& campaign = player.part<Campaign>();
    const std::int64_t number = args.integer("index");
    if (number < 1 || number > std::ssize(campaign.teams)) return wrongArguments();
    // The index counts from 1, so 2 empties `teams[1]`. The team is emptied, not removed, and the
    // others keep their numbers.
    campaign.teams[number - 1] = {};
    return teamsOf(campaign);
}

// --- its battles

Answer api::mission_team_battle(World&, Player& player, const Value& args) {
    const Campaign::Attempt& attempt = player.part<Campaign>().attempt;
    const std::int64_t index = args.integer("index");
    if (attempt.chapter == 0 || attempt.chapter != args.integer("mid")) return noAttempt();
    // Unlike the teams, battles are counted from 0.
    if (index < 0 || index >= std::ssize(attempt.battles)) return wrongArguments();
    // A copy, so that `total` and `current` don't end up in the stored battle.
    Value battle = attempt.battles[index].clone();
    battle.set("total", attempt.battles.size());
    battle.set("current", index);
    return battle;
}

Answer api::get_temple_battle_log(World& world, Player&, const Value& args) {
    const auto& kept = world.part<KeptBattles>().byId;
    const auto found = kept.find(args.text("battle_log_id"));
    return found == kept.end() ? refuse(313, "战报已经过期") : Answer(found->second);
}

// The player has seen the end: now it counts.
Answer api::mission_battle_makesure(World& world, Player& player, const Value& args) {
    Campaign& campaign = player.part<Campaign>();
    // Taking the attempt out before anything else makes it count once: a second confirmation finds
    // chapter 0 and is refused.
    const Campaign::Attempt attempt = std::exchange(campaign.attempt, {});
    if (attempt.chapter == 0 || attempt.chapter != args.integer("mid")) return noAttempt();
    Value rewards = Value::list();
    // One star for each condition met: 1, 0, 1 gives two. A lost battle gives none.
    const int stars = attempt.win ? static_cast<int>(std::ranges::count(attempt.cond, 1)) : 0;
    if (attempt.win) {
        // Has to be asked before the next line, which creates the record if there is none.
        const bool first = !campaign.passed.contains(attempt.chapter);
        Campaign::Chapter& chapter = campaign.passed[attempt.chapter];
        // A worse repeat changes nothing. Stars and conditions are replaced together, so the
        // conditions are those of the best attempt.
        if (stars > chapter.star) {
            chapter.star = stars;
            chapter.cond = attempt.cond;
        }
        if (first) rewards = world.table("star_reward")[attempt.chapter]["reward4"].clone();
        give(world, player, rewards);
        countDeed(player, Deed::PassChapter);
        updateCampaignRedDots(world, player);
        updateTaskRedDots(world, player);
    }
    Value cond = Value::list();
    // After a defeat all conditions are reported as 0, even those met on the way.
    for (const int kept : attempt.cond) cond.push(attempt.win ? kept : 0);
    return Value::map({{"win", attempt.win}, {"star", stars}, {"cond", cond}, {"rewards", rewards}});
}

}  // namespace dev
