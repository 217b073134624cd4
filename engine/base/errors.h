#pragma once

#include <functional>
#include <stdexcept>
#include <string>
#include <string_view>

namespace eng {

// A fault of the program or its data. It ends the running callback, never the program; expected failures are
// values instead. The trace is taken where it is thrown.
class Fault : public std::runtime_error {
  public:
    explicit Fault(const std::string& message);
    const std::string& trace() const { return m_trace; }

  private:
    std::string m_trace;
};

// Which of the two: an error ends what was to happen (a callback breaks off); a warning tells of data that is
// bad or missing, and the caller goes on with a default.

struct ErrorReport {
    std::string where;  // which kind of callback: "timer", "touch", "message mainscene" …
    std::string message;
    std::string trace;
};

// The one place that hears of faults. Without a hook a report goes to standard error.
void setErrorHook(std::function<void(const ErrorReport&)> hook);
void reportError(std::string_view where, std::string_view message, std::string_view trace = {});

// With a name and place. The same text is told once a run; a new hook hears everything anew.
void setWarningHook(std::function<void(const std::string&)> hook);
void warnOnce(const std::string& message);

// Runs a callback. A fault in it is reported and gives false; the frame loop goes on.
bool reportCurrentException(std::string_view where);
template <class Callback>
bool guarded(std::string_view where, Callback&& callback) {
    try {
        callback();
        return true;
    } catch (...) {
        return reportCurrentException(where);
    }
}

}  // namespace eng
