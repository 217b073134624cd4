#pragma once

#include <memory>
#include <string>
#include <string_view>

namespace eng {

// The MD5 of bytes that come in pieces.
class Md5 {
  public:
    Md5();
    ~Md5();
    void add(std::string_view bytes);
    std::string finish();  // 32 lowercase hexadecimal digits; ends the sum

  private:
    struct State;
    std::unique_ptr<State> m_state;
};

inline std::string md5(std::string_view bytes) {
    Md5 sum;
    sum.add(bytes);
    return sum.finish();
}

}  // namespace eng
