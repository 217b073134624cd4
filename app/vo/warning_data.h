#pragma once

#include <string>

#include "app/game_context.h"

namespace app {

// Attacks and scouts on their way to the player and to others of the alliance, in the order in which they
// were noticed. A record: {warning_id, guard_type, aim_uids, ga_info …}. Every change tells the HUD and the
// list of warnings.
class WarningData {
  public:
    static constexpr int ATTACK = 1, SCOUT = 2;  // guard_type

    void setWarningList(const Value& warnings);  // tells nobody
    const Value& getWarningList() const { return warningList; }
    void addWarningItem(const Value& warning);  // a known one takes the new values
    void removeWarningIds(const Value& ids);

    bool hasWarning() const;              // one is aimed at the player
    bool isNeedPlayWarningFlash() const;  // and the player has not ignored it
    int getWarningType() const;           // 0 none, 1 attacks, 2 scouts, 3 both; whoever they are aimed at
    bool isInTheAimList(const Value& uids) const;

    // Ignored warnings stay ignored over a restart.
    void ignoreWarningById(const Value& id, bool notNotify = false);
    void ignoreWarningAll();
    bool isIgnored(const Value& id) const;

  private:
    static std::string ignoredKey(const Value& id);
    void notifyUI() const;

    Value warningList = Value::list();
};

}  // namespace app
