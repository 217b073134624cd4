/*
 * Boils a compiled Protocol Buffers schema down to plain types and converts messages by them.
 * load() parses the descriptor set, builds its files in a pool and lets Types::add copy what the
 * wire code needs; the pool ends with load(), so nothing kept may point into it. encode() and
 * decode() then look a message up by name and hand its type to proto::write and proto::read.
 */
#include "engine/codec/proto.h"

#include <google/protobuf/descriptor.h>
#include <google/protobuf/descriptor.pb.h>

#include <algorithm>
#include <map>

#include "engine/codec/proto_type.h"

namespace eng {
namespace {

namespace pb = google::protobuf;
using proto::Kind;

// Enums are numbers; groups, long out of use, are skipped like unknown fields.
std::optional<Kind> kindOf(const pb::FieldDescriptor& field) {
    switch (field.type()) {
        case pb::FieldDescriptor::TYPE_INT32:
        case pb::FieldDescriptor::TYPE_ENUM:
            return Kind::Int32;
        case pb::FieldDescriptor::TYPE_INT64:
            return Kind::Int64;
        case pb::FieldDescriptor::TYPE_UINT32:
            return Kind::UInt32;
        case pb::FieldDescriptor::TYPE_UINT64:
            return Kind::UInt64;
        case pb::FieldDescriptor::TYPE_SINT32:
            return Kind::SInt32;
        case pb::FieldDescriptor::TYPE_SINT64:
            return Kind::SInt64;
        case pb::FieldDescriptor::TYPE_BOOL:
            return Kind::Bool;
        case pb::FieldDescriptor::TYPE_FIXED32:
            return Kind::Fixed32;
        case pb::FieldDescriptor::TYPE_FIXED64:
            return Kind::Fixed64;
        case pb::FieldDescriptor::TYPE_SFIXED32:
            return Kind::SFixed32;
        case pb::FieldDescriptor::TYPE_SFIXED64:
            return Kind::SFixed64;
        case pb::FieldDescriptor::TYPE_FLOAT:
            return Kind::Float;
        case pb::FieldDescriptor::TYPE_DOUBLE:
            return Kind::Double;
        case pb::FieldDescriptor::TYPE_STRING:
        // Both are bytes behind a length on the wire, so one kind serves them.
        case pb::FieldDescriptor::TYPE_BYTES:
            return Kind::Text;
        case pb::FieldDescriptor::TYPE_MESSAGE:
            return Kind::Message;
        case pb::FieldDescriptor::TYPE_GROUP:
            break;
    }
    return std::nullopt;
}

}  // namespace

struct ProtoSchema::Types {
    // Fields point to other types in this map, and std::map leaves its entries in place as more
    // come in; a vector of types would break those pointers. Moving a ProtoSchema moves just the
    // pointer to Types. std::less<> lets find() search by string_view.
    std::map<std::string, proto::Type, std::less<>> byName;

    // Names are full ones with their package, as in shop.Order.
    const proto::Type* find(std::string_view name) const {
        auto found = byName.find(name);
        return found == byName.end() ? nullptr : &found->second;
    }

    // Adds a message and, by calling itself, the message types its fields use. The entry is in the
    // map before its fields are, so a field may point to a type that an outer call is still
    // filling: in a Node with a child of type Node, the child's pointer leads back to the same
    // entry.
    const proto::Type* add(const pb::Descriptor& message) {
        auto [place, isNew] = byName.try_emplace(message.full_name());
        proto::Type& type = place->second;
        if (!isNew) return &type;  // also the way out of a message that contains itself
        type.name = message.full_name();
        for (int i = 0; i < message.field_count(); ++i) {
            const pb::FieldDescriptor& field = *message.field(i);
            auto kind = kindOf(field);
            if (!kind) continue;
            type.fields.push_back({.key = Key(field.name()),
                                   .number = static_cast<std::uint32_t>(field.number()),
                                   .kind = *kind,
                                   .repeated = field.is_repeated(),
                                   .packed = field.is_packed(),
                                   .map = field.is_map(),
                                   .message = *kind == Kind::Message ? add(*field.message_type()) : nullptr});
        }
        // The descriptor lists fields as declared. Type::field searches by number, and the code
        // for map entries takes fields[0] as the key and fields[1] as the value, so both need this
        // order.
        std::ranges::sort(type.fields, {}, &proto::Field::number);
        return &type;
    }
};

ProtoSchema::ProtoSchema(std::unique_ptr<Types> types) : m_types(std::move(types)) {}
// These are defaulted here, not in the header, because unique_ptr can destroy Types only where it
// is complete.
ProtoSchema::ProtoSchema(ProtoSchema&&) noexcept = default;
ProtoSchema& ProtoSchema::operator=(ProtoSchema&&) noexcept = default;
ProtoSchema::~ProtoSchema() = default;

Expected<ProtoSchema> ProtoSchema::load(std::string_view compiled, std::string_view source) {
    pb::FileDescriptorSet files;
    if (!files.ParseFromArray(compiled.data(), static_cast<int>(compiled.size()))) {
        return Error{std::string(source) + ": no compiled schema"};
    }
    pb::DescriptorPool pool;
    auto types = std::make_unique<Types>();
    for (const pb::FileDescriptorProto& file : files.file()) {
        // The pool finds imports only among files built before, so the set has to list a file
        // after those it imports; otherwise this gives null.
        const pb::FileDescriptor* built = pool.BuildFile(file);
        if (!built) return Error{std::string(source) + ": " + file.name() + " has errors or lacks an import"};
        for (int i = 0; i < built->message_type_count(); ++i) types->add(*built->message_type(i));
    }
    return ProtoSchema(std::move(types));
}

bool ProtoSchema::has(std::string_view message) const { return m_types->find(message) != nullptr; }

Expected<std::string> ProtoSchema::encode(std::string_view message, const Value& fields) const {
    const proto::Type* type = m_types->find(message);
    if (!type) return Error{"the schema has no message " + std::string(message)};
    return proto::write(*type, fields);
}

Expected<Value> ProtoSchema::decode(std::string_view message, std::string_view bytes) const {
    const proto::Type* type = m_types->find(message);
    if (!type) return Error{"the schema has no message " + std::string(message)};
    return proto::read(*type, bytes);
}

}  // namespace eng
