#pragma once

#include "app/ui/supplement/supplement_view.h"

namespace app::ui::speedup {

// The list of speed-ups under a bar of the time that is left.
class View : public SupplementView {
  public:
    virtual void updateTime(const std::string& icon, std::int64_t left, std::int64_t total);

  protected:
    std::string getTitle() const override;
    void initView() override;
};

}  // namespace app::ui::speedup
