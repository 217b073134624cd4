// Who builds or guards a flag or fort.
#include "app/ui/mine/garrison.h"

namespace app::ui::mine::detail::queue {

Screen screen() { return garrisonScreen(); }

}  // namespace app::ui::mine::detail::queue
