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

  private:
    void onCreate() override;

    FrameMaker m_maker;
    std::vector<Frame> framesList;
    std::size_t curFrameIndex = 0;  // counted from 1
};

}  // namespace app::ui::story
