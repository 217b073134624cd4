// Every screen on a bad line, in the hands of somebody in a hurry: each of its buttons is pressed while
// requests fail and while answers come four seconds late, twice each time.
#include <gmock/gmock.h>

#include <map>
#include <set>

#include "app/frame/root_controller.h"
#include "app/frame/screen.h"
#include "app/frame/view_base.h"
#include "app/screens.h"
#include "app/services/requests.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/codec/json.h"
#include "tools/drive/buttons.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

using eng::Value;
using eng::operator""_k;
using testing::IsEmpty;
using testing::IsSubsetOf;

namespace {

constexpr double LATE = 4;
constexpr double HESITATES = 0.5;  // nobody leaves a window sooner after a press
constexpr const char* TOWN = "mainscene";
constexpr const char* QUESTION = "common.game_tips";
constexpr const char* RETRY = app::ui_const::CACHE_KEY::NET_ERROR;

class Hurry {
  public:
    Hurry(std::string screen, const std::string& who, Value params)
        : m_screen(std::move(screen)), m_who(who), m_params(std::move(params)) {
        client.server().world().journal = [this](const Value& what) { note(what); };
        begin();
    }

    // A request that the player gave up is no reason to do nothing at the next press.
    void giveUpEachRequest() {
        each([&](const drive::Button& button) {
            const auto before = client.openScreens();
            if (!isGivenUp(button) || client.openScreens() != before) return;
            client.wait(1);
            if (const auto same = named(button.name); !same || isGivenUp(*same)) return;
            app::rootController->closeView(m_screen);
            open();
            if (const auto fresh = named(button.name))
                EXPECT_FALSE(isGivenUp(*fresh)) << button.name << " is dead after a request was given up";
        });
    }

    // The server does what it is asked for, and its answer is lost; then the player tries again.
    void loseEachAnswer() {
        each([&](const drive::Button& button) {
            client.server().faults().add({.request = "*", .kind = dev::Fault::Kind::Cut, .times = 1000});
            act(button, 1);
            client.server().faults().clear();
            const Value once = owned();
            client.wait(HESITATES);
            if (!answerRetry("btn_confirm")) return;
            client.wait(1);
            EXPECT_EQ(owned(), once) << button.name << " is done twice";
            EXPECT_EQ(known(), once) << "after " << button.name;
        });
    }

    void pressTwice() {
        each([&](const drive::Button& button) {
            client.server().answerLate(LATE);
            m_acts.clear();
            act(button, 2);
            for (const auto& [what, times] : m_acts) EXPECT_EQ(times, 1) << button.name << " sends " << what;
        });
    }

    // Nothing seems to happen, so the player opens the window anew and presses again.
    void pressInANewWindow() {
        each([&](const drive::Button& button) {
            m_acts.clear();
            client.server().answerLate(LATE);
            act(button, 1);
            if (m_acts.empty()) return;
            app::rootController->closeView(m_screen);
            open();
            if (const auto same = named(button.name)) act(*same, 1);
            for (const auto& [what, times] : m_acts)
                if (!what.starts_with("Chat__")) EXPECT_EQ(times, 1) << button.name << " sends " << what;
            client.wait(LATE);
        });
    }

    // What was asked for in the screen has no place in the town any more.
    void leaveWhileRequestsRun() {
        const auto screen = app::rootController->find(m_screen);
        if (screen && screen->viewOf()->layerOfScreen() != app::LAYER_NONE) return;  // it stays
        toTown();
        const auto before = client.openScreens();
        client.wait(LATE + 1);
        EXPECT_EQ(client.openScreens(), before);
    }

    drive::ClientDriver client;

  private:
    void begin() {
        client.signInFor(m_who);
        client.enterTown();
        open();
    }

    void open() {
        client.server().answerLate(0);
        toTown();
        if (client.isOpen(m_screen)) return;  // the HUD
        client.open(m_screen, m_params);
        client.untilOpen(m_screen, LATE + 1);  // after what was pushed before
        client.step(20);
    }

    void toTown() {
        if (client.openScreens().empty() || client.openScreens().front() != TOWN) {
            client.open(TOWN);
            client.wait(0.5);
        }
        while (client.openScreens().size() > 1) app::rootController->closeView(client.openScreens().back());
    }

    std::optional<drive::Button> named(const std::string& name) const {
        const auto screen = app::rootController->find(m_screen);
        if (!screen) return {};
        for (const drive::Button& button : drive::buttonsOf(screen->viewOf()->getRootView()))
            if (button.name == name) return button;
        return {};
    }

