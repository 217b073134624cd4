/*
 * Keeps count of the items used on a character ahead of the server's answer. `use` books an item
 * in the player's records and in the pending map; `send` moves that map into a request. The answer
 * either books later uses again on top of the fresh records or puts the sent counts back.
 * `m_sending` and `m_sendsRest` turn a `sendWaiting` during a request into one more send after it.
 * The callbacks hold shared pointers, so the object lives until it is answered.
 */
#include "app/ui/card/levelup/feeding.h"

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/toast.h"
#include "app/rules/growth.h"
#include "app/services/network_wrap.h"
#include "app/utils/timer_service.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::card::levelup {

// The item must be in the item table, as the result of the lookup is used directly.
double experienceOf(const std::string& item) {
    return rules::experienceFrom(config_tables->find<config::Item>(item)->use_effect,
                                 rules::LEVEL_EXPERIENCE);
}

void Feeding::use(const std::string& item, std::int64_t num) {
    add(item, num);
    gain(item, num);
    take(item, num);
}

void Feeding::gain(const std::string& item, std::int64_t num) const {
    Value record = game_data->player->getCardByID(Value(m_character));
    record.set("level_exp"_k, record.num("level_exp"_k) + experienceOf(item) * static_cast<double>(num));
}

void Feeding::take(const std::string& item, std::int64_t num) {
    Value held = game_data->player->getItemsData()[item];
    held.set("amount"_k, held.integer("amount"_k) - num);
}

// Runs after `send` has emptied the map, so what waits here came in during the request: with 3
// sent and 2 used since, the new records know of the 3 and these 2 are booked again.
void Feeding::countAgain(const Items& told) const {
    for (const auto& [item, num] : m_pending) {
        gain(item, num);
        // An item that wasn't told keeps its old record, which already lacks the use; taking it
        // again would count it twice.
        if (told.contains(item)) take(item, num);
    }
}

bool Feeding::hasOther(const std::string& item) const { return m_pending.size() > m_pending.count(item); }

void Feeding::send(Answered answered) {
    // With nothing waiting, `answered` is not called.
    if (m_pending.empty()) return;
    scheduler->unscheduleGlobal(m_idle);
    Value items = Value::map();
    for (const auto& [item, num] : m_pending) items.set(Key(item), num);
    m_sending = true;
    // Emptied before the request leaves, so that uses during it collect separately.
    const Items sent = std::exchange(m_pending, {});
    auto ended = [self = shared_from_this(), answered = std::move(answered)](bool good) {
        self->m_sending = false;
        if (answered) answered(good);
        if (std::exchange(self->m_sendsRest, false)) self->send();
    };
    auto request = std::make_shared<NetParams>("character_addexp",
                                               Value::map({{"config_id", m_character}, {"items", items}}),
                                               [self = shared_from_this(), sent, ended](const Value&) {
                                                   // Must come before `ended`, which may send the rest
                                                   // and so empty the map that is counted here.
                                                   self->countAgain(sent);
                                                   ended(true);
                                               });
    request->refused = [self = shared_from_this(), sent, ended](const Refusal& refusal) {
        addMoveTips(refusal.msg);
        self->takeBack(sent);
        ended(false);
    };
    // A plain pointer, since a request that held itself through its own callback would never be
    // freed.
    request->failed = [self = shared_from_this(), sent, request = request.get()] {
        self->takeBack(request->lost ? Items() : sent);  // it may have been done: the server's records tell
    };
    sendRequest(NOBODY, request);
}

void Feeding::takeBack(const Items& sent) {
    m_sending = false;
    if (m_ended) return network_wrap->catchUp();  // the player's state counts it as used
    // Added, not assigned, as the same item may wait again: 3 sent and 2 used since make 5.
    for (const auto& [item, num] : sent) m_pending[item] += num;
}

void Feeding::sendLater() {
    constexpr double pause = 1.5;
    // Each use restarts the pause, so a quick series goes out as one request.
    scheduler->unscheduleGlobal(m_idle);
    m_idle = scheduler->performWithDelayGlobal([self = shared_from_this()] { self->sendWaiting(); }, pause);
}

}  // namespace app::ui::card::levelup
