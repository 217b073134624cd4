/*
 * Reads a JSON design table into rows that are found by their key as text.
 */
#include "devserver/world/tables.h"

#include "engine/base/errors.h"
#include "engine/codec/json.h"
#include "engine/store/folder.h"

namespace dev {

using eng::Value;

Table::Table(const std::string& file) {
    const eng::Expected<std::string> text = eng::readFile(file);
    // An unreadable file and bad JSON end alike: one warning and an empty table.
    const eng::Expected<Value> table = text ? eng::parseJson(*text, file) : eng::Error{text.error()};
    if (!table) {
        eng::warnOnce(table.error());
        return;
    }
    const Value& fields = (*table)["fields"];
    for (const Value& cells : (*table)["rows"].items()) {
        Value row = Value::map();
        // Cell 0 is the key and stays out of the row; cells without a field are dropped.
        for (std::size_t i = 1; i < std::min(cells.size(), fields.size()); ++i)
            row.set(fields[static_cast<int>(i)].text(), cells[static_cast<int>(i)]);
        const std::string key = cells[0].text();
        // A repeated key keeps its first place in the order but takes the last row.
        if (!m_rows.contains(key)) m_keys.push_back(key);
        m_rows[key] = row;
    }
}

const Value& Table::operator[](std::string_view key) const {
    static const Value none;
    const auto found = m_rows.find(std::string(key));
    return found == m_rows.end() ? none : found->second;
}

}  // namespace dev
