#pragma once

#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/equip/produce/model.h"
#include "engine/skeleton/skeleton.h"
#include "engine/ui/ui.h"

namespace app::ui::equip::produce {

enum class Msg { Produce = 1, Cancel, OpenPage, OpenTab, Combine, Resolve, Select };

// Three pages: the queue of what is made, what can be put together, and what can be taken apart.
class View : public PopOf<Model> {
  public:
    void showPage();
    void showGoods();  // what is there now
    void showQueue();
    void showTime();
    void showStock();
    void showDetail();

    // After a success the same again, for all there is or for ten.
    void offerMore();
    void hideOffer();
    void playResolved(std::function<void()> ended);

  private:
    void onCreate() override;
    void showSlot(int slot);
    void showGroup(int index, eng::Component& row);
    void showCombine(const config::MaterialLv& recipe);
    void showResolve(const config::MaterialLv& recipe);
    void flyParts();
    void postWork(std::int64_t times) const;

    eng::Ref<eng::List> m_stock, m_needed, m_parts;
    eng::Ref<eng::Component> m_offer;
    eng::Ref<eng::Skeleton> m_making, m_combining, m_resolving;
};

}  // namespace app::ui::equip::produce
