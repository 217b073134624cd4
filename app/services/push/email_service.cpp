/*
 * Carries mail between the push channel and the player's mail data. What arrives is stored first
 * and announced afterwards, so a screen that reads the data on the event finds it up to date.
 * Requests go out through game_chat, all with the id WITHOUT_ID.
 */
#include "app/frame/root_controller.h"
#include "app/services/game_chat.h"
#include "app/services/network_wrap.h"
#include "app/services/push/services.h"
#include "app/utils/log.h"
#include "app/utils/ui_const.h"
#include "app/vo/alliance_data.h"
#include "app/vo/email_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/ui_data.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/codec/json.h"

namespace app {

namespace {

using namespace ui_const;

constexpr int WITHOUT_ID = 0;

// The body goes in as JSON text, not as a nested value, and ts is the device's clock cut to a
// whole number.
Value mailOf(int category, int subcategory, const std::string& subject, const Value& body) {
    return Value::map({{"eid", ""},
                       {"category", category},
                       {"subcategory", subcategory},
                       {"fr", "roleId"},
                       {"title", ""},
                       {"subject", subject},
                       {"body_j", eng::writeJson(body)},
                       {"ts", static_cast<std::int64_t>(eng::context().clock->device())},
                       {"reward", Value::map()},
                       {"usr", Value::map()}});
}

// It writes to those whose rank has changed, and so do its officials.
void askForAlliance() {
    auto request = std::make_shared<NetParams>("guild_info", AllianceData::own());
    request->setNoLoading();
    sendRequest(NOBODY, request);
}

}  // namespace

void EmailService::send_s2c(const Value& message) {
    const std::int64_t category = message.integer("status"_k);
    game_data->uiData->receiveNewMailCat(category);
    rootController->announce(EMSG_EVENT::MAIL_CHANGED);
    const bool fromAlliance = category == EMSG_CAT::ALLIANCE || category == EMSG_CAT::PERSONAL;
    // Mail of another category, or an own level of 0, causes no request.
    if (fromAlliance && game_data->allianceData->ownLevel() > 0) askForAlliance();
}

void EmailService::send_c2s(const Value& recipients, const std::string& subject, const std::string& text) {
    // Two or more recipients make it SENT_MUL. An empty list counts as single and is still sent.
    const int kind = recipients.size() > 1 ? EMSG_SUB_CAT::SENT_MUL : EMSG_SUB_CAT::SENT_SINGLE;
    game_chat->sendMsg(
        WITHOUT_ID,
        Value::map({{"to", recipients},
                    {"msg", mailOf(EMSG_CAT::SENT, kind, subject, Value::map({{"text", text}}))}}));
}

void EmailService::history_c2s(int category, int page) {
    game_chat->sendMsg(WITHOUT_ID, Value::map({{"category", category}, {"size", page}}));
}

void EmailService::history_s2c(int category, const Value& message) {
    game_data->player->email->setCatList(category, message["msg"_k]);
    // Screens get the whole message, while the list of the category takes just its msg part.
    rootController->announce(EMSG_EVENT::CAT_HISTORY, message);
}

void EmailService::delete_c2s(const std::string& eid) {
    log::info("#email del eid:%s", {eid});
    // The local copy goes only after sendMsg has returned true. On false the mail stays listed and
    // no screen is told, so the list never runs ahead of the request.
    if (!game_chat->sendMsg(WITHOUT_ID, Value::map({{"eid", eid}}))) return;
    game_data->player->email->del(eid);
    rootController->announce(EMSG_EVENT::MAIL_CHANGED);
}

void EmailService::read_c2s(const std::string& eid) {
    log::info("#email read eid:%s", {eid});
    game_chat->sendMsg(WITHOUT_ID, Value::map({{"eid", eid}}));
}

}  // namespace app
