#pragma once

#include <string>

#include "engine/base/value.h"

namespace drive {

// What a screen is opened with where all of them are: maps of parameters by the case's name, as they stand in
// tests/screens/cases/<screen>.json. Without that file there is one case without parameters.
eng::Value casesOf(const std::string& screen);

}  // namespace drive
