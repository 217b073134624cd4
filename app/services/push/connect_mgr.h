#pragma once

#include <deque>
#include <memory>
#include <string>

#include "app/services/push/push_frames.h"
#include "engine/base/life.h"
#include "engine/base/scheduler.h"
#include "engine/net/websocket.h"

namespace app {

// The line of the push channel. One that is lost is opened again by itself, and frames sent meanwhile wait
// until then. After five attempts in vain the next frame begins another round, and each good answer of the
// game's API another attempt, since the network is back; once a minute the client asks for one itself.
//
// Each opening tells all screens "WS_CONNECT_SUCCESS": who has entered a place enters it anew. What else the
// line would have told meanwhile is asked for here.
class ConnectMgr {
  public:
    void connect();        // does nothing while the line is open
    void networkIsBack();  // does nothing unless the line was given up
    bool isConnected() const { return ws && ws->state() == eng::WebSocket::State::Open; }
    bool sendToServer(std::string frame);  // false: it waits for the next opening
    bool hasWaiting() const { return !blockingMsgQueue.empty(); }
    void destroy();  // for good

    // Says every 20 s that the player is there. Nothing needs it so far.
    void heartBeatStart();
    void heartBeatStop();

    const PushFrames& frames() const { return m_frames; }

  private:
    void onOpen_();
    void onMessage_(const std::string& frame);
    void onClose_();
    void onError_(const std::string& text);

    void open();
    void askWhyRefused();
    void handleBlockingMsgQueue();
    void delayConnect();
    void reconnect();
    void giveUp();
    void lookForNetwork();
    void clearDelayConnectScheduler();

    PushFrames m_frames;
    std::unique_ptr<eng::WebSocket> ws;
    int reconnCnt = 0;            // attempts since the line last opened
    int m_sinceSteady = 0;        // since it last held for a while; they make the pauses longer
    bool isReconnecting = false;  // no further attempt needs to be planned
    bool manualClose = false;
    bool m_held = false;      // this line was open
    bool m_hasHeld = false;   // some line was
    bool m_givenUp = false;   // nobody is told of further attempts
    double m_triedAgain = 0;  // after that
    std::deque<std::string> blockingMsgQueue;
    eng::TimerId delayConnectionId = 0;
    eng::TimerId heartBeatEntryId = 0;
    eng::TimerId steadyId = 0;
    eng::TimerId lookId = 0;
    eng::Life m_life;
};

}  // namespace app
