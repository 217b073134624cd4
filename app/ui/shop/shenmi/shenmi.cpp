// The mystery shop: a few things at a good price, others every few hours or when the player asks for them.
#include <algorithm>
#include <array>
#include <string>
#include <vector>

#include "app/config_utils/config_tables.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/discount.h"
#include "app/services/clean_redot.h"
#include "app/services/data_base.h"
#include "app/ui/cost_label.h"
#include "app/ui/countdowns.h"
#include "app/ui/goods_cell.h"
#include "app/ui/pay.h"
#include "app/ui/shop/trade.h"
#include "app/ui/ui_elements.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "app/vo/reddot_data.h"
#include "engine/ui/ui.h"

namespace app::ui::shop::shenmi {

namespace {

enum class Msg { Buy, Restock };

constexpr int GROUPS = 4;
constexpr int REFRESHES = 5;

// A row of the config table joined with the number sold that the server reports. The price already
// includes the discount.
struct Article {
    std::int64_t shop_id = 0;
    rules::Goods shop_reward, price;
    std::int64_t sell_max = 0, sell_num = 0;
    double sell_off = 1;

    // A limit of 0 counts as sold out too.
    bool soldOut() const { return sell_num >= sell_max; }
};

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    bool isOpen() const { return m_open; }
    // The number must be from 1 to GROUPS; it isn't checked here.
    const std::vector<Article>& group(int number) const {  // from 1
        return m_groups[number - 1];
    }
    std::int64_t refreshesLeft() const { return REFRESHES - m_refreshes; }
    const rules::Goods& refreshCost() const { return m_refreshCost; }
    std::int64_t goodsStayUntil() const { return m_until; }  // by the server's clock; 0: it doesn't say

    // Takes over a whole record from the server. An empty goods_list means the shop is closed; the
    // old groups then stay in the model, but the view stops before drawing them.
    void read(const Value& record) {
        m_open = !record["goods_list"_k].empty();
        if (!m_open) return;
        // add() only appends, so without this a second record would pile its articles on those of
        // the first.
        m_groups = {};
        // The list says which articles are offered; how many of each are sold stands apart, under
        // the same key.
        for (const Value& key : record["goods_list"_k].items()) add(key, record["goods"_k][key.text()]);
        // Gives the articles a fixed order within their group, whatever order the server lists
        // them in.
        for (auto& group : m_groups) std::ranges::sort(group, {}, &Article::shop_id);
        // Keeps refreshesLeft() between 0 and REFRESHES: 7 used would count as 5 and leave 0, not
        // -2.
        m_refreshes = std::clamp<std::int64_t>(record.integer("refresh_times"_k), 0, REFRESHES);
        m_refreshCost = rules::Goods::read(record["refresh_cost"_k]);
        // The server sends a duration, which is kept as a moment: 600 left at server time 1000
        // gives 1600. A record without it leaves the earlier moment in force.
        if (record.has("lefttime"_k)) m_until = game_data->getServerTime() + record.integer("lefttime"_k);
    }

    // Accepts a record wrapped in mystery_shop as well as a bare one. The result refers into the
    // payload, so it must be used while that lives.
    static const Value& recordOf(const Value& payload) {
        return payload.has("mystery_shop"_k) ? payload["mystery_shop"_k] : payload;
    }

  private:
    void onCreate() override { getData("mystery_shop_list"); }
    void onEnter() override { read(recordOf(data())); }

    // The server may know rows that this version doesn't.
    void add(const Value& key, const Value& sold) {
        const Row row = getTableConfig("mystery_shop")[key.text()];
        const std::int64_t group = row["sort"_k].integer();
        // Besides unknown rows this drops groups outside 1 to 4, which would index past m_groups.
        if (!row || group < 1 || group > GROUPS) return;
        Article article{.shop_id = key.integer(),
                        .shop_reward = rules::Goods::read(row["shop_reward"_k][0]),
                        .price = rules::Goods::read(row["price"_k][0]),
                        .sell_max = row["sell_max"_k].integer(),
                        .sell_num = sold.integer("sell_num"_k),
                        .sell_off = row["sell_off"_k].numOr(1)};
        // Discounted once, here, so that the label, the payment and the article sent with a tap
        // share one figure. Without sell_off the factor is 1.
        article.price.count = rules::discountedPrice(article.price.count, article.sell_off);
        m_groups[group - 1].push_back(article);
    }

    std::array<std::vector<Article>, GROUPS> m_groups;
    bool m_open = false;
    std::int64_t m_refreshes = 0, m_until = 0;
    rules::Goods m_refreshCost;
};

// A tap on an article.
struct Wish {
    Article article;
    // Weak, so that a purchase under way doesn't keep a cell alive that the list has dropped.
    std::weak_ptr<eng::Component> cell;
};

class View : public PopOf<Model> {
  public:
    // Draws everything from the model and can be called again after any record. A closed shop only
    // switches the state, as there is nothing to fill in.
    void refresh() {
        u_view->controller("shop").select(model().isOpen() ? "open" : "closed");
        if (!model().isOpen()) return;
        // With 2 refreshes used it reads "3/5".
        get<eng::Text>("lb_times")
            ->setText(std::to_string(model().refreshesLeft()) + "/" + std::to_string(REFRESHES));
        const rules::Goods& cost = model().refreshCost();
        auto button = get<eng::Component>("btn_refresh");
        // A restock without a cost gets a label of its own and no price; Control likewise skips
        // the payment for it.
        button->setTitle(cost.count > 0 ? _("common_refresh") : _("shop_shenmi_btn_refresh"));
        cost.count > 0 ? updateCostPrefab(*button, cost) : hideCostPrefab(*button);
        button->setEnabled(model().refreshesLeft() > 0);
        // The count is fixed: a group without articles still gets its row, with a note that there
        // is nothing.
        m_groups->setCount(GROUPS);
        auto clock = get<eng::Text>("lb_tick");
        // Without a known end there is nothing to count down to, so no clock is started.
        if (model().goodsStayUntil() == 0) return;
        // When the time is up, "outdated" makes Control fetch the list again, and the record it
        // brings leads back here.
        m_clock.start(
            clock, model().goodsStayUntil(),
            [clock = clock.get()](std::int64_t left) {
                clock->setText(time_util::calcLastHMS(static_cast<double>(left)));
            },
            [this] { post("outdated"_k); });
    }

