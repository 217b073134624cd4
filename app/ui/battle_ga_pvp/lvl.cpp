/*
 * Sets the first members of both camps against each other, so neither team may be empty; each log
 * is applied at once and the next one requested.
 */
#include "app/ui/battle_ga_pvp/lvl.h"

namespace app::ui::battle_ga_pvp {

using namespace BATTLE_CONST;

void LVL::start() {
    m_leaders[0] = m_battleControl.campTeam(CAMP1).front();
    m_leaders[1] = m_battleControl.campTeam(CAMP2).front();
    m_battleControl.view().leaders().addDuiKang(m_leaders[1], m_leaders[0]);
}

void LVL::handleLog(const Value& log) {
    for (const RolePtr& leader : m_leaders) applyEntry(leader, log[leader->index]);
    m_battleControl.getLogOnce();
}

}  // namespace app::ui::battle_ga_pvp
