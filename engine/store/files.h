#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/handler.h"
#include "engine/base/value.h"
#include "engine/store/folder.h"

namespace eng {

// The program's resources by short name: where they lie in "res/", "icon/x.png" and "res/icon/x.png" are one
// file. A file of the download folder ("Resources/" of the writable folder) comes before the shipped one.
class Files {
  public:
    // `resources`: the folder of the shipped ones that names may leave out.
    Files(std::string writableFolder, const std::vector<std::string>& shippedFolders, std::string resources);

    bool exists(std::string_view name) const { return !fullPath(name).empty(); }
    std::string fullPath(std::string_view name) const;  // empty when there is none
    Expected<std::string> read(std::string_view name) const;
    Expected<Value> readJson(std::string_view name) const;
    Expected<std::string> md5(std::string_view name) const;
    std::vector<std::string> list(
        std::string_view name) const;  // all that lies in a folder of this name, sorted

    // Call it after files came or went: found places are forgotten, and so is all that was kept of their
    // content.
    void changed();
    void onChange(Handler<> forget) { m_forget = std::move(forget); }

    const Folder& writable() const { return m_writable; }

  private:
    Folder m_writable;
    std::vector<Folder> m_searched;  // in order
    Handler<> m_forget;
    mutable std::unordered_map<std::string, std::string> m_found;
};

}  // namespace eng
