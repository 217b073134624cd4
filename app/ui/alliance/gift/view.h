#pragma once

#include "app/frame/view_base.h"
#include "app/ui/alliance/gift/model.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::gift {

class View : public PopOf<Model> {
  public:
    void changeTab(Tab tab);  // from its first row on
    void showGifts();         // those of the tab again, where the player has scrolled
    void hideClaimAll() { get<eng::Widget>("btn_claim_all")->setVisible(false); }
    void showTimes();
    void showBars();
    // What a gift holds leaves its row: points to the bars that they fill, the item to the bag.
    void fly(const Value& gift, const rules::Goods& item);

  private:
    void onCreate() override;
    void explain(const char* button, int notice, eng::UiRoot::Side side);
    void initCell(int index, eng::Component& row);
    void refreshItem(const Gift& gift, eng::Component& row) const;

    eng::Ref<eng::List> m_list;
    Tab m_tab = KINGS;
};

}  // namespace app::ui::alliance::gift
