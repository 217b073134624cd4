/*
 * Runs the client's services against a front in the same process, so a test can play the server on
 * the push line and over HTTP. The client connects to the front's port; the front asks whether to
 * admit it, noting the time in attempts, and then hands over the opened line, which the fixture
 * keeps. frame() moves both ends on, and the other helpers are built on it. receive() encodes a
 * message with the schema and sent() decodes what the client wrote with the same one. Tests steer
 * the server through admits, hangsUp and answer, and break the connection by resetting line.
 */
#pragma once

#include <gmock/gmock.h>

#include "app/game.h"
#include "app/services/game_chat.h"
#include "app/services/push/connect_mgr.h"
#include "app/utils/runtime_options.h"
#include "app/vo/chat_data.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/user_account.h"
#include "app/vo/wild_data.h"
#include "devserver/http/front.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/runtime/driver.h"
#include "engine/store/folder.h"
#include "tests/base/temp_folder.h"
#include "tests/state/screens.h"

namespace app {

using testing::ElementsAre;
using testing::IsEmpty;

// The client's end of the push channel, and a server's end that does only what the test says.
class Channel : public testing::Test {
  protected:
    // The managers are global, so each test puts its own game and screens in place. The player is
    // role 7, on which many expectations rest. The last take() discards what the setup itself told
    // the screens.
    Channel() {
        game_mgr.set(std::make_shared<Game>(allScreens()));
        rootController.set(screens);
        game_data->setUserStatus(json(R"({"role_id":7,"nickname":"青崖","avatar":2,"vip":{"level":3}})"));
        game_data->account->setCurrentChatServer("ws://127.0.0.1:" + std::to_string(front.port()) + "/push");
        screens->take();
    }
    // A test that provokes a report has to take it before it ends, or it fails here. The game is
    // shut down while the fixture's members still exist, and only then is the global pointer
    // cleared.
    ~Channel() override {
        EXPECT_THAT(driver.takeReports(), IsEmpty());
        game_mgr->shutDown();
        game_mgr.set(nullptr);
    }

    void frame() {
        driver.step();
        front.step();
        front.step();  // a line that hangs up is gone before the client hears of its opening
        if (line) line->step();
    }
    // Gives up after 2000 frames and returns the condition as it stands then, so a caller that
    // must be sure has to check the result.
    bool until(const std::function<bool()>& condition) {
        for (int frames = 0; frames < 2000 && !condition(); ++frames) frame();
        return condition();
    }
    void wait(double seconds) {
        for (double end = now() + seconds; now() < end;) frame();
    }
    double now() const { return eng::context().clock->monotonic(); }

    // A failed ASSERT leaves only this function, so the test that called it still runs on.
    void open() {
        connect_mgr->connect();
        ASSERT_TRUE(until([] { return connect_mgr->isConnected(); }));
    }

    // What the client has sent since the last call: "id {fields}".
    std::vector<std::string> sent() {
        std::vector<std::string> messages;
        // Five frames give what the client has queued time to cross. With no line there is nothing
        // to read and the result is empty.
        for (int frames = 0; frames < 5; ++frames) {
            frame();
            while (auto body = line ? line->next() : std::nullopt) {
                // A frame is a four-digit id, one separator byte and the encoded fields: for
                // "2203" the fields start at offset 5. The id must be known to ProtoMgr and the
                // fields must decode, as both results are used unchecked.
                const ProtoEntry& entry = *ProtoMgr::getFunction(std::stoi(body->substr(0, 4)));
                Value fields = *schema->decode(entry.message, std::string_view(*body).substr(5));
                messages.push_back(body->substr(0, 4) + " " + eng::writeJson(fields));
            }
        }
        return messages;
    }

    // A message from the server, all the way through the client.
    void receive(int protoId, std::string_view fields) {
        ASSERT_TRUE(line);
        std::string body = *schema->encode(ProtoMgr::getFunction(protoId)->message, json(fields));
        // The separator is added as a char. As the string literal "\0" it would count as empty
        // text and vanish from the frame.
        receiveFrame(std::to_string(protoId) + '\0' + body);
    }
    void receiveFrame(const std::string& bytes) {
        line->send(bytes);
        for (int frames = 0; frames < 3; ++frames) frame();
    }

    TempFolder folder;
    // Declared after folder, so the driver is destroyed before the folder it writes to.
    eng::Driver driver{runtimeOptions({.graphics = eng::Graphics::None, .writable = folder.path()})};
    // The path is relative, so the tests have to be started from the directory that holds build.
    eng::Expected<eng::ProtoSchema> schema =
        eng::ProtoSchema::load(*eng::readFile("build/art/app/services/game.pb"));
    std::vector<double> attempts;  // when the client asked for a line
    // With admits false the request for a line is turned down; with hangsUp the line does open but
    // is dropped at once.
    bool admits = true, hangsUp = false;
    std::function<dev::Response(const dev::Request&)> answer = [](const dev::Request&) {
        return dev::Response{};
    };
    // Port 0 leaves the choice of a free port to the system; port() then tells which one it is.
    dev::Front front{0, [this](const dev::Request& request) { return answer(request); },
                     [this](const dev::Request&) {
                         attempts.push_back(now());
                         return admits;
                     },
                     [this](const dev::Request&, std::unique_ptr<dev::Line> opened) {
                         // When hangsUp is set, opened is not moved from, so it is destroyed as
                         // the callback returns and the line closes with it.
                         line = hangsUp ? nullptr : std::move(opened);
                     }};
    std::unique_ptr<dev::Line> line;  // the server's end; goes before its front
    std::shared_ptr<Screens> screens = std::make_shared<Screens>();
};

}  // namespace app
