// The player's privilege level: what each level grants, its gift, and a reward for every day.
#include <algorithm>
#include <string>
#include <vector>

#include "app/config_utils/config_tables.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/services/data_base.h"
#include "app/ui/cost_label.h"
#include "app/ui/goods_cell.h"
#include "app/ui/guide_steps.h"
#include "app/ui/guide_target.h"
#include "app/ui/pay.h"
#include "app/ui/ui_elements.h"
#include "app/ui/vip/privileges.h"
#include "app/ui/vip/supplement/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::vip {

namespace {

enum class Msg { ShowGift };

// Keeps the privilege lines of each level and the level whose page is open. That page need not be
// the player's own level: gift, price and reward are read for cur_level, while getCurrentLevel()
// stands for what the player has reached.
class Model : public dataBase {
  public:
    // Levels count from 0, so a table of 11 rows gives 10. It counts what onEnter has read and
    // means nothing before that.
    int maxvip() const { return static_cast<int>(m_lines.size()) - 1; }
    int pageLevel() const { return cur_level; }
    // At either end the page stays where it is: on level 0 a turn by -1 gives 0 again. This keeps
    // cur_level a valid index into m_lines.
    void turnPage(int by) { cur_level = std::clamp(cur_level + by, 0, maxvip()); }

    Row levelRow() const { return getTableConfig("vip")[std::to_string(cur_level)]; }
    const std::vector<PrivilegeLine>& privileges() const { return m_lines[cur_level]; }
    // The status holds a list of the levels whose gift has been bought, so the page's level is
    // looked up in it as a Value.
    bool isGiftBought() const {
        const auto levels = game_data->getUserStatusByKey("vip"_k, "own_vip_gift"_k);
        return std::ranges::find(levels.items(), Value(cur_level)) != levels.items().end();
    }
    rules::Goods giftPrice() const { return rules::crystal(levelRow()["vip_buy_price"_k].integer()); }
    std::vector<rules::Goods> getCurrentVipBoxReward() const {
        return rules::readGoodsList(levelRow()["vip_buy_reward"_k]);
    }

  private:
    // Looks the rows up by number, "0", "1" and so on, so that an index into m_lines is the level
    // itself. The table's keys therefore have to run from 0 without a gap.
    void onEnter() override {
        const Table& levels = getTableConfig("vip");
        for (std::size_t level = 0; level < levels.size(); ++level)
            m_lines.push_back(privilegeLines(levels[std::to_string(level)]["des"_k].text()));
        // Opens on the player's own level. A level above the last row shows the last page instead
        // of reading past the end of m_lines.
        cur_level = std::clamp(getCurrentLevel(), 0, maxvip());
    }

    std::vector<std::vector<PrivilegeLine>> m_lines;  // by level
    int cur_level = 0;                                // whose page is shown
};

class View : public PopOf<Model> {
  public:
    // Shows what depends on the player and not on the page. It is apart from
    // loadCurrentVipPrivilege, so a change of goods can update it without sending the list of
    // rights back to its top.
    void loadVipInfo() {
        get<eng::Text>("lb_level")->setText(std::to_string(getCurrentLevel()));
        showPoints(*get<eng::ProgressBar>("progress"));
        const bool claimed = game_data->getUserStatusByKey("vip"_k, "own_daily_reward"_k).integer() == 1;
        u_view->controller("daily").select(claimed ? "claimed" : "open");
        updateCountdown();
    }

    void updateCountdown() { get<eng::Text>("lb_countdown")->setText(time_util::getTodayLeftStr()); }

    // Shows the page of the model's present level, so the model has to be turned first. Both lists
    // ask the model for their count and rows, which is why setting the count anew is enough to
    // change what they show.
    void loadCurrentVipPrivilege() {
        const int level = model().pageLevel();
        get<eng::Component>("heading_rights")->setTitle(_("VIP_title_zhuanshu", {level}));
        get<eng::Component>("heading_gift")->setTitle(_("VIP_title_libao", {level}));
        showGiftPrice(level);
        // The arrows go at the ends: level 0 has no left one, the highest level no right one.
        get<eng::Widget>("btn_left")->setVisible(level > 0);
        get<eng::Widget>("btn_right")->setVisible(level < model().maxvip());
        m_rights->setCount([this] { return std::ssize(model().privileges()); });
        m_rights->scroll().toTop();
        m_gift->setCount([this] { return std::ssize(model().getCurrentVipBoxReward()); });
    }

    void showGift() {
        auto pop = createObject("Vip", "frame_vip_reward");
        auto list = pop->get<eng::List>("reward_list");
        // The renderer below gets its own copy of the gift, as it lives on after this method has
        // returned and must not depend on which page the model is at.
        const std::vector<rules::Goods> gift = model().getCurrentVipBoxReward();
        list->onRender([gift](int index, eng::Component& row) {
            const rules::Goods& goods = gift[index];
            createMaterial(goods, *row.get<eng::Component>("icon"), {.hideName = true, .hideNum = true});
            row.get<eng::Text>("name")->setText(getItemCfg(goods).name);
            row.get<eng::Text>("num")->setText("x" + std::to_string(goods.count));
        });
        list->setCount(gift.size());
        u_view->root()->showPopup(pop, *get<eng::Widget>("btn_reward_box_big"), eng::UiRoot::Side::Above);
    }

