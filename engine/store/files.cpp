#include "engine/store/files.h"

#include <set>

#include "engine/base/errors.h"
#include "engine/codec/json.h"

namespace eng {
namespace {

constexpr const char* DOWNLOAD_FOLDER = "Resources/";

Error missing(std::string_view name) { return Error{std::string(name) + ": no such file"}; }

}  // namespace

Files::Files(std::string writableFolder, const std::vector<std::string>& shippedFolders,
             std::string resources)
    : m_writable(std::move(writableFolder)) {
    std::vector<std::string> roots{m_writable.path() + DOWNLOAD_FOLDER};
    roots.insert(roots.end(), shippedFolders.begin(), shippedFolders.end());
    for (const std::string& root : roots) {
        m_searched.emplace_back(root);
        if (!resources.empty()) m_searched.emplace_back(m_searched.back().path() + resources);
    }
}

void Files::changed() {
    m_found.clear();
    m_forget("changed files");
}

std::string Files::fullPath(std::string_view name) const {
    std::string key(name);
    if (auto found = m_found.find(key); found != m_found.end()) return found->second;
    for (const Folder& folder : m_searched) {
        // What is missing may come at any time, so only what was found is remembered.
        if (folder.exists(name)) return m_found[key] = folder.fullPath(name);
    }
    return {};
}

Expected<std::string> Files::read(std::string_view name) const {
    std::string path = fullPath(name);
    return path.empty() ? missing(name) : readFile(path);
}

Expected<Value> Files::readJson(std::string_view name) const {
    auto text = read(name);
    if (!text) return Error{text.error()};
    return parseJson(*text, name);
}

Expected<std::string> Files::md5(std::string_view name) const {
    std::string path = fullPath(name);
    return path.empty() ? missing(name) : md5OfFile(path);
}

std::vector<std::string> Files::list(std::string_view name) const {
    std::set<std::string> names;
    for (const Folder& folder : m_searched) {
        for (std::string& found : folder.list(name)) names.insert(std::move(found));
    }
    return {names.begin(), names.end()};
}

}  // namespace eng
