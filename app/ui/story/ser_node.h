#pragma once

#include <functional>
#include <memory>
#include <string>

#include "app/game_context.h"
#include "engine/scene/node.h"

namespace app::ui::story {

class View;

// Shows one entry of a frame. Its space is the whole screen, from the lower left corner. A frame ends when
// all nodes that lock it have unlocked it; without one, when the longest of its nodes is through.
class SerNode : public eng::Node {
  public:
    SerNode();

    // Again with the next entry of the same slot, while the node lives.
    virtual void execute(const Value& data) = 0;
    // Starts what takes time: gives its seconds, or calls `unlock` at its end if the node locks the frame.
    virtual double executeAction(std::function<void()> unlock) { return 0; }
    virtual void setAutoPlay(bool isAuto) { isAutoPlaying = isAuto; }

    bool locksFrame() const { return lock && !disposed(); }

  protected:
    bool lock = false;
    bool isAutoPlaying = false;
};

// The node that an entry names, showing it; none where it names none.
std::shared_ptr<SerNode> getNode(const Value& entry);

}  // namespace app::ui::story
