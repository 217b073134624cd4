// What each summoning box can give, and how likely that is.
#include <map>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "engine/base/numbers.h"
#include "engine/ui/ui.h"

namespace app::ui::gacha::preview {

namespace {

enum class Msg { Show };

// Tabs count from 1 and stand for consecutive boxes, so tab 1 shows box 1001 and tab 3 shows box
// 1003.
constexpr int TABS = 3, FIRST_BOX = 1001;

struct Chance {
    rules::Goods reward;
    double probability = 0;
};

class Model : public dataBase {
  public:
    // The table is scanned when a tab is first asked for, and the result stays in m_boxes. The
    // returned reference remains valid while other tabs are added, because a std::map doesn't move
    // its elements. A box without rows leaves its vector empty, so it is scanned again on the next
    // call.
    const std::vector<Chance>& getProbabilityData(int tab) {
        std::vector<Chance>& chances = m_boxes[tab];
        if (!chances.empty()) return chances;
        for (const Row& row : getTableConfig("card_show")) {
            if (row["box_id"_k].integer() != FIRST_BOX + tab - 1) continue;
            // The first entry of the reward list is the one shown; the 1 in the last field never
            // reaches the player, since the cell hides its number.
            const Value& reward = row["rewardid"_k][0];
            chances.push_back({{static_cast<int>(reward[0].integer()), reward[1].integer(), 1},
                               row["probability"_k].num()});
        }
        return chances;
    }

  private:
    std::map<int, std::vector<Chance>> m_boxes;
};

class View : public PopOf<Model> {
  public:
    void show(int tab, const std::vector<Chance>& chances) {
        for (int number = 1; number <= TABS; ++number) button(number)->setSelected(number == tab);
        // The renderer keeps a reference to `chances`, so the caller must pass a vector that
        // outlives this call, as the model's does. It is replaced before the count is set, so that
        // rows made for that count show this tab.
        m_list->onRender([&chances](int index, eng::Component& row) {
            const Chance& chance = chances[index];
            createMaterial(chance.reward, *row.get<eng::Component>("cell"),
                           {.hideName = true, .hideNum = true});
            row.setTitle(getItemCfg(chance.reward).name);
            // Rounds the percentage to seven decimals, which removes binary noise: 0.07 * 100
            // would give 7.000000000000001, while here 70000000 / 1e7 gives 7. A probability of
            // 0.0123456789 becomes 1.2345679%.
            row.get<eng::Text>("lb_chance")
                ->setText(eng::numberText(std::round(chance.probability * 1e9) / 1e7) + "%");
        });
        m_list->setCount(chances.size());
        m_list->scroll().toTop();
    }

  private:
    void onCreate() override {
        window(richText("gacha_preview"));
        m_list = get<eng::List>("list");
        for (int tab = 1; tab <= TABS; ++tab) button(tab)->onClick([this, tab] { post(Msg::Show, tab); });
    }
    eng::Ref<eng::Button> button(int tab) const { return get<eng::Button>("btn_tab" + std::to_string(tab)); }

    eng::Ref<eng::List> m_list;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Show, [this](const Value& tab) { show(tab.integer()); });
    }
    void onEnter() override { show(1); }
    void show(int tab) { view().show(tab, model().getProbabilityData(tab)); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Gacha", .component = "Preview", .transfer = true});
}

}  // namespace app::ui::gacha::preview
