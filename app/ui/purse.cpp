/*
 * Turns the widget's address into a listener tag, so a second call for the same widget first
 * removes the earlier listener instead of adding another.
 */
#include "app/ui/purse.h"

#include "app/utils/event_mgr.h"
#include "engine/scene/node.h"

namespace app {

void whenGoodsChange(const eng::Node& widget, std::function<void()> show) {
    const std::string tag = "purse " + std::to_string(reinterpret_cast<std::uintptr_t>(&widget));
    event_mgr->removeEventListenersByTag(tag);
    if (!show) return;
    event_mgr->addEventListener(
        UI_EVENT::GOODS_CHANGED, [show = std::move(show)](GameEvent&) { show(); }, tag,
        widget.life().alive());
}

}  // namespace app
