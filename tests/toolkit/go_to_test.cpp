// Go-to links: where tasks and the sources of goods lead, and the ring that marks what to press.
#include "app/ui/go_to.h"
#include "app/screens.h"

#include "app/config_utils/config_tables.h"
#include "app/ui/game_button_open.h"
#include "app/ui/game_skip_mng.h"
#include "app/utils/runtime_options.h"
#include "engine/codec/json.h"
#include "engine/skeleton/skeleton.h"
#include "tests/toolkit/toolkit.h"

using namespace app;
using testing::ElementsAre;
using testing::HasSubstr;
using testing::IsEmpty;

namespace {

// Global because the screens are made by plain functions that know no test. The fixture empties it
// after its own set-up, and skipTo empties it with each call.
std::vector<std::string> happened;  // screens that have opened, and what the panoramas were told

std::string describe(std::string_view name, const Value& data) {
    // JSON cannot show a function: in a list it appears as null, in a map its key is missing.
    // Hence the suffix. Screens get the pointer under "callback", messages to a panorama have it
    // at index 1.
    const bool points = data["callback"_k].isFunction() || data[1].isFunction();
    return std::string(name) + " " + eng::writeJson(data) + (points ? " pointing" : "");
}

// A screen to come.
class Place : public dataBase {
    void onCreate() override {
        happened.push_back(describe(getName(), params()));
        getData();
    }
};
Screen place() { return screenOf<Place, controlBase, popBase>(); }

class Places : public RootController {
  public:
    using RootController::RootController;
    // A lockViewPort message is recorded under its receiver's name and goes no further, so an
    // entry like "parent [...]" is a message and not a screen that opened. Other messages take
    // their usual course.
    void updateMsg(Key msg, Value data, std::string_view to, Value alias, bool immediately,
                   controlBase* sender) override {
        if (msg == "lockViewPort"_k) return happened.push_back(describe(to, data));
        RootController::updateMsg(msg, data, to, alias, immediately, sender);
    }
};

// The scene is bare and the destinations are Places that just record their opening. skip_view is
// the game's own entry, since the ring is tested for real; it must exist in allScreens(), as the
// search result is used unchecked.
const std::vector<ScreenEntry>& screens() {
    static const std::vector<ScreenEntry> screens = [] {
        std::vector<ScreenEntry> made{
            {"scene", [] { return screenOf<dataBase, controlBase, sceneBase>(); }},
            *std::ranges::find(allScreens(), "skip_view", &ScreenEntry::name),
        };
        for (const char* name :
             {"activities", "alliance.cooperation", "alliance.join", "alliance.science", "alliance.shop",
              "backpack", "card", "chapter_big", "daily", "equip", "equip.produce", "field", "home",
              "hot_springs", "mine", "profile", "science", "science.enter", "seal_monster"})
            made.push_back({name, place});
        return made;
    }();
    return screens;
}

class GoTo : public testing::Test {
  protected:
    // The game gets the full list of screens, but the controller used here knows just those of
    // screens(), so a new destination has to be added there before a link can open it.
    GoTo() {
        game_mgr.set(std::make_shared<Game>(allScreens()));
        rootController.set(std::make_shared<Places>(screens()));
        rootController->openView("scene");
        driver.step(2);
        happened.clear();
    }
    ~GoTo() override {
        // Adds a check to each test of this fixture: whatever it did, the driver must have nothing
        // to report.
        EXPECT_THAT(driver.takeReports(), IsEmpty());
        game_mgr->shutDown();
        game_mgr.set(nullptr);
    }

    void build(const char* records) { game_data->setBuildingData(*eng::parseJson(records)); }
    std::vector<std::string> skipTo(const char* goal, const std::vector<std::string>& views = {}) {
        // The views are the windows that the jump is to close on its way.
        game_skip_mng::skipTo(*eng::parseJson(goal), views);
        return std::exchange(happened, {});
    }
    std::string toast() {
        driver.step(2);
        return words(*rootController->getRootWin(ui_const::Layer_INFO));
    }

