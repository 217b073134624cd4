/*
 * Fills the mail row of one finished mine with its name, the icon of its resource, the amount
 * gathered and the time it was finished.
 */
#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/ui/mail/reports.h"
#include "app/utils/game_const.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/time_util.h"
#include "engine/ui/ui.h"

namespace app::ui::mail {

void setMineReportItem(const Notice& notice, eng::Component& row) {
    using eng::Markup;
    // The body is a list of mines, and the notice's index picks the one for this row.
    const Value& entry = notice.body[notice.index];
    // Any type other than "guild_mine" is looked up among the ordinary mines.
    const Table& mines =
        entry.text("mine_type"_k) == "guild_mine" ? getTableConfig("guild_mine") : getTableConfig("mine");
    const Row mine = mines[entry["mine_id"_k].asKey()];
    row.get<eng::Text>("lbl_mine_name")->setText(mine["name"_k].text());
    row.get<eng::Picture>("lbl_mine_icon")
        ->setUrl(res_utils::getIcon(
            getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, mine["resource"_k].integer()).icon));
    // The amount in the record already includes the bonus, so it is taken off first: 1200 with a
    // bonus of 200 reads "1000 +200", the second part coloured. Without a bonus only the first
    // part is written.
    const double bonus = entry.num("mine_buff"_k);
    Markup amount = Value(entry.num("mine_amount"_k) - bonus).text();
    if (bonus > 0) amount += inColor(GAIN_ON_PAPER, " +" + Value(bonus).text());
    row.get<eng::Text>("lbl_mine_num")->setText(amount);
    row.get<eng::Text>("lbl_mine_time")
        ->setText(time_util::fmtTime(entry.num("finish_time"_k), time_util::DateStyle::MonthDayTime));
}

}  // namespace app::ui::mail
