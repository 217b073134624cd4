#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

#include "engine/base/expected.h"
#include "engine/base/value.h"

namespace app {

// The places of a table's fields by name: one look, for every name has a slot of its own.
class FieldIndex {
  public:
    explicit FieldIndex(std::vector<eng::Key> names = {});

    const std::vector<eng::Key>& names() const { return m_names; }
    // Counted from 1; 0 for a name that is no field.
    std::size_t find(eng::Key name) const {
        const Slot& slot = m_slots[slotOf(name)];
        return slot.name == name ? slot.place : 0;
    }

  private:
    struct Slot {
        eng::Key name = 0;
        std::size_t place = 0;
    };
    std::size_t slotOf(eng::Key name) const { return (name.bits() * m_factor) >> m_shift; }
    bool fill();

    std::vector<eng::Key> m_names;
    std::vector<Slot> m_slots;  // a power of two
    int m_shift;
    std::uint64_t m_factor = 1;
};

// A row of a design table: a view, cheap to copy and valid as long as its table. Without a row every field
// reads as none. A list in it is shared, as in every Value: clone it before you change it.
class Row {
  public:
    Row() = default;
    explicit operator bool() const { return m_cells != &NONE; }

    eng::Key key() const;
    // A field by its name, or by its place from 1. The key is no field.
    const eng::Value& operator[](eng::Key field) const { return m_cells[m_fields->find(field)]; }
    const eng::Value& operator[](int place) const;

    eng::Value clone() const;  // a map of the caller's own, from field to value
    std::string text() const;  // all fields, for the log

  private:
    friend class Table;
    Row(const FieldIndex& fields, const eng::Value* cells) : m_fields(&fields), m_cells(cells) {}

    static const eng::Value NONE;
    static const FieldIndex NO_FIELDS;
    const FieldIndex* m_fields = &NO_FIELDS;
    const eng::Value* m_cells = &NONE;  // none, then the fields, then the key
};

// A read-only table of design data. Keys are strict: 1 and "1" are two keys, and a table has one kind only.
class Table {
  public:
    Table() = default;
    static eng::Expected<Table> read(const eng::Value& file);  // the form is in ARCHITECTURE.md

    const std::string& name() const { return m_name; }
    std::size_t size() const { return m_places.size(); }
    bool empty() const { return m_places.empty(); }
    bool hasField(eng::Key name) const { return m_fields.find(name); }

    Row operator[](eng::Key key) const;
    Row operator[](int key) const { return (*this)[eng::Key(key)]; }
    Row operator[](std::string_view key) const;
    Row operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    Row operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }

    // Rows stand in the order of the file: for (Row row : table).
    std::optional<std::size_t> placeOf(eng::Key key) const;
    class Iterator {
      public:
        Row operator*() const { return m_row; }
        Iterator& operator++() {
            m_row.m_cells += m_width;
            return *this;
        }
        bool operator==(const Iterator& other) const { return m_row.m_cells == other.m_row.m_cells; }

      private:
        friend class Table;
        Iterator(Row row, std::size_t width) : m_row(row), m_width(width) {}
        Row m_row;
        std::size_t m_width;
    };
    Iterator begin() const { return {rowAt(0), width()}; }
    Iterator end() const { return {rowAt(size()), width()}; }

    // Replaces the texts of a field, also those in its lists, by their translations. `words` has a row for
    // each text that has one.
    void translate(eng::Key field, const Table& words);

  private:
    void add(const eng::Value& row);
    std::size_t width() const { return m_fields.names().size() + 2; }
    Row rowAt(std::size_t place) const { return {m_fields, m_cells.data() + place * width()}; }

    struct KeyHash {
        std::size_t operator()(eng::Key key) const { return std::hash<std::uint64_t>()(key.bits()); }
    };
    std::string m_name;
    bool m_textKeys = true;
    FieldIndex m_fields;
    std::unordered_map<eng::Key, std::size_t, KeyHash> m_places;  // of the rows
    std::vector<eng::Value> m_cells;                              // row by row
};

}  // namespace app
