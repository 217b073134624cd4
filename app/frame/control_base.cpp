#include "app/frame/control_base.h"

#include "app/frame/root_controller.h"
#include "app/frame/screen_model.h"
#include "engine/base/context.h"
#include "engine/base/errors.h"

namespace app {

controlBase::controlBase() {
    on(Key(MSG_CLOSE), [this](const Value&) { closeView(); });
    keepNewest("update_tick"_k, "id"_k);  // each building tells every second how it stands
}

controlBase::~controlBase() = default;

const std::string& controlBase::name() const {
    static const std::string none;
    return m_model ? m_model->getName() : none;
}

void controlBase::openView(std::string_view name, Value params, Value alias, bool ismulity) {
    rootController->openView(name, std::move(params), std::move(alias), ismulity);
}

void controlBase::closeView() { rootController->destroy(shared_from_this()); }

void controlBase::closeView(std::string_view name, Value alias) {
    rootController->closeView(name, std::move(alias));
}

void controlBase::skipToView(std::string_view name, Value params) {
    rootController->skipToView(*this, name, std::move(params));
}

void controlBase::updateMsg(Key msg, Value data, std::string_view to, Value alias, bool immediately) {
    if (to.empty() || to == "this") return receive({msg, std::move(data)}, immediately);
    rootController->updateMsg(msg, std::move(data), to, std::move(alias), immediately, this);
}

int controlBase::setTimer(double interval, std::function<void(double)> onTimer) {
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

void controlBase::on(Key msg, std::function<void(const Value&)> handler) {
    m_handlers.insert_or_assign(msg, std::move(handler));
}

void controlBase::keepNewest(Key msg, Key idField) { m_keepNewest.insert_or_assign(msg, idField); }

void controlBase::onHandle(Key msg, const Value& data) {
    auto found = m_handlers.find(msg);
    if (found == m_handlers.end()) return;
    auto handler = found->second;  // it may name another one meanwhile
    handler(data);
}

void controlBase::start() {
    m_msg = std::make_shared<msgList<ScreenMessage>>();
    m_enterId = eng::context().scheduler->every(
        0, [this](double seconds) { tick(seconds); }, m_life.alive());
    onCreate();
}

void controlBase::receive(ScreenMessage message, bool immediately) {
    if (!m_msg) return;
    // The buildings' seconds would hold up, for many ticks, whatever a screen waits for.
    if (message.msg == "update_tick"_k && !m_handlers.contains(message.msg)) return;
    if (immediately) return handle(message);
    if (!joinsQueued(message)) m_msg->addMsg(std::move(message));
}

// Whether a message that waits already speaks for this one, too.
bool controlBase::joinsQueued(ScreenMessage& message) {
    const bool once = m_once.contains(message.msg);
    const auto newest = m_keepNewest.find(message.msg);
    if (!once && newest == m_keepNewest.end()) return false;
    for (ScreenMessage& queued : *m_msg) {
        if (queued.msg != message.msg) continue;
        if (once && queued.data == message.data) return true;
        if (once || !eng::sameId(queued.data[newest->second], message.data[newest->second])) continue;
        queued.data = std::move(message.data);
        return true;
    }
    return false;
}

void controlBase::handle(const ScreenMessage& message) {
    auto self = shared_from_this();  // a handler may close this very screen
    eng::guarded("message " + message.msg.toText() + " to " + name(),
                 [&] { onHandle(message.msg, message.data); });
}

void controlBase::tick(double seconds) {
    auto self = shared_from_this();
    tickTimers(seconds);
    if (!m_msg) return;
    if (auto message = m_msg->pop()) handle(*message);
}

void controlBase::tickTimers(double seconds) {
    if (m_timerList.empty()) return;
    auto timers = m_timerList;
    for (const auto& timer : timers) {
        if (timer->id == 0 || m_destroyed) continue;
        timer->time += seconds;
        if (timer->time < timer->inter) continue;
        double passed = timer->inter > 0 ? timer->inter : timer->time;
        timer->time -= passed;
        eng::guarded("timer of " + name(), [&] { timer->callFunc(passed); });
    }
}

}  // namespace app
