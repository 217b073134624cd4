/*
 * Carries bytes between a non-blocking socket and the MessageStream, which turns them into
 * messages and back. step() first feeds in what has arrived, then sends the pending output, and
 * what the socket won't take stays for the next step. Once m_open is false it stays so, and the
 * owner is expected to look at open() and let go of the line.
 */
#include "devserver/http/line.h"

#include <microhttpd.h>
#include <netinet/in.h>
#include <netinet/tcp.h>
#include <sys/socket.h>

#include <cerrno>

namespace dev {

Line::Line(int socket, MHD_UpgradeResponseHandle* handle, std::string_view early)
    : m_socket(socket), m_handle(handle) {
    // Or a short message waits until the client has confirmed the one before.
    const int atOnce = 1;
    setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
    m_stream.feed(early);
}

Line::~Line() { MHD_upgrade_action(m_handle, MHD_UPGRADE_ACTION_CLOSE); }

void Line::step() {
    read();
    write();
    if (m_stream.closed() || m_stream.broken()) m_open = false;
}

void Line::close() {
    m_stream.sendClose();
    write();
}

void Line::read() {
    char buffer[16 << 10];
    while (m_open) {
        const ssize_t size = recv(m_socket, buffer, sizeof buffer, MSG_DONTWAIT);
        if (size > 0) m_stream.feed({buffer, static_cast<std::size_t>(size)});
        if (size < 0 && (errno == EAGAIN || errno == EINTR)) return;
        // Size 0 means that the client has ended its side.
        if (size <= 0) m_open = false;
    }
}

void Line::write() {
    std::string& output = m_stream.output();
    while (!output.empty()) {
        // MSG_NOSIGNAL turns a lost connection into an error here; otherwise SIGPIPE could end the
        // whole program.
        const ssize_t size = ::send(m_socket, output.data(), output.size(), MSG_DONTWAIT | MSG_NOSIGNAL);
        if (size < 0 && errno != EAGAIN && errno != EINTR) m_open = false;
        if (size <= 0) return;
        output.erase(0, static_cast<std::size_t>(size));
    }
}

}  // namespace dev
