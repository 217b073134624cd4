/*
 * Writes a file under a temporary name beside its target and renames it over the target in
 * finish(). The first failure stays in m_error; after it write(), sync() and finish() touch the
 * file no more, and finish() returns it. sync() belongs before finish(), which gives up the
 * handle.
 */
#include "engine/store/new_file.h"

#include <fcntl.h>
#include <unistd.h>

#include <cerrno>
#include <cstdio>
#include <cstdlib>
#include <filesystem>
#include <system_error>
#include <utility>

namespace eng {

namespace {

constexpr const char* UNFINISHED = ".unfinished-";

}  // namespace

NewFile::NewFile(std::string path) : m_path(std::move(path)) {
    const std::string folder = m_path.substr(0, m_path.rfind('/') + 1);
    std::error_code error;
    std::filesystem::create_directories(folder, error);
    // The same folder means the same file system, which rename() needs. mkostemp() overwrites the
    // six X, so m_unfinished then holds the real name.
    m_unfinished = folder + UNFINISHED + "XXXXXX";
    if (!error) m_handle = ::mkostemp(m_unfinished.data(), O_CLOEXEC);
    if (error || m_handle < 0) fail(error ? error.value() : errno);
}

NewFile::~NewFile() {
    if (m_handle < 0) return;
    ::close(m_handle);
    ::unlink(m_unfinished.c_str());
}

void NewFile::removeUnfinished(const std::string& folder) {
    std::error_code none;
    // Collected first, because removing entries during the walk may disturb the iterator.
    std::vector<std::filesystem::path> left;
    for (const auto& entry : std::filesystem::directory_iterator(folder, none))
        if (entry.path().filename().string().starts_with(UNFINISHED)) left.push_back(entry.path());
    for (const std::filesystem::path& file : left) std::filesystem::remove(file, none);
}

void NewFile::fail(int code) {
    if (m_error.empty()) m_error = m_path + ": " + std::generic_category().message(code);
}

bool NewFile::write(std::string_view bytes) {
    while (m_error.empty() && !bytes.empty()) {
        ssize_t written = ::write(m_handle, bytes.data(), bytes.size());
        // An interrupted call wrote nothing, so the loop tries the same bytes again.
        if (written < 0 && errno != EINTR) fail(errno);
        if (written > 0) bytes.remove_prefix(static_cast<std::size_t>(written));
    }
    return m_error.empty();
}

void NewFile::sync() {
    if (m_error.empty() && ::fsync(m_handle) != 0) fail(errno);
}

Outcome NewFile::finish() {
    if (m_error.empty() && std::rename(m_unfinished.c_str(), m_path.c_str()) != 0) fail(errno);
    // The handle stays open here, so the destructor still removes the unfinished file.
    if (!m_error.empty()) return Error{m_error};
    ::close(std::exchange(m_handle, -1));
    return Done{};
}

}  // namespace eng
