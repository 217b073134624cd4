#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/game_context.h"

namespace app {

// What the server says of red dots, and one question for each place that can carry one. A new one asks isOn.
// Older numbers say yes unless they are 0, also when the server has not sent them; a missing list says no.
class RedDots {
  public:
    bool get_redot_task() const { return get_redot_task_line() || get_redot_task_daily(); }
    bool get_redot_task_line() const { return number("ms_task"_k); }
    bool get_redot_task_daily() const { return number("daily_task"_k); }
    bool get_redot_mail() const { return !redDotData["unread_email"_k].empty(); }
    bool get_redot_mail_personal() const { return list("unread_email"_k, 1); }
    bool get_redot_mail_report() const { return list("unread_email"_k, 2); }
    bool get_redot_mail_alliance() const { return list("unread_email"_k, 3); }
    bool get_redot_mail_system() const { return list("unread_email"_k, 4); }
    bool get_redot_story() const { return get_redot_story_onekey() || get_redot_story_new(); }
    bool get_redot_story_onekey() const { return number("miss_daily_reward"_k); }
    bool get_redot_story_new() const { return number("missions"_k); }
    bool get_redot_alliance() const;
    bool get_redot_alliance_gather() const { return number("guild_ga"_k); }
    bool get_redot_alliance_science() const { return number("guild_donate"_k); }
    bool get_redot_alliance_gift() const;
    bool get_redot_alliance_gift_type1() const { return list("guild_gift"_k, 1); }
    bool get_redot_alliance_gift_type2() const { return list("guild_gift"_k, 2); }
    bool get_redot_alliance_gift_super() const { return number("guild_super_gift"_k); }
    bool get_redot_alliance_coop() const { return false; }
    bool get_redot_alliance_mine() const {
        return get_redot_alliance_mine_mining() || get_redot_alliance_mine_unlock();
    }
    bool get_redot_alliance_baozang() const { return get_redot_alliance_mine(); }
    bool get_redot_alliance_mine_mining() const { return number("guild_mine_mining"_k); }
    bool get_redot_alliance_mine_unlock() const { return number("guild_mine_unlock"_k); }
    bool get_redot_friend() const { return number("friend"_k); }
    bool get_redot_chat_new() const { return !redDotData["chat_new"_k].empty(); }

    // Buildings: the red dot of a new one, and what else some kinds tell.
    bool get_redot_build_unlock(int kind) const { return list("builds"_k, kind); }
    bool get_redot_build2() const { return get_redot_alliance_gather(); }
    bool get_redot_build4() const { return get_redot_alliance_coop(); }
    bool get_redot_build5() const { return isOn("explore"_k); }
    bool get_redot_build16() const { return isOn("mystery"_k); }
    bool get_redot_build25() const { return isOn("builder"_k); }
    bool get_redot_build(int kind) const;  // both together
    bool get_redot_vip() const { return isOn("vip"_k); }

    bool isOn(Key entry) const { return redDotData.num(entry) == 1; }

  protected:
    Value redDotData = Value::map({{"chat_new", Value::map()}});

  private:
    bool number(Key entry) const { return redDotData.num(entry, 1) != 0; }
    bool list(Key entry, int value) const;
};

// A red dot's key (ui_const::RD_…, or any text): when it shows, and the keys that may change with it.
struct RedDotKey {
    std::function<bool(const RedDots&)> isSet;
    std::vector<std::string> parents;
};
const std::map<std::string, RedDotKey, std::less<>>& redDotKeys();

}  // namespace app
