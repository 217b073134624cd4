/*
 * Keeps the page, the filter and the order, and the list that follows from them. Changing any of
 * the three rebuilds the list, which ends the life of pointers from at() and can shift indexes.
 * The requests for forging and taking apart leave the list alone, so the caller has to update it
 * after the answer.
 */
#include "app/ui/equip/model.h"

#include <algorithm>

#include "app/utils/ui_const.h"
#include "app/vo/cache_data.h"
#include "app/vo/game_data.h"

namespace app::ui::equip {

namespace {

const char* orderKey(Page page) {
    return page == FORGE ? ui_const::CACHE_KEY::EQUIP_SPINNER_PAGE_0
                         : ui_const::CACHE_KEY::EQUIP_SPINNER_PAGE_1;
}

}  // namespace

void EquipModel::onEnter() { open(params().integer("pageIdx"_k) == 1 ? OWNED : FORGE); }

void EquipModel::open(Page page) {
    m_page = page;
    m_filter = FILTER_ALL;
    const int orders = page == FORGE ? 3 : 5;
    // The saved order may not fit the page: a 4 becomes 2 for forging, which has three orders.
    m_order = std::clamp<int>(Value(game_data->cacheData->get(orderKey(page))).integer(), 0, orders - 1);
    updateEquipList();
}

void EquipModel::updateSortIndex(int filter) {
    m_filter = filter;
    updateEquipList();
}

void EquipModel::updateSpinnerIndex(int order) {
    m_order = order;
    game_data->cacheData->set(orderKey(m_page), order);
    updateEquipList();
}

void EquipModel::updateEquipList() {
    m_list = m_page == FORGE ? getEquipList(m_filter, m_order) : getEquipListHave(m_filter, m_order);
}

const Entry* EquipModel::at(int index) const {
    if (index < 0 || index >= std::ssize(m_list)) return nullptr;
    const Entry& entry = m_list[index];
    return entry.heading() ? nullptr : &entry;
}

int EquipModel::getDafultSelectIndex() const {
    // Without any piece this is the size of the list, for which at() gives null.
    return static_cast<int>(std::ranges::find_if_not(m_list, &Entry::heading) - m_list.begin());
}

int EquipModel::placeOf(const Entry& entry, int before) const {
    const auto same = std::ranges::find_if(m_list, [&entry](const Entry& other) {
        // On the forging page both instance ids are empty, so the kind alone decides.
        return !other.heading() && other.id == entry.id && other.instanceID == entry.instanceID;
    });
    if (same != m_list.end()) return static_cast<int>(same - m_list.begin());
    // Starts at the last entry if the list has become shorter: with 5 before and 4 entries now,
    // the search begins at 3 and passes over headings.
    for (int i = std::min(before, static_cast<int>(m_list.size()) - 1); i >= 0; --i)
        if (at(i)) return i;
    return getDafultSelectIndex();
}

void EquipModel::forgeEquip(const Entry& entry, Answered answered, std::function<void()> failed) {
    auto request = std::make_shared<NetParams>(
        "equipment_create", Value::map({{"is_fast", false}, {"config_id", entry.id}}), std::move(answered));
    request->failed = std::move(failed);
    getNetData(request);
}

void EquipModel::dissolveEquip(const Entry& entry, Answered answered) {
    getNetData("equipment_delete", Value::map({{"instance_id", entry.instanceID}}), std::move(answered));
}

}  // namespace app::ui::equip
