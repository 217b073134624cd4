#pragma once

#include <memory>
#include <string>
#include <string_view>

#include "engine/base/expected.h"
#include "engine/base/value.h"

namespace eng {

// Protocol Buffers messages by name, from a compiled schema file. A message is a map of its field names; what
// is absent on the wire stays absent, what was sent is there, also as 0. 64-bit numbers stay whole, enums are
// numbers, repeated fields lists, map fields maps.
class ProtoSchema {
  public:
    static Expected<ProtoSchema> load(std::string_view compiled, std::string_view source = "schema");
    ProtoSchema(ProtoSchema&&) noexcept;
    ProtoSchema& operator=(ProtoSchema&&) noexcept;
    ~ProtoSchema();

    bool has(std::string_view message) const;

    // Writes every field of the map, also a 0. A key that the message doesn't know is told and left out; a
    // value that doesn't fit its field is an error.
    Expected<std::string> encode(std::string_view message, const Value& fields) const;
    Expected<Value> decode(std::string_view message, std::string_view bytes) const;

  private:
    struct Types;
    explicit ProtoSchema(std::unique_ptr<Types> types);
    std::unique_ptr<Types> m_types;
};

}  // namespace eng
