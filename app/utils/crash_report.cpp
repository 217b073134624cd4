/*
 * Turns a fault into one message, logs it with its trace and passes both to the reporter; with
 * none set, it goes to the log alone.
 */
#include "app/utils/crash_report.h"

#include "app/utils/log.h"

namespace app {

namespace {

CrashReporter& crashReporter() {
    static CrashReporter reporter;
    return reporter;
}

}  // namespace

void setCrashReporter(CrashReporter reporter) { crashReporter() = std::move(reporter); }

void reportFault(const eng::ErrorReport& report) {
    const std::string message = "error in " + report.where + ": " + report.message;
    log::info("%s\n%s", {message, report.trace});
    if (crashReporter()) crashReporter()(message, report.trace);
}

}  // namespace app
