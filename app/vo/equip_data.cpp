/*
 * Turns the attributes of equipment and the descriptions of its sets into texts for the screens.
 * The numbers come from the rules, names and units from the tables, and ownership from the
 * player's records. It holds no state of its own.
 */
#include "app/vo/equip_data.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app {

EquipData::AttrInfo EquipData::getEquipAttrInfo(const Value& entry, const Value& piece) const {
    auto effect = rules::Effect::read(entry);
    Row row = getTableConfig("effect")[effect.id];
    // Only logged: the text is then built from an empty row.
    if (!row) log::error("effect not found attrId:%s", {effect.id});

    const char* const unit = effectUnit(row);
    // `value` stays the plain number; the exclusive bonus appears in the text alone.
    AttrInfo info{row, effectName(effect, row), effect.value, "+" + eng::numberText(effect.value) + unit};
    if (isActiveExclusive(piece)) {
        std::string bonus = eng::numberText(getExclusiveAddVal(effect.value)) + unit;
        info.valueStr += eng::Markup::source("[color=#00FF00]+" + bonus + "[/color]");
    }
    return info;
}

bool EquipData::isActiveExclusive(const Value& piece) const {
    if (piece.num("exclusive"_k) == 0) return false;
    Row wearer = getTableConfig("character_detail")[piece.text("character_id"_k)];
    return eng::sameId(piece["exclusive_country"_k], wearer["country"_k]);
}

double EquipData::getExclusiveAddVal(double value) const { return rules::exclusiveBonus(value); }

std::string EquipData::getSuitInfoText(Row suit) const {
    std::string text;
    // Reads suit_des_2, suit_des_4 and suit_des_6. A count without a description gets no line, so
    // a set may have fewer than three.
    for (int pieces : {2, 4, 6}) {
        std::string description = suit[Key("suit_des_" + std::to_string(pieces))].text();
        if (!description.empty()) text += _("fashion_suit_jian", {pieces}) + ": " + description + "\n";
    }
    return text;
}

std::set<std::string> EquipData::getOwnSuitEquip(Row suit) const {
    // A set, so an equipment id counts once however often the group lists it.
    std::set<std::string> owned;
    for (const Value& id : suit["equip_group"_k].items())
        if (!game_data->player->getEquipByID(id).isNone()) owned.insert(id.text());
    return owned;
}

}  // namespace app
