/*
 * Encodes a map Value as the bytes of a message, its fields in the order of the Type. message()
 * takes the schema's fields in turn, field() sends them on to map(), packed() or one(), and one()
 * comes back to message() for a nested one. Nested and packed bodies are built in a string of
 * their own, as their length goes before them. At the first false the bytes are dropped, and
 * write() names the path to the value instead.
 */
#include <bit>
#include <limits>
#include <optional>

#include "engine/base/errors.h"
#include "engine/codec/proto_type.h"

namespace eng::proto {
namespace {

// The range of Number has to lie within std::int64_t. With std::uint64_t the comparison would be
// unsigned and let -1 through, so wholeBits tests the 64-bit kinds itself.
template <class Number>
std::optional<std::uint64_t> within(std::int64_t whole) {
    if (whole < std::numeric_limits<Number>::min() || whole > std::numeric_limits<Number>::max())
        return std::nullopt;
    // A negative number keeps its sign through all 64 bits, as the varint of an Int32 needs; for
    // SFixed32, scalar() writes just the low four bytes.
    return static_cast<std::uint64_t>(whole);
}

// What a whole number looks like on the wire, where it fits.
std::optional<std::uint64_t> wholeBits(Kind kind, std::int64_t whole) {
    switch (kind) {
        case Kind::Int32:
        case Kind::SFixed32:
            return within<std::int32_t>(whole);
        case Kind::UInt32:
        case Kind::Fixed32:
            return within<std::uint32_t>(whole);
        case Kind::SInt32:
            if (!within<std::int32_t>(whole)) return std::nullopt;
            [[fallthrough]];
        case Kind::SInt64:
            // Zigzag keeps small negative numbers short: -2 becomes ...FC ^ ...FF = 3, and 2
            // becomes 4.
            return static_cast<std::uint64_t>(whole) << 1 ^ static_cast<std::uint64_t>(whole >> 63);
        case Kind::UInt64:
        case Kind::Fixed64:
            if (whole < 0) return std::nullopt;
            [[fallthrough]];
        default:
            return static_cast<std::uint64_t>(whole);
    }
}

// The bits of a scalar field, or none for a value that is no such number.
std::optional<std::uint64_t> bitsOf(Kind kind, const Value& value) {
    if (kind == Kind::Bool) {
        // Numbers have to pass too, since map() hands on a bool key as the number 0 or 1.
        if (!value.isBool() && !value.isNumber()) return std::nullopt;
        return value.boolean();
    }
    // Text that parses as a number passes as one.
    if (!value.isNumber() && !parseNumber(value.view())) return std::nullopt;
    if (kind == Kind::Double) return std::bit_cast<std::uint64_t>(value.num());
    if (kind == Kind::Float) return std::bit_cast<std::uint32_t>(static_cast<float>(value.num()));
    if ((kind == Kind::UInt64 || kind == Kind::Fixed64) && value.num() >= 0x1p63) {
        // Too large for a whole Value, which therefore holds it rounded, the largest one up to 2^64.
        return value.num() < 0x1p64 ? static_cast<std::uint64_t>(value.num()) : UINT64_MAX;
    }
    // One fallback is a number of its own, two different ones can't both be.
    if (value.integerOr(0) != value.integerOr(1)) return std::nullopt;
    return wholeBits(kind, value.integer());
}

// Every step gives false at a value that doesn't fit, with its path in m_path.
class Writer {
  public:
    // Appends to the given string. A none Value passes as a message without fields.
    bool message(const Type& type, const Value& fields, std::string& to, int depth) {
        if (!fields.isNone() && !fields.isMap()) return false;
        if (depth > DEEPEST) return false;
        std::size_t written = 0;
        for (const Field& known : type.fields) {
            const Value* value = fields.find(known.key);
            if (!value) continue;
            ++written;
            if (!field(known, *value, to, depth)) {
                // Put in front on the way out, so the innermost key comes first: ".b", then
                // ".a.b". A list item adds no index.
                m_path = "." + known.key.toText() + m_path;
                return false;
            }
        }
        // The count spares the search for unknown keys when each key has found its field.
        if (written < fields.size()) tellUnknown(type, fields);
        return true;
    }
    const std::string& path() const { return m_path; }

