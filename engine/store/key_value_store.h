#pragma once

#include <string>
#include <string_view>

#include "engine/base/expected.h"
#include "engine/base/value.h"
#include "engine/store/folder.h"

namespace eng {

// Texts, truths and numbers that outlive the run, in one file. Changes reach it with flush() and at the end.
// A damaged file is told and set aside as <name>.damaged. Nothing secret belongs here: see Credentials.
class KeyValueStore {
  public:
    explicit KeyValueStore(Folder folder, std::string name = "values.json");
    ~KeyValueStore();
    KeyValueStore(const KeyValueStore&) = delete;
    KeyValueStore& operator=(const KeyValueStore&) = delete;

    std::string text(std::string_view key, std::string_view fallback = {}) const;
    bool boolean(std::string_view key, bool fallback = false) const;
    double num(std::string_view key, double fallback = 0) const;

    void set(std::string_view key, Value value);  // none takes the key away
    Outcome flush();

  private:
    void load();

    Folder m_folder;
    std::string m_name;
    Value m_values = Value::map();
    bool m_changed = false;
};

}  // namespace eng
