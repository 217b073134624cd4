/*
 * Runs a libmicrohttpd listener for HTTP, or HTTPS when there is a key, inside the caller's own
 * thread. The library calls access() several times for one request; an Exchange collects the
 * pieces between the calls, and take() then answers, delays or upgrades it. A delayed answer stays
 * in its Exchange while the connection is suspended and listed by due time in m_delayed. step()
 * resumes what is due, which brings the library back to take() to write it. An upgraded connection
 * leaves as a Line through m_open.
 */
#include "devserver/http/front.h"

#include <cctype>
#include <utility>

#include <arpa/inet.h>
#include <microhttpd.h>

#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace dev {

namespace {

// Header names may come in any case, while take() and upgrade() look them up in lower case.
std::string lower(std::string text) {
    for (char& letter : text) letter = static_cast<char>(std::tolower(letter));
    return text;
}

sockaddr_in loopback(int port) {
    sockaddr_in address = {};
    address.sin_family = AF_INET;
    address.sin_port = htons(static_cast<std::uint16_t>(port));
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    return address;
}

// The library counts references to a response. Queuing one takes a reference of its own, so
// write() and upgrade() can let go of theirs on return.
struct EndResponse {
    void operator()(MHD_Response* response) const { MHD_destroy_response(response); }
};
using ResponseHandle = std::unique_ptr<MHD_Response, EndResponse>;

}  // namespace

// One request from its first line to the end of its answer.
struct Front::Exchange {
    ~Exchange() {
        if (form) MHD_destroy_post_processor(form);
    }
    Request request;
    // Stays null for anything but a POST, and where the library can't parse the type of the body.
    MHD_PostProcessor* form = nullptr;
    // Once set, the answer has been worked out and only waits to be written.
    std::optional<Response> delayed;
};

// libmicrohttpd speaks through plain functions; each finds its way back to an object here.
struct Front::Callbacks {
    // A name without a value counts as empty, and of several with the same name the last one
    // stays.
    static MHD_Result field(void* into, MHD_ValueKind, const char* name, const char* value) {
        (*static_cast<std::map<std::string, std::string>*>(into))[name] = value ? value : "";
        return MHD_YES;
    }
    static MHD_Result header(void* into, MHD_ValueKind kind, const char* name, const char* value) {
        return field(into, kind, lower(name).c_str(), value);
    }
    // A long value comes in pieces.
    static MHD_Result formField(void* exchange, MHD_ValueKind, const char* name, const char*, const char*,
                                const char*, const char* data, std::uint64_t offset, std::size_t size) {
        std::string& value = static_cast<Exchange*>(exchange)->request.fields[name];
        // Offset 0 begins a value, so a form field replaces one of the same name from the query
        // instead of growing it. A value in two pieces, at offsets 0 and 60, is cleared once and
        // appended to twice.
        if (offset == 0) value.clear();
        value.append(data, size);
        return MHD_YES;
    }

    // The first call for a request brings only its head, the next ones pieces of the body, and one
    // with size 0 says that all is there. A connection that was suspended comes in by that last
    // way again.
    static MHD_Result access(void* front, MHD_Connection* connection, const char* url, const char* method,
                             const char*, const char* body, std::size_t* bodySize, void** kept) {
        auto* exchange = static_cast<Exchange*>(*kept);
        if (!exchange) {
            *kept = exchange = new Exchange;
            Request& request = exchange->request;
            request.method = method;
            request.path = url;
            MHD_get_connection_values(connection, MHD_GET_ARGUMENT_KIND, &field, &request.fields);
            MHD_get_connection_values(connection, MHD_HEADER_KIND, &header, &request.headers);
            if (request.method == "POST")
                exchange->form = MHD_create_post_processor(connection, 64 << 10, &formField, exchange);
            // No answer is queued yet: the library has to read the body first.
            return MHD_YES;
        }
        if (*bodySize > 0) {
            // A body that is no form is passed over. The size must be set to 0 either way, as it
            // tells the library how much is left unread.
            if (exchange->form) MHD_post_process(exchange->form, body, *bodySize);
            *bodySize = 0;
            return MHD_YES;
        }
        return static_cast<MHD_Result>(static_cast<Front*>(front)->take(connection, *exchange));
    }
    // The library calls this for requests that broke off, too, so the Exchange is freed here and
    // nowhere else.
    static void completed(void*, MHD_Connection*, void** kept, MHD_RequestTerminationCode) {
        delete static_cast<Exchange*>(std::exchange(*kept, nullptr));
    }

    // The early bytes came in behind the handshake and the library has already read them. The Line
    // must get them, since the socket won't deliver them again.
    static void opened(void* front, MHD_Connection*, void* kept, const char* early, std::size_t earlySize,
                       MHD_socket socket, MHD_UpgradeResponseHandle* handle) {
        static_cast<Front*>(front)->m_open(
            static_cast<Exchange*>(kept)->request,
            std::make_unique<Line>(socket, handle, std::string_view(early, earlySize)));
    }

    // The body of an answer that breaks off.
    static ssize_t part(void* body, std::uint64_t position, char* buffer, std::size_t room) {
        // The response announces the length of the full body, but this string holds only the part
        // before the cut. With 10 bytes and a cut after 4, four go out, and the error then makes
        // the library close the connection.
        const std::string& text = *static_cast<std::string*>(body);
        if (position >= text.size()) return MHD_CONTENT_READER_END_WITH_ERROR;
        return static_cast<ssize_t>(text.copy(buffer, room, position));
    }
    static void endPart(void* body) { delete static_cast<std::string*>(body); }
};

