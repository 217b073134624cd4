#pragma once

#include <functional>
#include <memory>
#include <string>

#include "engine/skeleton/skeleton.h"
#include "engine/ui/component.h"

namespace app::ui::card {

// Where a drag over the art leads: to the character before, to the next one, or nowhere. It has to be long
// enough and nearly level.
int stepOfSwipe(eng::Vec2 drag);
bool followsFinger(eng::Vec2 drag);

// The live art of a character. A swipe brings in the one before or behind it.
class Art {
  public:
    Art(const eng::Ref<eng::Component>& area, std::function<void(int step)> swiped);

    // The former one leaves to the other side as the new one comes in.
    void show(const std::string& animation, int step);
    bool switching() const { return m_switching; }
    // What holds the figure, to be lent to another screen. Its feet stand there.
    const eng::Ref<eng::Component>& holder() const { return m_holder; }

  private:
    void listen();

    eng::Ref<eng::Component> m_area, m_holder;
    std::function<void(int)> m_swiped;
    std::string m_animation;
    eng::Ref<eng::Skeleton> m_figure;
    bool m_switching = false;
};

// The same character as it fights, small. It does one thing after the other, and the next one when tapped.
class Fighter {
  public:
    explicit Fighter(eng::Ref<eng::Component> holder) : m_holder(std::move(holder)) {}

    void show(const std::string& animation);
    void next();

  private:
    void play(const char* action);

    eng::Ref<eng::Component> m_holder;
    eng::Ref<eng::Skeleton> m_figure;
    std::string m_animation;
    std::ptrdiff_t m_action = 0;
};

}  // namespace app::ui::card
