#pragma once

#include <vector>

#include "app/frame/control_base.h"
#include "app/rules/goods.h"
#include "app/ui/supplement/model.h"
#include "app/ui/supplement/view.h"

namespace app {

// Uses and buys items until the player has what they need. Derived screens change what happens after a use.
class SupplementControl : public ControlOf<SupplementModel, SupplementView> {
  public:
    SupplementControl() { _widgetState = {"rt"}; }

  protected:
    void onCreate() override;
    void onEnter() override;

    virtual void updateProgress();
    virtual void refreshView(const Value& data) {}  // the payload of a use or purchase
    // `from` is the row's picture. The base lets the rewards fly into the HUD.
    virtual void flyRewards(eng::Vec2 from, const std::vector<rules::Goods>& rewards);

  private:
    void onTap(SupplementMsg msg, std::function<void(const SupplementTap&)> handler);
    void close();
    void useMaterial(const SupplementTap& tap);
    void useDaily(const SupplementTap& tap);
    void buyAndUseMaterial(const SupplementTap& tap);
    void changed(const SupplementTap& tap, const Value& data);
    rules::QuickUse quickUseOf(const config::Item& item) const;
};

}  // namespace app
