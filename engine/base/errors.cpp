/*
 * Brings errors and warnings to a hook, or to standard error when there is none or it fails. An
 * exception caught by guarded() is sorted by reportCurrentException, made into a report by
 * reportError and passed on by tell(). A Fault brings the trace recorded at its construction;
 * other exceptions come without one.
 */
#include "engine/base/errors.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdio>
#include <cstdlib>
#include <memory>
#include <unordered_set>

namespace eng {
namespace {

std::string functionName(void* address) {
    Dl_info info;
    if (!dladdr(address, &info)) return "?";
    if (!info.dli_sname) {  // not exported: the place in its file, for addr2line
        char place[32];
        // The distance from the load address stays the same between runs, even where the address
        // itself moves.
        std::snprintf(place, sizeof place, "+%#tx",
                      static_cast<char*>(address) - static_cast<char*>(info.dli_fbase));
        return info.dli_fname + std::string(place);
    }
    int status = 0;
    // The demangled name is allocated with malloc, hence std::free. For a plain C name such as
    // "main" the result is null and the symbol is used as it stands.
    std::unique_ptr<char, decltype(&std::free)> name(
        abi::__cxa_demangle(info.dli_sname, nullptr, nullptr, &status), &std::free);
    return name ? name.get() : info.dli_sname;
}

// One line a function, the innermost first.
std::string currentTrace() {
    void* frames[48];
    // Callers beyond the 48 innermost frames are left out.
    int count = backtrace(frames, std::size(frames));
    std::string trace;
    for (int i = 0; i < count; ++i) trace += "  " + functionName(frames[i]) + "\n";
    return trace;
}

void print(const std::string& text) { std::fprintf(stderr, "%s\n", text.c_str()); }

// Hands something to a hook. A hook that fails or raises the same again must not start over: it is printed.
// The hook is a copy, for it may replace itself.
template <class Hook, class Report>
bool tell(Hook hook, const Report& report) {
    // Each kind of hook has its own flag, as each makes its own instance of the template: a
    // warning raised inside the error hook can still reach the warning hook.
    static bool telling = false;
    if (!hook || telling) return false;
    telling = true;
    bool told = true;
    try {
        hook(report);
    } catch (...) {
        told = false;
    }
    telling = false;
    return told;
}

std::function<void(const ErrorReport&)> errorHook;
std::function<void(const std::string&)> warningHook;

std::unordered_set<std::string>& toldWarnings() {
    static std::unordered_set<std::string> told;
    return told;
}

}  // namespace

Fault::Fault(const std::string& message) : std::runtime_error(message), m_trace(currentTrace()) {}

void setErrorHook(std::function<void(const ErrorReport&)> hook) { errorHook = std::move(hook); }

void reportError(std::string_view where, std::string_view message, std::string_view trace) {
    ErrorReport report{std::string(where), std::string(message), std::string(trace)};
    if (!tell(errorHook, report))
        print("error in " + report.where + ": " + report.message + "\n" + report.trace);
}

void setWarningHook(std::function<void(const std::string&)> hook) {
    warningHook = std::move(hook);
    toldWarnings().clear();
}

void warnOnce(const std::string& message) {
    // The text is noted before the hook runs, so the same warning raised by the hook ends here.
    if (!toldWarnings().insert(message).second) return;
    if (!tell(warningHook, message)) print("warning: " + message);
}

bool reportCurrentException(std::string_view where) {
    try {
        // Throws the exception being handled once more to learn its type. This works only inside a
        // catch block; elsewhere it would end the program. Fault must be caught before
        // std::exception, its base, or its trace would be lost.
        throw;
    } catch (const Fault& fault) {
        reportError(where, fault.what(), fault.trace());
    } catch (const std::exception& error) {
        reportError(where, error.what());
    } catch (...) {
        reportError(where, "an exception of an unknown kind");
    }
    // Always false, so that guarded() can return it directly.
    return false;
}

}  // namespace eng
