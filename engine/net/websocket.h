#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>

#include "engine/base/life.h"

namespace eng {

// One line to a server (ws or wss). It starts to connect at once and lives on the scheduler of the frame
// loop. Messages travel as text frames with any bytes inside; binary frames are taken as well. A failed
// attempt and a lost line report an error and then the close; the address is never part of an error text.
class WebSocket {
  public:
    enum class State { Connecting, Open, Closing, Closed };
    struct Handlers {
        std::function<void()> open;
        std::function<void(const std::string& body)> message;
        std::function<void()> close;  // the last report; the socket is never used again
        std::function<void(const std::string& text)> error;
    };

    WebSocket(const std::string& url, Handlers handlers);
    ~WebSocket();  // also inside a handler; closes the line and reports nothing
    WebSocket(const WebSocket&) = delete;
    WebSocket& operator=(const WebSocket&) = delete;

    bool send(std::string_view body);  // false unless the line is open and takes it
    void close();                      // reported once the server agrees, or after a few seconds
    State state() const;

  private:
    class Line;
    std::shared_ptr<Line> m_line;
    Life m_life;  // of its timer
};

}  // namespace eng
