/*
 * Runs the client and its server in one process and plays the client through paths of names. Time
 * passes only as the engine steps frames, and after each frame exchange() carries requests and
 * answers between the two; so whatever waits for an answer or a screen goes through until(). Paths
 * are resolved by find(), on which node(), widget() and has() build, and taps aim at what
 * middleOf() returns. The game itself is global state, set up by the constructor and taken down by
 * the destructor.
 */
#include "tools/drive/client_driver.h"

#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/game.h"
#include "app/screens.h"
#include "app/services/network_wrap.h"
#include "app/ui/guide_pop/view.h"
#include "app/utils/build_settings.h"
#include "app/utils/game_const.h"
#include "app/utils/runtime_options.h"
#include "app/vo/card_open.h"
#include "app/vo/game_data.h"
#include "app/vo/user_account.h"
#include "engine/base/context.h"
#include "engine/net/http.h"
#include "engine/scene/director.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"
#include "engine/ui/ui_root.h"

namespace drive {

namespace {

// "#2" on a list becomes row(2), counted from zero. On any other node it is looked up like an
// ordinary name.
eng::Ref<eng::Node> below(const eng::Ref<eng::Node>& node, std::string_view name) {
    auto list = std::dynamic_pointer_cast<eng::List>(node);
    if (list && name.starts_with('#')) return list->row(Value(name.substr(1)).integer());
    return node->descendant(name);
}

// Looks through nameless nodes but stops at named ones: the result holds the names that can come
// next in a path, each after a space.
std::string namesBelow(const eng::Node& node) {
    std::string names;
    for (const auto& child : node.children()) {
        if (!child->name().empty()) names += " " + child->name();
        if (child->name().empty()) names += namesBelow(*child);
    }
    return names;
}

// Null while no tutorial is open. The view still belongs to its controller, so don't keep the
// pointer over a frame, in which it may close.
const app::ui::guide_pop::View* tutorial() {
    const auto overlay = app::rootController->find("guide_pop");
    return overlay ? dynamic_cast<app::ui::guide_pop::View*>(overlay->viewOf().get()) : nullptr;
}

}  // namespace

ClientDriver::ClientDriver(const Options& options) {
    m_engine = std::make_unique<eng::Driver>(app::runtimeOptions({
        .graphics = options.graphics,
        .width = options.width,
        .height = options.height,
        // With real graphics a frame takes longer to draw than all the rest, and only pictures are looked at.
        .seed = options.seed,
        .usesThreads = options.usesThreads,
        .drawsEveryFrame = options.draws && options.graphics == eng::Graphics::None,
        .writable = options.writable,
    }));
    m_server = std::make_unique<dev::Server>(
        dev::ServerOptions{.update = options.update, .seed = options.seed, .journal = options.journal});
    // The hook uses m_server, so it is set once the server exists, and the destructor clears it
    // before the server goes.
    m_engine->afterFrame([this] { exchange(); });

    app::game_switches().GUIDE_SKIP = true;  // a test of the tutorial switches it off
    // The settings are global and may hold those of an earlier driver in this process, so they
    // start from empty. The server must already run, as its address goes into them.
    app::build_settings() = {};
    app::build_settings().GAME_REGION = "local";
    app::build_settings().endpoints["local"] = m_server->address() + "/api";
    app::build_settings().packageUrl = m_server->address() + "/update";
    app::build_settings().chooseEndpoint();
    app::game_mgr.set(std::make_shared<app::Game>(app::allScreens()));
}

// The reverse of the constructor: the game shuts down while engine and server still exist, and the
// engine, on which the rest stands, goes last.
ClientDriver::~ClientDriver() {
    app::game_mgr->shutDown();
    app::game_mgr.set(nullptr);
    m_engine->afterFrame({});
    m_server.reset();
    m_engine.reset();
}

// Answers come within the frame that asked, unless the server takes its time, so that runs repeat.
void ClientDriver::exchange() {
    m_server->step();
    // The count of pending requests is read again each round, so a request sent on receiving an
    // answer can still be served in this frame. After 20 rounds, 0.01 of server time, the rest is
    // left for the next frame.
    for (int round = 0; round < 20 && eng::context().http->pending() > 0; ++round) {
        m_server->step(0.0005);
        eng::context().http->step();
    }
}

bool ClientDriver::untilOpen(std::string_view screen, double seconds) {
    return until([&] { return isOpen(screen); }, seconds);
}

bool ClientDriver::untilClosed(std::string_view screen, double seconds) {
    return until([&] { return !isOpen(screen); }, seconds);
}

bool ClientDriver::untilShows(std::string_view path, double seconds) {
    return until([&] { return has(path); }, seconds);
}

// What one API request brings; none when it is refused.
Value ClientDriver::request(std::string_view api, Value params) {
    auto answer = std::make_shared<std::optional<Value>>();  // it may still come when nobody waits any more
    auto record = std::make_shared<app::NetParams>(api, std::move(params));
    record->setNoLoading();
    // An empty optional means still waiting, and a none Value means refused. Both callbacks must
    // set it, or a refusal would look like silence and end in the Fault below.
    record->responseFunc = [answer](const Value& came) { *answer = came; };
    record->refused = [answer](const app::Refusal&) { *answer = Value(); };
    app::sendRequest(app::NOBODY, record);
    if (!until([&] { return answer->has_value(); })) throw eng::Fault("no answer to " + std::string(api));
    return **answer;
}

void ClientDriver::signIn(const std::string& account, const std::string& password) {
    app::UserAccount& user = *app::game_data->account;
    const Value who = Value::map({{"name", account}, {"password", password}});
    Value login = request("login", who);
    // Any refusal leads here, and what register brings isn't looked at: the second login decides.
    if (login.isNone()) {  // nobody knows the account yet
        request("register", who);
        login = request("login", who);
    }
    if (login.isNone()) throw eng::Fault("can't sign in as " + account);
    // The list goes in before make_user, whose parameters ask the account for its current server
    // and role.
    user.setServerList(login);
    const Value made = request("make_user", Value::map({{"token", login["login_info"_k]["game_token"_k]},
                                                        {"server_id", user.getCurrentServerId()},
                                                        {"role_id", user.getCurrentRoleId()}}));
    user.setApiToken(eng::Secret(made.text("game_token"_k)));
    app::fillFromCardOpen(request("card_open", {}), app::game_data->getUserStatusData());
}

// "card@late" signs in as "late" and returns "card"; plain "card" signs in as "early" and returns
// unchanged. The account's name is also its password.
std::string ClientDriver::signInFor(std::string_view screen) {
    const std::size_t at = screen.find('@');
    const std::string account(at == screen.npos ? "early" : screen.substr(at + 1));
    signIn(account, account);
    return std::string(screen.substr(0, at));
}

void ClientDriver::enterTown() {
    open("mainscene");
    // Gives the greeting time to open, so that there is something to close.
    wait(1);
    app::rootController->closeView("alliance_recommend");
}

void ClientDriver::open(std::string_view screen, Value params) {
    app::rootController->openView(screen, std::move(params));
}

bool ClientDriver::isOpen(std::string_view screen) const {
    return app::rootController->find(screen) != nullptr;
}

std::vector<std::string> ClientDriver::openScreens() const {
    std::vector<std::string> names;
    if (auto scene = app::rootController->getRootControl()) names.push_back(scene->name());
    const auto& pops = app::rootController->popStack();
    names.insert(names.end(), pops.begin(), pops.end());
    return names;
}

// For "mail/list/#2" this starts at the root view of "mail", then goes down to "list" and to its
// row 2. A missing screen or name on the way gives null, not a Fault. "popup/" is tested first, so
// it wins over a screen of that name.
eng::Ref<eng::Node> ClientDriver::find(std::string_view path) const {
    std::size_t slash = path.find('/');
    auto screen = app::rootController->find(path.substr(0, slash));
    eng::Ref<eng::Node> node;
    if (path.starts_with("popup/"))
        node = app::rootController->uiRoot()->topPopup();
    else if (screen)
        node = screen->viewOf()->getRootView();
    while (node && slash != std::string_view::npos) {
        path.remove_prefix(slash + 1);
        slash = path.find('/');
        // At the last name slash is npos, so substr takes all that is left and the loop ends.
        node = below(node, path.substr(0, slash));
    }
    return node;
}

eng::Ref<eng::Widget> ClientDriver::widget(std::string_view path) const {
    auto found = std::dynamic_pointer_cast<eng::Widget>(node(path));
    if (!found) throw eng::Fault("no widget, but a node of the scene: " + std::string(path));
    return found;
}

eng::Ref<eng::Node> ClientDriver::node(std::string_view path) const {
    if (auto found = find(path)) return found;
    std::string open;
    for (const std::string& name : openScreens()) open += " " + name;
    std::string hint = "; open:" + open;
    // If "mail/list" exists, a wrong "mail/list/btnX" is told the names in the list. If the parent
    // is missing too, the hint stays with the open screens.
    if (auto slash = path.rfind('/'); slash != std::string_view::npos)
        if (auto parent = find(path.substr(0, slash))) hint = "; there is:" + namesBelow(*parent);
    throw eng::Fault("there is no " + std::string(path) + hint);
}

bool ClientDriver::has(std::string_view path) const {
    const auto node = find(path);
    return node && node->shows();
}

eng::Vec2 ClientDriver::middleOf(std::string_view path) const {
    // Asked before has(), so that a wrong name fails with the hints of node() and only a hidden
    // node with "does not show".
    auto target = node(path);
    if (!has(path)) throw eng::Fault("does not show: " + std::string(path));
    // The box is in the parent's coordinates, so it is the parent's transform that takes it to the
    // world.
    return eng::context().director->worldToScreen(target->parent()->toWorld().frame(target->box()).centre());
}

void ClientDriver::tap(std::string_view path) { m_engine->tap(middleOf(path)); }

std::string ClientDriver::text(std::string_view path) const {
    auto label = std::dynamic_pointer_cast<eng::Text>(widget(path));
    // A button may carry its text in a child "title". Without one, widget() throws here and names
    // the longer path.
    if (!label) label = std::dynamic_pointer_cast<eng::Text>(widget(std::string(path) + "/title"));
    if (!label) throw eng::Fault("no text: " + std::string(path));
    return label->text();
}

// The engine isn't told where to type, so the tap has to choose the input first.
void ClientDriver::type(std::string_view path, std::string_view text) {
    tap(path);
    m_engine->type(text);
}

std::optional<eng::Vec2> ClientDriver::pointedAt() const {
    const auto* overlay = tutorial();
    // Empty also while the tutorial waits or its target can't be seen; follow() then presses
    // nothing at a target.
    const auto target = overlay && !overlay->waits() ? overlay->step().seen() : std::nullopt;
    if (!target) return std::nullopt;
    return eng::context().director->worldToScreen(target->centre());
}

// Takes one step a call, so a whole tutorial needs a loop around it. The order of the cases
// matters: a dialogue is tapped away even if the step has a target, and a target with swipeTo is
// dragged, not tapped.
void ClientDriver::follow() {
    constexpr eng::Vec2 anywhere{600, 400};
    constexpr double next = 1.2;  // seconds until it shows
    if (const auto* overlay = tutorial()) {
        const auto& step = overlay->step();
        const auto target = pointedAt();
        if (step.dialogue || !step.target)
            m_engine->tap(anywhere);
        else if (target && step.swipeTo)
            m_engine->drag(*target, eng::context().director->worldToScreen(*step.swipeTo), 0.3);
        else if (target)
            m_engine->tap(*target);
    } else if (isOpen("gacha.result.card")) {
        m_engine->tap(anywhere);  // a new character introduces itself, and holds the tutorial back
    }
    // Waits even when nothing was pressed, so that a loop of calls lets time pass and a late
    // target can appear.
    wait(next);
}

bool ClientDriver::savePicture(const std::string& file) {
    return static_cast<bool>(m_engine->savePicture(file));
}

}  // namespace drive
