#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/life.h"
#include "engine/scene/ref.h"
#include "engine/scene/touch.h"

namespace eng {

class Node;

// Hands touches to whoever wants them: first the listeners with a priority below 0, then the nodes of the
// scene from the front to the back, then the listeners from 0 on; the lower priority earlier. A touch stops
// at the first that swallows it. Who claimed one hears its end or its cancelling exactly once, unless
// disposed of.
class Touches {
  public:
    using ListenerId = std::uint64_t;
    ListenerId listen(int priority, TouchListener listener, Alive owner = {});
    void stopListening(ListenerId id);

    // From now on the touch belongs to this node alone, whether it had claimed it or not; all others hear
    // that it is cancelled. For a scroll area that turns a press on its content into a drag.
    void takeOver(int touchId, const Ref<Node>& node);
    void cancelAll();
    bool active() const { return !m_running.empty(); }

    // --- called by the runtime with world points ---------------------------------------------------------
    void begin(int id, Vec2 point, const Ref<Node>& scene);
    void move(int id, Vec2 point);
    void end(int id, Vec2 point);
    void cancel(int id);
    void dropStrays();  // once a frame: cancels touches for nodes that left the stage

  private:
    struct Listener {
        ListenerId id;
        int priority;
        TouchListener calls;
        Alive owner;
        bool stopped = false;
    };
    struct Claimer {  // one of the two
        std::weak_ptr<Node> node;
        std::shared_ptr<Listener> listener;
        bool done = false;  // heard the end or the cancelling
    };
    struct Running {
        Touch touch;
        std::vector<Claimer> claimers;
    };
    enum class News { Moved, Ended, Cancelled };

    void ask(Running& running, const Ref<Node>& scene);
    bool askListeners(Running& running, bool beforeScene);
    bool askNode(Running& running, const Ref<Node>& node);
    void tell(Running& running, std::size_t claimer, News news);
    void finish(int id, News news);
    std::shared_ptr<Running> find(int id) const;

    std::vector<std::shared_ptr<Listener>> m_listeners;  // by priority, then as they came
    std::vector<std::shared_ptr<Running>> m_running;
    ListenerId m_last = 0;
};

}  // namespace eng
