/*
 * Exchanges protobuf messages with a development server over websockets, mostly with two players
 * connected. `Member::take` decodes each incoming frame into a queue, which `expect` and `heard`
 * empty while they run the server's frames. What they pass over is gone, so the order of these
 * calls matters within a test. Some tests also reach into the world directly, to set up a case or
 * to check its outcome, and skip the server's clock where a rally or a fight would take minutes.
 */
#include <gmock/gmock.h>

#include <regex>

#include "devserver/handlers/push.h"
#include "devserver/world/battle/seals.h"
#include "devserver/world/battle/teams.h"
#include "devserver/world/map/world_map.h"
#include "devserver/world/players/red_dots.h"
#include "devserver/world/players/sessions.h"
#include "devserver/world/players/status.h"
#include "engine/net/websocket.h"
#include "engine/store/folder.h"
#include "tests/devserver/client.h"

using testing::ElementsAre;
using testing::IsEmpty;

namespace {

// Loaded at the first use and kept for all tests that follow. The path is relative to the working
// folder.
const eng::ProtoSchema& schema() {
    static const eng::Expected<eng::ProtoSchema> schema =
        eng::ProtoSchema::load(*eng::readFile("build/art/app/services/game.pb"));
    return *schema;
}

// A player on the push channel.
class Member {
  public:
    // The address comes from an ordinary call, and the token is added to it to tell whose line
    // this is. The socket's callback holds `this`, so a member has to stay where it was made and
    // must not be copied or moved.
    Member(Play& play, const std::string& account)
        : m_play(play),
          m_token(play.enter(account)),
          m_socket(play.call("card_open", {}, m_token)["data"].text("chat_ws_url") + "?token=" + m_token,
                   {.message = [this](const std::string& frame) { take(frame); }}) {
        // The outcome is not looked at here. A line that is refused still gives a `Member`, with a
        // closed socket, and the last test relies on that.
        play.until([this] { return m_socket.state() == eng::WebSocket::State::Open; });
    }

    void send(std::string_view message, const Value& body = {}) {
        // A frame is the id in decimal digits, one zero byte and the encoded body. The zero has to
        // be a character: as the string "\0" it would add nothing.
        m_socket.send(std::to_string(dev::pushMessage(message)->id) + '\0' + *schema().encode(message, body));
    }
    // The next message of that name; those before it are forgotten.
    Value expect(const std::string& name) {
        Value body;
        m_play.until([&] {
            // Stops at the first match and leaves the rest: with A, B and C waiting, `expect("B")`
            // drops A, returns B and keeps C. If the message does not come before `until` gives
            // up, the result is an empty value.
            while (!m_received.empty() && body.isNone()) {
                if (m_received.front().first == name) body = m_received.front().second;
                m_received.erase(m_received.begin());
            }
            return !body.isNone();
        });
        return body;
    }
    std::vector<std::string> heard() {  // in the next frames
        for (int i = 0; i < 10; ++i) m_play.frame();
        std::vector<std::string> names;
        // The exchange empties the queue, so the next call starts from nothing. The old list is a
        // temporary that lives until the loop ends.
        for (const auto& [name, body] : std::exchange(m_received, {})) names.push_back(name);
        return names;
    }
    dev::Player& player() { return *dev::playerOfSession(m_play.server.world(), m_token); }
    eng::WebSocket& socket() { return m_socket; }

  private:
    void take(const std::string& frame) {
        // Counts on ids of four digits: they fill places 0 to 3, the zero byte is at 4 and the
        // body starts at 5.
        const std::string name(dev::pushMessage(Value(frame.substr(0, 4)).integer())->name);
        m_received.emplace_back(name, *schema().decode(name, std::string_view(frame).substr(5)));
    }

    Play& m_play;
    std::string m_token;
    std::vector<std::pair<std::string, Value>> m_received;
    // Declared last because its callback fills `m_received` and its address needs `m_token`. It is
    // also destroyed first, while both are still there.
    eng::WebSocket m_socket;
};

// `Play` is a base, so the server runs before the two members connect to it. `early` belongs to an
// alliance from the start; `fresh` hears nothing of it until a test sets its `guild_id`.
struct PushTest : testing::Test, Play {
    Member early{*this, "early"}, fresh{*this, "new"};

