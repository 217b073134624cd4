#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "engine/base/expected.h"
#include "engine/base/value.h"

namespace app {

// Numbers keys from 1 in the order in which they come.
class KeyIndex {
  public:
    explicit KeyIndex(std::size_t size = 0);  // room for this many

    std::size_t add(eng::Key key);          // the position of a key, the next one for a new key
    std::size_t find(eng::Key key) const {  // 0: there is none
        std::size_t at = slotOf(key);
        while (m_slots[at].position && m_slots[at].key != key) at = (at + 1) & (m_slots.size() - 1);
        return m_slots[at].position;
    }

  private:
    struct Slot {
        eng::Key key = 0;
        std::size_t position = 0;
    };
    std::size_t slotOf(eng::Key key) const { return (key.bits() * 0x9E3779B97F4A7C15ull) >> m_shift; }

    std::vector<Slot> m_slots;  // a power of two, at most half full
    int m_shift;
    std::size_t m_count = 0;
};

class Table;

// A row of a design table: a view, cheap to copy and valid as long as its table. Without a row every field
// reads as none. A list in it is shared, as in every Value: clone it before you change it.
class Row {
  public:
    Row() = default;
    explicit operator bool() const { return m_cells; }

    eng::Key key() const;
    // A field by its name, or by its position from 1. The key is no field.
    const eng::Value& operator[](eng::Key field) const;
    const eng::Value& operator[](int position) const;

    eng::Value clone() const;  // a map of the caller's own, from field to value
    std::string text() const;  // all fields, for the log

  private:
    friend class Table;
    Row(const Table& table, std::size_t position);
    const eng::Value& cell(std::size_t position) const { return m_cells ? m_cells[position] : kNone; }

    static const eng::Value kNone;
    const Table* m_table = nullptr;
    const eng::Value* m_cells = nullptr;  // the first one, in place of the key, is none
};

// A read-only table of design data. Keys are strict: 1 and "1" are two keys, and a table has one kind only.
class Table {
  public:
    Table() = default;
    static eng::Expected<Table> read(const eng::Value& file);  // the form is in ARCHITECTURE.md

    const std::string& name() const { return m_name; }
    std::size_t size() const { return m_keys.size(); }
    bool empty() const { return m_keys.empty(); }
    bool hasField(eng::Key name) const { return m_fields.find(name); }

    Row operator[](eng::Key key) const { return at(positionOf(key)); }
    Row operator[](int key) const { return (*this)[eng::Key(key)]; }
    Row operator[](std::string_view key) const;
    Row operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    Row operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }

    // Rows stand in the order of the file: for (Row row : table).
    std::size_t positionOf(eng::Key key) const { return m_rows.find(key); }  // from 1; 0 is none
    Row at(std::size_t position) const {
        return position && position <= size() ? Row(*this, position) : Row();
    }

    class Iterator {
      public:
        Iterator(const Table& table, std::size_t position) : m_table(&table), m_position(position) {}
        Row operator*() const { return m_table->at(m_position); }
        Iterator& operator++() {
            ++m_position;
            return *this;
        }
        bool operator==(const Iterator&) const = default;

      private:
        const Table* m_table;
        std::size_t m_position;
    };
    Iterator begin() const { return {*this, 1}; }
    Iterator end() const { return {*this, size() + 1}; }

    // Replaces the texts of a field, also those in its lists, by their translations. `words` has a row for
    // each text that has one.
    void translate(eng::Key field, const Table& words);

  private:
    friend class Row;

    void add(const eng::Value& row);
    std::size_t width() const { return m_fieldNames.size(); }

    std::string m_name;
    bool m_textKeys = true;
    std::vector<eng::Key> m_fieldNames;  // the first one names the key
    KeyIndex m_fields;                   // of the others
    std::vector<eng::Key> m_keys;
    KeyIndex m_rows;
    std::vector<eng::Value> m_cells;  // row by row
};

inline Row::Row(const Table& table, std::size_t position)
    : m_table(&table), m_cells(&table.m_cells[(position - 1) * table.width()]) {}

inline const eng::Value& Row::operator[](eng::Key field) const {
    return m_cells ? m_cells[m_table->m_fields.find(field)] : kNone;
}

}  // namespace app
