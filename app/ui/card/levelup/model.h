#pragma once

#include <memory>
#include <string>
#include <vector>

#include "app/config_utils/table.h"
#include "app/services/data_base.h"
#include "app/ui/card/levelup/feeding.h"
#include "app/ui/supplement/supplement_view.h"

namespace app::ui::card::levelup {

// A character that eats experience items. Opened with `cardID`.
class Model : public dataBase {
  public:
    const Value& card() const;  // the player's live record
    const Row& config() const { return m_config; }
    std::int64_t level() const { return card().integer("level"_k); }
    int cap() const;
    double needExp() const;  // of the level that the bar shows
    std::vector<SupplementRow> materials() const;

    // What a use would do.
    struct Use {
        double gain = 0, added = 0;  // without what goes beyond the cap
        double overflow = 0;
        bool atCap = false, rises = false;
    };
    Use useOf(const std::string& item, std::int64_t num) const;
    // So many more would bring the next level, without passing the cap; 0: no offer.
    std::int64_t quickUse(const std::string& item) const;

    Feeding& feeding() { return *m_feeding; }

  private:
    void onEnter() override;
    void onDestroy() override { m_feeding->end(); }
    double needOf(std::int64_t level) const;

    Row m_config;
    std::shared_ptr<Feeding> m_feeding;
};

}  // namespace app::ui::card::levelup
