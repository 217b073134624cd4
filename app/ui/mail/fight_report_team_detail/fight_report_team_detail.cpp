// What the battles have cost the players of one side and their characters. Opened with the side's record.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/mail/fight_sides.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/util.h"
#include "engine/base/format.h"
#include "engine/ui/ui.h"

namespace app::ui::mail::fight_report_team_detail {

namespace {

// A line of the tree: a player, or one of the player's characters.
struct Line : eng::Tree::Item {
    // The folder flag is what the renderer later goes by to tell a player from a character, and it
    // goes with the two row components given to the tree.
    Line(Value entry, bool player) : record(std::move(entry)) { folder = player; }
    Value record;
};

// The caller passes how numbers are written: players' totals are shortened, characters' are
// written out. Wins and losses are joined, so 3 won and 1 lost read 3/1.
void showFigures(eng::Component& row, const Value& entry, std::string (*written)(const Value&)) {
    write(row, "lbTotalFat", written(entry["total_fatigue"_k]));
    write(row, "lbLostFat", written(entry["lost_fatigue"_k]));
    write(row, "lbLeftFat", written(entry["end_fatigue"_k]));
    write(row, "lbWin", eng::formatText("%s/%s", {entry.integer("wins"_k), entry.integer("lost"_k)}));
}

// The country comes from the character's config row, which setPfbHead gives back, and not from the
// report.
void showCharacter(eng::Component& row, const Value& entry) {
    const Row character =
        setPfbHead(*row.get<eng::Component>("pfbHead"), entry.text("config_id"_k), entry.integer("lv"_k));
    const std::string country = character["country"_k].text();
    // Without a country the picture is cleared, as there would be no name to end the address with.
    row.get<eng::Picture>("ldStratum")
        ->setUrl(country.empty() ? "" : "ui://Common/common_text_cnt_" + country);
    // Rows of this table are keyed by both values: country 2 and stratum 3 look up "2_3".
    write(row, "lbStratum",
          getTableConfig("stratum")[country + "_" + entry.text("stratum"_k)]["name"_k].text());
    showFigures(row, entry, [](const Value& number) { return Value(number.num()).text(); });
}

// A tree of two levels: the players are made at once, their characters only when the tree asks to
// fill a player.
class View : public PopOf<dataBase> {
    void onCreate() override {
        window(richText("mail_fight_detail"));
        auto tree = get<eng::Tree>("contentList");
        // The first component is for players, the second for characters; showPlayer and
        // showCharacter each look up children of their own component by name.
        tree->setRows("ui://MailFightReportPop/team_item", "ui://MailFightReportPop/team_card_item");
        tree->onRenderItem([this](const eng::Tree::ItemRef& item, eng::Component& row) {
            // The cast relies on every item being a Line. Both places that make items here keep to
            // that, and a new one has to as well.
            const Value& entry = static_cast<const Line&>(*item).record;
            item->folder ? showPlayer(row, entry, item->open) : showCharacter(row, entry);
        });
        // One of the two loops is meant to find nothing: items() serves a list and entries() a
        // map. If both gave the same characters, each would stand in the tree twice.
        tree->onFill([](eng::Tree::Item& player) {
            const Value& characters = static_cast<const Line&>(player).record["detail"_k];  // a list or a map
            for (const Value& entry : characters.items())
                player.items.push_back(std::make_shared<Line>(entry, false));
            for (const auto& [id, entry] : characters.entries())
                player.items.push_back(std::make_shared<Line>(entry, false));
        });
        std::vector<eng::Tree::ItemRef> players;
        // The params carry the "_side" mark set by the fight report, by which the right record is
        // found when the side has none of its own.
        for (const auto& [id, entry] : fatigueRecordOf(model().params()).entries())
            players.push_back(std::make_shared<Line>(entry, true));
        // The first player starts unfolded. This is set before the tree gets the items, and the
        // test is needed because front() of an empty vector is undefined.
        if (!players.empty()) players.front()->open = true;
        tree->setItems(players);
    }

    // The alliance is read from the record of the side and the name from the player's entry, so
    // all players of a side bear the same alliance.
    void showPlayer(eng::Component& row, const Value& entry, bool open) const {
        updateAvatar(*row.get<eng::Component>("comAvatar"), entry);
        write(row, "lbRoleName", namedWithAlliance(model().params(), entry.text("role_name"_k)));
        showFigures(row, entry, util::shortNumberCombat);
        // The arrow is turned over vertically while the player is unfolded.
        row.get<eng::Picture>("iconArrow")->setFlip(false, open);
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, controlBase, View>(
        {.package = "MailFightReportPop", .component = "MailFightTeamDetail", .transfer = true});
}

}  // namespace app::ui::mail::fight_report_team_detail
