#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "engine/scene/node.h"
#include "engine/skeleton/player.h"

namespace eng {

using SkeletonEvent = Rig::Event;  // name, integer, number, text

struct SkeletonOptions {
    std::string atlas;  // of another skeleton: its path without the ending
    float scale = 1;    // apart from that of the node
};

// A figure that moves: bones with pictures, played by named animations. It has no size of its own; its origin
// is that of its bones. Screens move on when an animation ends, so nothing that is missing leaves anybody
// waiting: without its file a skeleton is empty, and an animation that is not there completes in the next
// frame.
class Skeleton : public Node {
  public:
    // By the path of its file without the ending: "anim_effect/loading1". What is missing or broken is told
    // once with its name and gives an empty skeleton.
    static Ref<Skeleton> load(std::string_view path, const SkeletonOptions& options = {});
    explicit Skeleton(std::shared_ptr<const Rig> rig, float scale = 1);

    bool empty() const { return m_rig->bones.empty(); }
    bool has(std::string_view animation) const { return m_rig->animation(animation); }

    // --- playing ----------------------------------------------------------------------------------------
    // From its start and the set-up pose, in place of what the track played. False when there is no such
    // animation: then the track goes on as it was.
    bool play(std::string_view animation, bool loop = false, int track = 0);
    // Once. `ended` is called once: when it is through, or before that when it is replaced or stopped.
    bool play(std::string_view animation, Handler<> ended, int track = 0);
    // After the present round of the track, at once on an idle one.
    bool queue(std::string_view animation, bool loop = false, int track = 0);
    void stop(int track);
    void stopAll();  // back to the set-up pose

    std::string playing(int track = 0) const;  // also while it holds its last pose; "" for none
    float time(int track = 0) const;           // seconds into the present round
    void setTime(float seconds, int track = 0);
    void advance(float seconds);  // by hand; time scale and pause do not count
    void setTimeScale(float scale) { m_timeScale = std::max(0.f, scale); }
    float timeScale() const { return m_timeScale; }
    void setPaused(bool paused) { m_paused = paused; }
    void setFade(float seconds) { m_player.setFade(seconds); }  // from one animation into the next
    // Stands still as the animation is at that time.
    bool poseAt(std::string_view animation, float seconds);

    // --- reports: each setter replaces the former listener ------------------------------------------------
    void onComplete(Handler<const SkeletonReport&> listener);  // of every round
    void onEnd(Handler<const SkeletonReport&> listener);       // replaced or stopped
    void onEvent(Handler<const SkeletonEvent&> listener);

    // --- places -------------------------------------------------------------------------------------------
    // A node that moves, turns and fades with a slot and is drawn in its place, for anything to be added to,
    // widgets too. Where there is no such slot that is told once, and the node stays at the origin.
    enum class Side { Above, Below };  // of the slot's own picture
    Ref<Node> slot(std::string_view name, Side side = Side::Above);
    bool hasSlot(std::string_view name) const { return m_rig->slot(name) != Rig::NONE; }
    bool hasBone(std::string_view name) const { return m_rig->bone(name) != Rig::NONE; }
    Vec2 bone(std::string_view name) const;  // in the own space; the origin where there is none
    Vec2 boneInWorld(std::string_view name) const { return worldPoint(bone(name)); }
    Rect bounds() const;  // of all that shows now, in the own space

    void setAdditive(bool additive) { m_additive = additive; }  // brightens what lies behind

    // --- engine -------------------------------------------------------------------------------------------
    void step(double seconds) override;
    void draw(Canvas& canvas, const Affine& world, Color color) override;

  private:
    class Holder;

    const Rig::Animation* find(std::string_view animation);
    bool start(std::string_view animation, bool loop, Handler<> ended, int track);
    void tell(const Player::Reports& reports);
    const Pose& pose() const;
    void poseChanged();
    void drawHolders(Canvas& canvas, const Affine& world, Color color, int slot, Side side);

    std::shared_ptr<const Rig> m_rig;
    Player m_player;
    mutable Pose m_pose;
    mutable bool m_posed = false;
    float m_scale;
    float m_timeScale = 1;
    bool m_paused = false, m_additive = false;
    std::vector<std::shared_ptr<Holder>> m_holders;
    Handler<const SkeletonReport&> m_complete, m_end;
    Handler<const SkeletonEvent&> m_event;
};

}  // namespace eng