    eng::Driver driver{runtimeOptions({.graphics = eng::Graphics::None})};
};

struct Way {
    const char* goal;
    const char* leadsTo;  // empty: nowhere
};

void expectWays(std::span<const Way> ways) {
    for (const Way& way : ways) {
        happened.clear();
        rootController->openView("daily");
        // Opening daily was recorded too, as it is a Place like the others.
        happened.clear();
        game_skip_mng::skipTo(*eng::parseJson(way.goal));
        const std::string led = happened.empty() ? "" : happened.back();
        EXPECT_EQ(led, way.leadsTo) << way.goal;
        // Together with the comparison above, this allows one destination and no stops on the way.
        // The window closes even for goals that lead nowhere.
        EXPECT_LE(happened.size(), 1) << way.goal;
        EXPECT_FALSE(rootController->hasChild("daily")) << way.goal;
    }
}

TEST_F(GoTo, ATaskLeadsToWhereItIsDone) {
    game_data->setUserStatus(Value::map({{"guild_id", 7}}));
    // Levels decide the way: with buildings 3 and 4 standing and an alliance joined, goal 1031
    // reaches alliance.cooperation. The next test shows where it ends without them.
    build(R"([{"id": 1, "config_id": "1", "level": 8}, {"id": 3, "config_id": "3", "level": 8},
              {"id": 4, "config_id": "4", "level": 8}, {"id": 7, "config_id": "7", "sort": 1, "level": 0},
              {"id": 8, "config_id": "7", "sort": 2, "level": 8}, {"id": 9, "config_id": "10", "level": 0},
              {"id": 16, "config_id": "16", "level": 1}, {"id": 17, "config_id": "17", "level": 1}])");
    // A goal is a type followed by its arguments, and one type may split by argument: [1001, 5]
    // leads to home, [1001, 8] to field and [1001, 19] nowhere.
    const Way ways[] = {
        {"[1003, 1, 2]", R"(parent ["jianzhu2",null,null] pointing)"},
        {"[1001, 5]", R"(home {"todo":"lockViewPort","config_id":5} pointing)"},
        {"[1001, 8]", R"(field {"todo":"lockViewPort","config_id":8} pointing)"},
        {"[1001, 19]", ""},
        {"[1005, 600]", ""},
        {"[1007, 203, 4]", R"(science.enter {"todo":"recommend","t_id":203} pointing)"},
        {"[1008, 50]", "science.enter {}"},
        {"[1010, 50]", "hot_springs {} pointing"},
        {"[1012, 50]", R"(field {"config_id":7} pointing)"},
        {"[1015, 50]", R"(field {"config_id":10,"todo":"lockViewPort"} pointing)"},
        {"[1021, 50]", "mine {}"},
        {"[1026, 3]", R"(chapter_big {"auto_open":true} pointing)"},
        {"[1029, 3]", R"(card {"skip_type":2} pointing)"},
        {"[1031, 3]", "alliance.cooperation {}"},
        {"[1032, 3]", "alliance.science {} pointing"},
        {"[1037, 3]", R"(parent ["jianzhu3",null,1037] pointing)"},
        {"[1040, 3]", "alliance.shop {}"},
        {"[1042, 2, 1]", R"(seal_monster {"task_id":1042,"task_type":2} pointing)"},
        {"[1043]", R"(profile {"task_id":1043} pointing)"},
        {"[1046, 28, [2801]]", R"(card {"skip_type":1,"task_type":28} pointing)"},
        {"[1046, 9, [901, 902]]", R"(backpack {"task_type":9,"items":[901,902]} pointing)"},
        {"[1047, 500]", R"(parent ["jianzhu3",null,1038] pointing)"},
        {"[1052, 3]", R"(parent ["jianzhu5",null,1052] pointing)"},
        {"[1053, 3]", R"(equip.produce {"pageIndex":2})"},
        {"[1076]", R"(card {"skip_type":4} pointing)"},
        {"[1077]", ""},
        {"[1080]", R"(profile {"task_id":1080} pointing)"},
        {"[1083, 30]", R"(mine {"task_id":1083,"num":30} pointing)"},
        {"[99]", ""},
    };
    expectWays(ways);
}

