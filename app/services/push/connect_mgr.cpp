/*
 * Runs the WebSocket of the push channel as a cycle of callbacks and timers: open() builds a
 * socket, a close leads to delayConnect(), its timer to reconnect(), and that back to open() or,
 * after too many attempts, to giveUp(). Two counters steer this: reconnCnt limits the attempts of
 * a round and m_sinceSteady picks the pause before the next. Frames that can't leave are queued
 * and go out in onOpen_(); those that arrive are decoded and passed to proto_mgr.
 */
#include "app/services/push/connect_mgr.h"

#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/services/game_chat.h"
#include "app/services/network_wrap.h"
#include "app/utils/event_mgr.h"
#include "app/utils/log.h"
#include "app/utils/string_config.h"
#include "app/vo/chat_data.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "app/vo/user_account.h"
#include "engine/base/clock.h"
#include "engine/base/context.h"
#include "engine/base/format.h"

namespace app {

namespace {

// reconnect() counts before it compares, so counts 1 to 5 open a socket and the sixth gives up.
constexpr int MAX_RECONNECTIONS = 5;
// In seconds, by the attempts made; the last one serves all later ones.
constexpr int RECONNECT_DELAYS[] = {0, 1, 3, 5};
constexpr double HEART_BEAT = 20;
constexpr double STEADY = 5;  // a line that has held for so long was worth its attempts

}  // namespace

void ConnectMgr::connect() {
    if (isConnected()) return log::info("connection is ok! No need reconnect!");
    // Cleared before open(), so that onClose_() plans the next attempt if this one fails.
    m_givenUp = false;
    open();
}

void ConnectMgr::networkIsBack() {
    constexpr double PAUSE = 10;
    const double now = eng::context().clock->monotonic();
    // giveUp() sets m_triedAgain as well, so the first extra attempt comes 10 s after giving up at
    // the earliest, and a burst of calls opens one socket.
    if (!m_givenUp || now - m_triedAgain < PAUSE) return;
    m_triedAgain = now;
    // Not connect(): m_givenUp stays true, so a failure here doesn't start a new round of retries.
    open();
}

void ConnectMgr::open() {
    // The address carries the token and belongs in no log.
    const UserAccount& account = *game_data->account;
    std::string url =
        account.getCurrentChatServer() + "?token=" + std::string(account.getApiToken().reveal());
    ws.reset();
    m_held = false;
    ws = std::make_unique<eng::WebSocket>(
        url, eng::WebSocket::Handlers{
                 .open = [this] { onOpen_(); },
                 .message = [this](const std::string& frame) { onMessage_(frame); },
                 .close = [this] { onClose_(); },
                 .error = [this](const std::string& text) { onError_(text); },
             });
    game_chat->initCacheData();
}

void ConnectMgr::destroy() {
    // Set first, so that a close reported from now on plans no new attempt.
    manualClose = true;
    clearDelayConnectScheduler();
    heartBeatStop();
    ws.reset();
}

// --- what the line reports

void ConnectMgr::onOpen_() {
    log::info("[connect_mgr] ws 连接websocket成功");
    clearDelayConnectScheduler();
    m_held = true;
    m_givenUp = false;
    // The exchange yields false at the very first opening: only a line that opens again has missed
    // something.
    if (std::exchange(m_hasHeld, true)) network_wrap->catchUp();
    game_chat->channelOpened();
    rootController->announce(UI_EVENT::WS_CONNECT_SUCCESS);
    handleBlockingMsgQueue();
    proto_mgr->lineOpened();
    // The round ends at once, but the pauses shrink only after 5 s of holding. A line that keeps
    // dropping after 2 s is therefore reopened after 0, 1, 3 and then 5 s, not at once each time.
    reconnCnt = 0;
    isReconnecting = false;
    steadyId = eng::context().scheduler->after(
        STEADY, [this] { m_sinceSteady = 0; }, m_life.alive());
}

void ConnectMgr::onMessage_(const std::string& frame) {
    auto arrived = m_frames.read(frame);
    if (!arrived) return log::warning("[connect_mgr] dropped a frame: %s", {arrived.error()});

    const ProtoEntry& entry = *arrived->entry;
    if (entry.id != proto::wild_map_world_map_data_handle)  // they come in bursts
        log::info("[connect_mgr] wsonMessage <<<<<<<< funcId:%s %s", {entry.id, entry.message});
    eng::guarded(entry.message, [&] { proto_mgr->receive(entry, arrived->message); });
    rootController->announce("PROTO_MSG"_k, entry.id);
}

void ConnectMgr::onClose_() {
    log::info("[connect_mgr] ws onClose");
    heartBeatStop();
    // Without this the timer of a line that broke early would still reset m_sinceSteady.
    eng::context().scheduler->stop(std::exchange(steadyId, 0));
    if (m_held) proto_mgr->lineBroke();
    // Asks once in a round, when the first retry has closed without ever opening.
    if (!m_held && reconnCnt == 1) askWhyRefused();
    if (!m_givenUp) delayConnect();
    game_chat->clearPullHistoryMapWhenClose();
}

void ConnectMgr::onError_(const std::string& text) {
    log::info("[connect_mgr] ws onError:%s", {text});
    heartBeatStop();
}

// --- what the API knows

// The player may have signed in elsewhere: then the answer ends the session here.
void ConnectMgr::askWhyRefused() {
    auto request = std::make_shared<NetParams>("check_main_town_badge");
    request->setNoLoading();
    sendRequest(NOBODY, request);
}

// --- sending

bool ConnectMgr::sendToServer(std::string frame) {
    if (isConnected() && ws->send(frame)) return true;
    // A count of 6 is left over from a round that gave up; from zero, the next attempt starts
    // without a pause.
    if (reconnCnt > MAX_RECONNECTIONS) reconnCnt = m_sinceSteady = 0;  // another round
    m_givenUp = false;
    // delayConnect() replaces a pending timer, so planning again for each queued frame would keep
    // putting the attempt off.
    if (!isReconnecting && delayConnectionId == 0) delayConnect();
    blockingMsgQueue.push_back(std::move(frame));
    return false;
}

// What a line that breaks meanwhile does not take waits on, in its old order.
void ConnectMgr::handleBlockingMsgQueue() {
    // Emptied first, so frames queued during the sending land in the member and the unsent rest
    // goes in front of them. If B of A, B, C is refused, B and C stay ahead of a later D.
    auto waiting = std::exchange(blockingMsgQueue, {});
    while (!waiting.empty() && ws->send(waiting.front())) waiting.pop_front();
    blockingMsgQueue.insert(blockingMsgQueue.begin(), std::make_move_iterator(waiting.begin()),
                            std::make_move_iterator(waiting.end()));
}

void ConnectMgr::heartBeatStart() {
    heartBeatStop();
    heartBeatEntryId = eng::context().scheduler->every(
        HEART_BEAT,
        [](double) {
            proto_mgr->send(NOBODY, proto::system_online, Value::map({{"uid", game_data->player->getUid()}}));
        },
        m_life.alive());
}

void ConnectMgr::heartBeatStop() { eng::context().scheduler->stop(std::exchange(heartBeatEntryId, 0)); }

// --- opening again

void ConnectMgr::delayConnect() {
    if (manualClose) return;
    // The index stops at the last entry: 0, 1 and 2 attempts give 0, 1 and 3 s, three or more give
    // 5 s.
    const int delay = RECONNECT_DELAYS[std::min<std::size_t>(m_sinceSteady, std::size(RECONNECT_DELAYS) - 1)];
    clearDelayConnectScheduler();
    delayConnectionId = eng::context().scheduler->after(
        delay,
        [this] {
            // Zero means that no timer is pending, which sendToServer() tests.
            delayConnectionId = 0;
            reconnect();
        },
        m_life.alive());
    addMoveTips(eng::formatText("%ss 后尝试重新连接", {delay}));
    log::warning("[connect_mgr] websocket not connected! delay:%ss reconnect", {delay});
}

void ConnectMgr::reconnect() {
    isReconnecting = true;
    ++reconnCnt;
    ++m_sinceSteady;
    log::info("reconnect reconnCnt:%s", {reconnCnt});
    addMoveTips(eng::formatText("正在重新连接 ... 第%s次", {reconnCnt}));
    if (reconnCnt <= MAX_RECONNECTIONS) return connect();
    // No socket was opened, so no close will follow; left true, the flag would keep sendToServer()
    // from starting another round.
    isReconnecting = false;
    giveUp();
}

// What waits by now would come as a surprise later.
void ConnectMgr::giveUp() {
    m_givenUp = true;
    m_triedAgain = eng::context().clock->monotonic();
    blockingMsgQueue.clear();
    proto_mgr->lineLost();
    addMoveTips(_("net_line_lost"));
    lookForNetwork();
}

// A player who only looks asks the server for nothing, and so wouldn't learn that the network is back.
void ConnectMgr::lookForNetwork() {
    constexpr double PAUSE = 60;
    // Keeps a single chain of looks alive; it ends by itself once m_givenUp is false.
    eng::context().scheduler->stop(lookId);
    lookId = eng::context().scheduler->after(
        PAUSE,
        [this] {
            if (!m_givenUp) return;
            askWhyRefused();
            lookForNetwork();
        },
        m_life.alive());
}

void ConnectMgr::clearDelayConnectScheduler() {
    eng::context().scheduler->stop(std::exchange(delayConnectionId, 0));
}

}  // namespace app
