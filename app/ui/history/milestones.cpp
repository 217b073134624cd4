/*
 * Joins the designed milestones with the server's record of them. The constructor reads and sorts
 * the config rows; read() then lays status, progress and times over the same objects and may be
 * repeated. The number of records gives the present position, from which state() and secondsLeft()
 * follow by the server's clock.
 */
#include "app/ui/history/milestones.h"

#include <algorithm>
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/utils/time_util.h"
#include "engine/base/text.h"

namespace app::ui::history {

std::vector<Feature> readFeatures(const std::string& button, const std::string& description) {
    std::vector<Feature> features;
    if (button == "0") return features;
    const std::vector<std::string_view> texts = eng::split(description, "|");
    for (std::string_view item : eng::split(button, ",")) {
        constexpr std::size_t TYPE = 2;  // "_1"
        // "tower_2" gives the icon "tower" and type 2. An item with nothing before its ending is
        // skipped and uses up no description.
        if (item.size() <= TYPE) continue;
        const std::size_t place = features.size();
        features.push_back({std::string(item.substr(0, item.size() - TYPE)), item.back() - '0',
                            place < texts.size() ? std::string(texts[place]) : ""});
    }
    return features;
}

double Milestone::finish_time() const {
    return start_time > 0 ? start_time + config["duration_time"_k].num() : 0;
}

double Milestone::goal() const {
    const Value& condition = config["condition"_k][0];
    // The third value of the first condition is the goal, else the second, else 1: with 4, 20, 500
    // it is 500, with 4, 20 it is 20.
    return condition[2].numOr(condition[1].numOr(1));
}

Milestones::Milestones() {
    for (const Row& row : getTableConfig("history"))
        m_all.push_back({.id = static_cast<int>(Value(row.key().toText()).integer()),
                         .config = row,
                         .goods = rules::readGoodsList(row["reward"_k]),
                         .features = readFeatures(row["button"_k].text(), row["description"_k].text())});
    std::ranges::sort(m_all, {}, &Milestone::id);
}

void Milestones::read(const Value& progress) {
    // The limit keeps at(m_current) valid when the server has more records than the config has
    // rows.
    m_current = std::min(static_cast<int>(progress.size()), static_cast<int>(m_all.size()));
    for (Milestone& milestone : m_all) {
        const Value& record = progress[std::to_string(milestone.id)];
        milestone.status = record.integer("status"_k);
        milestone.progress = record.num("progress"_k);
        milestone.start_time = record.num("start_time"_k);
        milestone.end_time = record.num("end_time"_k);
    }
}

std::int64_t Milestones::secondsLeft() const {
    if (m_current == 0) return 0;
    // Rounded up, so 0.2 seconds still count as 1 and the milestone runs until its very end.
    return eng::wholeOf(std::ceil(at(m_current).finish_time() - time_util::serverTime())).value_or(0);
}

Milestone::State Milestones::state(int position) const {
    if (position > m_current) return Milestone::State::Ahead;
    // Once its time is up the present milestone is Closed, even before the server has begun the
    // next.
    return position == m_current && secondsLeft() > 0 ? Milestone::State::Running : Milestone::State::Closed;
}

}  // namespace app::ui::history
