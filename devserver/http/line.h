#pragma once

#include <optional>
#include <string>
#include <string_view>

#include "engine/net/messages.h"

struct MHD_UpgradeResponseHandle;

namespace dev {

// One open WebSocket line to a client.
class Line {
  public:
    Line(int socket, MHD_UpgradeResponseHandle* handle, std::string_view early);
    ~Line();  // drops the line without a goodbye, unless close() said one
    Line(const Line&) = delete;
    Line& operator=(const Line&) = delete;

    void step();  // reads and writes what it can
    std::optional<std::string> next() { return m_stream.next(); }
    void send(std::string_view message) { m_stream.send(message); }
    void close();
    bool open() const { return m_open; }

  private:
    void read();
    void write();

    int m_socket;
    MHD_UpgradeResponseHandle* m_handle;
    eng::MessageStream m_stream{eng::MessageStream::End::Server};
    bool m_open = true;
};

}  // namespace dev
