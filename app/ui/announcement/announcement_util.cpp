/*
 * Picks the notices that are open now out of the design table and sorts them by id. Nothing is
 * kept between calls: each one reads the table and the server's time again. The search for an
 * occasion takes the first match of that sorted list, which makes it the smallest id.
 */
#include "app/ui/announcement/announcement_util.h"

#include <algorithm>

#include "app/utils/time_util.h"

namespace app::announcement_util {

namespace {

// Open for good unless both ends of a time are given, in the device's time.
bool announcementIsOpen(const Row& notice) {
    if (notice["is_open"_k].num() != 1) return false;
    const std::string from = notice["start_time"_k].text(), to = notice["end_time"_k].text();
    if (from.empty() || to.empty()) return true;
    const auto begin = time_util::formatTime(from), end = time_util::formatTime(to);
    const double now = time_util::serverTime();
    // Both ends belong to the time. An end that can't be read gives no value, and the notice then
    // counts as closed.
    return begin && end && now >= *begin && now <= *end;
}

}  // namespace

std::vector<Row> openAnnouncements() {
    std::vector<Row> notices;
    for (Row row : getTableConfig("announcement"))
        if (announcementIsOpen(row)) notices.push_back(row);
    std::ranges::sort(notices, {}, [](const Row& row) { return row.key().number(); });
    return notices;
}

std::optional<std::int64_t> checkAnnouncementNeedOpen(int occasion) {
    for (const Row& notice : openAnnouncements())
        if (notice["eject_type"_k].num() == occasion) return notice.key().number();
    return {};
}

}  // namespace app::announcement_util
