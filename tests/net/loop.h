/*
 * Lets client and server take turns inside one test, without threads of its own. Each frame
 * advances the clock, then steps the server, the http client and the scheduler, in that order.
 * until runs frames for a condition, and ask builds on it to make a request look like a plain
 * call.
 */
#pragma once

#include "devserver/http/front.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/net/http.h"

// A frame loop with a virtual clock, and a server in the same thread that answers as a test says.
struct Loop {
    // The lambdas look up answer and opened at each call, so a test may replace them while the
    // server runs. While opened is empty, the server refuses to open a line.
    explicit Loop(const dev::Front::Certificate& certificate = {})
        : front(
              0, [this](const dev::Request& request) { return answer(request); },
              [this](const dev::Request&) { return static_cast<bool>(opened); },
              [this](const dev::Request& request, std::unique_ptr<dev::Line> line) {
                  opened(request, std::move(line));
              },
              certificate) {
        eng::context().clock = &clock;
        eng::context().scheduler = &scheduler;
    }
    // The context points at members of this object and must be emptied before they are gone.
    ~Loop() { eng::context() = {}; }

    void frame(double seconds = 1.0 / 60) {
        clock.advance(seconds);
        front.step();
        http.step();
        scheduler.step(seconds);
    }

    template <class Condition>
    bool until(Condition condition, double seconds = 1.0 / 60) {
        // At most 2000 frames: about 33 virtual seconds at the default step, 200 at steps of 0.1.
        for (int frames = 0; frames < 2000; ++frames) {
            if (condition()) return true;
            frame(seconds);
        }
        return condition();
    }

    eng::HttpAnswer ask(eng::HttpRequest request) {
        std::optional<eng::HttpAnswer> answer;
        http.send(std::move(request), [&](const eng::HttpAnswer& arrived) { answer = arrived; });
        until([&] { return answer.has_value(); });
        return answer.value_or(eng::HttpAnswer{});
    }

    std::string url(const std::string& path, const std::string& host = "127.0.0.1") const {
        return "http://" + host + ":" + std::to_string(front.port()) + path;
    }

    eng::VirtualClock clock;
    eng::Scheduler scheduler;
    std::function<dev::Response(const dev::Request&)> answer = [](const dev::Request&) {
        return dev::Response{};
    };
    std::function<void(const dev::Request&, std::unique_ptr<dev::Line>)> opened;
    dev::Front front;
    eng::Http http;
};
