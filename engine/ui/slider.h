#pragma once

#include "engine/ui/progress_bar.h"

namespace eng {

// A progress bar that the player moves: the finger anywhere on it leads the value, and the child "marker" is
// what it seems to hold.
class Slider : public ProgressBar {
  public:
    void setStep(double step) { m_step = step; }  // 0: any value
    // The player moved it; setValue calls nothing.
    void onChange(Handler<double> handler) { m_changed = std::move(handler); }

    Claim touchBegan(const Touch& touch) override;
    void touchMoved(const Touch& touch) override;

  protected:
    bool takesTouches() const override { return true; }

  private:
    void follow(Vec2 world);

    double m_step = 0;
    Handler<double> m_changed;
};

}  // namespace eng
