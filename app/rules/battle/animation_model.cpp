/*
 * Keeps a model's link to the nodes that show it: listeners hear of state changes, and queued
 * actions wait until a node takes them.
 */
#include "app/rules/battle/animation_model.h"

#include <algorithm>

namespace app::rules {

void AnimationModel::addStateListener(const void* tag, StateListener listener) {
    // A second listener under the same tag replaces the first and moves to the end.
    removeStateListener(tag);
    m_followers.listeners.emplace_back(tag, std::move(listener));
}

void AnimationModel::removeStateListener(const void* tag) {
    std::erase_if(m_followers.listeners, [&](const auto& entry) { return entry.first == tag; });
}

AnimationModel::NodeAction AnimationModel::popAction() {
    if (m_followers.actions.empty()) return {};
    NodeAction last = std::move(m_followers.actions.back());
    m_followers.actions.pop_back();
    return last;
}

bool AnimationModel::tellState(std::optional<bool> isPersist) {
    // Without listeners the change counts as started.
    bool started = true;
    const auto listeners = m_followers.listeners;  // a listener may change the state again, or go
    for (std::size_t i = 0; i < listeners.size() && started; ++i) started = listeners[i].second(isPersist);
    return started;
}

}  // namespace app::rules
