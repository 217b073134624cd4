#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "devserver/http/line.h"

struct MHD_Connection;
struct MHD_Daemon;

namespace dev {

struct Request {
    std::string method, path;
    std::map<std::string, std::string> fields;   // of the query and of a posted form, decoded
    std::map<std::string, std::string> headers;  // names in lower case
};

struct Response {
    int status = 200;
    std::string body;
    std::map<std::string, std::string> headers = {};

    // How to misbehave on the way.
    double delay = 0;                          // seconds before the answer starts
    std::size_t cutAfter = std::string::npos;  // the line drops after that many bytes of the body
    bool drop = false;                         // the line drops without any answer
    bool keepsLine = false;                    // the next request may come on the same one
};

// The HTTP side on loopback: hands each whole request to one function and writes its answer. It does nothing
// on its own; step() works off what has arrived.
class Front {
  public:
    using Answer = std::function<Response(const Request&)>;
    // Whether a WebSocket line may open; the line itself comes with the second function.
    using Admit = std::function<bool(const Request&)>;
    using Open = std::function<void(const Request&, std::unique_ptr<Line>)>;

    struct Certificate {  // both as PEM text; empty: a line in the clear
        std::string key, chain;
    };

    Front(int port, Answer answer, Admit admit = {}, Open open = {},  // port 0: a free one
          const Certificate& certificate = {});
    ~Front();
    Front(const Front&) = delete;
    Front& operator=(const Front&) = delete;

    int port() const;
    void step(double patience = 0);  // waits so many real seconds for something to happen

  private:
    struct Exchange;
    struct Callbacks;
    int take(MHD_Connection* connection, Exchange& exchange);
    int write(MHD_Connection* connection, const Response& response);
    int upgrade(MHD_Connection* connection, Exchange& exchange);
    void resumeDelayed();

    Answer m_answer;
    Admit m_admit;
    Open m_open;
    std::multimap<double, MHD_Connection*> m_delayed;
    MHD_Daemon* m_daemon;
};

}  // namespace dev
