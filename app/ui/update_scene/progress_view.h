#pragma once

#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "engine/ui/progress_bar.h"

namespace app::ui {

// The two scenes of the start that only wait: a bar with a marker that rides on it, and a line of tips, a new
// one every few seconds.
class ProgressView : public SceneOf<dataBase> {
  protected:
    void onCreate() override;

    eng::Ref<eng::ProgressBar> m_prog;
};

}  // namespace app::ui
