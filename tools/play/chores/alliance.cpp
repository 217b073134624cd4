// Joins an alliance, helps its members, asks for help, takes gifts and donates.
#include "app/vo/buildings.h"
#include "app/vo/game_data.h"
#include "tools/play/chores.h"

namespace play {

namespace {

// A player without an alliance goes down the list of alliances until the game data shows a
// membership; a member gets help, gifts and donations in that order. The buttons for these are on
// alliance.panel_infos, so the cooperation and gift windows are closed before the next one is
// pressed. A press that fails skips its part or ends the visit.
void join(Player& player) {
    player.press("alliance.join/btn_list", 0.8);
    const char* const list = "alliance.alliance_list/list_alliance";
    for (int row = 0; row < player.rows(list) && !app::game_data->hasGuild(); ++row) {
        player.press(list + ("/#" + std::to_string(row)) + "/lb_name", 0.4);
        player.press("alliance.alliance_list/btn_action", 1);
    }
    if (!app::game_data->hasGuild()) player.note("no alliance takes the player at once");
}

}  // namespace

void meetAlliance(Player& player) {
    if (!player.press("widget/alliance", 1)) return;
    if (!app::game_data->hasGuild()) return join(player);
    if (player.press("alliance.panel_infos/btn_3", 0.8)) player.press("alliance.cooperation/btn_help", 0.8);
    if (player.client.isOpen("alliance.cooperation")) player.back("alliance.cooperation");
    if (player.press("alliance.panel_infos/btn_4", 0.8)) player.press("alliance.gift/btn_claim_all", 0.8);
    player.calm();
    if (player.client.isOpen("alliance.gift")) player.back("alliance.gift");
    if (!player.press("alliance.panel_infos/btn_2", 1) || !player.press("alliance.science/btn_tab3", 0.6))
        return;
    player.press("alliance.science/list_skill/#0", 0.8);
    constexpr int MOST = 8;
    // A failed press ends the donations in that window; otherwise eight is the limit for either,
    // sixteen for both together.
    for (const char* window : {"alliance.science.skill", "alliance.science.donate"})
        for (int gifts = 0; gifts < MOST && player.press(std::string(window) + "/btn_donate2", 0.4); ++gifts)
            player.calm();
}

}  // namespace play
