#pragma once

#include <cstdint>
#include <optional>
#include <string>
#include <vector>

#include "app/game_context.h"

namespace app {

struct LimitGift {
    std::string id;
    std::int64_t endtime = 0;
    Value reward;
};

// Its button in the town's side column.
struct LimitGiftButton {
    std::string icon, title, screen;
    int number = 0, id = 0;
    LimitGift params;
    int style = 1;
    std::string type = "LimitGift";
};

// Offers for a limited time and those that still wait to pop up. No screen shows them yet.
class LimitGiftData {
  public:
    void setLimitGifts(const Value& gifts);  // id → {end_time, reward}
    void addGifts(const Value& gifts);       // those not known yet
    void removeGifts(const Value& ids);
    const std::vector<LimitGift>& getLimitGifts() const { return showGifts; }

    void pushToShowStack(const LimitGift& gift);  // once each
    std::optional<LimitGift> popFromShowStack();  // the newest
    std::vector<LimitGiftButton> getShowConfigs() const;

  private:
    bool add(const Value& gifts);
    static void announce();

    std::vector<LimitGift> showGifts;
    std::vector<LimitGift> waitShowGift;
};

}  // namespace app
