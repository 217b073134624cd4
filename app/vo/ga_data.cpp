#include "app/vo/ga_data.h"

#include "app/config_utils/config_tables.h"
#include "app/utils/log.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/wild_data.h"

namespace app {

namespace {

const Value NOTHING;

template <class Test>
const Value& findIn(const Value& rallies, Test test) {
    auto found = std::ranges::find_if(rallies.items(), test);
    return found == rallies.items().end() ? NOTHING : *found;
}

}  // namespace

void GaData::syncList(const Value& rallies) {
    ga_info_list = Value::list();
    for (const Value& rally : rallies.items())
        if (isWhole(rally)) ga_info_list.push(rally);
}

bool GaData::isOwn(const Value& rally) {
    return eng::sameId(creatorOf(rally)["uid"_k], game_data->player->getUid());
}

bool GaData::addToGaList(const Value& rally) {
    if (!getGaInfoById(rally["ga_id"_k]).isNone()) return false;
    ga_info_list.push(rally);
    return true;
}

const Value& GaData::updateGa(const Value& rally) {
    const Value& id = rally["ga_id"_k];
    if (Value known = getGaInfoById(id); !known.isNone())
        known.merge(rally);
    else if (isWhole(rally))
        ga_info_list.push(rally);
    return getGaInfoById(id);
}

bool GaData::removeFromGaList(const Value& ga_id) {
    Value others = Value::list();
    for (const Value& rally : ga_info_list.items())
        if (!eng::sameId(rally["ga_id"_k], ga_id)) others.push(rally);
    if (others.size() == ga_info_list.size()) return false;
    ga_info_list = others;
    return true;
}

void GaData::syncSuggestCountry(const Value& ga_id, const Value& flags) {
    Value rally = getGaInfoById(ga_id);
    if (rally.isNone()) return log::error("syncSuggestCountry - 找不到ga_id:%s", {ga_id});
    rally.set("suggest_cnt"_k, flags);
}

const Value& GaData::getGaInfoById(const Value& ga_id) const {
    return findIn(ga_info_list, [&](const Value& rally) { return eng::sameId(rally["ga_id"_k], ga_id); });
}

const Value& GaData::getBattleIdOfBuilding(const Value& templeId) const {
    return findIn(ga_info_list, [&](const Value& rally) {
        const Value& aim = rally["aim_info"_k];
        return aim.integer("aim_type"_k) == ui_const::TEAM_EVENT::GA_TEMPLE_BOSS &&
               eng::sameId(aim["aim_id"_k], templeId) && !rally.text("battle_id"_k).empty();
    });
}

// --- targets

GaData::AimShowInfo GaData::getGaAimShowInfo(const Value& aim) const {
    AimShowInfo info;
    if (aim.integer("aim_type"_k) == ui_const::TEAM_EVENT::SEAL_2) {
        Row seal = getTableConfig("seal")[aim.text("aim_id"_k)];
        if (!seal) return info;
        info.name = _("seal_level_monster", {seal["level"_k], seal["name"_k]});
        info.icon = res_utils::getIcon(seal["full_img"_k].text());
        info.character_id = seal["enemy_id"_k][static_cast<int>(seal["leader_id"_k].integer()) - 1].text();
        info.areaName = _("seal_boss_area");
        return info;
    }
    updateSlotNameAndIcon(info, aim["aim_id"_k]);
    const Value& owner = aim["owner"_k];
    if (owner.num("id"_k) != 0) info.name = "[" + owner.text("short_name"_k) + "]" + info.name;
    return info;
}

void GaData::updateSlotNameAndIcon(AimShowInfo& info, const Value& blockId) const {
    info.map_id = blockId.text();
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
        info.flag = record.text("guild_icon"_k);
    }
}

}  // namespace app
