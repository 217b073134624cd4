/*
 * Hands the keyboard from one text target to the next, telling the former one first.
 */
#include "engine/scene/keyboard.h"

#include "engine/base/errors.h"

namespace eng {

void Keyboard::focus(const std::shared_ptr<TextTarget>& target) {
    auto former = m_target.lock();
    if (former == target) return;
    m_target = target;
    if (former) guarded("keyboard", [&] { former->focusLost(); });
    // The former's handler may already have moved the focus elsewhere.
    if (target && m_target.lock() == target) guarded("keyboard", [&] { target->focusGained(); });
}

}  // namespace eng
