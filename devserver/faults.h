#pragma once

#include <list>
#include <optional>
#include <string>

#include "devserver/http/front.h"

namespace dev {

// How the next requests are to go wrong, so that tests see the client's answer to it.
struct Fault {
    enum class Kind {
        Http,     // an HTTP status, `value` or 500
        Refuse,   // an envelope with a failure status, `value` or 1
        Slow,     // the right answer, `value` seconds late
        Garbage,  // HTTP 200 with a body that is no envelope
        Cut,      // the line drops in the middle of the answer
        Drop,     // the line drops without an answer
    };
    // An API name or "*" for any, "push" for opening the push channel, or a file below /update/.
    std::string request;
    Kind kind = Kind::Http;
    double value = 0;
    int times = 1;  // how many requests it meets
};

std::optional<Fault::Kind> faultKind(const std::string& name);  // "http", "refuse" …

class Faults {
  public:
    void add(Fault fault) { m_faults.push_back(std::move(fault)); }
    std::optional<Fault> take(const std::string& request);  // uses up one of its times
    std::optional<Fault> takeForApi(const std::string& name);
    void clear() { m_faults.clear(); }

  private:
    std::list<Fault> m_faults;
};

// The right answer, spoilt. An answer that was not asked for yet is not worked out: give a function.
Response spoil(const Fault& fault, const std::function<Response()>& right);

}  // namespace dev
