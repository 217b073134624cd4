#pragma once

#include <map>

#include "app/frame/view_base.h"
#include "app/ui/mine/detail/mining_tip.h"

namespace app::ui::mine::detail {

class View : public PopOf<Model> {
  public:
    void showBlock();  // all of it: flag and mines
    void setFlagData(const Value& block) { m_flag->setFlagData(block); }
    void showSearchResult(int position);
    void showPortraits(const Value& scouts, const Value& teams);  // those on this block
    void tick(bool shines);                                       // the bubble of a mine

  private:
    void onCreate() override;
    void createMineOnMap(const MineEntry& mine);
    void removeMineOnMap(int position);
    void showGuildMines();
    void place();
    void showTip(int position);

    eng::Ref<eng::Component> m_map;
    std::unique_ptr<Flag> m_flag;
    std::map<int, std::unique_ptr<Mine>> m_mines, m_guildMines;
    std::unique_ptr<MiningTip> m_tip;
    std::vector<eng::Ref<eng::Node>> m_portraits;
};

// The ground of a block or temple, which differs by area.
void setBackgroundImg(eng::Component& map, int area);

}  // namespace app::ui::mine::detail
