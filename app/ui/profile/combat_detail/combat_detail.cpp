// Where a player's combat power comes from. Opened with the record of the player's card.
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/ui_elements.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::profile::combat_detail {

namespace {

struct Source {
    const char* name;
    Key part;  // of `fight_combat`
};
// The position here is the tag of the tree's leaf, so a new source needs only a new entry.
const std::vector<Source> SOURCES{
    {"combat_card", "role"}, {"combat_build", "build"}, {"combat_personal_tech", "personal_tech"}};
// The position here is the tag of the folder: 0 for the power, 1 for the statistics.
const std::vector<const char*> TITLES{"common_combat0", "common_combat_statistic"};

class View : public PopOf<dataBase> {
    void onCreate() override {
        window("");
        const Value& player = model().params();
        const Value& combat = player["fight_combat"_k];
        get<eng::Text>("lbl_nickname")->setText(player.text("nickname"_k));
        // The total comes from the same `fight_combat` record as the single parts below it.
        get<eng::Text>("lb_combat")->setText(util::shortNumberCombat(game_data->getFightCombatNum(combat)));
        get<eng::Text>("lb_killnum")->setText(util::shortNumberCombat(player["kill_num"_k]));
        showSources(combat);
    }

    void showSources(const Value& combat) {
        auto tree = get<eng::Tree>("gTree");
        tree->setRows("ui://Profile/profile_combat_detail_title", "ui://Profile/profile_combat_detail_item");
        // The record is captured by value, as rows can be drawn after this method has returned.
        // The renderer is in place before setItems hands over the rows.
        tree->onRenderItem([combat](const eng::Tree::ItemRef& item, eng::Component& row) {
            const auto tag = static_cast<std::size_t>(item->tag);
            // Tags of folders and leaves overlap, both starting at 0, so the kind of item decides
            // which table the tag belongs to. Folders must return here, before SOURCES is read.
            if (item->folder) return row.setTitle(_(TITLES[tag]));
            row.get<eng::Text>("lb_combat_src")->setText(_(SOURCES[tag].name));
            row.get<eng::Text>("lb_combat_num")
                ->setText(util::shortNumberCombat(combat.integer(SOURCES[tag].part)));
        });
        auto power = eng::Tree::folder(0), statistics = eng::Tree::folder(1);
        // The leaf with tag 1, for instance, shows the text "combat_build" and the number under
        // "build".
        for (int i = 0; i < std::ssize(SOURCES); ++i) power->items.push_back(eng::Tree::leaf(i));
        power->open = statistics->open = true;
        tree->setItems({power, statistics});
    }
};

}  // namespace

Screen screen() {
    // The plain base classes suffice for model and control, because the screen only displays what
    // it was opened with.
    return screenOf<dataBase, controlBase, View>(
        {.package = "Profile", .component = "CombatDetail", .transfer = true});
}

}  // namespace app::ui::profile::combat_detail
