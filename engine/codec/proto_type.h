#pragma once

#include <cstdint>
#include <string>
#include <string_view>
#include <vector>

#include "engine/base/expected.h"
#include "engine/base/value.h"

// What a schema comes down to for reading and writing the wire.
namespace eng::proto {

constexpr int DEEPEST = 100;  // nested messages

enum class Wire { Varint = 0, Fixed64 = 1, Bytes = 2, GroupStart = 3, GroupEnd = 4, Fixed32 = 5 };

enum class Kind {
    Int32,
    Int64,
    UInt32,
    UInt64,
    SInt32,
    SInt64,
    Bool,
    Fixed32,
    Fixed64,
    SFixed32,
    SFixed64,
    Float,
    Double,
    Text,
    Message
};

Wire wireOf(Kind kind);

struct Type;

struct Field {
    Key key;
    std::uint32_t number;
    Kind kind;
    bool repeated, packed;
    bool map;             // a repeated message of a key (field 1) and a value (field 2)
    const Type* message;  // of the kind Message
};

struct Type {
    std::string name;
    std::vector<Field> fields;  // by number

    const Field* field(std::uint32_t number) const;
    const Field* field(Key key) const;
};

Expected<Value> read(const Type& type, std::string_view bytes);
Expected<std::string> write(const Type& type, const Value& fields);

}  // namespace eng::proto
