#include "app/ui/errands.h"

namespace app::ui::mine {

void openFormation(controlBase& screen, FormationParams params) {
    if (params.getFromView().empty()) params.setFromView(screen.name());
    screen.openView("formation_mul", params.params());
}

void chooseScout(controlBase& screen, std::function<void(const Value& scout)> chosen) {
    constexpr int SCOUTING = 2;  // not exploring
    const Value callback =
        Value::Function([alive = screen.life().alive(), chosen = std::move(chosen)](const Value& scout) {
            if (alive) chosen(scout);
            return Value();
        });
    screen.openView("mine.scout.select", Value::map({{"type", SCOUTING}, {"callback", callback}}));
}

}  // namespace app::ui::mine
