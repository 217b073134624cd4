/*
 * Connects the numbered messages of the push line with the services that handle or send them. One
 * sorted table gives for each number its name, what to do with it and, for some orders, which
 * incoming messages show that they were carried out. send looks up the entry and passes the
 * message to a service or straight to game_chat; receive clears the orders that a message confirms
 * and then calls its handler. Orders with effects are remembered, so that the same one isn't sent
 * twice while it is open. What happens to the line decides when that memory is refreshed or thrown
 * away.
 */
#include "app/services/proto_mgr.h"

#include <tuple>

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/connect_mgr.h"
#include "app/services/game_chat.h"
#include "app/services/network_wrap.h"
#include "app/services/services.h"
#include "app/utils/log.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace app {

// Holds one instance of each service, picked by its type, so a type may stand here only once. A
// table entry that names an operation of a class missing here doesn't compile.
struct PushServices : std::tuple<SystemService, RoleService, BadgeService, TeamService, EmailService,
                                 RewardService, GuildService, AllianceMineService, ChatService,
                                 CommandService, GaService, BattleService, WildService> {};

namespace {

// Needs no body, since only decltype uses it: the compiler reads the service's class off the
// member pointer. It fits operations that return void.
template <class Service, class... Arguments>
Service serviceOf(void (Service::*)(Arguments...));

// What an entry does with its message: hands it to the operation of a service, or sends it just as it is
// given.
template <auto operation>
void handles(PushServices& services, const Value& message) {
    (std::get<decltype(serviceOf(operation))>(services).*operation)(message);
}

// The operation's signature chooses the branch at compile time. One that takes the arguments alone
// gets no callback, so whoever waits isn't called this way.
template <auto operation>
void sends(PushServices& services, const ProtoEntry&, const Value& arguments, Answered callback) {
    auto& service = std::get<decltype(serviceOf(operation))>(services);
    if constexpr (std::is_invocable_v<decltype(operation), decltype(service), const Value&, Answered>)
        (service.*operation)(arguments, std::move(callback));
    else
        (service.*operation)(arguments);
}

// No service stands between that could call back, so the callback is left out. For an order with
// effects, the message that confirms it is the only sign.
void sendsAsGiven(PushServices&, const ProtoEntry& entry, const Value& arguments, Answered) {
    game_chat->sendMsg(entry.id, arguments);
}

// Leaves out the arguments as well. They still count when send compares two orders.
void sendsNothing(PushServices&, const ProtoEntry& entry, const Value&, Answered) {
    game_chat->sendMsg(entry.id);
}

// What tells that an order was carried out.
using Effects = std::array<int, 2>;
// Only the first place is filled. The other is 0, which matches no message, because no number in
// the table is 0.
constexpr Effects TEAM_MOVES = {proto::team_list_handle};
constexpr Effects SCOUT_MOVES = {proto::wild_sync_explore_world_map_handle};
// Either of the two is enough to confirm the order.
constexpr Effects PLACE_CHANGES = {proto::wild_block_building_data_handle,
                                   proto::wild_temple_map_data_handle};
constexpr Effects TREASURE_CHANGES = {proto::guildmine_data_handle};
constexpr Effects SHARE_COMES = {proto::guild_withdraw_guild_role_res_get_handle};

// Sorted by number, because getFunction searches it by halves. An entry without an operation is
// known by name, but sending it is refused and receiving it calls no handler. The list of effects
// at the end makes a message an order that is guarded against repetition; without it the message
// goes out each time.
constexpr ProtoEntry MESSAGES[] = {
    {proto::system_error_handle, "System__error__s2c", handles<&SystemService::error_s2c>},
    {proto::system_info, "System__info__c2s"},
    {proto::system_info_handle, "System__info__s2c"},
    {proto::system_online, "System__online__c2s", sendsAsGiven},
    {proto::system_online_handle, "System__online__s2c", handles<&SystemService::online_s2c>},
    {proto::system_message_handle, "System__message__s2c", handles<&SystemService::message_s2c>},
    {proto::role_sync_buff_handle, "Role__sync_buff__s2c", handles<&RoleService::sync_buff_s2c>},
    {proto::badge_sync_handle, "Badge__sync__s2c", handles<&BadgeService::sync_s2c>},

    {proto::chat_chat, "Chat__chat__c2s", sends<&ChatService::chat_c2s>},
    {proto::chat_chat_handle, "Chat__chat__s2c", handles<&ChatService::chat_s2c>},
    {proto::chat_history, "Chat__history__c2s", sends<&ChatService::history_c2s>},
    {proto::chat_history_handle, "Chat__history__s2c", handles<&ChatService::history_s2c>},
    {proto::email_send_handle, "Email__send__s2c", handles<&EmailService::send_s2c>},
    {proto::team_list, "Team__list__c2s", sendsAsGiven},
    {proto::team_list_handle, "Team__list__s2c", handles<&TeamService::list_s2c>},
    {proto::team_cancel_action, "Team__cancel_action__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::team_delete, "Team__delete__c2s", sendsAsGiven, TEAM_MOVES},

    {proto::ga_create, "Ga__create__c2s", sends<&GaService::create_c2s>, {proto::ga_create_handle}},
    {proto::ga_create_handle, "Ga__create__s2c", handles<&GaService::create_s2c>},
    {proto::ga_cancel, "Ga__cancel__c2s", sendsAsGiven, {proto::ga_cancel_handle}},
    {proto::ga_cancel_handle, "Ga__cancel__s2c", handles<&GaService::cancel_s2c>},
    {proto::ga_join, "Ga__join__c2s", sends<&GaService::join_c2s>, {proto::ga_join_handle}},
    {proto::ga_join_handle, "Ga__join__s2c", handles<&GaService::join_s2c>},
    {proto::ga_leave, "Ga__leave__c2s", sendsAsGiven, {proto::ga_leave_handle}},
    {proto::ga_leave_handle, "Ga__leave__s2c", handles<&GaService::leave_s2c>},
    {proto::ga_sync_list, "Ga__sync_list__c2s", sends<&GaService::sync_list_c2s>},
    {proto::ga_sync_list_handle, "Ga__sync_list__s2c", handles<&GaService::sync_list_s2c>},
    {proto::ga_change_leader, "Ga__change_leader__c2s"},
    {proto::ga_change_leader_handle, "Ga__change_leader__s2c"},
    {proto::ga_suggest_country, "Ga__suggest_country__c2s", sendsAsGiven},
    {proto::ga_suggest_country_handle, "Ga__suggest_country__s2c", handles<&GaService::suggest_country_s2c>},
    {proto::battle_sync_info_handle, "Battle__sync_info__s2c", handles<&BattleService::sync_info_s2c>},
    {proto::battle_team_list, "Battle__team_list__c2s", sends<&BattleService::team_list_c2s>},
    {proto::battle_team_list_handle, "Battle__team_list__s2c", handles<&BattleService::team_list_s2c>},
    {proto::battle_cancel, "Battle__cancel__c2s", sendsAsGiven, {proto::ga_cancel_handle}},
    {proto::ga_battle_start_handle, "Ga__battle_start__s2c"},

    {proto::wild_block_data_handle, "Wild__block_data__s2c", handles<&WildService::block_data_s2c>},
    {proto::wild_enter_block, "Wild__enter_block__c2s", sends<&WildService::enter_block_c2s>},
    {proto::wild_start_mining, "Wild__start_mining__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_leave_block, "Wild__leave_block__c2s", sendsAsGiven},
    {proto::wild_stop_mining, "Wild__stop_mining__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_list_block_building, "Wild__list_block_building__c2s"},
    {proto::wild_block_building_data_handle, "Wild__block_building_data__s2c",
     handles<&WildService::block_building_data_s2c>},
    {proto::wild_search_block, "Wild__search_block__c2s", sends<&WildService::search_block_c2s>},
    {proto::wild_search_block_data_handle, "Wild__search_block_data__s2c",
     handles<&WildService::search_block_data_s2c>},
    {proto::wild_temple_map_data_handle, "Wild__temple_map_data__s2c",
     handles<&WildService::temple_map_data_s2c>},
    {proto::wild_enter_temple_map, "Wild__enter_temple_map__c2s", sends<&WildService::enter_temple_map_c2s>},
    {proto::wild_leave_temple_map, "Wild__leave_temple_map__c2s"},
    {proto::wild_start_mining_runes, "Wild__start_mining_runes__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_block_building_person_data_handle, "Wild__block_building_person_data__s2c",
     handles<&WildService::block_building_person_data_s2c>},
    {proto::wild_explore_world_map, "Wild__explore_world_map__c2s", sendsAsGiven, SCOUT_MOVES},
    {proto::wild_complete_explore_handle, "Wild__complete_explore__s2c",
     handles<&WildService::complete_explore_s2c>},
    {proto::wild_scout_world_map, "Wild__scout_world_map__c2s", sendsAsGiven, SCOUT_MOVES},
    {proto::wild_map_world, "Wild__map_world__c2s", sends<&WildService::map_world_c2s>},
    {proto::wild_map_world_handle, "Wild__map_world__s2c", handles<&WildService::map_world_s2c>},
    {proto::wild_map_world_map_data_handle, "Wild__map_world_map_data__s2c",
     handles<&WildService::map_world_map_data_s2c>},
    {proto::wild_map_world_guild_data_handle, "Wild__map_world_guild_data__s2c",
     handles<&WildService::map_world_guild_data_s2c>},
    {proto::wild_map_world_area, "Wild__map_world_area__c2s", sends<&WildService::map_world_area_c2s>},
    {proto::wild_leave_map, "Wild__leave_map__c2s", sendsNothing},
    {proto::wild_join_building, "Wild__join_building__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_leave_building, "Wild__leave_building__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_sync_explore_world_map_handle, "Wild__sync_explore_world_map__s2c",
     handles<&WildService::sync_explore_world_map_s2c>},
    {proto::wild_block_building, "Wild__block_building__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_tear_down_block_building, "Wild__tear_down_block_building__c2s", sendsAsGiven,
     PLACE_CHANGES},
    {proto::wild_start_repair_building, "Wild__start_repair_building__c2s", sendsAsGiven, PLACE_CHANGES},
    {proto::wild_guard_warning_handle, "Wild__guard_warning__s2c", handles<&WildService::guard_warning_s2c>},
    {proto::wild_cancel_guard_warning_handle, "Wild__cancel_guard_warning__s2c",
     handles<&WildService::cancel_guard_warning_s2c>},
    {proto::wild_join_temple, "Wild__join_temple__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_leave_temple, "Wild__leave_temple__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::wild_suggest_country, "Wild__suggest_country__c2s", sendsAsGiven},
    {proto::wild_sync_runes_status_handle, "Wild__sync_runes_status__s2c",
     handles<&WildService::sync_runes_status_s2c>},
    {proto::wild_role_quit_guild_handle, "Wild__role_quit_guild__s2c"},
    {proto::wild_role_join_guild_handle, "Wild__role_join_guild__s2c"},

    {proto::guildmine_map_data_handle, "GuildMine__map_data__s2c",
     handles<&AllianceMineService::map_data_s2c>},
    {proto::guildmine_data_handle, "GuildMine__data__s2c", handles<&AllianceMineService::data_s2c>},
    {proto::guildmine_enter_guild_mine, "GuildMine__enter_guild_mine__c2s", sendsNothing},
    {proto::guildmine_leave_guild_mine, "GuildMine__leave_guild_mine__c2s", sendsNothing},
    {proto::guildmine_join_mining, "GuildMine__join_mining__c2s", sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_leave_mining, "GuildMine__leave_mining__c2s", sendsNothing, TEAM_MOVES},
    {proto::guildmine_start_building_guild_mine, "GuildMine__start_building_guild_mine__c2s", sendsAsGiven,
     TEAM_MOVES},
    {proto::guildmine_join_guild_mine_building, "GuildMine__join_guild_mine_building__c2s", sendsAsGiven,
     TEAM_MOVES},
    {proto::guildmine_leave_guild_mine_building, "GuildMine__leave_guild_mine_building__c2s", sendsAsGiven,
     TEAM_MOVES},
    {proto::guildmine_tear_down_guild_mine, "GuildMine__tear_down_guild_mine__c2s", sendsAsGiven,
     TREASURE_CHANGES},
    {proto::guild_withdraw_guild_role_res, "Guild__withdraw_guild_role_res__c2s", sendsNothing, SHARE_COMES},
    {proto::guild_withdraw_guild_role_res_get_handle, "Guild__withdraw_guild_role_res_get__s2c",
     handles<&GuildService::withdraw_guild_role_res_get_s2c>},

    {proto::command_sync_data_handle, "Command__sync_data__s2c", handles<&CommandService::sync_data_s2c>},
    {proto::reward_sync_data_handle, "Reward__sync_data__s2c", handles<&RewardService::sync_data_s2c>},
};
// Stops the build when an entry is added without raising the count or is put in the wrong place. A
// number entered twice passes the sort check, and then only the first of the two is found.
static_assert(std::size(MESSAGES) == 87 && std::ranges::is_sorted(MESSAGES, {}, &ProtoEntry::id));

}  // namespace

ProtoMgr::ProtoMgr() : m_services(std::make_unique<PushServices>()) {}
// Defined here, where PushServices is a complete type, as the unique_ptr needs that to delete it.
ProtoMgr::~ProtoMgr() = default;

const ProtoEntry* ProtoMgr::getFunction(int protoId) {
    // Gives the first entry not below protoId, so the number has to be compared again: 1004 leads
    // to the entry of 1005 and yields null, and 9003 leads to the end.
    auto found = std::ranges::lower_bound(MESSAGES, protoId, {}, &ProtoEntry::id);
    return found != std::end(MESSAGES) && found->id == protoId ? found : nullptr;
}

void ProtoMgr::send(const eng::Alive& owner, int protoId, const Value& arguments, Answered callback) {
    const ProtoEntry* entry = getFunction(protoId);
    // A number without an entry and one that is only received end here alike, and the callback
    // isn't called.
    if (!entry || !entry->send) return log::error("未知协议:%s", {protoId});
    // The owner is asked when the answer comes, not now, so a screen that has closed meanwhile
    // hears nothing.
    if (callback)
        callback = [owner, callback = std::move(callback)](const Value& answer) {
            if (owner) callback(answer);
        };
    // Without effects no message would ever show it as done, so it is sent without being
    // remembered.
    if (entry->effects[0] == 0) return entry->send(*m_services, *entry, arguments, std::move(callback));

    OrderRef order = underWay(protoId, arguments);
    const bool known = order != nullptr;
    if (!known) {
        // The arguments are cloned, so that later changes by the caller can't disturb the
        // comparison in underWay.
        order = std::make_shared<Order>(Order{protoId, arguments.clone(), eng::context().clock->monotonic()});
        m_orders.push_back(order);
    }
    // One owner keeps one place, and its latest word counts: a second press replaces the earlier
    // callback, or removes it if it brings none.
    std::erase_if(order->waiting, [&](const auto& one) { return one.first.sameOwner(owner); });
    if (callback) order->waiting.emplace_back(owner, std::move(callback));
    // The same order is out already. It isn't sent again, and a new callback waits with the
    // others.
    if (known) return rootController->addLoading();
    // Holds the order itself, so those who wait can be told even after receive has taken it off
    // the list. waiting is read when the answer comes, which includes whoever joined later.
    entry->send(*m_services, *entry, arguments, [order](const Value& answer) {
        // The list is taken out first: nobody is called twice, and a callback that gives the order
        // again doesn't disturb the loop.
        for (const auto& [owner, callback] : std::exchange(order->waiting, {})) callback(answer);
    });
}

// The effect of some orders is never told: what the server passes over, say.
void ProtoMgr::forgetOld() {
    // In seconds: an order of the time 100 is still kept at 120 and goes after that, when the same
    // one may be sent again.
    constexpr double ANSWERED_BY_THEN = 20;
    const double now = eng::context().clock->monotonic();
    std::erase_if(m_orders, [&](const OrderRef& one) { return now - one->time > ANSWERED_BY_THEN; });
}

ProtoMgr::OrderRef ProtoMgr::underWay(int protoId, const Value& arguments) {
    // While the line is down no order is dropped here for its age, as lineOpened gives all of them
    // a new time.
    if (connect_mgr->isConnected()) forgetOld();
    const auto found = std::ranges::find_if(
        m_orders, [&](const OrderRef& one) { return one->id == protoId && one->arguments == arguments; });
    return found == m_orders.end() ? nullptr : *found;
}

void ProtoMgr::receive(const ProtoEntry& entry, const Value& message) {
    forgetOld();
    // What was done or refused may be ordered again.
    std::erase_if(m_orders, [&](const OrderRef& one) {
        // An error message clears all orders. Otherwise the effects of each decide: 2201 ends an
        // open team_delete and an open wild_start_mining alike. getFunction finds an entry for
        // each, since send records no order without one.
        return entry.id == proto::system_error_handle ||
               rules::contains(getFunction(one->id)->effects, entry.id);
    });
    // Called after the clearing, so a handler may give the same order again at once.
    if (entry.handle) entry.handle(*m_services, message);
}

void ProtoMgr::lineOpened() {
    // Without a new time, an order given at 100 would be 30 seconds old when the line opens at
    // 130, and the next message would have it forgotten.
    for (const OrderRef& order : m_orders) order->time = eng::context().clock->monotonic();
}

void ProtoMgr::lineBroke() {
    // Whether the open orders were carried out is unknown now, which is why network_wrap is told.
    // The services stay, with the callbacks that wait in them.
    if (!std::exchange(m_orders, {}).empty()) network_wrap->loseTrack();
}

void ProtoMgr::lineLost() {
    // Here the open orders count as failed, not as unclear. With none open, nothing is announced,
    // but the services are made anew all the same.
    if (!std::exchange(m_orders, {}).empty()) rootController->announce("requestFailed"_k);
    m_services = std::make_unique<PushServices>();  // takes the callbacks that wait along
}

}  // namespace app
