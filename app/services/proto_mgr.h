#pragma once

#include <functional>

#include "app/game_context.h"

namespace app {

// The table of the push channel: what each message id sends or does.
class ProtoMgr {
  public:
    // Sends a message to the server. `callback` gets the answer of the messages that have one. An id that nothing
    // sends is an error line.
    void send(int protoId, Value arguments, std::function<void(const Value& answer)> callback = {});
};

}  // namespace app