    // Every button once, and of rows that are alike the first two.
    void each(const std::function<void(const drive::Button&)>& press) {
        std::map<std::string, int> pressed;
        for (bool found = true; found;) {
            found = false;
            if (!client.isOpen(m_screen)) open();
            const auto screen = app::rootController->find(m_screen);
            if (!screen) return;
            std::map<std::string, int> seen;
            for (const auto& button : drive::buttonsOf(screen->viewOf()->getRootView())) {
                if (seen[button.name]++ != pressed[button.name] || seen[button.name] > 2) continue;
                ++pressed[button.name];
                const auto before = client.openScreens();
                press(button);
                client.wait(HESITATES);
                // What a window has made room for may come as late as it likes.
                if (!client.isOpen(m_screen)) client.wait(LATE);
                if (client.openScreens() != before) open();
                found = true;
                break;
            }
        }
    }

    // Whether the press asks the server for something; the player then doesn't want to try again.
    bool isGivenUp(const drive::Button& button) {
        client.server().faults().add({.request = "*", .kind = dev::Fault::Kind::Drop, .times = 1000});
        act(button, 1);
        client.server().faults().clear();
        return answerRetry("btn_cancel");
    }

    void act(const drive::Button& button, int times) {
        press(drive::middleOf(*button.node), times);
        for (int questions = 0; questions < 3; ++questions) {
            if (!client.isOpen(QUESTION) || app::rootController->find(QUESTION, RETRY)) return;
            press(client.middleOf(std::string(QUESTION) + "/btn_confirm"), times);
        }
    }

    // By then nothing else shows that the client is busy.
    void press(eng::Vec2 where, int times) {
        for (int i = 0; i < times; ++i) {
            client.engine().tap(where);
            client.step(3);
            app::rootController->removeLoading();
        }
    }

    bool answerRetry(const char* button) {
        if (!app::rootController->find(QUESTION, RETRY)) return false;
        client.tap(std::string(QUESTION) + "/" + button);
        client.step(3);
        return true;
    }

    // Goods and their amounts, on the server and as the client knows them.
    Value owned() {
        const std::int64_t id = app::game_data->getUserStatusByKey("role_id"_k).integer();
        const dev::Player& player = *client.server().world().player(id);
        return amounts(player.status["res"_k], player.packages, player.equips, player.characters);
    }
    static Value known() {
        const app::Player& player = *app::game_data->player;
        return amounts(app::game_data->getUserStatusByKey("res"_k), player.getItemsData(),
                       player.getAllEquip(), player.getCardList());
    }
    static Value amounts(const Value& currencies, const Value& items, const Value& pieces,
                         const Value& characters) {
        Value all = currencies.clone();
        all.erase("power"_k);  // grows by itself
        for (const auto& [id, record] : items.entries()) all.set(id, record["amount"_k]);
        for (const Value& goods : {pieces, characters})
            for (const auto& [id, record] : goods.entries()) all.set(id, 1);
        return all;
    }

    void note(const Value& what) {
        const std::string name = what.text(what.has("api"_k) ? "api"_k : "push"_k);
        for (const char* question :
             {"__enter_", "__leave_", "__history", "__map_world", "__search_", "_list__"})
            if (name.find(question) != name.npos) return;
        if (name.empty() || app::onlyAsks(name)) return;
        ++m_acts[name + " " + eng::writeJson(what[what.has("api"_k) ? "args"_k : "body"_k])];
    }

    std::string m_screen, m_who;
    Value m_params;
    std::map<std::string, int> m_acts;
};

class SlowLine : public testing::TestWithParam<std::string> {};

TEST_P(SlowLine, Holds) {
    const Value cases = drive::casesOf(GetParam());
    for (const auto& [name, params] : cases.entries()) {
        SCOPED_TRACE(name.toText());
        Hurry player(GetParam(), name.toText(), params);
        player.giveUpEachRequest();
        player.loseEachAnswer();
        player.pressTwice();
        player.pressInANewWindow();
        player.leaveWhileRequestsRun();
        EXPECT_THAT(player.client.takeReports(), IsEmpty());
    }
}

INSTANTIATE_TEST_SUITE_P(Screens, SlowLine, testing::ValuesIn(drive::screenNames()), drive::testName);

}  // namespace
