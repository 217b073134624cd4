#include "app/vo/official_power_reminders_data.h"

namespace app {

void OfficialPowerRemindersData::init(const Value&) {}

}  // namespace app
