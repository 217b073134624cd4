/*
 * Makes, frees, reads, changes and compares the dynamic Value. None, truths and numbers live in
 * the Value itself; every other kind is a counted record, created with one owner and freed by
 * destroy() when the last owner leaves. Readers test the kind first and fall back to a default, an
 * empty view or the shared none. Writers that need a container get it from writableList() or
 * writableMap(), which turn a none into one and throw a Fault on another kind. Searching and
 * storing in maps is left to MapData.
 */
#include "engine/base/value.h"

#include <cstring>
#include <limits>

#include "engine/base/errors.h"
#include "engine/base/numbers.h"
#include "engine/base/value_data.h"

namespace eng {
namespace {

// Initialised at compile time, so it can be read even while other statics are still being
// constructed. Lookups return references to it, which outlive the container that was asked.
constinit const Value NONE;

}  // namespace

// --- making and freeing -----------------------------------------------------------------------------------

Value::Value(std::uint64_t value) noexcept : Value(static_cast<std::int64_t>(value)) {
    // The delegated constructor has kept the bits as int64, where 2^63 would read as a negative
    // number. Only such values are replaced by a double.
    if (value > static_cast<std::uint64_t>(std::numeric_limits<std::int64_t>::max())) {
        *this = static_cast<double>(value);
    }
}

Value::Value(const char* text) : Value() {
    if (text) *this = Value(std::string_view(text));
}

Value::Value(std::string_view text) : Value() {
    if (text.size() > std::numeric_limits<std::uint32_t>::max()) throw Fault("a text is larger than 4 GB");
    // Header and characters share one block, so destroy() must hand back exactly this size. The
    // type is set last: if the allocation throws, this is still a none and nothing is freed.
    auto* data = ::new (poolAllocate(sizeof(TextData) + text.size())) TextData;
    data->size = static_cast<std::uint32_t>(text.size());
    std::copy(text.begin(), text.end(), data->chars());
    m_type = Type::Text;
    m_shared = data;
}

Value::Value(Function function) : Value() {
    if (function) *this = Value(Type::Function, new FunctionData{{}, std::move(function)});
}

// The tag is the address of a static that exists once per type. unwrap() compares it before the
// pointer is cast back, so asking for another type gives null.
Value Value::wrap(std::shared_ptr<void> object, const void* tag) {
    if (!object) return {};
    return Value(Type::Object, new ObjectData{{}, std::move(object), tag});
}

Value Value::list(std::initializer_list<Value> items) { return Value(Type::List, new ListData{{}, items}); }

// Entries go through set(), so of two equal keys the later value wins, and a none adds nothing.
Value Value::map(std::initializer_list<std::pair<Key, Value>> entries) {
    Value made(Type::Map, new MapData);
    made.reserve(entries.size());
    for (const auto& [key, value] : entries) made.set(key, value);
    return made;
}

// Shared has no virtual destructor, so each record must be deleted as its real type. The size of a
// text is read through view(), which needs m_type to be still Text.
void Value::destroy() noexcept {
    switch (m_type) {
        case Type::Text:
            poolFree(m_shared, sizeof(TextData) + view().size());
            break;
        case Type::List:
            delete static_cast<ListData*>(m_shared);
            break;
        case Type::Map:
            delete static_cast<MapData*>(m_shared);
            break;
        case Type::Function:
            delete static_cast<FunctionData*>(m_shared);
            break;
        case Type::Object:
            delete static_cast<ObjectData*>(m_shared);
            break;
        default:
            break;
    }
}

// These three casts check nothing: the caller must have tested the kind before.
Value::TextData& Value::textData() const { return *static_cast<TextData*>(m_shared); }
Value::ListData& Value::listData() const { return *static_cast<ListData*>(m_shared); }
Value::MapData& Value::mapData() const { return *static_cast<MapData*>(m_shared); }

// --- this value itself ------------------------------------------------------------------------------------

double Value::textNumber(double fallback) const { return parseNumber(view()).value_or(fallback); }

// A text is tried as a whole number first: "9007199254740993" is 2^53 + 1, which a double would
// round. Only a text such as "2.5" takes the way through a real number and gives 2.
std::int64_t Value::integerOr(std::int64_t fallback) const {
    if (isWhole()) return m_integer;
    if (isNumber()) return wholeOf(m_real).value_or(fallback);
    if (!isText()) return fallback;
    if (auto whole = parseWhole(view())) return *whole;
    auto real = parseNumber(view());
    return real ? wholeOf(*real).value_or(fallback) : fallback;
}

std::string Value::textOr(std::string_view fallback) const {
    if (isText()) return std::string(view());
    if (isNumber()) return m_whole ? std::to_string(m_integer) : numberText(m_real);
    return std::string(fallback);
}

std::string_view Value::view() const { return isText() ? textData().view() : std::string_view(); }

// A text always gives the fallback, even "true" or "1".
bool Value::booleanOr(bool fallback) const {
    if (isBool() || isWhole()) return m_integer != 0;
    if (isNumber()) return m_real != 0;
    return fallback;
}

Key Value::asKey() const {
    if (isWhole()) return m_integer;
    // 3.0 becomes the number key 3, the same as a whole 3, while 2.5 becomes the text key "2.5".
    // Where wholeOf() has no result the comparison is false, so the empty optional is never read.
    if (isNumber() && wholeOf(m_real) == m_real) return *wholeOf(m_real);
    return isNumber() ? Key(text()) : Key(view());
}

std::shared_ptr<void> Value::unwrap(const void* tag) const {
    if (m_type != Type::Object) return nullptr;
    auto* data = static_cast<ObjectData*>(m_shared);
    return data->tag == tag ? data->object : nullptr;
}

Value Value::operator()(const Value& argument) const {
    if (!isFunction()) return {};
    Value kept = *this;  // the function may replace the value that it was called by
    return static_cast<FunctionData*>(kept.m_shared)->function(argument);
}

// --- members ----------------------------------------------------------------------------------------------

std::size_t Value::size() const {
    if (isList()) return listData().items.size();
    if (isMap()) return mapData().entries.size() - mapData().holes;
    return 0;
}

const Value* Value::find(SoughtKey key) const {
    if (isMap()) return mapData().find(key);
    if (!isList() || !key.isNumber()) return nullptr;
    const auto& items = listData().items;
    auto place = static_cast<std::uint64_t>(key.number());  // a negative one is past every end
    return place < items.size() ? &items[place] : nullptr;
}

const Value& Value::foundOrNone(Key key) const {
    const Value* found = find(key);
    return found ? *found : NONE;
}

std::span<const Value> Value::items() const& {
    return isList() ? std::span<const Value>(listData().items) : std::span<const Value>();
}

std::span<const Value::Entry> Value::entries() const& {
    if (!isMap()) return {};
    // Even this reader can move entries: closing holes shifts the later ones, so pointers from an
    // earlier find() must not be used afterwards.
    if (mapData().holes) mapData().tidy();
    return mapData().entries;
}

// --- writers ----------------------------------------------------------------------------------------------

Value::ListData& Value::writableList() {
    // Only this Value becomes the list. Copies taken while it was a none stay none and do not see
    // what is added.
    if (isNone()) *this = list();
    if (!isList()) throw Fault("an item is put into a value that is no list");
    return listData();
}

Value::MapData& Value::writableMap() {
    if (isNone()) *this = map();
    if (!isMap()) throw Fault("an entry is put into a value that is no map");
    return mapData();
}

// In a list of 3 items, places 0 to 2 replace, 3 appends and 4 is a Fault; so is -1, which turns
// into a huge unsigned number.
void Value::set(Key key, Value value) {
    if (!isList()) return writableMap().set(key, std::move(value));
    auto& items = listData().items;
    auto place = static_cast<std::uint64_t>(key.number());
    if (!key.isNumber() || place > items.size()) throw Fault("a list has no place " + key.toText());
    if (place == items.size()) return items.push_back(std::move(value));
    // The old item moves into the parameter and is freed only after the list is whole again.
    items[place].swap(value);
}

void Value::erase(SoughtKey key) {
    if (isMap()) return mapData().erase(key);
    // This also covers every kind that is no list, and text keys, so listData() below is reached
    // only for an existing place.
    if (!find(key)) return;
    auto& items = listData().items;
    // This copy keeps the item alive until the gap is closed, because freeing it may run code that
    // uses this list.
    Value removed = items[key.number()];
    items.erase(items.begin() + key.number());
}

void Value::push(Value item) { writableList().items.push_back(std::move(item)); }

void Value::insert(std::size_t index, Value item) {
    auto& items = writableList().items;
    if (index > items.size()) throw Fault("a list has no place " + std::to_string(index));
    items.insert(items.begin() + static_cast<std::ptrdiff_t>(index), std::move(item));
}

void Value::clear() {
    if (isMap()) return mapData().clear();
    if (!isList()) return;
    // The list is already empty when its former items are freed at the end of the call.
    auto removed = std::exchange(listData().items, {});
}

void Value::merge(const Value& from) {
    // Merging a record into itself would write to the entries being walked.
    if (sameRecord(from)) return;
    // The map is asked for inside the loop, so merging something without entries leaves a none as
    // it is.
    for (const auto& [key, value] : from.entries()) writableMap().set(key, value);
}

void Value::reserve(std::size_t size) {
    if (isList()) listData().items.reserve(size);
    if (isMap()) mapData().entries.reserve(size);
}

// --- copies and comparison --------------------------------------------------------------------------------

Value Value::clone() const {
    // Texts can be shared as well, since no writer changes their characters.
    if (!isList() && !isMap()) return *this;
    Value copy = isList() ? list() : map();
    copy.reserve(size());
    // items() of a map and entries() of a list are empty, so only one of the two loops has work.
    for (const Value& item : items()) copy.push(item.clone());
    for (const auto& [key, value] : entries()) copy.set(key, value.clone());
    return copy;
}

bool Value::operator==(const Value& other) const {
    if (m_type != other.m_type) return false;
    // Two whole numbers are compared with all 64 bits; otherwise both are compared as doubles, so
    // 3 equals 3.0.
    if (isNumber()) return m_whole && other.m_whole ? m_integer == other.m_integer : num() == other.num();
    if (isText()) return view() == other.view();
    if (!isShared()) return m_integer == other.m_integer;
    if (m_shared == other.m_shared) return true;
    if (isList()) return std::ranges::equal(items(), other.items());
    if (!isMap() || size() != other.size()) return false;
    // Order does not matter. With equal sizes and unique keys, finding each entry in the other map
    // is enough.
    return std::ranges::all_of(entries(), [&](const Entry& entry) {
        const Value* match = other.find(entry.key);
        return match && *match == entry.value;
    });
}

bool Value::sameRecord(const Value& other) const {
    // Depends on the order of Type: the kinds after Text are those with an identity of their own.
    return m_type > Type::Text && m_type == other.m_type && m_shared == other.m_shared;
}

bool sameId(const Value& a, const Value& b) {
    auto isId = [](const Value& value) { return value.isNumber() || value.isText(); };
    if (!isId(a) || !isId(b)) return false;
    // The number 7 equals the text "7" but not "07", because the two are compared as texts.
    return a == b || (a.type() != b.type() && a.text() == b.text());
}

}  // namespace eng
