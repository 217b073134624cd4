#pragma once

#include <cstdint>
#include <memory>
#include <string>

#include "engine/scene/label.h"
#include "engine/scene/sprite.h"

namespace app::ui::building {

// Over a building: how far a work of it is, and how long it still takes.
class BuildingBar : public eng::Sprite {
  public:
    struct Look {
        const char* frame;
        const char* bar;
        const char* icon;  // at its left end
        float iconScale = 1;
    };
    explicit BuildingBar(const Look& look);

    // Seconds; it hides when nothing is left. The name of what is made takes turns with the time.
    void show(std::int64_t left, std::int64_t total, const std::string& name = {});

    eng::Sprite& icon() const { return *m_icon; }

  private:
    void write(const std::string& time, const std::string& name, std::int64_t left);

    eng::Ref<eng::FillSprite> m_bar;
    eng::Ref<eng::Sprite> m_icon;
    eng::Ref<eng::Label> m_time;
    bool m_showsName = false;
};

}  // namespace app::ui::building
