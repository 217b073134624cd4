/*
 * Parses embedded JSON through the engine's parser; an empty text returns before that and logs
 * nothing.
 */
#include "app/services/json_text.h"

#include "app/utils/log.h"
#include "engine/codec/json.h"

namespace app {

Value readJsonText(std::string_view text, std::string_view place) {
    if (text.empty()) return {};
    auto value = eng::parseJson(text, place);
    if (!value) log::error("%s", {value.error()});
    return value.valueOr({});
}

}  // namespace app
