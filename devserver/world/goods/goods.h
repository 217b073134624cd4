#pragma once

#include "app/rules/goods.h"
#include "devserver/world/world.h"

namespace dev {

// Costs and rewards are lists of goods references {type, id, count}, as the design tables hold them.
// Those of an alliance are the player's alliance's.
enum class Goods {
    Currency = app::rules::GOODS_TYPE::TYPE_CURRENCY,
    Item = app::rules::GOODS_TYPE::TYPE_ITEM,
    Equipment = app::rules::GOODS_TYPE::TYPE_EQUIP,
    Character = app::rules::GOODS_TYPE::TYPE_CARD,
    Costume = app::rules::GOODS_TYPE::TYPE_FASHION,
    PrivilegePoints = app::rules::GOODS_TYPE::TYPE_TEQUANDIAN,
    AllianceCurrency = app::rules::GOODS_TYPE::TYPE_GUILD_CURRENCY
};

// A cost or a reward of one kind.
Value listOf(Goods type, const Value& id, double count);
inline Value crystal(double count) { return listOf(Goods::Currency, app::rules::CRYSTAL, count); }

double owned(World& world, const Player& player, const Value& goods);  // of one reference
bool affordable(World& world, const Player& player, const Value& costs);

// All or nothing: false, and nothing is taken, when anything is missing.
bool pay(World& world, Player& player, const Value& costs);
void give(World& world, Player& player, const Value& rewards);

// One of the goods of a pool in the table card_library, each as likely as its weight says.
Value drawFrom(World& world, const std::string& pool);

void addItem(Player& player, const std::string& id, std::int64_t count);        // negative takes away
std::string addEquipment(World& world, Player& player, const std::string& id);  // gives the piece's id

}  // namespace dev
