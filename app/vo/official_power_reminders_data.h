#pragma once

#include <array>
#include <string>

#include "app/game_context.h"

namespace app {

// Penalties that officials of the alliance have cast on the player, in four kinds: whisper, curse, poison and
// slap. Nothing fills it yet.
class OfficialPowerRemindersData {
  public:
    void init(const Value& reminders);  // {type, from_name, expire} each; adds their `content`
    void updateData() { init(Value(reminderBackendData)); }

    // One entry for each kind that is in force: {data, expire, icon, id}.
    const Value& getReminderData() const { return reminderData; }

    std::string getDebuffStrByType(int penalty) const;             // "" when it takes nothing away
    static std::int64_t getItemCountdown(const Value& reminders);  // the last end, -1 for none

  private:
    Value reminderBackendData;
    Value reminderData = Value::list();
};

}  // namespace app
