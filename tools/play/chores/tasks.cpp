// Rewards that wait: of tasks, of the day's activity, in the mail, and of the privileges, which are free each
// day.
#include "devserver/world/players/tasks.h"
#include "tools/play/chores.h"

namespace play {

namespace {

// The second row is tried only when the first has no button to press. It ends when neither has
// one, or after 40 claims.
void claimRows(Player& player) {
    constexpr int MOST = 40;
    for (int claims = 0; claims < MOST; ++claims)
        if (!player.press("daily/list_content/#0/btn_task_reward", 0.8) &&
            !player.press("daily/list_content/#1/btn_task_reward", 0.8))
            return;
}

// Newcomers have a token that pays.
void chooseName(Player& player) {
    // claimTasks calls this with the tasks still open, so they have to be left before the avatar
    // is pressed.
    player.town();
    player.press("widget/btn_avatar", 0.8);
    if (!player.press("profile/btn_edit_nickname", 0.8)) return player.note("the name can't be changed");
    player.client.type("profile.edit_nickname/editbox_nickname", "远行人");
    player.press("profile.edit_nickname/btn_edit_nickname", 0.8);
    player.agree();
    player.town();
}

}  // namespace

void claimTasks(Player& player) {
    player.press("widget/btn_task", 0.8);
    if (!player.client.isOpen("daily")) return player.note("the tasks don't open");
    claimRows(player);
    // Read after the claiming, because a claimed reward may lead on to another main task.
    const app::Value task = dev::mainTask(player.world(), player.onServer());
    // Choosing the name leaves the tasks, so the day's activity isn't looked at in this run. The
    // chore stands twice in the list of a visit, and the second run can take it up.
    if (task["condition"][0].integer() == dev::Deed::ChooseName && !dev::isDone(task))
        return chooseName(player);
    if (!player.press("daily/daily_menu_list/#1", 0.6)) return;
    claimRows(player);
    const int score = player.number("daily/lbl_daily_score");
    for (int chest = 1; chest <= 5; ++chest) {
        const std::string box = "daily/com_score_" + std::to_string(chest);
        // The number on a chest is the score that it needs: with a score of 45, the one for 40 is
        // pressed and the one for 60 is passed over.
        if (!player.sees(box) || player.number(box) > score) continue;
        player.press(box, 0.8);
        player.calm();
        player.tap({667, 730}, 0.3);  // closes what tells of an open one
    }
}

void claimPrivileges(Player& player) {
    // Each press needs the one before it, and calm runs only if both were there, to close what was
    // won.
    if (player.press("widget/btn_vip", 0.8) && player.press("vip/btn_daily", 0.8)) player.calm();
}

void claimMail(Player& player) {
    if (!player.press("widget/btn_mail", 0.8)) return;
    for (const char* tab : {"mail/btn_menu2", "mail/btn_menu3", "mail/btn_menu4"}) {
        // Neither result is looked at, so a tab with nothing to take doesn't keep the next one
        // from its turn.
        player.press(tab);
        player.press("mail/btnOnekeyRead", 0.8);
        player.calm();
    }
}

}  // namespace play