    // `to` is "ch0" for everyone, "ch2" for the sender's alliance, or the id of a player or a
    // group. The sender given in `fr` is false on purpose, as the server has to put in the true
    // one.
    Value chat(const std::string& to, const std::string& content) {
        return Value::map(
            {{"to", to}, {"msg", Value::map({{"type", 1}, {"content", content}})}, {"fr", "somebody else"}});
    }
    // A `duration_index` of 2 stands for 120 seconds of gathering, which is why the tests skip 121
    // to get to the fight.
    Value rally(int team, int type = 11, const char* target = "24-19") {
        const Value aim = Value::map({{"aim_type", type}, {"aim_id", target}});
        const Value members = Value::list({Value::map({{"team_index", team}})});
        return Value::map(
            {{"ga_info", Value::map({{"aim_info", aim}, {"duration_index", 2}, {"members", members}})}});
    }
    int teamStatus(Member& member, int team) {
        // The list comes as JSON text inside the message, and team 1 is at index 0. Waiting for it
        // forgets whatever arrived earlier, so a message that is still needed must be taken first.
        const Value list = eng::parseJson(member.expect("Team__list__s2c").text("team_list")).valueOr({});
        return list["queue_st"][team - 1].integer("status");
    }
};

TEST_F(PushTest, EveryMessageOfTheSchemaHasAnIdAndTheOtherWayRound) {
    // Goes through all numbers of four digits, the only ids a frame can carry here.
    for (int id = 1000; id < 10000; ++id)
        if (const dev::PushMessage* message = dev::pushMessage(id))
            EXPECT_TRUE(schema().has(message->name)) << message->name;

    const std::string text = *eng::readFile("res/services/game.proto");
    // Matches names that end in a direction, such as `Chat__chat__c2s`. Other messages of the file
    // are not looked up, so they need no id.
    const std::regex message(R"(message (\w+__[cs]2[cs]))");
    for (std::sregex_iterator found(text.begin(), text.end(), message), end; found != end; ++found)
        EXPECT_TRUE(dev::pushMessage((*found)[1].str())) << (*found)[1];
}

TEST_F(PushTest, ChatReachesThoseItIsMeantForUnderItsTrueSender) {
    fresh.send("Chat__chat__c2s", chat("ch0", "大家好"));
    const Value heard = early.expect("Chat__chat__s2c");
    EXPECT_EQ(heard.text("fr"), std::to_string(fresh.player().id));
    EXPECT_EQ(heard["usr"].text("name"), fresh.player().status.text("nickname"));

    // Empties both queues, because the checks below compare everything that is heard and earlier
    // messages would spoil them.
    early.heard(), fresh.heard();
    early.send("Chat__chat__c2s", chat("ch2", "只给盟友"));
    EXPECT_THAT(early.heard(), ElementsAre("Chat__chat__s2c"));
    EXPECT_THAT(fresh.heard(), IsEmpty());

    early.send("Chat__chat__c2s", chat(std::to_string(fresh.player().id), "悄悄话"));
    EXPECT_EQ(fresh.expect("Chat__chat__s2c")["msg"].text("content"), "悄悄话");
    // A private talk is kept under the other player's id: `fresh` asks with the id of `early` to
    // find what `early` wrote.
    fresh.send("Chat__history__c2s", Value::map({{"chid", std::to_string(early.player().id)}}));
    EXPECT_EQ(fresh.expect("Chat__history__s2c")["msgs"][0]["msg"].text("content"), "悄悄话");
    fresh.send("Chat__history__c2s", Value::map({{"chid", "ch0"}}));
    EXPECT_EQ(fresh.expect("Chat__history__s2c")["msgs"][0]["msg"].text("content"), "大家好");
}

TEST_F(PushTest, AGroupIsHeardByItsMembersAlone) {
    const std::int64_t other = server.world().playerNamed("小满")->id;
    const Value group =
        call("chat_create_group", Value::map({{"role_ids", Value::list({other})}}), enter("early"));
    const std::string id = group["data"].text("group_id");
    early.send("Chat__chat__c2s", chat(id, "悄悄话"));
    EXPECT_EQ(early.expect("Chat__chat__s2c")["msg"].text("content"), "悄悄话");
    EXPECT_THAT(fresh.heard(), IsEmpty());
    fresh.send("Chat__chat__c2s", chat(id, "我也在"));
    fresh.send("Chat__history__c2s", Value::map({{"chid", id}}));
    // Two requests, and a single error is all that comes back: neither the history nor an echo of
    // its own message.
    EXPECT_THAT(fresh.heard(), ElementsAre("System__error__s2c"));
}

TEST_F(PushTest, AnAllianceSpeaksAmongItself) {
    early.send("Chat__chat__c2s", chat("ch2", "只给盟友"));
    early.expect("Chat__chat__s2c");
    fresh.send("Chat__history__c2s", Value::map({{"chid", "ch2:1"}}));
    fresh.send("Chat__chat__c2s", chat("ch2:1", "混进来的"));
    EXPECT_THAT(fresh.heard(), ElementsAre("System__error__s2c"));
    early.send("Chat__history__c2s", Value::map({{"chid", "ch2"}}));
    EXPECT_EQ(early.expect("Chat__history__s2c")["msgs"][0]["msg"].text("content"), "只给盟友");
}

TEST_F(PushTest, ARallyGathersItsAllianceAndSendsTheTeamsHome) {
    // Makes `fresh` an ally, so it hears of the rally without taking part, and can try what only
    // the leader may do.
    fresh.player().status.set("guild_id", 1);
    early.send("Ga__create__c2s", rally(1));
    EXPECT_EQ(teamStatus(early, 1), 11);
    const Value info = fresh.expect("Ga__create__s2c")["ga_info"];
    EXPECT_EQ(info["members"][0]["cards"].size(), 3);
    EXPECT_EQ(info.integer("end_time"), server.world().second() + 120);
    early.send("Ga__create__c2s", rally(1));  // the team is away
    EXPECT_EQ(early.expect("System__error__s2c").text("code"), "3001");

    const Value id = Value::map({{"ga_id", info["ga_id"]}});
    fresh.send("Ga__cancel__c2s", id);  // not its rally
    EXPECT_EQ(fresh.expect("System__error__s2c").text("code"), "3003");
    fresh.send("Ga__sync_list__c2s");
    EXPECT_EQ(fresh.expect("Ga__sync_list__s2c")["ga_info_list"].size(), 4) << "three fight from the start";

    server.skip(121);
    const Value battle = Value::map({{"battle_id", fresh.expect("Ga__battle_start__s2c")["battle_id"]}});
    early.send("Battle__team_list__c2s", battle);
    EXPECT_EQ(early.expect("Battle__team_list__s2c").integer("stage"), 1);
    fresh.send("Battle__cancel__c2s", battle);  // not its rally
    EXPECT_EQ(fresh.expect("System__error__s2c").text("code"), "3023");

    Value round;
    // A `win` of 2 means undecided, and as the default for the still empty value it lets the loop
    // begin. Every ten seconds bring one round, whose number must follow the last without a gap;
    // the limit of 200 ends a fight that never comes to a decision.
    for (int number = 1; round.integer("win", 2) == 2; ++number) {
        server.skip(10);
        round = early.expect("Battle__sync_info__s2c");
        ASSERT_EQ(round.integer("round"), number);
        ASSERT_LT(number, 200);
    }
    EXPECT_EQ(early.expect("Email__send__s2c").integer("status"), 2) << "a report";
    EXPECT_EQ(teamStatus(early, 1), 0) << "they are home again";
    const Value temple = dev::worldMap(server.world()).at("24-19");
    // Chance may decide the fight either way, so both sides are compared: alliance 1 holds the
    // temple exactly when `win` is 0.
    EXPECT_EQ(temple.integer("guild_id") == 1, round.integer("win") == 0) << "it belongs to the winners";
}

TEST_F(PushTest, ARallyThatIsCalledOffFightsNoMore) {
    early.send("Ga__create__c2s", rally(1));
    const Value info = early.expect("Ga__create__s2c")["ga_info"];
    server.skip(121);
    early.expect("Ga__battle_start__s2c");
    early.send("Ga__join__c2s",
               Value::map({{"ga_id", info["ga_id"]}, {"joiner", Value::map({{"team_index", 2}})}}));
    EXPECT_EQ(teamStatus(early, 2), 0) << "too late";
    early.send("Ga__cancel__c2s", Value::map({{"ga_id", info["ga_id"]}}));
    EXPECT_EQ(teamStatus(early, 1), 0);
    // Forgets what came before the cancelling took effect. The 1800 seconds that follow would be
    // time for 180 rounds, so a fight that went on would have a chance to send its report.
    early.heard();
    server.skip(1800);
    EXPECT_THAT(early.heard(), testing::Not(testing::Contains("Email__send__s2c"))) << "no report";
}

TEST_F(PushTest, ASecondTeamOfTheLeaderGoesAlone) {
    early.send("Ga__create__c2s", rally(1));
    const Value id = early.expect("Ga__create__s2c")["ga_info"]["ga_id"];
    const Value joins = Value::map({{"ga_id", id}, {"joiner", Value::map({{"team_index", 2}})}});
    const auto status = [&](int team) { return dev::teamOf(early.player(), team)->status; };
    early.send("Ga__join__c2s", joins);
    early.expect("Ga__join__s2c");
    // Team 2 goes home in two ways, first called back directly and then by a `Ga__leave__c2s` that
    // names the leader itself. Neither may take team 1, which leads the rally, along with it.
    dev::callBackTeam(server.world(), early.player(), *dev::teamOf(early.player(), 2));
    EXPECT_EQ(status(1), dev::TEAM_STATUS::GA_HEJI);
    early.send("Ga__join__c2s", joins);
    early.expect("Ga__join__s2c");
    early.send("Ga__leave__c2s", Value::map({{"ga_id", id}, {"uid", std::to_string(early.player().id)}}));
    early.expect("Ga__leave__s2c");
    EXPECT_EQ(status(1), dev::TEAM_STATUS::GA_HEJI);
    EXPECT_EQ(status(2), dev::TEAM_STATUS::IDLE);
}

TEST_F(PushTest, AKingCostsStaminaAndFallsToThePlayerAndItsAllies) {
    const char* const king = "26";
    auto& places = early.player().part<dev::Seals>().places;
    auto stamina = [&] { return dev::statusOf(server.world(), early.player())["res"].num("power"); };
    // Refers to the player's own content, as `places` does, so setting it changes what the server
    // sees.
    Value res = early.player().status["res"];
    places[0] = king;
    res.set("power", 10);
    early.send("Ga__create__c2s", rally(1, dev::TEAM_EVENT::SEAL_2, king));
    EXPECT_EQ(early.expect("System__error__s2c").text("code"), "3001");

    res.set("power", 120);
    early.send("Ga__create__c2s", rally(1, dev::TEAM_EVENT::SEAL_2, king));
    EXPECT_EQ(teamStatus(early, 1), 11);
    EXPECT_EQ(stamina(), 120) << "only the fight takes it";
    server.skip(121);
    early.expect("Ga__battle_start__s2c");
    // The fight would cost 50; with 10 saved it takes 40, and 120 becomes 80.
    EXPECT_EQ(stamina(), 80) << "a sealer among them saves 10";
    server.skip(600);
    early.expect("Email__send__s2c");
    EXPECT_EQ(places[0], "") << "it is beaten";
    EXPECT_EQ(dev::teamOf(*server.world().playerNamed("白露"), 1)->status, dev::TEAM_STATUS::IDLE);
}

TEST_F(PushTest, TheMapComesWholeOrByRooms) {
    early.send("Wild__map_world__c2s");
    const Value whole = early.expect("Wild__map_world__s2c");
    EXPECT_EQ(whole.text("block"), "16-16");
    EXPECT_EQ(whole["map_res_block"]["16-16"].text("guild_name"), "听雪阁");
    EXPECT_EQ(whole["map_res_other"]["25-20"].text("type"), "door");
    early.send("Wild__map_world_area__c2s", Value::map({{"area", Value::list({3})}}));
    const Value room = early.expect("Wild__map_world__s2c");
    EXPECT_TRUE(room["map_res_block"].has("16-16"));
    EXPECT_FALSE(room["map_res_block"].has("36-24"));
}

TEST_F(PushTest, RedDotsComeAtOnceAndOnlyWhenTheyChange) {
    dev::setRedDot(server.world(), early.player(), "builder", 1);
    dev::setRedDot(server.world(), early.player(), "builder", 1);
    EXPECT_THAT(early.heard(), ElementsAre("Badge__sync__s2c"));
}

TEST_F(PushTest, BrokenFramesAreDroppedAndALostLineOpensAgain) {
    for (const std::string frame : {"", "20", "2001", "abcd\0x", "9999\0", "2001\0\xff\xff\xff"})
        early.socket().send(frame);
    // Given with its length, since a string made from the literal alone would end at the zero
    // byte: four digits, the zero and three bytes that are no valid body make 8.
    early.socket().send(std::string("2001\0\xff\xff\xff", 8));
    EXPECT_THAT(early.heard(), IsEmpty());
    early.send("Ga__sync_list__c2s");
    EXPECT_FALSE(early.expect("Ga__sync_list__s2c").isNone());

    server.dropLines();
    EXPECT_TRUE(until([&] { return early.socket().state() == eng::WebSocket::State::Closed; }));
    // Spoils one connection only: the next member is refused, and the one after it gets through.
    fetch("/control/fault", {{"request", "push"}, {"kind", "drop"}});
    Member refused(*this, "early");
    EXPECT_EQ(refused.socket().state(), eng::WebSocket::State::Closed);
    Member back(*this, "early");
    EXPECT_EQ(back.socket().state(), eng::WebSocket::State::Open);
}

}  // namespace