TEST_F(GoTo, WhatIsStillToBeBuiltOrJoinedComesFirst) {
    const Way ways[] = {
        {"[1006, 3]", R"(home {"todo":"lockViewPort","config_id":3} pointing)"},
        {"[1031, 3]", "alliance.join {}"},
        {"[1039, 3]", R"(parent ["jianzhu3",null,null] pointing)"},
        {"[1054, 3]", R"(parent ["jianzhu7",null,null] pointing)"},
        {"[1077]", "alliance.join {}"},
    };
    expectWays(ways);
    game_data->setUserStatus(Value::map({{"guild_id", 7}}));
    // The goal that led to alliance.join above now gets one step further and stops at the missing
    // building 4, so the alliance is asked for before the building.
    const Way inAlliance[] = {{"[1031, 3]", R"(home {"todo":"lockViewPort","config_id":4} pointing)"}};
    expectWays(inAlliance);
}

// Walks the first condition of each row in the three tables, so a new kind of task without a way
// fails here. Where it leads does not matter, only that something opens or a panorama is told.
TEST_F(GoTo, NoTaskClosesItsWindowWithoutAWord) {
    constexpr TableName TABLES[] = {"main_task", "side_task", "daily_task"};
    build(R"([{"id": 1, "config_id": "1", "level": 8}])");
    for (TableName table : TABLES) {
        for (auto task : getTableConfig(table)) {
            const Value& goal = task["condition"_k][0];
            rootController->cleanPopStack();  // who is on the world map stays there
            rootController->openView("daily");
            happened.clear();
            game_skip_mng::skipTo(goal);
            EXPECT_FALSE(happened.empty()) << task["name"_k].text() << eng::writeJson(goal);
        }
    }
}

TEST_F(GoTo, TheLowestBuildingThatMayRiseIsRaised) {
    // The summoning building may reach level 3 now, the wood of the homestead level 2.
    const char* const main = R"({"id": 1, "config_id": "1", "level": 8}, )";
    // Row one: 8 at level 1 is below 14 at level 2, so the way leads to field. Row two: the same 8
    // has time left to run and is passed over for 14. Row three: 14 stands at level 3 and may go
    // no higher, so 21 is taken.
    const struct {
        const char* others;
        const char* leadsTo;
    } cases[] = {
        {R"({"id": 2, "config_id": "14", "level": 2}, {"id": 3, "config_id": "8", "level": 1})", "field"},
        {R"({"id": 2, "config_id": "14", "level": 2}, {"id": 3, "config_id": "8", "level": 1, "lefttime": 9})",
         "jianzhu5"},
        {R"({"id": 2, "config_id": "14", "level": 3}, {"id": 3, "config_id": "21", "level": 1})", "jianzhu2"},
    };
    for (const auto& each : cases) {
        build((std::string("[") + main + each.others + "]").c_str());
        EXPECT_THAT(skipTo("[1002, 1]"), ElementsAre(HasSubstr(each.leadsTo))) << each.others;
    }
}

TEST_F(GoTo, WhatThePlayerComesBackToStaysOpen) {
    rootController->openView("mine");
    rootController->openView("daily");
    happened.clear();
    // Mine lies under daily. The jump closes daily and leaves mine on the stack, without opening
    // it a second time.
    EXPECT_THAT(skipTo("[1082, 30]"), IsEmpty());
    EXPECT_THAT(rootController->popStack(), ElementsAre("mine"));

    for (const char* name : {"home", "science.enter", "science"}) rootController->openView(name);
    happened.clear();
    EXPECT_THAT(skipTo("[1003, 3]", {"science.enter", "science"}), ElementsAre("home [3,null] pointing"));
    EXPECT_THAT(rootController->popStack(), ElementsAre("mine", "home"));
}

