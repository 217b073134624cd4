/*
 * Speaks the client side of a WebSocket over a bare curl connection: curl opens the TCP or TLS
 * line, and the code here sends the HTTP upgrade request, checks the answer and then moves bytes
 * to and from a MessageStream. A Line holds all the state, and a scheduler timer drives it through
 * step(), which acts on m_state. Incoming bytes go from read() through m_input and the stream to
 * the handlers; outgoing ones collect in m_output until write() gets them onto the line. A handler
 * may close or destroy the socket, so code that runs after a report looks at m_state again.
 */
#include "engine/net/websocket.h"

#include <algorithm>
#include <cctype>
#include <optional>
#include <utility>

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"
#include "engine/base/scheduler.h"
#include "engine/net/curl.h"
#include "engine/net/messages.h"

namespace eng {

namespace {

constexpr double CONNECT_TIME = 15, CLOSE_TIME = 3;
constexpr std::size_t LONGEST_HEAD = 16 << 10;
// A sender that never stops must not hold the frame: the rest waits on the line until the next one.
constexpr std::size_t MOST_BYTES = 1 << 20, MOST_MESSAGES = 1000;
// What a server that reads nothing leaves here.
constexpr std::size_t MOST_UNSENT = 4 << 20;

// curl knows these lines by the names of the protocol they start with.
std::string httpAddress(const std::string& url) {
    const std::string scheme = urlPart(url, CURLUPART_SCHEME);
    if (scheme != "ws" && scheme != "wss") return {};
    return (scheme == "ws" ? "http" : "https") + url.substr(scheme.size());
}

std::string handshake(const std::string& url, const std::string& key) {
    const std::string query = urlPart(url, CURLUPART_QUERY), port = urlPart(url, CURLUPART_PORT);
    return "GET " + urlPart(url, CURLUPART_PATH) + (query.empty() ? "" : "?" + query) + " HTTP/1.1\r\n" +
           "Host: " + urlPart(url, CURLUPART_HOST) + (port.empty() ? "" : ":" + port) + "\r\n" +
           "Upgrade: websocket\r\nConnection: Upgrade\r\nSec-WebSocket-Version: 13\r\nSec-WebSocket-Key: " +
           key + "\r\n\r\n";
}

// The value of a field in the head of an answer; names count in any case.
std::string_view field(std::string_view head, std::string_view name) {
    const auto same = [](char a, char b) { return std::tolower(a) == std::tolower(b); };
    while (!head.empty()) {
        const std::string_view line = head.substr(0, head.find("\r\n"));
        // The last line has no line end after it, so the two extra bytes are capped;
        // remove_prefix() must not go past the end.
        head.remove_prefix(std::min(head.size(), line.size() + 2));
        const std::size_t colon = line.find(':');
        // The status line has no colon in front of a value and is passed over here, as long as its
        // text holds none.
        if (colon == std::string_view::npos) continue;
        if (!std::equal(line.begin(), line.begin() + colon, name.begin(), name.end(), same)) continue;
        const std::size_t start = line.find_first_not_of(' ', colon + 1);
        return start == std::string_view::npos ? std::string_view() : line.substr(start);
    }
    return {};
}

}  // namespace

// The life of one line. It may outlast its WebSocket by the handler that destroyed it.
class WebSocket::Line {
  public:
    Line(const std::string& url, Handlers handlers) : m_handlers(std::move(handlers)), m_multi(newMulti()) {
        const std::string address = httpAddress(url);
        m_easy = newEasy(address);
        m_output = handshake(address, m_key);
        CURL* easy = m_easy.get();
        // Curl stops once the connection, with TLS if wanted, stands; from then on
        // curl_easy_send() and curl_easy_recv() carry raw bytes.
        curl_easy_setopt(easy, CURLOPT_CONNECT_ONLY, 1L);
        // Otherwise TLS could settle on HTTP/2, where this upgrade request means nothing.
        curl_easy_setopt(easy, CURLOPT_HTTP_VERSION, CURL_HTTP_VERSION_1_1);
        curl_easy_setopt(easy, CURLOPT_FRESH_CONNECT, 1L);
        // Through an HTTP proxy the bytes need a tunnel, or the proxy would try to read them as
        // requests of its own.
        curl_easy_setopt(easy, CURLOPT_HTTPPROXYTUNNEL, 1L);
        // Or a line that died silently looks open for ever.
        curl_easy_setopt(easy, CURLOPT_TCP_KEEPALIVE, 1L);
        curl_easy_setopt(easy, CURLOPT_TCP_KEEPIDLE, 30L);
        curl_easy_setopt(easy, CURLOPT_TCP_KEEPINTVL, 10L);
        curl_multi_add_handle(m_multi.get(), easy);
        m_deadline = context().clock->monotonic() + CONNECT_TIME;
    }

    ~Line() { disconnect(); }

    State state() const { return m_state; }

    // True means taken, not sent: what the line can't carry now stays in m_output for later
    // frames.
    bool send(std::string_view body) {
        if (m_state != State::Open) return false;
        m_stream.send(body);
        return write();
    }

    // The report comes with a later frame, also for a line that was never open.
    void close() {
        if (m_state == State::Open) {
            m_stream.sendClose();
            write();
        }
        // A second close() leaves the deadline alone, or repeated calls could put off the end
        // again and again.
        if (m_state == State::Closed || m_state == State::Closing) return;
        m_state = State::Closing;
        m_deadline = context().clock->monotonic() + CLOSE_TIME;
    }

    // The handlers go first, so nothing below can report. Setting Closed makes an exchange() that
    // is still running further up the stack stop after its loop.
    void abandon() {
        m_handlers = {};
        close();
        m_state = State::Closed;
    }

