// What the last milestone brings the members of an alliance, by its rank.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/utils/string_config.h"
#include "engine/ui/ui.h"

namespace app::ui::history::reward_preview {

namespace {

constexpr int FINAL_RANKING = 1;

// Everything shown comes from the config table, so the plain dataBase serves as model and no
// request is made here.
class View : public PopOf<dataBase> {
    void onCreate() override {
        addGrayBg();
        postOnClick("btn_back", MSG_CLOSE);
        std::vector<Row> ranks;
        for (const Row& row : getTableConfig("history_rank"))
            if (row["type"_k].integer() == FINAL_RANKING) ranks.push_back(row);
        auto list = get<eng::List>("list_view");
        // The callback owns a copy of the rows, because the local vector is gone when onCreate
        // returns and the list may draw later.
        list->onRender([ranks](int index, eng::Component& row) { showRank(ranks[index], row); });
        list->setCount(static_cast<std::ptrdiff_t>(ranks.size()));
    }

    static void showRank(const Row& rank, eng::Component& row) {
        // A span of one rank is shown as a single number: 1 and 1 give "1", 4 and 10 give "4-10".
        const std::string best = rank["rankup"_k].text(), worst = rank["rankdown"_k].text();
        row.get<eng::Text>("lb_rank")->setText(
            _("history_rewardprev_rank", {best == worst ? best : best + "-" + worst}));
        auto list = row.get<eng::List>("list_view");
        // The goods are parsed once per drawn row and kept inside the callback, which the inner
        // list uses for each of its cells.
        list->onRender([reward = rules::readGoodsList(rank["reward"_k])](int index, eng::Component& cell) {
            createMaterial(reward[index], *cell.get<eng::Component>("cell"),
                           {.hideName = true, .scale = 0.5f});
        });
        // The count is that of the config's entries, while the cells index the parsed goods, so
        // readGoodsList has to yield one for each entry.
        list->setCount(static_cast<std::ptrdiff_t>(rank["reward"_k].size()));
    }
};

class Control : public ControlOf<dataBase, View> {};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "History", .component = "RewardPreview", .transfer = true});
}

}  // namespace app::ui::history::reward_preview
