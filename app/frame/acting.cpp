/*
 * Keeps a stack of running handlers, linked through m_outer, so guards must end in reverse order
 * of their creation.
 */
#include "app/frame/acting.h"

#include <utility>

namespace app {

Acting* Acting::s_innermost = nullptr;
int Acting::s_handlers = 0;

Acting::Acting(std::shared_ptr<controlBase> screen, bool byItself)
    : m_screen(std::move(screen)), m_byItself(byItself), m_outer(std::exchange(s_innermost, this)) {
    // Nested guards share the number of the outermost one.
    if (!m_outer) ++s_handlers;
}

Acting::~Acting() { s_innermost = m_outer; }

controlBase* Acting::screen() { return s_innermost ? s_innermost->m_screen.get() : nullptr; }

int Acting::handler() { return s_innermost ? s_handlers : 0; }

}  // namespace app
