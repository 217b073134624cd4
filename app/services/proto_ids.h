/*
 * Gives the numbers by which messages on the push line are known. They are the keys of the table
 * in proto_mgr.cpp, which is searched by them and must stay sorted by number. The same number is
 * handed to game_chat when a message goes out, so it has to agree with what the server expects.
 */
#pragma once

// The messages of the push channel by name: the server's module and the operation, and "_handle" behind what
// the server sends.
namespace app::proto {

// Its arrival ends all orders that ProtoMgr has under way, whatever they were about.
inline constexpr int system_error_handle = 1001;
inline constexpr int system_info = 1002;
inline constexpr int system_info_handle = 1003;
inline constexpr int system_online = 1005;
inline constexpr int system_online_handle = 1006;
inline constexpr int system_message_handle = 1007;
inline constexpr int role_sync_buff_handle = 1101;
inline constexpr int badge_sync_handle = 1201;

inline constexpr int chat_chat = 2001;
inline constexpr int chat_chat_handle = 2002;
inline constexpr int chat_history = 2005;
inline constexpr int chat_history_handle = 2006;
inline constexpr int email_send_handle = 2101;
inline constexpr int team_list = 2200;
// Counts as the effect of many orders: mining, joining or leaving a building and changes of a team
// are held to be done when this list comes.
inline constexpr int team_list_handle = 2201;
// Has no answer of its own, and neither has team_delete; both are confirmed by team_list_handle.
inline constexpr int team_cancel_action = 2202;
inline constexpr int team_delete = 2203;

inline constexpr int ga_create = 3001;
inline constexpr int ga_create_handle = 3002;
inline constexpr int ga_cancel = 3003;
inline constexpr int ga_cancel_handle = 3004;
inline constexpr int ga_join = 3005;
inline constexpr int ga_join_handle = 3006;
inline constexpr int ga_leave = 3007;
inline constexpr int ga_leave_handle = 3008;
inline constexpr int ga_sync_list = 3009;
inline constexpr int ga_sync_list_handle = 3010;
inline constexpr int ga_change_leader = 3011;
inline constexpr int ga_change_leader_handle = 3012;
inline constexpr int ga_suggest_country = 3013;
inline constexpr int ga_suggest_country_handle = 3014;
inline constexpr int battle_sync_info_handle = 3020;
inline constexpr int battle_team_list = 3021;
inline constexpr int battle_team_list_handle = 3022;
// Confirmed by ga_cancel_handle, 3004, and not by a number of its own.
inline constexpr int battle_cancel = 3023;
inline constexpr int ga_battle_start_handle = 3024;

inline constexpr int wild_block_data_handle = 4001;
inline constexpr int wild_enter_block = 4002;
inline constexpr int wild_start_mining = 4003;
inline constexpr int wild_leave_block = 4004;
inline constexpr int wild_stop_mining = 4005;
inline constexpr int wild_list_block_building = 4007;
// Either this or wild_temple_map_data_handle confirms an order to tear down or repair a building.
inline constexpr int wild_block_building_data_handle = 4008;
inline constexpr int wild_search_block = 4009;
inline constexpr int wild_search_block_data_handle = 4010;
inline constexpr int wild_temple_map_data_handle = 4011;
inline constexpr int wild_enter_temple_map = 4012;
inline constexpr int wild_leave_temple_map = 4013;
inline constexpr int wild_start_mining_runes = 4014;
inline constexpr int wild_block_building_person_data_handle = 4015;
// This order and wild_scout_world_map are confirmed by wild_sync_explore_world_map_handle, 4029,
// not by wild_complete_explore_handle.
inline constexpr int wild_explore_world_map = 4017;
inline constexpr int wild_complete_explore_handle = 4018;
inline constexpr int wild_scout_world_map = 4019;
inline constexpr int wild_map_world = 4020;
inline constexpr int wild_map_world_handle = 4021;
inline constexpr int wild_map_world_map_data_handle = 4022;
inline constexpr int wild_map_world_guild_data_handle = 4024;
inline constexpr int wild_map_world_area = 4025;
inline constexpr int wild_leave_map = 4026;
inline constexpr int wild_join_building = 4027;
inline constexpr int wild_leave_building = 4028;
inline constexpr int wild_sync_explore_world_map_handle = 4029;
inline constexpr int wild_block_building = 4030;
inline constexpr int wild_tear_down_block_building = 4031;
inline constexpr int wild_start_repair_building = 4032;
inline constexpr int wild_guard_warning_handle = 4033;
inline constexpr int wild_cancel_guard_warning_handle = 4034;
inline constexpr int wild_join_temple = 4035;
inline constexpr int wild_leave_temple = 4036;
inline constexpr int wild_suggest_country = 4037;
inline constexpr int wild_sync_runes_status_handle = 4038;
inline constexpr int wild_role_quit_guild_handle = 4039;
inline constexpr int wild_role_join_guild_handle = 4040;

inline constexpr int guildmine_map_data_handle = 5001;
// Confirms guildmine_tear_down_guild_mine. The other guildmine orders that wait for an effect wait
// for team_list_handle.
inline constexpr int guildmine_data_handle = 5002;
inline constexpr int guildmine_enter_guild_mine = 5003;
inline constexpr int guildmine_leave_guild_mine = 5004;
inline constexpr int guildmine_join_mining = 5005;
inline constexpr int guildmine_leave_mining = 5006;
inline constexpr int guildmine_start_building_guild_mine = 5007;
inline constexpr int guildmine_join_guild_mine_building = 5008;
inline constexpr int guildmine_leave_guild_mine_building = 5009;
inline constexpr int guildmine_tear_down_guild_mine = 5010;
// Numbered among the guildmine messages in spite of its prefix; 5012 confirms it.
inline constexpr int guild_withdraw_guild_role_res = 5011;
inline constexpr int guild_withdraw_guild_role_res_get_handle = 5012;

// A new number between 5012 and this one needs its table entry in front of this one's, or the
// build stops.
inline constexpr int command_sync_data_handle = 9001;
inline constexpr int reward_sync_data_handle = 9002;

}  // namespace app::proto