  private:
    static void tellUnknown(const Type& type, const Value& fields) {
        for (const auto& [key, value] : fields.entries()) {
            if (!type.field(key)) warnOnce(type.name + " has no field " + key.toText());
        }
    }

    bool field(const Field& field, const Value& value, std::string& to, int depth) {
        // Comes before the test for repeated, as a map field is repeated too, but its value is no
        // list.
        if (field.map) return map(field, value, to, depth);
        if (!field.repeated) return one(field, value, to, depth);
        if (!value.isList()) return false;
        if (field.packed) return packed(field, value, to);
        for (const Value& item : value.items()) {
            if (!one(field, item, to, depth)) return false;
        }
        return true;
    }

    // Writes each entry as a message of key and value under the field's own tag, the form that
    // mapEntry in the reader takes apart.
    bool map(const Field& field, const Value& value, std::string& to, int depth) {
        if (!value.isMap()) return false;
        for (const auto& [key, item] : value.entries()) {
            Value keyValue = key.isNumber() ? Value(key.number()) : Value(key.text());
            Value entry =
                Value::map({{field.message->fields[0].key, keyValue}, {field.message->fields[1].key, item}});
            if (!one(field, entry, to, depth)) return false;
        }
        return true;
    }

    bool packed(const Field& field, const Value& list, std::string& to) {
        std::string body;
        for (const Value& item : list.items()) {
            if (!scalar(field.kind, item, body)) return false;
        }
        // An empty list leaves no trace, so it reads back as absent.
        if (!body.empty()) putBytes(field, body, to);
        return true;
    }

    bool one(const Field& field, const Value& value, std::string& to, int depth) {
        if (field.kind == Kind::Message) {
            std::string body;
            if (!message(*field.message, value, body, depth + 1)) return false;
            // An empty message is still written, with length 0, so the reader sees that it was
            // there.
            putBytes(field, body, to);
            return true;
        }
        if (field.kind == Kind::Text) {
            if (!value.isText() && !value.isNumber()) return false;
            putBytes(field, value.text(), to);
            return true;
        }
        // If the value then fails, this tag stays in the string, but write() drops the whole of
        // it.
        putTag(field, wireOf(field.kind), to);
        return scalar(field.kind, value, to);
    }

    static bool scalar(Kind kind, const Value& value, std::string& to) {
        auto bits = bitsOf(kind, value);
        if (!bits) return false;
        if (wireOf(kind) == Wire::Varint) {
            putVarint(*bits, to);
        } else {
            std::size_t size = wireOf(kind) == Wire::Fixed32 ? 4 : 8;
            // Lowest byte first on any machine: 1 as Fixed32 is 01 00 00 00.
            for (std::size_t i = 0; i < size; ++i) to += static_cast<char>(*bits >> 8 * i);
        }
        return true;
    }

    static void putTag(const Field& field, Wire wire, std::string& to) {
        putVarint(std::uint64_t{field.number} << 3 | static_cast<std::uint64_t>(wire), to);
    }
    static void putBytes(const Field& field, std::string_view bytes, std::string& to) {
        putTag(field, Wire::Bytes, to);
        putVarint(bytes.size(), to);
        to += bytes;
    }
    static void putVarint(std::uint64_t value, std::string& to) {
        // The cast keeps the low eight bits: 300 gives 0xAC, then 300 >> 7 = 2 ends it as 0x02. A
        // 0 takes one byte.
        for (; value >= 0x80; value >>= 7) to += static_cast<char>(value | 0x80);
        to += static_cast<char>(value);
    }

    std::string m_path;
};

}  // namespace

Expected<std::string> write(const Type& type, const Value& fields) {
    Writer writer;
    std::string bytes;
    if (writer.message(type, fields, bytes, 0)) return bytes;
    return Error{type.name + writer.path() + ": the value doesn't fit"};
}

}  // namespace eng::proto
