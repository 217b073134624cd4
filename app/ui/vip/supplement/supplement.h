#pragma once

#include <functional>

namespace app::ui::vip {

// Leads to more privilege points; on the highest level a toast says that there is no need. `closed` runs when
// the player has closed the pop; who passes it may be gone by then, so bind it to a life.
void openSupplement(std::function<void()> closed);

}  // namespace app::ui::vip