TEST_F(GoTo, TheSourceOfGoodsOpensWithWhatTheCallerAdds) {
    build(R"([{"id": 1, "config_id": "1", "level": 7}, {"id": 17, "config_id": "17", "level": 1}])");
    rootController->openView("backpack");
    happened.clear();
    // Link 103 brings pageIndex 2 and synthesizeIdx 1 of its own. The caller's values are laid
    // over them: pageIndex becomes 1, itemid is added and synthesizeIdx stays. The id may be a
    // number or text.
    EXPECT_TRUE(ui_util::skipToView(103, Value::map({{"itemid", 5}, {"pageIndex", 1}}), {"backpack"}));
    EXPECT_TRUE(ui_util::skipToView("103"));
    EXPECT_TRUE(ui_util::skipToView("700"));
    EXPECT_THAT(happened, ElementsAre(R"(equip.produce {"pageIndex":1,"synthesizeIdx":1,"itemid":5})",
                                      R"(equip.produce {"pageIndex":2,"synthesizeIdx":1})", "activities {}"));
    EXPECT_FALSE(rootController->hasChild("backpack"));
}

TEST_F(GoTo, AWayThatIsClosedSaysWhy) {
    // One level short of the 8 that the second message asks for.
    build(R"([{"id": 1, "config_id": "1", "level": 7}])");
    rootController->openView("backpack");
    happened.clear();
    EXPECT_FALSE(ui_util::skipToView("600", {}, {"backpack"}));
    EXPECT_EQ(toast(), "活动尚未开启|");
    EXPECT_FALSE(game_btn_open::checkButtonOpen("600"));
    EXPECT_THAT(toast(), HasSubstr("仙府达到8级后开启|"));
    EXPECT_THAT(happened, IsEmpty());
    // Backpack was named as a window to close, but that happens only if the way is open; a refused
    // link leaves the player where he was.
    EXPECT_TRUE(rootController->hasChild("backpack"));

    for (const char* broken : {"1101", "301"}) EXPECT_FALSE(ui_util::skipToView(broken));
}

TEST_F(GoTo, ARingMarksTheButtonUntilTheTouchThatPressesIt) {
    int pressed = 0;
    auto button = eng::make<eng::Component>();
    button->setSize(120, 60);
    button->setXY(300, 200);
    button->onClick([&] { ++pressed; });
    rootController->getRootWin(0)->add(button);
    auto building = eng::make<eng::Node>();  // of the panorama
    building->setSize({200, 100});
    // Anchored in its middle, so its position is already the point where the ring belongs.
    building->setAnchor({0.5f, 0.5f});
    building->setPosition(700, 400);
    rootController->uiRootScene()->add(building);

    const Value pointer = goToPointer();
    // The button's middle is 300 + 60 = 360 across and 200 + 30 = 230 down. World points count
    // upwards, which on a height of 750 gives 520.
    const std::pair<eng::Ref<eng::Node>, eng::Vec2> targets[] = {{building, {700, 400}},
                                                                 {button, {360, 520}}};
    for (const auto& [target, middle] : targets) {
        // The second round points while the first ring is still shown. Exactly one ring may
        // remain, at the new target.
        pointAt(pointer, target);
        driver.step(2);
        auto screen = rootController->find("skip_view");
        ASSERT_TRUE(screen);
        std::vector<eng::Vec2> shown;
        for (const auto& child : screen->viewOf()->getRootView()->children().back()->children())
            if (std::dynamic_pointer_cast<eng::Skeleton>(child)) shown.push_back(child->worldPoint({}));
        EXPECT_THAT(shown, ElementsAre(middle));
    }
    // The ring's screen lies over the button, yet one touch must do both: press the button once
    // and close the screen.
    driver.tap(button->screenFrame().centre());
    driver.step(3);
    EXPECT_EQ(pressed, 1);
    EXPECT_FALSE(rootController->find("skip_view"));
    // Without a pointer or without a target there is nothing to mark, and no screen opens.
    pointAt({}, button);
    pointAt(pointer, nullptr);
    EXPECT_FALSE(rootController->find("skip_view"));
}

}  // namespace
