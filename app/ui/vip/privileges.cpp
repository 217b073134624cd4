/*
 * Reads the player's privilege level and points from the game data and compares them with the
 * "vip" table, whose rows are keyed by level. Nothing is stored between calls, so the answers
 * follow the data. Whether the level is the highest decides both how the bar is shown and whether
 * an item is still of use.
 */
#include "app/ui/vip/privileges.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/rules/goods.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "engine/base/text.h"
#include "engine/ui/ui.h"

namespace app::ui::vip {

int getCurrentLevel() { return game_data->getUserStatusByKey("vip"_k, "level"_k).integer(); }

std::int64_t getCurrentExp() { return game_data->getUserStatusByKey("vip"_k, "exp"_k).integer(); }

std::int64_t getCurrentExpMax() {
    return getTableConfig("vip")[std::to_string(getCurrentLevel())]["need_exp"_k].integer();
}

// The highest level is the one with no row after it: if the table ends at "15", level 15 finds no
// "16". The levels must therefore follow one another without a gap.
bool isHighestLevel() { return !getTableConfig("vip")[std::to_string(getCurrentLevel() + 1)]; }

bool isForNothing(const config::Item& item) {
    // Only the first of the goods is looked at, so an item that gives points in a later place
    // doesn't count.
    const auto gives = rules::readGoodsList(item.use_effect);
    return isHighestLevel() && !gives.empty() && gives[0].type == rules::GOODS_TYPE::TYPE_CURRENCY &&
           gives[0].id == rules::PRIVILEGE_POINTS;
}

void showPoints(eng::ProgressBar& bar) {
    const bool highest = isHighestLevel();
    // 1 of 1 draws a full bar without asking the table for a maximum.
    const std::int64_t exp = highest ? 1 : getCurrentExp(), max = highest ? 1 : getCurrentExpMax();
    bar.setMax(static_cast<double>(max));
    bar.setValue(static_cast<double>(exp));
    bar.setTitle(highest ? _("common_enough_lvup") : std::to_string(exp) + "/" + std::to_string(max));
}

std::vector<PrivilegeLine> privilegeLines(std::string_view des) {
    std::vector<PrivilegeLine> lines;
    // "a|@b" gives "a" as an old line and "b" as a new one.
    for (std::string_view piece : eng::split(des, "|")) {
        const bool isnew = piece.find('@') != std::string_view::npos;
        lines.push_back({std::string(isnew ? piece.substr(1) : piece), isnew});
    }
    return lines;
}

}  // namespace app::ui::vip
