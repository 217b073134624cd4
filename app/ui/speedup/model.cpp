/*
 * Keeps the countdown of the pop and builds its list of items. On entering, the target is read
 * from the parameters and then corrected from the game's own data where that knows better. The
 * left time is never counted down in a field: a building's is read from its record, and the other
 * kinds keep the server time at which they end. The list is rebuilt as a whole, owned items first
 * and offers after them.
 */
#include "app/ui/speedup/model.h"

#include <algorithm>
#include <tuple>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/config_utils/tech.h"
#include "app/rules/contains.h"
#include "app/utils/res_utils.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::speedup {

namespace {

using Way = SupplementRow::Way;

// Sorts of items: one for each kind of countdown, and two for all.
constexpr int FIRST_SORT = 9;
constexpr int ANY_SORTS[] = {12, config::ITEM_SORT::SPEEDUP_CUSTOM};

constexpr int FIRST_ON_SALE = 1201, LAST_ON_SALE = 1299;

std::vector<SupplementRow> ownedItems(SpeedUpTarget::Kind kind) {
    // Building gives 9, Research 10 and HotSpring 11, so the numbers of Kind must stay in step
    // with the sorts of the items.
    const int own = FIRST_SORT + static_cast<int>(kind) - 1;
    std::vector<const config::Item*> items;
    for (const auto& [id, record] : game_data->player->getItemsData().entries()) {
        const auto* item = config_tables->find<config::Item>(id.toText());
        if (!item || !item->is_show || record.integer("amount"_k) <= 0) continue;
        if (item->item_sort == own || rules::contains(ANY_SORTS, item->item_sort)) items.push_back(item);
    }
    // Within a sort the ids are compared as numbers; as text, 1002 would come before 999.
    std::ranges::sort(items, {}, [](const config::Item* item) {
        return std::make_tuple(item->item_sort, Value(item->id).integer());
    });
    std::vector<SupplementRow> rows;
    for (const config::Item* item : items)
        rows.push_back(
            {.gotType = Way::Use, .id = item->id, .amount = game_data->player->countItemForId(item->id)});
    return rows;
}

// The ids follow each other; the first gap ends them.
void addItemsOnSale(std::vector<SupplementRow>& rows) {
    const Table& shop = getTableConfig("normal_shop");
    for (int number = FIRST_ON_SALE; number <= LAST_ON_SALE; ++number) {
        const std::string id = std::to_string(number);
        if (!config_tables->find<config::Item>(id)) return;
        // An item without an offer is passed over and the walk goes on, unlike a missing item,
        // which ends it.
        if (Row offer = shop[id])
            rows.push_back({.gotType = Way::BuyAndUse, .id = id, .price = offer["price"_k].integer()});
    }
}

}  // namespace

std::int64_t secondsOf(const std::string& item) {
    const auto* config = config_tables->find<config::Item>(item);
    if (!config) return 0;
    // In a plain speed-up effect[2] is the seconds. In a box effect[1] names an item inside and
    // effect[2] multiplies its seconds: 2 of 300 make 600. A box must not lead back to itself, or
    // this would never return.
    const Value& effect = config->use_effect[0];
    const bool isBox = config->item_sort == config::ITEM_SORT::SPEEDUP_CUSTOM;
    return effect[2].integer() * (isBox ? secondsOf(effect[1].text()) : 1);
}

void Model::onEnter() {
    m_target = SpeedUpTarget::read(params());
    if (m_target.kind == SpeedUpTarget::Kind::Building) {
        const Value& record = game_data->getBuildingDataBybId(m_target.id);
        m_target.total_time = static_cast<std::int64_t>(buildings::stepSeconds(record));
        m_icon = buildings::thumbnail(record.integer("config_id"_k));
    } else if (const auto* tech = config_tables->find<config::PersonalTech>(m_target.tech_id)) {
        m_icon = res_utils::getIcon(tech->icon);
        const SpeedUpTarget now = SpeedUpTarget::runningResearch();  // the pop may have come back
        // If another research is running by now, the left time from the parameters stays.
        if (now.tech_id == m_target.tech_id) m_target.left_time = now.left_time;
    }
    // For a building this changes nothing that is shown, as getCurLeftTime() does not read m_ends
    // for it.
    setLeftTime(m_target.left_time);
    refreshItems();
}

void Model::refreshItems() {
    m_items = ownedItems(m_target.kind);
    addItemsOnSale(m_items);
}

Value Model::getTargetId() const {
    // Every kind but a building answers with tech_id, so one that is known by another id has to
    // override this.
    return m_target.kind == SpeedUpTarget::Kind::Building ? m_target.id : Value(m_target.tech_id);
}

std::int64_t Model::getCurLeftTime() const {
    if (m_target.kind == SpeedUpTarget::Kind::Building)
        return game_data->getBuildingDataBybId(m_target.id).integer("lefttime"_k);
    // Stays at 0 once the end has passed.
    return std::max<std::int64_t>(0, m_ends - game_data->getServerTime());
}

void Model::setLeftTime(std::int64_t seconds) { m_ends = game_data->getServerTime() + seconds; }

}  // namespace app::ui::speedup