Front::Front(int port, Answer answer, Admit admit, Open open, const Certificate& certificate)
    : m_answer(std::move(answer)), m_admit(std::move(admit)), m_open(std::move(open)) {
    const sockaddr_in address = loopback(port);
    std::vector<MHD_OptionItem> secure;
    if (!certificate.key.empty()) {
        secure.push_back({MHD_OPTION_HTTPS_MEM_KEY, 0, const_cast<char*>(certificate.key.c_str())});
        secure.push_back({MHD_OPTION_HTTPS_MEM_CERT, 0, const_cast<char*>(certificate.chain.c_str())});
    }
    // The list needs an end mark even when it is otherwise empty. More than one entry therefore
    // means that there is a key, which is what turns TLS on below.
    secure.push_back({MHD_OPTION_END, 0, nullptr});
    // Without a flag for a thread of its own the daemon works only inside MHD_run_wait().
    // Suspending and upgrading have to be allowed at the start.
    const unsigned flags =
        MHD_ALLOW_SUSPEND_RESUME | MHD_ALLOW_UPGRADE | (secure.size() > 1 ? MHD_USE_TLS : 0);
    m_daemon = MHD_start_daemon(flags, 0, nullptr, nullptr, &Callbacks::access, this, MHD_OPTION_SOCK_ADDR,
                                &address, MHD_OPTION_NOTIFY_COMPLETED, &Callbacks::completed, nullptr,
                                MHD_OPTION_ARRAY, secure.data(), MHD_OPTION_END);
    if (!m_daemon) throw eng::Fault("cannot listen on port " + std::to_string(port));
}

// The library demands that no connection is suspended when the daemon stops.
Front::~Front() {
    for (const auto& [due, connection] : m_delayed) MHD_resume_connection(connection);
    MHD_stop_daemon(m_daemon);
}

// Asks the daemon, as with port 0 the system has picked the number.
int Front::port() const { return MHD_get_daemon_info(m_daemon, MHD_DAEMON_INFO_BIND_PORT)->port; }

// The library counts in milliseconds: 0.05 becomes 50, and 0 doesn't wait. An answer that falls
// due during the wait starts with the next step.
void Front::step(double patience) {
    resumeDelayed();
    MHD_run_wait(m_daemon, static_cast<std::int32_t>(patience * 1000));
}

void Front::resumeDelayed() {
    // The first entry later than now, so one that is due exactly now goes along.
    const auto due = m_delayed.upper_bound(eng::context().clock->monotonic());
    for (auto delayed = m_delayed.begin(); delayed != due; ++delayed) MHD_resume_connection(delayed->second);
    m_delayed.erase(m_delayed.begin(), due);
}

int Front::take(MHD_Connection* connection, Exchange& exchange) {
    // Second time round after a delay: m_answer must not run again for the same request.
    if (exchange.delayed) return write(connection, *exchange.delayed);
    if (exchange.request.headers.contains("sec-websocket-key")) return upgrade(connection, exchange);
    // This is what goes out when m_answer throws, because the assignment is then never reached.
    Response response = {.status = 500, .body = "a fault of the server"};
    eng::guarded("request " + exchange.request.path, [&] { response = m_answer(exchange.request); });
    if (response.delay <= 0) return write(connection, response);
    // A delay of 1.5 at moment 100 is due at 101.5.
    m_delayed.emplace(eng::context().clock->monotonic() + response.delay, connection);
    exchange.delayed = std::move(response);
    MHD_suspend_connection(connection);
    return MHD_YES;
}

int Front::write(MHD_Connection* connection, const Response& response) {
    // MHD_NO makes the library close the connection with nothing sent.
    if (response.drop) return MHD_NO;
    // The default cut, npos, is never below the size, so such a body goes out whole. It is copied
    // because take() may pass a response that ends with the call.
    const std::string& body = response.body;
    const ResponseHandle handle(
        response.cutAfter < body.size()
            ? MHD_create_response_from_callback(body.size(), 4096, &Callbacks::part,
                                                new std::string(body, 0, response.cutAfter),
                                                &Callbacks::endPart)
            : MHD_create_response_from_buffer(body.size(), const_cast<char*>(body.data()),
                                              MHD_RESPMEM_MUST_COPY));
    // On a line that served before, a client takes a dropped answer for an old line and quietly asks again.
    if (!response.keepsLine) MHD_add_response_header(handle.get(), MHD_HTTP_HEADER_CONNECTION, "close");
    for (const auto& [name, value] : response.headers)
        MHD_add_response_header(handle.get(), name.c_str(), value.c_str());
    return MHD_queue_response(connection, static_cast<unsigned>(response.status), handle.get());
}

int Front::upgrade(MHD_Connection* connection, Exchange& exchange) {
    // Without m_open the line is refused before m_admit is called. Whoever passes an Open must
    // pass an Admit as well, as calling an empty function throws.
    if (!m_open || !m_admit(exchange.request)) return write(connection, {.status = 403, .body = "refused"});
    const ResponseHandle handle(MHD_create_response_for_upgrade(&Callbacks::opened, this));
    const std::string accept = eng::webSocketAccept(exchange.request.headers["sec-websocket-key"]);
    MHD_add_response_header(handle.get(), MHD_HTTP_HEADER_UPGRADE, "websocket");
    MHD_add_response_header(handle.get(), "Sec-WebSocket-Accept", accept.c_str());
    return MHD_queue_response(connection, MHD_HTTP_SWITCHING_PROTOCOLS, handle.get());
}

}  // namespace dev
