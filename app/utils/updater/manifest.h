#pragma once

#include <array>
#include <cstdint>
#include <map>
#include <string>
#include <string_view>

#include "engine/base/expected.h"

namespace app::updater {

// Three whole numbers: 1.2.10 is newer than 1.2.9.
struct Version {
    std::array<int, 3> parts{};
    static Version read(std::string_view text);
    auto operator<=>(const Version&) const = default;
};

struct Asset {
    std::string md5;
    std::uint64_t size = 0;
};

inline constexpr const char* MANIFEST = "version.json";

// What "version.json" says: the program's version, that of its resources, and every file of them. A manifest
// with a path that is not a plain one below its folder is refused whole: it comes from outside.
struct Manifest {
    Version EngineVersion, GameVersion;
    std::string engineText, gameText;  // as written
    std::string packageUrl;
    std::map<std::string, Asset> assets;  // by path

    static eng::Expected<Manifest> read(std::string_view json);
};

// The manifest in effect: that of the last update, or the program's own when there is none or it is damaged.
eng::Expected<Manifest> currentManifest();

// "ui/Login/package.xml": relative, without "..", empty parts, backslashes, drives and control characters.
bool isPlainPath(std::string_view path);

}  // namespace app::updater
