#pragma once

#include <optional>

namespace eng {

struct Network {
    bool reachable = false;  // there is a way out of this device
    bool wifi = false;       // and it isn't paid by the byte; a wired line counts
};

Network network();
void pretendNetwork(std::optional<Network> network);  // for tests; none asks the device again

}  // namespace eng
