/*
 * Turns the bytes of a WebSocket line into whole messages and back, with wslay doing the framing.
 * feed() lends its bytes to the wslay callbacks and calls readFrame() until they are used up;
 * half-read frames and messages stay in the members for the next call. Whole messages queue up for
 * next(). All that goes out, answers to control frames included, passes through write() and
 * gathers in m_output. After a close or a breach of the rules further input is ignored.
 */
#include "engine/net/messages.h"

#include <algorithm>
#include <utility>

#include <openssl/evp.h>
#include <openssl/rand.h>
#include <wslay/wslay.h>

namespace eng {

namespace {

// Holds for a message over all its frames, not for each frame.
constexpr std::size_t LONGEST_MESSAGE = 4 << 20;

std::string base64(const unsigned char* bytes, std::size_t size) {
    // Four characters for each group of three bytes begun, and one for the closing zero that
    // EVP_EncodeBlock writes: 16 bytes need 4 * 6 + 1 = 25, and the zero is then cut off to leave
    // 24.
    std::string text(4 * ((size + 2) / 3) + 1, '\0');
    text.resize(
        EVP_EncodeBlock(reinterpret_cast<unsigned char*>(text.data()), bytes, static_cast<int>(size)));
    return text;
}

}  // namespace

// Ties the wslay context to its stream. The context keeps a plain pointer to the stream, which
// holds because a MessageStream can be neither copied nor moved.
struct MessageStream::Frames {
    explicit Frames(MessageStream* stream) {
        const wslay_frame_callbacks callbacks = {&Frames::write, &Frames::read, &Frames::mask};
        wslay_frame_context_init(&context, &callbacks, stream);
    }
    ~Frames() { wslay_frame_context_free(context); }

    // Takes everything at once, so a send is never left half done.
    static ssize_t write(const std::uint8_t* data, std::size_t size, int, void* stream) {
        static_cast<MessageStream*>(stream)->m_output.append(reinterpret_cast<const char*>(data), size);
        return static_cast<ssize_t>(size);
    }
    static ssize_t read(std::uint8_t* buffer, std::size_t size, int, void* stream) {
        std::string_view& input = static_cast<MessageStream*>(stream)->m_input;
        size = std::min(size, input.size());
        std::copy_n(input.begin(), size, buffer);
        input.remove_prefix(size);
        // For an empty input, -1 makes wslay_frame_recv() return WSLAY_ERR_WANT_READ, which ends
        // the loop in feed().
        return size > 0 ? static_cast<ssize_t>(size) : -1;
    }
    static int mask(std::uint8_t* buffer, std::size_t size, void*) {
        return RAND_bytes(buffer, static_cast<int>(size)) == 1 ? 0 : -1;
    }

    wslay_frame_context_ptr context = nullptr;
};

MessageStream::MessageStream(End end) : m_end(end), m_frames(std::make_unique<Frames>(this)) {}
MessageStream::~MessageStream() = default;

void MessageStream::feed(std::string_view bytes) {
    m_input = bytes;
    while (!m_closed && !m_broken && readFrame()) {
    }
    // The view points into the caller's bytes, which need not outlive this call.
    m_input = {};
    // Waits until the loop is over, so that a later ping can replace an earlier one. If a close
    // was answered meanwhile, write() drops the pong.
    if (const auto ping = std::exchange(m_ping, {})) write(WSLAY_PONG, *ping);
}

// Takes the next piece of a frame; false once more bytes are needed.
bool MessageStream::readFrame() {
    wslay_frame_iocb frame = {};
    const ssize_t size = wslay_frame_recv(m_frames->context, &frame);
    if (size == WSLAY_ERR_WANT_READ) return false;
    // The reserved bits belong to extensions, and none is handled here.
    if (size < 0 || frame.rsv != 0) {
        m_broken = true;
        return false;
    }
    const bool control = wslay_is_ctrl_frame(frame.opcode);
    // Checked at the first piece of a frame only: the later pieces of a text frame still carry the
    // text opcode while m_message is already open.
    if (!control && (frame.opcode == WSLAY_CONTINUATION_FRAME) != m_message.has_value() && m_frameRead == 0) {
        m_broken = true;  // a continuation of nothing, or a new message inside another
        return false;
    }
    if (!control && !m_message) m_message = Part{frame.opcode, {}};
    std::string& body = control ? m_control.body : m_message->body;
    // Checked before each piece is added, whatever length the frame announces. With 4,194,000
    // bytes held, 304 more just fit and 305 break the stream.
    if (body.size() + frame.data_length > LONGEST_MESSAGE) {
        m_broken = true;
        return false;
    }
    body.append(reinterpret_cast<const char*>(frame.data), frame.data_length);
    m_frameRead += frame.data_length;
    // An empty frame is complete at once, as both sides are 0.
    if (m_frameRead == frame.payload_length) frameComplete(frame.opcode, frame.fin);
    return true;
}

void MessageStream::frameComplete(std::uint8_t opcode, bool last) {
    m_frameRead = 0;
    if (wslay_is_ctrl_frame(opcode)) {
        m_control.opcode = opcode;
        // Control frames may come between the frames of a message, so they gather in m_control and
        // leave m_message alone. It is emptied here for the next one.
        answerControl(std::exchange(m_control, {}));
    } else if (last) {
        m_ready.push_back(std::move(m_message->body));
        m_message.reset();
    }
}

void MessageStream::answerControl(const Part& control) {
    if (control.opcode == WSLAY_PING) m_ping = control.body;
    if (control.opcode != WSLAY_CONNECTION_CLOSE) return;
    // If this end had said goodbye first, write() drops this second close. Messages completed
    // before it can still be fetched with next().
    sendClose();
    m_closed = true;
}

std::optional<std::string> MessageStream::next() {
    if (m_ready.empty()) return {};
    std::string message = std::move(m_ready.front());
    m_ready.pop_front();
    return message;
}

void MessageStream::send(std::string_view body) { write(WSLAY_TEXT_FRAME, body); }

void MessageStream::sendClose() {
    // The code goes out with its high byte first: 1000 is 0x03E8, so 0x03 and then 0xE8.
    const char normal[] = {char(WSLAY_CODE_NORMAL_CLOSURE >> 8), char(WSLAY_CODE_NORMAL_CLOSURE & 0xff)};
    write(WSLAY_CONNECTION_CLOSE, {normal, sizeof normal});
    // Set after the write, which would otherwise drop the close itself.
    m_closeSent = true;
}

void MessageStream::write(std::uint8_t opcode, std::string_view body) {
    if (m_closeSent) return;  // nothing may follow a close
    wslay_frame_iocb frame = {};
    frame.fin = 1;
    frame.opcode = opcode;
    // The protocol wants frames masked from the client and unmasked from the server.
    frame.mask = m_end == End::Client;
    frame.payload_length = body.size();
    frame.data = reinterpret_cast<const std::uint8_t*>(body.data());
    frame.data_length = body.size();
    wslay_frame_send(m_frames->context, &frame);
}

std::string newWebSocketKey() {
    unsigned char bytes[16];
    RAND_bytes(bytes, sizeof bytes);
    return base64(bytes, sizeof bytes);
}

std::string webSocketAccept(const std::string& key) {
    const std::string proof = key + "258EAFA5-E914-47DA-95CA-C5AB0DC85B11";  // fixed by RFC 6455
    unsigned char digest[EVP_MAX_MD_SIZE];
    unsigned size = 0;
    EVP_Digest(proof.data(), proof.size(), digest, &size, EVP_sha1(), nullptr);
    return base64(digest, size);
}

}  // namespace eng
