#pragma once

#include "app/frame/control_base.h"
#include "app/ui/speedup/model.h"
#include "app/ui/speedup/view.h"

namespace app::ui::speedup {

// Shortens the countdown with items until it is over. The hot spring derives its own from it.
class Control : public ControlOf<Model, View> {
  protected:
    void onCreate() override;
    void onEnter() override;

    // The new countdown comes with the answer to a use or a purchase; after a use more of the item are
    // offered.
    virtual void updateAfterUseSpeedItem(const Value& answer);
    void updateTime();
    void use(const SupplementChoice& choice);

  private:
    bool isOwnKind(const Value& record) const;
    void tick();
    void followResearch();
    void refreshItems();
    void checkTimeLeakConfirm(const SupplementChoice& choice, std::function<void()> then);
    void buyAndUse(const SupplementChoice& choice);
    void showQuickSupplement(const std::string& item);
};

}  // namespace app::ui::speedup