    Value dailyRewardTarget() const { return hintTarget(*u_view, *get<eng::Widget>("btn_daily")); }

  private:
    void onCreate() override {
        window(richText("VIP_title"));
        get<eng::Picture>("loader_vip_icon")
            ->setUrl(res_utils::getIcon(
                getItemCfg({rules::GOODS_TYPE::TYPE_CURRENCY, rules::PRIVILEGE_POINTS}).icon));
        postOnClick("btn_add", "add"_k);
        // The daily button and the award button post the same message, so both end in the same
        // claim.
        postOnClick("btn_daily", "award"_k);
        postOnClick("btn_award", "award"_k);
        postOnClick("btn_gift", "gift"_k);
        // The value that goes along is the number of pages to turn, and Model::turnPage adds it to
        // the level.
        postOnClick("btn_left", "change"_k, -1);
        postOnClick("btn_right", "change"_k, 1);
        postOnClick("btn_reward_box_big", Msg::ShowGift);

        m_gift = get<eng::List>("list_gift");
        m_gift->onRender([this](int index, eng::Component& row) {
            createMaterial(model().getCurrentVipBoxReward()[index], *row.get<eng::Component>("cell"),
                           {.hideName = true});
        });
        m_rights = get<eng::List>("list_content");
        m_rights->onRender([this](int index, eng::Component& row) {
            constexpr float gap = 5;
            const PrivilegeLine& line = model().privileges()[index];
            auto content = row.get<eng::Text>("content");
            content->setText(eng::Markup::source(line.des));
            // The text has to be set before this, since both the row's height and the mark's place
            // are measured from it. A text 40 high makes a row of 45; one that starts at 10 and is
            // 120 wide puts the mark at 135.
            row.setHeight(content->height() + gap);
            auto mark = row.get<eng::Widget>("icon");
            mark->setVisible(line.isnew);
            mark->setXY(content->x() + content->textSize().width + gap, mark->y());
        });
    }

    void showGiftPrice(int level) {
        auto button = get<eng::Component>("btn_gift");
        // Bought goes before reached in the choice of the title. For a player on level 3, page 5
        // names the level that unlocks it, and page 2 offers the gift or says that it is bought.
        const bool reached = level <= getCurrentLevel(), bought = model().isGiftBought();
        button->setTitle(bought    ? _("shop_bought")
                         : reached ? _("shop_buy")
                                   : _("shop_vip_limit_unlock", {level}));
        button->setGrey(bought);
        // One button serves all pages, so the price must be taken away again where it does not
        // apply, or that of the page before would stay.
        reached && !bought ? updateCostPrefab(*button, model().giftPrice()) : hideCostPrefab(*button);
    }

    eng::Ref<eng::List> m_rights, m_gift;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::ShowGift, [this] { view().showGift(); });
        on("change"_k, [this](const Value& by) {
            model().turnPage(by.integer());
            view().loadCurrentVipPrivilege();
        });
        // The points may have changed while the pop was open, so both the player's part and the
        // page are shown anew.
        on("add"_k, [this] { openSupplement(life().bind([this] { refresh(); })); });
        on("award"_k, [this] { claim("get_vip_daily_reward"); });
        on("gift"_k, &Control::buyGift);
        // Updates the player's part alone: the page that is open and its scroll position stay as
        // they are.
        for (const char* change : {UI_EVENT::GOODS_CHANGED, UI_EVENT::NEW_DAY})
            on(change, [this] { view().loadVipInfo(); });
    }

    void onEnter() override {
        view().loadVipInfo();
        view().loadCurrentVipPrivilege();
        setTimer(1, [this](double) { view().updateCountdown(); });
        constexpr int WELCOME = 1301, DAILY_REWARD = 1302, FAREWELL = 1303;
        // The daily reward is the one hint that points at a widget; the others get an empty value.
        guide::explain(*this, WELCOME, FAREWELL, [this](int hint) {
            return hint == DAILY_REWARD ? view().dailyRewardTarget() : Value();
        });
    }

    // A gift that is out of reach or already bought is asked for at once, without the check of the
    // price, so the player gets the server's answer and not a word about crystals.
    void buyGift() {
        auto buy = [this] { claim("own_vip_gift", Value::map({{"level", model().pageLevel()}})); };
        // The server tells why not.
        if (model().pageLevel() > getCurrentLevel() || model().isGiftBought()) return buy();
        withEnough(model().giftPrice(), buy);
    }

    // Serves the daily reward and the gift alike. The screen is refreshed in the answer, not
    // before it, because only then can the status tell of the claim.
    void claim(const char* api, Value params = Value::map()) {
        model().getReward(api, std::move(params), [this](const Value& answer) {
            rewardsTip(rules::readGoodsList(answer["reward"_k]));
            refresh();
        });
    }

    void refresh() {
        view().loadVipInfo();
        view().loadCurrentVipPrivilege();
        // The HUD hears this message and draws its name card anew.
        updateMsg("updateNameCard"_k, {}, "widget");
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Vip", .component = "Main", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::vip
