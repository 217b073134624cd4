// The arena's fights. None are kept so far.
#include "app/services/data_base.h"
#include "app/ui/arena/panel.h"

namespace app::ui::arena::battle_log {

Screen screen() {
    return screenOf<dataBase, controlBase, Panel>(
        {.package = "Arena", .component = "Battle_log", .covers = true});
}

}  // namespace app::ui::arena::battle_log
