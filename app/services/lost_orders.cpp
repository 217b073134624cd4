#include "app/services/lost_orders.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_guide_controller.h"
#include "app/services/network_wrap.h"
#include "app/services/push/connect_mgr.h"
#include "app/services/push/proto_mgr.h"
#include "app/services/requests.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"

namespace app {

namespace {

double amountOf(const Holdings& held, const std::string& name) {
    const auto found = held.find(name);
    return found == held.end() ? 0 : found->second;
}

std::string itemName(const std::string& id) { return "item " + id; }

bool knowsPlayer() { return !game_data->getUserStatusData().empty(); }  // else nobody has come in yet

// The tutorial begins its step anew by itself.
void renewScreens() {
    if (game_guide_controller->isOver()) rootController->renewScreens();
}

}  // namespace

// Stamina is left out: it grows by itself.
Holdings holdings() {
    const Player& player = *game_data->player;
    Holdings all;
    for (const auto& [currency, amount] : game_data->getUserStatusByKey("res"_k).entries())
        if (currency != "power"_k) all[currency.toText()] = amount.num();
    for (const auto& [id, record] : player.getItemsData().entries())
        all[itemName(id.toText())] = record.num("amount"_k);
    for (const auto& [id, record] : player.getAllEquip().entries()) all["equipment " + id.toText()] = 1;
    for (const auto& [id, record] : player.getCardList().entries()) all["character " + id.toText()] = 1;
    return all;
}

// Only an order takes something away. What has come may be a team's, say, and could hide what was paid.
Ending endingOf(const NetParams& order) {
    using Does = RequestEntry::Does;
    const RequestEntry* entry = findRequest(order.apiName);
    if (!entry || entry->does == Does::Each || entry->seenBy == RequestEntry::NOTHING) return Ending::Unknown;

    const Value& item = order.requestParams[entry->seenBy];
    const std::string only = item.isNone() ? std::string(entry->seenBy) : itemName(item.text());
    const Holdings now = holdings();
    Holdings all = order.had;
    all.insert(now.begin(), now.end());
    bool more = false;
    for (const auto& [name, amount] : all) {
        if (!only.empty() && name != only) continue;
        const double before = amountOf(order.had, name), after = amountOf(now, name);
        if (after < before) return order.alone ? Ending::Done : Ending::Unknown;
        more |= after > before;
    }
    return more ? Ending::Unknown : Ending::NotDone;
}

// The player wants to try again, or not. What was ordered may have been done all the same, and only its
// answer lost: the player's state is asked for before.
void NetworkWrap::settle(const std::vector<Failed>& failed, bool again) {
    std::vector<Failed> lost;
    for (const Failed& one : failed) {
        one.params->retryCount = 0;
        if (one.params->lost && !onlyAsks(one.params->apiName) && knowsPlayer())
            lost.push_back(one);
        else
            finish(one, again);
    }
    if (lost.empty()) return;
    auto look = std::make_shared<NetParams>("card_open");
    look->responseFunc = [this, lost, again](const Value&) {
        bool dropped = false;
        for (const Failed& one : lost) {
            const Ending ending = endingOf(*one.params);
            const bool goesOut = again && (ending == Ending::NotDone || isDoneOnce(one.params->apiName));
            finish(one, goesOut);
            if (goesOut) continue;
            if (ending != Ending::NotDone)
                addMoveTips(_(ending == Ending::Done ? "net_order_done" : "net_order_unknown"));
            dropped = true;  // what costs nothing may have been done all the same
            if (ending != Ending::NotDone && game_guide_controller->isOver()) m_unclear.push_back(one.params);
        }
        if (dropped) showAnew();
    };
    look->failed = [this, lost] {
        for (const Failed& one : lost) {
            finish(one, false);
            if (game_guide_controller->isOver()) m_unclear.push_back(one.params);
        }
        loseTrack();
    };
    if (!again) {
        look->setNoLoading();
        look->retryCount = MOST_RETRIES - 1;  // meanwhile the same can't be ordered again
    }
    sendRequest(NOBODY, look);
}

void NetworkWrap::finish(const Failed& one, bool again) {
    if (again)
        transmit(one.params, one.callback);
    else
        giveUp(end(one.params));
}

void NetworkWrap::catchUp() { askFor({"card_open", "team_list", "get_explore_teams", "get_personal_techs"}); }

void NetworkWrap::askFor(std::initializer_list<const char*> state) {
    if (!knowsPlayer()) return;
    auto looks = m_looks.lock();
    if (!looks) m_looks = looks = std::make_shared<char>();
    for (const char* api : state) {
        auto request = std::make_shared<NetParams>(api);
        request->setNoLoading();
        sendRequest(NOBODY, request);
    }
}

// A button may still offer for free what costs something by now, or offer once more what was bought.
bool NetworkWrap::isUnclear(const NetParams& order) {
    if (!m_hasLostTrack && m_looks.expired() && !rootController->renews()) m_unclear.clear();
    return std::ranges::any_of(m_unclear, [&](const Request& one) {
        return one->apiName == order.apiName && one->requestParams == order.requestParams;
    });
}

void NetworkWrap::loseTrack() {
    if (!knowsPlayer() || std::exchange(m_hasLostTrack, true)) return;
    auto look = std::make_shared<NetParams>("card_open", Value(), [this](const Value&) {
        m_hasLostTrack = false;
        constexpr double LINE_IS_BACK = 2;  // and what is told of it has been read
        eng::context().scheduler->after(
            LINE_IS_BACK, [] { addMoveTips(_("net_order_unknown")); }, m_life.alive());
        rootController->announce("requestFailed"_k);
        showAnew();
    });
    look->failed = [this] {
        m_hasLostTrack = false;
        loseTrack();
    };
    look->setNoLoading();
    sendRequest(NOBODY, look);
}

// Something was done, and no answer has told of it. "card_open" has just come.
void NetworkWrap::showAnew() {
    askFor({"team_list", "get_explore_teams", "get_personal_techs"});
    // The map tells where the home stands; a line that opens brings it by itself.
    if (connect_mgr->isConnected()) proto_mgr->send(NOBODY, proto::wild_map_world);
    renewScreens();
}

}  // namespace app
