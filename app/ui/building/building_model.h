#pragma once

#include <initializer_list>

#include "app/services/data_base.h"
#include "app/ui/building/building_entry.h"

namespace app::ui::building {

// The function buildings of a screen. Nothing is asked of the server: the player's building records are
// there.
class BuildingModel : public dataBase {
  public:
    const std::vector<BuildingRef>& buildings() const { return func_cfg; }
    BuildingRef getBuildDataById(int kind, int sort = 1) const;  // null for one that is not here

    // Folds a building record into its entry and gives the entry; null for a record of another kind.
    BuildingRef updateBuildData(const Value& record);

    // Asks the alliance for all help that it can give; the entry then has none left to ask for.
    void askForHelp(BuildingEntry& entry);
    void loadRedDots();

  protected:
    explicit BuildingModel(std::initializer_list<int> kinds);  // one entry for each time that a kind is named

  private:
    std::vector<BuildingRef> func_cfg;
};

// The workshop at that time, by its queue in the building's record: what runs then, and what is done.
struct Workshop {
    std::optional<Production> running;
    std::vector<rules::Goods> done;
};
Workshop readWorkshop(const Value& material, std::int64_t serverTime);

}  // namespace app::ui::building
