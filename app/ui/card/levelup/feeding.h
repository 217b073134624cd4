#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>

#include "app/game_context.h"
#include "engine/base/scheduler.h"

namespace app::ui::card::levelup {

double experienceOf(const std::string& item);  // that one of it gives

// What a character has been given and the server has not heard of yet. Single uses count for the player at
// once and are told together, after a pause or with the next use that can't wait. It outlives the screen that
// closes meanwhile.
class Feeding : public std::enable_shared_from_this<Feeding> {
  public:
    explicit Feeding(std::string character) : m_character(std::move(character)) {}

    void use(const std::string& item, std::int64_t num);  // also in the player's state
    void add(const std::string& item, std::int64_t num) { m_pending[item] += num; }  // not before the answer
    bool hasOther(const std::string& item) const;  // something else than this waits

    // Tells all that waits. A failed answer is shown, and what was told waits again.
    using Answered = std::function<void(bool good)>;
    void send(Answered answered = {});
    void sendLater();  // after a while without another use
    // At once, or with the answer that is under way.
    void sendWaiting() { m_sending ? void(m_sendsRest = true) : send(); }
    // The player has left: what waits is told, and what the server doesn't take is given up.
    void end() {
        m_ended = true;
        sendWaiting();
    }

  private:
    using Items = std::map<std::string, std::int64_t>;  // counts by item
    void takeBack(const Items& sent);
    void gain(const std::string& item, std::int64_t num) const;
    static void take(const std::string& item, std::int64_t num);
    // The new records of the character and of the items that were told don't know what has been used since.
    void countAgain(const Items& told) const;

    std::string m_character;
    Items m_pending;
    bool m_sending = false, m_sendsRest = false, m_ended = false;
    eng::TimerId m_idle{};
};

}  // namespace app::ui::card::levelup
