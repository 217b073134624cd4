#pragma once

#include <functional>
#include <memory>

#include "app/ui/story/ser_node.h"
#include "app/ui/story/typed_text.h"

namespace app::ui::story {

// A text of the story that the player reads at leisure: a tap shows all of it, the next one goes on. In
// auto-play taps do nothing, and it goes on by itself.
class TextNode : public SerNode {
  public:
    double executeAction(std::function<void()> unlock) override;
    void setAutoPlay(bool isAuto) override;

  protected:
    // The node's text; the caller gives it its place.
    eng::Ref<TypedText> type(std::vector<eng::TextRun> runs, float width);

  private:
    void continueNext();
    void continueNextIfAuto();

    eng::Ref<TypedText> m_text;
    std::function<void()> m_unlock;
    eng::TimerId m_continuation = 0;
};

}  // namespace app::ui::story
