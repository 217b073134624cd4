// shot SCREEN [PARAMETERS as JSON] [ACTION]... OUT.png: opens a screen of the client and saves its picture.
// Actions are done in turn before that:
//   tap:login/btnAccount   tap:640,300 (a point of the screen)   type:login.accountlogin/input_account=early
//   drag:FROM=TO   wait:0.3   save:before.png   wheel:mail/mailList=-3   key:escape (return, space)
// SCREEN@late is the screen as the player "late" sees it, and SHOT_WIDTH=1000 in the environment makes the
// window narrower than 1334 points. A moment passes before each of them and before the picture; "wait" says
// how long instead.
#include <cstdio>
#include <cstdlib>

#include "engine/codec/json.h"
#include "tools/drive/client_driver.h"

namespace {

constexpr double MOMENT = 1.5;  // until a screen has come in
constexpr double TOASTS = 3;    // until the town's first messages have gone

// The screens of the start stand on their own; all others are seen by a player who is in the town.
void openScreen(drive::ClientDriver& client, std::string_view screen, const drive::Value& params) {
    if (screen == "update_scene" || screen == "login") return client.open(screen);
    const std::string name = client.signInFor(screen);
    client.enterTown();
    client.wait(TOASTS);
    if (name != "mainscene") client.open(name, params);
}

void act(drive::ClientDriver& client, const std::string& action) {
    const std::size_t sign = action.find('=');
    float x = 0, y = 0;
    if (std::sscanf(action.c_str(), "tap:%f,%f", &x, &y) == 2)
        client.engine().tap({x, y});
    else if (action.starts_with("tap:"))
        client.tap(action.substr(4));
    else if (action.starts_with("save:"))
        client.savePicture(action.substr(5));
    else if (action.starts_with("type:") && sign != std::string::npos)
        client.type(action.substr(5, sign - 5), action.substr(sign + 1));
    else if (action.starts_with("wheel:") && sign != std::string::npos)
        client.engine().wheel(client.middleOf(action.substr(6, sign - 6)),
                              static_cast<float>(drive::Value(action.substr(sign + 1)).numOr(0)));
    else if (action == "key:escape")
        client.engine().key(eng::EditKey::Escape);
    else if (action == "key:return")
        client.engine().key(eng::EditKey::Return);
    else if (action == "key:space")
        client.engine().key(eng::EditKey::Space);
    else if (action.starts_with("drag:") && sign != std::string::npos)
        client.engine().drag(client.middleOf(action.substr(5, sign - 5)),
                             client.middleOf(action.substr(sign + 1)), 0.5);
    else
        throw eng::Fault("no action: " + action);
}

void play(drive::ClientDriver& client, std::span<const std::string> actions) {
    bool waited = false;
    for (const std::string& action : actions) {
        if (action.starts_with("wait:")) {
            client.wait(drive::Value(action.substr(5)).numOr(0));
            waited = true;
            continue;
        }
        if (!std::exchange(waited, false)) client.wait(MOMENT);
        act(client, action);
    }
    if (!waited) client.wait(MOMENT);
}

void takePicture(const std::vector<std::string>& arguments) {
    const bool hasParams = arguments.size() > 2 && arguments[1].find_first_of("{[") == 0;
    const auto params = eng::parseJson(hasParams ? arguments[1] : "{}", "PARAMETERS");
    if (!params) throw eng::Fault(params.error());

    const char* width = std::getenv("SHOT_WIDTH");
    drive::ClientDriver client(
        {.graphics = eng::Graphics::Offscreen, .width = width ? std::atoi(width) : 1334});
    openScreen(client, arguments.front(), *params);
    play(client, std::span(arguments).subspan(hasParams ? 2 : 1, arguments.size() - (hasParams ? 3 : 2)));

    for (const std::string& report : client.takeReports()) std::fprintf(stderr, "%s\n", report.c_str());
    if (!client.savePicture(arguments.back())) throw eng::Fault("can't write " + arguments.back());
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        std::fputs(
            "shot SCREEN [PARAMETERS as JSON] [tap:PATH | type:PATH=TEXT | drag:PATH=PATH | "
            "wheel:PATH=NOTCHES | key:escape | wait:SECONDS]... "
            "OUT.png\n",
            stderr);
        return 2;
    }
    try {
        takePicture({arguments + 1, arguments + count});
    } catch (const std::exception& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
}
