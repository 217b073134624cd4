#pragma once

#include <memory>
#include <string_view>

#include "engine/ui/component.h"

namespace app {
class dataBase;
namespace updater {
class Updater;
}
}  // namespace app

namespace app::ui::unit_test {

// Parts of the client to try out by eye or by the log, in the scene of a model.
class Checks {
  public:
    Checks(eng::Component& scene, dataBase& model);
    ~Checks();

    void run(std::string_view check);  // touch, render, http, update or animation

  private:
    void touch();
    void render();
    void http();
    void update();
    void animation();
    void show(const eng::Ref<eng::Node>& node, eng::Vec2 place);

    eng::Component& m_scene;
    dataBase& m_model;
    std::unique_ptr<updater::Updater> m_updater;
};

}  // namespace app::ui::unit_test
