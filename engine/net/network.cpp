/*
 * Tells from the system's list of network interfaces whether there is a way out of the device, and
 * from an address whether it is protected or stays on the device. The interfaces are read anew at
 * each call, unless a pretended connection stands in for them. canReach() and isTrustworthy() both
 * judge the host through Address, so they agree on what this device is.
 */
#include "engine/net/network.h"

#include <ifaddrs.h>
#include <net/if.h>
#include <netinet/in.h>

#include <string_view>

#include "engine/net/curl.h"

namespace eng {

namespace {

bool leadsOut(const ifaddrs& line) {
    const unsigned wanted = IFF_UP | IFF_RUNNING;
    // An interface can be listed without an address.
    if (!line.ifa_addr || (line.ifa_flags & wanted) != wanted || (line.ifa_flags & IFF_LOOPBACK))
        return false;
    if (line.ifa_addr->sa_family == AF_INET) return true;
    if (line.ifa_addr->sa_family != AF_INET6) return false;
    // An interface gives itself a link-local address without any router, so that proves no way
    // out.
    return !IN6_IS_ADDR_LINKLOCAL(&reinterpret_cast<const sockaddr_in6*>(line.ifa_addr)->sin6_addr);
}

// Goes by the usual interface names: "wwan0" and "ppp0" match, "wlan0" and "eth0" don't.
bool paidByTheByte(std::string_view name) { return name.starts_with("ww") || name.starts_with("ppp"); }

// Read by the library that will connect, so that both see the same host.
struct Address {
    explicit Address(const std::string& url)
        : scheme(urlPart(url, CURLUPART_SCHEME)), host(urlPart(url, CURLUPART_HOST)) {}
    // An IPv6 host keeps its brackets here. An address that can't be read has an empty host and is
    // not this device.
    bool isThisDevice() const { return host == "127.0.0.1" || host == "[::1]" || host == "localhost"; }

    std::string scheme, host;
};

}  // namespace

Connection Network::connection() const {
    if (m_pretended) return *m_pretended;
    Connection result;
    ifaddrs* lines = nullptr;
    if (getifaddrs(&lines) != 0) return result;
    for (const ifaddrs* line = lines; line; line = line->ifa_next) {
        if (!leadsOut(*line)) continue;
        result.reachable = true;
        // One free line is enough: "ppp0" beside "eth0" still counts as wifi.
        result.wifi |= !paidByTheByte(line->ifa_name);
    }
    freeifaddrs(lines);
    return result;
}

bool Network::canReach(const std::string& url) const {
    return connection().reachable || Address(url).isThisDevice();
}

bool isTrustworthy(const std::string& url) {
    const Address address(url);
    const bool open = address.scheme == "http" || address.scheme == "ws";
    return address.scheme == "https" || address.scheme == "wss" || (open && address.isThisDevice());
}

}  // namespace eng
