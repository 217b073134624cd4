/*
 * Dresses the common list of items for speed-ups and fills its bar with the time that has passed:
 * with 3600 in total and 900 left, the bar stands at 2700 while its title shows the 900.
 */
#include "app/ui/speedup/view.h"

#include "app/utils/string_config.h"
#include "app/utils/time_util.h"

namespace app::ui::speedup {

std::string View::getTitle() const { return _("speedup_title"); }

void View::initView() {
    u_view->controller("head").select("picture");
    loader_progress->controller("color").select("blue");
}

void View::updateTime(const std::string& icon, std::int64_t left, std::int64_t total) {
    setLoaderIcon(icon);
    loader_progress->setMax(static_cast<double>(total));
    loader_progress->setValue(static_cast<double>(total - left));
    loader_progress->setTitle(
        time_util::convertSecondToString(static_cast<double>(left), time_util::DurationStyle::DaysClock));
}

}  // namespace app::ui::speedup
