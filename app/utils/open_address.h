#pragma once

#include <string>

namespace app {

// Opens a page in the system's browser. Only http:// and https:// addresses; anything else is refused.
bool openInBrowser(const std::string& address);

}  // namespace app
