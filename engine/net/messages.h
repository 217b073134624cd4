#pragma once

#include <cstdint>
#include <deque>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

namespace eng {

// The messages of a WebSocket line, apart from the line itself: feed() what arrived, write out what stands in
// output(). Of many pings at once only the last is answered. Serves both ends. Messages go out as text frames
// and may hold any bytes; nothing here asks for valid UTF-8, since the push channel puts binary bodies into
// text frames.
class MessageStream {
  public:
    enum class End { Client, Server };
    explicit MessageStream(End end);
    ~MessageStream();

    void feed(std::string_view bytes);
    std::optional<std::string> next();  // the next whole message
    bool hasNext() const { return !m_ready.empty(); }
    void send(std::string_view body);
    void sendClose();

    std::string& output() { return m_output; }  // take away what was written to the line
    bool closed() const { return m_closed; }    // the other end said goodbye; nothing more comes
    bool broken() const { return m_broken; }    // it broke the rules of the protocol, or sent too much

  private:
    struct Frames;
    struct Part {  // a message as far as its frames have come
        std::uint8_t opcode = 0;
        std::string body;
    };
    bool readFrame();
    void frameComplete(std::uint8_t opcode, bool last);
    void answerControl(const Part& control);
    void write(std::uint8_t opcode, std::string_view body);

    End m_end;
    std::unique_ptr<Frames> m_frames;
    std::string_view m_input;  // what feed() still holds
    std::string m_output;
    std::uint64_t m_frameRead = 0;  // bytes of the current frame
    std::optional<Part> m_message;
    Part m_control;
    std::optional<std::string> m_ping;  // to be answered
    bool m_closeSent = false, m_closed = false, m_broken = false;
    std::deque<std::string> m_ready;
};

// The two sides of the handshake: a fresh key, and the answer that proves that the server understood it.
std::string newWebSocketKey();
std::string webSocketAccept(const std::string& key);

}  // namespace eng
