#include "app/utils/rich_text.h"

#include <vector>

#include "app/utils/string_config.h"
#include "engine/base/format.h"

namespace app {

eng::Markup richText(std::string_view key, std::initializer_list<eng::Markup> arguments) {
    std::vector<Value> quoted;
    for (const eng::Markup& argument : arguments) quoted.push_back(argument.source());
    return eng::Markup::source(eng::formatText(_(key), quoted));
}

}  // namespace app
