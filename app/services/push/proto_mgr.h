#pragma once

#include <array>
#include <functional>
#include <memory>
#include <string_view>
#include <vector>

#include "app/game_context.h"
#include "app/services/push/proto_ids.h"
#include "engine/base/life.h"

namespace app {

struct PushServices;

using Answered = std::function<void(const Value& answer)>;

// One message of the push channel. The client either sends it or handles it; some it does neither with.
struct ProtoEntry {
    using Sender = void (*)(PushServices&, const ProtoEntry&, const Value& arguments, Answered callback);
    using Handler = void (*)(PushServices&, const Value& message);

    constexpr ProtoEntry(int id, std::string_view message) : id(id), message(message) {}
    constexpr ProtoEntry(int id, std::string_view message, Sender send, std::array<int, 2> effects = {})
        : id(id), message(message), send(send), effects(effects) {}
    constexpr ProtoEntry(int id, std::string_view message, Handler handle)
        : id(id), message(message), handle(handle) {}

    bool fromServer() const { return message.ends_with("__s2c"); }

    int id;
    std::string_view message;  // its name in the schema
    Sender send = nullptr;
    Handler handle = nullptr;
    // Of an order: the messages that tell what it has done. Until one of them comes, whoever gives it again
    // means the same order; afterwards it is a new one.
    std::array<int, 2> effects = {};
};

// The table of the push channel, and the services behind it.
class ProtoMgr {
  public:
    ProtoMgr();
    ~ProtoMgr();

    // Sends a message: send(proto::wild_enter_block, {"block_id" → id}, …). The arguments are the fields of
    // the message; what a service knows itself (the sender's name, say) is left out, see services.h.
    // `callback` gets the answer of 3005, 3021, 4002, 4012, 4020 and 4025. It ends with its owner, or when a
    // later request of the same kind takes its place.
    //
    // An order that is under way is not sent again; who gives it once more hears of the same answer.
    void send(const eng::Alive& owner, int protoId, const Value& arguments = {}, Answered callback = {});

    void receive(const ProtoEntry& entry, const Value& message);
    void lineOpened();  // what has waited for it is under way from now on
    void lineBroke();   // what was ordered on it may be done or not; what waits still waits
    void lineLost();    // for good: nothing that was asked will be answered

    static const ProtoEntry* getFunction(int protoId);  // none for an id that is no message

  private:
    struct Order {
        int id;
        Value arguments;
        double time;
        bool waits = false;  // for the line
        std::vector<std::pair<eng::Alive, Answered>> waiting = {};
    };
    using OrderRef = std::shared_ptr<Order>;
    OrderRef underWay(int protoId, const Value& arguments);
    void forgetOld();

    std::vector<OrderRef> m_orders;
    std::unique_ptr<PushServices> m_services;
};

}  // namespace app
