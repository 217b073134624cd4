// play [DAYS] [--seed N] [--journal FILE [--from DAY]] [--tell]: begins a new account and plays it for so
// many days, four short visits each, by touches alone; or goes on from that day where the journal ends. A
// line a day: residence / main task / chapter / seal / best character, and what kept the player from going
// on.
#include <cstdio>
#include <iostream>

#include "tools/play/days.h"
#include "tools/play/strength.h"

int main(int count, char** arguments) {
    play::Options options;
    for (int at = 1; at < count; ++at) {
        const std::string argument = arguments[at];
        const bool more = at + 1 < count;
        if (argument == "--seed" && more)
            options.seed = static_cast<std::uint64_t>(eng::Value(arguments[++at]).integer());
        else if (argument == "--journal" && more)
            options.journal = arguments[++at];
        else if (argument == "--from" && more)
            options.from = static_cast<int>(eng::Value(arguments[++at]).integer());
        else if (argument == "--strength")
            return std::fputs(play::strengthTable().c_str(), stdout) < 0;
        else if (argument == "--tell")
            options.tells = true;
        else
            options.days = eng::Value(argument).integer();
    }
    if (!options.tells) std::cout.setstate(std::ios::failbit);  // the client's log would hide the days
    try {
        play::Player player(options);
        play::playDays(player, options.days, [](const std::string& text) {
            std::puts(text.c_str());
            std::fflush(stdout);
        });
    } catch (const eng::Fault& fault) {
        std::fprintf(stderr, "%s\n", fault.what());
        return 1;
    }
    return 0;
}
