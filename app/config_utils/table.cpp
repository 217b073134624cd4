#include "app/config_utils/table.h"

#include <bit>

#include "engine/base/errors.h"
#include "engine/codec/json.h"

namespace app {

using eng::Key;
using eng::Value;
using eng::operator""_k;

KeyIndex::KeyIndex(std::size_t size)
    : m_slots(std::bit_ceil(std::max<std::size_t>(size, 1) * 2)),
      m_shift(std::countl_zero(m_slots.size()) + 1) {}

std::size_t KeyIndex::add(Key key) {
    std::size_t at = slotOf(key);
    while (m_slots[at].position && m_slots[at].key != key) at = (at + 1) & (m_slots.size() - 1);
    if (!m_slots[at].position) m_slots[at] = {key, ++m_count};
    return m_slots[at].position;
}

constinit const Value Row::kNone;

Key Row::key() const {
    return m_cells ? m_table->m_keys[(m_cells - m_table->m_cells.data()) / m_table->width()] : Key("");
}

const Value& Row::operator[](int position) const {
    return m_cells && position > 0 && static_cast<std::size_t>(position) < m_table->width()
               ? m_cells[position]
               : kNone;
}

Value Row::clone() const {
    Value copy = Value::map();
    for (std::size_t i = 1; m_cells && i < m_table->width(); ++i)
        copy.set(m_table->m_fieldNames[i], m_cells[i].clone());
    return copy;
}

std::string Row::text() const {
    std::string text = "{";
    const Value copy = clone();
    for (const auto& [field, value] : copy.entries())
        text += (text.size() > 1 ? ",\n    " : "\n    ") + field.toText() + " = " +
                (value.isList() ? eng::writeJson(value) : value.text());
    return text + "\n}";
}

eng::Expected<Table> Table::read(const Value& file) {
    const Value& fields = file["fields"_k];
    const Value& rows = file["rows"_k];
    if (fields.empty() || !fields.isList() || !rows.isList())
        return eng::Error{"it has no fields or no rows"};

    Table table;
    table.m_name = file.text("name"_k);
    table.m_textKeys = file.text("key"_k) != "number";
    table.m_fields = KeyIndex(fields.size());
    for (const Value& field : fields.items()) {
        if (!table.m_fieldNames.empty()) table.m_fields.add(field.asKey());
        table.m_fieldNames.push_back(field.asKey());
    }
    table.m_rows = KeyIndex(rows.size());
    table.m_keys.reserve(rows.size());
    table.m_cells.reserve(rows.size() * table.width());
    for (const Value& row : rows.items()) table.add(row);
    return table;
}

// A later row takes the place of an earlier one of the same key.
void Table::add(const Value& row) {
    if (m_textKeys ? !row[0].isText() : !row[0].isWhole())
        return eng::warnOnce("table " + m_name + ": the key \"" + row[0].text() + "\" is of the wrong kind");
    std::size_t position = m_rows.add(row[0].asKey());
    if (position > m_keys.size()) {
        m_keys.push_back(row[0].asKey());
        m_cells.resize(m_cells.size() + width());
    }
    Value* cells = &m_cells[(position - 1) * width()];
    for (std::size_t i = 1; i < width(); ++i) cells[i] = row[static_cast<int>(i)];
}

Row Table::operator[](std::string_view key) const {
    auto existing = Key::existing(key);
    return existing ? (*this)[*existing] : Row();
}

namespace {

Value translated(const Value& text, const Table& words) {
    if (text.isText()) {
        const Value& word = words[text.view()][1];
        return word.isNone() ? text : word;
    }
    if (!text.isList()) return text;
    Value list = Value::list();
    for (const Value& item : text.items()) list.push(translated(item, words));
    return list;
}

}  // namespace

void Table::translate(Key field, const Table& words) {
    std::size_t place = m_fields.find(field);
    if (!place) return;
    for (std::size_t row = 0; row < size(); ++row) {
        Value& cell = m_cells[row * width() + place];
        cell = translated(cell, words);
    }
}

}  // namespace app
