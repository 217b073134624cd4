/*
 * Runs a screen's messages and timers from one tick. start() makes the queue and registers the
 * tick; receive() handles a message at once, keeps it as the newest state of its id, or queues it.
 * A tick runs the timers, then one queued message, then the waiting states. handle() marks the
 * screen as the acting one and passes the message to onHandle(), which looks up what on() has
 * stored. Without m_msg, before start() or after the end, messages are dropped.
 */
#include "app/frame/control_base.h"

#include "app/frame/acting.h"
#include "app/frame/root_controller.h"
#include "app/frame/screen_model.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace app {

controlBase::controlBase() {
    on(MSG_CLOSE, [this] { closeView(); });
}

controlBase::~controlBase() = default;

const std::string& controlBase::name() const {
    static const std::string none;
    return m_model ? m_model->getName() : none;
}

void controlBase::openView(std::string_view name, Value params, Value alias, bool ismulity) {
    rootController->openView(name, std::move(params), std::move(alias), ismulity, this);
}

void controlBase::closeView() { rootController->destroy(shared_from_this()); }

void controlBase::closeView(std::string_view name, Value alias) {
    rootController->closeView(name, std::move(alias));
}

void controlBase::replaceBy(std::string_view name, Value params) {
    closeView();
    openView(name, std::move(params));
}

void controlBase::skipToView(std::string_view name, Value params) {
    rootController->skipToView(*this, name, std::move(params));
}

void controlBase::updateMsg(MsgKey msg, Value data, std::string_view to, Value alias, bool immediately) {
    if (to.empty() || to == "this") return receive({msg, std::move(data)}, immediately);
    rootController->updateMsg(msg, std::move(data), to, std::move(alias), immediately, this);
}

int controlBase::setTimer(double interval, std::function<void(double)> onTimer) {
    // Takes the lowest free number: with 1 and 3 in use it gives 2. An id can thus come back after
    // its removal, and 0 stays free as the mark of a removed timer.
    int id = 1;
    auto taken = [&](const auto& timer) { return timer->id == id; };
    while (std::any_of(m_timerList.begin(), m_timerList.end(), taken)) ++id;
    m_timerList.push_back(std::make_shared<Timer>(Timer{id, 0, interval, std::move(onTimer)}));
    return id;
}

void controlBase::removeTimer(int id) {
    std::erase_if(m_timerList, [&](const auto& timer) {
        if (timer->id != id) return false;
        timer->id = 0;  // a tick that is under way passes it over
        return true;
    });
}

void controlBase::after(double seconds, std::function<void()> callback) {
    eng::context().scheduler->after(seconds, std::move(callback), m_life.alive());
}

Value controlBase::callbackOf(std::function<void()> call) const {
    return Value::Function([alive = m_life.alive(), call = std::move(call)](const Value&) {
        if (alive) call();
        return Value();
    });
}

void controlBase::on(MsgKey msg, std::function<void(const Value&)> handler) {
    m_handlers.insert_or_assign(msg, std::move(handler));
}

void controlBase::on(MsgKey msg, std::function<void()> handler) {
    on(msg, [handler = std::move(handler)](const Value&) { handler(); });
}

void controlBase::onHandle(Key msg, const Value& data) {
    auto found = m_handlers.find(msg);
    if (found == m_handlers.end()) return;
    auto handler = found->second;  // it may name another one meanwhile
    handler(data);
}

void controlBase::start() {
    // Must exist before onCreate(), or messages that it posts to this screen would be dropped.
    m_msg = std::make_shared<msgList<ScreenMessage>>();
    m_enterId = eng::context().scheduler->every(
        0, [this](double seconds) { tick(seconds); }, m_life.alive());
    onCreate();
}

void controlBase::receive(ScreenMessage message, bool immediately) {
    if (!m_msg) return;
    // The mark is taken on now, since a queued message is handled after the sender's Acting has
    // ended.
    message.byItself |= Acting::byItself();
    if (immediately) return handle(message);
    if (auto state = m_keepNewest.find(message.msg); state != m_keepNewest.end()) {
        // Copied out first, because the message that holds it is moved in the next call.
        const Value of = message.data[state->second];
        return receiveState(std::move(message), of);
    }
    if (!m_once.contains(message.msg) || !isQueued(message)) m_msg->addMsg(std::move(message));
}

bool controlBase::isQueued(const ScreenMessage& message) {
    return std::any_of(m_msg->begin(), m_msg->end(), [&](const ScreenMessage& queued) {
        return queued.msg == message.msg && queued.data == message.data;
    });
}

void controlBase::receiveState(ScreenMessage message, const Value& of) {
    if (!m_msg) return;
    auto told = std::ranges::find_if(m_states, [&](const State& state) {
        return state.message.msg == message.msg && eng::sameId(state.of, of);
    });
    // A newer state takes over the place of the older one, so states are handled in the order in
    // which each was first told.
    if (told == m_states.end())
        m_states.push_back({of, std::move(message)});
    else
        told->message = std::move(message);
}

void controlBase::handle(const ScreenMessage& message) {
    if (m_turns.contains(message.msg)) {
        // Moves the turn to the end, one entry for each message, before the handler runs and may
        // close the screen.
        std::erase_if(m_model->m_turns, [&](const ScreenMessage& turn) { return turn.msg == message.msg; });
        m_model->m_turns.push_back(message);
    }
    const Acting acting(shared_from_this(), message.byItself);  // a handler may close this very screen
    eng::guarded("message " + message.msg.toText() + " to " + name(),
                 [&] { onHandle(message.msg, message.data); });
}

void controlBase::tick(double seconds) {
    // Keeps the control alive until the tick is over, even if a timer or handler closes the
    // screen.
    auto self = shared_from_this();
    tickTimers(seconds);
    if (!m_msg) return;
    if (auto message = m_msg->pop()) handle(*message);
    // How things stand waits for nobody and keeps nobody waiting.
    for (const State& state : std::exchange(m_states, {}))
        if (m_msg) handle(state.message);
}

void controlBase::tickTimers(double seconds) {
    if (m_timerList.empty()) return;
    const Acting acting(shared_from_this(), true);
    // A copy, since callbacks may add or remove timers; one added here first counts in the next
    // tick.
    auto timers = m_timerList;
    for (const auto& timer : timers) {
        if (timer->id == 0 || m_destroyed) continue;
        timer->time += seconds;
        if (timer->time < timer->inter) continue;
        // With an interval of 1, a time of 2.5 gives one call with 1 and leaves 1.5 for the next
        // tick. Interval 0 passes on all the time gathered.
        double passed = timer->inter > 0 ? timer->inter : timer->time;
        timer->time -= passed;
        eng::guarded("timer of " + name(), [&] { timer->callFunc(passed); });
    }
}

}  // namespace app
