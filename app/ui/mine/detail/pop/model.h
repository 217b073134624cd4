#pragma once

#include "app/rules/alliance.h"
#include "app/rules/goods.h"
#include "app/services/data_base.h"
#include "app/ui/mine/place.h"
#include "app/ui/passed_seconds.h"

namespace app::ui::mine::detail::pop {

// What the player would build on a free block. Also the places in the menu, from 1.
enum class Choice { Flag = 1, Fort = 2 };

// The flag, the fort or the monsters on a block. The record is shared with the window of its garrison.
class Model : public dataBase {
  public:
    Value blockId() const { return params()["block"_k]; }
    const Value& building() const { return m_building; }
    int status() const { return m_building.integer("status"_k); }
    bool isFort() const { return m_building.integer("is_fort"_k) == 1; }
    bool showsFort() const;  // that stands there, or that the player would build on free land
    rules::Side side() const;
    std::int64_t ownLevel() const { return m_building.integer("role_guild_level"_k); }  // in the alliance
    bool isOfficial() const { return ownLevel() >= rules::OFFICIAL_LEVEL::OFFICIAL; }
    rules::PlaceState state() const;

    void update(const Value& fields);  // as the push channel sent them
    void askAnew(std::function<void(const Value& building)> came);
    // Brings the record up to now. False when the building is finished or gone.
    bool tick();

    Choice choice() const { return m_choice; }
    void choose(Choice choice) { m_choice = choice; }
    Value buildingCost() const;  // a list of {type, id, count, whether there is enough}
    std::string unmetCondition() const;

    rules::Goods repairCost(bool byAlliance) const;
    double repairCooldown() const;  // seconds, 0 when it is over
    int notice() const;             // the row of that table with the rules
    std::string targetName() const;

  private:
    void onCreate() override { getData("list_block_building", Value::map({{"block_id", blockId()}})); }
    void onEnter() override;
    void earnScores(double seconds);

    Value m_building;
    PassedSeconds m_passed;
    Choice m_choice = Choice::Flag;
};

}  // namespace app::ui::mine::detail::pop
