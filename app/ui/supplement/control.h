#pragma once

#include <vector>

#include "app/frame/control_base.h"
#include "app/ui/supplement/model.h"

namespace app {

// Uses items and buys them, and shows what the player has then.
class SupplementControl : public ControlOf<SupplementModel, SupplementView> {
  protected:
    void onCreate() override;
    void onEnter() override;

    virtual void refreshView(const Value& data) {}  // what a use or purchase was answered
    // Into the HUD, from a point of the world.
    virtual void flyRewards(eng::Vec2 from, const std::vector<rules::Goods>& rewards);
    virtual void updateProgress();

  private:
    void close();
    void refresh();  // by what the player has now
    void use(const SupplementChoice& choice);
    void buyAndUse(const SupplementChoice& choice);
    void getLimited(const SupplementChoice& choice);
    void request(const char* api, Value params, std::function<void(const Value& data)> answered);
    void changed(const SupplementChoice& choice, const Value& data);
    void offerMore(const std::string& id);
};

}  // namespace app
