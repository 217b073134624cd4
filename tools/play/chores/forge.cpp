// Forges what drawings and materials allow, and puts on what a character has a free place for.
#include <algorithm>

#include "app/ui/equip/forge.h"
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "tools/play/chores.h"

namespace play {

namespace {

using app::ui::equip::ForgeStatus;

constexpr int WORN_FROM = 16;  // level of the main hall

bool forgeOne(Player& player) {
    const auto recipes = app::ui::equip::getEquipList(app::ui::equip::FILTER_ALL, 0);
    const auto found = std::ranges::find_if(recipes, [](const auto& recipe) {
        return !recipe.heading() && recipe.status != ForgeStatus::GetMaterial &&
               recipe.status != ForgeStatus::GetDrawing;
    });
    if (found == recipes.end()) return false;
    const int at = static_cast<int>(found - recipes.begin());
    player.press("equip/list_filter/#0", 0.4);
    player.scrollTo("equip/list_equip", at);
    player.press("equip/list_equip/#" + std::to_string(at), 0.4);
    player.press("equip/btn_action", 0.8);
    player.press("equip.synthesize_quick/btn_action", 0.8);
    if (player.press("equip.produce/btn_combine", 0.8)) {
        player.calm();
        player.back("equip.produce");
        return true;
    }
    if (!player.waitFor("equip.success")) return false;
    player.client.wait(2);
    player.press("equip.success/ui_lingzu", 1.5);  // an exclusive piece wants its race
    if (!player.press("equip.success/btn_confirm", 1)) player.tap({40, 700}, 1);
    return true;
}

// The workshop works until the next visit on the simple material of which there is least. The better ones are
// made of them.
void produce(Player& player) {
    constexpr int SLOTS = 5;
    const char* const simple[] = {"1601", "1606", "1611", "1616"};  // in the order of the screen
    if (!player.building(app::buildings::KIND_WORKSHOP, "build_enter_17_2.png") ||
        !player.waitFor("equip.produce"))
        return player.note("the workshop doesn't open");
    const auto least = std::ranges::min_element(
        simple, {}, [](const char* item) { return app::game_data->player->countItemForId(item); });
    for (int slot = 0; slot < SLOTS; ++slot)
        player.press("equip.produce/list_produce/#" + std::to_string(least - simple), 0.3);
    player.town();
}

}  // namespace

void forge(Player& player) {
    constexpr int MOST = 3;
    if (app::buildings::playerLevel(app::buildings::KIND_WORKSHOP) < 1) return;
    produce(player);
    if (!player.building(app::buildings::KIND_WORKSHOP, "build_enter_17.png") || !player.waitFor("equip"))
        return player.note("the forge doesn't open");
    player.client.wait(0.5);
    for (int pieces = 0; pieces < MOST && forgeOne(player); ++pieces) player.client.wait(0.5);
}

// In the screen of the characters, for the one who shows.
void putOn(Player& player) {
    constexpr int SLOTS = 6;
    if (app::buildings::playerLevel(app::buildings::KIND_MAIN) < WORN_FROM || !player.press("card/slots", 1))
        return;
    for (int slot = 1; slot <= SLOTS; ++slot) {
        if (!player.press("card/slot" + std::to_string(slot), 0.5)) break;
        player.press("card.equip/btn_exchange", 0.5);
        if (player.press("card.equip/list/#0", 0.4)) player.press("card.equip/btn_wear", 0.6);
        player.calm();  // another one wears it
    }
    player.press("card/btn_back", 1);
}

}  // namespace play
