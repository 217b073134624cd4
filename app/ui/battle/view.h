#pragma once

#include <functional>
#include <map>
#include <string>

#include "app/frame/view_base.h"
#include "app/ui/battle/battle_field.h"
#include "app/ui/battle/camera.h"
#include "app/ui/battle/model.h"
#include "engine/ui/button.h"
#include "engine/ui/text.h"

namespace app::ui::battle {

// The widgets of a battle over its field. A battle with a layout of its own derives from it and calls
// createField and initSpeedButton in its own onCreate.
class battleView : public SceneOf<battleModel> {
  public:
    BattleField& field() const { return *m_field; }
    Camera& camera() { return m_camera; }
    RoleAnimation* getRoleAnimation(const RoleModel& role) const { return m_field->find(role); }

    // Places the fighters; `createEnd` runs once all have come onto the field. A battle of several records
    // may put a fighter that is still there in the place of its record.
    virtual void createRoles(BattleUtils::Roles& roles, std::function<void()> createEnd);
    virtual void setRound(int round, int most);
    virtual void refreshConditionStar(const Value& conditions) {}  // condition → whether it is met so far

  protected:
    void onCreate() override;
    void onEnter() override;
    void onDestroy() override;

    void createField(const std::string& scenery, int layers);
    void initSpeedButton(const eng::Ref<eng::Button>& btnSpeed);
    RoleAnimation& createRoleAnimation(const RolePtr& role);  // and lets the control hear it

  private:
    void setSpeed(int level);

    eng::Ref<BattleField> m_field;
    Camera m_camera;
    eng::Ref<eng::Text> m_round;
    eng::Ref<eng::Button> m_btnSpeed;
    int m_speed = 1;
};

}  // namespace app::ui::battle
