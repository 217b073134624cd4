#include "app/ui/ui_effect.h"

#include "app/utils/log.h"

namespace app {

std::shared_ptr<eng::Skeleton> createAnim(std::string_view name, std::function<void()> ended,
                                          std::function<void(const eng::SkeletonEvent&)> event,
                                          std::string_view folder) {
    auto skeleton = eng::Skeleton::load(std::string(folder) + std::string(name));
    if (skeleton->empty()) {
        log::error("%s%s: no such animation", {folder, name});
        return nullptr;
    }
    if (ended) skeleton->onComplete([ended = std::move(ended)](const eng::SkeletonReport&) { ended(); });
    if (event) skeleton->onEvent(std::move(event));
    return skeleton;
}

}  // namespace app
