/*
 * Turns a monster's id into a Seal with its config rows. An id that is empty, "0" or without a
 * "seal" row gives a Seal with just its place, so a filled sealId means that the row was found.
 */
#include "app/ui/seal_monster/seal.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"

namespace app::ui::seal_monster {

Seal Seal::of(const Value& id, int place) {
    Seal seal{.sealIndex = place};
    if (id.text().empty() || id.text() == "0") return seal;
    seal.config = getTableConfig("seal")[id.text()];
    if (!seal.config) {
        log::error("seal:%s not found in seal_cfg", {id});
        return seal;
    }
    seal.sealId = id.text();
    const int leader = seal.config["leader_id"_k].integer();
    // leader_id counts from 1, the list from 0: leader 3 is entry 2.
    const std::string enemy = seal.config["enemy_id"_k][leader - 1].text();
    Row row = getTableConfig("enemy")[enemy];
    if (!row) log::error("enemy cid::%s", {enemy});
    seal.enemyShowCfg = getTableConfig("enemy_show")[row["show_id"_k].text()];
    return seal;
}

}  // namespace app::ui::seal_monster
