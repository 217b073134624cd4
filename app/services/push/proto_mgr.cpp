/*
 * Ties each message id of the push channel to the code that sends or handles it, and keeps track
 * of orders under way. send finds the id in a sorted table and hands the message to its sender; if
 * the entry has effects, it first notes the order in m_orders, so that a repeat joins it instead
 * of going out twice. receive strikes out the orders that an arriving message settles and only
 * then calls its handler. lineOpened, lineBroke and lineLost adjust the noted orders when the
 * connection changes.
 */
#include "app/services/push/proto_mgr.h"

#include <tuple>

#include "app/frame/root_controller.h"
#include "app/rules/contains.h"
#include "app/services/game_chat.h"
#include "app/services/network_wrap.h"
#include "app/services/push/connect_mgr.h"
#include "app/services/push/services.h"
#include "app/utils/log.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"

namespace app {

// The services are found by their type, so each class may stand here only once, and a class that
// the message table names must be here or std::get doesn't compile. It is a struct of its own
// because the header declares it by name only.
struct PushServices : std::tuple<SystemService, RoleService, BadgeService, TeamService, EmailService,
                                 RewardService, GuildService, GuildMineService, ChatService, CommandService,
                                 GaService, BattleService, WildService> {};

namespace {

// Has no body: it is named only inside decltype, to get the class out of a pointer to one of its
// methods.
template <class Service, class... Arguments>
Service serviceOf(void (Service::*)(Arguments...));

// Makes one plain function for each method, so that its address fits ProtoEntry::Handler.
template <auto operation>
void handles(PushServices& services, const Value& message) {
    (std::get<decltype(serviceOf(operation))>(services).*operation)(message);
}

template <auto operation>
void sends(PushServices& services, const ProtoEntry&, const Value& arguments, Answered callback) {
    auto& service = std::get<decltype(serviceOf(operation))>(services);
    // An operation that takes only the fields leaves the callback behind here, so one given with
    // such a message is not called.
    if constexpr (std::is_invocable_v<decltype(operation), decltype(service), const Value&, Answered>)
        (service.*operation)(arguments, std::move(callback));
    else
        (service.*operation)(arguments);
}

// One function serves many messages, as the id comes from the entry. The callback is not used.
void sendsAsGiven(PushServices&, const ProtoEntry& entry, const Value& arguments, Answered) {
    game_chat->sendMsg(entry.id, arguments);
}

// What tells that an order was carried out.
using Effects = std::array<int, 2>;
// A list shorter than two is filled up with 0, and send takes a 0 in the first place to mean that
// nothing tells of the effect.
constexpr Effects TEAM_MOVES = {proto::team_list_handle};
constexpr Effects SCOUT_MOVES = {proto::wild_sync_explore_world_map_handle};
constexpr Effects PLACE_CHANGES = {proto::wild_block_building_data_handle,
                                   proto::wild_temple_map_data_handle};
constexpr Effects TREASURE_CHANGES = {proto::guildmine_data_handle};
constexpr Effects SHARE_COMES = {proto::guild_withdraw_guild_role_res_get_handle};

// The orders, and what a service sends itself because it adds something or waits for the answer. All else
// goes out just as it is given.
struct Sending {
    int id;
    ProtoEntry::Sender send;
    Effects effects = {};
};
// Searched from front to back while compiling, so the order of these lines is free.
constexpr Sending SENDINGS[] = {
    {proto::chat_chat, sends<&ChatService::chat_c2s>},
    {proto::chat_history, sends<&ChatService::history_c2s>},
    {proto::team_cancel_action, sendsAsGiven, TEAM_MOVES},
    {proto::team_delete, sendsAsGiven, TEAM_MOVES},
    {proto::ga_create, sends<&GaService::create_c2s>, {proto::ga_create_handle}},
    {proto::ga_cancel, sendsAsGiven, {proto::ga_cancel_handle}},
    {proto::ga_join, sends<&GaService::join_c2s>, {proto::ga_join_handle}},
    {proto::ga_leave, sendsAsGiven, {proto::ga_leave_handle}},
    {proto::ga_sync_list, sends<&GaService::sync_list_c2s>},
    {proto::battle_team_list, sends<&BattleService::team_list_c2s>},
    {proto::battle_cancel, sendsAsGiven, {proto::ga_cancel_handle}},
    {proto::wild_enter_block, sends<&WildService::enter_block_c2s>},
    {proto::wild_start_mining, sendsAsGiven, TEAM_MOVES},
    {proto::wild_stop_mining, sendsAsGiven, TEAM_MOVES},
    {proto::wild_search_block, sends<&WildService::search_block_c2s>},
    {proto::wild_enter_temple_map, sends<&WildService::enter_temple_map_c2s>},
    {proto::wild_start_mining_runes, sendsAsGiven, TEAM_MOVES},
    {proto::wild_explore_world_map, sendsAsGiven, SCOUT_MOVES},
    {proto::wild_scout_world_map, sendsAsGiven, SCOUT_MOVES},
    {proto::wild_map_world, sends<&WildService::map_world_c2s>},
    {proto::wild_map_world_area, sends<&WildService::map_world_area_c2s>},
    {proto::wild_join_building, sendsAsGiven, TEAM_MOVES},
    {proto::wild_leave_building, sendsAsGiven, TEAM_MOVES},
    {proto::wild_block_building, sendsAsGiven, TEAM_MOVES},
    {proto::wild_tear_down_block_building, sendsAsGiven, PLACE_CHANGES},
    {proto::wild_start_repair_building, sendsAsGiven, PLACE_CHANGES},
    {proto::wild_join_temple, sendsAsGiven, TEAM_MOVES},
    {proto::wild_leave_temple, sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_join_mining, sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_leave_mining, sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_start_building_guild_mine, sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_join_guild_mine_building, sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_leave_guild_mine_building, sendsAsGiven, TEAM_MOVES},
    {proto::guildmine_tear_down_guild_mine, sendsAsGiven, TREASURE_CHANGES},
    {proto::guild_withdraw_guild_role_res, sendsAsGiven, SHARE_COMES},
};

// An id without a line in SENDINGS is sent as given and has no effects, so it is not tracked.
// team_delete, for one, has a line and gets TEAM_MOVES along with its sender.
constexpr ProtoEntry sent(int id, std::string_view message) {
    const Sending* sending = std::ranges::find(SENDINGS, id, &Sending::id);
    if (sending == std::end(SENDINGS)) return {id, message, sendsAsGiven};
    return {id, message, sending->send, sending->effects};
}

// The included list becomes table entries through these macros: module Team with operation list
// gives the handler TeamService::list_s2c, which must exist. An UNHEARD entry has neither sender
// nor handler.
constexpr ProtoEntry MESSAGES[] = {
#define FROM_CLIENT(id, module, operation, name) sent(id, #module "__" #operation "__c2s"),
#define TO_CLIENT(id, module, operation, name) \
    {id, #module "__" #operation "__s2c", handles<&module##Service::operation##_s2c>},
#define UNHEARD(id, message, name) {id, message},
#include "app/rules/push_messages.def"
};
// getFunction searches by halves and would miss entries in a list out of order.
static_assert(std::ranges::is_sorted(MESSAGES, {}, &ProtoEntry::id));

}  // namespace

ProtoMgr::ProtoMgr() : m_services(std::make_unique<PushServices>()) {}
// Stands here because PushServices is complete only in this file, and the unique_ptr must know it
// to delete it.
ProtoMgr::~ProtoMgr() = default;

const ProtoEntry* ProtoMgr::getFunction(int protoId) {
    auto found = std::ranges::lower_bound(MESSAGES, protoId, {}, &ProtoEntry::id);
    // lower_bound stops at the first id that is not smaller, so the id itself must still be
    // compared.
    return found != std::end(MESSAGES) && found->id == protoId ? found : nullptr;
}

void ProtoMgr::send(const eng::Alive& owner, int protoId, const Value& arguments, Answered callback) {
    const ProtoEntry* entry = getFunction(protoId);
    // Messages that only the server sends have no sender and end here too; the callback is then
    // dropped uncalled.
    if (!entry || !entry->send) return log::error("未知协议:%s", {protoId});
    // The wrapper keeps silent once the owner is gone. An empty callback stays empty, since
    // wrapping it would make it look like a real one further down.
    if (callback)
        callback = [owner, callback = std::move(callback)](const Value& answer) {
            if (owner) callback(answer);
        };
    if (entry->effects[0] == 0) return entry->send(*m_services, *entry, arguments, std::move(callback));

    OrderRef order = underWay(protoId, arguments);
    const bool known = order != nullptr;
    if (!known) {
        order = std::make_shared<Order>(Order{protoId, arguments.clone(), eng::context().clock->monotonic()});
        m_orders.push_back(order);
    }
    // An owner has one place among those waiting: giving the order again replaces its callback, or
    // withdraws it if none comes along.
    std::erase_if(order->waiting, [&](const auto& one) { return one.first.sameOwner(owner); });
    if (callback) order->waiting.emplace_back(owner, std::move(callback));
    if (known) return rootController->addLoading();
    // The lambda holds the order itself, so the list outlives its removal from m_orders. The list
    // is emptied before the calls, so a callback may join the waiting again without disturbing the
    // loop.
    entry->send(*m_services, *entry, arguments, [order](const Value& answer) {
        for (const auto& [owner, callback] : std::exchange(order->waiting, {})) callback(answer);
    });
    order->waits = connect_mgr->hasWaiting();
}

// The effect of some orders is never told: what the server passes over, say.
void ProtoMgr::forgetOld() {
    constexpr double ANSWERED_BY_THEN = 20;
    const double now = eng::context().clock->monotonic();
    // An order noted at 100 is still kept at 120 and goes after that.
    std::erase_if(m_orders, [&](const OrderRef& one) { return now - one->time > ANSWERED_BY_THEN; });
}

ProtoMgr::OrderRef ProtoMgr::underWay(int protoId, const Value& arguments) {
    // Without a line nothing grows old, because an order that waits for it has not gone out yet.
    if (connect_mgr->isConnected()) forgetOld();
    // The arguments count as well: the same id with other fields is another order.
    const auto found = std::ranges::find_if(
        m_orders, [&](const OrderRef& one) { return one->id == protoId && one->arguments == arguments; });
    return found == m_orders.end() ? nullptr : *found;
}

void ProtoMgr::receive(const ProtoEntry& entry, const Value& message) {
    forgetOld();
    // What was done or refused may be ordered again.
    std::erase_if(m_orders, [&](const OrderRef& one) {
        // An error doesn't tell which order it refuses, so it frees them all. Otherwise only
        // orders with this effect go: a team list settles team_delete and wild_join_temple alike.
        // getFunction finds each id here, as send notes none that it doesn't know.
        return entry.id == proto::system_error_handle ||
               rules::contains(getFunction(one->id)->effects, entry.id);
    });
    if (entry.handle) entry.handle(*m_services, message);
}

void ProtoMgr::lineOpened() {
    for (const OrderRef& order : m_orders) {
        // The time of a waiting order counts from the opening, or forgetOld might drop it right
        // after it went out.
        order->time = eng::context().clock->monotonic();
        order->waits = connect_mgr->hasWaiting();
    }
}

void ProtoMgr::lineBroke() {
    // Orders that had gone out are forgotten, so they can be given again; loseTrack is called only
    // if there were such.
    if (std::erase_if(m_orders, [](const OrderRef& one) { return !one->waits; }) > 0)
        network_wrap->loseTrack();
}

void ProtoMgr::lineLost() {
    // The list is empty before anybody hears of the failure, and nothing is announced if no order
    // was under way.
    if (!std::exchange(m_orders, {}).empty()) rootController->announce("requestFailed"_k);
    m_services = std::make_unique<PushServices>();  // takes the callbacks that wait along
}

}  // namespace app
