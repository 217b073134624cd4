// A character gains a level and puts a sword on, and the player's combat power in the HUD rises with both.
#include <gmock/gmock.h>

#include "app/ui/card/roster.h"
#include "engine/ui/list.h"
#include "tools/drive/in_town.h"

using eng::Value;

namespace {

// The player's combat power is read from the town's HUD three times: at the start, after a card
// has gained a level and after it wears a sword. Each time the test goes through the windows of
// the cards and back to the town, because the number is compared as the player sees it.
class GrowthJourney : public drive::InTown {
  protected:
    GrowthJourney() : InTown({.pause = 1}) {
        client.signIn("late", "late");
        client.enterTown();
        client.wait(1);
    }
    double shownPower() {
        std::string text = client.text("widget/lb_combat");
        // The label groups its digits, so "12,345" has to become 12345 before it is read as a
        // number.
        std::erase(text, ',');
        return Value(text).num();
    }
    void openCards() {
        tap("widget/card");
        ASSERT_TRUE(client.isOpen("card"));
        const auto list = app::ui::card::getCardList();
        // The card is looked up by its id, as its place depends on the order of the list. It must
        // be in the roster.
        const auto at = std::ranges::find(list, "20002", &app::ui::card::Entry::id) - list.begin();
        std::dynamic_pointer_cast<eng::List>(client.widget("card/roster/list_cards"))
            ->scrollTo(static_cast<int>(at));
        // After scrolling, one step lets the list build the row that is tapped next.
        client.step();
        tap("card/roster/list_cards/#" + std::to_string(at));
    }
};

TEST_F(GrowthJourney, LevelUpEquipAndSeeTheCombatPowerRise) {
    const double before = shownPower();
    openCards();
    const std::string level = client.text("card/lb_level");
    tap("card/btn_levelup");
    for (int i = 0; i < 2; ++i) tap("card.levelup/list_materials/#3/btn_use");
    tap("card.levelup/btn_win_close");
    EXPECT_NE(client.text("card/lb_level"), level);
    tap("card/btn_back", 1.5);
    const double grown = shownPower();
    EXPECT_GT(grown, before);

    // Looks the card up again, since its new level may have moved it in the list.
    openCards();
    tap("card/slots");
    tap("card/slot1");
    tap("card.equip/list/#2");  // the better ones want a higher level
    tap("card.equip/btn_wear");
    tap("card/btn_back");  // leaves the slots
    tap("card/btn_back", 1.5);
    EXPECT_FALSE(client.isOpen("card"));
    EXPECT_GT(shownPower(), grown);
}

}  // namespace
