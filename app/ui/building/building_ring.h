#pragma once

#include <functional>
#include <memory>
#include <string>
#include <vector>

#include "engine/scene/node.h"

namespace app::ui::building {

// The menu of a building: up to four round buttons in an arc to its right.
class BuildingRing : public eng::Node {
  public:
    // Pictures of the sheet "main_scene" from top to bottom; `pressed` gets the button's number from 0.
    void show(const std::vector<std::string>& icons, const std::function<void(int)>& pressed);

    const std::vector<eng::Ref<eng::Node>>& buttons() const { return m_buttons; }

  private:
    std::vector<eng::Ref<eng::Node>> m_buttons;
};

}  // namespace app::ui::building
