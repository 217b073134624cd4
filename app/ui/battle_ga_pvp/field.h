#pragma once

#include <functional>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "app/ui/battle/role_animation.h"
#include "engine/ui/component.h"

namespace app::ui::battle_ga_pvp {

using battle::RoleAnimation;
using rules::RolePtr;
using Team = std::vector<RolePtr>;

// The wide battlefield that the player drags about: its ground and the figures of both camps, lines of power
// from the members to their leader. Points are those of the screen while it is not scrolled, y up.
class Field {
  public:
    // What the figures' skeletons tell.
    struct Listener {
        std::function<void(const RolePtr&, const eng::SkeletonEvent&)> event;
        std::function<void(const RolePtr&, const std::string& action)> complete;
    };
    Field(eng::Component& pane, Listener listener);

    eng::Node& getBContainer() const { return *m_container; }
    void setEnds(float left, float right);          // how far one may scroll
    void lookAt(float x, float seconds = 0) const;  // as near to the middle of the window as the ends allow

    RoleAnimation* getRoleAnimation(const RolePtr& role) const;  // null for one without a figure
    const RolePtr* findRole(const std::string& index) const;     // among the figures

    enum Kind { Own = RoleAnimation::Own, Ally = RoleAnimation::Ally, Enemy = RoleAnimation::Enemy };
    void createSingleRole(const RolePtr& role, Kind kind);  // who lives gets a figure, at its place
    void runToPlace(const RolePtr& role);                   // where the model already is
    void tick();                                            // figures of the fallen go

    void connectTeam(const Team& team);
    void disconnectTeam(int camp);

  private:
    struct Line {
        int camp;
        eng::Ref<eng::Node> node;
    };
    void addGround(int layer, float left, float right) const;
    void connect(const RolePtr& from, const RolePtr& to);
    eng::Vec2 boneOf(const RolePtr& role, const char* bone) const;

    eng::Scroll& m_scroll;
    float m_left = 0, m_right = 0;
    eng::Ref<eng::Node> m_container;
    Listener m_listener;
    std::map<std::string, eng::Ref<RoleAnimation>> m_roleList;
    std::vector<Line> m_roleLines;
};

}  // namespace app::ui::battle_ga_pvp
