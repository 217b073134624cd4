#pragma once

#include <algorithm>
#include <iosfwd>
#include <memory>
#include <string_view>

namespace eng {

// A password or token. It never shows itself in a log, turns into no other text by accident and leaves
// nothing in memory when it goes.
class Secret {
  public:
    Secret() = default;
    explicit Secret(std::string_view text);
    Secret(const Secret& other) : Secret(other.reveal()) {}
    Secret(Secret&& other) noexcept { swap(other); }
    Secret& operator=(Secret other) noexcept {
        swap(other);
        return *this;
    }
    ~Secret();

    std::string_view reveal() const { return {m_text.get(), m_size}; }  // for the one place that sends it
    bool empty() const { return m_size == 0; }
    bool operator==(const Secret& other) const { return reveal() == other.reveal(); }

  private:
    void swap(Secret& other) noexcept {
        std::swap(m_text, other.m_text);
        std::swap(m_size, other.m_size);
    }
    std::unique_ptr<char[]> m_text;
    std::size_t m_size = 0;
};

std::ostream& operator<<(std::ostream& stream, const Secret& secret);  // ***

}  // namespace eng
