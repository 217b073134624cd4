/*
 * Keeps the list of running rallies in step with the server's messages and works out how a target
 * is shown. Full lists replace everything, while single records are merged into the rally with the
 * same ga_id or appended. Lookups return pointers into the list's own storage, so they hold only
 * until the list next changes. Targets are described from the tables of seals and temples or from
 * the records of the world map.
 */
#include "app/vo/ga_data.h"

#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/wild_data.h"

namespace app {

void GaData::syncList(const Value& rallies) {
    ga_info_list.clear();
    // Records that don't make a whole rally are left out, so the list can be shorter than the
    // answer.
    for (const Value& record : rallies.items())
        if (Rally rally = Rally::read(record); rally.isWhole()) ga_info_list.push_back(std::move(rally));
}

bool GaData::addToGaList(const Rally& rally) {
    // A known rally stays as it is; use updateGa to change one.
    if (getGaInfoById(rally.ga_id)) return false;
    ga_info_list.push_back(rally);
    return true;
}

const Rally* GaData::updateGa(const Value& record) {
    const std::string id = record.text("ga_id"_k);
    const auto known = std::ranges::find(ga_info_list, id, &Rally::ga_id);
    if (known != ga_info_list.end()) {
        Value whole = known->record;
        // Merged first and then read again, so that the rally's other members follow the changed
        // record. Reading the partial record alone would lose the fields it doesn't mention.
        whole.merge(record);
        *known = Rally::read(whole);
    } else if (Rally rally = Rally::read(record); rally.isWhole()) {
        ga_info_list.push_back(std::move(rally));
    }
    // Looked up afresh, as an append may have moved the list. This gives null when the record was
    // neither known nor whole.
    return getGaInfoById(id);
}

bool GaData::removeFromGaList(const std::string& ga_id) {
    return std::erase_if(ga_info_list, [&](const Rally& rally) { return rally.ga_id == ga_id; }) > 0;
}

void GaData::syncSuggestCountry(const std::string& ga_id, const Value& flags) {
    if (!getGaInfoById(ga_id)) return log::error("syncSuggestCountry - 找不到ga_id:%s", {ga_id});
    // A partial record with just the id and the flags, so the merge leaves the rally's other
    // fields alone.
    updateGa(Value::map({{"ga_id", ga_id}, {"suggest_cnt", flags}}));
}

const Rally* GaData::getGaInfoById(const std::string& ga_id) const {
    const auto found = std::ranges::find(ga_info_list, ga_id, &Rally::ga_id);
    return found == ga_info_list.end() ? nullptr : &*found;
}

const Rally* GaData::getBattleIdOfBuilding(const std::string& templeId) const {
    const auto found = std::ranges::find_if(ga_info_list, [&](const Rally& rally) {
        // Several rallies may aim at the same temple; the first in list order that fights is
        // taken.
        return rally.aimType() == ui_const::TEAM_EVENT::GA_TEMPLE_BOSS && rally.block() == templeId &&
               rally.fights();
    });
    return found == ga_info_list.end() ? nullptr : &*found;
}

// --- targets

GaData::AimShowInfo GaData::getGaAimShowInfo(const Value& aim) const {
    AimShowInfo info;
    if (aim.integer("aim_type"_k) == ui_const::TEAM_EVENT::SEAL_2) {
        Row seal = getTableConfig("seal")[aim.text("aim_id"_k)];
        // Without a row the placeholder name stays and the other fields are empty.
        if (!seal) return info;
        info.name = _("seal_level_monster", {seal["level"_k], seal["name"_k]});
        info.icon = res_utils::getIcon(seal["full_img"_k].text());
        // leader_id counts from 1 and the list from 0: leader 3 is the entry at index 2.
        info.character_id = seal["enemy_id"_k][static_cast<int>(seal["leader_id"_k].integer()) - 1].text();
        info.areaName = _("seal_boss_area");
        return info;
    }
    updateSlotNameAndIcon(info, aim["aim_id"_k]);
    const Value& owner = aim["owner"_k];
    // An owner id of 0 or none means that nobody holds the block. Otherwise the short name goes in
    // front: "ABC" and "Fort" give "[ABC]Fort".
    if (owner.num("id"_k) != 0) info.name = "[" + owner.text("short_name"_k) + "]" + info.name;
    return info;
}

void GaData::updateSlotNameAndIcon(AimShowInfo& info, const Value& blockId) const {
    info.map_id = blockId.text();
    // Temples are tried first; a block that isn't one is described by its record on the world map.
    if (Row temple = getTableConfig("temple")[info.map_id]) {
        info.name = temple["name"_k].text();
        info.icon = res_utils::getImage(temple["icon"_k].text());
        return;
    }
    const Value& record = game_data->wildData->getMineDataById(blockId);
    if (record.num("is_fort"_k) == 1) {
        info.name = _("team_aim_type_fort");
        info.icon = "ui://TeamList/teamlist_icon_build_fort";
    } else {
        info.name = _("team_aim_type_flag");
        info.icon = "";
        // Set even when the text is empty: that the optional has a value is what tells the screen
        // to show a flag.
        info.flag = record.text("guild_icon"_k);
    }
}

}  // namespace app
