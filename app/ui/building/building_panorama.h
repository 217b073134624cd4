#pragma once

#include <functional>
#include <memory>
#include <optional>
#include <string_view>
#include <vector>

#include "app/ui/building/building_node.h"
#include "engine/ui/scroll_view.h"

namespace app::ui::building {

// Past it the tutorial lets names and locks show between its dialogues.
inline constexpr int MARKS_FROM_TEAM = 18;

// A wide picture of layers with buildings on them; the farther a layer lies, the slower it moves. The town is
// one, the home another.
class BuildingPanorama : public eng::ScrollView {
  public:
    const std::vector<eng::Ref<BuildingNode>>& buildings() const { return m_buildings; }
    eng::Ref<BuildingNode> building(int kind) const;  // null for another kind
    eng::Ref<BuildingNode> building(std::string_view skeleton) const;

    // Shows an entry as it stands; `marks`: the tutorial lets names and locks show.
    void refreshMarks(const BuildingEntry& entry, bool marks);
    void refreshHelp(const BuildingEntry& entry);

    // Where buildings overlap, the front one has the tap alone; but a name that shows there goes before.
    void hearTaps(const eng::Ref<BuildingNode>& building, std::function<void(const BuildingNode&)> tapped);

    // Scrolls until the building's menu has room on the screen, then calls back; at once when it has room.
    void lockViewPort(const BuildingNode& building, std::function<void()> inView);
    // The same, and then `report` gets what the building's menu is opened with.
    void lockViewPort(const BuildingNode& building, const BuildingRef& entry, Value callback, Value taskId,
                      std::function<void(const Value& menu)> report);
    void bringIntoView(const BuildingNode& building);  // at once, and exactly
    void scrollToPercent(float percent, float seconds, eng::Easing easing = eng::ease::quadOut);

    void setSize(eng::Size screen) override;

  protected:
    BuildingPanorama(eng::Size screen, float width);

    static constexpr float LAYER_X = 812;  // of every layer at the left end
    static constexpr float HEIGHT = 750;

    float width() const { return m_width; }
    float scrolled() const;  // 0 to 1
    virtual void placeLayers() = 0;

    std::vector<eng::Ref<BuildingNode>> m_buildings;

  private:
    std::optional<float> percentFor(const std::function<float()>& x);

    float m_width;
    bool m_tapTaken = false;
    eng::TimerId m_locking = 0;
};

}  // namespace app::ui::building
