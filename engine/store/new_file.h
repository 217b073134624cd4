#pragma once

#include <string>
#include <string_view>

#include "engine/base/expected.h"

namespace eng {

// A file that comes piece by piece. Its place keeps the old one, or none, until finish(); two programs that
// write the same file at once do each other no harm.
class NewFile {
  public:
    explicit NewFile(std::string path);  // makes missing folders
    ~NewFile();                          // what was never finished leaves nothing behind
    // What programs that were killed have left in a folder, where nobody else writes now.
    static void removeUnfinished(const std::string& folder);
    NewFile(const NewFile&) = delete;
    NewFile& operator=(const NewFile&) = delete;

    bool write(std::string_view bytes);  // false from the first failure on, which finish() tells
    void sync();                         // so that it outlives a power cut
    Outcome finish();

  private:
    void fail(int code);

    std::string m_path, m_unfinished, m_error;
    int m_handle = -1;
};

}  // namespace eng
