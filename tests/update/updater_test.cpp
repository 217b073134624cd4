#include "app/utils/updater/updater.h"

#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "app/utils/updater/swap.h"
#include "engine/base/context.h"
#include "engine/codec/md5.h"
#include "engine/net/network.h"
#include "engine/store/files.h"
#include "tools/drive/client_driver.h"

using testing::Contains;
using testing::IsEmpty;

namespace app::updater {
namespace {

TEST(Manifest, TakesOnlyPlainPathsBelowItsFolder) {
    for (const char* path : {"a.png", "ui/Login/package.xml", "图/水.png", "a..b/c.png"})
        EXPECT_TRUE(isPlainPath(path)) << path;
    for (const char* path :
         {"", "/etc/passwd", "../a", "a/../../b", "a//b", "a/", "./a", "a\\b", "C:/a", "a\nb"})
        EXPECT_FALSE(isPlainPath(path)) << path;
    EXPECT_FALSE(Manifest::read(
        R"({"EngineVersion":"1.0.0","GameVersion":"1.0.0","assets":{"a":["",1],"../b":["",1]}})"));
    EXPECT_FALSE(Manifest::read(R"({"EngineVersion":"1.0.0","GameVersion":"1.0.0"})"));
    EXPECT_FALSE(Manifest::read("<html>"));
}

TEST(Manifest, ComparesVersionsAsNumbers) {
    EXPECT_GT(Version::read("1.2.10"), Version::read("1.2.9"));
    EXPECT_EQ(Version::read("1.2.0"), Version::read("1.2"));
}

// An update server with a folder of files, and a client that keeps its own between updates.
class Update : public testing::Test {
  protected:
    Update() : package(makeFolder("package")), kept(makeFolder("kept")) {
        eng::pretendNetwork(eng::Network{.reachable = true, .wifi = true});
        write("icon/new.png", "first");
        client.emplace(drive::ClientDriver::Options{.writable = kept, .update = package});
    }
    ~Update() override {
        client.reset();
        eng::pretendNetwork({});
        std::filesystem::remove_all(package);
        std::filesystem::remove_all(kept);
    }

    static std::string makeFolder(const char* name) {
        std::string folder = testing::TempDir() + "update-" + name + std::to_string(::getpid());
        std::filesystem::create_directories(folder);
        return folder;
    }
    void write(const std::string& path, const std::string& text) {
        std::filesystem::create_directories(std::filesystem::path(package + "/" + path).parent_path());
        std::ofstream(package + "/" + path) << text;
    }
    void publish(const std::string& version, const std::vector<std::string>& paths) {
        std::string assets;
        for (const std::string& path : paths) {
            const std::string text = *eng::readFile(package + "/" + path);
            assets += (assets.empty() ? "" : ",") +
                      ("\"" + path + "\":[\"" + eng::md5(text) + "\"," + std::to_string(text.size()) + "]");
        }
        write("version.json",
              R"({"EngineVersion":"1.0.0","GameVersion":")" + version + R"(","assets":{)" + assets + "}}");
    }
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
    std::string inUse(const std::string& path) {
        return writable().read("Resources/" + path).valueOr("nothing");
    }

    std::string package, kept;
    std::optional<drive::ClientDriver> client;
};

TEST_F(Update, BringsNewFilesAndLetsGoOfOldOnes) {
    write("icon/later gone.png", "old");
    publish("1.0.1", {"icon/new.png", "icon/later gone.png"});
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "first");
    EXPECT_EQ(inUse("icon/later gone.png"), "old");
    EXPECT_EQ(*eng::context().files->read("icon/new.png"), "first");

    write("icon/second.png", "second");
    publish("1.0.2", {"icon/new.png", "icon/second.png"});
    ASSERT_TRUE(writable().write("Resources_tmp/icon/stray.png", "of an update that was never finished"));
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "first");
    EXPECT_EQ(inUse("icon/second.png"), "second");
    EXPECT_EQ(inUse("icon/later gone.png"), "nothing");
    EXPECT_EQ(inUse("icon/stray.png"), "nothing");
    EXPECT_EQ(update(), Report::Done);
}

TEST_F(Update, AFileThatIsNotWhatTheManifestSaysNeverGetsIn) {
    publish("1.0.1", {"icon/new.png"});
    write("icon/new.png", "other");
    EXPECT_EQ(update(), Report::Failed);
    EXPECT_EQ(inUse("icon/new.png"), "nothing");
    write("icon/new.png", "first");
    EXPECT_EQ(update(), Report::Done);
    EXPECT_EQ(inUse("icon/new.png"), "first");
}

TEST_F(Update, AHostileManifestIsRefusedWhole) {
    write(
        "version.json",
        R"({"EngineVersion":"1.0.0","GameVersion":"1.0.9","assets":{"icon/new.png":["x",5],"../../escaped":["x",5]}})");
    EXPECT_EQ(update(), Report::Failed);
    EXPECT_FALSE(writable().isFolder("Resources_tmp"));
}

TEST_F(Update, ADamagedManifestOfTheLastUpdateDoesNotStopTheStart) {
    publish("1.0.1", {"icon/new.png"});
    ASSERT_TRUE(writable().write("Resources/version.json", "{cut"));
    EXPECT_EQ(currentManifest()->gameText, "1.0.0");
    EXPECT_EQ(update(), Report::Done);
}

TEST_F(Update, ASwapThatWasCutOffIsBroughtToItsEnd) {
    ASSERT_TRUE(writable().write("Resources_old/icon/new.png", "kept"));
    repairSwap(writable());
    EXPECT_EQ(inUse("icon/new.png"), "kept");
    ASSERT_TRUE(writable().write("Resources_tmp/icon/new.png", "newer"));
    ASSERT_TRUE(swapIn(writable()));
    EXPECT_EQ(inUse("icon/new.png"), "newer");
    EXPECT_FALSE(writable().isFolder("Resources_old"));
}

}  // namespace
}  // namespace app::updater
