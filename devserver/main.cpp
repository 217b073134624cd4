// The stand-in game server as a program. It writes its address to the standard output and runs until it is
// ended.

#include <sys/prctl.h>

#include <csignal>
#include <cstdio>
#include <random>

#include "devserver/server.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace {

constexpr const char* kUsage =
    "devserver [--port N] [--root FOLDER] [--update FOLDER] [--with-parent]\n"
    "  --root FOLDER    holds res/ and devserver/ (default: the current folder)\n"
    "  --update FOLDER  the files of a hot update\n"
    "  --with-parent    ends when the program that started it ends\n"
    "While it runs, <address>/control/ makes requests fail and time jump.\n";

// None for arguments that make no sense.
std::optional<dev::ServerOptions> readOptions(const std::vector<std::string>& arguments) {
    dev::ServerOptions options;
    options.seed = std::random_device()();
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        if (name == "--with-parent") {
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            continue;
        }
        if (++i == arguments.size()) return {};
        if (name == "--port")
            options.port = static_cast<int>(eng::Value(arguments[i]).integer());
        else if (name == "--root")
            options.root = arguments[i];
        else if (name == "--update")
            options.update = arguments[i];
        else
            return {};
    }
    return options;
}

}  // namespace

int main(int count, char** arguments) {
    const auto options = readOptions({arguments + 1, arguments + count});
    if (!options) {
        std::fputs(kUsage, stderr);
        return 2;
    }
    eng::SystemClock clock;
    eng::context().clock = &clock;
    dev::Server server(*options);
    std::printf("%s\n", server.address().c_str());
    std::fflush(stdout);
    for (;;) server.step(0.05);
}
