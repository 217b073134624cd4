#include "app/utils/open_address.h"

#include <spawn.h>
#include <sys/wait.h>

#include <thread>

#include "app/utils/log.h"

extern char** environ;

namespace app {

// The opener is given the address as one argument: no shell ever reads it.
bool openInBrowser(const std::string& address) {
    if (!address.starts_with("http://") && !address.starts_with("https://")) {
        log::warning("no address of a page: %s", {address});
        return false;
    }
    std::string program = "xdg-open", page = address;
    char* arguments[] = {program.data(), page.data(), nullptr};
    pid_t opener = 0;
    if (posix_spawnp(&opener, program.c_str(), nullptr, nullptr, arguments, environ) != 0) return false;
    // Somebody has to take note of its end, or it stays in the system's list of programs.
    std::thread([opener] { waitpid(opener, nullptr, 0); }).detach();
    return true;
}

}  // namespace app
