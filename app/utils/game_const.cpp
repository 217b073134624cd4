/*
 * Holds the one set of switches for the running game, stores the tutorial flag and looks up
 * costume labels: 3 asks for "common_fashion_label_3".
 */
#include "app/utils/game_const.h"

#include "app/utils/string_config.h"
#include "engine/base/context.h"
#include "engine/store/key_value_store.h"

namespace app {

GameSwitches& game_switches() {
    static GameSwitches switches;
    return switches;
}

void setGuideOpen(bool open) { eng::context().store->set("guideOpen", open); }

std::string fashionLabel(int label) { return _("common_fashion_label_" + std::to_string(label)); }

}  // namespace app
