#pragma once

#include <functional>

#include "app/services/data_base.h"
#include "app/ui/equip/forge.h"

namespace app::ui::equip {

enum Page { FORGE, OWNED };

// The equipment building. Opened with `pageIdx`.
class EquipModel : public dataBase {
  public:
    // A piece whose race the player has still to choose, or an empty record.
    const Value& getExclusiveData() const { return data(); }
    void chosen() { m_data = Value::map(); }  // the screen may come back with what it was opened with

    Page page() const { return m_page; }
    int filter() const { return m_filter; }
    int order() const { return m_order; }
    void open(Page page);
    void updateSortIndex(int filter);
    void updateSpinnerIndex(int order);  // kept on the device, for each page

    const std::vector<Entry>& equipList() const { return m_list; }
    void updateEquipList();
    const Entry* at(int index) const;  // null for a heading and where there is nothing
    int getDafultSelectIndex() const;  // the first that is no heading
    // Where an entry stands that was at this place before; when it has gone, the nearest one upwards.
    int placeOf(const Entry& entry, int before) const;
    void updateEquipNeed(int index) { equip::updateEquipNeed(m_list[index]); }

    using Answered = std::function<void(const Value& data)>;
    void forgeEquip(const Entry& entry, Answered answered, std::function<void()> failed);
    void dissolveEquip(const Entry& entry, Answered answered);

  private:
    void onCreate() override { getData("equipment_has_exclusive"); }
    void onEnter() override;

    Page m_page = FORGE;
    int m_filter = FILTER_ALL, m_order = 0;
    std::vector<Entry> m_list;
};

}  // namespace app::ui::equip
