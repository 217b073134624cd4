/*
 * Turns a parsed file into one flat array of cells and hands out rows as pointers into it. A row
 * takes up a none cell, its fields in order, then its key, so n fields need n + 2 cells. A field
 * name is hashed to its place, and place 0, the answer for an unknown name, lands on the none
 * cell, so a failed lookup needs no check of its own. Rows whose key is of the wrong kind are left
 * out with a warning.
 */
#include "app/config_utils/table.h"

#include <bit>
#include <random>

#include "engine/base/errors.h"
#include "engine/codec/json.h"

namespace app {

using eng::Key;
using eng::Value;
using eng::operator""_k;

// The shift keeps just the top bits of the product that number the slots: 3 names ask for 14, get
// 16 slots and a shift of 60. The + 2 ensures at least two slots, since a single one would mean a
// shift by 64, which is undefined.
FieldIndex::FieldIndex(std::vector<Key> names)
    : m_names(std::move(names)),
      m_slots(std::bit_ceil(m_names.size() * 4 + 2)),
      m_shift(std::countl_zero(m_slots.size()) + 1) {
    std::mt19937_64 factors;
    while (!fill()) m_factor = factors() | 1;
}

// False when two names would share a slot.
bool FieldIndex::fill() {
    std::fill(m_slots.begin(), m_slots.end(), Slot());
    for (std::size_t place = 1; place <= m_names.size(); ++place) {
        const Key name = m_names[place - 1];
        Slot& slot = m_slots[slotOf(name)];
        // A name that is listed twice is no clash; its later place wins.
        if (slot.place && slot.name != name) return false;
        slot = {name, place};
    }
    return true;
}

constinit const Value Row::NONE;
const FieldIndex Row::NO_FIELDS;

Key Row::key() const { return *this ? m_cells[m_fields->names().size() + 1].asKey() : Key(""); }

const Value& Row::operator[](int place) const {
    const bool isField = place > 0 && place <= static_cast<int>(m_fields->names().size());
    return isField ? m_cells[place] : NONE;
}

Value Row::clone() const {
    Value copy = Value::map();
    const Value* cell = m_cells;
    for (Key name : m_fields->names()) copy.set(name, (++cell)->clone());
    return copy;
}

std::string Row::text() const {
    std::string text = "{";
    const Value fields = clone();
    for (const auto& [field, value] : fields.entries())
        text += (text.size() > 1 ? ",\n    " : "\n    ") + field.toText() + " = " +
                (value.isList() ? eng::writeJson(value) : value.text());
    return text + "\n}";
}

eng::Expected<Table> Table::read(const Value& file) {
    const Value& fields = file["fields"_k];
    const Value& rows = file["rows"_k];
    if (fields.empty() || !fields.isList() || !rows.isList())
        return eng::Error{"it has no fields or no rows"};
    std::vector<Key> names;
    for (const Value& field : fields.items().subspan(1)) names.push_back(field.asKey());

    Table table;
    table.m_name = file.text("name"_k);
    table.m_textKeys = file.text("key"_k) != "number";
    table.m_fields = FieldIndex(std::move(names));
    table.m_cells.reserve(rows.size() * table.width());
    for (const Value& row : rows.items()) table.add(row);
    return table;
}

// A later row takes the place of an earlier one of the same key.
void Table::add(const Value& row) {
    const Value& key = row[0];
    if (m_textKeys ? !key.isText() : !key.isWhole())
        return eng::warnOnce("table " + m_name + ": the key \"" + key.text() + "\" is of the wrong kind");
    // size() is read before the insertion, so a new key gets the next free place; a known key
    // keeps its own and its cells are overwritten.
    auto [found, isNew] = m_places.try_emplace(key.asKey(), size());
    if (isNew) m_cells.resize(m_cells.size() + width());
    Value* cells = m_cells.data() + found->second * width();
    for (std::size_t i = 1; i + 1 < width(); ++i) cells[i] = row[static_cast<int>(i)];
    cells[width() - 1] = key;
}

Row Table::operator[](Key key) const {
    auto place = placeOf(key);
    return place ? rowAt(*place) : Row();
}

Row Table::operator[](std::string_view key) const {
    auto existing = Key::existing(key);
    return existing ? (*this)[*existing] : Row();
}

std::optional<std::size_t> Table::placeOf(Key key) const {
    auto found = m_places.find(key);
    return found == m_places.end() ? std::nullopt : std::optional(found->second);
}

namespace {

Value translated(const Value& text, const Table& words) {
    if (text.isText()) {
        // The first field of the word's row holds the translation; without such a row the text
        // stays.
        const Value& word = words[text.view()][1];
        return word.isNone() ? text : word;
    }
    if (!text.isList()) return text;
    // Built anew, because the old list may be shared with other Values.
    Value list = Value::list();
    for (const Value& item : text.items()) list.push(translated(item, words));
    return list;
}

}  // namespace

void Table::translate(Key field, const Table& words) {
    std::size_t place = m_fields.find(field);
    // Place 0 is the none cell of each row, which must stay none.
    if (!place) return;
    for (std::size_t row = 0; row < size(); ++row) {
        Value& cell = m_cells[row * width() + place];
        cell = translated(cell, words);
    }
}

}  // namespace app
