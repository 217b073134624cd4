#pragma once

#include "app/rules/game_day.h"
#include "devserver/world/world.h"

namespace dev {

// What begins anew on each day of the game:
//     Daily<int> bought;  ++bought.today(world);
template <class T>
class Daily {
  public:
    T& today(const World& world) {
        if (world.second() >= m_ends) m_value = {}, m_ends = app::rules::nextDay(world.second());
        return m_value;
    }

  private:
    T m_value{};
    std::int64_t m_ends = 0;
};

}  // namespace dev
