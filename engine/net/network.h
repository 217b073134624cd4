#pragma once

#include <optional>
#include <string>

namespace eng {

struct Network {
    bool reachable = false;  // there is a way out of this device
    bool wifi = false;       // and it isn't paid by the byte; a wired line counts
};

Network network();
bool canReach(const std::string& url);  // a service of this device also without a way out
// Nobody on the way hears or changes what passes: an https or wss address, or a service of this device.
bool isTrustworthy(const std::string& url);

void pretendNetwork(std::optional<Network> network);  // for tests; none asks the device again

}  // namespace eng
