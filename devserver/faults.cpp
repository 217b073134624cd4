/*
 * Keeps the faults that were asked for and spoils answers with them. A request first takes its
 * fault, which uses up one of its times, and spoil() then makes the answer from it, working out
 * the right one only where part of it is needed.
 */
#include "devserver/faults.h"

#include <algorithm>

namespace dev {

std::optional<Fault::Kind> faultKind(const std::string& name) {
    using enum Fault::Kind;
    const std::map<std::string, Fault::Kind> kinds = {{"http", Http}, {"refuse", Refuse},
                                                      {"slow", Slow}, {"garbage", Garbage},
                                                      {"cut", Cut},   {"drop", Drop}};
    const auto found = kinds.find(name);
    return found == kinds.end() ? std::nullopt : std::optional(found->second);
}

std::optional<Fault> Faults::take(const std::string& request) {
    // The oldest fault for the request comes first, so several for one request are met in the
    // order they were added.
    const auto found = std::ranges::find(m_faults, request, &Fault::request);
    if (found == m_faults.end()) return {};
    const Fault fault = *found;
    // With times = 2 the first take leaves 1 and the second removes the fault. One added with 0 is
    // still met once. The copy above outlives the removal.
    if (--found->times <= 0) m_faults.erase(found);
    return fault;
}

std::optional<Fault> Faults::takeForApi(const std::string& name) {
    const std::optional<Fault> fault = take(name);
    // A fault for this very name goes before one for "*", and only one of them is used up.
    return fault ? fault : take("*");
}

Response spoil(const Fault& fault, const std::function<Response()>& right) {
    // Whole number for the statuses, where 0 stands for the default; Slow uses the unrounded
    // value, so half a second works.
    const int value = static_cast<int>(fault.value);
    switch (fault.kind) {
        case Fault::Kind::Http:
            return {.status = value ? value : 500, .body = "a fault that was asked for"};
        case Fault::Kind::Garbage:
            return {.body = "<html>a page of some proxy</html>"};
        case Fault::Kind::Drop:
            return {.drop = true};
        case Fault::Kind::Refuse:
            return {.body = R"({"status":)" + std::to_string(value ? value : 1) +
                            R"(,"msg":"服务器拒绝了请求"})"};
        case Fault::Kind::Slow: {
            Response response = right();
            response.delay = fault.value;
            return response;
        }
        case Fault::Kind::Cut: {
            Response response = right();
            response.cutAfter = response.body.size() / 2;
            return response;
        }
    }
    return right();
}

}  // namespace dev
