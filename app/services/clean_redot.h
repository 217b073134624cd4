#pragma once

#include <string_view>

namespace app {

// Asks the server to close one red dot ("friend", "mission", "mystery" …).
void cleanRedotByKey(std::string_view entry);

}  // namespace app
