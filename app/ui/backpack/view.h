#pragma once

#include <memory>
#include <string>

#include "app/frame/view_base.h"
#include "app/ui/backpack/model.h"
#include "engine/ui/ui.h"

namespace app::ui::backpack {

// 1 to 6 open a tab; the others are about the selected entry.
enum class Msg { Less = 12, More, All, Use, SetNum, Select };

class View : public PopOf<Model> {
  public:
    void showTab();   // from its top
    void showList();  // as it is scrolled
    void showUseNum();

    // Brings a row to the top; its cell is there a moment later.
    void scrollTo(int row) { m_list->scrollTo(row, 0, eng::List::Place::Start); }
    eng::Ref<eng::Component> cell(int row) const { return m_list->row(row); }
    Value firstCellTarget() const;  // for a hint; none in an empty tab

  private:
    void onCreate() override;
    void showEntry(int index, eng::Component& row) const;
    void showDetails();

    eng::Ref<eng::List> m_tabs, m_list;
    eng::Ref<eng::TextInput> m_num;
};

}  // namespace app::ui::backpack
