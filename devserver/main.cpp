// The stand-in game server as a program. It writes its address to the standard output and runs until it is
// ended.

#include <sys/prctl.h>

#include <csignal>
#include <cstdio>
#include <random>

#include "devserver/control.h"
#include "devserver/server.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace {

constexpr const char* USAGE =
    "devserver [--port N] [--root FOLDER] [--update FOLDER] [--journal FILE] [--with-parent]\n"
    "          [--control COMMAND]...\n"
    "  --root FOLDER      holds res/ and devserver/ (default: the current folder)\n"
    "  --journal FILE     keeps the world for the next start\n"
    "  --update FOLDER    the files of a hot update\n"
    "  --with-parent      ends when the program that started it ends\n"
    "  --control COMMAND  as below <address>/control/, such as fault?request=card_open&kind=http&times=2\n";

struct Options {
    dev::ServerOptions server;
    std::vector<std::string> commands;
};

// None for arguments that make no sense.
std::optional<Options> readOptions(const std::vector<std::string>& arguments) {
    Options result;
    dev::ServerOptions& options = result.server;
    options.seed = std::random_device()();
    for (std::size_t i = 0; i < arguments.size(); ++i) {
        const std::string& name = arguments[i];
        // The one option without a value, so it leaves before the step to the next argument. The
        // system will send SIGTERM when the parent ends, which run() treats like any other request
        // to stop.
        if (name == "--with-parent") {
            prctl(PR_SET_PDEATHSIG, SIGTERM);
            continue;
        }
        // Moves on to the value: for "--port 8080" the name is at 0 and the value at 1, and the
        // loop goes on at 2. A name at the very end has no value and makes the whole line invalid.
        if (++i == arguments.size()) return {};
        if (name == "--port")
            options.port = eng::Value(arguments[i]).integer();
        else if (name == "--root")
            options.root = arguments[i];
        else if (name == "--update")
            options.update = arguments[i];
        else if (name == "--journal")
            options.journal = arguments[i];
        else if (name == "--control")
            result.commands.push_back(arguments[i]);
        else
            return {};
    }
    return result;
}

// A signal handler may write this type; run() looks at it between steps.
volatile std::sig_atomic_t ended = 0;

void run(const Options& options) {
    dev::Server server(options.server);
    // A signal that was ignored at the start, as nohup does with SIGHUP, is set back to ignored.
    for (const int signal : {SIGINT, SIGTERM, SIGHUP})
        if (std::signal(signal, [](int) { ended = 1; }) == SIG_IGN) std::signal(signal, SIG_IGN);
    // Carried out before the address is printed, so whoever waits for the address finds them in
    // force. A mistake is reported and the server still starts.
    for (const std::string& command : options.commands) {
        const std::string mistake = dev::obey(server, command);
        if (!mistake.empty()) std::fprintf(stderr, "%s: %s\n", command.c_str(), mistake.c_str());
    }
    std::printf("%s\n", server.address().c_str());
    // Output into a pipe is buffered, and the reader would wait for the address.
    std::fflush(stdout);
    while (!ended) server.step(0.05);
}

}  // namespace

int main(int count, char** arguments) {
    const auto options = readOptions({arguments + 1, arguments + count});
    if (!options) {
        std::fputs(USAGE, stderr);
        return 2;
    }
    // Has to be in place before run() and outlive it, since the server reads the time through the
    // context.
    eng::SystemClock clock;
    eng::context().clock = &clock;
    return eng::guarded("devserver", [&] { run(*options); }) ? 0 : 1;
}
