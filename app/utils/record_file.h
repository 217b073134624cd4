#pragma once

#include <string_view>

#include "app/game_context.h"
#include "engine/base/expected.h"

// Nested records in text files of the writable folder, for developers. Unlike in JSON a record may stand in
// several places, or in itself, and comes back as one. Only numbers, texts, lists and maps are written.
namespace app::log {

eng::Outcome save(const Value& record, std::string_view file);
eng::Expected<Value> load(std::string_view file);

}  // namespace app::log
