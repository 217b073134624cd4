#include "engine/store/folder.h"

#include <fcntl.h>
#include <unistd.h>

#include <algorithm>
#include <cerrno>
#include <cstdlib>
#include <filesystem>
#include <system_error>

#include "engine/base/text.h"
#include "engine/codec/md5.h"
#include "engine/store/new_file.h"

namespace eng {
namespace {

namespace fs = std::filesystem;

std::string reason(int code) { return std::generic_category().message(code); }

Error notInside(std::string_view name) { return Error{"\"" + std::string(name) + "\" leaves its folder"}; }

Outcome outcome(const std::error_code& error, const std::string& path) {
    if (error) return Error{path + ": " + error.message()};
    return Done{};
}

// An open file that closes itself.
class OpenFile {
  public:
    OpenFile(const std::string& path, int flags) : m_handle(::open(path.c_str(), flags | O_CLOEXEC)) {}
    ~OpenFile() {
        if (m_handle >= 0) ::close(m_handle);
    }
    OpenFile(const OpenFile&) = delete;
    OpenFile& operator=(const OpenFile&) = delete;

    explicit operator bool() const { return m_handle >= 0; }
    ssize_t read(char* to, std::size_t size) { return ::read(m_handle, to, size); }
    void sync() { ::fsync(m_handle); }

  private:
    int m_handle;
};

// Hands on a file piece by piece.
template <class Take>
Outcome readPieces(const std::string& path, Take take) {
    OpenFile file(path, O_RDONLY);
    if (!file) return Error{path + ": " + reason(errno)};
    std::string piece(1 << 16, '\0');
    while (ssize_t size = file.read(piece.data(), piece.size())) {
        if (size > 0) {
            take(std::string_view(piece).substr(0, static_cast<std::size_t>(size)));
        } else if (errno != EINTR) {
            return Error{path + ": " + reason(errno)};
        }
    }
    return Done{};
}

}  // namespace

Folder::Folder(std::string path) : m_path(std::move(path)) {
    if (m_path.empty()) m_path = ".";
    if (!m_path.ends_with('/')) m_path += '/';
}

std::string Folder::fullPath(std::string_view name) const {
    if (name.starts_with('/') || name.find('\0') != name.npos) return {};
    for (std::string_view part : split(name, "/")) {
        if (part == "..") return {};
    }
    return m_path + std::string(name);
}

bool Folder::exists(std::string_view name) const {
    std::error_code ignored;
    std::string path = fullPath(name);
    return !path.empty() && fs::is_regular_file(path, ignored);
}

bool Folder::isFolder(std::string_view name) const {
    std::error_code ignored;
    std::string path = fullPath(name);
    return !path.empty() && fs::is_directory(path, ignored);
}

std::vector<std::string> Folder::list(std::string_view name) const {
    std::vector<std::string> names;
    if (!isFolder(name)) return names;
    std::error_code failed;
    for (fs::directory_iterator entry(fullPath(name), failed), end; !failed && entry != end;
         entry.increment(failed)) {
        names.push_back(entry->path().filename().string());
    }
    std::sort(names.begin(), names.end());
    return names;
}

Expected<std::string> Folder::read(std::string_view name) const {
    std::string path = fullPath(name);
    return path.empty() ? notInside(name) : readFile(path);
}

Expected<std::string> Folder::md5(std::string_view name) const {
    std::string path = fullPath(name);
    return path.empty() ? notInside(name) : md5OfFile(path);
}

Outcome Folder::write(std::string_view name, std::string_view bytes) const {
    std::string path = fullPath(name);
    if (path.empty()) return notInside(name);
    NewFile file(path);
    file.write(bytes);
    file.sync();
    Outcome done = file.finish();
    const std::string place = path.substr(0, path.rfind('/') + 1);
    if (done) OpenFile(place, O_RDONLY | O_DIRECTORY).sync();  // the new name, too, outlives a power cut
    return done;
}

Outcome Folder::rename(std::string_view from, std::string_view to) const {
    std::string source = fullPath(from), target = fullPath(to);
    if (source.empty()) return notInside(from);
    if (target.empty()) return notInside(to);
    std::error_code error;
    fs::rename(source, target, error);
    return outcome(error, source + " to " + target);
}

Outcome Folder::removeFile(std::string_view name) const {
    std::string path = fullPath(name);
    if (path.empty()) return notInside(name);
    std::error_code error;
    if (fs::is_directory(path, error)) return Error{path + " is a folder"};
    fs::remove(path, error);
    return outcome(error, path);
}

Outcome Folder::removeFolder(std::string_view name) const {
    std::string path = fullPath(name);
    if (path.empty()) return notInside(name);
    std::error_code error;
    fs::remove_all(path, error);
    return outcome(error, path);
}

Expected<std::string> readFile(const std::string& path) {
    std::string bytes;
    auto done = readPieces(path, [&](std::string_view piece) { bytes += piece; });
    if (!done) return Error{done.error()};
    return bytes;
}

Expected<std::string> md5OfFile(const std::string& path) {
    Md5 sum;
    auto done = readPieces(path, [&](std::string_view piece) { sum.add(piece); });
    if (!done) return Error{done.error()};
    return sum.finish();
}

std::string userDataFolder(std::string_view program) {
    auto variable = [](const char* name) {
        const char* value = std::getenv(name);
        return std::string(value ? value : "");
    };
    std::string base = variable("XDG_DATA_HOME");
    if (!base.starts_with('/')) base = variable("HOME") + "/.local/share";
    return base + "/" + std::string(program) + "/";
}

}  // namespace eng
