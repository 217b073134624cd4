/*
 * Lets a test talk to the server over HTTP without waiting in real time: each frame moves the
 * virtual clock and then steps server, client and scheduler by hand. A request is sent and frames
 * are run until its answer arrives; calls wrap arguments and answer in JSON, and entering chains
 * two of them to get a player's token. Nothing moves between frames, so server time passes only
 * when a test runs frames or skips it.
 */
#pragma once

#include "devserver/server.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/scheduler.h"
#include "engine/codec/json.h"
#include "engine/net/http.h"

using eng::Value;

// The server and a bare client of it in one thread, on one virtual clock.
struct Play {
    eng::VirtualClock clock;
    eng::Scheduler scheduler;
    // Sits between the clock and scheduler it registers and the server and client, so the context
    // is filled before those are built and emptied only after they are destroyed.
    struct Services {
        explicit Services(Play& play) {
            eng::context().clock = &play.clock;
            eng::context().scheduler = &play.scheduler;
        }
        ~Services() { eng::context() = {}; }
    } services{*this};
    dev::Server server;
    eng::Http http;

    explicit Play(dev::ServerOptions options = {}) : server(options) {}

    void frame(double seconds = 1.0 / 60) {
        clock.advance(seconds);
        server.step();
        http.step();
        scheduler.step(seconds);
    }
    template <class Condition>
    bool until(Condition condition) {
        // Gives up after 2000 frames, about 33 virtual seconds, so a lost answer fails a test
        // instead of hanging it.
        for (int frames = 0; frames < 2000 && !condition(); ++frames) frame();
        return condition();
    }

    eng::HttpAnswer fetch(const std::string& path, std::vector<eng::HttpField> query = {},
                          const std::string& token = {}) {
        std::optional<eng::HttpAnswer> answer;
        eng::HttpRequest request = {.url = server.address() + path, .query = std::move(query)};
        if (!token.empty()) request.headers.push_back({"Authorization", "token " + token});
        http.send(request, [&](const eng::HttpAnswer& arrived) { answer = arrived; });
        until([&] { return answer.has_value(); });
        return answer.value_or(eng::HttpAnswer{});
    }

    // The envelope of an API's answer.
    Value call(const std::string& name, const Value& args = Value::map(), const std::string& token = {}) {
        const eng::HttpAnswer answer =
            fetch("/api/", {{"api_name", name}, {"api_args", eng::writeJson(args)}}, token);
        return eng::parseJson(answer.body).valueOr({});
    }

    // The token of an account's player, as the client gets it.
    std::string enter(const std::string& account) {
        const Value login = call("login", Value::map({{"name", account}, {"password", account}}));
        // The login's token serves only to make the user; the one returned here is what later
        // calls carry.
        const Value user =
            call("make_user",
                 Value::map({{"token", login["data"]["login_info"]["game_token"]}, {"server_id", "1"}}));
        return user["data"].text("game_token");
    }
};
