#pragma once

#include <string>
#include <string_view>

namespace eng {

// As a value of a query or a file name: everything but letters, digits and "-_.~" becomes %XX.
std::string urlEncode(std::string_view text);
std::string urlDecode(std::string_view text);  // "+" is a blank; a broken %XX stands as it is

}  // namespace eng
