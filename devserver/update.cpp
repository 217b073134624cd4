/*
 * Answers requests for the files of a hot update from a folder, and makes up a version.json when
 * none can be read. That list gives the path of each file with its MD5 and size, and is built anew
 * for each request, so that a change in the folder shows in the next one. A null folder counts as
 * one without files.
 */
#include "devserver/update.h"

#include "engine/base/value.h"
#include "engine/codec/json.h"
#include "engine/codec/md5.h"

namespace dev {

namespace {

using eng::Value;

// Goes down into subfolders and names a file by its path from the top, such as "a/b.txt". What
// cannot be read is left out.
void addAssets(const eng::Folder& folder, const std::string& below, Value& assets) {
    for (const std::string& entry : folder.list(below)) {
        const std::string name = below.empty() ? entry : below + "/" + entry;
        if (folder.isFolder(name)) {
            addAssets(folder, name, assets);
        } else if (const auto bytes = folder.read(name)) {
            assets.set(name, Value::list({eng::md5(*bytes), bytes->size()}));
        }
    }
}

std::string manifest(const eng::Folder* folder, const std::string& packageUrl) {
    Value assets = Value::map();
    if (folder) addAssets(*folder, "", assets);
    // A folder with files is newer than every program that lacks them.
    return eng::writeJson(Value::map({{"EngineVersion", "1.0.0"},
                                      {"GameVersion", assets.empty() ? "1.0.0" : "1.0.1"},
                                      {"packageUrl", packageUrl},
                                      {"assets", assets}}));
}

}  // namespace

Response updateFile(const eng::Folder* folder, const std::string& name, const std::string& packageUrl) {
    const auto bytes = folder ? folder->read(name) : eng::Error{"no folder"};
    if (bytes) return {.body = *bytes};
    if (name == "version.json") return {.body = manifest(folder, packageUrl)};
    return {.status = 404, .body = "no such file"};
}

}  // namespace dev
