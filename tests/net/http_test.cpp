/*
 * Drives eng::Http against a server in the same thread and checks requests, failures, time-outs,
 * cancelling and downloads. A test sets answer to decide what the server replies, sends a request
 * and lets frames pass until the callback has stored the result. Time comes from a virtual clock
 * that the test moves, so a delay of 100 seconds costs no real waiting. One test runs a socket
 * server of its own on a thread, for an answer that never ends.
 */
#include <gmock/gmock.h>

#include <netinet/in.h>
#include <sys/socket.h>

#include <filesystem>
#include <fstream>
#include <thread>

#include "engine/base/errors.h"
#include "engine/net/curl.h"
#include "tests/net/loop.h"

using namespace testing;

namespace {

std::string fileText(const std::string& path) {
    std::ifstream file(path);
    return {std::istreambuf_iterator<char>(file), {}};
}

struct HttpTest : Test, Loop {};

struct DownloadTest : HttpTest {
    // The process id keeps runs that go on at the same time out of each other's folder. Nothing
    // here creates it; the downloads have to.
    const std::string folder = TempDir() + "downloads" + std::to_string(getpid());
    ~DownloadTest() override { std::filesystem::remove_all(folder); }

    eng::HttpAnswer fetch(eng::HttpDownload download) {
        // This local hides the Loop's answer, which is the server's function. If no result comes
        // before until gives up, an answer with default values is returned.
        std::optional<eng::HttpAnswer> answer;
        http.download(std::move(download), [&](const eng::HttpAnswer& arrived) { answer = arrived; });
        until([&] { return answer.has_value(); });
        return answer.value_or(eng::HttpAnswer{});
    }
};

TEST_F(HttpTest, QueryFormAndHeadersArriveAsTheyWereGiven) {
    // Holds characters that mean something in a query or a form: unescaped, the & would split the
    // field and the + would arrive as a space.
    const std::string awkward = "{\"名\":\"a+b&c=d %\"}";
    dev::Request seen;
    answer = [&](const dev::Request& request) {
        seen = request;
        return dev::Response{.status = 404, .body = "gone"};
    };
    const eng::HttpAnswer got =
        ask({.url = url("/api/"), .query = {{"api_args", awkward}}, .headers = {{"Mark", "x"}}});
    // A 404 is still an answer, so its status and body reach the caller.
    EXPECT_EQ(got.status, 404);
    EXPECT_EQ(got.body, "gone");
    EXPECT_EQ(seen.method, "GET");
    EXPECT_EQ(seen.fields["api_args"], awkward);
    EXPECT_EQ(seen.headers["mark"], "x");

    // No method is named: the form alone makes it a POST. The matcher below fails on a surplus
    // field as well as on a missing one.
    ask({.url = url("/api/"), .form = {{"api_name", "login"}, {"api_args", awkward}}});
    EXPECT_EQ(seen.method, "POST");
    EXPECT_THAT(seen.fields, UnorderedElementsAre(Pair("api_name", "login"), Pair("api_args", awkward)));
}

TEST_F(HttpTest, EveryFailureHasACodeAndATextThatKeepsSecrets) {
    // The line is dropped, the body is cut after 4 bytes, or the answer is 100 seconds late. ask
    // stops waiting after 2000 frames, about 33 seconds, so the request's own time-out has to
    // strike before that.
    const dev::Response faults[] = {
        {.drop = true}, {.body = "half an answer", .cutAfter = 4}, {.delay = 100}};
    for (const dev::Response& fault : faults) {
        answer = [&](const dev::Request&) { return fault; };
        const eng::HttpAnswer got = ask({.url = url("/?password=secret"), .secret = true});
        EXPECT_EQ(got.status, 0);
        EXPECT_NE(got.errorCode, 0);
        EXPECT_THAT(got.errorText, AllOf(Not(IsEmpty()), Not(HasSubstr("secret"))));
    }
    const eng::HttpAnswer refused = ask({.url = "http://127.0.0.1:1/?password=secret", .secret = true});
    EXPECT_NE(refused.errorCode, 0);
    // The port is above 65535, so the address itself is at fault, and here the word to be kept out
    // of the text stands in the host name.
    const eng::HttpAnswer malformed = ask({.url = "http://secret.invalid:99999", .secret = true});
    EXPECT_THAT(malformed.errorText, AllOf(Not(IsEmpty()), Not(HasSubstr("secret"))));
}

// A refused connection means that no server can have seen the request. A server that takes the
// request and then drops the line leaves sent true, because the order may have been carried out.
TEST_F(HttpTest, WhatWasNeverSentIsToldApart) {
    EXPECT_FALSE(ask({.url = "http://127.0.0.1:1/"}).sent);
    answer = [](const dev::Request&) { return dev::Response{.drop = true}; };
    EXPECT_TRUE(ask({.url = url("/")}).sent);
}

TEST_F(HttpTest, AnOrderWithoutAnAnswerIsNotQuietlyGivenAgain) {
    // The first request leaves its connection open for the next one. When a reused connection dies
    // without an answer, libcurl by itself repeats the request on a fresh one, which once has to
    // prevent.
    answer = [](const dev::Request&) { return dev::Response{.keepsLine = true}; };
    ask({.url = url("/")});
    int orders = 0;
    answer = [&](const dev::Request&) {
        ++orders;
        return dev::Response{.drop = true};
    };
    EXPECT_NE(ask({.url = url("/"), .once = true}).errorCode, 0);
    // Counted at the server: 2 would mean that the order had been given twice.
    EXPECT_EQ(orders, 1);
}

TEST_F(HttpTest, TimeOutsFollowTheInjectedClock) {
    answer = [](const dev::Request&) { return dev::Response{.delay = 20}; };
    std::optional<eng::HttpAnswer> got;
    http.send({.url = url("/"), .timeout = 15}, [&](const eng::HttpAnswer& arrived) { got = arrived; });
    // Frames of 0.1 seconds stop soon after 14.9, where nothing may have arrived. The 0.2 seconds
    // after that pass the time-out of 15 but stay well short of the answer at 20.
    until([&] { return clock.monotonic() > 14.9; }, 0.1);
    EXPECT_FALSE(got);
    frame(0.2);
    ASSERT_TRUE(got);
    EXPECT_EQ(got->status, 0);
}

TEST_F(HttpTest, FieldsBehindAnAnswerMustEnd) {
    const int listener = socket(AF_INET, SOCK_STREAM, 0);
    // The port stays 0, so the system picks a free one, and getsockname writes it back into
    // address for the url below.
    sockaddr_in address{.sin_family = AF_INET, .sin_addr = {htonl(INADDR_LOOPBACK)}};
    socklen_t size = sizeof address;
    auto* where = reinterpret_cast<sockaddr*>(&address);
    ASSERT_EQ(bind(listener, where, size) | listen(listener, 1) | getsockname(listener, where, &size), 0);
    // Needs a thread because accept and send block. The loop ends when the client closes its end
    // and send fails; MSG_NOSIGNAL turns the signal that would end the process into that plain
    // failure.
    std::thread server([listener] {
        const int line = accept(listener, nullptr, nullptr);
        // The chunk of size 0 ends the body. What follows are trailer fields, which only an empty
        // line would finish, and none is ever sent.
        std::string text = "HTTP/1.1 200 OK\r\nTransfer-Encoding: chunked\r\n\r\n0\r\n";
        while (send(line, text.data(), text.size(), MSG_NOSIGNAL) > 0) text = "A: b\r\n";
        close(line);
    });
    std::optional<eng::HttpAnswer> got;
    http.send({.url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port))},
              [&](const eng::HttpAnswer& arrived) { got = arrived; });
    // The frames last 0 seconds, so the virtual clock stands still and no time-out can be what
    // ends the request. The sleep gives the server thread real time to send.
    const auto ended = [&] { return usleep(1000), got.has_value(); };
    EXPECT_TRUE(until(ended, 0)) << "long before the time is over";
    // If the request is still running, this takes it past its time-out, so that the connection
    // closes, send fails in the thread and join can return.
    clock.advance(1000);
    http.step();
    server.join();
    close(listener);
}

