#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/expected.h"

namespace eng {

// A folder and all below it. Names are relative to it; one that is absolute or climbs out with ".." names
// nothing: it doesn't exist, and writing to it is an error.
class Folder {
  public:
    explicit Folder(std::string path);

    const std::string& path() const { return m_path; }  // ends with "/"
    std::string fullPath(
        std::string_view name) const;  // where it is or would be; empty for a name of nothing

    bool exists(std::string_view name) const;  // as a file
    bool isFolder(std::string_view name) const;
    std::vector<std::string> list(
        std::string_view name = {}) const;  // files and folders directly in it, sorted
    Expected<std::string> read(std::string_view name) const;
    Expected<std::string> md5(std::string_view name) const;

    // The old file stays whole until the new one is; missing folders are made.
    Outcome write(std::string_view name, std::string_view bytes) const;
    Outcome rename(std::string_view from, std::string_view to) const;
    // Removing what isn't there is no error.
    Outcome removeFile(std::string_view name) const;
    Outcome removeFolder(std::string_view name) const;  // with everything in it

  private:
    std::string m_path;
};

Expected<std::string> readFile(const std::string& path);
Expected<std::string> md5OfFile(const std::string& path);  // 32 lowercase hexadecimal digits

// Where a program keeps what it writes for this user: $XDG_DATA_HOME or ~/.local/share, then its name.
std::string userDataFolder(std::string_view program);

}  // namespace eng
