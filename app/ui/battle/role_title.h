#pragma once

#include <string>

#include "app/rules/battle/role_model.h"
#include "app/ui/battle/buff_pool.h"
#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace app::ui::battle {

// What stands above a fighter: bars of hit points and energy, name, icons of its buffs.
class RoleTitle : public eng::Node {
  public:
    explicit RoleTitle(const rules::RoleModel& role);

    // Shares from 0 to 1. A change shows at once; the bar behind follows a little later.
    void startHp(double share) {
        showHp(share);
        m_hpEase->setAmount(static_cast<float>(share));
    }
    void showHp(double share) { m_hp->setAmount(static_cast<float>(share)); }
    void changeHp(double share);
    void showEnergy(int percent) { m_energy->setAmount(static_cast<float>(percent) / 100); }
    void setBars(bool hp, bool energy);

    void setName(const std::string& name) { m_name->setText(name); }
    void setNameColors(eng::Color text, eng::Color outline);
    void addSpeech(const std::string& text);

    BuffPool& buffs() { return *m_buffs; }

  private:
    eng::Ref<eng::Node> m_hpBars, m_energyBars;
    eng::Ref<eng::FillSprite> m_hpEase, m_hp, m_energy;
    eng::Ref<eng::Label> m_name;
    eng::Ref<BuffPool> m_buffs;
    eng::Ref<eng::Node> m_speech;
};

}  // namespace app::ui::battle