TEST_F(HttpTest, AuthorizationStaysWithItsHost) {
    std::map<std::string, std::string> authorization;
    answer = [&](const dev::Request& request) {
        authorization[request.path] = request.headers.contains("authorization") ? "sent" : "kept";
        // The way leads from /start to /same on the same host and then to /other under the name
        // localhost: the same server and port, but another host to the client, so the header must
        // stay behind.
        const std::string next = request.path == "/start" ? url("/same") : url("/other", "localhost");
        return request.path == "/other" ? dev::Response{}
                                        : dev::Response{.status = 302, .headers = {{"Location", next}}};
    };
    EXPECT_EQ(ask({.url = url("/start"), .headers = {{"Authorization", "token abc"}}}).status, 200);
    EXPECT_THAT(authorization,
                UnorderedElementsAre(Pair("/start", "sent"), Pair("/same", "sent"), Pair("/other", "kept")));
}

TEST_F(HttpTest, NobodyIsCalledForWhatIsNoLongerWanted) {
    std::vector<std::string> called;
    const auto note = [&](std::string name) {
        return [&called, name](const eng::HttpAnswer&) { called.push_back(name); };
    };
    eng::Life owner;
    eng::HttpId later = 0;
    eng::setErrorHook([&](const eng::ErrorReport& report) { called.push_back("fault: " + report.message); });
    // The first callback cancels the second request, ends the owner of the third and then throws.
    // It captures later by reference, since that id is known only after this request has been
    // sent.
    http.send({.url = url("/")}, [&](const eng::HttpAnswer&) {
        http.cancel(later);
        owner.end();
        throw std::runtime_error("broken callback");
    });
    later = http.send({.url = url("/")}, note("cancelled"));
    http.send({.url = url("/")}, note("ownerless"), owner.alive());
    http.send({.url = url("/")}, note("wanted"));
    EXPECT_TRUE(until([&] { return http.pending() == 0; }));
    // The hook refers to the local called, so it has to go before the test returns.
    eng::setErrorHook({});
    // The exception ends up in the error hook and does not keep the last request from its
    // callback.
    EXPECT_THAT(called, ElementsAre("fault: broken callback", "wanted"));
}

