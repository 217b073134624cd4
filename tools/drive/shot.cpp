// shot SCREEN [PARAMETERS as JSON] [ACTION]... OUT.png: opens a screen of the client and saves its picture.
// Actions are done in turn before that, each with a moment after it:
//   tap:login/btnAccount   type:login.accountlogin/input_account=early   wait:0.3
#include <cstdio>

#include "app/game.h"
#include "engine/codec/json.h"
#include "tools/drive/client_driver.h"

namespace {

constexpr double MOMENT = 1.5;  // until a screen has come in
constexpr double TOASTS = 3;    // until the town's first messages have gone

// The screens of the start stand on their own; all others are seen by a player who is in the town.
void openScreen(drive::ClientDriver& client, std::string_view screen, const drive::Value& params) {
    if (screen != "update_scene" && screen != "login") {
        client.signIn();
        client.open("mainscene");
        client.wait(TOASTS);
    }
    client.open(screen, params);
}

void act(drive::ClientDriver& client, std::string_view action) {
    const std::size_t colon = std::min(action.find(':'), action.size());
    const std::string_view kind = action.substr(0, colon);
    const std::string_view rest = action.substr(std::min(colon + 1, action.size()));
    if (kind == "wait") return client.wait(drive::Value(rest).numOr(0));
    if (kind == "tap") {
        client.tap(rest);
    } else if (const std::size_t sign = rest.find('='); kind == "type" && sign != std::string_view::npos) {
        client.type(rest.substr(0, sign), rest.substr(sign + 1));
    } else {
        throw eng::Fault("no action: " + std::string(action));
    }
    client.wait(MOMENT);
}

void takePicture(const std::vector<std::string>& arguments) {
    const bool hasParams = arguments.size() > 2 && arguments[1].starts_with('{');
    const auto params = eng::parseJson(hasParams ? arguments[1] : "{}", "PARAMETERS");
    if (!params) throw eng::Fault(params.error());

    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen});
    openScreen(client, arguments.front(), *params);
    const std::size_t first = hasParams ? 2 : 1, last = arguments.size() - 1;
    if (first == last) client.wait(MOMENT);
    for (std::size_t i = first; i < last; ++i) act(client, arguments[i]);

    for (const std::string& report : client.takeReports()) std::fprintf(stderr, "%s\n", report.c_str());
    if (!client.savePicture(arguments.back())) throw eng::Fault("can't write " + arguments.back());
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 3) {
        std::fputs("shot SCREEN [PARAMETERS as JSON] [tap:PATH | type:PATH=TEXT | wait:SECONDS]... OUT.png\n",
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
