#pragma once

#include "app/rules/wanderer.h"
#include "app/ui/mine/temple/model.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::mine::temple {

// A figure with its name's light, as it floats around a temple.
eng::Ref<eng::Skeleton> runeFigure(const Row& rune);

// One place around a temple, as it shows: a monster that wanders, or a rune that somebody may gather.
class Slot {
  public:
    Slot(eng::Ref<eng::Component> component, PositionRef position, std::function<void()> clicked);

    void refresh();
    void setGathering(bool gathers);  // a bar that fills
    void tick();                      // of the monsters, see Wanderer
    void release() { m_wanderer.release(); }
    void settle();  // where it stands now, as the window's size has changed
    const eng::Ref<eng::Component>& component() const { return m_component; }

  private:
    void makeFigure();

    eng::Ref<eng::Component> m_component;
    PositionRef m_position;
    eng::Ref<eng::Skeleton> m_figure, m_rally;
    rules::Wanderer m_wanderer;
    bool m_isRune = false;
    eng::TimerId m_gathering = 0;
};

}  // namespace app::ui::mine::temple
