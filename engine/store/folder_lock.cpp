#include "engine/store/folder_lock.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <cerrno>
#include <filesystem>

#include "engine/store/new_file.h"

namespace eng {

FolderLock::FolderLock(const std::string& folder) {
    std::error_code none;
    std::filesystem::create_directories(folder, none);
    m_handle = open((folder + "/.lock").c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600);
    // A folder that can't be locked, such as a read-only one, can still be played in.
    m_taken = m_handle >= 0 && flock(m_handle, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
    if (!m_taken) NewFile::removeUnfinished(folder);
}

FolderLock::~FolderLock() {
    if (m_handle >= 0) close(m_handle);
}

}  // namespace eng
