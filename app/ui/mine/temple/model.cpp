/*
 * Holds the record of one temple and the places around it. Model requests the map when it is
 * created, takes the record in setTempleData and lowers its counters in countDown until the next
 * record comes. Position objects are kept by index and refilled, so a window that holds one sees
 * new data through the same pointer.
 */
#include "app/ui/mine/temple/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/services/push/proto_mgr.h"
#include "app/ui/mine/detail/model.h"
#include "app/utils/log.h"

namespace app::ui::mine::temple {

namespace {

// Follows three tables: the kind's row leads to a guardian, the guardian to an enemy, and the
// enemy to its show, which has the animation.
std::string monsterAnimation(const TempleKind& kind) {
    Row guardian = getTableConfig("temple_fight")[static_cast<int>(kind.row["fight"_k].integer())];
    Row enemy = getTableConfig("enemy")[guardian["enemy"_k][0][0].text()];
    return getTableConfig("enemy_show")[enemy["show_id"_k].text()]["animation"_k].text();
}

}  // namespace

void Position::show(const Value& record) {
    // Must come first, because isRune reads the type from data and so decides which table is used.
    data = record;
    if (isRune())
        config = getTableConfig("temple_runes")[record.text("config_id"_k)];
    else
        config = getTableConfig("temple_fight")[static_cast<int>(record.integer("config_id"_k))];
    if (isRune() && !config) log::error("没有符文配置:%s", {record["config_id"_k]});
}

void Position::setRally(const Value& rally) {
    if (rally.isMap())
        data.set("ga_info"_k, rally);
    else
        data.erase("ga_info"_k);
}

PositionRef readPosition(const Value& info) {
    // A Position passed as an object stays shared with its owner. One made from a plain record is
    // separate: it has no animation and doesn't follow later records.
    if (PositionRef known = info.object<Position>()) return known;
    auto position = std::make_shared<Position>();
    position->show(info);
    return position;
}

TempleKind::TempleKind(const std::string& id)
    : row(getTableConfig("temple")[id]), type(row["type"_k].integer()) {}

void Model::onCreate() {
    getSocketData(proto::wild_enter_temple_map, Value::map({{"temple_id", blockId()}}));
}

int Model::getCurrentArea() const { return detail::areaOf(blockId(), params()["groundGID"_k]); }

void Model::setTempleData(const Value& record) {
    m_record = record;
    m_passed.restart();
    const Value& positions = record["positions"_k];
    const std::string animation = monsterAnimation(kind());
    while (m_positions.size() < positions.size())
        m_positions.push_back(std::make_shared<Position>(Position{.animation = animation}));
    for (std::size_t i = 0; i < positions.size(); ++i) m_positions[i]->show(positions[static_cast<int>(i)]);
}

PositionRef Model::positionAt(std::int64_t number) const {
    const auto found =
        std::ranges::find(m_positions, number, [](const PositionRef& one) { return one->number(); });
    return found == m_positions.end() ? nullptr : *found;
}

void Model::countDown() {
    const double seconds = m_passed.take();
    for (Key counter : {"protect_cd"_k, "battle_cd"_k, "ga_complete"_k})
        m_record.set(counter, std::max(0.0, m_record.num(counter) - seconds));
}

}  // namespace app::ui::mine::temple
