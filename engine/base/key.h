#pragma once

#include <algorithm>
#include <cstdint>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

// A key of a map: a whole number of up to 63 bits or an interned text. 1 and "1" are two keys. Comparing is
// one instruction; making a key from a text costs a look-up, which "name"_k pays once for the whole run.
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

    // Of a text: where it stood in the map that was searched for it last. Records of one kind hold it at the
    // same place, so a look at that place mostly finds it.
    std::uint32_t& lastPlace() const { return *reinterpret_cast<std::uint32_t*>(m_bits); }

  protected:
    static Key sought(std::string_view text);  // the existing key, or one that no map holds

  private:
    std::uint64_t m_bits;
};

// A key to look for, which readers take: a text that is no key of any map is not kept for the question.
class SoughtKey : public Key {
  public:
    SoughtKey(Key key) : Key(key) {}
    SoughtKey(int number) : Key(number) {}
    SoughtKey(std::int64_t number) : Key(number) {}
    SoughtKey(std::string_view text) : Key(sought(text)) {}
    SoughtKey(const char* text) : SoughtKey(std::string_view(text)) {}
    SoughtKey(const std::string& text) : SoughtKey(std::string_view(text)) {}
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

}  // namespace eng
