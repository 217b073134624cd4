// Items that raise the privilege level, under a bar of the level's points.
#include "app/ui/vip/supplement/supplement.h"

#include "app/config_utils/goods_info.h"
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/rules/currencies.h"
#include "app/ui/item_fly.h"
#include "app/ui/supplement.h"
#include "app/ui/supplement/control.h"
#include "app/ui/vip/privileges.h"
#include "app/utils/res_utils.h"
#include "app/utils/string_config.h"
#include "app/utils/util.h"

namespace app::ui::vip {

// On the highest level only the message appears: no view opens, and `closed` isn't called.
void openSupplement(std::function<void()> closed) {
    if (isHighestLevel()) return addMoveTips(_("common_enough_lvup"));
    // Asks for just what the level still lacks: with 120 points of 300 that is 180.
    const rules::Goods missing{rules::GOODS_TYPE::TYPE_CURRENCY, rules::PRIVILEGE_POINTS,
                               getCurrentExpMax() - getCurrentExp()};
    rootController->openView("vip.supplement", supplementParams({missing}, std::move(closed)));
}

}  // namespace app::ui::vip

namespace app::ui::vip::supplement {

namespace {

// Gives the shared supplement screen its numbers. They are read at every call, so the bar follows
// the points as items are used.
class Model : public SupplementModel {
    ExchangeInfo getExchangeInfo() const override {
        return {.have = getCurrentExp(),
                .need = getCurrentExpMax(),
                .icon = res_utils::getIcon(
                    getItemCfg({rules::GOODS_TYPE::TYPE_CURRENCY, rules::PRIVILEGE_POINTS}).icon)};
    }
};

class View : public SupplementView {
  public:
    void updateVipLevel(int level) { get<eng::Text>("lbl_vip_level")->setText(std::to_string(level)); }

    void playExpAddAnim(std::int64_t num) { playGain(*get<eng::Component>("expAddHolder"), num); }

    // In world coordinates, as the target for the rewards that Control sends flying.
    eng::Vec2 pointsIcon() const { return loader_icon->worldMiddle(); }

  private:
    std::string getTitle() const override { return "提升特权等级"; }
    void initView() override {
        u_view->controller("head").select("privilege");
        get<eng::Picture>("loader_vip_icon")->setUrl("ui://Vip/vip_sp_vip_txt_bg");
    }
};

class Control : public SupplementControl {
    // Hides the base method to give the view its own type. The cast holds because screen() below
    // pairs this Control with this View.
    View& view() const { return static_cast<View&>(SupplementControl::view()); }

    void updateProgress() override {
        // The base class updates the bar; the level is written along with it because added points
        // may have raised it.
        SupplementControl::updateProgress();
        view().updateVipLevel(getCurrentLevel());
    }

    // Shows the gain from the first reward only, then closes the screen if that gain has led to
    // the highest level. An empty reward list skips the animation but not the test of the level.
    void refreshView(const Value& data) override {
        const auto rewards = rules::readGoodsList(data["reward"_k]);
        if (!rewards.empty()) view().playExpAddAnim(rewards[0].count);
        if (!isHighestLevel()) return;  // further points would be for nothing
        addMoveTips(_("common_enough_lvup"));
        updateMsg(MSG_CLOSE);
    }

    void flyRewards(eng::Vec2 from, const std::vector<rules::Goods>& rewards) override {
        ItemFly fly{.first_T = 0, .sec_T = 0.3f};
        // Every reward, whatever its type, flies from the same point to the icon of the points.
        for (const rules::Goods& reward : rewards)
            fly.data_list.push_back({.item = reward, .start_pos = from, .end_pos = view().pointsIcon()});
        openItemFly(fly);
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Supplement", .component = "Main", .alsoUses = {"Vip"}, .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::vip::supplement