TEST_F(HttpTest, ARunThatStaysOnTheDeviceLooksUpNoName) {
    eng::stayOnDevice();
    // Names under .invalid never resolve. The url carries the local server's port, so a 200 shows
    // that the name was led to this device without a lookup.
    EXPECT_EQ(ask({.url = url("/", "elsewhere.invalid")}).status, 200);
}

TEST_F(DownloadTest, WritesTheFileAndReportsItsGrowth) {
    answer = [](const dev::Request&) { return dev::Response{.body = std::string(300'000, 'x')}; };
    std::vector<std::uint64_t> steps;
    // Neither the folder nor deep exists yet, so the download has to create both.
    const std::string file = folder + "/deep/a.bin";
    EXPECT_EQ(
        fetch({.url = url("/a"), .file = file, .progress = [&](auto received) { steps.push_back(received); }})
            .status,
        200);
    EXPECT_EQ(fileText(file), std::string(300'000, 'x'));
    // progress gets the total so far, not the size of the latest piece: the numbers never fall and
    // end at the full size.
    EXPECT_EQ(steps.back(), 300'000);
    EXPECT_TRUE(std::is_sorted(steps.begin(), steps.end()));
}

TEST_F(DownloadTest, AFailureLeavesNoFile) {
    const std::string file = folder + "/a.bin";
    const dev::Response faults[] = {
        {.status = 404, .body = "not here"},
        {.body = std::string(2000, 'x')},  // more than the 1000 that were announced
        {.body = "half", .cutAfter = 2}};
    for (const dev::Response& fault : faults) {
        answer = [&](const dev::Request&) { return fault; };
        // Whether the server says no, sends too much or stops after 2 of 4 bytes, neither an error
        // page nor a partial file may stay behind.
        EXPECT_NE(fetch({.url = url("/a"), .file = file, .maxSize = 1000}).status, 200);
        EXPECT_FALSE(std::filesystem::exists(file));
    }
    // No folder can be made under /proc, so writing fails, and the text has to name the path.
    EXPECT_THAT(fetch({.url = url("/a"), .file = "/proc/none/a.bin"}).errorText,
                HasSubstr("/proc/none/a.bin"));
}

TEST_F(DownloadTest, FiveRunAtOnceAndRequestsPassThem) {
    int seen = 0, done = 0;
    answer = [&](const dev::Request& request) {
        // Returns before the count, so seen holds downloads only.
        if (request.path == "/quick") return dev::Response{.body = "now"};
        ++seen;
        return dev::Response{.body = "x", .delay = 1};
    };
    for (int i = 0; i < 8; ++i)
        http.download({.url = url("/slow"), .file = folder + "/" + std::to_string(i)},
                      [&](const eng::HttpAnswer&) { ++done; });
    EXPECT_EQ(ask({.url = url("/quick")}).body, "now");
    // Stops short of the 1 second that each slow answer takes. No download has finished by then,
    // so seen is the number running at once, and the other three of the eight still wait.
    until([&] { return clock.monotonic() > 0.9; });
    EXPECT_EQ(seen, 5);
    EXPECT_TRUE(until([&] { return done == 8; }));
}

}  // namespace
