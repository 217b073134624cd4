#pragma once

#include <functional>
#include <vector>

#include "app/ui/battle/role_animation.h"

namespace app::ui::battle {

// Moves and scales the layer of a battle, so that a skill is seen close by, and brings it back to rest: in
// the middle of the screen, at its own size. A callback is dropped when the layer's actions are stopped.
class Camera {
  public:
    // Finds the view of a fighter; null for one that has none any more.
    using FindView = std::function<RoleAnimation*(const RoleModel&)>;
    void init(const eng::Ref<eng::Node>& battleLayer, FindView getRoleAnimation);

    void resetCamera(std::function<void()> then = {});
    void cameraFocus(const RoleModel& caster, const std::vector<RolePtr>& targets,
                     std::function<void()> then = {});
    void cameraFollowNearAttackJump(float seconds, std::function<void()> then);  // when the jump has landed

    // While somebody is followed, every tick keeps the distance that it had to the layer.
    void cameraFollow(const eng::Ref<RoleAnimation>& target);
    void cameraUnFollow() { m_trackTarget.reset(); }
    void tick();

    struct Frame {
        eng::Rect box;
        float scale = 1;
    };
    Frame getFightMinBoundingBox(const RoleModel& caster, const std::vector<RolePtr>& targets) const;
    static bool isLeft(const RoleModel& role) { return !role.facesLeft(); }

  private:
    std::weak_ptr<eng::Node> m_layer;
    FindView m_getRoleAnimation;
    std::weak_ptr<RoleAnimation> m_trackTarget;
    float m_trackOriX = 0;
};

}  // namespace app::ui::battle
