#pragma once

#include <optional>
#include <string>
#include <utility>

namespace eng {

struct Error {
    std::string text;  // names the file and the place where it can
};

// A result or the reason why there is none.
template <class T>
class [[nodiscard]] Expected {
  public:
    Expected(T value) : m_value(std::move(value)) {}
    Expected(Error error) : m_error(std::move(error)) {}

    explicit operator bool() const { return m_value.has_value(); }
    T& operator*() { return *m_value; }
    const T& operator*() const { return *m_value; }
    T* operator->() { return &*m_value; }
    const T* operator->() const { return &*m_value; }
    const std::string& error() const { return m_error.text; }
    T valueOr(T fallback) const { return m_value ? *m_value : std::move(fallback); }

  private:
    std::optional<T> m_value;
    Error m_error;
};

// What an action without a result gives: done, or the reason why not.
struct Done {};
using Outcome = Expected<Done>;

}  // namespace eng
