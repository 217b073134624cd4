#pragma once

#include <functional>
#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/equip/model.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::equip {

enum class Msg { Select = 1, Filter, Action, Page, Order };

// The list at the left, the chosen piece over the furnace, and at the right what it does and takes.
class EquipView : public PopOf<EquipModel> {
  public:
    void showPage();
    void showList();  // its rows, with the chosen one
    void select(int index);
    void loadEquipInfo();  // of the chosen row
    int selected() const { return m_rows->selected(); }

    // From the order to the end of the forging the furnace is all there is.
    using viewBase::lockTouch, viewBase::unlockTouch;
    // The materials run into the furnace; then the piece is there.
    void playForging(std::function<void()> ended);
    void showFurnaceOpen();                            // as after it, for a piece that was forged before
    void playFinish(const eng::Ref<eng::Node>& icon);  // null: the screen's own
    void hideForExclusive();
    void endForging();

  private:
    void onCreate() override;
    void createPages();
    void showRow(int index, eng::Component& row);
    void showNeeds(const Entry& entry);
    void showNeed(const Need& need, eng::Component& cell);
    void showYield(const rules::Goods& goods, eng::Component& cell);
    void showWearers(const Entry& entry);
    void playFurnace(const char* action, bool loop);

    eng::Ref<eng::List> m_rows, m_filters, m_needs, m_wearers;
    eng::Ref<eng::ComboBox> m_orders;
    eng::Ref<eng::Picture> m_icon;
    eng::Ref<eng::Skeleton> m_forge;
    bool m_hideIcon = false;
};

}  // namespace app::ui::equip
