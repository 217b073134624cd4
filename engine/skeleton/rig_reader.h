#pragma once

#include <string>

#include "engine/base/expected.h"
#include "engine/base/value.h"
#include "engine/skeleton/rig.h"

namespace eng {

// Both files of a skeleton. The error names the file and the place in it.
Expected<Rig> readRig(const Value& skeleton, const std::string& file, const Value& atlas,
                      const std::string& atlasFile);

}  // namespace eng
