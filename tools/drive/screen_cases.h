#pragma once

#include <gtest/gtest.h>

#include <string>
#include <vector>

#include "engine/base/value.h"

namespace drive {

// What a screen is opened with where all of them are: maps of parameters by the case's name, as they stand in
// tests/screens/cases/<screen>.json. Without that file there is one case without parameters.
eng::Value casesOf(const std::string& screen);

// For a test with one part a screen: their names, and what the part is called.
std::vector<std::string> screenNames();
std::string testName(const testing::TestParamInfo<std::string>& info);

}  // namespace drive
