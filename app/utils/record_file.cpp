/*
 * Writes a graph of records as a flat list of numbered tables and builds the graph again from it.
 * Writer gives each record a number when it is first met and puts "{number}" wherever the record
 * is used, so shared and circular records need no nesting. For loading, readRecords() turns the
 * lines into entries with readEntry(), and load() then makes the values and links them by number.
 * The root is always number 1. Both sides have to agree on the indent, the comma at a line's end
 * and the counting of left-out keys.
 */
#include "app/utils/record_file.h"

#include <vector>

#include "engine/base/context.h"
#include "engine/base/text.h"
#include "engine/codec/json.h"
#include "engine/store/files.h"

namespace app::log {

namespace {

constexpr std::string_view INDENT = "   ";

// Every record gets a number when it is first met, and stands in the file under it.
class Writer {
  public:
    std::string write(const Value& root) {
        // Takes number 1 for the root, the record that load() returns.
        numberOf(root);
        std::string text = "return {\n";
        for (std::size_t i = 0; i < m_records.size(); ++i) {  // grows while it is written
            // A copy and not a reference: entry() may add to m_records, which can move its
            // elements.
            const Value record = m_records[i];
            text += "-- Table: {" + std::to_string(i + 1) + "}\n{\n";
            for (const Value& item : record.items()) text += entry("", item);
            int next = 1;  // numbers that go on from 1 are not written
            for (const auto& [key, value] : record.entries()) {
                // A key is left out only where the reader's own count gives it back. With the keys
                // 1, 2 and 5 in this order the first two stand bare and the third is written as
                // "[5]=".
                const bool isNext = key == Key(next);
                const std::string line = entry(isNext ? "" : "[" + keyText(key) + "]=", value);
                // A value that can't be written gives no line, and the reader counts only lines.
                // If 2 holds a function, the count stays at 2 and the key 3 is written out.
                if (isNext && !line.empty()) ++next;
                text += line;
            }
            text += "},\n";
        }
        return text + "}";
    }

  private:
    // Looks for the same record, not for an equal one; two records with like contents keep their
    // own numbers. Numbers start at 1, which leaves 0 free to mean "no record" in Entry.
    std::size_t numberOf(const Value& record) {
        for (std::size_t i = 0; i < m_records.size(); ++i)
            if (m_records[i].sameRecord(record)) return i + 1;
        m_records.push_back(record);
        return m_records.size();
    }
    static std::string keyText(Key key) {
        return eng::writeJson(key.isNumber() ? Value(key.number()) : Value(key.text()));
    }
    std::string entry(const std::string& key, const Value& value) {
        std::string text;
        if (value.isList() || value.isMap())
            text = "{" + std::to_string(numberOf(value)) + "}";
        else if (value.isNumber() || value.isText())
            text = eng::writeJson(value);
        else
            return "";
        return std::string(INDENT) + key + text + ",\n";
    }

    std::vector<Value> m_records;
};

struct Entry {
    std::optional<Key> key;  // none: the next number
    Value value;
    std::size_t record = 0;  // instead of a value, from 1
};
using Record = std::vector<Entry>;

// "[key]=value" or "value". The key's text may itself hold the "]=".
std::optional<Entry> readEntry(std::string_view line) {
    Entry entry;
    if (line.starts_with('[')) {
        // The first "]=" may belong to the key, so the end moves on until what lies between parses
        // as JSON. In ["a]=b"]=1 the first try is "a without its closing quote, which fails, and
        // the second one takes the whole key.
        std::size_t end = line.find("]=");
        while (end != line.npos && !eng::parseJson(line.substr(1, end - 1))) end = line.find("]=", end + 1);
        if (end == line.npos) return std::nullopt;
        entry.key = eng::parseJson(line.substr(1, end - 1))->asKey();
        line.remove_prefix(end + 2);
    }
    // Braces can only mean a reference, as nested records are never written in place and texts
    // start with a quote. The number 0, or none at all, makes the entry invalid.
    if (line.starts_with('{') && line.ends_with('}')) {
        entry.record = eng::parseWhole(line.substr(1, line.size() - 2)).value_or(0);
        return entry.record ? std::optional(entry) : std::nullopt;
    }
    auto value = eng::parseJson(line);
    if (!value) return std::nullopt;
    entry.value = *value;
    return entry;
}

std::optional<std::vector<Record>> readRecords(std::string_view text) {
    std::vector<Record> records;
    // Lines of other forms, such as "return {", the table comments and "},", are passed over. One
    // entry that can't be read fails the whole text.
    for (std::string_view line : eng::split(text, "\n")) {
        if (line == "{") {
            records.emplace_back();
        } else if (line.starts_with(INDENT) && line.ends_with(',') && !records.empty()) {
            auto entry = readEntry(line.substr(INDENT.size(), line.size() - INDENT.size() - 1));
            if (!entry) return std::nullopt;
            records.back().push_back(*entry);
        }
    }
    return records;
}

// The file doesn't name the kind of a record: it is a list if it has entries and none of them has
// a key. An empty one becomes a map.
bool isList(const Record& record) {
    return !record.empty() &&
           std::ranges::none_of(record, [](const Entry& entry) { return entry.key.has_value(); });
}

}  // namespace

eng::Outcome save(const Value& record, std::string_view file) {
    return eng::context().files->writable().write(file, Writer().write(record));
}

eng::Expected<Value> load(std::string_view file) {
    auto text = eng::context().files->writable().read(file);
    if (!text) return eng::Error{text.error()};
    auto records = readRecords(*text);
    if (!records || records->empty()) return eng::Error{std::string(file) + ": not a saved record"};

    std::vector<Value> values;
    // All records are made empty before any is filled, so an entry can refer to a later record or
    // to its own.
    for (const Record& record : *records) values.push_back(isList(record) ? Value::list() : Value::map());
    for (std::size_t i = 0; i < values.size(); ++i) {
        // Bare entries count from 0 in a list, but from 1 in a map, where Writer left out the keys
        // from 1 on.
        int next = isList((*records)[i]) ? 0 : 1;
        for (const Entry& entry : (*records)[i]) {
            if (entry.record > values.size()) return eng::Error{std::string(file) + ": a part is missing"};
            values[i].set(entry.key ? *entry.key : Key(next++),
                          entry.record ? values[entry.record - 1] : entry.value);
        }
    }
    return values[0];
}

}  // namespace app::log
