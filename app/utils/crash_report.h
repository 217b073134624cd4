#pragma once

#include <functional>
#include <string>

#include "engine/base/errors.h"

namespace app {

// Takes the faults that ended a callback: a service on the web, or just a log. Messages name screens and
// requests, never what those carry.
using CrashReporter = std::function<void(const std::string& message, const std::string& trace)>;
void setCrashReporter(CrashReporter reporter);

// The program's error hook. From DEBUG 2 on a fault is in the log, too.
void reportFault(const eng::ErrorReport& report);

}  // namespace app
