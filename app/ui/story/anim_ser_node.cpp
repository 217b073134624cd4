// An animation over the scene, mostly one that plays once.
#include "app/frame/toast.h"
#include "app/ui/story/nodes.h"
#include "app/ui/ui_effect.h"
#include "app/utils/game_sound.h"
#include "app/utils/log.h"
#include "engine/base/format.h"
#include "engine/scene/action.h"

namespace app::ui::story {

namespace {

constexpr float APPEARS = 0.2f;
constexpr double AFTERWARDS = 0.1;

// execute() builds and shows the animation, and executeAction() then ties the story's lock to its
// end. Without a lock the animation simply stays, and changeAnimAction() can switch what it plays.
class AnimSerNode : public SerNode {
  public:
    void execute(const Value& data) override {
        // A second execute() replaces the animation, so the former one has to go first.
        if (m_animation) m_animation->dispose();
        const std::string path = data.text("path"_k, "story/character/"), anim = data.text("anim"_k);
        const std::string action = data.text("action"_k, "wait");
        m_animation = createAnim(anim, {}, {}, path);
        if (m_animation && !m_animation->play(action, data.boolean("isLoop"_k, true))) {
            const std::string problem =
                eng::formatText("animation:%s cannot found action:%s", {anim, action});
            log::error("%s", {problem});
            showFault(problem);
            // Clearing it here also keeps the lock off and ends execute() before anything is
            // added.
            m_animation = nullptr;
        }
        // What has nothing to show must not hold the story up.
        lock = m_animation && data.boolean("lock"_k);
        if (!m_animation) return;
        const Value& at = data["position"_k];
        // Without a position the animation stands in the middle of the node.
        m_animation->setPosition(static_cast<float>(at.num("x"_k, size().width / 2)),
                                 static_cast<float>(at.num("y"_k, size().height / 2)));
        m_animation->setOpacity(0);
        m_animation->run(eng::fadeIn(APPEARS));
        add(m_animation);
    }

    double executeAction(std::function<void()> unlock) override {
        if (!lock) return 0;
        // The story goes on 0.1 seconds after the animation completes. unlock() is called before
        // dispose(), while this node is still in place.
        m_animation->onComplete([this, unlock = std::move(unlock)](const eng::SkeletonReport&) {
            after(AFTERWARDS, [this, unlock] {
                unlock();
                dispose();
            });
        });
        return 0;
    }

    bool changeAnimAction(std::string_view action) override {
        if (!m_animation || !m_animation->has(action)) return false;
        // An action that is already playing is not started again, but the answer is still true.
        if (m_animation->playing() != action) m_animation->play(action, true);
        return true;
    }

  private:
    eng::Ref<eng::Skeleton> m_animation;
};

}  // namespace

eng::Ref<SerNode> createAnimSerNode() { return eng::make<AnimSerNode>(); }

}  // namespace app::ui::story
