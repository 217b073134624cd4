#pragma once

#include <memory>
#include <vector>

#include "app/ui/card/roster.h"
#include "app/ui/card/skills.h"
#include "engine/ui/ui.h"

namespace app::ui::card {

// What there is to say of a character, beside its art. `equipLocked`: the player has no equipment slots yet.
class Panel {
  public:
    Panel(const eng::Component& screen, bool equipLocked);

    void show(const Entry& card);
    void showTalents() const;

  private:
    void showGrowth(const Entry& card);
    void showSkills(const Entry& card);
    void showEquipment(const Entry& card);
    void showFragments(const Entry& card);
    void showCombat() const;
    void showRaces() const;
    void showStars() const;

    eng::Ref<eng::Text> m_name, m_level, m_growth, m_fragment;
    eng::Ref<eng::Button> m_career, m_country, m_combat, m_starTip, m_skill;
    eng::Ref<eng::Widget> m_awake, m_star, m_levelUp, m_skillReady, m_equipReady;
    eng::Ref<eng::Widget> m_equipment;  // or what says when its slots open
    eng::Ref<eng::Component> m_stars;
    eng::Ref<eng::ProgressBar> m_exp, m_vigour;
    eng::Ref<eng::List> m_skills, m_slots;
    eng::Ref<eng::Picture> m_fragmentIcon;
    Entry m_card;  // the one shown
    std::vector<SkillEntry> m_skillList;
};

}  // namespace app::ui::card
