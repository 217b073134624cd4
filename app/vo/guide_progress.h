#pragma once

#include "app/game_context.h"

namespace app {

// How far the player is in the tutorial. Keys are team numbers as text.
class GuideProgress {
  public:
    void setGuideDataAll(const Value& guide);  // {guide_step, stage_step} of "card_open"

    const Value& getGuideData() const { return m_tGuideData["guide_step"_k]; }  // team → guide id reached
    void setGuideData(int team, int guide);

    const Value& getTriggerGuideData() const {
        return m_tGuideData["stage_step"_k];
    }                                           // trigger team → last hint shown
    Value getTriggerGuideData(int team) const;  // false when the player has no such map
    void setTriggerGuideData(int team, const Value& guide);

  private:
    Value m_tGuideData = Value::map({{"guide_step", Value::map()}});
};

}  // namespace app
