#pragma once

#include <optional>
#include <string>
#include <string_view>

// Finds the files behind the short names that design tables, the server and other players use. A name that
// would lead out of its folder finds nothing. Who asks for a picture always gets a path that can be shown:
// where the file is missing, that of a placeholder.
namespace app::res_utils {

// A name without an ending is a PNG. A missing icon is replaced by another one, `fallback` ("": by nothing).
std::string getIcon(std::string_view name, std::optional<std::string_view> fallback = {});
std::string getHeadIcon(std::string_view name);
std::string getImage(std::string_view name, std::optional<std::string_view> fallback = {});  // a whole path
std::string getHeroImage(std::string_view name, bool bigHalf);
std::string getStoryBg(std::string_view name);  // without one an error is logged

std::string getChatFrame(std::string_view name);  // empty when there is none
// The path of a skeleton as eng::Skeleton::load wants it; empty when there is none.
std::string getSkeletonRes(std::string_view name, std::string_view folder = "res/anim/");

// By the language in effect.
std::string getLocaleFile(std::string_view name);
std::string getLocalePriceKey();  // the price column of the charge table
std::string getLocaleCurrency();  // "CNY"

}  // namespace app::res_utils
