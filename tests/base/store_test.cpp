/*
 * Exercises what the engine keeps on the device from one run to the next, together with the
 * calendar and its time zones. The tests of store, lock and device work in a TempFolder of their
 * own, and a later run is imitated by letting one object end and opening another on the same data.
 * Warnings arrive through a hook that refers to a test's local vector, so the test has to clear
 * the hook before that vector goes.
 */
#include <gmock/gmock.h>

#include <sstream>

#include "engine/base/calendar.h"
#include "engine/base/errors.h"
#include "engine/store/credentials.h"
#include "engine/store/device.h"
#include "engine/store/folder_lock.h"
#include "engine/store/key_value_store.h"
#include "tests/base/temp_folder.h"

namespace eng {
namespace {

using testing::ElementsAre;
using testing::HasSubstr;

TEST(KeyValueStore, KeepsValuesFromRunToRun) {
    TempFolder temp;
    Folder folder(temp.path());
    {
        KeyValueStore store(folder);
        store.set("kv_appVersion", "1.0");
        store.set("open", true);
        store.set("volume", 0.5);
        store.set("gone", "x");
        // An empty value removes the key, which is why gone is missing from the text below.
        store.set("gone", {});
        // Setting a value changes memory alone; nothing reaches the disk before a flush.
        EXPECT_FALSE(folder.exists("values.json"));
        EXPECT_TRUE(store.flush());
        EXPECT_EQ(*folder.read("values.json"), R"({"kv_appVersion":"1.0","open":true,"volume":0.5})");
        // No flush follows, so this value reaches the next store only if the end of the scope
        // writes it.
        store.set("late", 1);
    }
    KeyValueStore store(folder);
    EXPECT_EQ(store.text("kv_appVersion"), "1.0");
    EXPECT_EQ(store.text("none", "-"), "-");
    EXPECT_TRUE(store.boolean("open"));
    EXPECT_FALSE(store.boolean("none"));
    EXPECT_EQ(store.num("volume"), 0.5);
    EXPECT_EQ(store.num("late"), 1);
}

TEST(KeyValueStore, SetsADamagedFileAside) {
    // In turn an empty file, an object cut short, a list, a bare text, and an object with a byte
    // that is not UTF-8.
    for (std::string text : {"", "{\"a\":1", "[1]", "\"x\"", "{\"a\":\"\xFF\"}"}) {
        TempFolder temp;
        Folder folder(temp.path());
        ASSERT_TRUE(folder.write("values.json", text));
        std::vector<std::string> warnings;
        setWarningHook([&](const std::string& warning) { warnings.push_back(warning); });
        {
            KeyValueStore store(folder);
            store.set("b", 2);
        }
        setWarningHook({});
        EXPECT_THAT(warnings, ElementsAre(HasSubstr("values.json")));
        // The damaged text is kept byte for byte under another name, while the store starts afresh
        // in values.json.
        EXPECT_EQ(*folder.read("values.json.damaged"), text);
        EXPECT_EQ(KeyValueStore(folder).num("b"), 2);
    }
}

TEST(KeyValueStore, TellsAFailedFlushAndTriesAgain) {
    TempFolder temp;
    Folder folder(temp.path() + "place");
    // A plain file stands where the store wants its folder, so the flush cannot write.
    ASSERT_TRUE(Folder(temp.path()).write("place", "a file where the folder should be"));
    KeyValueStore store(folder);
    store.set("a", 1);
    EXPECT_FALSE(store.flush());
    ASSERT_TRUE(Folder(temp.path()).removeFile("place"));
    // A failed flush must leave the change marked as unsaved, or this one would find nothing to
    // do.
    EXPECT_TRUE(store.flush());
    EXPECT_TRUE(folder.exists("values.json"));
}

TEST(FolderLock, LetsOneProgramInAndClearsUpBehindOthers) {
    TempFolder temp;
    const Folder folder(temp.path());
    ASSERT_TRUE(folder.write(".unfinished-abc", "half"));
    // The optional lets the test give the lock up with reset() while the folder stays.
    std::optional<FolderLock> first(folder.path());
    EXPECT_FALSE(first->taken());
    EXPECT_FALSE(folder.exists(".unfinished-abc"));
    // True means that another holder was there first, even within the same process.
    EXPECT_TRUE(FolderLock(folder.path()).taken());
    first.reset();
    EXPECT_FALSE(FolderLock(folder.path()).taken());
}

TEST(Device, KeepsItsId) {
    TempFolder temp;
    // One folder but two files: the id belongs to the store, not to the machine.
    KeyValueStore store{Folder(temp.path())}, other{Folder(temp.path()), "other.json"};
    std::string id = Device(store).id();
    EXPECT_EQ(id.size(), 32u);
    EXPECT_EQ(Device(store).id(), id);
    EXPECT_NE(Device(other).id(), id);
}

TEST(Secret, ShowsNothing) {
    std::ostringstream stream;
    stream << Secret("password");
    EXPECT_EQ(stream.str(), "***");
}

// Without a keyring they last for the run; with one, the next run finds them.
TEST(Credentials, AnswerWithAndWithoutAKeyring) {
    std::vector<std::string> warnings;
    setWarningHook([&](const std::string& warning) { warnings.push_back(warning); });
    auto wait = [](KeyringCredentials& credentials) {
        // Only step() moves the keyring's answer along, so it is called about every millisecond,
        // for some five seconds at most.
        for (int i = 0; i < 5000 && !credentials.ready(); ++i, usleep(1000)) credentials.step();
        EXPECT_TRUE(credentials.ready());
    };
    {
        KeyringCredentials credentials("client-test");
        // Set before the keyring is ready; its late answer must not wipe this out.
        credentials.set("early", Secret("1"));
        wait(credentials);
        credentials.set("token", Secret("abc"));
        credentials.set("password", Secret("x"));
        credentials.set("password", {});
        EXPECT_EQ(credentials.get("early"), Secret("1"));
        EXPECT_EQ(credentials.get("token"), Secret("abc"));
        EXPECT_TRUE(credentials.get("password").empty());
    }
    KeyringCredentials later("client-test");
    wait(later);
    // A warning so far is taken as a sign that there is no keyring, and then the second object
    // must find nothing.
    bool kept = warnings.empty();
    EXPECT_EQ(later.get("token"), Secret(kept ? "abc" : ""));
    EXPECT_EQ(later.get("early"), Secret(kept ? "1" : ""));
    EXPECT_TRUE(later.get("password").empty());
    for (auto key : {"token", "early"}) later.set(key, {});  // leaves nothing in a developer's keyring
    setWarningHook({});
}

class Calendar : public testing::Test {
  protected:
    // The zone would otherwise stay set for the tests that follow.
    ~Calendar() override { setTimeZone(""); }
};

TEST_F(Calendar, ReadsAndWritesTheDevicesZone) {
    // In this notation the sign is turned round: CST-8 lies eight hours east, so 15:06:40 UTC
    // reads 23:06:40.
    setTimeZone("CST-8");
    EXPECT_EQ(dateTime(1'750'000'000.9), (DateTime{2025, 6, 15, 23, 6, 40, 0}));
    EXPECT_EQ(timeStamp({.year = 2025, .month = 6, .day = 15, .hour = 23, .minute = 6, .second = 40}),
              1'750'000'000);
    // A thirteenth month carries over into January of the next year.
    EXPECT_EQ(timeStamp({.year = 2024, .month = 13}), timeStamp({.year = 2025}));
    EXPECT_EQ(formatTime(0, "%Y-%m-%d %X|%x"), "1970-01-01 08:00:00|01/01/70");
    // Half a second before 1970 rounds down to -1, hence second 59; cutting towards zero would
    // give 0.
    EXPECT_EQ(dateTime(-0.5).second, 59);
    EXPECT_EQ(dateTime(1e300), dateTime(0));
    // This one fits a 64-bit integer, but its year is too large for the calendar, so it too falls
    // back to time 0.
    EXPECT_EQ(dateTime(1e18), dateTime(0));

    setTimeZone("CET-1CEST,M3.5.0,M10.5.0/3");
    EXPECT_EQ(dateTime(1'750'000'000).hour, 17);
    // Nothing here says that summer time is on; timeStamp has to find that out, or it would be an
    // hour off.
    EXPECT_EQ(timeStamp({.year = 2025, .month = 6, .day = 15, .hour = 17, .minute = 6, .second = 40}),
              1'750'000'000);
}

}  // namespace
}  // namespace eng
