#pragma once

#include <functional>
#include <memory>
#include <set>
#include <string>
#include <tuple>
#include <vector>

#include "app/frame/screen.h"
#include "engine/base/life.h"
#include "engine/draw/texture.h"
#include "engine/scene/node.h"

namespace eng {
struct Rig;
struct TextStyle;
}  // namespace eng

namespace app {

// While the player looks at the town, what screens need at their first opening is made ready: design tables,
// UI packages, skeletons, drawn characters, and pictures as far as the graphics card has room. Each piece is
// small, and most of the time is left to the town.
class Preparation {
  public:
    explicit Preparation(const std::vector<ScreenEntry>& screens);

  private:
    void addScreen(const ScreenEntry& entry);
    void preparePackage(const std::string& name);
    void prepareComponent(const std::string& package, const std::string& name, bool fullScreen);
    void prepareStyles(const eng::Node& node);
    void addSkeletons(const std::string& folder);
    void step(double seconds);

    std::vector<std::function<void()>> m_pieces;  // the last one comes first
    std::set<std::string> m_packages;
    std::vector<std::pair<std::shared_ptr<const eng::Rig>, eng::ImageRef>>
        m_skeletons;                                           // with their pictures
    std::set<std::tuple<std::string, float, float>> m_styles;  // font, size and outline of texts
    double m_settles = 0;                                      // seconds that the town is left alone
    eng::Life m_life;
};

}  // namespace app
