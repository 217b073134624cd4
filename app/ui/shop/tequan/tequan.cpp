// The privilege shop: cheaper by the player's privilege level, so many pieces until the next day.
#include <algorithm>
#include <string>
#include <vector>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/currencies.h"
#include "app/rules/discount.h"
#include "app/services/data_base.h"
#include "app/ui/cost_label.h"
#include "app/ui/countdowns.h"
#include "app/ui/goods_cell.h"
#include "app/ui/pay.h"
#include "app/ui/shop/trade.h"
#include "app/ui/ui_elements.h"
#include "app/ui/vip/privileges.h"
#include "app/ui/vip/supplement/supplement.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/time_util.h"
#include "app/vo/game_data.h"
#include "engine/ui/ui.h"

namespace app::ui::shop::tequan {

namespace {

enum class Msg { Buy, Supplement };

// A row of the config table with the number already sold, which Model::read() fills in. piecePrice
// already includes the discount.
struct Article {
    std::string shop_id;
    rules::Goods goods, piecePrice;
    int vip_level = 0;  // that may buy it
    std::int64_t limit_num = 0, sell_num = 0;
    double sell_off = 1;

    // Never negative: a limit of 3 with 5 sold gives 0, so tests against 0 suffice elsewhere.
    std::int64_t left() const { return std::max<std::int64_t>(0, limit_num - sell_num); }
    // Asks for the level each time instead of storing it, so a redraw is enough to unlock articles
    // after the level rises.
    bool isOpen() const { return vip::getCurrentLevel() >= vip_level; }
    // Only the count is multiplied; type and id stay, so an article may cost any kind of goods. 3
    // pieces at 40 make 120.
    rules::Goods price(std::int64_t num) const {
        return {piecePrice.type, piecePrice.id, piecePrice.count * num};
    }
};

// Builds the list from the tables alone, with nothing sold yet; it needs a read() before left()
// means anything.
std::vector<Article> allArticles() {
    std::vector<Article> articles;
    for (const Row& row : getTableConfig("vip_shop")) {
        // Rows with an unknown item are left out, so a row number in this screen is a place in
        // this list, not in the table.
        if (!config_tables->find<config::Item>(row["item_id"_k].text())) continue;
        Article article{.shop_id = std::string(row.key().text()),
                        .goods = {rules::GOODS_TYPE::TYPE_ITEM, row["item_id"_k].integer(), 1},
                        .piecePrice = rules::Goods::read(row["price"_k][0]),
                        .vip_level = static_cast<int>(row["vip_level"_k].integer()),
                        .limit_num = row["limit_num"_k].integer(),
                        .sell_off = row["sell_off"_k].numOr(1)};
        // The discount applies to the single piece, before multiplying, so 5 pieces cost exactly
        // five times what one does.
        article.piecePrice.count = rules::discountedPrice(article.piecePrice.count, article.sell_off);
        articles.push_back(std::move(article));
    }
    // By the number and not the text, so that "9" comes before "10". The ids must be numeric, as
    // stoll throws otherwise.
    std::ranges::sort(articles, {}, [](const Article& article) { return std::stoll(article.shop_id); });
    return articles;
}

class Model : public dataBase {
  public:
    Model() { m_duress = true; }

    const std::vector<Article>& articles() const { return m_articles; }
    // An unchecked index into the sorted list. Control and View pass rows around instead of
    // articles, which works because read() changes the counts but not the order.
    const Article& article(int row) const { return m_articles[row]; }
    std::int64_t goodsStayUntil() const { return m_until; }  // by the server's clock; 0: it doesn't say

    void read(const Value& record) {
        // The sold numbers may stand at the top of the record or one level down, under "shop".
        const Value& sold = record.has("goods"_k) ? record["goods"_k] : record["shop"_k]["goods"_k];
        for (Article& article : m_articles) article.sell_num = sold[article.shop_id].integer("sell_num"_k);
        // Turns the remaining time into a moment on the server's clock; a record without it keeps
        // the one known before.
        if (record.has("lefttime"_k)) m_until = game_data->getServerTime() + record.integer("lefttime"_k);
    }

  private:
    void onCreate() override { getData("vip_shop_list"); }
    void onEnter() override {
        // Has to come before read(), which only updates articles that are already in the list.
        m_articles = allArticles();
        read(data());
    }

    std::vector<Article> m_articles;
    std::int64_t m_until = 0;
};

class View : public PopOf<Model> {
  public:
    // Draws the list, the privilege panel and the clock. The clock comes last because an unknown
    // end leaves early.
    void refresh() {
        m_list->setCount([this] { return std::ssize(model().articles()); });
        refreshRight();
        if (model().goodsStayUntil() == 0) return;
        // At the end it posts "outdated", on which Control fetches new numbers and draws again.
        m_clock.start(
            get<eng::Text>("lb_tick"), model().goodsStayUntil(),
            [this](std::int64_t left) { showTime(left); }, [this] { post("outdated"_k); });
    }

