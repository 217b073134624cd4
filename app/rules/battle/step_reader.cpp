/*
 * Hands out a battle's steps in order and keeps those of a busy caster waiting until it has
 * finished.
 */
#include "app/rules/battle/step_reader.h"

namespace app::rules {

eng::Value StepReader::next(bool busy) {
    // Nothing is skipped by an empty answer: m_next stays, so the same place is tried again on the
    // next call.
    if (m_next >= m_log.size()) return {};
    const eng::Value& step = m_log[static_cast<int>(m_next)];
    const std::string flag = step.text("flag");
    // A group that begins inside another one, which no good record has, ends that one.
    if ((flag == "rls" || (flag == "lck" && m_open)) && busy) return {};
    if (flag == "lck" || flag == "rls") m_open = flag == "lck";
    ++m_next;
    return step;
}

bool CasterQueues::begin(const std::string& caster, const eng::Value& step) {
    // The entry itself marks the caster as busy, even with an empty queue. A step that may begin
    // at once isn't stored.
    auto [waiting, free] = m_waiting.try_emplace(caster);
    if (!free) waiting->second.push_back(step);
    return free;
}

eng::Value CasterQueues::finish(const std::string& caster) {
    auto waiting = m_waiting.find(caster);
    if (waiting == m_waiting.end()) return {};
    if (waiting->second.empty()) {
        m_waiting.erase(waiting);
        return {};
    }
    eng::Value next = waiting->second.front();
    waiting->second.pop_front();
    return next;
}

void CasterQueues::drop(const std::string& caster) {
    // The entry stays, so new steps still wait until finish is called.
    if (auto waiting = m_waiting.find(caster); waiting != m_waiting.end()) waiting->second.clear();
}

}  // namespace app::rules
