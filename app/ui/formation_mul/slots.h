#pragma once

#include <array>
#include <functional>

#include "app/ui/battle/role_animation.h"
#include "app/ui/formation_mul/model.h"
#include "engine/ui/ui.h"

namespace app::ui::formation_mul {

// The places of the shown team: each character stands on its own and can be dragged to another.
class Slots {
  public:
    struct Events {
        std::function<void(int slot)> tapped;
        std::function<void(int from, int to)> dropped;
    };
    Slots(const eng::Component& layout, Events events);

    enum class Change { None, Moves };  // whether the places glide to where they are needed
    void show(const Model& model, Change change);

  private:
    struct Slot {
        eng::Ref<eng::Component> item;
        eng::Vec2 home;         // where it stands without a finger on it
        std::string character;  // whose figure it holds
        eng::Ref<battle::RoleAnimation> figure;
        eng::Ref<eng::Node> silhouette;  // of somebody whom this client doesn't know
    };
    void showCard(Slot& slot, const std::string& character, const CardEntry* card);
    void showFigure(Slot& slot, const std::string& character, bool known);
    void place(int open, Change change);
    void dragged(int from);

    std::array<Slot, rules::Formation::SLOTS> m_slots;
    std::array<eng::Vec2, rules::Formation::SLOTS> m_places;  // by the layout
    Events m_events;
};

}  // namespace app::ui::formation_mul
