/*
 * Opens the screens for teams, scouts and alliances on behalf of the screen passed in, with the
 * parameters that each of them expects.
 */
#include "app/ui/errands.h"

#include "app/frame/toast.h"
#include "app/rules/team_status.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"

namespace app::ui::mine {

void openFormation(controlBase& screen, FormationParams params) {
    // A caller that has named another screen to hear the answer keeps it; otherwise the answer
    // goes to the one that asks.
    if (params.getFromView().empty()) params.setFromView(screen.name());
    screen.openView("formation_mul", params.params());
}

bool actsForAlliance(controlBase& screen) {
    if (game_data->hasGuild()) return true;
    addMoveTips(_("alliance_join_first"));
    screen.openView("alliance.join");
    return false;
}

void chooseScout(controlBase& screen, std::function<void(const Value& scout)> chosen) {
    const Value callback =
        Value::Function([alive = screen.life().alive(), chosen = std::move(chosen)](const Value& scout) {
            // The asking screen may close while the player is still choosing. `chosen` may use
            // that screen, so it is called only while it lives.
            if (alive) chosen(scout);
            return Value();
        });
    screen.openView("mine.scout.select",
                    Value::map({{"type", rules::SCOUT_STATUS::SCOUTING}, {"callback", callback}}));
}

void showHolder(controlBase& screen, const Value& alliance) {
    constexpr int FROM_MAP = 4;
    screen.openView("alliance.alliance_info", Value::list({alliance, FROM_MAP}));
}

}  // namespace app::ui::mine
