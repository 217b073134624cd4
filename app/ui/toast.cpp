/*
 * Shows a short text centred on the info layer, holds it for 1.5 seconds, then fades and disposes
 * of it.
 */
#include "app/ui/toast.h"

#include "app/frame/root_controller.h"
#include "app/ui/ui_const.h"
#include "engine/scene/action.h"
#include "engine/ui/component.h"
#include "engine/ui/text.h"

namespace app {

void addMoveTips(const eng::Markup& text) {
    // Before there is a ui root the message is dropped, not kept for later.
    if (text.empty() || !rootController->uiRoot()) return;
    auto layer = rootController->getRootWin(ui_const::Layer_INFO);
    auto label = eng::make<eng::Text>();
    label->setText(text);
    label->setTouchable(false);
    layer->add(label);
    label->setPivot({0.5f, 0.5f}, true);
    label->setXY(layer->width() / 2, layer->height() * 0.6f);
    label->run(eng::sequence(eng::delay(1.5f), eng::fadeOut(0.8f), eng::disposeNode()));
}

}  // namespace app
