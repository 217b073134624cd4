// The small services that keep the player's state in step with the server.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/json_text.h"
#include "app/services/push/services.h"
#include "app/services/server_news.h"
#include "app/utils/log.h"

namespace app {

void RoleService::sync_buff_s2c(const Value& message) {
    const Value buffs = readJsonText(message["buff_list"_k].view(), "buff_list");
    server_news->pushed();
    server_news->takeBuffs(buffs);
}

void BadgeService::sync_s2c(const Value& message) {
    log::info("badge.sync_s2c ==== >>>>");
    const Value redDots = readJsonText(message["badge"_k].view(), "badge");
    if (!redDots.isMap()) return;
    server_news->pushed();
    server_news->takeRedDots(redDots);
}

void TeamService::list_s2c(const Value& message) {
    const Value teams = readJsonText(message["team_list"_k].view(), "team_list");
    server_news->pushed();
    server_news->takeTeams(teams);
}

// What a team has brought home: the player's changed state in the form of an answer, and the goods to tell
// of.
void RewardService::sync_data_s2c(const Value& message) {
    log::dump("reward.sync_data_s2c", message);
    const Value news = readJsonText(message["reward"_k].view(), "reward");
    if (!news.isMap()) return;
    server_news->pushed(news["user_status"_k]);
    server_news->takeState(news);
    std::vector<ToastEntry> entries;
    for (const rules::Goods& goods : rules::readGoodsList(news["rewards"_k])) {
        if (!entries.empty()) entries.push_back({.text = "  "});
        entries.push_back({.itemIcon = goods});
    }
    if (!entries.empty()) addMoveTips(toastText(entries));
}

void MarqueeService::marquee_s2c(const Value& message) {
    rootController->announce("onMarquee"_k, message["msg"_k]);
}

}  // namespace app
