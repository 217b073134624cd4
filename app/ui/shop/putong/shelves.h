#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "app/rules/goods.h"

namespace app::ui::shop::putong {

inline constexpr int TABS = 5;

struct Article {
    std::string id;  // of the item
    std::int64_t crystal = 0;

    rules::Goods goods() const { return {rules::GOODS_TYPE::TYPE_ITEM, std::stoll(id), 1}; }
    rules::Goods price(std::int64_t num) const { return rules::crystal(crystal * num); }
};

// What is on sale, under the tab where the player looks for it. Nothing belongs under the last one yet.
std::array<std::vector<Article>, TABS> fillShelves();

}  // namespace app::ui::shop::putong
