#pragma once

#include <map>
#include <string>
#include <vector>

#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "app/ui/passed_seconds.h"

namespace app::ui::alliance::mine {

// A fort or flag on the world map.
struct Stronghold {
    Value place;  // its block; none while it isn't built
    std::string name;
    std::int64_t status = 0;
    double durability = 0, total_durability = 0;

    bool isPlaced() const { return !place.isNone(); }
    std::int64_t percent() const;
    static Stronghold read(const Value& record);
};

// What the alliance must reach before it may build a fort.
struct FortTerms {
    double members = 0, combat = 0;
};

// What the alliance holds on the map and what that brings: to itself, and to the player's own share, which
// grows while the screen is open.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    static constexpr int FORTS = 3;
    static constexpr int FIRST_RESOURCE = 9, RESOURCES = 4;  // currencies of the alliance

    Stronghold fort(int number) const;  // from 1
    static FortTerms termsOf(int fort);
    bool meets(const FortTerms& terms) const;
    std::vector<Stronghold> flags() const;
    double hourlyIncome(int currency) const;

    struct Share {
        rules::Goods goods;
        double amount = 0;
    };
    const std::vector<Share>& store() const { return m_store; }  // by currency
    bool hasStored() const;
    void tickDataResStore();
    void emptyStore();

  private:
    void onCreate() override { getData("guild_holy_land"); }
    void onEnter() override { initGameData(data()); }
    void initGameData(const Value& holyLand);

    std::vector<Share> m_store;
    PassedSeconds m_passed;
};

}  // namespace app::ui::alliance::mine
