// shot SCREEN [PARAMETERS as JSON] OUT.png: opens a screen of the client and saves its picture.
#include <cstdio>

#include "engine/codec/json.h"
#include "tools/drive/client_driver.h"

int main(int count, char** arguments) {
    if (count < 3 || count > 4) {
        std::fputs("shot SCREEN [PARAMETERS as JSON] OUT.png\n", stderr);
        return 2;
    }
    auto params = eng::parseJson(count == 4 ? arguments[2] : "{}");
    if (!params) {
        std::fprintf(stderr, "%s\n", params.error().c_str());
        return 2;
    }
    drive::ClientDriver client({.graphics = eng::Graphics::Offscreen});
    client.signIn();
    client.open("mainscene");  // pop-ups stand over a scene
    client.wait(3);  // until the first messages have gone
    client.open(arguments[1], *params);
    client.wait(1.5);
    for (const std::string& report : client.takeReports()) std::fprintf(stderr, "%s\n", report.c_str());
    return client.savePicture(arguments[count - 1]) ? 0 : 1;
}
