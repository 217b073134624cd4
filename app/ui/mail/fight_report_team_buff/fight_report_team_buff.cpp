// The teams of a battle beside each other, with what each people gains. Opened with the records of both
// sides, the player's own first.
#include <array>

#include "app/frame/view_base.h"
#include "app/rules/effects.h"
#include "app/services/data_base.h"
#include "app/ui/mail/fight_sides.h"
#include "app/ui/portraits.h"
#include "app/ui/ui_elements.h"
#include "app/utils/game_const.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "engine/base/format.h"
#include "engine/ui/ui.h"

namespace app::ui::mail::fight_report_team_buff {

namespace {

// Cells per country. bonusOf, the titles and the count of the list all divide by it, so they have
// to change together.
constexpr int KINDS = 3;
// The order is tied to the texts: the entry at 0 is titled by "email_fight_buff_name_1", the next
// by 2, and so on.
const std::array<Key, KINDS> BUFFS{"attack_buff"_k, "defense_buff"_k, "hp_buff"_k};

// The cells go by country, and in each by what is raised.
double bonusOf(const Value& side, int cell) {
    // Cell 4 gives 4 % 3 = 1, the defence, and 4 / 3 = 1, the second country in that buff's list.
    return side["buff_list"_k][BUFFS.at(cell % KINDS)][cell / KINDS].num();
}

// Equal numbers get the neutral colour, which showBonuses also uses to leave a side uncoloured.
eng::Color colorOf(double own, double other) {
    if (own == other) return {127, 99, 86};
    return own > other ? GAIN_ON_PAPER : eng::Color{168, 60, 47};
}

// Everything is filled once, on creation, from the two records in the params; the lists keep
// copies of what they draw.
class View : public PopOf<dataBase> {
    void onCreate() override {
        window(richText("mail_fight_buff"));
        // The index serves twice: it picks the record, and it ends the names of the components, 0
        // for the player's own and 1 for the other side.
        for (int side = 0; side < 2; ++side) {
            const std::string place = std::to_string(side);
            const Value& record = model().params()[side];
            updateAvatar(*get<eng::Component>("comAvatar" + place),
                         Value::map({{"avatar", record["role_avatar"_k]},
                                     {"icon_frame", record["role_icon_frame"_k]}}));
            get<eng::Text>("lbRoleName" + place)
                ->setText(namedWithAlliance(record, record.text("role_name"_k)));
            // Names count the slots from 0 but showFightCard counts from 1: the third character of
            // the second side stands in "pfbHead12" and is asked for as slot 3.
            for (int slot = 0; slot < 3; ++slot)
                showCharacter(*get<eng::Component>("pfbHead" + place + std::to_string(slot)),
                              record["team"_k], slot + 1);
            showBonuses(*get<eng::List>("comBuffLabel" + place), record, model().params()[1 - side],
                        side == 0);
        }
    }

    // An empty slot comes back as none, which selects the "empty" page; stars and skills are then
    // set from that none as well, so nothing is left over from another card.
    static void showCharacter(eng::Component& place, const Value& team, int slot) {
        const Value card = showFightCard(place, team, slot);
        place.controller("c1").select(card.isNone() ? "empty" : "character");
        // The number selects a page of the controller, so it is held within 0 to 6; a record with
        // 8 stars shows 6.
        place.get<eng::Component>("comStar")->controller("stars").select(
            static_cast<int>(std::clamp<std::int64_t>(card.integer("star_lv"_k), 0, 6)));
        showSkills(*place.get<eng::List>("skills"), card["skills"_k], "config_id"_k);
    }

    // Only the player's own are coloured, by how they compare.
    static void showBonuses(eng::List& list, const Value& side, const Value& other, bool own) {
        // Both records are captured by value, since cells may be drawn after onCreate has
        // returned.
        list.onRender([side, other, own](int cell, eng::Component& row) {
            const double bonus = bonusOf(side, cell);
            // The text keys count from 1: cell 4 joins "email_fight_buff_cnt_2" and
            // "email_fight_buff_name_2".
            row.setTitle(_("email_fight_buff_cnt_" + std::to_string(cell / KINDS + 1)) +
                         _("email_fight_buff_name_" + std::to_string(cell % KINDS + 1)));
            auto value = row.get<eng::Text>("lbBuff");
            value->setText(eng::formatText("+%s%%", {bonus}));
            // The other side's bonus is compared with itself, which always comes out equal and so
            // neutral.
            value->setColor(colorOf(bonus, own ? bonusOf(other, cell) : bonus));
        });
        // One cell for each buff of each country, also where the bonus is zero.
        list.setCount(rules::RACES * KINDS);
    }
};

}  // namespace

Screen screen() {
    return screenOf<dataBase, controlBase, View>({.package = "MailFightReportPop",
                                                  .component = "MailFightTeamBuff",
                                                  .alsoUses = {"Mail", "Card"},
                                                  .transfer = true});
}

}  // namespace app::ui::mail::fight_report_team_buff
