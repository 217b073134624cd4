/*
 * Turns messages into the frames of the push channel and back, with a schema that is loaded once
 * at construction. Both directions ask ProtoMgr's table which schema message belongs to an id. If
 * loading failed, m_schema keeps the error and write and read both answer with it.
 */
#include "app/services/push/push_frames.h"

#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/store/files.h"

namespace app {

namespace {

constexpr const char* SCHEMA = "app/services/game.pb";
constexpr std::size_t ID_LENGTH = 4, HEAD_LENGTH = ID_LENGTH + 1;

eng::Expected<eng::ProtoSchema> loadSchema() {
    auto compiled = eng::context().files->read(SCHEMA);
    if (!compiled) return eng::Error{compiled.error()};
    return eng::ProtoSchema::load(*compiled, SCHEMA);
}

}  // namespace

PushFrames::PushFrames() : m_schema(loadSchema()) {
    if (!m_schema) eng::warnOnce(m_schema.error());
}

eng::Expected<std::string> PushFrames::write(int protoId, const Value& message) const {
    if (!m_schema) return eng::Error{m_schema.error()};
    const ProtoEntry* entry = ProtoMgr::getFunction(protoId);
    if (!entry) return eng::Error{"未知协议:" + std::to_string(protoId)};
    auto body = m_schema->encode(entry->message, message);
    if (!body) return body;
    // The zero is added as a single character; as a string literal it would end at once and add
    // nothing.
    return std::to_string(protoId) + '\0' + *body;
}

eng::Expected<PushFrames::Arrived> PushFrames::read(std::string_view frame) const {
    if (!m_schema) return eng::Error{m_schema.error()};
    if (frame.size() < HEAD_LENGTH) return eng::Error{"it is too short"};
    std::string_view digits = frame.substr(0, ID_LENGTH);
    // std::stoi alone would let a sign or leading blanks pass and throw on letters.
    if (digits.find_first_not_of("0123456789") != digits.npos) return eng::Error{"its id is no number"};
    const int id = std::stoi(std::string(digits));
    const ProtoEntry* entry = ProtoMgr::getFunction(id);
    // Ids that only the client sends are refused as well.
    if (!entry || !entry->fromServer()) return eng::Error{"nobody knows the id " + std::to_string(id)};
    auto message = m_schema->decode(entry->message, frame.substr(HEAD_LENGTH));
    if (!message) return eng::Error{message.error()};
    return Arrived{entry, *message};
}

}  // namespace app
