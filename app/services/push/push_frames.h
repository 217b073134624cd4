#pragma once

#include <string>
#include <string_view>

#include "app/services/push/proto_mgr.h"
#include "engine/codec/proto.h"

namespace app {

// The frames of the push channel, in the schema that client and server share. Out goes the id in digits, a
// zero byte and the message; in comes the id in four digits, one byte and the message.
class PushFrames {
  public:
    PushFrames();

    eng::Expected<std::string> write(int protoId, const Value& message) const;

    struct Arrived {
        const ProtoEntry* entry;
        Value message;
    };
    eng::Expected<Arrived> read(std::string_view frame) const;

  private:
    eng::Expected<eng::ProtoSchema> m_schema;  // a broken one closes the channel, not the game
};

}  // namespace app
