/*
 * Plays the client by touches: it presses widgets or points, lets time pass and reads what is open
 * to choose the next touch. press and tap are the base; calm answers windows that come up by
 * themselves, back leaves one screen, and town repeats both until nothing lies over the town.
 * building relies on all of these, with touchBuilding finding the way to the town, the home or the
 * farm. begin or come has to run before onServer, because signing in sets the id that it looks up.
 */
#include "tools/play/player.h"

#include <cctype>
#include <cstdio>

#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/services/data_base.h"
#include "app/ui/field/site.h"
#include "app/ui/home/view.h"
#include "app/ui/mainscene/view.h"
#include "app/utils/game_const.h"
#include "app/utils/ui_const.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/store/key_value_store.h"
#include "engine/ui/list.h"

namespace play {

namespace {

// Seconds of one frame. idle changes the length for a while and has to set it back to this.
constexpr double FRAME = 0.1;
constexpr eng::Vec2 MIDDLE{667, 400}, BELOW_ALL{667, 715};
const char* const NAME = "wanderer";

}  // namespace

Player::Player(const Options& options)
    : client({.journal = options.journal, .seed = options.seed, .draws = false}),
      m_tells(options.tells),
      m_firstDay(options.from) {
    client.engine().setFrameLength(FRAME);
    app::game_switches().GUIDE_SKIP = false;
    for (const char* sound : {app::ui_const::SETTINGS::MUSIC_BG, app::ui_const::SETTINGS::SOUND_EFFECT})
        eng::context().store->set(sound, false);  // nobody listens, and it takes half the time
}

// --- coming and going

void Player::begin() {
    signIn();
    client.open("cg");
    constexpr int QUESTIONS = 4;
    // The first touch of a round completes the text, the second picks the answer at x 394. Neither
    // waits, as the next round begins with six seconds.
    for (int question = 0; question < QUESTIONS; ++question) {
        client.wait(6);
        tap({MIDDLE.x, 100}, 0);  // the text is complete
        tap({MIDDLE.x - 273, 541}, 0);
    }
    client.untilOpen("story", 6);
}

void Player::leave(double hours) {
    // The client restarts before the clock moves, so it doesn't have to live through the hours.
    // Four hours are 14400 seconds for the server.
    app::game_mgr->restartGame();
    client.wait(1);
    client.server().skip(hours * 3600);
}

void Player::signIn() {
    client.signIn(NAME, NAME);
    m_id = world().players().rbegin()->first;  // nobody else has come to this world
}

void Player::come() {
    signIn();
    app::game_mgr->loginToMainScene();
    // A town that doesn't show within 60 seconds is only noted, and the visit goes on.
    if (!client.untilShows("widget/btn_task", 60)) note("the town doesn't open");
    client.wait(2);
    calm();
}

dev::Player& Player::onServer() { return *world().player(m_id); }

void Player::note(const std::string& finding) {
    // Printed each time, while the diary lists the same finding only once.
    if (m_tells) std::printf("    ! %s\n", finding.c_str());
    diary.note(finding);
}

// --- hands

bool Player::press(std::string_view path, double seconds) {
    if (!client.has(path)) return false;
    if (m_tells) std::printf("    %s\n", std::string(path).c_str());
    client.tap(path);
    client.wait(seconds);
    // A press can bring up a hint that would cover the next button, so it is read here and callers
    // needn't think of it. readHints uses tap and not press, so the two don't call each other in
    // circles.
    readHints();
    return true;
}

void Player::readHints() {
    for (int hints = 0; hints < 5 && client.isOpen("guide_trigger_pop"); ++hints) tap(MIDDLE, 0.8);
}

void Player::tap(eng::Vec2 point, double seconds) {
    client.engine().tap(point);
    client.wait(seconds);
}

// Long frames make waiting cheap: 60 seconds take 60 frames instead of 600. The short length is
// put back because the touches rely on it.
void Player::idle(double seconds) {
    constexpr double LONG_FRAME = 1;
    client.engine().setFrameLength(LONG_FRAME);
    client.wait(seconds);
    client.engine().setFrameLength(FRAME);
}

// Also 0 when the widget is there but isn't a list.
int Player::rows(std::string_view list) const {
    if (!client.has(list)) return 0;
    const auto found = std::dynamic_pointer_cast<eng::List>(client.widget(list));
    return found ? found->count() : 0;
}

void Player::scrollTo(std::string_view list, int row) {
    const auto found = std::dynamic_pointer_cast<eng::List>(client.widget(list));
    if (!found) return;
    found->scrollTo(row);
    // Two steps, so that the rows at the new place are there before a caller looks for them.
    client.step(2);
}

int Player::number(std::string_view path) const {
    if (!client.has(path)) return -1;
    int found = -1;
    for (const char letter : client.text(path)) {
        const bool digit = std::isdigit(static_cast<unsigned char>(letter));
        // The first digit turns -1 into 0 before it is added. Commas within a number are passed
        // over and any other letter ends it: "1,200 / 3,000" gives 1200, and "Lv. 7" gives 7.
        if (digit) found = std::max(0, found) * 10 + (letter - '0');
        if (!digit && found >= 0 && letter != ',') break;
    }
    return found;
}

// True when something was touched. Where a certain button is needed and isn't there yet, it is
// false, and calm waits a little before it looks again.
bool Player::answer(std::string_view screen) {
    if (screen == "story") return press("story/btn_skip", 1);
    if (screen == "guide_pop") return client.follow(), true;
    if (screen == "guide_trigger_pop" || screen == "gacha.result.card") return tap(MIDDLE, 1), true;
    if (screen == "common.rewards_pop" || screen == "battle.settle") return tap(BELOW_ALL, 1), true;
    if (screen == "hot_springs.reward") return tap(BELOW_ALL, 1), true;
    if (screen == "gacha.result") return press("gacha.result/btn_confirm", 0.5) || (tap(MIDDLE, 0.5), true);
    if (screen == "alliance_recommend") return press("alliance_recommend/btn_win_close");
    if (screen == "common.game_tips") return press("common.game_tips/btn_cancel");
    return false;
}

// Questions get a no here, so a caller that wants a yes has to call agree first.
void Player::calm() {
    constexpr int MOST = 60;
    const char* const QUICK[] = {
        "guide_pop",        "guide_trigger_pop", "gacha.result.card",  "story",
        "battle.settle",    "gacha.result",      "common.rewards_pop", "hot_springs.reward",
        "common.game_tips", "alliance_recommend"};
    // One window a round, the first open one in the order of QUICK. All are looked at again
    // afterwards, because closing one may bring up the next; 60 rounds are the limit.
    for (int answers = 0; answers < MOST; ++answers) {
        const auto open =
            std::ranges::find_if(QUICK, [&](const char* screen) { return client.isOpen(screen); });
        if (open == std::end(QUICK)) return;
        if (!answer(*open)) client.wait(0.5);
    }
}

bool Player::agree() { return client.isOpen("common.game_tips") && press("common.game_tips/btn_confirm"); }

void Player::back(std::string_view screen) {
    if (!client.isOpen(screen)) return;
    // Screens name their way out differently, so the names are tried in this order and the first
    // that exists is pressed. Whether the screen has really closed isn't checked here; town
    // compares the top screen for that.
    for (const char* button :
         {"btn_back", "btn_win_close", "btn_close", "btnClose", "loader_click", "roster/btn_back"})
        if (press(std::string(screen) + "/" + button, 0.6)) return;
    press("widget/btn_go_home", 0.8);
}

void Player::town() {
    constexpr int MOST = 12;
    calm();
    // An empty stack means that nothing lies over the town.
    for (int steps = 0; steps < MOST && !app::rootController->popStack().empty(); ++steps) {
        const std::string top = app::rootController->getPopStackTop();
        back(top);
        calm();
        if (app::rootController->getPopStackTop() != top) continue;
        // The first three steps rely on touches alone. From the fourth on, a screen that is still
        // on top is noted and closed through the controller, so that one without a way out can't
        // hold up the whole visit.
        if (steps > 2) {
            note("no way back from " + top);
            app::rootController->closeView(top);
            client.wait(0.5);
        }
    }
}

// --- buildings

// Other buildings may stand before it: `part` says which part of it is touched.
bool Player::pressNode(const eng::Ref<eng::Node>& node, eng::Vec2 part) {
    if (!node || !node->onStage()) return false;
    // The box is given within the parent, so it goes through the parent's transform to the world
    // and then to the screen. `part` is a share of the box: 0.2 of a box at 100 that is 200 wide
    // is 140.
    const eng::Rect box = node->parent()->toWorld().frame(node->box());
    const eng::Vec2 at{box.x + box.width * part.x, box.y + box.height * part.y};
    tap(eng::context().director->worldToScreen(at), 0.8);
    return true;
}

// A building stands in the town, in the home or on the farm, and each has its own way there. False
// means that it couldn't be reached or isn't shown.
bool Player::touchBuilding(int kind, eng::Vec2 part) {
    const std::string screen =
        kind == app::buildings::KIND_FIELD ? "home" : app::buildings::placeOf(kind).screen;
    if (screen == "parent") {
        town();
        auto& view = static_cast<app::ui::mainscene::View&>(*app::rootController->getRootControl()->viewOf());
        const auto node = view.panorama().building(kind);
        if (!node) return false;
        view.panorama().bringIntoView(*node);  // a finger would draw it there
        return pressNode(node->hitNode(), part);
    }
    if (screen == "home") {
        // If the home is already on top, the way through the town is saved.
        if (app::rootController->getPopStackTop() != "home") {
            town();
            press("widget/btn_go_home", 1);
            calm();
        }
        if (!client.isOpen("home")) return note("the home doesn't open"), false;
        auto& view = static_cast<app::ui::home::View&>(*app::rootController->find("home")->viewOf());
        const auto node = view.panorama().building(kind);
        if (!node) return false;
        view.panorama().bringIntoView(*node);
        return pressNode(node->hitNode(), part);
    }
    // The farm is entered through the field's own building. That one counts as part of the home
    // above, so this call goes just one level deep.
    if (app::rootController->getPopStackTop() != "field" && !touchBuilding(app::buildings::KIND_FIELD))
        return false;
    if (!waitFor("field")) return note("the farm doesn't open"), false;
    client.wait(0.5);
    calm();
    const std::string site = "field/site_" + std::to_string(app::ui::field::siteOf(kind, 1)) + "/hit";
    return client.has(site) && pressNode(client.node(site), part);
}

bool Player::building(int kind, std::string_view button) {
    const std::string screen = app::buildings::placeOf(kind).screen;
    // Buildings on the farm show their buttons on the farm's screen, the others in a menu of their
    // own. The field counts with the others, since it is touched in the home.
    const bool onFarm = screen != "parent" && screen != "home" && kind != app::buildings::KIND_FIELD;
    const std::string menu = onFarm ? "field/holder/" : "mainscene.function_pop/";
    // The first touch may also take what waits there, or meet another building.
    for (const eng::Vec2 part :
         {eng::Vec2{0.5f, 0.5f}, {0.5f, 0.5f}, {0.2f, 0.8f}, {0.8f, 0.8f}, {0.2f, 0.2f}}) {
        if (!touchBuilding(kind, part)) return false;
        readHints();
        if (press(menu + std::string(button), 0.8)) return true;
        calm();
        // A touch may open one of these windows instead of the menu. If it is for the wanted kind,
        // the answer is true though `button` was never pressed, so callers still have to wait for
        // their screen. One for another building is closed, and the next point is tried.
        for (const char* window : {"build_unlock", "speedup"}) {
            if (!client.isOpen(window)) continue;
            const dev::Value& id = app::rootController->find(window)->modelBase()->params()["id"];
            if (app::game_data->getBuildingDataBybId(id).integer("config_id") == kind) return true;
            back(window);
        }
    }
    return false;
}

}  // namespace play
