#include "app/rules/battle/order_control.h"

namespace app::rules {

void OrderControl::resetOrder() {
    m_acted = 0;
    sortFrom(0);
}

RolePtr OrderControl::next() {
    while (m_acted < m_order.size()) {
        sortFromNext();
        const RolePtr& role = m_order[m_acted++];
        if (!role->isDead) return role;
    }
    return nullptr;
}

// Equal speeds stay in the order that these exchanges leave, as the records of the server have them.
void OrderControl::sortFrom(std::size_t place) {
    for (std::size_t i = place; i < m_order.size(); ++i)
        for (std::size_t j = i + 1; j < m_order.size(); ++j)
            if (m_order[i]->get_speed() < m_order[j]->get_speed()) std::swap(m_order[i], m_order[j]);
}

}  // namespace app::rules
