#pragma once

#include "app/frame/root_controller.h"

namespace app {

// Posts a message to each of these screens that is open.
inline void tell(std::initializer_list<std::string_view> screens, Key msg, const Value& data = {}) {
    for (std::string_view screen : screens) rootController->updateMsg(msg, data, screen);
}

}  // namespace app
