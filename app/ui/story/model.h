#pragma once

#include <string>
#include <vector>

#include "app/services/data_base.h"
#include "app/ui/story/frames.h"

namespace app::ui::story {

// The frames of one story: that of `id` in the screen's parameters, or of the campaign's `chapter_id`.
// Without any the screen does not open.
class Model : public dataBase {
  public:
    bool setStoryGroupId(const std::string& id);

    const Frame* getCurFrame() const;  // none before the first one and after the last one
    const Frame* continueNextFrame();
    std::vector<Frame>& getFrameList() { return framesList; }

    // --- the player has chosen a way
    void removeOrderByList(const Value& orders);
    // The frame of that order is the next one; without an order none is. One that no frame has changes
    // nothing.
    void gotoLastIndexByOrder(const Value& order);

  private:
    void onCreate() override;

    FrameMaker m_maker;
    std::vector<Frame> framesList;
    std::size_t curFrameIndex = 0;  // counted from 1
};

}  // namespace app::ui::story
