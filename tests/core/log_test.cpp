/*
 * Checks the log, the dump and save of nested values, the event bus, the named data store and the
 * small stack. The log tests write through the functions of `log` and read the result back from
 * the shared `game_log`, with the build setting DEBUG choosing what gets through. The saved
 * records go through the file services of the fixture, while the event bus needs no service and is
 * tested on its own.
 */
#include "app/frame/msg_list.h"
#include "app/utils/crash_report.h"
#include "app/utils/data_catch.h"
#include "app/utils/event_mgr.h"
#include "app/utils/record_file.h"
#include "tests/core/services.h"

namespace {

using namespace app;
using testing::ElementsAre;
using testing::StartsWith;

class Log : public CoreServices {
  protected:
    // A fresh log replaces the one set by the base class, so lines written while the services
    // started can't disturb the counts below.
    Log() { game_log.set(std::make_shared<GameLog>()); }
    const std::deque<std::string>& lines() const { return game_log->lines(); }
};

// The log is a window over the newest lines: of 600 the first 76 are dropped, so the oldest one
// left is 77.
TEST_F(Log, KeepsTheLast524Lines) {
    for (int i = 1; i <= 600; ++i) log::print({i});
    EXPECT_EQ(lines().size(), 524u);
    EXPECT_EQ(lines().front(), "77\t");
    EXPECT_EQ(lines().back(), "600\t");
}

// A none value among others leaves no trace, while an empty string still adds its tab, hence the
// two tabs at the end. A line left with no value at all reads "nil".
TEST_F(Log, APrintedLineHoldsEveryValueButNone) {
    log::print({"a", {}, 1.5, true, ""});
    log::print({{}});
    log::print({});
    EXPECT_THAT(lines(), ElementsAre("a\t1.5\ttrue\t\t", "nil\t", "nil\t"));
}

// At level 0 the error and the "camera" tag are dropped but "buff" still prints. At level 1
// warnings and errors pass and info does not. A format without arguments is still formatted, so
// "%%" becomes "%".
TEST_F(Log, LevelsAndTagsDecideWhatIsPrinted) {
    build_settings().DEBUG = 0;
    log::error("no %s", {"line"});
    log::BLog("camera", "no line");
    log::BLog("buff", "%s of %d", {"one", 2});
    build_settings().DEBUG = 1;
    log::info("no line");
    log::warning("low %%");
    log::error("gone");
    ASSERT_EQ(lines().size(), 4u);  // the trace of an error is a line of its own
    EXPECT_EQ(lines()[0], "[BUFF] one of 2\t");
    EXPECT_EQ(lines()[1], "[1750000000][WARNING] low %\t");
    EXPECT_EQ(lines()[2], "[1750000000][ERR] gone\t");
}

TEST_F(Log, AFaultReachesTheCrashReporterAndAtLevelTwoTheLog) {
    std::vector<std::string> reported;
    setCrashReporter([&](const std::string& message, const std::string&) { reported.push_back(message); });
    // Both rounds share one log and one reporter: the reporter hears each fault, but a line is
    // added at level 2 alone.
    for (int level : {0, 2}) {
        build_settings().DEBUG = level;
        reportFault({"timer", "too late", "here"});
        EXPECT_EQ(lines().size(), level ? 1u : 0u);
    }
    // The reporter refers to the local `reported`, so it has to be taken out before the test
    // returns.
    setCrashReporter({});
    EXPECT_THAT(reported, ElementsAre("error in timer: too late", "error in timer: too late"));
}

// With depth 2 the answer and its list are opened, and the map inside the list, a third level,
// becomes a marker. List entries are numbered from 0, and the token's value is replaced by stars.
TEST_F(Log, ADumpStopsAtItsDepthAndHidesSecrets) {
    const Value answer =
        Value::map({{"game_token", "abc"}, {"list", Value::list({1, Value::map({{"deep", 2}})})}});
    log::dump("answer", answer, 2);
    EXPECT_THAT(lines(),
                ElementsAre("\"answer\" = {\t", "    \"game_token\" = ***\t", "    \"list\" = {\t",
                            "        \"0\" = 1\t", "        \"1\" = *MAX NESTING*\t", "    }\t", "}\t"));
}

TEST_F(Log, ASavedRecordKeepsWhatIsSharedAndCircular) {
    // The text and the key "]=" hold quotes, brackets and a line break, which must come back as
    // content and not as syntax of the saved file.
    Value shared = Value::list({"a \"]=\n{1}", 0.5}),
          root = Value::map({{"first", shared}, {"second", shared}});
    root.set(1, 7);
    root.set("]=", 8);
    root.set("self", root);
    ASSERT_TRUE(log::save(root, "battle.txt"));
    auto loaded = log::load("battle.txt");
    ASSERT_TRUE(loaded) << loaded.error();
    EXPECT_EQ((*loaded)["first"], shared);
    // Equal content would not be enough here: both keys must lead to one and the same record
    // again, and "self" back to the root.
    EXPECT_TRUE((*loaded)["first"].sameRecord((*loaded)["second"]));
    EXPECT_TRUE((*loaded)["self"].sameRecord(*loaded));
    EXPECT_EQ((*loaded)[1], Value(7));
    EXPECT_EQ((*loaded)["]="], Value(8));
    // Each root holds itself, so the entry is erased to break the circle before the records go out
    // of scope.
    for (Value* circle : {&root, &*loaded}) circle->erase("self");

    ASSERT_TRUE(files.writable().write("broken.txt", "return {\n{\n   {9},\n},\n}"));
    EXPECT_FALSE(log::load("broken.txt"));
    EXPECT_FALSE(log::load("missing.txt"));
}

TEST(EventBus, FindsListenersByNameTagAndOwner) {
    EventMgr bus;
    std::string heard;
    eng::Life screen;
    // Makes a listener that appends its letter, so `heard` shows who was called and in which
    // order.
    auto hear = [&](const char* what) { return [&heard, what](GameEvent&) { heard += what; }; };
    bus.addEventListener("POWER", hear("a"), "view");
    bus.addEventListener("power", hear("b"), "other");
    bus.addEventListener("COIN", hear("c"), "view");
    bus.addEventListener("COIN", hear("d"), "", screen.alive());
    std::string once;
    // The listener removes itself while its event is being sent. `once` is captured by reference,
    // since the id is known only after the listener has been added.
    once = bus.addEventListener("COIN", [&](GameEvent&) {
        heard += "e";
        bus.removeEventListener(once);
    });
    bus.dispatchEvent("Power");
    bus.dispatchEvent("coin");
    bus.dispatchEvent("coin");
    // Names match in any case and listeners run in the order they were added. The second coin
    // lacks the "e" that removed itself.
    EXPECT_EQ(heard,
              "ab"
              "cde"
              "cd");

    // The tag takes away a and c, and the end of `screen` takes away d, so b alone is left and
    // COIN has no listener.
    heard.clear();
    bus.removeEventListenersByTag("view");
    screen.end();
    bus.dispatchEvent("power");
    bus.dispatchEvent("coin");
    EXPECT_EQ(heard, "b");
    EXPECT_FALSE(bus.hasEventListener("COIN"));
    heard.clear();
    // A sole listener displaces those already there for its name: b is no longer heard.
    bus.addSoleEventListener("power", hear("f"));
    bus.dispatchEvent("power");
    EXPECT_EQ(heard, "f");
}

using NamedData = CoreServices;

TEST_F(NamedData, TellsWhetherItChanged) {
    dataCatch data;
    data.createCatch("hero", Value::map({{"level", 1}, {"bag", Value::map({{"a", 1}})}}));
    Value own = data.get("hero");
    own.set("level", 5);  // a copy
    // Saving merges a map into the stored one, also in nested maps, and returns whether something
    // differed. Level 1 is no change because the 5 above went into a copy; the new bag entry "b"
    // joins "a".
    EXPECT_FALSE(data.save("hero", Value::map({{"level", 1}})));
    EXPECT_TRUE(data.save("hero", Value::map({{"bag", Value::map({{"b", 2}})}})));
    EXPECT_EQ(data.get("hero"), Value::map({{"level", 1}, {"bag", Value::map({{"a", 1}, {"b", 2}})}}));
    EXPECT_FALSE(data.save("nobody", 1));
    data.release("hero");
    EXPECT_TRUE(data.get("hero").isNone());

    stack<int> plates;
    for (int plate : {1, 2, 3}) plates.addData(plate);
    EXPECT_EQ(plates.pop(), 3);
}

}  // namespace
