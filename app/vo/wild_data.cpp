/*
 * Holds what the client knows of the world map, keyed by block id, and announces what has to be
 * drawn anew. Large answers replace whole records and are announced as one batch, while a change
 * to a single block is merged into its record and announced by id. Both ways keep a temple's
 * config, which initialize takes from the design table.
 */
#include "app/vo/wild_data.h"

#include "app/config_utils/config_tables.h"
#include "app/frame/root_controller.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"

namespace app {

namespace {

// What the client believes of a block until the server says more.
Value newBlock(const Value& id) {
    // An update merged into this changes only the fields it names, so the others keep these values
    // until a later one brings them.
    return Value::map({{"id", id},
                       {"type", "block"},
                       {"status", ui_const::BUILD_STATUS::Monster},
                       {"guild_id", 0},
                       {"guild_name", ""},
                       {"guild_short_name", ""},
                       {"guild_icon", ""},
                       {"guild_num", 0},
                       {"is_fort", 0},
                       {"is_guild_building", 0},
                       {"is_guild_conflict", 0},
                       {"is_linked", 0},
                       {"is_guard", false},
                       {"is_mining", false},
                       {"leader_id_list", Value::list()},
                       {"leader_id_action", Value::list()}});
}

}  // namespace

const Table& WildData::getTempleConfig() { return getTableConfig("temple"); }

void WildData::initialize() {
    for (Row temple : getTempleConfig()) {
        Value record = world_map_res[temple.key()];
        record.set("config"_k, temple.clone());
        world_map_res.set(temple.key(), record);
    }
}

void WildData::updateWildData(const Value& answer) {
    area = answer["area"_k];
    block = answer["block"_k];
    // Both parts are gathered in a map of their own, which also serves as the announcement. A
    // block named in both takes its record from map_res_other, merged last.
    Value changed = Value::map();
    changed.merge(answer["map_res_block"_k]);
    changed.merge(answer["map_res_other"_k]);

    if (world_map_res.empty()) {  // nothing is drawn from it yet
        world_map_res = changed;
        return;
    }
    for (auto [id, record] : changed.entries()) {
        record.set("id"_k, id.toText());
        // Read from the old record before the next line replaces it. The design row would
        // otherwise be lost with the first answer that covers a temple.
        record.set("config"_k, world_map_res[id]["config"_k]);
        world_map_res.set(id, record);
    }
    rootController->announce("UpdateBlockBatch"_k, changed);
}

void WildData::syncWildBlockData(const Value& update) {
    const Value& id = update["id"_k];
    // Without this check getBlockData would create a record under an empty id.
    if (id.text().empty()) return log::warning("a change of the world map names no block");
    getBlockData(id).merge(update);
    rootController->announce("UpdateBlock"_k, id);
}

void WildData::syncWildBlockSuggestCountry(const Value& blockId, const Value& flags) {
    getBlockData(blockId).set("suggest_cnt"_k, flags);
    rootController->announce("UpdateBlock"_k, blockId);
}

// The result shares its contents with the stored record, so callers change the map by merging into
// it or setting a field, without storing it again. Asking for an unknown block adds it.
Value WildData::getBlockData(const Value& blockId) {
    const std::string id = blockId.text();
    if (!world_map_res.has(id)) world_map_res.set(id, newBlock(id));
    return world_map_res[id];
}

int WildData::getMyArea() const {
    // Until an answer or updateMyArea has set the area, the one in the player's status counts.
    return (area.isNone() ? game_data->getUserStatusByKey("area"_k) : area).integer();
}

}  // namespace app
