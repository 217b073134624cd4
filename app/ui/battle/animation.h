#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <string_view>

#include "app/rules/battle/animation_model.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::battle {

using ModelPtr = std::shared_ptr<rules::AnimationModel>;

// Shows an animated model: loads its skeleton and plays whatever its state names. Without a skeleton it is
// empty, and the model says why.
class Animation : public eng::Node {
  public:
    explicit Animation(ModelPtr model);
    ~Animation() override;
    void destroy();

    const ModelPtr& model() const { return m_model; }
    const eng::Ref<eng::Skeleton>& skeleton() const { return m_skeleton; }  // null without one

    bool findAnimation(std::string_view name) const { return m_skeleton && m_skeleton->has(name); }
    // Whether it started. In place of an action that is missing the model takes its substitute, or stands.
    bool playAction(const std::string& name, bool loop = false, int track = 0);

    void setTimeScale(double scale = 1);
    double getTimeScale() const { return m_skeleton ? m_skeleton->timeScale() : 1; }
    // How long two actions blend into each other, whichever comes first; 0 unless set.
    void setMix(const std::string& first, const std::string& second, float seconds);
    void pause() const;
    void resume() const;
    void updateWidthAndHeight();  // tells the model how large the skeleton is as it stands now

    // One listener each.
    using ActionListener = std::function<void(const std::string& action)>;
    void addCompleteListener(ActionListener listener) { m_complete = std::move(listener); }
    void addEndListener(ActionListener listener) { m_end = std::move(listener); }  // replaced or stopped
    void addUserEventListener(std::function<void(const eng::SkeletonEvent&)> listener) {
        m_event = std::move(listener);
    }

    // Both files of a skeleton, without their endings: that of the language, of the default one, or the plain
    // one. Empty when there is none.
    static std::string retriveAnimationPath(std::string_view fileName);

  private:
    bool stateChange(std::optional<bool> isPersist);
    void listen();

    ModelPtr m_model;
    eng::Ref<eng::Skeleton> m_skeleton;
    std::map<std::pair<std::string, std::string>, float> m_mixes;
    ActionListener m_complete, m_end;
    std::function<void(const eng::SkeletonEvent&)> m_event;
};

// The sound of an event named "sound"; false for any other event.
bool playBattleSound(const eng::SkeletonEvent& event);

}  // namespace app::ui::battle
