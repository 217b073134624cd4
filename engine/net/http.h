#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/base/life.h"

namespace eng {

struct HttpField {
    std::string name, value;
};

struct HttpRequest {
    std::string url;
    std::vector<HttpField> query;    // added to the address, encoded on the way
    std::vector<HttpField> form;     // any field here makes the request a POST
    std::vector<HttpField> headers;  // `Authorization` never follows a redirect to another host
    double timeout = 15;             // seconds
    bool secret = false;             // the address carries credentials: no error text names any part of it
    // It goes out on a fresh line. On one that has served before, an answer that is lost would be asked for
    // again without a word, and what the request orders would be done twice.
    bool once = false;
};

struct HttpAnswer {
    int status = 0;  // 0: nothing arrived, and the error says why
    std::string body;
    int errorCode = 0;
    std::string errorText;
    bool sent = false;  // some of the request went out: the server may have done what it says
};

struct HttpDownload {
    std::string url;
    std::string file;           // stands there once all of it has arrived
    std::uint64_t maxSize = 0;  // a longer answer is a failure; 0: any length
    double timeout = 30;        // seconds without a byte
    std::function<void(std::uint64_t received)> progress;
};

using HttpId = std::uint64_t;  // never used again

// Requests and downloads of the frame loop. Callbacks run inside step() and are dropped, with the transfer,
// once their owner is gone. Downloads have lines of their own, so that no request waits behind them.
class Http {
  public:
    using Done = std::function<void(const HttpAnswer&)>;
    static constexpr std::size_t PARALLEL_DOWNLOADS = 5;  // the others wait their turn

    Http();
    ~Http();
    Http(const Http&) = delete;
    Http& operator=(const Http&) = delete;

    HttpId send(HttpRequest request, Done done, Alive owner = {});
    HttpId download(HttpDownload download, Done done, Alive owner = {});  // the answer has no body
    void cancel(HttpId id);                                               // its callbacks are not called
    void step();                                                          // once a frame
    std::size_t pending() const;

  private:
    class Pool;
    std::unique_ptr<Pool> m_requests, m_downloads;
    HttpId m_last = 0;
};

}  // namespace eng
