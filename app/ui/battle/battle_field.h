#pragma once

#include <functional>
#include <map>
#include <string>
#include <vector>

#include "app/ui/battle/battle_utils.h"
#include "app/ui/battle/role_animation.h"
#include "engine/scene/render_node.h"
#include "engine/scene/shapes.h"

namespace app::ui::battle {

// The field of a battle on screen: scenery, fighters with their reflection or shadow, effects, and the dark
// that a skill spreads. Its points are those of the design, from the lower left; the camera moves and scales
// it as a whole.
class BattleField : public eng::Node {
  public:
    // The scenery is "ui_ef/battle/<scenery>_<n>", from the farthest layer to 1, which lies before everybody.
    BattleField(const std::string& scenery, int layers);

    // --- places
    static BattleUtils::Slots slots();  // three of each camp
    static eng::Vec2 centre();

    // --- fighters
    RoleAnimation& addRole(const RolePtr& role);  // where its model says
    RoleAnimation* find(std::string_view index) const;
    RoleAnimation* find(const RoleModel& role) const { return find(role.index); }
    void removeRole(std::string_view index);
    const std::map<std::string, eng::Ref<RoleAnimation>, std::less<>>& roles() const { return m_roles; }
    void setDepth(RoleAnimation& role, float y) const;  // of its place, for one that moves

    // --- effects that belong to nobody
    // False when it can't be shown. It goes by itself.
    bool addFieldEffect(const EffectPtr& effect, const std::vector<RolePtr>& targets);
    void cleanEffects();
    void clean();  // without fighters and effects

    // The layers of the land, the farthest first.
    const std::vector<eng::Ref<eng::Skeleton>>& scenery() const { return m_scenery; }

    // --- the dark of a skill: all but these fighters and the effects lie in it
    void addSkillGrayBg(const std::vector<std::string>& bright);
    void removeSkillGrayBg();

    void tick();  // in every slot of the battle's clock: takes away who has fallen and what is over
    void step(double seconds) override;

  private:
    void addScenery(const std::string& scenery, int layers);
    void reorder();
    void reflect(RoleAnimation& role);
    static eng::Vec2 getEffectPosByType(int type, const std::vector<RolePtr>& targets);

    eng::Ref<eng::Node> m_roleLayer, m_effectsAbove, m_effectsUnder;
    eng::Ref<eng::RenderNode> m_reflection;  // null on land, where fighters cast shadows
    eng::Ref<eng::ColorLayer> m_dark;
    std::map<std::string, eng::Ref<RoleAnimation>, std::less<>> m_roles;
    std::vector<eng::Ref<eng::Skeleton>> m_scenery;
    std::vector<eng::Ref<Animation>> m_effects;
    std::vector<std::string> m_bright;  // who stands before the dark
};

}  // namespace app::ui::battle
