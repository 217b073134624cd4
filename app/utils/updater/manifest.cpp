/*
 * Reads the list of resources and versions from JSON and decides which copy of it counts.
 * Manifest::read serves both the files on the device and the one an update fetches, so its checks
 * cover each of them. currentManifest prefers the copy in the folder in use and falls back to the
 * shipped one.
 */
#include "app/utils/updater/manifest.h"

#include <algorithm>

#include "app/utils/log.h"
#include "app/utils/updater/swap.h"
#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/base/value.h"
#include "engine/codec/json.h"
#include "engine/store/files.h"

namespace app::updater {

using eng::operator""_k;

namespace {

eng::Expected<Manifest> shippedManifest() {
    const auto text = eng::context().files->read(MANIFEST);
    return text ? Manifest::read(*text) : eng::Error{text.error()};
}

}  // namespace

Version Version::read(std::string_view text) {
    Version version;
    const auto parts = eng::split(text, ".");
    // Parts that are absent stay 0, so "1.2" equals "1.2.0"; those after the third are ignored.
    for (std::size_t i = 0; i < std::min(parts.size(), version.parts.size()); ++i)
        version.parts[i] = eng::Value(parts[i]).integer();
    return version;
}

bool isPlainPath(std::string_view path) {
    // The unsigned type matters: as a signed char, the bytes of non-ASCII letters would be
    // negative and fall below 0x20.
    auto odd = [](unsigned char c) { return c < 0x20 || c == 0x7f || c == '\\' || c == ':'; };
    if (path.empty() || std::any_of(path.begin(), path.end(), odd)) return false;
    const auto parts = eng::split(path, "/");
    return std::none_of(parts.begin(), parts.end(),
                        [](std::string_view part) { return part.empty() || part == "." || part == ".."; });
}

eng::Expected<Manifest> Manifest::read(std::string_view json) {
    const auto file = eng::parseJson(json, "version.json");
    if (!file) return eng::Error{file.error()};
    const eng::Value& assets = (*file)["assets"_k];
    Manifest manifest;
    manifest.engineText = file->text("EngineVersion"_k);
    manifest.gameText = file->text("GameVersion"_k);
    manifest.packageUrl = file->text("packageUrl"_k);
    if (manifest.engineText.empty() || manifest.gameText.empty() || !assets.isMap())
        return eng::Error{"version.json: it lacks a version or the list of assets"};
    manifest.EngineVersion = Version::read(manifest.engineText);
    manifest.GameVersion = Version::read(manifest.gameText);
    for (const auto& [key, entry] : assets.entries()) {
        const std::string path = key.toText();
        if (!isPlainPath(path)) return eng::Error{"version.json: no path below the resources: " + path};
        // An entry is a list of hash and size. A negative size becomes 0, since the cast would
        // turn it into an enormous one.
        manifest.assets[path] = {entry[0].text(),
                                 static_cast<std::uint64_t>(std::max<std::int64_t>(0, entry[1].integer()))};
    }
    return manifest;
}

eng::Expected<Manifest> currentManifest() {
    const eng::Folder& writable = eng::context().files->writable();
    const std::string file = std::string(IN_USE) + "/" + MANIFEST;
    const auto text = writable.read(file);
    if (!text) return shippedManifest();

    auto updated = Manifest::read(*text);
    if (!updated) {
        log::error("the last update's manifest is damaged, the program's own one counts: %s",
                   {updated.error()});
        // Lookups by name can lead into the folder in use, so the damaged copy goes, and the file
        // lookup is told, before the shipped one is read.
        if (auto removed = writable.removeFile(file); !removed) return eng::Error{removed.error()};
        eng::context().files->changed();
        return shippedManifest();
    }
    // If the shipped manifest can't be read either, the address stays empty and the update's
    // manifest still counts.
    if (updated->packageUrl.empty())  // the package has not moved
        if (auto shipped = shippedManifest()) updated->packageUrl = shipped->packageUrl;
    return updated;
}

}  // namespace app::updater
