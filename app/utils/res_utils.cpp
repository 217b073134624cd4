#include "app/utils/res_utils.h"

#include "app/utils/log.h"
#include "engine/base/context.h"
#include "engine/store/files.h"

namespace app::res_utils {

namespace {

constexpr const char* PLACEHOLDER = "icon/new_item_001.png";
constexpr std::size_t LONGEST_ENDING = 5;  // with its dot

std::string withEnding(std::string_view name) {
    const std::size_t dot = name.rfind('.');
    const bool hasEnding = dot != name.npos && name.size() - dot <= LONGEST_ENDING;
    return std::string(name) + (hasEnding ? "" : ".png");
}

}  // namespace

std::string getIcon(std::string_view name, std::optional<std::string_view> fallback) {
    const std::string path = "icon/" + withEnding(name);
    if (eng::context().files->exists(path)) return path;
    log::warning("path not exsit:%s, will use the default or icon/new_item_001.png", {path});
    if (!fallback) return PLACEHOLDER;
    return fallback->empty() ? "" : "icon/" + std::string(*fallback);
}

std::string getImage(std::string_view name, std::optional<std::string_view> fallback) {
    const std::string path = "img/" + withEnding(name);
    return eng::context().files->exists(path) ? path : std::string(fallback.value_or(PLACEHOLDER));
}

}  // namespace app::res_utils
