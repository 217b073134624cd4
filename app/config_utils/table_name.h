#pragma once

#include <cstdint>
#include <string_view>

namespace app {

// The name of a design table, which is a file of res/config. The compiler works out the number by which a
// literal is looked up; tools/config/check.py holds the names in the code to the files.
class TableName {
  public:
    consteval TableName(const char* name) : TableName(std::string_view(name)) {}
    // A name that comes from data: valid as long as its text.
    constexpr explicit TableName(std::string_view name) : m_text(name) {
        for (char letter : name) m_number = (m_number ^ static_cast<unsigned char>(letter)) * 0x100000001b3;
    }

    constexpr std::string_view text() const { return m_text; }
    constexpr std::uint64_t number() const { return m_number; }

  private:
    std::string_view m_text;
    std::uint64_t m_number = 0xcbf29ce484222325;
};

}  // namespace app
