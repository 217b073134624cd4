#pragma once

#include <memory>

#include "app/frame/view_base.h"
#include "app/ui/alliance/shop/model.h"
#include "engine/ui/ui.h"

namespace app::ui::alliance::shop {

enum class Msg { Records = 1 };

class View : public PopOf<Model> {
  public:
    void showTab();    // from the top
    void refresh();    // the goods and the chosen one
    void changeNum();  // what depends on the count
    void showBalance();

  private:
    void onCreate() override;
    void showGroup(std::size_t number, eng::Component& row);
    void refreshRight();
    void showPrice();
    eng::Markup info() const;
    void explain();

    eng::Ref<eng::List> m_groups;
    eng::Ref<eng::TextInput> m_num;
    eng::Ref<eng::Component> m_submit;
};

}  // namespace app::ui::alliance::shop
