#pragma once

#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "app/ui/hot_springs/bather.h"

namespace app::ui::hot_springs::treat {

// One character, and what its recovery takes.
class Model : public dataBase {
  public:
    const Bather& bather() const { return m_bather; }
    void take(const Value& record) { m_bather.take(record); }
    void askPrice(std::function<void()> came);
    bool bathes() const { return params().integer("t_type"_k) == 1; }
    int stratum() const { return m_answer.integer("stratum"_k); }

    std::int64_t missing() const;  // whole points, at least one
    std::vector<rules::Goods> costs(std::int64_t points) const;
    std::int64_t seconds(std::int64_t points) const;
    std::int64_t priceAtOnce(std::int64_t points) const;  // in crystal
    bool canPay(std::int64_t points) const;

    // For a price that the player has confirmed it is over at once.
    void soak(std::int64_t points, std::optional<std::int64_t> price, std::function<void()> done,
              std::function<void()> failed);

  private:
    void onCreate() override;
    void onEnter() override;
    Value question() const;

    Bather m_bather;
    Value m_answer;
    std::vector<rules::Goods> m_pointCosts;
};

}  // namespace app::ui::hot_springs::treat
