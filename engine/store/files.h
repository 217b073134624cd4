#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/value.h"
#include "engine/store/folder.h"

namespace eng {

// The program's resources by short name: "icon/x.png" and "res/icon/x.png" are the same file. A file of the
// download folder ("Resources/" of the writable folder) comes before the shipped one.
class Files {
  public:
    Files(std::string writableFolder, const std::vector<std::string>& shippedFolders);

    bool exists(std::string_view name) const { return !fullPath(name).empty(); }
    std::string fullPath(std::string_view name) const;  // empty when there is none
    Expected<std::string> read(std::string_view name) const;
    Expected<Value> readJson(std::string_view name) const;
    Expected<std::string> md5(std::string_view name) const;
    std::vector<std::string> list(
        std::string_view name) const;  // all that lies in a folder of this name, sorted

    // Found places are remembered: call this after files came or went.
    void clearSearchCache() { m_found.clear(); }

    const Folder& writable() const { return m_writable; }

  private:
    Folder m_writable;
    std::vector<Folder> m_searched;  // in order
    mutable std::unordered_map<std::string, std::string> m_found;
};

}  // namespace eng
