#pragma once

#include <concepts>
#include <functional>
#include <memory>
#include <string_view>

#include "engine/base/errors.h"

namespace eng {

// What an owner calls when something happens: a callable that takes the arguments or nothing. A fault in it
// is reported and stays inside, so the owner goes on. It lives while it runs, for it may replace itself or
// end its owner.
template <class... Args>
class Handler {
  public:
    Handler() = default;
    Handler(std::nullptr_t) {}
    template <class Callback>
    requires std::invocable<Callback&, Args...> Handler(Callback callback) {
        if (std::function<void(Args...)> call = std::move(callback))
            m_call = std::make_shared<const std::function<void(Args...)>>(std::move(call));
    }
    template <class Callback>
    requires(std::invocable<Callback&> && !std::invocable<Callback&, Args...>) Handler(Callback callback) {
        if (std::function<void()> call = std::move(callback))
            m_call = std::make_shared<const std::function<void(Args...)>>(
                [call = std::move(call)](const Args&...) { call(); });
    }

    explicit operator bool() const { return m_call != nullptr; }
    // `where` names the place in a report: "click on Login/Main btnClose".
    void operator()(std::string_view where, Args... args) const {
        if (auto call = m_call) guarded(where, [&] { (*call)(args...); });
    }

  private:
    std::shared_ptr<const std::function<void(Args...)>> m_call;
};

}  // namespace eng
