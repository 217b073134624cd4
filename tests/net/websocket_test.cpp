/*
 * Checks eng::WebSocket against the Loop's server, which hands its end of each new line to the
 * test. The handlers write into events, so one list shows the order of open, messages, error and
 * close. Frames move the client, but the server's end moves only when a test calls line->step().
 * That lets a test play a server that is slow, silent or gone.
 */
#include "engine/net/websocket.h"

#include <gmock/gmock.h>

#include "tests/net/loop.h"

using namespace testing;

namespace {

struct WebSocketTest : Test, Loop {
    std::vector<std::string> events;
    std::unique_ptr<dev::Line> line;  // the server's end
    std::unique_ptr<eng::WebSocket> socket;

    WebSocketTest() {
        opened = [this](const dev::Request&, std::unique_ptr<dev::Line> opening) {
            line = std::move(opening);
        };
    }

    void connect(const std::string& address) {
        socket = std::make_unique<eng::WebSocket>(
            address,
            eng::WebSocket::Handlers{.open = [this] { events.push_back("open"); },
                                     .message = [this](const std::string& body) { events.push_back(body); },
                                     .close = [this] { events.push_back("close"); },
                                     .error = [this](const std::string&) { events.push_back("error"); }});
    }
    std::string address() const { return "ws" + url("/push?token=abc").substr(4); }
    void connect() { connect(address()); }

    bool closed() {
        // Steps of 0.1 let up to 200 virtual seconds pass, which leaves room for a closing that
        // has to time out.
        return until([this] { return socket->state() == eng::WebSocket::State::Closed; }, 0.1);
    }
    bool openLine() {
        connect();
        // Waits for both ends, since the server may hold its line before the client knows that it
        // is open.
        return until([this] { return line && socket->state() == eng::WebSocket::State::Open; });
    }
    std::string received() {
        std::optional<std::string> message;
        until([&] {
            line->step();
            message = line->next();
            return message.has_value();
        });
        // A word instead of an empty string, because an empty message is a valid result here.
        return message.value_or("nothing");
    }
};

TEST_F(WebSocketTest, CarriesAnyBytesBothWays) {
    ASSERT_TRUE(openLine());
    std::string every = "2001";
    // The cast wraps around, so all 256 byte values occur. With 300'004 bytes the body is also too
    // long for a 16-bit length field.
    for (int i = 0; i < 300'000; ++i) every += static_cast<char>(i);
    // The length of 2 is given because the string would otherwise end at its zero byte.
    for (const std::string& body : {every, std::string("\0\xff", 2), std::string()}) {
        EXPECT_TRUE(socket->send(body));
        EXPECT_EQ(received(), body);
        line->send(body);
        // Drops the open event, or the message of the round before, so that only the new body is
        // left to compare.
        events.clear();
        until([&] {
            line->step();
            return !events.empty();
        });
        EXPECT_THAT(events, ElementsAre(body));
    }
}

TEST_F(WebSocketTest, AFailedAttemptReportsAnErrorAndThenTheClose) {
    connect("ws://127.0.0.1:1/");
    // Still connecting, so send refuses, and the attempt adds no event of its own.
    EXPECT_FALSE(socket->send("too early"));
    EXPECT_TRUE(closed());
    opened = nullptr;  // the server refuses
    connect();
    EXPECT_TRUE(closed());
    connect("no address");
    EXPECT_TRUE(closed());
    EXPECT_THAT(events, ElementsAre("error", "close", "error", "close", "error", "close"));
}

TEST_F(WebSocketTest, ALostLineIsAnErrorAndAGoodbyeIsNot) {
    ASSERT_TRUE(openLine());
    line->send("last words");
    // Puts the message on the wire before the server's end is destroyed without a goodbye. The
    // client has to deliver it before it reports the loss.
    line->step();
    line.reset();
    EXPECT_TRUE(closed());
    EXPECT_THAT(events, ElementsAre("open", "last words", "error", "close"));

    events.clear();
    ASSERT_TRUE(openLine());
    line->close();
    EXPECT_TRUE(closed());
    EXPECT_THAT(events, ElementsAre("open", "close"));
}

TEST_F(WebSocketTest, ClosingWaitsForTheServerButNotForever) {
    ASSERT_TRUE(openLine());
    socket->close();
    // One frame sends the goodbye, but the server's end has not been stepped and cannot have
    // replied, so the state is Closing.
    frame();
    EXPECT_EQ(socket->state(), eng::WebSocket::State::Closing);
    line->step();
    until([&] { return events.size() > 1; });
    // Less than a second has passed: the server's reply ended the wait, not a time limit.
    EXPECT_LT(clock.monotonic(), 1);

    // Emptied so that openLine waits for the new line instead of finding the old one.
    line.reset();
    ASSERT_TRUE(openLine());
    socket->close();  // and the server's end stays silent
    EXPECT_TRUE(closed());
    EXPECT_THAT(events, ElementsAre("open", "close", "open", "close"));
}

// The frame goes on, and what it did not take comes with the next ones.
TEST_F(WebSocketTest, ASenderThatNeverStopsGetsItsShareOfAFrame) {
    ASSERT_TRUE(openLine());
    events.clear();
    // Returns how many events there are after a single frame. The five steps before it give the
    // server's end the chance to write out what it was told to send.
    const auto sent = [this](int count, const std::string& body) {
        for (int i = 0; i < count; ++i) line->send(body);
        for (int i = 0; i < 5; ++i) line->step();
        frame();
        return events.size();
    };
    // Of 5 million bytes in 50 messages, one frame delivers at least 1 message and at most 11.
    EXPECT_THAT(sent(50, std::string(100'000, 'x')), AllOf(Gt(0), Lt(12)));
    EXPECT_TRUE(until([this] {
        line->step();
        return events.size() == 50;
    }));
    events.clear();
    // Small messages meet a limit by number: 1000 of the 2500 in one frame.
    EXPECT_EQ(sent(2500, "x"), 1000);
    line.reset();
    EXPECT_TRUE(closed());
    // The 1500 messages still waiting when the line is lost come first, then error and close make
    // 2502.
    EXPECT_EQ(events.size(), 2500 + 2);
}

TEST_F(WebSocketTest, MayBeDestroyedInsideItsOwnHandlers) {
    const auto destroy = [this] { socket.reset(); };
    for (const std::string handler : {"open", "message", "close", "error"}) {
        int calls = 0;
        const auto once = [&, destroy] {
            // Counts before destroying, because the socket takes the running handler with it and
            // nothing the closure captured may be used afterwards.
            ++calls;
            destroy();
        };
        // Each round sets one handler and leaves the other three empty, so the socket must also
        // cope with those.
        eng::WebSocket::Handlers handlers;
        if (handler == "open") handlers.open = once;
        if (handler == "message") handlers.message = [once](const std::string&) { once(); };
        if (handler == "close") handlers.close = once;
        if (handler == "error") handlers.error = [once](const std::string&) { once(); };
        line.reset();
        socket = std::make_unique<eng::WebSocket>(address(), handlers);
        until([&] { return line != nullptr; });
        // Two messages arrive, yet the message handler may run only once, as the first call
        // destroys the socket. Dropping the line further down brings on error and close.
        line->send("one");
        line->send("two");
        line->step();
        for (int i = 0; i < 5; ++i) frame();
        line.reset();
        EXPECT_TRUE(until([&] { return !socket; })) << handler;
        EXPECT_EQ(calls, 1) << handler;
    }
}

}  // namespace
