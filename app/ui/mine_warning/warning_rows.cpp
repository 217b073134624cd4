/*
 * Fills one row from a warning and wires its buttons, for whichever screen owns the WarningRows.
 * The raw record is read as a Rally first, and title, area and clock are taken from that, while
 * the ignored state lives in the player's WarningData. The handlers set here run later, so they
 * hold copies of the id and the block, and the WarningRows itself must live as long as the row can
 * be touched.
 */
#include "app/ui/mine_warning/warning_rows.h"

#include "app/config_utils/config_tables.h"
#include "app/frame/control_base.h"
#include "app/ui/go_to.h"
#include "app/ui/portraits.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/alliance_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/rally.h"
#include "app/vo/warning_data.h"
#include "engine/ui/ui.h"

namespace app::ui::mine_warning {

namespace {

WarningData& warnings() { return *game_data->player->warningData; }

std::string areaName(const Value& area) {
    // A march without an area id is shown under the name of area 1.
    return getTableConfig("area")[static_cast<int>(area.integerOr(1))]["name"_k].text();
}

void showLeaders(eng::Component& row, const Value& cards) {
    constexpr int HEADS = 3;
    // Visibility is set both ways because a row can be filled again: two cards show heads 1 and 2
    // and hide head 3, and a fourth card would get no head.
    for (int i = 0; i < HEADS; ++i) {
        auto head = row.get<eng::Component>("cardItem" + std::to_string(i + 1));
        head->setVisible(i < std::ssize(cards.items()));
        if (head->visible()) setPfbHead(*head, cards[i].text("cid"_k));
    }
}

}  // namespace

void WarningRows::show(eng::Component& row, const Value& warning) {
    const Rally march = Rally::read(warning["ga_info"_k]);
    // Whatever is not a scout counts as an attack, and only then are heads and fatigue filled; for
    // a scout they keep their old content.
    const bool attack = warning.integer("guard_type"_k) != WarningData::SCOUT;
    row.controller("c1").select(attack ? "attack" : "scout");
    if (attack) {
        showLeaders(row, march.leader().cards);
        row.get<eng::Text>("lbYuanQi")->setText(warning.text("fatigue"_k));
    }

    const Value& user = march.leader().usr;
    const std::string name = withAlliance(user["guild_base"_k].text("short_name"_k), user.text("name"_k));
    row.get<eng::Text>("lbTitle")->setText(
        richText(attack ? "mine_warning_ga_from" : "mine_warning_scout_from", {name}));

    const Value id = warning["warning_id"_k];
    auto ignore = row.get<eng::Widget>("btnIgnore");
    ignore->setVisible(!warnings().isIgnored(id));
    // The handler belongs to the button, so it takes a plain pointer; a Ref in there would have
    // the button hold itself.
    ignore->onClick([id, ignore = ignore.get()](eng::UiEvent& event) {
        event.stop();
        ignore->setVisible(false);
        warnings().ignoreWarningById(id);
    });

    auto area = row.get<eng::Text>("lbArea");
    area->setVar("name", areaName(march.aim_info["area_id"_k]));
    // march is gone when the tap comes, hence the copied block.
    area->onClick([this, block = march.block()](eng::UiEvent& event) {
        event.stop();
        askToShowBlock(m_screen, block);
    });

    auto clock = row.get<eng::Text>("lbCD");
    clock->setText(time_util::calcLastHMS(0));  // the march may have ended, and another one have stood here
    m_countdowns.start(clock, march.end_time, [clock = clock.get()](std::int64_t left) {
        clock->setText(time_util::calcLastHMS(static_cast<double>(left)));
    });
}

}  // namespace app::ui::mine_warning
