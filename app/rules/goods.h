#pragma once

#include <cstdint>
#include <string>
#include <vector>

#include "app/rules/currencies.h"
#include "engine/base/value.h"

namespace app::rules {

// Kinds of goods. There are no others.
namespace GOODS_TYPE {
inline constexpr int TYPE_CURRENCY = 1;
inline constexpr int TYPE_ITEM = 2;
inline constexpr int TYPE_EQUIP = 3;
inline constexpr int TYPE_CARD = 4;
inline constexpr int TYPE_FASHION = 5;
inline constexpr int TYPE_FLOWER = 6;
inline constexpr int TYPE_AVATAR_FRAME = 7;
inline constexpr int TYPE_TEQUANDIAN = 9;  // privilege points
inline constexpr int TYPE_GUILD_CURRENCY = 12;
inline constexpr int TYPE_RUNES = 16;
inline constexpr int TYPE_GUILD_TECH = 17;
}  // namespace GOODS_TYPE

// A reward, a cost or a holding: so many of one thing. Server and tables write it as [type, id, count], with
// numbers or with texts.
struct Goods {
    int type = 0;  // of GOODS_TYPE; 0: nothing
    std::int64_t id = 0;
    std::int64_t count = 0;

    static Goods read(const eng::Value& value);  // also from a text, "[1,8,100]"; anything else is nothing

    explicit operator bool() const { return type != 0; }
    std::string key() const { return std::to_string(id); }  // of its row in a design table
    eng::Value value() const { return eng::Value::list({type, id, count}); }
    bool operator==(const Goods&) const = default;
};

constexpr Goods crystal(std::int64_t count) { return {GOODS_TYPE::TYPE_CURRENCY, CRYSTAL, count}; }

// A list of goods, a single one, or the text "[1,8,100],[12,13,100]". What is no goods in it is left out.
std::vector<Goods> readGoodsList(const eng::Value& value);

}  // namespace app::rules
