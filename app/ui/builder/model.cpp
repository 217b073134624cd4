/*
 * Keeps what the server last said about the builders: the kind and sort of each one's building,
 * and when a hire ends. Everything else is worked out on demand from the building records and the
 * server's clock, so read() has to come first, and again after each change.
 */
#include "app/ui/builder/model.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::builder {

void Model::read(const Value& data) {
    m_owned = data.integer("build_max"_k, 1);
    // A moment in server time. It matters only while the player owns one builder.
    m_hiredUntil = m_owned == 1 ? data.integer("builder_time"_k) : 0;
    // A hire that is already over is cleared, or takeHireEnd() would report it after every
    // reading.
    if (hiredFor() == 0) m_hiredUntil = 0;
    for (std::size_t i = 0; i < m_slots.size(); ++i) {
        const Value& slot = data["list"_k][static_cast<int>(i)];
        m_slots[i] = {static_cast<int>(slot.integer("config_id"_k)), {}};
        if (slot.has("sort"_k)) m_slots[i].sort = slot.integer("sort"_k);
    }
}

Value Model::building(int slot) const {
    const Slot& works = m_slots[slot];
    return works.kind ? game_data->getBuildingDataById(works.kind, works.sort) : Value::map();
}

int Model::slotOf(const Value& record) const {
    for (int slot = 0; slot < static_cast<int>(m_slots.size()); ++slot)
        if (const Value own = building(slot); !own.empty() && eng::sameId(own["id"_k], record["id"_k]))
            return slot;
    return -1;
}

Model::State Model::state(int slot) const {
    // Work goes first, so a builder whose hire has run out still shows as Working until his
    // building is done.
    if (!building(slot).empty()) return State::Working;
    if (slot == 0 || m_owned > 1) return State::Free;
    return hiredFor() > 0 ? State::Hired : State::Locked;
}

std::int64_t Model::hiredFor() const {
    return std::max<std::int64_t>(0, m_hiredUntil - game_data->getServerTime());
}

bool Model::takeHireEnd() {
    // Clearing the moment below is what makes this true only once.
    if (m_hiredUntil == 0 || hiredFor() > 0) return false;
    m_hiredUntil = 0;
    return true;
}

int Model::advice() const {
    constexpr int useSpeedUps = 31, hireOrUseSpeedUps = 32;
    // Advice needs the `isfull` parameter and a busy first builder; the second one then decides
    // which row.
    if (!params().boolean("isfull"_k) || state(0) != State::Working) return 0;
    if (state(1) == State::Working) return useSpeedUps;
    return state(1) == State::Locked ? hireOrUseSpeedUps : 0;
}

std::int64_t Model::hirePrice() const {
    return getTableConfig("normal_shop")[HIRE_TOKEN]["price"_k].integer();
}

bool Model::hasHireToken() const { return game_data->player->countItemForId(HIRE_TOKEN) > 0; }

}  // namespace app::ui::builder
