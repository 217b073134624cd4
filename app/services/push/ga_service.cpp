/*
 * Keeps the rallies in gaData in step with the server. The player's own requests leave the list
 * alone; it changes when the server's messages come in, and the screens are told after that. Where
 * a message doesn't fit the list, askAnew() requests the whole of it, which sync_list_s2c() then
 * takes in.
 */
#include <cmath>

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_chat.h"
#include "app/services/net_params.h"
#include "app/services/push/services.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/ga_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/format.h"
#include "engine/codec/json.h"

namespace app {

using namespace ui_const;

namespace {

// The player, as others see them in a rally.
Value new_member_usr() {
    return Value::map({{"uid", game_data->player->getUid()},
                       {"ico", game_data->getUserStatusByKey("avatar"_k).text()},
                       {"name", game_data->getUserStatusByKey("nickname"_k)},
                       {"vip", game_data->getUserStatusByKey("vip"_k, "level"_k)},
                       {"frame", game_data->getUserStatusByKey("icon_frame"_k)}});
}

// Any two will do: the server knows the team's own.
Value creatorsCards() {
    return Value::list({Value::map({{"id", "30001"}, {"lv", 30}, {"name", "啸天犬"}, {"star_lv", 3}}),
                        Value::map({{"id", "30002"}, {"lv", 30}, {"name", "杨戬"}, {"star_lv", 3}})});
}

// Out of step with the server.
void askAnew() {
    log::error("集结列表数据异常");
    proto_mgr->send(NOBODY, proto::ga_sync_list);
}

// Keeps what a message says of a rally and tells the screens that show it. None for half a rally.
const Rally* memberChanged(const Value& message, const char* msg) {
    const Rally* rally = game_data->gaData->updateGa(message["ga_info"_k]);
    if (rally)
        rootController->announce(msg, rally->record);
    else
        log::warning("%s: half a rally was dropped", {msg});
    // Null also means that no screen was told, so a caller that goes on with the rally has to test
    // it.
    return rally;
}

}  // namespace

void GaService::create_c2s(const Value& request) {
    log::info("ga_create ======>>>> %s", {proto::ga_create});
    // Steps count from 1, and the duration doubles with each: 1 gives 60, 2 gives 120, 3 gives
    // 240. A request without a step gets the first.
    const int step = request.integer("duration_index"_k, 1);
    const Value creator = Value::map(
        {{"usr", new_member_usr()}, {"cards", creatorsCards()}, {"team_index", request["team_index"_k]}});
    const Value rally = Value::map({{"aim_info", request["aim_info"_k]},
                                    {"duration_index", step},
                                    {"duration", std::ldexp(60, step - 1)},
                                    {"suggest_cnt", request.text("suggest_cnt"_k)},
                                    {"members", Value::list({creator})}});
    // The field is sent even when the request has no extra, and as JSON text in either case.
    const Value extra = request.has("extra"_k) ? request["extra"_k] : Value("");
    game_chat->sendMsg(proto::ga_create,
                       Value::map({{"ga_info", rally}, {"ga_extra_info", eng::writeJson(extra)}}));
}

void GaService::create_s2c(const Value& message) {
    const Rally rally = Rally::read(message["ga_info"_k]);
    if (!rally.isWhole()) return log::warning("half a rally was dropped");
    // A rally that the list doesn't take is still announced below, with the record from the
    // message; the full list follows later.
    if (!game_data->gaData->addToGaList(rally)) askAnew();
    rootController->announce(MSG_GA::GA_Created, rally.record);
    // The toast is for the others; who started the rally gets only the event.
    if (rally.isOwn()) return;
    addMoveTips(eng::formatText(
        "%s 对 %s 发起了集结",
        {rally.leader().usr["name"_k], game_data->gaData->getGaAimShowInfo(rally.aim_info).name}));
}

void GaService::cancel_s2c(const Value& message) {
    const std::string id = message.text("ga_id"_k);
    const Rally* known = game_data->gaData->getGaInfoById(id);
    if (!known) return askAnew();  // the list that comes then tells the screens
    // A copy, because the entry behind the pointer is removed on the next line while the toast and
    // both events still need the rally.
    const Rally rally = *known;
    game_data->gaData->removeFromGaList(id);

    // 0 stands for the creator calling it off; with other values the toast says that the rally
    // broke up over unmet conditions.
    const bool byCreator = message.num("can_type"_k) == 0;
    addMoveTips(byCreator ? eng::formatText("%s 取消了集结", {rally.leader().usr["name"_k]})
                          : eng::formatText("条件不满足自动解散 id:%s", {id}));
    rootController->announce(MSG_GA::GA_Cancel, rally.record);
    if (rally.fights()) rootController->announce(MSG_GA::GA_Battle_Cancel, message);
}

void GaService::join_c2s(const Value& request, Answered callback) {
    // One join is remembered at a time: a second one before the answer replaces the first, whose
    // callback is then not called.
    m_joining = {request["ga_id"_k], std::move(callback)};
    const Value joiner = Value::map({{"usr", new_member_usr()}, {"team_index", request["team_index"_k]}});
    game_chat->sendMsg(proto::ga_join, Value::map({{"ga_id", m_joining.ga_id}, {"joiner", joiner}}));
}

// The message tells of everybody's joining.
void GaService::join_s2c(const Value& message) {
    const Rally* rally = memberChanged(message, MSG_GA::GA_Joined);
    // Joins of other players and of other rallies end here, after the screens have been told. The
    // callback waits for the rally that was asked for, with the player in it.
    if (!rally || rally->ga_id != m_joining.ga_id.text() || !rally->hasPlayer()) return;
    // Cleared before the call, so the callback runs once and may itself start another join without
    // having it wiped afterwards.
    if (Joining joined = std::exchange(m_joining, {}); joined.callback) joined.callback(rally->record);
}

void GaService::leave_s2c(const Value& message) { memberChanged(message, MSG_GA::GA_Leaved); }

void GaService::sync_list_c2s(const Value&) {
    game_chat->sendMsg(proto::ga_sync_list, Value::map({{"sync_type", "Sync"}}));
}

void GaService::sync_list_s2c(const Value& message) {
    game_data->gaData->syncList(message["ga_info_list"_k]);
    rootController->announce(MSG_GA::GA_SYNC, message);
}

void GaService::suggest_country_s2c(const Value& message) {
    // No event is announced from here, unlike in the other handlers.
    game_data->gaData->syncSuggestCountry(message.text("ga_id"_k), message["suggest_cnt"_k]);
}

}  // namespace app
