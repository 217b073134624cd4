/*
 * Stores tutorial progress as one record with two maps, guide_step and stage_step, keyed by team
 * number as text. Writers create a missing map first, so they work on an empty record too.
 */
#include "app/vo/guide_progress.h"

#include <string>

namespace app {

namespace {

// The map of that name, made where the player has none.
Value part(Value& progress, Key name) {
    if (!progress[name].isMap()) progress.set(name, Value::map());
    // The copy is still the same record, so what callers set on it lands in `progress`.
    return progress[name];
}

}  // namespace

void GuideProgress::setGuideDataAll(const Value& guide) {
    m_tGuideData = guide.isMap() ? guide : Value::map();
    // Only guide_step is made here. A missing stage_step stays missing, which is how
    // getTriggerGuideData comes to answer false.
    part(m_tGuideData, "guide_step"_k);
}

void GuideProgress::setGuideData(int team, int guide) {
    part(m_tGuideData, "guide_step"_k).set(std::to_string(team), guide);
}

Value GuideProgress::getTriggerGuideData(int team) const {
    const Value& hints = getTriggerGuideData();
    return hints.isMap() ? hints[std::to_string(team)] : false;
}

void GuideProgress::setTriggerGuideData(int team, const Value& guide) {
    part(m_tGuideData, "stage_step"_k).set(std::to_string(team), guide);
}

}  // namespace app
