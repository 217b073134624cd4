#pragma once

#include <cstdint>
#include <functional>

#include "app/frame/control_base.h"
#include "app/rules/goods.h"

namespace eng {
class Component;
}

// What the shops have in common.
namespace app::ui::shop {

// Buys for a price: crystal only after a question, and with a way to more where the player has too little.
// What was to be bought then waits for another tap.
void pay(controlBase& shop, const rules::Goods& price, std::function<void()> buy);
void askAndPay(controlBase& shop, const rules::Goods& price, std::function<void()> buy);  // always asks

void tellBought(const Value& reward);

void updateHud();  // what depends on the player's goods

// One thing flies from the middle of its cell to where it goes.
void flyFrom(const eng::Component& cell, const rules::Goods& goods);

// Counts down to the moment when a shop gets new goods.
class Restock {
  public:
    Restock(controlBase& shop, std::function<void(std::int64_t left)> show, std::function<void()> over)
        : m_shop(shop), m_show(std::move(show)), m_over(std::move(over)) {}

    void set(const Value& seconds);  // as the server tells it; none leaves it as it is
    void start();                    // shows it at once and then every second

  private:
    void tick();

    controlBase& m_shop;
    std::function<void(std::int64_t)> m_show;
    std::function<void()> m_over;
    std::int64_t m_left = 0;  // a second more than is shown next; 0: unknown
    int m_timer = 0;
};

}  // namespace app::ui::shop
