// What lies beside the road: another window, pages and pictures of the web, the older load of the state.
#include <gmock/gmock.h>

#include <cstdlib>
#include <filesystem>
#include <fstream>

#include "app/services/game_data_download.h"
#include "app/utils/image_loader.h"
#include "app/utils/open_address.h"
#include "engine/base/context.h"
#include "engine/store/device.h"
#include "engine/store/files.h"
#include "engine/ui/picture.h"
#include "tests/update/update_package.h"
#include "tools/drive/client_driver.h"

using testing::IsEmpty;

namespace {

// In the place of the system's browser: it writes down what it is asked to open.
class Browser {
  public:
    // Puts a folder with a script named xdg-open at the front of PATH, so that the client starts
    // this script instead of a real browser. The old PATH stays behind it, because the script
    // itself needs mv.
    Browser() : m_path(std::getenv("PATH")) {
        // Writes the number of arguments and the first of them. The text goes to a second file
        // that is renamed when complete, so opened() cannot read half of it.
        m_folder.write("xdg-open",
                       "#!/bin/sh\nprintf '%s' \"$#:$1\" > \"$0.part\" && mv \"$0.part\" \"$0.txt\"\n");
        std::filesystem::permissions(m_folder.folder() + "/xdg-open", std::filesystem::perms::owner_all);
        setenv("PATH", (m_folder.folder() + ":" + m_path).c_str(), 1);
    }
    // Runs before the members are destroyed, so PATH no longer names the folder when it goes.
    ~Browser() { setenv("PATH", m_path.c_str(), 1); }

    std::string opened() {
        const std::string file = m_folder.folder() + "/xdg-open.txt";
        // The script runs in a process of its own, so its file is awaited for up to five seconds:
        // 500 tries of 10 milliseconds.
        for (int tries = 0; tries < 500 && !std::filesystem::exists(file); ++tries) usleep(10'000);
        return eng::readFile(file).valueOr("nothing");
    }

  private:
    UpdatePackage m_folder;
    std::string m_path;
};

TEST(Periphery, PagesOpenInTheBrowserAndNothingElseDoes) {
    Browser browser;
    drive::ClientDriver client;
    for (const char* address : {"httpx://a", "file:///etc/passwd", "--help", ""})
        EXPECT_FALSE(app::openInBrowser(address)) << address;
    client.open("login");
    client.open("webview", eng::Value::map({{"url", "https://a.invalid/?x=$(id)&y='1'"}}));
    // The leading 1 proves that the address came as a single argument. Its brackets, ampersand and
    // quotes arrive unchanged, so no shell has read them.
    EXPECT_EQ(browser.opened(), "1:https://a.invalid/?x=$(id)&y='1'");
}

TEST(Periphery, APictureOfTheWebIsFetchedOnceARun) {
    UpdatePackage web;
    web.write("seal.png", *eng::readFile("build/art/res/ui/Loading/loading_marker.png"));
    drive::ClientDriver client({.update = web.folder()});
    const std::string address = client.server().address() + "/update/seal.png";
    auto first = eng::make<eng::Picture>(), second = eng::make<eng::Picture>();
    app::image_loader->load(address, first);
    client.step(2);
    EXPECT_FALSE(first->url().empty());
    // With the file gone from the server, the second picture can only come from what the first
    // load kept. It is there at once, without a step of the client.
    std::filesystem::remove(web.folder() + "/seal.png");
    app::image_loader->load(address, second);
    EXPECT_EQ(second->url(), first->url());
    app::image_loader->clearAllCache();
    // Clearing must also remove the pictures' folder on the disk.
    EXPECT_FALSE(eng::context().files->writable().isFolder("Resources/img_cache"));
    EXPECT_THAT(client.takeReports(), IsEmpty());
}

TEST(Periphery, PopUpsStayInTheMiddleOfAWiderWindow) {
    drive::ClientDriver client;
    client.open("login");
    client.open("announcement");
    client.engine().runtime().resize(1800, 750);
    // Half of the new width of 1800 is 900; the tolerance of 1 allows for rounding.
    EXPECT_NEAR(client.widget("announcement/titles")->parentWidget()->screenFrame().centre().x, 900, 1);
}

TEST(Periphery, TheTitleKeepsItsSidesClearOfTheDevicesInsets) {
    drive::ClientDriver client;
    client.open("login");
    const float left = client.widget("login/lbVer")->x(), right = client.widget("login/side")->x();
    eng::context().device->setInsets({.left = 40, .right = 40});
    // The title is opened again to take in the insets. The left side moves in by 40 and the right
    // side back by 40.
    client.open("login");
    EXPECT_EQ(client.widget("login/lbVer")->x(), left + 40);
    EXPECT_EQ(client.widget("login/side")->x(), right - 40);
}

TEST(Periphery, TheOlderLoadEndsAlsoWhenTheServerRefuses) {
    drive::ClientDriver client;
    client.signIn();
    std::vector<bool> ends;
    app::GameDataDownload download;
    download.start([&](bool complete) { ends.push_back(complete); });
    client.step(3);
    // The whole list is compared, so the load must end exactly once, and as incomplete.
    EXPECT_EQ(ends, std::vector{false});
}

}  // namespace
