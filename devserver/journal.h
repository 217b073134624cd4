#pragma once

#include <string>
#include <vector>

#include "engine/base/errors.h"
#include "engine/base/value.h"

namespace dev {

// The journal tells of something that comes out another way today.
struct OutOfDate : eng::Fault {
    using Fault::Fault;
};

// What has reached the world from outside and when, one record a line. A later start lives through it again
// and so comes to the same world. One program at a time writes it.
class Journal {
  public:
    explicit Journal(std::string file);  // a Fault when it can't be written, or another program has it
    ~Journal();
    Journal(const Journal&) = delete;
    Journal& operator=(const Journal&) = delete;

    // Without a last line that was cut off, which goes, and without damaged ones.
    std::vector<eng::Value> read();
    bool damaged() const { return m_damaged; }  // what was read has gaps
    void write(const eng::Value& record);
    void flush();            // what there was no room for on a full disk
    std::string setAside();  // for one that no longer fits; gives its new name

  private:
    std::string m_file, m_unwritten;
    int m_handle;
    bool m_damaged = false;
};

}  // namespace dev
