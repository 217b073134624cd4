#pragma once

#include <string>

#include "app/config_utils/table.h"
#include "app/rules/goods.h"

namespace app {

// What the design tables say of a goods reference, whatever kind it is.
struct GoodsInfo {
    Row row;  // all fields; none when there are no such goods
    std::string name;
    std::string story;
    std::string icon;  // without folder and ending
    int quality = 0;   // 1 to 5, or 0 for goods without a grade

    explicit operator bool() const { return static_cast<bool>(row); }
};

GoodsInfo getItemCfg(const rules::Goods& goods);
inline GoodsInfo getItemCfg(int type, std::int64_t id) { return getItemCfg({type, id, 1}); }

// The table behind a kind of goods; null for a kind that has none.
const Table* getConfigBySort(int type);

}  // namespace app