  private:
    void onCreate() override {
        window(richText("shop_shenmi_title"));
        postOnClick("btn_refresh", Msg::Restock);
        m_groups = get<eng::List>("list_content");
        m_groups->onRender([this](int index, eng::Component& row) { showGroup(index + 1, row); });
    }

    void showGroup(int number, eng::Component& row) {
        constexpr std::size_t perLine = 4;
        constexpr float empty = 150, title = 50, line = 250;
        const std::vector<Article>& group = model().group(number);
        row.get<eng::Text>("lb_title")->setText(_("shop_type_title_" + std::to_string(number)));
        row.get<eng::Text>("lb_des")->setText(group.empty() ? _("common_none") : "");
        // Rounds up to whole lines: 5 articles give (5 + 3) / 4 = 2, and the row is then 50 + 2 *
        // 250 = 550 high. An empty group has 0 lines and takes the fixed height of 150.
        const auto lines = static_cast<float>((group.size() + perLine - 1) / perLine);
        row.setHeight(group.empty() ? empty : title + line * lines);
        auto items = row.get<eng::List>("list_items");
        items->setHeight(line * lines);
        // Captures a copy of the group, since the list may draw cells later, when read() has
        // already emptied the model's groups.
        items->onRender([this, group](int index, eng::Component& cell) { showArticle(group[index], cell); });
        items->setCount(group.size());
    }

    void showArticle(const Article& article, eng::Component& cell) {
        auto item = cell.get<eng::Component>("pfb_item");
        // The discount label stays empty at a factor of 1, the full price.
        createMaterial(article.shop_reward, *item,
                       {.hideName = true,
                        .selloff = article.sell_off == 1 ? "" : rules::discountLabel(article.sell_off)});
        cell.controller("state").select(article.soldOut() ? "sold" : "open");
        cell.get<eng::Text>("lb_name")->setText(getItemCfg(article.shop_reward).name);
        updateCostPrefab(*cell.get<eng::Component>("price"), article.price);
        // The tap carries the article as it was drawn, so the price paid is the one the player saw
        // on the cell.
        cell.onClick([this, article, item] {
            post(Msg::Buy, Value::object(std::make_shared<Wish>(Wish{article, item})));
        });
    }

    eng::Ref<eng::List> m_groups;
    Countdowns m_clock;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Buy, [this](const Value& wish) { buy(*wish.object<Wish>()); });
        on(Msg::Restock, [this] {
            // Only a restock that costs something asks the player and goes through payment; both
            // ways end in restockNow().
            if (model().refreshCost().count == 0) return restockNow();
            askAndPay(*this, model().refreshCost(), [this] { restockNow(); });
        });
        // Asks for the same list as on creation, so the answer goes through recordOf() again.
        on("outdated"_k, [this] {
            model().getNetData("mystery_shop_list", {},
                               [this](const Value& answer) { read(Model::recordOf(answer)); });
        });
    }

    void onEnter() override {
        if (game_data->reddotData->get_redot_build16()) cleanRedotByKey("mystery");
        view().refresh();
    }

    // The model must take the record before the view draws, as refresh() reads nothing but the
    // model.
    void read(const Value& record) {
        model().read(record);
        view().refresh();
    }

    void buy(const Wish& wish) {
        // Judged by the copy made when the cell was drawn; the tap ends here with a toast, before
        // any payment.
        if (wish.article.soldOut()) return addMoveTips(_("shop_sold_out"));
        pay(*this, wish.article.price, [this, wish] {
            model().getNetData("buy_mystery_goods",
                               Value::map({{"num", 1}, {"config_id", wish.article.shop_id}}),
                               [this, wish](const Value& answer) {
                                   // Redraws the list first, which may do away with the tapped
                                   // cell. That is why the cell is locked only afterwards, and the
                                   // flight is left out if it's gone.
                                   read(answer["shop"_k]);
                                   if (auto cell = wish.cell.lock()) flyFrom(*cell, wish.article.shop_reward);
                                   tellBought(answer["reward"_k]);
                               });
        });
    }

    void restockNow() {
        model().getNetData("refresh_mystery_goods_list", {}, [this](const Value& answer) {
            // This answer is the bare record, so it needs no recordOf(). The toast waits for the
            // answer and comes once the new goods are drawn.
            read(answer);
            addMoveTips(_("common_refresh_success"));
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Shop", .component = "Main_shenmi", .hud = {"rt"}});
}

}  // namespace app::ui::shop::shenmi
