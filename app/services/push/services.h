#pragma once

#include <string>
#include <vector>

#include "app/services/push/proto_mgr.h"
#include "engine/base/life.h"

// What stands behind the push channel's messages, one class for each module of the server. An operation is
// named as its message: _s2c handles one from the server, _c2s sends one and takes its fields. Messages that
// go out just as they are given have no operation here.
namespace app {

class SystemService {
  public:
    void error_s2c(const Value& message);
    void online_s2c(const Value& message);
    void message_s2c(const Value& message);
};

class RoleService {
  public:
    void sync_buff_s2c(const Value& message);
};

class BadgeService {
  public:
    void sync_s2c(const Value& message);
};

class TeamService {
  public:
    void list_s2c(const Value& message);
};

// Mails go through the game API. The rest is for a server that sends them over this channel: the messages
// have no ids yet, so what is sent is refused with an error line and changes nothing.
class EmailService {
  public:
    void send_s2c(const Value& message);

    void send_c2s(const Value& recipients, const std::string& subject, const std::string& text);
    void history_c2s(int category, int page = 1);
    void history_s2c(int category, const Value& message);
    void delete_c2s(const std::string& eid);
    void read_c2s(const std::string& eid);
};

// A text that runs over the scene; no message carries it yet.
class MarqueeService {
  public:
    void marquee_s2c(const Value& message);
};

class RewardService {
  public:
    void sync_data_s2c(const Value& message);
};

class GuildService {
  public:
    void withdraw_guild_role_res_get_s2c(const Value& message);
};

class GuildMineService {
  public:
    void map_data_s2c(const Value& message);
    void data_s2c(const Value& message);
};

class ChatService {
  public:
    void chat_c2s(const Value& message);  // {to, msg: see msg_obj}
    void chat_s2c(const Value& message);
    void history_c2s(const Value& message);
    void history_s2c(const Value& message);
};

// The server asks the client to fetch something anew. What it asks for within a moment is fetched once.
class CommandService {
  public:
    void sync_data_s2c(const Value& message);

  private:
    void runJobs();

    std::vector<std::string> m_jobs;  // waiting, by name
    eng::Life m_life;
};

// Rallies.
class GaService {
  public:
    // {team_index, aim_info, duration_index: from 1, suggest_cnt, extra: whatever the target's screen adds}
    void create_c2s(const Value& request);
    void create_s2c(const Value& message);
    void cancel_s2c(const Value& message);
    // {ga_id, team_index}. The callback is for the player's own joining, and gets the rally.
    void join_c2s(const Value& request, Answered callback);
    void join_s2c(const Value& message);
    void leave_s2c(const Value& message);
    void sync_list_c2s(const Value& message);
    void sync_list_s2c(const Value& message);
    void suggest_country_s2c(const Value& message);

  private:
    struct Joining {
        Value ga_id;
        Answered callback;
    };
    Joining m_joining;
};

// Watching the battle of a rally.
class BattleService {
  public:
    void team_list_c2s(const Value& message, Answered callback);
    void team_list_s2c(const Value& message);
    void sync_info_s2c(const Value& message);

  private:
    Answered m_watcher;  // hears every line-up until somebody else asks for one
};

// The world map.
class WildService {
  public:
    void enter_block_c2s(const Value& message, Answered callback);
    void block_data_s2c(const Value& message);
    void block_building_data_s2c(const Value& message);
    void block_building_person_data_s2c(const Value& message);
    void search_block_c2s(const Value& message);
    void search_block_data_s2c(const Value& message);
    void enter_temple_map_c2s(const Value& message, Answered callback);
    void temple_map_data_s2c(const Value& message);
    void sync_runes_status_s2c(const Value& message);
    void map_world_c2s(const Value& message, Answered callback);       // the whole map
    void map_world_area_c2s(const Value& message, Answered callback);  // some rooms of it
    void map_world_s2c(const Value& message);                          // answers both
    void map_world_map_data_s2c(const Value& message);
    void map_world_guild_data_s2c(const Value& message);
    void sync_explore_world_map_s2c(const Value& message);
    void complete_explore_s2c(const Value& message);
    void guard_warning_s2c(const Value& message);
    void cancel_guard_warning_s2c(const Value& message);

  private:
    void askForMap(int protoId, const Value& message, Answered callback);

    struct Entering {
        Value place;  // the answer names it, and may be an earlier one's that comes late
        Answered callback;
    };
    static bool entered(Entering& asked, const Value& place, const Value& message);

    Entering m_enteredBlock, m_enteredTemple;
    Answered m_gotMap;
    double m_askedForMap = 0;
    bool m_searchesAlliance = false;
};

}  // namespace app
