#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/utils/updater/manifest.h"
#include "engine/base/errors.h"
#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/net/http.h"

namespace app::updater {

// How an update stands. `Done`, and everything from NoNetwork to AppTooOld, is said once, at the end.
struct Report {
    enum Code {
        Done = 1,      // nothing to update, or all of it is in place
        Progress = 2,  // `total` and `received` bytes, first of the comparison and then of the downloads
        NoNetwork = 3,
        HttpStatus = 4,  // `value`: what the server answered for the manifest
        Failed = 5,      // `value`: the request's error code, -1 when the downloads were given up
        AppTooOld = 6,   // a new installation is needed
        AskFirst = 7,    // `total` bytes are to come over a line paid by the byte: start() begins
    };
    Code code;
    std::uint64_t total = 0, received = 0;
    int value = 0;
    std::function<void()> start;
};

// Brings the resources up to those of the update server: what differs is fetched into a staging folder, and
// only when all of it is there the folder takes the place of the one in use. An interrupted update goes on
// where it stopped.
class Updater {
  public:
    using Callback = std::function<void(const Report&)>;

    // Without an address the manifest in effect names it.
    void init(const std::string& packageUrl, Callback callback);
    // The same for an address that a server gives as plain text.
    void getHeadUrl(const std::string& headUrl, Callback callback);

  private:
    struct Item {
        std::string path;
        Asset asset;
        std::uint64_t received = 0;
        bool requested = false;
    };
    void checkUpdate();
    bool arrived(const eng::HttpAnswer& answer);  // or else the failure is told
    void take(const std::string& body);
    void compare();
    bool isAtHand(const std::string& path, const Asset& asset) const;
    void compared();
    void doUpdate();
    void step();
    void fetchMore();
    void fetch(Item& item);
    void fetched(const std::string& path, bool arrived);
    void progress();
    void finish();
    void removeStrays(const std::string& below = {});
    void tell(Report report) { m_callback(report); }
    void fail(const std::string& reason);

    Callback m_callback;
    std::string m_packageUrl;
    Manifest m_local, m_server;
    std::map<std::string, Asset>::const_iterator m_next;  // to be compared
    std::uint64_t m_compared = 0;                         // bytes
    std::vector<Item> m_items;
    std::uint64_t m_total = 0;
    int m_inFlight = 0, m_errors = 0;
    eng::TimerId m_tick = 0;
    eng::Life m_life;
};

}  // namespace app::updater
