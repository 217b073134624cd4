#pragma once

#include <memory>
#include <optional>

#include "app/frame/view_base.h"
#include "app/ui/formation_mul/model.h"
#include "app/ui/formation_mul/slots.h"
#include "app/ui/formation_mul/target_panel.h"
#include "engine/ui/ui.h"

namespace app::ui::formation_mul {

// Teams and slots count from 1.
enum class Msg { ShowTeam = 1, RemoveTeam, TapCard, TapSlot, SwapSlots, Sorted };

class View : public PopOf<Model> {
  public:
    void showAll(Slots::Change change);  // as the model is
    void showCards();
    void showStrength();  // of the shown team, with its bonuses
    TargetPanel& target() { return *m_target; }

    // What the tutorial points at.
    eng::Ref<eng::Widget> card(int index) const { return m_cards->row(index); }
    eng::Ref<eng::Widget> fightButton() const { return m_fight; }

  private:
    void onCreate() override;
    void showTeam(int index, eng::Component& tab) const;
    void showCard(const CardEntry& card, eng::Component& row) const;

    eng::Ref<eng::List> m_cards;
    eng::Ref<eng::Component> m_fight;
    std::optional<Slots> m_slots;
    std::optional<TargetPanel> m_target;
};

}  // namespace app::ui::formation_mul
