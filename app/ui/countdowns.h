#pragma once

#include <cstdint>
#include <functional>
#include <memory>
#include <vector>

#include "engine/base/life.h"
#include "engine/ui/widget.h"

namespace app {

// The countdowns of a screen, all on one timer of a second: a view keeps one of these as a member. Each
// belongs to a widget, so a row of a list that is filled again simply starts the next one.
class Countdowns {
  public:
    using Show = std::function<void(std::int64_t left)>;

    // `show` gets the whole seconds until `end`, a moment of the server's time: at once, then every second
    // down to 0. `over` is called once after that, a second later at the earliest. Replaces the widget's
    // former countdown.
    void start(const eng::Ref<eng::Widget>& widget, std::int64_t end, Show show,
               std::function<void()> over = {});
    void stop(const eng::Widget& widget);

  private:
    struct Entry {
        std::weak_ptr<eng::Widget> widget;
        std::int64_t end;
        Show show;
        std::function<void()> over;
    };
    void tick();

    std::vector<std::shared_ptr<const Entry>> m_entries;
    bool m_ticks = false;
    eng::Life m_life;
};

}  // namespace app
