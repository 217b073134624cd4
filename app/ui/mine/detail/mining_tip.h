#pragma once

#include "app/ui/mine/detail/sprites.h"
#include "engine/base/life.h"

namespace app::ui::mine::detail {

enum class Msg { StartMining = 1, StopMining = 2, Attack = 3, OpenFlag = 4, ShowMiner = 6 };

// The bubble beside a mine: what it holds, who gathers there, and what the player can do about it. A tap
// elsewhere closes it.
class MiningTip {
  public:
    using Post = std::function<void(Key msg, const MineEntry& mine)>;
    explicit MiningTip(Post post) : m_post(std::move(post)) {}

    void show(const MineEntry& mine, const eng::Ref<eng::Component>& sprite, eng::Ref<eng::Component> tip);
    void hide();
    int position() const;  // of the mine that it shows, 0 without one
    void updateCountdown(const MineEntry& mine);
    void playMiningProgressAnim();

  private:
    void fill(const MineEntry& mine);
    void place(const MineEntry& mine, const eng::Widget& sprite);
    void wire(const MineEntry& mine);

    Post m_post;
    eng::Ref<eng::Component> m_tip;
    int m_position = 0;
    eng::Life m_life;
};

// The bubble below a mine of the alliance.
void showGuildMineTips(const GuildMine& mine, const eng::Widget& sprite, const eng::Ref<eng::Component>& tip,
                       std::function<void()> openAlliance);

}  // namespace app::ui::mine::detail
