/*
 * Walks a feature's building gates and stops at the first one the player's level doesn't meet,
 * which is also the one the tip names.
 */
#include "app/ui/game_button_open.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/skip.h"
#include "app/frame/toast.h"
#include "app/utils/string_config.h"
#include "app/vo/buildings.h"

namespace app::game_btn_open {

bool checkButtonOpen(const Value& btnId, bool notTip) {
    const auto* feature = config_tables->find<config::Skip>(btnId.text());
    if (!feature) return false;
    for (const config::BuildGate& gate : feature->build_id) {
        if (buildings::playerLevel(gate.kind) >= gate.level) continue;
        const config::BuildLv* awaited = buildings::level(gate.kind, gate.level);
        // Without a table entry for the awaited level no tip appears, but the feature stays
        // closed.
        if (!notTip && awaited) addMoveTips(_("not_open_condition_level", {awaited->name, awaited->level}));
        return false;
    }
    return true;
}

}  // namespace app::game_btn_open