    // These are separate tests and not a chain: a line that opens in this frame also delivers the
    // messages that came right behind the head.
    void step() {
        if (m_state == State::Connecting) connect();
        if (m_state == State::Open || m_state == State::Closing) exchange();
        if (m_state == State::Closing && context().clock->monotonic() >= m_deadline) end();
    }

  private:
    void connect() {
        int running = 0, left = 0;
        curl_multi_perform(m_multi.get(), &running);
        while (const CURLMsg* message = curl_multi_info_read(m_multi.get(), &left)) {
            if (message->data.result != CURLE_OK) return fail(curl_easy_strerror(message->data.result));
            // Curl hands out this message once, so the flag carries the fact over to later frames
            // while the head is awaited.
            m_connected = true;
        }
        if (m_connected) shakeHands();
        if (m_state == State::Connecting && context().clock->monotonic() >= m_deadline)
            fail("the server does not answer");
    }

    void shakeHands() {
        write();
        // A loss isn't judged yet, since a whole answer may have arrived just before it.
        const bool lost = !read();
        const std::size_t end = m_input.find("\r\n\r\n");
        if (end == std::string::npos) {
            if (lost || m_input.size() > LONGEST_HEAD) fail("the server refused the line");
            return;
        }
        const std::string_view head = std::string_view(m_input).substr(0, end);
        if (!head.starts_with("HTTP/1.1 101") ||
            field(head, "Sec-WebSocket-Accept") != webSocketAccept(m_key))
            return fail("the server refused the line");
        // Bytes after the blank line already belong to messages; they stay in m_input for
        // exchange().
        m_input.erase(0, end + 4);
        // Set before the report, so that the open handler can send at once.
        m_state = State::Open;
        report(m_handlers.open);
    }

    void exchange() {
        // Nothing is read while messages still wait in the stream, which keeps a fast sender from
        // filling the memory.
        const bool lost = !m_stream.hasNext() && !read();
        m_stream.feed(std::exchange(m_input, {}));
        for (std::size_t i = 0; i < MOST_MESSAGES && m_stream.hasNext(); ++i)
            report(m_handlers.message, *m_stream.next());
        write();
        // Messages that are left put off every verdict on the line, so that they arrive before an
        // error or the close. With 2500 waiting, three frames deliver them, and only the third
        // goes on to the checks below.
        if (m_state == State::Closed || m_stream.hasNext()) return;
        if (m_stream.broken()) return fail("the server broke the protocol");
        if (m_output.size() > MOST_UNSENT) return fail("the server takes nothing");
        // A line lost while closing is a normal end and gives no error.
        if (m_stream.closed() || (lost && m_state == State::Closing)) return end();
        if (lost) fail("the line was lost");
    }

    // False once the line is gone.
    bool read() {
        char buffer[16 << 10];
        // At most 64 rounds of 16 KiB, which makes up MOST_BYTES.
        for (std::size_t left = MOST_BYTES / sizeof buffer; left > 0; --left) {
            std::size_t size = 0;
            const CURLcode result = curl_easy_recv(m_easy.get(), buffer, sizeof buffer, &size);
            if (result == CURLE_AGAIN) return true;
            // Success with no bytes means that the other side has ended the connection.
            if (result != CURLE_OK || size == 0) return false;
            m_input.append(buffer, size);
        }
        return true;
    }

    // False once the line is gone; read() finds that, too, and reports it.
    bool write() {
        m_output += std::exchange(m_stream.output(), {});
        while (!m_output.empty()) {
            std::size_t written = 0;
            const CURLcode result = curl_easy_send(m_easy.get(), m_output.data(), m_output.size(), &written);
            // A full line is no failure: the rest stays in m_output, and the next write() goes on
            // from there.
            if (result != CURLE_OK) return result == CURLE_AGAIN;
            m_output.erase(0, written);
        }
        return true;
    }

    void fail(const std::string& text) {
        report(m_handlers.error, text);
        end();
    }

    void end() {
        // Only the first call gets past this, so the close is reported once, even when the error
        // handler has already destroyed the socket.
        if (std::exchange(m_state, State::Closed) == State::Closed) return;
        disconnect();
        report(m_handlers.close);
    }

    void disconnect() {
        // The handle has to leave the multi handle before it is freed.
        if (m_easy) curl_multi_remove_handle(m_multi.get(), m_easy.get());
        m_easy.reset();
    }

    // By a copy, since a handler may replace itself or destroy its socket.
    template <class... Args>
    void report(std::function<void(Args...)> handler, const std::type_identity_t<Args>&... args) {
        if (handler) guarded("websocket", [&] { handler(args...); });
    }

    Handlers m_handlers;
    CurlMulti m_multi;
    CurlEasy m_easy;
    // Kept for the life of the line, because the server's answer is checked against the key that
    // was sent.
    const std::string m_key = newWebSocketKey();
    std::string m_input, m_output;
    MessageStream m_stream{MessageStream::End::Client};
    State m_state = State::Connecting;
    bool m_connected = false;
    double m_deadline = 0;
};

WebSocket::WebSocket(const std::string& url, Handlers handlers)
    : m_line(std::make_shared<Line>(url, std::move(handlers))) {
    const auto step = [line = std::weak_ptr(m_line)](double) {
        // The locked pointer keeps the Line alive until step() returns, even if a handler destroys
        // the WebSocket meanwhile.
        if (const auto kept = line.lock()) kept->step();
    };
    context().scheduler->every(0, step, m_life.alive());
}

WebSocket::~WebSocket() { m_line->abandon(); }

bool WebSocket::send(std::string_view body) { return m_line->send(body); }
void WebSocket::close() { m_line->close(); }
WebSocket::State WebSocket::state() const { return m_line->state(); }

}  // namespace eng
