#pragma once

#include "app/rules/battle/role_model.h"

namespace app::rules {

using Roles = std::vector<RolePtr>;

// Who acts next in a round. Whoever has not acted yet stands by speed, also when that changes on the way; the
// dead are passed over.
class OrderControl {
  public:
    explicit OrderControl(Roles roles) : m_order(std::move(roles)) { resetOrder(); }

    void resetOrder();  // a new round
    void sortFromNext() { sortFrom(m_acted); }
    RolePtr next();  // null once the round is over

  private:
    void sortFrom(std::size_t place);

    Roles m_order;
    std::size_t m_acted = 0;
};

}  // namespace app::rules
