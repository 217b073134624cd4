#pragma once

#include "app/frame/root_controller.h"
#include "app/screens.h"
#include "engine/codec/json.h"

namespace app {

inline Value json(std::string_view text) { return *eng::parseJson(text); }

// Hears what the screens are told, as "screen message", or "* message" what is announced to all.
class Screens : public RootController {
  public:
    Screens() : RootController(allScreens()) {}
    void updateMsg(Key msg, Value data, std::string_view to, Value, bool, controlBase*) override {
        messages.push_back(std::string(to) + " " + msg.toText());
        lastData = std::move(data);
    }
    void announce(Key msg, const Value& data, bool) override {
        if (msg == "PROTO_MSG"_k) return handled.push_back(data.integer());
        updateMsg(msg, data, "*", {}, false, nullptr);
    }
    void announceState(Key msg, const Value& data, const Value&) override { announce(msg, data, false); }
    std::vector<std::string> take() { return std::exchange(messages, {}); }

    std::vector<std::string> messages;
    std::vector<int> handled;  // push messages of which the wait overlay heard, by id
    Value lastData;
};

}  // namespace app
