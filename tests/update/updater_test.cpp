/*
 * Publishes small packages in a folder, lets the client's own server hand them out below
 * "/update", and checks what an updater makes of them in the writable folder. A test writes files,
 * publishes a version that lists some of them, runs an update to its end and reads the result
 * back. Three folders matter: Resources holds what is in use, Resources_tmp what is being
 * gathered, and Resources_old what a swap has put aside. The order of writing and publishing
 * counts, because a manifest describes the files as they were when it was published.
 */
#include "app/utils/updater/updater.h"

#include <gmock/gmock.h>

#include "app/game.h"
#include "app/utils/updater/swap.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/net/network.h"
#include "engine/store/files.h"
#include "engine/store/key_value_store.h"
#include "tests/update/update_package.h"
#include "tools/drive/client_driver.h"

namespace app::updater {
namespace {

TEST(Manifest, TakesOnlyPlainPathsBelowItsFolder) {
    // Two dots are refused only as a whole part of a path; inside a name, as in "a..b", they are
    // plain characters.
    for (const char* path : {"a.png", "ui/Login/package.xml", "图/水.png", "a..b/c.png"})
        EXPECT_TRUE(isPlainPath(path)) << path;
    for (const char* path :
         {"", "/etc/passwd", "../a", "a/../../b", "a//b", "a/", "./a", "a\\b", "C:/a", "a\nb"})
        EXPECT_FALSE(isPlainPath(path)) << path;
    // The path "a" would pass by itself. The manifest is refused as a whole and isn't merely
    // stripped of "../b".
    EXPECT_FALSE(Manifest::read(
        R"({"EngineVersion":"1.0.0","GameVersion":"1.0.0","assets":{"a":["",1],"../b":["",1]}})"));
    EXPECT_FALSE(Manifest::read(R"({"EngineVersion":"1.0.0","GameVersion":"1.0.0"})"));
    EXPECT_FALSE(Manifest::read("<html>"));
}

TEST(Manifest, ComparesVersionsAsNumbers) {
    // Compared as text, "1.2.10" would come before "1.2.9", because '1' sorts before '9'.
    EXPECT_GT(Version::read("1.2.10"), Version::read("1.2.9"));
    // A part that is left out counts as 0.
    EXPECT_EQ(Version::read("1.2.0"), Version::read("1.2"));
}

class Update : public testing::Test {
  protected:
    // The package needs its first file and its folder before the client starts, so the client is
    // built here and not in the list of members.
    Update() {
        package.write("icon/new.png", "first");
        client.emplace(drive::ClientDriver::Options{.update = package.folder()});
    }

    // Runs a new updater until it reports something other than progress, and returns that code; 0
    // means that no such report came. The callback writes to a local, which is declared before the
    // updater and so outlives it.
    int update() {
        std::optional<int> end;
        Updater updater;
        updater.init(client->server().address() + "/update", [&](const Report& report) {
            if (report.code != Report::Progress) end = report.code;
        });
        client->until([&] { return end.has_value(); });
        return end.value_or(0);
    }
    const eng::Folder& writable() { return eng::context().files->writable(); }
    // Looks only in the writable Resources folder, so a file that comes with the program reads as
    // "nothing" here.
    std::string inUse(const std::string& path) {
        return writable().read("Resources/" + path).valueOr("nothing");
    }

    // The package stands before the client, so it is made first and is destroyed after the client
    // whose server reads its folder.
    UpdatePackage package;
    std::optional<drive::ClientDriver> client;
};

TEST_F(Update, BringsNewFilesAndLetsGoOfOldOnes) {
    package.write("icon/later gone.png", "old");
    package.publish("1.0.1", {"icon/new.png", "icon/later gone.png"});
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "first");
    EXPECT_EQ(inUse("icon/later gone.png"), "old");
    // The general lookup must find the fetched file too, not only a direct look into Resources.
    EXPECT_EQ(*eng::context().files->read("icon/new.png"), "first");

    package.write("icon/second.png", "second");
    package.publish("1.0.2", {"icon/new.png", "icon/second.png"});
    // A stray file from an earlier attempt must not be carried into Resources together with the
    // new files.
    ASSERT_TRUE(writable().write("Resources_tmp/icon/stray.png", "of an update that was never finished"));
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "first");
    EXPECT_EQ(inUse("icon/second.png"), "second");
    EXPECT_EQ(inUse("icon/later gone.png"), "nothing");
    EXPECT_EQ(inUse("icon/stray.png"), "nothing");
    // With nothing new published, an update still ends as Done and not as Failed.
    EXPECT_EQ(update(), Report::Done);
}

TEST_F(Update, ThousandsOfSmallFilesComeAsFastAsTheLinesAllow) {
    std::vector<std::string> paths;
    for (int i = 0; i < 300; ++i) {
        paths.push_back("icon/" + std::to_string(i) + ".png");
        package.write(paths.back(), "picture " + std::to_string(i));
    }
    package.publish("1.0.1", paths);
    const double begin = eng::context().clock->monotonic();
    EXPECT_EQ(update(), Report::Done);
    // The limit is half of what one file a frame would need: 300 files at 60 frames a second take
    // 5 s, so 2.5 s are allowed. Several files must be on their way at once.
    EXPECT_LT(eng::context().clock->monotonic() - begin, 300 / 60.0 / 2) << "one a frame takes 5 s";
    EXPECT_EQ(inUse("icon/299.png"), "picture 299");
}

