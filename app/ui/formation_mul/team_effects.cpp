/*
 * Turns a team's effects into bonus labels and a tip. The kind of errand picks two rows of
 * "teameffect", and sumOf() works out the value of a row from the effects passed in.
 * showTeamEffects() writes those two, while explainTeamEffects() goes through the whole table and
 * so doesn't depend on the errand.
 */
#include "app/ui/formation_mul/team_effects.h"

#include <array>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/effect_lines.h"
#include "app/ui/detail_tips.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"
#include "app/vo/effect_data.h"
#include "app/vo/game_data.h"

namespace app::ui::formation_mul {

namespace {

using Pair = std::array<int, 2>;  // rows of "teameffect"

// The order matters: the first row goes to buff_add_1, the second to buff_add_2. GA_FOOD gives
// rows 8 and 13, and the other gathering events change just the first. An unlisted event gives {0,
// 0}, which the caller takes as no bonuses to show.
Pair teamEffectsOf(int team_event) {
    using namespace ui_const::TEAM_EVENT;
    switch (team_event) {
        case GA_FOOD:
            return {8, 13};
        case GA_WOOD:
            return {9, 13};
        case GA_ORE:
            return {10, 13};
        case GA_COIN:
            return {11, 13};
        case GA_CRYSTAL:
            return {12, 13};
        case PVE_MISSION:
        case PVE_MINE:
        case GA_TEMPLE_BOSS:
        case SEAL_2:
            return {28, 27};
        case ATTACK_PLAYER:
        case MINE_PVP:
            return {34, 27};
        case MASS_DEFEND_STATUE:
        case MINE_BUILD_FLAG:
            return {32, 33};
        case SEAL_1:
        case TEMPLE_MONSTER:
            return {28, 29};
        default:
            return {};
    }
}

EffectData::TeamEffect sumOf(Row teamEffect, const Value& effects) {
    return game_data->getEffectData().getEffectAttrValueByTeamEffect(effects, teamEffect["effectid"_k]);
}

// A value of 5 whose unit is "%" reads "+5%".
std::string gain(const EffectData::TeamEffect& sum) {
    return "+" + Value(sum.value).text() + effectUnit(sum.effect);
}

}  // namespace

void showTeamEffects(eng::Component& layout, int team_event, const Value& effects) {
    const Pair rows = teamEffectsOf(team_event);
    layout.get<eng::Widget>("effects")->setVisible(rows != Pair{});
    if (rows == Pair{}) return;
    for (std::size_t at = 0; at < rows.size(); ++at) {
        const EffectData::TeamEffect sum = sumOf(getTableConfig("teameffect")[rows[at]], effects);
        auto label = layout.get<eng::Component>("buff_add_" + std::to_string(at + 1));
        const std::string icon = sum.effect["icon"_k].text();
        // Icons from a UI package are already complete addresses; other names have to be resolved
        // first.
        label->setIcon(icon.starts_with("ui://") ? icon : res_utils::getIcon(icon));
        label->setTitle(gain(sum));
    }
}

void explainTeamEffects(const eng::Widget& button, const Value& effects) {
    std::string lines;
    // Rows that add nothing are left out. If none is left, a general text stands in, so the tip is
    // never blank for want of bonuses.
    for (Row row : getTableConfig("teameffect"))
        if (const EffectData::TeamEffect sum = sumOf(row, effects); sum.value > 0)
            lines += (lines.empty() ? "" : "\n") + row["name"_k].text() + gain(sum);
    commonDetailTips(button, {.text = lines.empty() ? _("formation_team_effects") : lines,
                              .popupDirection = eng::UiRoot::Side::Below});
}

}  // namespace app::ui::formation_mul
