#pragma once

#include "app/ui/mine/detail/model.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

// What stands inside a block. Each fills a component of the package "Mine" or is drawn by code alone.
namespace app::ui::mine::detail {

// The flag or fort of the block's owner, with what happens there.
class Flag {
  public:
    explicit Flag(eng::Ref<eng::Component> component);

    void setFlagData(const Value& block);
    const eng::Ref<eng::Component>& component() const { return m_component; }

  private:
    void setStatus(const char* animation, bool clothShown);
    void setGuildIcon(const std::string& code);

    eng::Ref<eng::Component> m_component;
    eng::Ref<eng::Node> m_flag, m_cloth;
    eng::Ref<eng::Skeleton> m_status;
};

// A mine for teams or one of the alliance.
class Mine {
  public:
    explicit Mine(eng::Ref<eng::Component> component) : m_component(std::move(component)) {}

    void setMineData(const MineEntry& mine);
    void setMineData(const GuildMine& mine);
    void onClick(std::function<void()> clicked);  // a tap also takes the arrow away
    void showArrowAnimation();
    const eng::Ref<eng::Component>& component() const { return m_component; }

  private:
    void setAnimation(const char* skeleton, const Row& config);
    void hideArrow();

    eng::Ref<eng::Component> m_component;
};

}  // namespace app::ui::mine::detail
