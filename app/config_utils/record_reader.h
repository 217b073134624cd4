#pragma once

#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/rules/goods.h"

namespace app::config {

// Fills a struct from a row. What the row leaves out keeps the default written in the struct; so does a value
// of the wrong kind, and a field that the table doesn't have, with a warning.
class RecordReader {
  public:
    RecordReader(const Table& table, Row row) : m_table(table), m_row(row) {}

    std::string key() const { return m_row.key().toText(); }

    template <class T>
    void operator()(const char* field, T& into) const {
        const eng::Value& value = m_row[eng::Key(field)];
        if (value.isNone() ? !m_table.hasField(field) : !read(value, into)) warn(field);
    }

  private:
    static bool read(const eng::Value& value, std::string& into);
    static bool read(const eng::Value& value, int& into);  // also from digits
    static bool read(const eng::Value& value, bool& into);
    static bool read(const eng::Value& value, std::vector<int>& into);
    static bool read(const eng::Value& value, std::vector<rules::Goods>& into);
    static bool read(const eng::Value& value, eng::Value& into);  // any list, shared with the table
    void warn(const char* field) const;

    const Table& m_table;
    Row m_row;
};

}  // namespace app::config
