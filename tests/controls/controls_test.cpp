// Each control of each screen, pressed once, does something: it changes what is seen, opens, sends or tells.
//
// tests/controls/known.json names those that do nothing, and those whose wish the server refuses, by screen
// and control, each with the reason why it is offered all the same.
#include <gmock/gmock.h>

#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/requests.h"
#include "app/utils/ui_const.h"
#include "devserver/world/alliance/alliances.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"
#include "engine/scene/director.h"
#include "engine/store/folder.h"
#include "engine/ui/button.h"
#include "engine/ui/list.h"
#include "engine/ui/ui_root.h"
#include "tests/controls/looks.h"
#include "tools/drive/buttons.h"
#include "tools/drive/client_driver.h"
#include "tools/drive/screen_cases.h"

using eng::Value;
using eng::operator""_k;

namespace {

constexpr const char* TOWN = "mainscene";
constexpr const char* QUESTION = "common.game_tips";

// Plays one screen as one player. next picks a control, press taps it and notes what came of it,
// and pressAll turns that into findings. The client may be thrown away and begun anew between two
// presses, while m_offered and m_pressed live on, so that no control is pressed twice.
class Curious {
  public:
    Curious(std::string screen, std::string who, Value params, bool isPlainMember)
        : m_screen(std::move(screen)),
          m_who(std::move(who)),
          m_params(std::move(params)),
          m_isPlainMember(isPlainMember) {}

    // A control is dead if nothing was seen and nothing was sent. Refusals are written down
    // separately, so a control that does something can still leave a finding.
    void pressAll() {
        std::map<std::string, bool> lists;  // whether a row of it does something: one may be chosen already
        while (const auto button = next()) {
            // Drops the first character of the name; the min keeps an empty name from throwing.
            const std::string name = button->name.substr(std::min<std::size_t>(1, button->name.size()));
            const bool seen = press(*button);
            const bool dead = !seen && m_asked.empty();
            for (const std::string& refusal : m_refused) findings.insert(name + ": " + refusal);
            // Rows are judged together once all are pressed. If the first of two rows is dead and
            // the second alive, false | true makes the list alive and nothing is reported.
            if (name.ends_with("/#"))
                lists[name] |= !dead;
            else if (dead)
                findings.insert(name + ": nothing happens");
            // A press that changed what the server keeps costs a new client, one that was merely
            // seen costs opening the screen again, and one that did neither leaves all as it is
            // for the next control.
            if (m_changed)
                m_client = nullptr;  // the next one finds the player as this one did
            else if (seen)
                open();
        }
        for (const auto& [name, alive] : lists)
            if (!alive) findings.insert(name + ": nothing happens");
    }

    std::set<std::string> findings;

  private:
    // Every control, and of rows that are alike the first two.
    std::optional<drive::Button> next() {
        if (!m_client) begin();
        auto button = unpressed();
        // includes needs both ranges sorted, which std::set grants. The walk ends when everything
        // offered at the beginning has been pressed, or when a fresh beginning shows nothing
        // unpressed either.
        if (button || std::ranges::includes(m_pressed, m_offered)) return button;
        begin();  // what the others have done hides the rest
        return unpressed();
    }

    // Marks the control it returns as pressed, so each call must be followed by a press. The first
    // pass runs through the whole screen to fill m_offered; later ones stop at the first find.
    // Controls that appear later are pressed too, though they are not in m_offered.
    std::optional<drive::Button> unpressed() {
        const auto screen = app::rootController->find(m_screen);
        if (!screen) return {};
        const bool first = m_offered.empty();
        std::map<std::string, int> seen;
        std::optional<drive::Button> found;
        for (const drive::Button& button : drive::controlsOf(screen->viewOf()->getRootView())) {
            // Counted before isControl, so a row that is covered or disabled still takes its
            // place. Rows of one name become name1 and name2, and from the third on they are
            // skipped.
            const int place = ++seen[button.name];
            if (place > 2 || !isControl(*button.node)) continue;
            const std::string control = button.name + char('0' + place);
            if (first) m_offered.insert(control);
            if (!found && m_pressed.insert(control).second) found = button;
            if (found && !first) return found;
        }
        return found;
    }

