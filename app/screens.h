/*
 * Offers the table of screens, built once at the first call.
 */
#pragma once

#include "app/frame/screen.h"

namespace app {

const std::vector<ScreenEntry>& allScreens();

}  // namespace app
