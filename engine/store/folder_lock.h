#pragma once

#include <string>

namespace eng {

// Holds a folder for one program, as long as this lives. What others that were killed there have left
// unfinished goes.
class FolderLock {
  public:
    explicit FolderLock(const std::string& folder);
    ~FolderLock();
    FolderLock(const FolderLock&) = delete;
    FolderLock& operator=(const FolderLock&) = delete;

    bool taken() const { return m_taken; }  // by another one

  private:
    int m_handle;
    bool m_taken;
};

}  // namespace eng
