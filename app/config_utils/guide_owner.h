#pragma once

#include "app/config_utils/record_reader.h"
#include "app/config_utils/table_name.h"
#include "engine/base/numbers.h"

namespace app::config {

// The screen that shows the tutorial's steps from one to another, and knows what they point at.
struct GuideOwner {
    static constexpr TableName TABLE = "guide_owner";

    int from = 0, to = 0;
    std::string screen;

    void read(const RecordReader& field) {
        from = static_cast<int>(eng::parseWhole(field.key()).value_or(0));
        field("to", to);
        field("screen", screen);
    }
};

}  // namespace app::config
