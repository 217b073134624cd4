#pragma once

#include <concepts>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <span>
#include <string>
#include <string_view>
#include <type_traits>
#include <utility>
#include <vector>

#include "engine/base/key.h"
#include "engine/base/numbers.h"
#include "engine/base/pool.h"

namespace eng {

template <class T>
concept Arithmetic = std::is_arithmetic_v<T>;

// The one dynamic value: server answers, messages between screens, design rows. Lists and maps are shared by
// reference: a copy of the Value is the same record, clone() is a new one. Every reader is total: what is
// missing or of another kind reads as none or as the given default. Values belong to the main thread. Records
// are counted, so one that holds itself is never freed and must not be cloned, compared or written.
class Value {
  public:
    enum class Type : std::uint8_t { None, Bool, Number, Text, List, Map, Function, Object };
    using Function = std::function<Value(const Value& argument)>;
    struct Entry;

    constexpr Value() noexcept : m_type(Type::None), m_whole(false), m_integer(0) {}
    Value(std::nullptr_t) noexcept : Value() {}
    Value(bool value) noexcept : m_type(Type::Bool), m_whole(false), m_integer(value) {}
    Value(int value) noexcept : Value(static_cast<std::int64_t>(value)) {}
    Value(unsigned value) noexcept : Value(static_cast<std::int64_t>(value)) {}
    Value(std::int64_t value) noexcept : m_type(Type::Number), m_whole(true), m_integer(value) {}
    Value(std::uint64_t value) noexcept;  // past the range of int64 a real number
    Value(long long value) noexcept : Value(static_cast<std::int64_t>(value)) {}
    Value(unsigned long long value) noexcept : Value(static_cast<std::uint64_t>(value)) {}
    Value(double value) noexcept : m_type(Type::Number), m_whole(false), m_real(value) {}
    Value(const char* text);
    Value(std::string_view text);
    Value(const std::string& text) : Value(std::string_view(text)) {}
    Value(Function function);
    template <class F>
    requires(!std::same_as<std::remove_cvref_t<F>, Value> &&
             !std::same_as<std::remove_cvref_t<F>, Function> &&
             std::is_invocable_r_v<Value, F&, const Value&>) Value(F&& function)
        : Value(Function(std::forward<F>(function))) {}
    Value(const void*) = delete;  // a pointer is neither a text nor true

    Value(const Value& other) noexcept
        : m_type(other.m_type), m_whole(other.m_whole), m_integer(other.m_integer) {
        if (isShared()) ++m_shared->owners;
    }
    Value(Value&& other) noexcept : m_type(other.m_type), m_whole(other.m_whole), m_integer(other.m_integer) {
        other.m_type = Type::None;
    }
    Value& operator=(Value other) noexcept {
        swap(other);
        return *this;
    }
    ~Value() {
        if (isShared() && --m_shared->owners == 0) destroy();
    }
    void swap(Value& other) noexcept {
        std::swap(m_type, other.m_type);
        std::swap(m_whole, other.m_whole);
        std::swap(m_integer, other.m_integer);
    }

    static Value list(std::initializer_list<Value> items = {});
    static Value map(std::initializer_list<std::pair<Key, Value>> entries = {});
    template <class T>
    static Value object(std::shared_ptr<T> object) {
        return wrap(std::shared_ptr<void>(object), typeTag<T>());
    }

    Type type() const { return m_type; }
    bool isNone() const { return m_type == Type::None; }
    bool isBool() const { return m_type == Type::Bool; }
    bool isNumber() const { return m_type == Type::Number; }
    bool isWhole() const { return isNumber() && m_whole; }  // kept as int64, not as a real number
    bool isText() const { return m_type == Type::Text; }
    bool isList() const { return m_type == Type::List; }
    bool isMap() const { return m_type == Type::Map; }
    bool isFunction() const { return m_type == Type::Function; }

    // This value itself. A digit text reads as its number and a number as its shortest text ("3", "0.5");
    // whole numbers keep all 64 bits. boolean() is true for true and for a number other than 0.
    double num() const { return numOr(0); }
    double numOr(double fallback) const {
        if (!isNumber()) return isText() ? textNumber(fallback) : fallback;
        return m_whole ? static_cast<double>(m_integer) : m_real;
    }
    std::int64_t integer() const { return integerOr(0); }  // cut towards 0
    std::int64_t integerOr(std::int64_t fallback) const;
    std::string text() const { return textOr({}); }
    std::string textOr(std::string_view fallback) const;
    bool boolean() const { return booleanOr(false); }
    bool booleanOr(bool fallback) const;
    std::string_view view() const;  // of a text, without a copy, as long as a Value holds it; else empty
    Key asKey() const;              // a number or text as key of a map; anything else is the key ""
    template <class T>
    std::shared_ptr<T> object() const {
        return std::static_pointer_cast<T>(unwrap(typeTag<T>()));
    }
    Value operator()(const Value& argument = {}) const;  // calls a function; anything else gives none

