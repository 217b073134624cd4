// Whoever asks, the server itself looks whether they may.
#include <gtest/gtest.h>

#include "devserver/world/alliance/alliances.h"
#include "devserver/world/alliance/science.h"
#include "devserver/world/goods/goods.h"
#include "devserver/world/players/mailbox.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/status.h"
#include "tests/devserver/client.h"

namespace {

// Each test starts with a fresh server and the player of the "early" session. Requests go through
// ask() as that player, while offices, applications and memberships are changed straight in the
// server's world.
struct AlliancesOfTheServer : testing::Test, Play {
    std::int64_t ask(const char* api, const Value& args = Value::map()) {
        return call(api, args, token).integer("status");
    }
    dev::Player& member(const char* name) { return *server.world().playerNamed(name); }
    // Without a value only role_id is sent, so on("阿篱") names a member and on("阿篱", "level", 2)
    // also says what to do with them.
    Value on(const char* name, eng::Key field = "role_id", const Value& value = {}) {
        Value args = Value::map({{"role_id", member(name).id}});
        if (!value.isNone()) args.set(field, value);
        return args;
    }
    dev::Office& office() { return dev::officeOf(player); }

    // Must stay declared before player, whose initialiser looks the session up by this token.
    std::string token = enter("early");
    dev::Player& player = *dev::playerOfSession(server.world(), token);
};

constexpr int GOOD = 0, TOO_LOW = 605, NO_ALLIANCE = 606;

// Runs every request at all five levels. With a lowest level of 4, levels 1 to 3 must get 605 and
// levels 4 and 5 must get 0.
TEST_F(AlliancesOfTheServer, LetEachLevelDoWhatItsRightsSay) {
    struct Case {
        const char* api;
        Value args;
        int lowest;  // level
    };
    const Case cases[] = {{"guild_request_list", Value::map(), 4},
                          {"guild_delete_request", on("小满"), 4},
                          {"guild_commit_request", on("小满"), 4},
                          {"guild_delete_member", on("阿篱"), 4},
                          {"guild_set_official", on("阿篱", "level", 2), 5},
                          {"guild_set_title", on("阿篱", "title_id", 1), 5},
                          {"guild_update", Value::map({{"desc", "新公告"}}), 5},
                          {"guild_fire_cancel", Value::map(), 5}};
    for (const Case& one : cases)
        for (int level = 1; level <= 5; ++level) {
            // An accepted request uses up what it needs: the application is gone or 阿篱 has been
            // removed. Both are put back before each request, so that a refusal can only come from
            // the level.
            dev::applicantsOf(server.world(), 1)[member("小满").id] = 1;
            dev::joinAlliance(server.world(), member("阿篱"), 1);
            office().level = level;
            EXPECT_EQ(ask(one.api, one.args), level < one.lowest ? TOO_LOW : GOOD)
                << one.api << " at level " << level;
            // The request may just have let 小满 in, and a member could not serve as an applicant in
            // the next round.
            dev::leaveAlliance(server.world(), member("小满"));
        }
    // Outside an alliance the answer is 606 for each request, whatever level the office had
    // before.
    dev::leaveAlliance(server.world(), player);
    for (const Case& one : cases) EXPECT_EQ(ask(one.api, one.args), NO_ALLIANCE) << one.api;
}

TEST_F(AlliancesOfTheServer, LetAnApplicantInWhoHasNotChangedTheMind) {
    dev::leaveAlliance(server.world(), player);
    const Value asked = Value::map({{"guild_id", 2}});
    // The cancelled request has to come first, because the second round ends with the player
    // inside alliance 2.
    for (const int joined : {0, 2}) {
        EXPECT_EQ(ask("guild_add_request", asked), GOOD);
        if (joined == 0) EXPECT_EQ(ask("guild_cancel_request", asked), GOOD);
        EXPECT_EQ(player.alliance(), 0);
        // Nobody joins at the moment of asking. The answer comes with time, so a cancelled request
        // must still have brought nothing after the same 61 seconds.
        server.skip(61);
        frame();
        EXPECT_EQ(player.alliance(), joined);
    }
}

// Relies on the levels that the members have in the "early" world; no office is changed here. A
// member of another alliance is refused too, with whatever status.
TEST_F(AlliancesOfTheServer, RemoveOnlyMembersOfALowerLevel) {
    EXPECT_EQ(ask("guild_delete_member", on("白露")), TOO_LOW);
    EXPECT_EQ(ask("guild_delete_member", on("沈惊鸿")), TOO_LOW);
    EXPECT_NE(ask("guild_delete_member", on("陆行舟")), GOOD) << "of another alliance";
    EXPECT_EQ(ask("guild_delete_member", on("阿篱")), GOOD);
    EXPECT_EQ(member("阿篱").alliance(), 0);
}

TEST_F(AlliancesOfTheServer, HaveOneLeaderAndTitlesWithOneHolder) {
    // Offices are written directly, so nothing lowers the former holder of level 5 by itself; 白露
    // is set to 1 to leave the player as the one leader.
    dev::officeOf(member("白露")).level = 1;
    office().level = 5;
    // Giving title 2 to 阿篱 takes it from 沈惊鸿, who is left with 0 and is told so by the mail
    // checked at the end.
    EXPECT_EQ(ask("guild_set_title", on("阿篱", "title_id", 2)), GOOD);
    EXPECT_EQ(dev::officeOf(member("沈惊鸿")).title, 0);
    EXPECT_EQ(ask("guild_set_official", on("青崖", "level", 1)), 102) << "nobody moves themselves";
    // Handing over level 5 also lowers the one who gives it, here to 4, so there are never two
    // leaders.
    EXPECT_EQ(ask("guild_set_official", on("阿篱", "level", 5)), GOOD);
    EXPECT_EQ(dev::leaderOf(server.world(), 1), &member("阿篱"));
    EXPECT_EQ(office().level, 4);
    EXPECT_EQ(member("沈惊鸿").part<dev::Mailbox>().mails[0].integer("subcategory"), 313);
}

TEST_F(AlliancesOfTheServer, TakeOnlySoundProfiles) {
    dev::officeOf(member("白露")).level = 1;
    office().level = 5;
    // Read before the unsound requests, so a refused name that was charged for all the same would
    // show in the difference at the end.
    const double crystal = player.status["res"].num("crystal");
    // Names of two and of seven characters are refused while one of four passes below. Blank ones
    // are tried with full-width and with plain spaces.
    const std::pair<const char*, Value> unsound[] = {
        {"icon", "13_1"}, {"icon", "1_19"},           {"icon", "../x"},     {"cond", 3},
        {"name", "两字"}, {"name", "一共有七个字呀"}, {"name", "青莲剑宗"}, {"sname", "雪雪雪"},
        {"sname", "AB"},  {"name", "　　　"},         {"sname", "   "}};
    for (const auto& [field, value] : unsound)
        EXPECT_NE(ask("guild_update", Value::map({{field, value}})), GOOD) << field << " " << value.text();
    EXPECT_EQ(ask("guild_update", Value::map({{"name", "听雪小筑"}})), GOOD);
    EXPECT_EQ(ask("guild_update", Value::map({{"sname", "SNOW"}})), GOOD);
    EXPECT_EQ(crystal - player.status["res"].num("crystal"), 1000) << "two names";
}

TEST_F(AlliancesOfTheServer, EndOnceTheirDismissalHasNotBeenTakenBack) {
    dev::officeOf(member("白露")).level = 1;
    office().level = 5;
    EXPECT_EQ(ask("guild_fire"), GOOD);
    // The first round shows that taking it back really stops the end: two days later the player is
    // still a member. Only the second dismissal runs its course.
    EXPECT_EQ(ask("guild_fire_cancel"), GOOD);
    server.skip(2 * 86400);
    frame();
    EXPECT_EQ(player.alliance(), 1);
    EXPECT_EQ(ask("guild_fire"), GOOD);
    server.skip(2 * 86400);
    frame();
    EXPECT_EQ(player.alliance(), 0);
    EXPECT_EQ(member("白露").alliance(), 0);
    EXPECT_TRUE(dev::allianceOf(server.world(), 1).isNone());
}

// By day and by week, among those who are still members.
TEST_F(AlliancesOfTheServer, RankWhoGaveMostAndRewardThoseWhoGaveEnough) {
    dev::World& world = server.world();
    server.skip(app::rules::DAY);  // into a week that doesn't end today
    // Lets the server deal with the day that has just ended before any gift of this test is
    // counted.
    frame();
    for (const auto& [name, points] :
         {std::pair{"阿篱", 9'900}, {"白露", 12'000}, {"沈惊鸿", 60'000}, {"青崖", 70'000}})
        dev::countGift(world, member(name), true, points);
    // The player gave the most but leaves before the day ends, so three of the four givers are
    // ranked and 沈惊鸿 comes first.
    dev::leaveAlliance(world, member("青崖"));
    const auto owned = [&](const char* name, const char* item) {
        return dev::owned(world, member(name), Value::list({2, item, 0}));
    };
    // What they own beforehand may not be zero, so rewards are checked as differences.
    const double first = owned("沈惊鸿", "1208"), second = owned("白露", "1207"),
                 third = owned("阿篱", "1207"), ofTheWeek = owned("沈惊鸿", "1210"),
                 less = owned("白露", "1210");

    const auto end = [&](std::int64_t moment) {
        server.skip(static_cast<double>(moment) - world.now());
        frame();
    };
    // Takes only mail of the last 60 seconds, otherwise the ranking of an earlier day would be
    // found again at the end of the week. Gives none when there is no such mail.
    const auto ranking = [&](int kind) {
        for (const Value& mail : member("阿篱").part<dev::Mailbox>().mails)
            if (mail.integer("subcategory") == kind && mail.num("ts") > world.now() - 60)
                return eng::parseJson(mail.text("body_j")).valueOr({});
        return Value();
    };
    // Worked out before time is moved, so that it names the end of the week in which the gifts
    // were made.
    const std::int64_t week = app::rules::nextWeek(world.second());
    end(dev::nextDay(world.second()));
    const Value today = ranking(33);
    ASSERT_EQ(today.size(), 3);
    EXPECT_EQ(today[0].text("role_name"), "沈惊鸿");
    EXPECT_EQ(today[2].num("daily_donate_point"), 9'900);
    EXPECT_EQ(owned("沈惊鸿", "1208"), first + 1);
    EXPECT_EQ(owned("白露", "1207"), second + 1);
    EXPECT_EQ(owned("阿篱", "1207"), third) << "ranked, but has given too little";

    end(week);
    EXPECT_EQ(ranking(34)[1].num("week_donate_total"), 12'000);
    EXPECT_TRUE(ranking(33).isNone()) << "nobody has given since";
    // The 60,000 points of 沈惊鸿 bring two of item 1210, the 12,000 of 白露 none, though both are
    // ranked.
    EXPECT_EQ(owned("沈惊鸿", "1210"), ofTheWeek + 2);
    EXPECT_EQ(owned("白露", "1210"), less);
}

}  // namespace
