#pragma once

#include <memory>
#include <vector>

#include "app/frame/view_base.h"
#include "app/ui/story/model.h"
#include "app/ui/story/ser_node.h"
#include "engine/ui/button.h"

namespace app::ui::story {

// Shows one frame after the other, each entry by a node, and tells when a frame is over: "NextFrame".
class View : public SceneOf<Model> {
  public:
    void setFrameNode(const Frame& frame);
    void clean();  // for another story

  private:
    struct Shown {
        Key slot;
        eng::Ref<SerNode> node;
    };

    void onCreate() override;

    void showEntry(Key slot, const Value& entry);
    void executeNodeAction();
    void unlock();
    void forgetEnded();
    eng::Vec2 middle() const;

    void addAutoPlayControlButton();
    void toggleAutoPlay();
    void showAutoPlay();
    void skip();

    std::vector<Shown> nodeMaps;
    int m_locks = 0;  // still to be opened in this frame
    eng::TimerId m_duration = 0;

    eng::Ref<eng::Button> btn_skip, btnAutoPlay;
    bool isAutoPlaying = false;
};

}  // namespace app::ui::story
