#pragma once

#include <algorithm>
#include <cstdint>
#include <functional>
#include <initializer_list>
#include <memory>
#include <optional>
#include <span>
#include <string>
#include <string_view>

namespace eng {

// A key of a map: a whole number or an interned text. 1 and "1" are two keys. Comparing is one instruction;
// making a key from a text costs a look-up, which "name"_k pays once for the whole run.
class Key {
  public:
    Key(int number) : Key(static_cast<std::int64_t>(number)) {}
    Key(std::int64_t number) : m_bits((static_cast<std::uint64_t>(number) << 1) | 1) {}
    Key(std::string_view text);
    Key(const char* text) : Key(std::string_view(text)) {}
    Key(const std::string& text) : Key(std::string_view(text)) {}

    // The key of a text that is already interned, or none; never grows the store of keys.
    static std::optional<Key> existing(std::string_view text);

    bool isNumber() const { return m_bits & 1; }
    std::int64_t number() const { return static_cast<std::int64_t>(m_bits) >> 1; }  // 0 for a text
    std::string_view text() const;                                                  // empty for a number
    std::string toText() const;                                                     // either kind as text

    bool operator==(const Key&) const = default;
    std::uint64_t bits() const { return m_bits; }

  private:
    std::uint64_t m_bits;
};

template <std::size_t N>
struct KeyLiteral {
    char text[N];
    consteval KeyLiteral(const char (&from)[N]) { std::copy_n(from, N, text); }
};

template <KeyLiteral literal>
Key operator""_k() {
    static const Key key{std::string_view(literal.text, sizeof(literal.text) - 1)};
    return key;
}

// The one dynamic value: server answers, messages between screens, design rows. Lists and maps are shared by
// reference: a copy of the Value is the same record, clone() is a new one. Every reader is total: what is
// missing or of another kind reads as none or as the given default. Values belong to the main thread.
class Value {
  public:
    enum class Type : std::uint8_t { None, Bool, Number, Text, List, Map, Function, Object };
    using Function = std::function<Value(const Value& argument)>;
    struct Entry;

    Value() noexcept : m_type(Type::None), m_whole(false), m_integer(0) {}
    Value(std::nullptr_t) : Value() {}
    Value(bool value);
    Value(int value);
    Value(unsigned value);
    Value(std::int64_t value);
    Value(std::uint64_t value);
    Value(double value);
    Value(const char* text);
    Value(std::string_view text);
    Value(const std::string& text);
    Value(Function function);
    Value(const Value& other);
    Value(Value&& other) noexcept;
    Value& operator=(const Value& other);
    Value& operator=(Value&& other) noexcept;
    ~Value();

    static Value list(std::initializer_list<Value> items = {});
    static Value map(std::initializer_list<std::pair<Key, Value>> entries = {});
    template <class T>
    static Value object(std::shared_ptr<T> object) {
        return wrap(std::shared_ptr<void>(object), typeTag<T>());
    }

    Type type() const;
    bool isNone() const { return type() == Type::None; }
    bool isNumber() const { return type() == Type::Number; }
    bool isText() const { return type() == Type::Text; }
    bool isList() const { return type() == Type::List; }
    bool isMap() const { return type() == Type::Map; }
    bool isFunction() const { return type() == Type::Function; }

    // This value itself. A digit text reads as its number and a number as its shortest text ("3", "0.5");
    // whole numbers keep all 64 bits. boolean() is true for true and for a number other than 0.
    double num(double fallback = 0) const;
    std::int64_t integer(std::int64_t fallback = 0) const;
    std::string text(std::string_view fallback = {}) const;
    bool boolean(bool fallback = false) const;
    template <class T>
    std::shared_ptr<T> object() const {
        return std::static_pointer_cast<T>(unwrap(typeTag<T>()));
    }
    Value operator()(const Value& argument = {}) const;  // calls a function; anything else gives none

    // Members. operator[] of a list counts from 0; of a map it is the number key. Missing: a shared none.
    std::size_t size() const;  // items or entries; 0 for every other kind
    bool empty() const { return size() == 0; }
    bool has(Key key) const { return find(key) != nullptr; }
    const Value* find(Key key) const;
    const Value& operator[](Key key) const;
    const Value& operator[](int index) const { return (*this)[Key(index)]; }
    const Value& operator[](std::string_view key) const;
    const Value& operator[](const char* key) const { return (*this)[std::string_view(key)]; }
    const Value& operator[](const std::string& key) const { return (*this)[std::string_view(key)]; }

    double num(Key key, double fallback = 0) const { return (*this)[key].num(fallback); }
    std::int64_t integer(Key key, std::int64_t fallback = 0) const { return (*this)[key].integer(fallback); }
    std::string text(Key key, std::string_view fallback = {}) const { return (*this)[key].text(fallback); }
    bool boolean(Key key, bool fallback = false) const { return (*this)[key].boolean(fallback); }

    // Walk with: for (const Value& item : list.items()), for (const auto& [key, value] : map.entries()).
    // Entries keep the order in which they came. Do not change the container while walking it.
    std::span<const Value> items() const;
    std::span<const Entry> entries() const;

    // Writers change the shared record. On a none they first make it a map or a list; on another kind they
    // are a Fault.
    void set(Key key, Value value);
    void erase(Key key);  // a list closes the gap
    void push(Value item);
    void insert(std::size_t index, Value item);
    void clear();
    void merge(const Value& from);  // every entry of `from` replaces the one of the same key

    Value clone() const;                        // deep; functions and objects stay shared
    bool operator==(const Value& other) const;  // by content; functions and objects by identity
    bool sameRecord(const Value& other) const;  // the very same list, map, function or object

  private:
    template <class T>
    static const void* typeTag() {
        static const char tag = 0;
        return &tag;
    }
    static Value wrap(std::shared_ptr<void> object, const void* tag);
    std::shared_ptr<void> unwrap(const void* tag) const;

    // 16 bytes: the kind and a number or a counted pointer.
    struct Shared;
    Type m_type;
    bool m_whole;  // a number kept as a whole one
    union {
        bool m_bool;
        std::int64_t m_integer;
        double m_real;
        Shared* m_shared;
    };
};

struct Value::Entry {
    Key key;
    Value value;
};

// Ids come as numbers from one side and as texts from the other; none equals nothing.
bool sameId(const Value& a, const Value& b);

// The shortest text of a number: "3", "0.5", at most 14 significant digits.
std::string numberText(double value);

}  // namespace eng
