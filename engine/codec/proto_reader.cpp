/*
 * Decodes the bytes of a message into a map Value, led by its Type. message() reads tag after tag
 * up to m_end, giving known fields to field() and the rest to skip(). For a piece with a length,
 * within() draws m_end in for a while, so the same loops serve nested messages and packed lists.
 * The first failure travels up as false, and read() reports where the cursor m_at stood.
 */
#include <bit>
#include <cstring>

#include "engine/codec/proto_type.h"

namespace eng::proto {
namespace {

// Reads one message and those in it. Every step gives false where the bytes break off or make no sense.
class Reader {
  public:
    explicit Reader(std::string_view bytes)
        : m_start(bytes.data()), m_at(m_start), m_end(m_at + bytes.size()) {}

    // Counts from the start of the whole input, also within a nested message, as m_start stays
    // put.
    std::size_t place() const { return static_cast<std::size_t>(m_at - m_start); }

    // Adds to what the map already holds, which messageField needs for a message in pieces. The
    // outermost message has depth 0, so DEEPEST levels below it still pass.
    bool message(const Type& type, Value& into, int depth) {
        if (depth > DEEPEST) return false;
        while (m_at < m_end) {
            std::uint64_t tag;
            if (!varint(tag)) return false;
            // The low three bits are the wire type, the rest the number: 0x12 is field 2 as Bytes.
            auto number = static_cast<std::uint32_t>(tag >> 3);
            auto wire = static_cast<Wire>(tag & 7);
            const Field* known = type.field(number);
            if (known && fits(*known, wire)) {
                if (!field(*known, wire, into, depth)) return false;
            } else if (number == 0 || !skip(wire, number, depth)) {
                return false;
            }
        }
        return true;
    }

  private:
    static bool fits(const Field& field, Wire wire) {
        // A repeated number may come packed or one by one, whatever the schema says, so both are
        // taken.
        return wire == wireOf(field.kind) || (wire == Wire::Bytes && field.repeated);
    }

    bool field(const Field& field, Wire wire, Value& into, int depth) {
        if (wire != Wire::Bytes) return scalarField(field, into);
        return within([&] {
            if (field.kind == Kind::Message) return messageField(field, into, depth);
            if (field.kind != Kind::Text) return packedField(field, into);
            // within() has already set m_end to the end of this text, so the rest is all of it.
            put(field, std::string_view(m_at, static_cast<std::size_t>(m_end - m_at)), into);
            m_at = m_end;
            return true;
        });
    }

    bool scalarField(const Field& field, Value& into) {
        Value value;
        if (!scalar(field.kind, value)) return false;
        put(field, std::move(value), into);
        return true;
    }

    bool packedField(const Field& field, Value& into) {
        // An empty packed field puts nothing, so its list stays absent.
        while (m_at < m_end) {
            if (!scalarField(field, into)) return false;
        }
        return true;
    }

    bool messageField(const Field& field, Value& into, int depth) {
        if (field.map) return mapEntry(field, into, depth);
        // A message that comes in pieces is one message.
        const Value* begun = field.repeated ? nullptr : into.find(field.key);
        // message() fills this copy, and nothing puts it back if the field was there before, so
        // copies of a map Value have to share their contents.
        Value value = begun ? *begun : Value::map();
        if (!message(*field.message, value, depth + 1)) return false;
        if (!begun) put(field, std::move(value), into);
        return true;
    }

    // On the wire an entry is a small message of its own. It is read into a map of its own first,
    // then its key and value go into the field's map.
    bool mapEntry(const Field& field, Value& into, int depth) {
        Value entry = Value::map();
        if (!message(*field.message, entry, depth + 1)) return false;
        const Field &key = field.message->fields[0], &value = field.message->fields[1];
        Value map = container(field, into, Value::map);
        map.set(entryKey(entry[key.key], key.kind),
                entry.has(value.key) ? entry[value.key] : defaultOf(value.kind));
        return true;
    }
    static Key entryKey(const Value& key, Kind kind) {
        if (kind == Kind::Text) return Key(key.view());
        // Both branches become an integer, so the bool key true is the key 1.
        return Key(key.isBool() ? key.boolean() : key.integer());
    }
    static Value defaultOf(Kind kind) {
        if (kind == Kind::Message) return Value::map();
        return kind == Kind::Text ? Value("") : kind == Kind::Bool ? Value(false) : Value(0);
    }

    static void put(const Field& field, Value value, Value& into) {
        if (!field.repeated) return into.set(field.key, std::move(value));
        container(field, into, Value::list).push(std::move(value));
    }

