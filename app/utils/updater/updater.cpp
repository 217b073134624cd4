/*
 * Brings the resources up to date with a server's manifest and reports each stage through one
 * callback. The path runs from init, or getHeadUrl before it, over checkUpdate and take to
 * compare, which sorts out a share of the files each frame; then doUpdate fetches the rest and
 * finish swaps the staging folder in. Both the comparison and the download run on the timer in
 * m_tick, so the first must stop before the second starts. Files that an interrupted run has
 * staged are kept if their hash still fits.
 */
#include "app/utils/updater/updater.h"

#include <algorithm>

#include "app/utils/log.h"
#include "app/utils/updater/swap.h"
#include "engine/base/context.h"
#include "engine/codec/url.h"
#include "engine/net/network.h"
#include "engine/store/device.h"
#include "engine/store/files.h"
#include "engine/store/new_file.h"

namespace app::updater {

namespace {

constexpr double MANIFEST_TIMEOUT = 30;
constexpr double HEAD_TIMEOUT = 15;
constexpr int MAX_HTTP_REQUEST = 5;
constexpr int MOST_ERRORS = 5;

const eng::Folder& writable() { return eng::context().files->writable(); }
std::string staged(const std::string& path) { return std::string(STAGING) + "/" + path; }

// Packed files are for one width of pointers: the two characters before ".zip".
bool isForThisDevice(const std::string& path) {
    // With a pointer width of 64, "code64.zip" is wanted and "code32.zip" is not; files of other
    // kinds suit every device.
    if (!path.ends_with(".zip")) return true;
    return path.ends_with(std::to_string(eng::context().device->pointerWidth()) + ".zip");
}

bool isStaged(const std::string& path, const Asset& asset) {
    // A file that is absent or can't be read has no hash and so counts as not staged, like a
    // damaged one.
    const auto md5 = writable().md5(staged(path));
    return md5 && *md5 == asset.md5;
}

std::string address(const std::string& packageUrl, const std::string& path) {
    std::string url = packageUrl;
    std::size_t begin = 0;
    for (std::size_t end; begin <= path.size(); begin = end + 1) {
        // Each part is encoded by itself, so the slashes between them stay separators. The last
        // part ends at the path's size, which puts begin past it and ends the loop.
        end = std::min(path.find('/', begin), path.size());
        url += "/" + eng::urlEncode(path.substr(begin, end - begin));
    }
    return url;
}

}  // namespace

// --- is there anything new?

void Updater::init(const std::string& packageUrl, Callback callback) {
    // Set before anything can fail, since fail and tell report through it.
    m_callback = std::move(callback);
    auto local = currentManifest();
    if (!local) return fail(local.error());
    m_local = *local;
    m_packageUrl = packageUrl.empty() ? m_local.packageUrl : packageUrl;
    if (!eng::context().network->canReach(m_packageUrl)) return tell({.code = Report::NoNetwork});
    checkUpdate();
}

void Updater::getHeadUrl(const std::string& headUrl, Callback callback) {
    m_callback = std::move(callback);
    if (!eng::context().network->canReach(headUrl)) return tell({.code = Report::NoNetwork});
    eng::context().http->send(
        {.url = headUrl, .timeout = HEAD_TIMEOUT},
        [this](const eng::HttpAnswer& answer) {
            if (!arrived(answer)) return;
            std::string packageUrl = answer.body;
            // The whole body is the address, so a line end would become part of it. An empty body
            // makes init fall back on the local manifest's address.
            std::erase_if(packageUrl, [](char c) { return c == '\r' || c == '\n'; });
            init(packageUrl, m_callback);
        },
        m_life.alive());
}

void Updater::checkUpdate() {
    if (!eng::isTrustworthy(m_packageUrl)) return fail("no protected address of a package: " + m_packageUrl);
    eng::context().http->send(
        {.url = address(m_packageUrl, MANIFEST), .timeout = MANIFEST_TIMEOUT},
        [this](const eng::HttpAnswer& answer) {
            if (arrived(answer)) take(answer.body);
        },
        m_life.alive());
}

bool Updater::arrived(const eng::HttpAnswer& answer) {
    // Status 0 means that no HTTP answer came, so the error code is reported instead. Callers just
    // return on false: the failure has been told by then.
    if (answer.status == 0)
        tell({.code = Report::Failed, .value = answer.errorCode});
    else if (answer.status != 200)
        tell({.code = Report::HttpStatus, .value = answer.status});
    return answer.status == 200;
}

void Updater::take(const std::string& body) {
    auto server = Manifest::read(body);
    if (!server) return fail(server.error());
    // The engine's version comes first: new resources may need a newer program, even if their own
    // version would allow the update. An equal or older GameVersion ends as Done, so resources are
    // never set back.
    if (server->EngineVersion > m_local.EngineVersion) return tell({.code = Report::AppTooOld});
    if (server->GameVersion <= m_local.GameVersion) return tell({.code = Report::Done});
    // From the next start on the manifest says where updates come from: never an address that could not be
    // used.
    if (!server->packageUrl.empty() && !eng::isTrustworthy(server->packageUrl))
        return fail("version.json: no protected address of a package: " + server->packageUrl);

    // The manifest is staged as it came and goes into use together with its files in the swap.
    if (auto written = writable().write(staged(MANIFEST), body); !written) return fail(written.error());
    m_server = *server;
    // Needs m_server, whose assets decide what stays. m_next then points into the same map, so
    // m_server must not be replaced while the comparison runs.
    removeStrays();
    m_next = m_server.assets.begin();
    m_items.clear();
    m_total = m_compared = 0;
    m_tick = eng::context().scheduler->every(
        0, [this](double) { compare(); }, m_life.alive());
}

// As many files a frame as it can read without a halt.
void Updater::compare() {
    constexpr std::uint64_t SHARE = 1'000'000;
    // The limit is tested before each file, so one larger than the share still gets its turn. With
    // files of 600,000 bytes, the first frame takes two and ends at 1,200,000.
    const std::uint64_t enough = m_compared + SHARE;
    for (; m_next != m_server.assets.end() && m_compared < enough; ++m_next) {
        const auto& [path, asset] = *m_next;
        m_compared += asset.size;
        const bool wanted = isForThisDevice(path);
        if (wanted && isStaged(path, asset)) continue;
        // What lies there has the wrong content or is for another device, and has to make way
        // before a copy or a download takes the path.
        if (auto removed = writable().removeFolder(staged(path)); !removed)
            log::error("%s", {removed.error()});
        if (!wanted || isAtHand(path, asset)) continue;
        m_items.push_back({path, asset});
        m_total += asset.size;
    }
    if (m_next == m_server.assets.end()) return compared();
    std::uint64_t all = 0;
    // This stage is measured against all assets; from doUpdate on, the total is only what has to
    // be fetched.
    for (const auto& [path, asset] : m_server.assets) all += asset.size;
    tell({.code = Report::Progress, .total = all, .received = m_compared});
}

void Updater::compared() {
    // doUpdate puts its own timer into m_tick, and this one could no longer be stopped.
    eng::context().scheduler->stop(m_tick);
    if (eng::context().network->connection().wifi) return doUpdate();
    // Without wifi nothing is fetched until the receiver calls start. It is bound to m_life
    // because it uses this updater.
    tell({.code = Report::AskFirst, .total = m_total, .start = m_life.bind([this] { doUpdate(); })});
}

// The files themselves are asked, not the old manifest: it may be damaged, or say nothing of what was
// shipped. One of the folder in use moves along; one of the program itself stays where it is.
bool Updater::isAtHand(const std::string& path, const Asset& asset) const {
    const std::string file = eng::context().files->fullPath(path);
    const auto md5 = eng::md5OfFile(file);
    if (!md5 || *md5 != asset.md5) return false;
    // The swap replaces the whole folder in use, so its files must be copied to survive. The slash
    // keeps "Resources_tmp" from matching. If the copy fails, the file counts as absent and is
    // downloaded.
    if (!file.starts_with(writable().fullPath(IN_USE) + "/")) return true;
    const auto bytes = eng::readFile(file);
    eng::NewFile copy(writable().fullPath(staged(path)));
    return bytes && copy.write(*bytes) && copy.finish();
}

// --- fetching

void Updater::doUpdate() {
    m_inFlight = m_errors = 0;
    progress();
    m_tick = eng::context().scheduler->every(
        0, [this](double) { step(); }, m_life.alive());
}

void Updater::progress() {
    std::uint64_t received = m_total;
    // Subtracts what is still to come, so finished items, which have left the list, count in full.
    // With a total of 180 and items of 100 and 50 left, of which 40 bytes are here, it is 180 - 60
    // - 50 = 70. The minimum keeps the unsigned difference from wrapping round.
    for (const Item& item : m_items) received -= item.asset.size - std::min(item.received, item.asset.size);
    tell({.code = Report::Progress, .total = m_total, .received = received});
}

// Once a frame: the end, giving up, or as many more downloads as there are lines for.
void Updater::step() {
    if (m_items.empty()) return finish();
    if (m_errors >= MOST_ERRORS) {
        // Running downloads may still end well and lower the count below the limit, and then
        // fetching goes on.
        if (m_inFlight > 0) return;
        eng::context().scheduler->stop(m_tick);
        return fail("too many downloads have failed");
    }
    fetchMore();
}

void Updater::fetchMore() {
    for (Item& item : m_items) {
        if (m_inFlight >= MAX_HTTP_REQUEST) return;
        if (!item.requested) fetch(item);
    }
}

void Updater::fetch(Item& item) {
    item.requested = true;
    item.received = 0;
    ++m_inFlight;
    // The callbacks look the item up by its path, because erasing another one from m_items would
    // leave a reference pointing at the wrong place.
    const std::string path = item.path;
    eng::HttpDownload download{.url = address(m_packageUrl, path),
                               .file = writable().fullPath(staged(path)),
                               .maxSize = std::max<std::uint64_t>(1, item.asset.size)};
    download.progress = [this, path](std::uint64_t received) {
        std::ranges::find(m_items, path, &Item::path)->received = received;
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
    // The status alone is not enough: size and hash must fit too, or the file is fetched again.
    if (arrived && item->received == item->asset.size && isStaged(path, item->asset)) {
        m_items.erase(item);
        // A success makes up for one failure, so scattered ones don't end a long update: four
        // failures, a success and another failure leave four.
        m_errors = std::max(0, m_errors - 1);
    } else {
        ++m_errors;
        item->received = 0;
        item->requested = false;
    }
    if (m_errors < MOST_ERRORS) fetchMore();
    progress();
}

// --- the end

void Updater::finish() {
    // The list stays empty, so the next frame would call finish again.
    eng::context().scheduler->stop(m_tick);
    if (auto swapped = swapIn(writable()); !swapped) return fail(swapped.error());
    // Comes before the report, so that whoever hears Done looks files up in the new folder.
    eng::context().files->changed();
    tell({.code = Report::Done});
}

// What an older, interrupted update has left in the staging folder is not part of this one.
void Updater::removeStrays(const std::string& below) {
    for (const std::string& entry : writable().list(staged(below))) {
        // Paths are kept relative to the staging folder, as the manifest's keys are. Files it
        // lists stay here, whatever their content; compare checks that.
        const std::string path = below.empty() ? entry : below + "/" + entry;
        if (writable().isFolder(staged(path))) {
            removeStrays(path);
            continue;
        }
        if (path == MANIFEST || m_server.assets.contains(path)) continue;
        if (auto removed = writable().removeFile(staged(path)); !removed) log::error("%s", {removed.error()});
    }
}

void Updater::fail(const std::string& reason) {
    // The reason is passed as an argument, so a percent sign in an address or path is not read as
    // a format.
    log::error("%s", {reason});
    tell({.code = Report::Failed, .value = -1});
}

}  // namespace app::updater
