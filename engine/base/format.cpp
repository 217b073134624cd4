/*
 * Fills a printf-like pattern with Values. formatText goes from one % to the next, PlaceReader
 * reads the place behind it, textOf turns the argument into text and padded brings that to its
 * width. The kinds s, d, i and f are understood; behind anything else the % stays as plain text,
 * and an argument that isn't there adds nothing.
 */
#include "engine/base/format.h"

#include <charconv>
#include <cmath>
#include <optional>

#include "engine/base/text.h"

namespace eng {
namespace {

struct Place {
    std::size_t argument = 0;  // counted from 1; 0 is the next one
    bool left = false, zeros = false;
    std::size_t width = 0;
    std::optional<std::size_t> precision;
    char kind = 0;
};

// Reads a place from behind its %.
class PlaceReader {
  public:
    explicit PlaceReader(std::string_view rest) : m_rest(rest) {}

    std::optional<Place> read() {
        Place place;
        readArgument(place);
        for (;; m_at++) {
            if (next() == '-') {
                place.left = true;
            } else if (next() == '0') {
                place.zeros = true;
            } else {
                break;
            }
        }
        place.width = readNumber();
        if (next() == '.') {
            ++m_at;
            place.precision = readNumber();
        }
        place.kind = next();
        // This also steps past the end of a pattern that breaks off, but then the kind is '\0' and
        // the place is refused, so size() is not used.
        ++m_at;
        if (place.kind == 'i') place.kind = 'd';
        if (place.kind != 's' && place.kind != 'd' && place.kind != 'f') return std::nullopt;
        return place;
    }
    std::size_t size() const { return m_at; }

  private:
    char next() const { return m_at < m_rest.size() ? m_rest[m_at] : '\0'; }

    void readArgument(Place& place) {
        // Digits are an argument's number only if a $ follows, as in "%2$s". In "%05d" there is
        // none, so reading goes back and takes them as flag and width.
        std::size_t start = m_at, number = readNumber();
        if (number && next() == '$') {
            place.argument = number;
            ++m_at;
        } else {
            m_at = start;
        }
    }

    std::size_t readNumber() {
        constexpr std::size_t LARGEST = 99;  // a text can't ask for a gigabyte of blanks
        // Limiting the number at each digit also keeps it from overflowing: "500" goes 5, 50, 99.
        std::size_t number = 0;
        for (; next() >= '0' && next() <= '9'; ++m_at)
            number = std::min(number * 10 + (next() - '0'), LARGEST);
        return number;
    }

    std::string_view m_rest;
    std::size_t m_at = 0;
};

std::string fixed(double number, std::size_t precision) {
    // With a sign, a point and at most 99 decimals that makes 410 characters, so the buffer always
    // suffices.
    char text[512];  // the largest number has 309 digits
    auto end = std::to_chars(text, text + sizeof text, number, std::chars_format::fixed,
                             static_cast<int>(precision));
    return std::string(text, end.ptr);
}

std::string textOf(const Value& value, const Place& place) {
    // NAN serves as the mark for "not a number". Such a value falls through to its text below,
    // even for d and f.
    bool isNumber = !std::isnan(value.numOr(NAN));
    if (place.kind == 'f' && isNumber) return fixed(value.num(), place.precision.value_or(6));
    if (place.kind == 'd' && isNumber) {
        double number = value.num();
        // From 2^63 on the number no longer fits 64 bits and is written from the double: 1e20
        // becomes a 1 with twenty zeros.
        return std::abs(number) < 0x1p63 ? std::to_string(value.integer()) : fixed(std::trunc(number), 0);
    }
    if (value.isBool()) return value.boolean() ? "true" : "false";
    std::string text = value.text();
    if (place.kind == 's' && place.precision) text = firstCharacters(text, *place.precision);
    return text;
}

std::string padded(std::string text, const Place& place) {
    std::size_t length = characterCount(text);
    if (length >= place.width) return text;
    std::size_t missing = place.width - length;
    if (place.left) return text.append(missing, ' ');
    if (!place.zeros || place.kind == 's') return text.insert(0, missing, ' ');
    // Zeros go behind the minus sign: -5 in "%05d" becomes "-0005". A place aligned left has
    // already been filled with blanks, and so has a text.
    return text.insert(text.starts_with('-') ? 1 : 0, missing, '0');
}

}  // namespace

std::string formatText(std::string_view pattern, std::span<const Value> arguments) {
    std::string text;
    std::size_t next = 0;
    while (true) {
        std::size_t percent = pattern.find('%');
        text += pattern.substr(0, percent);
        if (percent == pattern.npos) return text;
        pattern.remove_prefix(percent + 1);
        PlaceReader reader(pattern);
        if (auto place = reader.read()) {
            // A numbered place doesn't move the count: in "%2$s %s" the second place takes the
            // first argument.
            std::size_t index = place->argument ? place->argument - 1 : next++;
            if (index < arguments.size()) text += padded(textOf(arguments[index], *place), *place);
            pattern.remove_prefix(reader.size());
        } else {
            // "%%" gives one %, for which the second is skipped. In "50% off" only the % is
            // written here and the rest follows as ordinary text.
            text += '%';
            if (pattern.starts_with('%')) pattern.remove_prefix(1);
        }
    }
}

}  // namespace eng