    // The list or map that a repeated field gathers its values in.
    template <class Make>
    static Value container(const Field& field, Value& into, Make make) {
        if (const Value* begun = into.find(field.key)) return *begun;
        Value made = make({});
        // Stored while still empty: the caller's push or set on the returned copy has to reach
        // this one.
        into.set(field.key, made);
        return made;
    }

    bool scalar(Kind kind, Value& value) {
        std::uint64_t bits = 0;
        bool read = wireOf(kind) == Wire::Varint    ? varint(bits)
                    : wireOf(kind) == Wire::Fixed32 ? fixed<std::uint32_t>(bits)
                                                    : fixed<std::uint64_t>(bits);
        if (read) value = fromBits(kind, bits);
        return read;
    }

    static Value fromBits(Kind kind, std::uint64_t bits) {
        // A negative Int32 arrives stretched to 64 bits, so -1 has all 64 set; its low half is the
        // number.
        auto low = static_cast<std::uint32_t>(bits);
        switch (kind) {
            case Kind::Int32:
            case Kind::SFixed32:
                return static_cast<std::int32_t>(low);
            case Kind::Int64:
            case Kind::SFixed64:
                return static_cast<std::int64_t>(bits);
            case Kind::UInt32:
            case Kind::Fixed32:
                return low;
            case Kind::SInt32:
                // Zigzag puts the sign in the lowest bit: 3 gives 1 ^ 0xFFFFFFFF, which is -2, and
                // 4 gives 2.
                return static_cast<std::int32_t>(low >> 1 ^ -(low & 1));
            case Kind::SInt64:
                return static_cast<std::int64_t>(bits >> 1 ^ -(bits & 1));
            case Kind::Bool:
                return bits != 0;
            case Kind::Float:
                return std::bit_cast<float>(low);
            case Kind::Double:
                return std::bit_cast<double>(bits);
            default:
                return bits;
        }
    }

    // Runs a step on the bytes that a length opens, which it must use up.
    template <class Step>
    bool within(Step step) {
        std::uint64_t size;
        // Compared with the bytes left before it is added to m_at, so a huge length can't carry
        // the pointer past the end.
        if (!varint(size) || size > static_cast<std::uint64_t>(m_end - m_at)) return false;
        const char* outer = std::exchange(m_end, m_at + size);
        // A failure leaves m_end drawn in, which doesn't matter, as the callers stop reading and
        // pass the false on.
        if (!step()) return false;
        m_end = outer;
        return true;
    }

    // Seven bits a byte, the lowest first, and a set top bit means more: AC 02 is 44 + (2 << 7) =
    // 300. A tenth byte that still asks for more is an error.
    bool varint(std::uint64_t& value) {
        value = 0;
        for (int shift = 0; shift < 70 && m_at < m_end; shift += 7) {
            auto byte = static_cast<unsigned char>(*m_at++);
            value |= static_cast<std::uint64_t>(byte & 0x7F) << shift;
            if (byte < 0x80) return true;
        }
        return false;
    }

    template <class Word>
    bool fixed(std::uint64_t& value) {
        Word word;
        if (m_end - m_at < static_cast<std::ptrdiff_t>(sizeof word)) return false;
        // m_at may be unaligned, hence memcpy. The bytes are taken in the machine's order, which
        // has to be little-endian like the wire.
        std::memcpy(&word, m_at, sizeof word);
        m_at += sizeof word;
        value = word;
        return true;
    }

    bool skip(Wire wire, std::uint32_t number, int depth) {
        std::uint64_t ignored;
        switch (wire) {
            case Wire::Varint:
                return varint(ignored);
            case Wire::Fixed64:
                return fixed<std::uint64_t>(ignored);
            case Wire::Fixed32:
                return fixed<std::uint32_t>(ignored);
            case Wire::Bytes:
                return within([&] {
                    m_at = m_end;
                    return true;
                });
            case Wire::GroupStart:
                return skipGroup(number, depth + 1);
            default:
                return false;
        }
    }

    // A group has no length, so its fields are skipped one by one until an end tag with the same
    // number. Groups inside it count towards the depth.
    bool skipGroup(std::uint32_t group, int depth) {
        std::uint64_t tag;
        while (depth <= DEEPEST && varint(tag)) {
            auto number = static_cast<std::uint32_t>(tag >> 3);
            if (static_cast<Wire>(tag & 7) == Wire::GroupEnd) return number == group;
            if (!skip(static_cast<Wire>(tag & 7), number, depth)) return false;
        }
        return false;
    }

    const char *m_start, *m_at, *m_end;
};

}  // namespace

Expected<Value> read(const Type& type, std::string_view bytes) {
    Reader reader(bytes);
    Value fields = Value::map();
    if (reader.message(type, fields, 0)) return fields;
    return Error{type.name + ": broken at byte " + std::to_string(reader.place())};
}

}  // namespace eng::proto
