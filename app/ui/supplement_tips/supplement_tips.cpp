// What is missing before something can begin, until nothing is missing any more.
#include "app/ui/supplement_tips/supplement_tips.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/util.h"
#include "app/vo/missing_goods.h"
#include "engine/ui/list.h"
#include "engine/ui/text.h"

namespace app {

// Only the part of the costs that uncoveredCosts leaves goes into the view's params, together with
// the callback; the model below works from those params alone.
void openSupplementTips(const std::vector<rules::Goods>& costs, std::function<void()> callback) {
    rootController->openView("supplement_tips", supplementParams(uncoveredCosts(costs), std::move(callback)));
}

namespace ui::supplement_tips {

namespace {

class Model : public dataBase {
  public:
    // Works the shortfall out anew from needItems on each call and keeps no result, so the control
    // can ask again after every change of goods.
    std::vector<rules::Goods> missing() const {
        return missingGoods(rules::readGoodsList(params()["needItems"_k])).goods;
    }
};

class View : public PopOf<Model> {
  public:
    void refresh() {
        // The new list has to be in place before the count is set, because the row renderer
        // indexes m_missing.
        m_missing = model().missing();
        m_list->setCount([this] { return std::ssize(m_missing); });
    }

  private:
    void onCreate() override {
        addGrayBg();
        get<eng::Text>("lb_title")->setText(richText("supplement_tips_title"));
        get<eng::Text>("lb_des")->setText(richText("supplement_tips_des"));
        get<eng::Component>("btn_main")->setTitle(richText("supplement_tips_title"));
        postOnClick("btn_main", "supplement"_k);
        postOnClick("btn_back", MSG_CLOSE);
        m_list = get<eng::List>("list_1");
        m_list->onRender([this](int index, eng::Component& row) {
            const rules::Goods& goods = m_missing[index];
            const GoodsInfo info = getItemCfg(goods);
            const bool currency = goods.type == rules::GOODS_TYPE::TYPE_CURRENCY;
            // Currencies take their picture from the bigicon column of their config row, other
            // goods use the icon that getItemCfg found.
            row.setIcon(res_utils::getIcon(currency ? info.row["bigicon"_k].text() : info.icon));
            row.setTitle(util::shortNumber(goods.count, true));
        });
    }

    eng::Ref<eng::List> m_list;
    std::vector<rules::Goods> m_missing;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The params are handed on whole, so the next view works from the same needs.
        on("supplement"_k, [this] { openView("supplement", model().params()); });
        // With two goods missing, getting one leaves a single row; getting the other closes the
        // view.
        on(UI_EVENT::GOODS_CHANGED, [this] {
            if (model().missing().empty())
                closeView();
            else
                view().refresh();
        });
    }
    // The first fill of the list, as onCreate sets a renderer but no count.
    void onEnter() override { view().refresh(); }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Supplement", .component = "tips", .transfer = true, .hud = {"rt"}});
}

}  // namespace ui::supplement_tips

}  // namespace app
