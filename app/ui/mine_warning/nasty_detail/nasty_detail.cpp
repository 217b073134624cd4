// An attack on its way: the characters of its leader, and how strong the force is on each step of
// cultivation.
#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/effects.h"
#include "app/services/data_base.h"
#include "app/ui/mine_warning/warning_rows.h"
#include "app/ui/portraits.h"
#include "app/vo/rally.h"
#include "engine/ui/ui.h"

namespace app::ui::mine_warning::nasty_detail {

namespace {

// Fills the whole screen once in onCreate from the warning in the model's params; later only the
// list callback and the row's handlers run.
class View : public PopOf<dataBase> {
    void onCreate() override {
        addGrayBg();
        postOnClick("comPopBg/btn_win_close", MSG_CLOSE);
        const Value& warning = model().params();
        // Kept as a member because show gives the row a click handler that captures this
        // WarningRows, so it has to outlive onCreate.
        m_rows = std::make_unique<WarningRows>(control());
        m_rows->show(*get<eng::Component>("n28"), warning);

        // The render callback holds its own copy of the cards, since it may run for a row after
        // onCreate has returned.
        const Value cards = Rally::read(warning["ga_info"_k]).leader().cards;
        auto list = get<eng::List>("cardList");
        list->onRender([cards](int index, eng::Component& row) { showCard(row, cards[index]); });
        list->setCount(std::ssize(cards.items()));

        constexpr int STEPS = 5;
        // The path and the table key share the step number: step 3 writes the name of row "1_3"
        // into steps/num3.
        for (int step = 1; step <= STEPS; ++step) {
            const std::string number = std::to_string(step), column = "/num" + number;
            get<eng::Text>("steps" + column)
                ->setText(getTableConfig("stratum")["1_" + number]["name"_k].text());
            // The strengths lie in one flat list, five steps for a country before the next begins:
            // country 2 at step 3 reads place (2 - 1) * 5 + 3 - 1 = 7.
            for (int country = 1; country <= rules::RACES; ++country)
                get<eng::Text>("numitem" + std::to_string(country) + column)
                    ->setText(warning["stratum"_k][(country - 1) * STEPS + step - 1].text());
        }
    }

    static void showCard(eng::Component& row, const Value& card) {
        const std::string id = card.text("cid"_k);
        const int level = card.integer("lv"_k);
        setPfbHead(*row.get<eng::Component>("pfbHead"), id, level);
        // A card id without a row in the table leaves the icon and the name as they were; head and
        // stars are set all the same.
        if (const Row character = getTableConfig("character_detail")[id]) {
            row.get<eng::Picture>("iconCnt")->setUrl("ui://Card/card_eq_exclusive_cnt_" +
                                                     character["country"_k].text());
            row.get<eng::Text>("name")->setText(character["name"_k].text());
        }
        constexpr int STARS = 6;
        // Both parts of a star go together: with star_lv 4, star1 to star4 and b1 to b4 show, and
        // 5 and 6 are hidden.
        for (int i = 1; i <= STARS; ++i)
            for (const char* part : {"star", "b"})
                row.get<eng::Widget>("cardStar/" + (part + std::to_string(i)))
                    ->setVisible(i <= card.integer("star_lv"_k));
    }

    std::unique_ptr<WarningRows> m_rows;
};

class Control : public ControlOf<dataBase, View> {};

}  // namespace

Screen screen() {
    return screenOf<dataBase, Control, View>(
        {.package = "MineWarning", .component = "NastyDetail", .alsoUses = {"Card"}});
}

}  // namespace app::ui::mine_warning::nasty_detail
