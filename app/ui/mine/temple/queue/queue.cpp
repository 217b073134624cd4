// Who guards a temple or gate.
#include "app/ui/mine/garrison.h"

namespace app::ui::mine::temple::queue {

Screen screen() { return garrisonScreen(); }

}  // namespace app::ui::mine::temple::queue
