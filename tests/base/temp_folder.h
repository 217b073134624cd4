/*
 * Makes a uniquely named folder when constructed and removes it, with all its content, when
 * destroyed.
 */
#pragma once

#include <cstdlib>
#include <filesystem>
#include <string>

// A new folder that goes away with its test.
class TempFolder {
  public:
    TempFolder() {
        std::string name = (std::filesystem::temp_directory_path() / "client-XXXXXX").string();
        // mkdtemp writes the final name into the buffer itself; the closing slash lets tests
        // append a file name directly.
        m_path = std::string(mkdtemp(name.data())) + "/";
    }
    ~TempFolder() { std::filesystem::remove_all(m_path); }
    TempFolder(const TempFolder&) = delete;
    TempFolder& operator=(const TempFolder&) = delete;
    const std::string& path() const { return m_path; }

  private:
    std::string m_path;
};
