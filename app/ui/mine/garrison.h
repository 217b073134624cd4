#pragma once

#include "app/services/data_base.h"
#include "app/ui/idol/members_view.h"

// The windows of the garrisons of flags and forts, and of temples.
namespace app::ui::mine {

class GarrisonModel : public dataBase {
  public:
    Value block() const { return params()["block"_k]; }
    const Value& building() const { return m_building; }
    void setBuilding(const Value& building) { m_building = building; }
    // The window below holds the same record and opens this one with it again.
    void wish(const Value& races) { m_building.set("suggest_cnt"_k, races); }

    int status() const { return m_building.integer("status"_k); }
    bool isTemple() const;
    bool rises() const;  // a flag or fort that is being built
    int cardsIn() const;
    int limit() const;  // of cards
    bool mayJoin() const;
    bool mayWish() const;  // for races: who heads the garrison, and officials

  private:
    void onEnter() override { m_building = params()["buildingData"_k]; }

    Value m_building;
};

class GarrisonView : public idol::GaAndSupportParentView {
  public:
    void updateBuilding();
    void tick();

  private:
    const GarrisonModel& model() const { return static_cast<const GarrisonModel&>(*modelBase()); }
    void onCreate() override;
    void showPlace();
    void renderMember(int index, eng::Component& row) override;
    void showScore(const Value& member, eng::Component& row) const;

    eng::Ref<eng::Component> m_title;
};

Screen garrisonScreen();

}  // namespace app::ui::mine
