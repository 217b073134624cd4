#pragma once

#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/value.h"

namespace dev {

// A design table of res/config. Rows are maps by field name; their keys read as text, whichever they are.
class Table {
  public:
    explicit Table(const std::string& file);

    const eng::Value& operator[](std::string_view key) const;  // none for a key without a row
    const eng::Value& operator[](std::int64_t key) const { return (*this)[std::to_string(key)]; }
    const std::vector<std::string>& keys() const { return m_keys; }  // in the table's order

  private:
    std::vector<std::string> m_keys;
    std::unordered_map<std::string, eng::Value> m_rows;
};

}  // namespace dev