    // More of it with one tap. It lies below the button, so that the row and the toast above stay readable.
    void offerMore(int row) {
        // The list may have no cell for this row at the moment; then there is nothing to hang the
        // offer on. Call this after read(), as the amounts offered come from left().
        const auto cell = m_list->row(row);
        const Article& article = model().article(row);
        if (!cell || article.left() == 0) return;
        auto pop = createObject("Shop", "pfb_mult_buy");
        auto offer = [&](const char* name, std::int64_t num) {
            auto button = pop->get<eng::Button>(name);
            button->setTitle("X" + std::to_string(num));
            updateCostPrefab(*button, article.price(num));
            // Captures a plain pointer: a counted reference held by its own button would keep the
            // popup alive for good. The amount is captured by value and so matches the title.
            button->onClick([this, row, num, pop = pop.get()] {
                postBuy(row, num);
                pop->root()->hidePopup(std::static_pointer_cast<eng::Component>(pop->shared_from_this()));
            });
        };
        // At most 5, but not more than are left: with 12 left the buttons offer X5 and X12, with 3
        // left both offer X3.
        offer("btn_mult_1", std::min<std::int64_t>(5, article.left()));
        offer("btn_mult_2", article.left());
        u_view->root()->showPopup(pop, *cell->get<eng::Widget>("btn_buy"));
    }

  private:
    void showTime(std::int64_t left) {
        const auto [days, hours, minutes, seconds] = time_util::calcLastDHMS(static_cast<double>(left));
        const std::string clock = hours + ":" + minutes + ":" + seconds;
        // The days appear only when there are some; on the last day the clock stands alone.
        get<eng::Text>("lb_tick")->setText(days == "0" ? clock : days + _("common_time_day") + " " + clock);
    }

    void onCreate() override {
        window(richText("shop_tequan_title"));
        get<eng::Picture>("icon_points")
            ->setUrl(res_utils::getIcon(
                getItemCfg(rules::GOODS_TYPE::TYPE_CURRENCY, rules::PRIVILEGE_POINTS).icon));
        postOnClick("btn_add", Msg::Supplement);
        m_list = get<eng::List>("list_content");
        m_list->onRender([this](int index, eng::Component& row) { showArticle(index, row); });
    }

    void showArticle(int index, eng::Component& row) {
        const Article& article = model().article(index);
        createMaterial(article.goods, *row.get<eng::Component>("pfb_item"),
                       {.hideName = true,
                        .hideNum = true,
                        .selloff = article.sell_off == 1 ? "" : rules::discountLabel(article.sell_off)});
        row.get<eng::Text>("lb_title")->setText(getItemCfg(article.goods).name);
        row.get<eng::Text>("lb_num")->setText(std::to_string(article.left()));
        row.get<eng::Text>("lb_viptip")->setText(_("shop_vip_limit", {article.vip_level}));
        // Locked goes before sold: an article above the player's level shows as locked even if
        // none are left.
        row.controller("state").select(!article.isOpen() ? "locked" : article.left() > 0 ? "open" : "sold");
        auto button = row.get<eng::Component>("btn_buy");
        // A sold-out article loses its price, but the button still posts, and Control answers with
        // a toast.
        article.left() > 0 ? updateCostPrefab(*button, article.price(1)) : hideCostPrefab(*button);
        // Captures the index and not the article, so the purchase goes by the numbers in the model
        // at the time of the tap.
        button->onClick([this, index] { postBuy(index, 1); });
    }

    void postBuy(int row, std::int64_t num) const {
        post(Msg::Buy, Value::map({{"row", row}, {"num", num}}));
    }

    void refreshRight() {
        const int level = vip::getCurrentLevel();
        const std::int64_t exp = vip::getCurrentExp(), need = vip::getCurrentExpMax();
        get<eng::Text>("lb_lv_name")->setText(_("VIP_cur", {level}));
        // Tells how much is missing for the next level: with 120 of 300 at level 4, it names 180
        // and level 5. At the highest level there is no next one, so the text is empty.
        get<eng::Text>("lb_lv_des")
            ->setText(vip::isHighestLevel() ? "" : _("VIP_des_levelup", {need - exp, level + 1}));
        vip::showPoints(*get<eng::ProgressBar>("pgb_vip"));
    }

    eng::Ref<eng::List> m_list;
    Countdowns m_clock;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Buy, [this](const Value& wish) { buy(wish.integer("row"_k), wish.integer("num"_k)); });
        // Level and points may have changed there, so the screen is drawn again; the numbers sold
        // come from the model, without a new request.
        on(Msg::Supplement, [this] { vip::openSupplement(life().bind([this] { view().refresh(); })); });
        on("outdated"_k, [this] {
            model().getNetData("vip_shop_list", {}, [this](const Value& answer) { read(answer); });
        });
    }

    void onEnter() override { view().refresh(); }

    void buy(int row, std::int64_t num) {
        const Article& article = model().article(row);
        // Tested against the model before paying, so a tap on a row that has sold out since costs
        // nothing.
        if (article.left() == 0) return addMoveTips(_("shop_sold_out"));
        // Keeps the row and looks the article up again when it runs, rather than holding on to the
        // reference above.
        auto order = [this, row, num] {
            model().getNetData("buy_vip_goods",
                               Value::map({{"config_id", model().article(row).shop_id}, {"num", num}}),
                               [this, row](const Value& answer) {
                                   // Must come before offerMore(), which needs the new number left
                                   // and a cell of the redrawn list. So each purchase leads to a
                                   // further offer until nothing is left.
                                   read(answer["shop"_k]);
                                   view().offerMore(row);
                                   tellBought(answer["reward"_k]);
                               });
        };
        // Several pieces at once are confirmed first; a single one is paid for straight away. Both
        // run the same order afterwards.
        num > 1 ? askAndPay(*this, article.price(num), order, true) : pay(*this, article.price(num), order);
    }

    // Model first, then view, since the view takes the numbers left and the end time from the
    // model.
    void read(const Value& record) {
        model().read(record);
        view().refresh();
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Shop", .component = "Main_tequan", .hud = {"rt"}});
}

}  // namespace app::ui::shop::tequan