    // Surfaces behind a window, which a tap beside it closes, are no controls, and a tab that is open already
    // has done its work.
    static bool isControl(const eng::Node& node) {
        const eng::Director& director = *eng::context().director;
        const eng::Size screen = director.size();
        const auto* widget = dynamic_cast<const eng::Widget*>(&node);
        // A plain node is measured by its own size, set at the origin. Only what fills the screen
        // in both directions is left out, so a bar of full width but less height stays a control.
        const eng::Rect frame =
            widget ? widget->screenFrame() : eng::Rect{0, 0, node.size().width, node.size().height};
        if (frame.width >= screen.width && frame.height >= screen.height) return false;
        if (!widget) return true;
        const auto* button = dynamic_cast<const eng::Button*>(widget);
        if (!widget->enabled() || (button && button->selected())) return false;
        // Nothing else lies over it; a plain row leaves the touch to its list.
        const eng::Node* front = drive::frontAt(*director.scene(), widget->worldMiddle());
        // The front node may be a part of the control, such as its label, or the list that holds
        // it. Anything else in front would take the touch, and the control would wrongly count as
        // dead.
        return front &&
               (isWithin(*front, node) || (dynamic_cast<const eng::List*>(front) && isWithin(node, *front)));
    }
    // Climbs the parents, beginning with the node itself, so a node is within itself.
    static bool isWithin(const eng::Node& node, const eng::Node& other) {
        const eng::Node* above = &node;
        while (above && above != &other) above = above->parent();
        return above != nullptr;
    }

    void begin() {
        // Assigning the new client alone would build it while the old one is still alive.
        m_client = nullptr;  // two would share one engine
        m_client = std::make_unique<drive::ClientDriver>();
        dev::World& world = m_client->server().world();
        m_client->signInFor(m_who);
        if (m_isPlainMember)
            dev::officeOf(*world.playerNamed("青崖")).level = app::rules::OFFICIAL_LEVEL::PLAIN;
        m_client->enterTown();
        // Hooked in after the town is entered, so what signing in sends is not noted. What open
        // sends below is noted, but press clears it before its tap.
        world.journal = [this](const Value& what) { note(what); };
        // The capture copies the former deliver before the assignment replaces it. Calling
        // world.deliver from inside would call this lambda again without end.
        world.deliver = [this, deliver = world.deliver](const dev::Player& to, std::string_view message,
                                                        const Value& body) {
            if (message == "System__error__s2c") m_refused.insert(body.text("errmsg"_k));
            deliver(to, message, body);
        };
        open();
    }

    // Brings the screen back to a known state whatever the last press did: the town at the bottom,
    // nothing on the pop stack, the screen open on top. It also learns anew which nodes move by
    // themselves, so it has to run before a press can be judged.
    void open() {
        if (m_client->openScreens().empty() || m_client->openScreens().front() != TOWN) {
            m_client->open(TOWN);
            m_client->wait(0.5);
        }
        app::rootController->cleanPopStack();
        if (!m_client->isOpen(m_screen)) m_client->open(m_screen, m_params);
        m_client->untilOpen(m_screen);
        // These show every tap, and toasts that come and go.
        for (int layer : {app::ui_const::Layer_FINGER, app::ui_const::Layer_INFO})
            app::rootController->getRootWin(layer)->setVisible(false);
        // What moves by itself tells nothing about a press.
        m_moves.clear();
        std::optional<drive::Looks> former;
        // The first look has nothing to be compared with, so twelve looks make eleven comparisons,
        // six steps apart. A node that differs in any of them is left out of the verdict.
        for (int i = 0; i < 12; ++i) {
            m_client->step(6);
            const drive::Looks now(*app::rootController->uiRoot());
            if (i > 0) m_moves.merge(now.changedSince(*former));
            former = now;
        }
    }

