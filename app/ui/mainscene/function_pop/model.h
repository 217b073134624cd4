#pragma once

#include "app/services/data_base.h"
#include "app/ui/mainscene/function_pop/menu.h"
#include "engine/base/geometry.h"

namespace app::ui::mainscene::function_pop {

// Opened with the `id` of the building's record and `x` and `y`, the place beside it on the screen. A go-to
// link adds `callback`, which points at the button that the player should press, and the `task_id` that it
// serves.
class Model : public dataBase {
  public:
    const Value& id() const { return params()["id"_k]; }
    eng::Vec2 place() const;
    Building building() const;  // as it stands now

    // The go-to link's pointer, given once: a town that is built again does not point anew.
    struct Pointer {
        Value callback;
        int task_id = 0;
    };
    Pointer takePointer();
};

}  // namespace app::ui::mainscene::function_pop
