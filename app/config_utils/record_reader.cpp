/*
 * Converts table cells into the types of a record's fields. Each overload of read returns whether
 * the cell was of a fitting kind, and warn words the complaint.
 */
#include "app/config_utils/record_reader.h"

#include "engine/base/errors.h"

namespace app::config {

using eng::Value;

void RecordReader::warn(const char* field) const {
    eng::warnOnce("table " + m_table.name() + ", row \"" + key() + "\": " + field +
                  " is missing or of the wrong kind");
}

bool RecordReader::read(const Value& value, std::string& into) {
    // A cell of another kind leaves the field's default in place.
    if (value.isText()) into = value.view();
    return value.isText();
}

bool RecordReader::read(const Value& value, int& into) {
    // Text that spells a whole number is accepted as well: "12" gives 12.
    if (!value.isNumber() && !eng::parseWhole(value.view())) return false;
    into = value.integer();
    return true;
}

bool RecordReader::read(const Value& value, bool& into) {
    into = value.booleanOr(into);
    return value.isBool() || value.isNumber();
}

bool RecordReader::read(const Value& value, std::vector<int>& into) {
    bool good = value.isList();
    // read stands before "&& good" so that items after a bad one are still read. A bad item stays
    // as 0 and keeps the places: [5, "x", 7] gives 5, 0, 7 and false.
    for (const Value& item : value.items()) good = read(item, into.emplace_back()) && good;
    return good;
}

bool RecordReader::read(const Value& value, std::vector<rules::Goods>& into) {
    into = rules::readGoodsList(value);
    return value.isList();
}

bool RecordReader::read(const Value& value, Value& into) {
    // The value is taken over even when it is no list; the result only reports that.
    into = value;
    return value.isList();
}

}  // namespace app::config
