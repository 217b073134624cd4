#pragma once

#include <optional>
#include <string>

namespace eng {

struct Connection {
    bool reachable = false;  // there is a way out of this device
    bool wifi = false;       // and it isn't paid by the byte; a wired line counts
};

// The device's way out. Runs on a virtual clock pretend one.
class Network {
  public:
    Connection connection() const;
    bool canReach(const std::string& url) const;  // a service of this device also without a way out
    void pretend(Connection connection) { m_pretended = connection; }

  private:
    std::optional<Connection> m_pretended;
};

// Nobody on the way hears or changes what passes: an https or wss address, or a service of this device.
bool isTrustworthy(const std::string& url);

}  // namespace eng
