/*
 * Plays the part of an update server with a temporary folder: write puts files into it, and
 * publish lists them in version.json with hash and size. Files must be written before they are
 * published, and again published after a change, or the manifest no longer fits them.
 */
#pragma once

#include <unistd.h>

#include <filesystem>
#include <fstream>
#include <string>
#include <vector>

#include "engine/codec/md5.h"
#include "engine/store/folder.h"

// The folder of an update server: files, and the manifest that lists them.
class UpdatePackage {
  public:
    UpdatePackage() {
        // mkdtemp writes the final name over the X's, so it needs a string that can be changed.
        std::string name = (std::filesystem::temp_directory_path() / "package-XXXXXX").string();
        m_folder = mkdtemp(name.data());
    }
    ~UpdatePackage() { std::filesystem::remove_all(m_folder); }

    const std::string& folder() const { return m_folder; }

    void write(const std::string& path, const std::string& text) {
        const std::filesystem::path file = m_folder + "/" + path;
        std::filesystem::create_directories(file.parent_path());
        std::ofstream(file) << text;
    }

    void publish(const std::string& version, const std::vector<std::string>& paths,
                 const std::string& engine = "1.0.0") {
        std::string assets;
        for (const std::string& path : paths) {
            // A path that was not written has no text to take here. An entry looks like
            // "large":["<md5>",1].
            const std::string text = *eng::readFile(m_folder + "/" + path);
            assets += (assets.empty() ? "\"" : ",\"") + path + "\":[\"" + eng::md5(text) + "\"," +
                      std::to_string(text.size()) + "]";
        }
        write("version.json", R"({"EngineVersion":")" + engine + R"(","GameVersion":")" + version +
                                  R"(","assets":{)" + assets + "}}");
    }

  private:
    std::string m_folder;
};