    // The look, the open screens and the toast are taken before the tap and compared after it. The
    // toast needs its own comparison, because its layer is hidden and Looks does not go below
    // hidden nodes.
    bool press(const drive::Button& button) {
        m_asked.clear();
        m_refused.clear();
        m_changed = false;
        const drive::Looks before(*app::rootController->uiRoot());
        const auto open = m_client->openScreens();
        const auto former = toast();
        tap(drive::middleOf(*button.node));
        const bool seen =
            m_client->openScreens() != open || hasChanged(before) || (toast() && toast() != former);
        // What was seen is settled before the questions are answered, but requests sent on
        // confirming still count for this press. After three questions in a row the loop gives up.
        for (int questions = 0; questions < 3 && m_client->isOpen(QUESTION); ++questions)
            tap(m_client->middleOf(std::string(QUESTION) + "/btn_confirm"));
        return seen;
    }

    static eng::Ref<eng::Node> toast() {
        return app::rootController->getRootWin(app::ui_const::Layer_INFO)->child("toast");
    }

    void tap(eng::Vec2 where) {
        m_client->engine().tap(where);
        m_client->wait(0.5);
    }

    // A node in m_moves does not count even if the press changed it too; the press must then show
    // in another node, a screen, a toast or a request.
    bool hasChanged(const drive::Looks& before) const {
        for (const eng::Node* node : drive::Looks(*app::rootController->uiRoot()).changedSince(before))
            if (!m_moves.contains(node)) return true;
        return false;
    }

    // Sorts what the server journals during a press. Any name makes the control alive. A status
    // other than 0 is a refusal and changes nothing; with status 0, a request that does more than
    // ask sets m_changed, and pressAll then begins with a new client.
    void note(const Value& what) {
        const std::string name = what.text(what.has("api"_k) ? "api"_k : "push"_k);
        if (name.empty()) return;
        m_asked.insert(name);
        if (what.integer("status"_k) != 0)
            m_refused.insert(name + " " + what.text("status"_k));
        else if (!app::onlyAsks(name))
            m_changed = true;
    }

    const std::string m_screen, m_who;
    const Value m_params;
    const bool m_isPlainMember;
    std::set<std::string> m_offered, m_pressed;  // at the beginning, and so far
    std::set<std::string> m_asked, m_refused;    // by the present press
    bool m_changed = false;                      // what the server keeps
    // Compared by address and not followed, so it does no harm if a node is gone by then.
    std::set<const eng::Node*> m_moves;
    std::unique_ptr<drive::ClientDriver> m_client;
};

// "early" is an official of the alliance; most members are none.
bool differsForPlainMembers(const std::string& screen) {
    const auto begins = [&](const char* name) { return screen.starts_with(name); };
    return std::ranges::any_of(std::array{"alliance", "mine.detail", "widget"}, begins);
}

class Controls : public testing::TestWithParam<std::string> {};

// Checks known.json both ways. A finding that is not listed fails, and so does a listed one that
// no visit has met. One visit that meets it is enough, whichever player made it.
TEST_P(Controls, DoSomething) {
    // A file that cannot be read or parsed leaves nothing known, so that every finding fails
    // instead of passing unseen.
    const Value all = eng::parseJson(eng::readFile("tests/controls/known.json").valueOr("")).valueOr({});
    const Value& known = all[eng::Key(GetParam())];
    std::set<std::string> met;
    const auto visit = [&](const std::string& who, const Value& params, bool isPlainMember = false) {
        Curious player(GetParam(), who, params, isPlainMember);
        player.pressAll();
        for (const std::string& finding : player.findings)
            if (known.has(eng::Key(finding)))
                met.insert(finding);
            else
                ADD_FAILURE() << who << (isPlainMember ? ", as a plain member: " : ": ") << finding;
    };
    const Value cases = drive::casesOf(GetParam());
    for (const auto& [name, params] : cases.entries()) {
        visit(name.toText(), params);
        if (differsForPlainMembers(GetParam())) visit(name.toText(), params, true);
        // A case named early without parameters is also visited as early@new and early@late. Cases
        // with parameters, or with an @ in their name already, are played just as they stand.
        if (!params.empty() || name.text().find('@') != std::string_view::npos) continue;
        for (const char* other : {"@new", "@late"}) visit(name.toText() + other, params);
    }
    for (const auto& [finding, reason] : known.entries())
        EXPECT_TRUE(met.contains(finding.toText())) << finding.toText() << " is no longer so";
}

INSTANTIATE_TEST_SUITE_P(Screens, Controls, testing::ValuesIn(drive::screenNames()), drive::testName);

}  // namespace
