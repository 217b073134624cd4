#pragma once

#include <fstream>
#include <string>

#include "engine/base/value.h"

namespace dev {

// What has reached the world from outside and when, one record a line, each with a sum that shows damage. It
// only grows: a later start lives through it again and so comes to the same world. One program at a time
// writes it.
class Journal {
  public:
    explicit Journal(std::string file);  // a Fault when it can't be written, or another program has it
    ~Journal();
    Journal(const Journal&) = delete;
    Journal& operator=(const Journal&) = delete;

    // The next record of the past, none after the last. Damaged ones are left out; a last line that was cut
    // off goes.
    eng::Value next();
    void write(const eng::Value& record);
    void flush();  // what there was no room for on a full disk
    void sync();   // after this a power cut costs nothing of it

  private:
    std::string m_file, m_unwritten;
    std::ifstream m_past;
    bool m_sound = false;  // it has a record: no file of another kind
    int m_lines = 0, m_damaged = 0, m_firstDamaged = 0;
    int m_handle;
};

}  // namespace dev
