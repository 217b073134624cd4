/*
 * Answers what the reader and the writer ask of a schema: which wire type a kind takes, and which
 * field of a message has a given number or key.
 */
#include "engine/codec/proto_type.h"

#include <algorithm>

namespace eng::proto {

Wire wireOf(Kind kind) {
    switch (kind) {
        case Kind::Fixed32:
        case Kind::SFixed32:
        case Kind::Float:
            return Wire::Fixed32;
        case Kind::Fixed64:
        case Kind::SFixed64:
        case Kind::Double:
            return Wire::Fixed64;
        case Kind::Text:
        case Kind::Message:
            return Wire::Bytes;
        default:
            return Wire::Varint;
    }
}

const Field* Type::field(std::uint32_t number) const {
    // Most schemas count from 1 without gaps.
    if (number - 1 < fields.size() && fields[number - 1].number == number) return &fields[number - 1];
    auto found = std::ranges::lower_bound(fields, number, {}, &Field::number);
    return found != fields.end() && found->number == number ? &*found : nullptr;
}

const Field* Type::field(Key key) const {
    auto found = std::ranges::find(fields, key, &Field::key);
    return found == fields.end() ? nullptr : &*found;
}

}  // namespace eng::proto