    // Members. operator[] of a list counts from 0; of a map it is the number key. Missing: a shared none.
    std::size_t size() const;  // items or entries; 0 for every other kind
    bool empty() const { return size() == 0; }
    bool has(SoughtKey key) const { return find(key) != nullptr; }
    const Value* find(SoughtKey key) const;
    const Value& operator[](Key key) const;
    const Value& operator[](int index) const { return (*this)[Key(index)]; }
    const Value& operator[](std::string_view key) const { return (*this)[Key(SoughtKey(key))]; }
    const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Value& operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }

    // The member of a key, read: map.num("level", 1).
    double num(SoughtKey key, double fallback = 0) const { return (*this)[key].numOr(fallback); }
    std::int64_t integer(SoughtKey key, std::int64_t fallback = 0) const {
        return (*this)[key].integerOr(fallback);
    }
    std::string text(SoughtKey key, std::string_view fallback = {}) const {
        return (*this)[key].textOr(fallback);
    }
    bool boolean(SoughtKey key, bool fallback = false) const { return (*this)[key].booleanOr(fallback); }
    // A lone number could be a place or a fallback: say [3].num() or numOr(3).
    template <Arithmetic T>
    double num(T) const = delete;
    template <Arithmetic T>
    std::int64_t integer(T) const = delete;
    template <Arithmetic T>
    std::string text(T) const = delete;
    template <Arithmetic T>
    bool boolean(T) const = delete;

    // Walk with: for (const Value& item : list.items()), for (const auto& [key, value] : map.entries()).
    // Entries keep the order in which they came. Do not change the container while walking it.
    std::span<const Value> items() const&;
    std::span<const Entry> entries() const&;
    void items() const&& = delete;  // of a value that is gone before the walk begins: keep it first
    void entries() const&& = delete;

    // Writers change the shared record. On a none they first make it a map or a list; on another kind they
    // are a Fault, and so is a place past the end of a list. A map holds no none: setting one takes the key
    // away, so that a missing key and an empty one are the same everywhere.
    void set(Key key, Value value);  // in a list: the item at that place, or the next one
    void erase(SoughtKey key);       // a list closes the gap; what is not there is no error
    void push(Value item);
    void insert(std::size_t index, Value item);
    void clear();
    void merge(const Value& from);   // every entry of `from` replaces the one of the same key
    void reserve(std::size_t size);  // room for this many items or entries

    Value clone() const;                        // deep; functions and objects stay shared
    bool operator==(const Value& other) const;  // by content; functions and objects by identity
    bool sameRecord(const Value& other) const;  // the very same list, map, function or object

  private:
    struct Shared : Pooled {
        std::uint32_t owners = 1;
    };
    struct TextData;
    struct ListData;
    struct MapData;
    struct FunctionData;
    struct ObjectData;

    template <class T>
    static const void* typeTag() {
        static const char tag = 0;
        return &tag;
    }
    static Value wrap(std::shared_ptr<void> object, const void* tag);
    std::shared_ptr<void> unwrap(const void* tag) const;

    Value(Type type, Shared* shared) noexcept : m_type(type), m_whole(false), m_shared(shared) {}
    bool isShared() const { return m_type >= Type::Text; }
    void destroy() noexcept;
    double textNumber(double fallback) const;
    const Value& foundOrNone(Key key) const;
    TextData& textData() const;
    ListData& listData() const;
    MapData& mapData() const;
    ListData& writableList();
    MapData& writableMap();

    // 16 bytes: the kind and a number, a truth or a counted pointer.
    Type m_type;
    bool m_whole;  // a number kept as a whole one
    union {
        std::int64_t m_integer;
        double m_real;
        Shared* m_shared;
    };
};

struct Value::Entry {
    Key key;
    Value value;
};

// Entries in order of arrival. A small map is searched from end to end, which beats hashing; a larger one has
// an index beside it. It stands here, open to the compiler, so that reading a member costs no call.
struct Value::MapData : Shared {
    // What is taken out of a large map leaves a hole, a none, until somebody walks it: taking out many costs
    // no more than one.
    std::vector<Entry, PoolAllocator<Entry>> entries;
    std::uint32_t holes = 0;
    // An open hash table of places in `entries`, counted from 1; empty while the map is small.
    std::vector<std::uint32_t> index;

    // A look at the place where the key stood in the map before this one: nearly always the right one.
    const Value* guess(Key key) const {
        std::size_t place = key.isNumber() ? entries.size() : key.lastPlace();
        if (place >= entries.size() || entries[place].key != key || entries[place].value.isNone())
            return nullptr;
        return &entries[place].value;
    }
    Value* find(Key key);
    void set(Key key, Value value);
    void erase(Key key);
    void clear();
    void tidy();  // closes the holes and builds the index anew

  private:
    static constexpr std::size_t SMALL = 16;
    std::size_t placeOf(Key key);  // the number of entries when there is none
    std::size_t slotOf(Key key) const;
};

inline const Value& Value::operator[](Key key) const {
    const Value* guess = isMap() ? static_cast<const MapData*>(m_shared)->guess(key) : nullptr;
    return guess ? *guess : foundOrNone(key);
}

// Ids come as numbers from one side and as texts from the other; none equals nothing.
bool sameId(const Value& a, const Value& b);

}  // namespace eng
