#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "app/rules/battle/battle_const.h"
#include "engine/base/geometry.h"

namespace eng {
class Node;
}

namespace app::rules {

// Something that is seen in a battle, apart from the node that shows it: a fighter or an effect. Its state is
// the name of the action that its skeleton plays; the node listens and follows. Nobody listens to a copy.
class AnimationModel {
  public:
    int type = BATTLE_CONST::ANIM_TYPE_EFFECT;
    std::string jsonName;  // the skeleton's file, without folder and ending
    std::string state;     // "" plays nothing
    bool loop = false;     // the state repeats
    int loopCount = 0;     // rounds of it so far
    bool actionEnd = false;
    std::string substitute_state;  // stands in once for an action that the skeleton turns out to lack
    bool flipx = false;
    float scale = 1;
    float x = 0, y = 0;           // of an effect on a fighter: from the fighter's place
    float width = 0, height = 0;  // of the skeleton as it stands, written by the node
    std::string errorMsg;         // why there is nothing to show; else empty
    bool error() const { return !errorMsg.empty(); }

    virtual ~AnimationModel() = default;

    // False when the change was refused. Without a word on repeating the skeleton repeats the action, but
    // `loop` is false.
    virtual bool changeState(std::string_view state, std::optional<bool> isPersist = {}) = 0;
    const std::string& getActionName() const { return state; }

    // One listener a tag; it answers whether it could start the action.
    using StateListener = std::function<bool(std::optional<bool> isPersist)>;
    void addStateListener(const void* tag, StateListener listener);
    void removeStateListener(const void* tag);

    // Work for the node that shows the model; the last one pushed is the first to be done.
    using NodeAction = std::function<void(eng::Node& node)>;
    void pushAction(NodeAction action) { m_followers.actions.push_back(std::move(action)); }
    NodeAction popAction();  // empty when there is none

  protected:
    // Asks one listener after the other until one answers false; gives the last answer.
    bool tellState(std::optional<bool> isPersist);

  private:
    struct Followers {
        std::vector<std::pair<const void*, StateListener>> listeners;
        std::vector<NodeAction> actions;

        Followers() = default;
        Followers(const Followers&) {}
        Followers& operator=(const Followers&) { return *this; }
    };
    Followers m_followers;
};

}  // namespace app::rules