TEST_F(Update, LargeResourcesAreComparedOverSeveralFrames) {
    package.write("a.bin", std::string(1'500'000, 'a'));
    package.write("b.bin", std::string(1'500'000, 'b'));
    package.publish("1.0.1", {"a.bin", "b.bin"});
    std::vector<std::uint64_t> shown;
    std::optional<int> end;
    Updater updater;
    // Only progress over the full 3,000,000 bytes is kept, so that reports with another total
    // don't disturb the order checked below.
    updater.init(client->server().address() + "/update", [&](const Report& report) {
        if (report.code != Report::Progress)
            end = report.code;
        else if (report.total == 3'000'000)
            shown.push_back(report.received);
    });
    client->until([&] { return end.has_value(); });
    // This has to stop the test, because the lines below read the first two entries.
    ASSERT_GT(shown.size(), 2u);
    // The count runs twice. Comparing the first of two files gives 1,500,000 of 3,000,000, then
    // fetching starts again from 0 and climbs to the full total.
    EXPECT_EQ(shown[0], 1'500'000) << "compared";
    EXPECT_EQ(shown[1], 0) << "fetched";
    EXPECT_EQ(shown.back(), 3'000'000);
}

// The file is changed after publishing, so the manifest still describes "first". Both texts are
// five bytes long, so the size alone can't tell them apart. Once the old text is back, the same
// version goes through.
TEST_F(Update, AFileThatIsNotWhatTheManifestSaysNeverGetsIn) {
    package.publish("1.0.1", {"icon/new.png"});
    package.write("icon/new.png", "other");
    EXPECT_EQ(update(), Report::Failed);
    EXPECT_EQ(inUse("icon/new.png"), "nothing");
    package.write("icon/new.png", "first");
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "first");
}

TEST_F(Update, AHostileManifestIsRefusedWhole) {
    // Version 1.0.9 is newer than the program's 1.0.0, so the manifest isn't passed over as old.
    // The text ends in a comma, and each piece below completes it or leaves it broken.
    const char* const head = R"({"EngineVersion":"1.0.0","GameVersion":"1.0.9",)";
    for (const char* rest : {
             R"("assets":{"icon/new.png":["x",5],"../../escaped":["x",5]}})",
             R"("packageUrl":"http://open.invalid/package","assets":{}})",  // from the next start on
             R"("assets":[]})",
             "cut",
         }) {
        package.write("version.json", std::string(head) + rest);
        EXPECT_EQ(update(), Report::Failed) << rest;
        // The refusal comes before the folder for fetched files is made, so nothing is left
        // behind.
        EXPECT_FALSE(writable().isFolder("Resources_tmp")) << rest;
    }
}

TEST_F(Update, FetchesOnlyWhatIsNotHereAlready) {
    const char* const shipped = "config/currency.json";
    package.write(shipped, *eng::context().files->read(shipped));
    package.publish("1.0.1", {"icon/new.png", shipped});
    // A request for this file would run into the fault, up to 99 times. The package holds the same
    // bytes as the program's own file, so the update has to finish without asking for it.
    client->server().faults().add({.request = shipped, .times = 99});
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse(shipped), "nothing");
}

// What an earlier update brought and the program's own file of that name are two things.
TEST_F(Update, FetchesAnUnchangedFileThatIsNoLongerThere) {
    package.write("icon/new.png", "newer than the program's");
    package.publish("1.0.1", {"icon/new.png"});
    EXPECT_EQ(update(), Report::Done);
    // The manifest of the last update still lists the file, and 1.0.2 describes it unchanged.
    // Comparing the two manifests alone would therefore leave it missing.
    ASSERT_TRUE(writable().removeFile("Resources/icon/new.png"));
    eng::context().files->changed();
    package.publish("1.0.2", {"icon/new.png"});
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "newer than the program's");
}

TEST_F(Update, ADamagedManifestOfTheLastUpdateDoesNotStopTheStart) {
    package.publish("1.0.1", {"icon/new.png"});
    ASSERT_TRUE(writable().write("Resources/version.json", "{cut"));
    // An unreadable manifest counts as version 1.0.0, which is older than the published 1.0.1, so
    // the update still runs.
    EXPECT_EQ(currentManifest()->gameText, "1.0.0");
    EXPECT_EQ(update(), Report::Done);
}

TEST_F(Update, ASwapThatWasCutOffIsBroughtToItsEnd) {
    // The stored version has to match the program's, or the start would drop the fetched folders,
    // as the next test shows.
    eng::context().store->set("kv_appVersion", "1.0.0");
    // With Resources_old there and no Resources, this is the state between putting the old files
    // aside and moving the new ones in. The start must bring the old ones back.
    ASSERT_TRUE(writable().write("Resources_old/icon/new.png", "kept"));
    app::game_mgr->run();
    EXPECT_EQ(inUse("icon/new.png"), "kept");
    ASSERT_TRUE(writable().write("Resources_tmp/icon/new.png", "newer"));
    ASSERT_TRUE(swapIn(writable()));
    EXPECT_EQ(inUse("icon/new.png"), "newer");
    EXPECT_FALSE(writable().isFolder("Resources_old"));
}

TEST_F(Update, ANewInstallationDropsWhatTheOldOneFetched) {
    // 0.9.0 differs from the running 1.0.0, which marks the folders as left over from another
    // installation.
    eng::context().store->set("kv_appVersion", "0.9.0");
    for (const char* folder : {"Resources", "Resources_tmp", "Resources_old"})
        ASSERT_TRUE(writable().write(std::string(folder) + "/icon/new.png", "old"));
    app::game_mgr->run();
    // The whole list is compared, so none of the three folders may stay, not even empty.
    EXPECT_EQ(writable().list(), (std::vector<std::string>{"values.json"}));
    EXPECT_EQ(eng::context().store->text("kv_appVersion"), "1.0.0");
}

}  // namespace
}  // namespace app::updater
