#include "app/frame/acting.h"

#include <utility>

namespace app {

Acting* Acting::s_innermost = nullptr;

Acting::Acting(std::shared_ptr<controlBase> screen)
    : m_screen(std::move(screen)), m_outer(std::exchange(s_innermost, this)) {}

Acting::~Acting() { s_innermost = m_outer; }

controlBase* Acting::screen() { return s_innermost ? s_innermost->m_screen.get() : nullptr; }

}  // namespace app
