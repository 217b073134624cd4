#pragma once

#include "app/config_utils/table.h"
#include "app/services/data_base.h"
#include "app/ui/card/levelup/star/plan.h"

namespace app::ui::card::levelup::star {

// A character whose level stands at the cap of its star. Opened with `cardID`.
class Model : public dataBase {
  public:
    std::string id() const { return params().text("cardID"_k); }
    Row config() const;
    const Value& card() const;
    Plan& plan() { return m_plan; }
    const Plan& plan() const { return m_plan; }

    // Begins anew with what the player has now, and with the recipe of the last time.
    void refresh();
    void update();  // keeps what is placed
    void rememberRecipe();
    static bool keepsRecipe();
    static void keepRecipe(bool keep);

    // Special materials are asked about once a day.
    bool asksBefore(const std::string& item) const;

  private:
    void onEnter() override { refresh(); }
    void begin(const std::vector<std::string>& placed);

    Plan m_plan;
    std::vector<std::string> m_recipe;
};

}  // namespace app::ui::card::levelup::star
