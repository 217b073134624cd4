/*
 * Feeds hand-built WebSocket frames to MessageStream and checks the messages, the replies and the
 * broken state that result. A stream is either the client's or the server's end, and the output of
 * one can be fed to the other.
 */
#include "engine/net/messages.h"

#include <gmock/gmock.h>

using namespace testing;
using eng::MessageStream;

namespace {

// Frames as they stand on the wire, unmasked: first byte, length, body.
std::string frame(int first, const std::string& body) {
    // Bodies must stay below 126 bytes: 126 and 127 in this place announce a longer length field.
    return std::string{static_cast<char>(first), static_cast<char>(body.size())} + body;
}

TEST(MessageStream, PutsPiecesTogetherWhereverTheyAreCut) {
    // A text in two pieces with a ping between them, then a whole binary message.
    const std::string wire =
        frame(0x01, "one ") + frame(0x89, "ping") + frame(0x80, "whole") + frame(0x82, "binary");
    MessageStream stream(MessageStream::End::Client);
    for (const char byte : wire) stream.feed({&byte, 1});
    EXPECT_EQ(stream.next(), "one whole");
    EXPECT_EQ(stream.next(), "binary");
    EXPECT_EQ(stream.next(), std::nullopt);

    MessageStream server(MessageStream::End::Server);
    server.feed(stream.output());  // the answer to the ping is no message
    EXPECT_EQ(server.next(), std::nullopt);
    // Without an answer to the ping, the checks on the server above would pass on empty input.
    EXPECT_FALSE(stream.output().empty());
    EXPECT_FALSE(server.broken());
}

TEST(MessageStream, ManyPingsGetOneAnswer) {
    std::string pings;
    for (int i = 0; i < 1000; ++i) pings += frame(0x89, "ping");
    MessageStream stream(MessageStream::End::Server);
    stream.feed(pings + frame(0x89, "last"));
    // Only the latest ping is answered, so replies do not pile up while nobody takes the output.
    EXPECT_EQ(stream.output(), frame(0x8a, "last"));
}

TEST(MessageStream, BrokenFramesEndTheLine) {
    // The last one announces a length with all 64 bits set and brings no body.
    const std::string broken[] = {
        frame(0x80, "continues nothing"),
        frame(0x01, "first") + frame(0x81, "second inside the first"),
        frame(0xc1, "reserved bit"),
        frame(0x09, "a ping in pieces"),
        std::string("\x81\x7f\xff\xff\xff\xff\xff\xff\xff\xff", 10),
    };
    for (const std::string& wire : broken) {
        MessageStream stream(MessageStream::End::Client);
        stream.feed(wire);
        EXPECT_TRUE(stream.broken()) << wire;
    }
}

}  // namespace
