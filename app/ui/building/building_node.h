#pragma once

#include <functional>
#include <memory>

#include "app/ui/building/building_bar.h"
#include "app/ui/building/building_entry.h"
#include "engine/skeleton/skeleton.h"

namespace app::ui::building {

inline constexpr BuildingBar::Look TOWN_BAR{"#mainscene_build_pgb_bg.png", "#mainscene_build_pgb_bar.png",
                                            "#mainscene_build_lvup.png"};

// Where the marks of a building float, seen from where its places count. The name and the bar of one that is
// no layer count from its slots.
struct MarkPlaces {
    eng::Vec2 name, bar;
    eng::Vec2 lock{0, 60}, help{0, 150};
    float lockScale = 1;
};

// Where a building stands, and how it is touched.
struct BuildingPlace {
    int kind;
    const char* skeleton;  // also the building's name for go-to links
    int layer;             // of the panorama, from 1
    eng::Vec2 position;    // in its layer
    int order;             // 20 before the layer's own artwork, 0 behind it
    eng::Size hitSize;
    eng::Vec2 hitCentre;
    eng::Vec2 menu;  // where its menu opens
    // The skeleton is a whole layer, and the building stands where its slot "name" is: all places count from
    // there. Else they count from the skeleton's origin, and its slots "name" and "jindu" hold the name and
    // what has to do with the progress.
    bool onLayer = false;
    MarkPlaces marks = {};
    BuildingBar::Look bar = TOWN_BAR;
};

// A picture of the home or the farm as it usually stands; one that is presented goes on like that afterwards.
void stand(eng::Skeleton& picture);

// One building with all that floats over it: name and level, progress, lock, help and reward
// bubbles.
class BuildingNode : public eng::Node {
  public:
    explicit BuildingNode(const BuildingPlace& place);

    const BuildingPlace& place() const { return m_place; }
    eng::Skeleton& skeleton() const { return *m_skeleton; }
    eng::Vec2 menuInWorld() const { return m_ground->worldPoint(m_place.menu); }

    // `tapped` hears of taps of up to 20 points' way; the finger may scroll the town meanwhile.
    void onTap(std::function<void(eng::Vec2 world)> tapped);
    bool isNameUnder(eng::Vec2 world) const;  // of a building that hears taps

    const eng::Ref<eng::Node>& hitNode() const { return m_hit; }  // what the tutorial points at
    const eng::Node& board() const { return *m_name; }            // with its name

    // Each shows the entry as it stands; `marks`: the tutorial lets names and locks show.
    void refreshLevel(const BuildingEntry& entry, bool marks);
    void refreshLock(const BuildingEntry& entry, bool marks);
    void refreshPgb(const BuildingEntry& entry, std::int64_t serverTime);
    void refreshHelp(const BuildingEntry& entry, bool canAsk);
    void refreshRewards(const BuildingEntry& entry);
    void playFinished(std::function<void()> ended);
    void hideOverlays();

    bool asksForHelp() const { return m_help->visible(); }
    bool hasRewards() const { return !m_rewardData.empty(); }

  protected:
    const eng::Ref<BuildingBar>& progress() const { return m_progress; }
    eng::Node& ground() const { return *m_ground; }  // all places count from it

  private:
    void addName();
    void addBubbles();
    bool isUnder(eng::Vec2 world) const;

    BuildingPlace m_place;
    eng::Ref<eng::Skeleton> m_skeleton, m_lock, m_finished;
    eng::Node* m_ground;  // the node that all places count from
    eng::Ref<eng::Node> m_name, m_levelPlate, m_help, m_rewards, m_hit;
    eng::Ref<eng::Label> m_title, m_level;
    eng::Ref<BuildingBar> m_progress;
    eng::Ref<eng::Sprite> m_helpIcon;
    std::vector<rules::Goods> m_rewardData;
};

}  // namespace app::ui::building
