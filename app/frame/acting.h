#pragma once

#include <memory>

namespace app {

class controlBase;

// While it stands, this screen is the one that acts: what is opened meanwhile was asked for in it.
class Acting {
  public:
    // `byItself`: news or a timer has led there, and no press.
    explicit Acting(std::shared_ptr<controlBase> screen, bool byItself = false);
    ~Acting();
    Acting(const Acting&) = delete;
    Acting& operator=(const Acting&) = delete;

    static controlBase* screen();  // none outside of all handlers
    static int handler();          // its number among all that have run; 0 outside of them
    static bool byItself() { return s_innermost && s_innermost->m_byItself; }

  private:
    std::shared_ptr<controlBase> m_screen;
    bool m_byItself;
    Acting* m_outer;
    static Acting* s_innermost;
    static int s_handlers;
};

}  // namespace app
