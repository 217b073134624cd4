#include "app/utils/updater/updater.h"

#include <algorithm>

#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/codec/url.h"
#include "engine/net/http.h"
#include "engine/net/network.h"
#include "engine/store/device.h"
#include "engine/store/files.h"

namespace app::updater {

namespace {

const std::string MANIFEST = "version.json";
const std::string IN_USE = "Resources";
const std::string STAGING = "Resources_tmp";

constexpr double MANIFEST_TIMEOUT = 30;
constexpr int maxHTTPRequest = 5;
constexpr int MOST_ERRORS = 5;

const eng::Folder& writable() { return eng::context().files->writable(); }
std::string staged(const std::string& path) { return STAGING + "/" + path; }

// Packed files are for one width of pointers: the two characters before ".zip".
bool isForThisDevice(const std::string& path) {
    if (!path.ends_with(".zip")) return true;
    return path.ends_with(std::to_string(eng::context().device->pointerWidth()) + ".zip");
}

std::string address(const std::string& packageUrl, const std::string& path) {
    std::string url = packageUrl;
    std::size_t begin = 0;
    for (std::size_t end; begin <= path.size(); begin = end + 1) {
        end = std::min(path.find('/', begin), path.size());
        url += "/" + eng::urlEncode(path.substr(begin, end - begin));
    }
    return url;
}

}  // namespace

eng::Expected<Manifest> currentManifest() {
    if (auto text = writable().read(IN_USE + "/" + MANIFEST)) {
        if (auto manifest = Manifest::read(*text)) return manifest;
        log::error("the last update's version.json is damaged: the program's own one counts");
        if (auto removed = writable().removeFile(IN_USE + "/" + MANIFEST); !removed)
            return eng::Error{removed.error()};
        eng::context().files->clearSearchCache();
    }
    auto shipped = eng::context().files->read(MANIFEST);
    return shipped ? Manifest::read(*shipped) : eng::Error{shipped.error()};
}

Updater::Updater() { repairSwap(writable()); }

void Updater::init(const std::string& packageUrl, Callback callback) {
    m_callback = std::move(callback);
    m_packageUrl = packageUrl;
    if (!eng::network().reachable) return tell({.code = Report::NoNetwork});
    auto local = currentManifest();
    if (!local) {
        log::error("%s", {local.error()});
        return tell({.code = Report::Failed, .value = -1});
    }
    m_local = *local;
    eng::context().http->send(
        {.url = packageUrl + "/" + MANIFEST, .timeout = MANIFEST_TIMEOUT},
        [this](const eng::HttpAnswer& answer) { answered(answer.status, answer.errorCode, answer.body); },
        m_life.alive());
}

void Updater::answered(int status, int errorCode, const std::string& body) {
    if (status == 0) return tell({.code = Report::Failed, .value = errorCode});
    if (status != 200) return tell({.code = Report::HttpStatus, .value = status});
    auto server = Manifest::read(body);
    if (!server) {
        log::error("%s", {server.error()});
        return tell({.code = Report::Failed, .value = -1});
    }
    if (server->EngineVersion > m_local.EngineVersion) return tell({.code = Report::AppTooOld});
    if (server->GameVersion <= m_local.GameVersion) return tell({.code = Report::Done});

    if (auto written = writable().write(staged(MANIFEST), body); !written) {
        log::error("%s", {written.error()});
        return tell({.code = Report::Failed, .value = -1});
    }
    compare(*server);
    if (eng::network().wifi) return doUpdate();
    tell({.code = Report::AskFirst, .total = m_total, .start = [this] { doUpdate(); }});
}

void Updater::compare(const Manifest& server) {
    m_server = server;
    m_items.clear();
    m_total = 0;
    for (const auto& [path, asset] : server.assets) {
        if (!isForThisDevice(path) || isStaged(path, asset)) continue;
        auto local = m_local.assets.find(path);
        const bool same = local != m_local.assets.end() && local->second.md5 == asset.md5;
        if (same && keepsOldCopy(path, asset)) continue;
        m_items.push_back({path, asset});
        m_total += asset.size;
    }
}

bool Updater::isStaged(const std::string& path, const Asset& asset) const {
    const auto md5 = writable().md5(staged(path));
    return md5 && *md5 == asset.md5;
}

// An unchanged file of the folder in use moves along; one of the program itself stays where it is.
bool Updater::keepsOldCopy(const std::string& path, const Asset& asset) {
    const std::string old = IN_USE + "/" + path;
    if (!writable().exists(old)) return eng::context().files->exists(path);
    const auto md5 = writable().md5(old);
    if (!md5 || *md5 != asset.md5) return false;
    const auto bytes = writable().read(old);
    return bytes && writable().write(staged(path), *bytes);
}

void Updater::doUpdate() {
    m_inFlight = m_errors = 0;
    progress();
    m_tick = eng::context().scheduler->every(
        0, [this](double) { step(); }, m_life.alive());
}

void Updater::progress() {
    std::uint64_t received = m_total;
    for (const Item& item : m_items) received -= item.asset.size - std::min(item.received, item.asset.size);
    tell({.code = Report::Progress, .total = m_total, .received = received});
}

// One step a frame: the end, giving up, or one more download.
void Updater::step() {
    if (m_items.empty()) return finish();
    if (m_inFlight == 0 && m_errors >= MOST_ERRORS) {
        eng::context().scheduler->stop(m_tick);
        return tell({.code = Report::Failed, .value = -1});
    }
    if (m_inFlight >= maxHTTPRequest || m_errors >= MOST_ERRORS) return;
    auto next = std::ranges::find(m_items, false, &Item::requested);
    if (next != m_items.end()) fetch(*next);
}

void Updater::fetch(Item& item) {
    item.requested = true;
    item.received = 0;
    ++m_inFlight;
    const std::string path = item.path;
    eng::HttpDownload download{.url = address(m_packageUrl, path),
                               .file = writable().fullPath(staged(path)),
                               .maxSize = std::max<std::uint64_t>(1, item.asset.size)};
    download.progress = [this, path](std::uint64_t received) {
        auto found = std::ranges::find(m_items, path, &Item::path);
        if (found == m_items.end()) return;
        found->received = received;
        progress();
    };
    eng::context().http->download(
        std::move(download),
        [this, path](const eng::HttpAnswer& answer) {
            fetched(path, answer.status == 200 || answer.status == 206);
        },
        m_life.alive());
}

void Updater::fetched(const std::string& path, bool arrived) {
    --m_inFlight;
    auto item = std::ranges::find(m_items, path, &Item::path);
    if (arrived && isStaged(path, item->asset)) {
        m_items.erase(item);
        m_errors = std::max(0, m_errors - 1);
    } else {
        ++m_errors;
        item->received = 0;
        item->requested = false;
    }
    progress();
}

void Updater::finish() {
    eng::context().scheduler->stop(m_tick);
    // What an older, interrupted update has left there is not part of this one.
    std::function<void(const std::string&)> clean = [&](const std::string& below) {
        for (const std::string& entry : writable().list(staged(below))) {
            const std::string path = below.empty() ? entry : below + "/" + entry;
            if (writable().isFolder(staged(path))) {
                clean(path);
                continue;
            }
            auto asset = m_server.assets.find(path);
            if (path == MANIFEST || (asset != m_server.assets.end() && isStaged(path, asset->second)))
                continue;
            if (auto removed = writable().removeFile(staged(path)); !removed)
                log::error("%s", {removed.error()});
        }
    };
    clean("");
    if (auto swapped = swapIn(writable()); !swapped) {
        log::error("%s", {swapped.error()});
        return tell({.code = Report::Failed, .value = -1});
    }
    eng::context().files->clearSearchCache();
    tell({.code = Report::Done});
}

}  // namespace app::updater
