#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <unordered_map>
#include <unordered_set>
#include <vector>

#include "app/frame/msg_list.h"
#include "engine/base/life.h"
#include "engine/base/scheduler.h"

namespace app {

class ScreenModel;
class viewBase;

// By convention 99 asks a screen to close itself.
inline constexpr int MSG_CLOSE = 99;

enum class ViewType { None = 0, Scene = 1, Pop = 2 };

// The acting part of a screen: hears messages, asks the rules, sends requests through its model and tells its
// view what to show. Derive from ControlOf<Model, View>.
class controlBase : public std::enable_shared_from_this<controlBase> {
  public:
    controlBase();
    virtual ~controlBase();
    controlBase(const controlBase&) = delete;
    controlBase& operator=(const controlBase&) = delete;

    const std::string& name() const;

    // --- the frame, from within a screen
    void openView(std::string_view name, Value params = {}, Value alias = {}, bool ismulity = false);
    void closeView();  // this very screen, also when it is one of several instances
    void closeView(std::string_view name, Value alias = {});
    void replaceBy(std::string_view name, Value params = {});  // closes this one and opens another
    void skipToView(std::string_view name, Value params = {});

    // Posts a message: to this screen, to "parent" (the scene), or to an open screen by name. It is handled
    // in the receiver's next tick; `immediately` handles it inside this call. To a screen that is not open it
    // is dropped.
    void updateMsg(MsgKey msg, Value data = {}, std::string_view to = "this", Value alias = {},
                   bool immediately = false);

    // --- timers, ended with the screen
    // `interval` 0 is every tick, with the seconds since the last call; any other calls with `interval`, at
    // most once a tick, and carries the rest over.
    int setTimer(double interval, std::function<void(double seconds)> onTimer);
    void removeTimer(int id);
    void after(double seconds, std::function<void()> callback);
    const eng::Life& life() const { return m_life; }
    // A function for the parameters of another screen or of a step of the tutorial: it does nothing once this
    // screen is gone.
    Value callbackOf(std::function<void()> call) const;

    // --- HUD
    // The areas of the HUD that this screen wants shown over it.
    const std::vector<std::string>& widgetState() const { return _widgetState; }
    bool takesPartInHud() const { return m_takesPartInHud; }

    const std::shared_ptr<ScreenModel>& modelBase() const { return m_model; }
    const std::shared_ptr<viewBase>& viewOf() const { return m_view; }

  protected:
    // --- hooks
    virtual void onCreate() {}  // before the view exists: say here what on(…) hears
    virtual void onEnter() {}   // the view is in place
    virtual void onUpdate() {}
    virtual void onDestroy() {}  // first step of the end, everything still stands
    // One message. The base calls what on(…) has named; what nobody named is ignored.
    virtual void onHandle(Key msg, const Value& data);

    // Names the handler of a message: a function, with the data or without, or an operation of this screen.
    // Every screen hears MSG_CLOSE and closes, unless it names another handler.
    void on(MsgKey msg, std::function<void(const Value& data)> handler);
    void on(MsgKey msg, std::function<void()> handler);
    template <class Screen, class... Data>
    void on(MsgKey msg, void (Screen::*operation)(Data...)) {
        on(msg, [this, operation](Data... data) { (static_cast<Screen*>(this)->*operation)(data...); });
    }

    // The same for a message by which the player turns to a part of the screen. When the screen comes back or
    // anew, it turns there again.
    template <class Handler>
    void onTab(MsgKey msg, Handler handler) {
        m_turns.insert(msg);
        on(msg, std::move(handler));
    }

    // This message only tells how something stands: the `idField` of its data says what. The newest counts,
    // and no other message waits for it; see RootController::announceState, where the sender says so.
    void keepNewest(MsgKey msg, Key idField) { m_keepNewest.insert_or_assign(msg, idField); }
    // While this message waits in the queue, the same one with the same data adds nothing: for messages that
    // only ask to show how things stand.
    void once(MsgKey msg) { m_once.insert(msg); }

    std::vector<std::string> _widgetState;
    bool m_takesPartInHud = true;

  private:
    friend class RootController;
    friend class ScreenModel;

    struct Timer {
        int id;
        double time = 0;
        double inter;
        std::function<void(double)> callFunc;
    };
    struct KeyHash {
        std::size_t operator()(Key key) const { return std::hash<std::uint64_t>()(key.bits()); }
    };

    void start();  // queue, tick, onCreate
    bool hears(Key msg) const { return m_handlers.contains(msg); }
    void receive(ScreenMessage message, bool immediately);
    void receiveState(ScreenMessage message, const Value& of);
    bool isQueued(const ScreenMessage& message);
    void handle(const ScreenMessage& message);
    void tick(double seconds);
    void tickTimers(double seconds);

    std::shared_ptr<ScreenModel> m_model;
    std::shared_ptr<viewBase> m_view;
    std::shared_ptr<msgList<ScreenMessage>> m_msg;  // none once the control is destroyed
    struct State {
        Value of;  // whose
        ScreenMessage message;
    };
    std::vector<State> m_states;  // the newest that was told of each since the last tick
    std::vector<std::shared_ptr<Timer>> m_timerList;
    std::unordered_map<Key, std::function<void(const Value&)>, KeyHash> m_handlers;
    std::unordered_map<Key, Key, KeyHash> m_keepNewest;
    std::unordered_set<Key, KeyHash> m_once, m_turns;
    eng::TimerId m_enterId = 0;
    bool m_destroyed = false;
    eng::Life m_life;
};

// A control that knows its model and its view by type.
template <class Model, class View>
class ControlOf : public controlBase {
  public:
    Model& model() const { return static_cast<Model&>(*modelBase()); }
    View& view() const { return static_cast<View&>(*viewOf()); }
};

}  // namespace app
