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
    auto request = std::make_shared<NetParams>(
        "character_addexp", Value::map({{"config_id", m_character}, {"items", items}}),
        [self = shared_from_this(), sent = std::exchange(m_pending, {}),
         answered = std::move(answered)](const Value& answer) {
            self->m_sending = false;
            const bool good = answer.integer("status"_k) == 0;
            if (!good) {
                addMoveTips(answer.text("msg"_k));
                for (const auto& [item, num] : sent) self->m_pending[item] += num;
            }
            if (answered) answered(good);
        });
    request->returnFlag = true;
    sendRequest(request);
}

void Feeding::sendLater() {
    constexpr double pause = 1.5;
    scheduler->unscheduleGlobal(m_idle);
    m_idle = scheduler->performWithDelayGlobal([self = shared_from_this()] { self->sendWaiting(); }, pause);
}

}  // namespace app::ui::card::levelup
