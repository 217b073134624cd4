/*
 * Builds the scene that carries the UI and swaps it for a fresh one without losing the content
 * handed in or the toasts on show. replaceScene detaches the survivors, and the director's
 * callback hangs them into the new root. layer() answers from the root held at that moment, so it
 * means the old scene until initUIRoot has run and the new one afterwards.
 */
#include "app/frame/ui_layers.h"

#include "app/utils/res_utils.h"
#include "app/utils/ui_const.h"
#include "engine/base/context.h"
#include "engine/scene/director.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui_root.h"

namespace app {

void UiLayers::replaceScene(const Content& content) {
    for (const auto& [number, root] : content) root->removeFromParent();
    std::vector<eng::Ref<eng::Node>> toasts;
    if (const auto layer = this->layer(ui_const::Layer_INFO)) toasts = layer->children();
    std::erase_if(toasts, [](const auto& toast) { return toast->disposed(); });  // the game has begun anew
    // The vector holds its own references, so taking children out of the layer does not disturb
    // this loop.
    for (const auto& toast : toasts) toast->removeFromParent();
    auto scene = eng::make<eng::Node>();
    eng::context().director->replaceScene(scene, [&] {
        // Has to come before the two loops, whose layer() calls would otherwise reach the old
        // root.
        initUIRoot(scene);
        for (const auto& [number, root] : content) layer(number)->add(root);
        for (const auto& toast : toasts) layer(ui_const::Layer_INFO)->add(toast, toast->order());
    });
}

eng::Ref<eng::Component> UiLayers::layer(int number) const {
    return UIRoot ? UIRoot->layer(number) : nullptr;
}

void UiLayers::initUIRoot(const eng::Ref<eng::Node>& scene) {
    UIRoot = eng::make<eng::UiRoot>(ui_const::LAYER_COUNT, ui_const::LAYER_COUNT - ui_const::Layer_GUIDE);
    scene->add(UIRoot);
    UIRoot->onAnyTouch([this](eng::Vec2 xy) { showTap(xy); });
    UIRootScene = scene;
}

// One effect serves all taps: it moves and starts again.
void UiLayers::showTap(eng::Vec2 xy) {
    const char* const effect = "effect_dianjixiaoguo";
    auto fingers = layer(ui_const::Layer_FINGER);
    auto tap = std::dynamic_pointer_cast<eng::Skeleton>(fingers->child(effect));
    if (!tap) {
        const std::string path = res_utils::getSkeletonRes(effect, "res/anim_effect/");
        if (path.empty()) return;
        tap = eng::Skeleton::load(path);
        // The name is what child(effect) looks for at the next tap; a new root has no such child,
        // so its first tap loads the effect again.
        tap->setName(effect);
        fingers->add(tap);
    }
    tap->setPosition(eng::atXY(xy.x, xy.y));
    tap->play("action1");
}

}  // namespace app
