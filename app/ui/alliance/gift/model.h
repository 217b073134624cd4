#pragma once

#include <array>
#include <cstdint>
#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/rules/goods.h"
#include "app/services/data_base.h"

namespace app::ui::alliance::gift {

enum Tab { PACKS = 1, KINGS = 2 };  // what the gifts are for: a pack that was bought, a defeated king

// Every gift brings both of them to the alliance: they fill its treasure and raise the level of its gifts.
inline constexpr rules::Goods KEY_POINTS{rules::GOODS_TYPE::TYPE_GUILD_CURRENCY, rules::KEY_POINTS},
    GIFT_POINTS{rules::GOODS_TYPE::TYPE_GUILD_CURRENCY, rules::GIFT_POINTS};

struct Gift {
    enum Status { OPEN = 0, CLAIMED = 1, EXPIRED = 2 };

    Value instance_id;
    Row config;  // of "guild_gift"
    int status = OPEN;
    std::int64_t end = 0;  // of the server's time
    double create_time = 0;
    rules::Goods reward;  // what was in it

    std::int64_t left() const;
    // "+50": 0 the key points, 1 the gift points.
    std::string points(int which) const { return "+" + config["reward_common"_k][which][2].text(); }
    bool showsPoints() const { return status != OPEN && left() > 0; }
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    struct Bar {
        std::int64_t level = 0;
        double value = 0, max = 0;
    };
    Bar level;  // of the gifts
    Bar treasure;
    bool treasureReady = false;

    const std::vector<Gift>& gifts(Tab tab) const { return m_gifts[tab - 1]; }
    void initGameData(const Value& list);
    void expire();  // gifts whose time is over

  private:
    void onCreate() override { getData("guild_gift_list"); }
    void onEnter() override { initGameData(data()); }

    std::array<std::vector<Gift>, 2> m_gifts;
};

}  // namespace app::ui::alliance::gift
