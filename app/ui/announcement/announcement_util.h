#pragma once

#include <optional>
#include <vector>

#include "app/config_utils/config_tables.h"

// Which notices of the design table count now.
namespace app::announcement_util {

std::vector<Row> openAnnouncements();  // by id

// The notice that opens by itself on an occasion: the one with the smallest id.
std::optional<std::int64_t> checkAnnouncementNeedOpen(int occasion);

}  // namespace app::announcement_util
