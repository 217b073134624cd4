#pragma once

#include <functional>
#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/fashion/model.h"
#include "engine/ui/ui.h"

namespace app::ui::fashion {

// A tab counts from 1, a kind and an entry of the list from 0.
enum class Msg { SelectTab = 1, SelectKind, Dress, Save, Restore, Search };

// Beside the player's figure, which stands in the home below.
class View : public PopOf<Model> {
  public:
    void showTab();
    void showList();  // as it is scrolled
    void showCharacter();

    // The screen slides in and out. It takes touches from the first step of the tutorial on.
    bool entered() const { return m_entered; }
    void takeTouches() { m_mask->setVisible(false); }
    void leave(std::function<void()> left);

    // What the tutorial points at.
    eng::Ref<eng::Node> tab(int number) const { return m_tabs->row(number - 1); }
    eng::Ref<eng::Node> cell(int index) const;  // the list itself where there is none
    eng::Ref<eng::Node> button(const char* name) const { return get<eng::Widget>(name); }

  private:
    void onCreate() override;
    void onEnter() override;
    void createTabs();
    void showEntry(const Entry& entry, eng::Component& cell) const;

    eng::Ref<eng::List> m_tabs, m_kinds, m_list;
    eng::Ref<eng::Widget> m_mask;
    bool m_entered = false;
};

}  // namespace app::ui::fashion
