#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/rules/battle/effect_model.h"
#include "app/rules/battle/role_model.h"
#include "app/ui/battle/animation.h"
#include "app/ui/battle/role_title.h"

namespace app::ui::battle {

using rules::BufferModel;
using rules::BufferPtr;
using rules::EffectModel;
using rules::EffectPtr;
using rules::RoleModel;
using rules::RolePtr;

// Shows one fighter: its skeleton, the title above it, numbers, effects. It brings the fighter back to its
// stand when an action is over, and changes the fighter's hit points as it shows them.
class RoleAnimation : public eng::Node {
  public:
    // Effects that lie before all fighters go to the second node, or onto the fighter itself.
    explicit RoleAnimation(RolePtr model, const eng::Ref<eng::Node>& effectLayerAboveRole = {});
    void destroy();    // with its effects, wherever they are
    void addShadow();  // on firm ground

    const RolePtr& model() const { return m_model; }

    void updatePosition();  // to where the model is; that is its home from now on
    void updateWidthAndHeight() { m_roleAni->updateWidthAndHeight(); }
    const eng::Ref<eng::Skeleton>& getSkeletonNode() const {
        return m_roleAni->skeleton();
    }                                // null without one
    eng::Vec2 getBulletPos() const;  // in the world
    // Where a bone is, in the world or in the space of `parent`.
    eng::Vec2 getSlotPosition(std::string_view name, const eng::Node* parent, eng::Vec2 otherwise) const;

    // --- actions
    bool hasAction(std::string_view name) const { return m_roleAni->findAnimation(name); }
    void birth(std::function<void()> then = {});  // comes onto the field; `then` may be called at once
    // One listener each. The first answers whether it has seen to what follows; else the fighter stands
    // again.
    void addCompleteListener(std::function<bool(const RolePtr&, const std::string& action)> listener) {
        m_complete = std::move(listener);
    }
    void addEndEventListener(std::function<void(const RolePtr&, const std::string& action)> listener) {
        m_end = std::move(listener);
    }
    void addUserEventListener(std::function<void(const RolePtr&, const eng::SkeletonEvent&)> listener) {
        m_event = std::move(listener);
    }
    void updateRythm();  // the battle's speed has changed
    double getTimeScale() const { return m_roleAni->getTimeScale(); }
    void setTimeScale(std::optional<double> scale = {});  // without one the battle's speed
    void setMix(const std::string& first, const std::string& second, float seconds) {
        m_roleAni->setMix(first, second, seconds);
    }

    // --- hit points, energy, title
    void changedCurrentHp(double value, int hitType = 0);  // negative: a hurt
    void updateEnergy() { m_title->showEnergy(m_model->getEnergyPercent()); }
    void setNameLabel(const std::string& text) { m_title->setName(text); }
    enum NameColor { Own = 0, Ally = 1, Enemy = 2 };
    void setNameLabelColorType(int type);
    void hideHpBar() { m_title->setBars(false, false); }
    void showHpBar() { m_title->setBars(true, false); }
    void setNameLayerVisible(bool visible) { m_title->setVisible(visible); }
    bool isNameLayerVisible() const { return m_title->visible(); }
    void addSpeech(const std::string& text) { m_title->addSpeech(text); }

    // --- buffs and effects
    void buffStateChange(bool isAdd, std::string_view buffName, const BufferPtr& buff = {});
    bool addEffect(
        const EffectPtr& effect);  // in place of one with the same id; false when it can't be shown
    bool removeEffect(const EffectPtr& effect);
    void removeEffectByEffectId(const std::string& id);

    // Once in every step of the owner's clock.
    void tick();
    // The owner may take the view away: its fighter has died, or the battle is over.
    void setWaitDelete(bool wait) { m_waitDelete = wait; }
    bool isWaitDelete() const { return m_waitDelete; }

  private:
    struct Effect {
        EffectPtr model;
        eng::Ref<Animation> node;
    };
    void createSkeleton();
    void createTitle();
    double hpShare() const;
    void completed(const std::string& action);
    void place(const Effect& effect);
    template <class Test>
    bool removeEffects(Test test);

    RolePtr m_model;
    std::weak_ptr<eng::Node> m_aboveRoles;
    eng::Ref<eng::Node> m_aniLayer;
    eng::Ref<Animation> m_roleAni;
    eng::Ref<RoleTitle> m_title;
    std::vector<Effect> m_effects;
    std::function<void()> m_born;
    std::function<bool(const RolePtr&, const std::string&)> m_complete;
    std::function<void(const RolePtr&, const std::string&)> m_end;
    std::function<void(const RolePtr&, const eng::SkeletonEvent&)> m_event;
    bool m_waitDelete = false, m_hasFallen = false;
};

}  // namespace app::ui::battle
