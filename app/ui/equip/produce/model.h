#pragma once

#include <optional>

#include "app/services/data_base.h"
#include "app/ui/equip/produce/stock.h"

namespace app::ui::equip::produce {

enum class Page { Queue = 1, Combine, Resolve };

// The workshop: what it is making, and the player's stock with the item that is chosen in it. Opened with
// `pageIndex`, `synthesizeIdx` (0 materials, 1 drawings) and `itemid`, an item to choose.
class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    static constexpr int SLOTS = 5;

    const std::vector<const config::MaterialLv*>& producible() const { return materialList; }
    const Value& queue() const { return produceQueue; }  // jobs; the first one is being made
    std::int64_t timeLeft() const;
    void readQueue(const Value& data);

    Page page() const { return m_page; }
    Kind tab() const { return m_kind; }  // of what can be put together; it stays when another page is shown
    Kind kind() const { return m_page == Page::Resolve ? Kind::Materials : m_kind; }
    void open(Page page, Kind kind);

    const std::vector<Group>& groups() const { return m_groups; }
    void refreshStock();  // the same item stays chosen, or nothing when it is used up
    Place selection() const { return m_selection; }
    void select(Place place) { m_selection = place; }
    const config::MaterialLv* selected() const { return itemAt(m_groups, m_selection); }
    std::int64_t owned() const;  // of the chosen item

    std::int64_t batches() const;  // how often the page's work can be done with what is there

  private:
    void onCreate() override { getData("material_list"); }
    void onEnter() override;

    std::vector<const config::MaterialLv*> materialList;
    Value produceQueue = Value::list();
    std::int64_t m_endTime = 0;
    Page m_page = Page::Queue;
    Kind m_kind = Kind::Materials;
    std::vector<Group> m_groups;
    Place m_selection;
};

}  // namespace app::ui::equip::produce
