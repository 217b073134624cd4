#include "app/ui/card/levelup/feeding.h"

#include "app/frame/toast.h"
#include "app/services/network_wrap.h"
#include "app/utils/timer_service.h"

namespace app::ui::card::levelup {

bool Feeding::hasOther(const std::string& item) const { return m_pending.size() > m_pending.count(item); }

void Feeding::send(Answered answered) {
    if (m_pending.empty()) return;
    scheduler->unscheduleGlobal(m_idle);
    Value items = Value::map();
    for (const auto& [item, num] : m_pending) items.set(Key(item), num);
    m_sending = true;
    const Items sent = std::exchange(m_pending, {});
    auto request = std::make_shared<NetParams>(
        "character_addexp", Value::map({{"config_id", m_character}, {"items", items}}),
        [self = shared_from_this(), sent, answered = std::move(answered)](const Value& answer) {
            self->m_sending = false;
            const bool good = answer.integer("status"_k) == 0;
            if (!good) {
                addMoveTips(answer.text("msg"_k));
                self->takeBack(sent);
            }
            if (answered) answered(good);
            if (std::exchange(self->m_sendsRest, false)) self->send();
        });
    request->returnFlag = true;
    request->failed = [self = shared_from_this(), sent] { self->takeBack(sent); };
    sendRequest(NOBODY, request);
}

void Feeding::takeBack(const Items& sent) {
    m_sending = false;
    for (const auto& [item, num] : sent) m_pending[item] += num;
}

void Feeding::sendLater() {
    constexpr double pause = 1.5;
    scheduler->unscheduleGlobal(m_idle);
    m_idle = scheduler->performWithDelayGlobal([self = shared_from_this()] { self->sendWaiting(); }, pause);
}

}  // namespace app::ui::card::levelup
