#pragma once

#include <optional>
#include <string>
#include <string_view>

// Finds the files behind the short names that design tables and screens use. Who asks always gets a path that
// can be shown: where the file is missing, that of a placeholder.
namespace app::res_utils {

// A name without an ending is a PNG. A missing icon is replaced by another one, `fallback` ("": by nothing).
std::string getIcon(std::string_view name, std::optional<std::string_view> fallback = {});
std::string getImage(std::string_view name, std::optional<std::string_view> fallback = {});  // a whole path

}  // namespace app::res_utils
