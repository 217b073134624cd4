// Universal fragments become those of one character.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/view_base.h"
#include "app/services/data_base.h"
#include "app/ui/card/exchange/universal.h"
#include "app/ui/goods_cell.h"
#include "app/ui/ui_elements.h"
#include "app/utils/event_mgr.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::card::exchange {

namespace {

enum class Msg { Less = 1, More, Most, Exchange };

// Opened with `exchangeID`, the character's fragment, and `need`, how many of them the next skill takes.
class Model : public dataBase {
  public:
    std::string fragment, universal;
    std::int64_t need = 0, held = 0, universalHeld = 0;
    std::int64_t count = 0;  // to exchange

    // One universal fragment makes one of the character's. With 30 needed, 12 held and 10
    // universal ones it is min(10, 18) = 10. With 35 held the difference is -5, and the 0 keeps
    // the upper bound of the clamp from falling below the lower one.
    std::int64_t most() const { return std::max<std::int64_t>(0, std::min(universalHeld, need - held)); }
    // The count is changed through here, so it stays between 0 and most().
    void change(std::int64_t to) { count = std::clamp<std::int64_t>(to, 0, most()); }
    void refresh() {
        held = game_data->player->countItemForId(fragment);
        universalHeld = game_data->player->countItemForId(universal);
        // Fits the chosen count to the new stocks, so it has to come after both are read.
        change(count);
    }

  private:
    void onEnter() override {
        fragment = params().text("exchangeID"_k);
        need = params().integer("need"_k);
        // Has to be known before refresh(), which counts how many of it the player holds.
        universal = universalFor(fragment);
        refresh();
    }
};

class View : public PopOf<Model> {
  public:
    // Shows the stocks as they would be after the exchange. With 12 held, 10 universal ones, 30
    // needed and 4 chosen, it reads 6 left, 16 held and "16/30".
    void refresh() {
        const Model& now = model();
        cell("cell_universal", now.universal);
        cell("cell_fragment", now.fragment);
        get<eng::Text>("lb_universal")->setText(now.universalHeld - now.count);
        get<eng::Text>("lb_fragment")->setText(now.held + now.count);
        get<eng::Text>("lb_count")->setText(now.count);
        auto progress = get<eng::ProgressBar>("prog_need");
        // At least 1, so that the bar has a range even when nothing is needed.
        progress->setRange(0, static_cast<double>(std::max<std::int64_t>(1, now.need)));
        progress->setValue(static_cast<double>(now.held + now.count));
        progress->setTitle(std::to_string(now.held + now.count) + "/" + std::to_string(now.need));
        // Also true when nothing can be exchanged at all, so both ways to raise the count are
        // closed then.
        const bool atMost = now.count >= now.most();
        get<eng::Widget>("btn_less")->setEnabled(now.count > 0);
        get<eng::Widget>("btn_exchange")->setEnabled(now.count > 0);
        get<eng::Widget>("btn_more")->setEnabled(!atMost);
        auto most = get<eng::Component>("btn_most");
        most->setVisible(!atMost);
        // What the button would still add: with 4 chosen of at most 10 it says "+6".
        most->setTitle("+" + std::to_string(now.most() - now.count));
    }

  private:
    void onCreate() override {
        window(_("card_skill_upgarde_soul_exchange_title"));
        postOnClick("btn_less", Msg::Less);
        postOnClick("btn_more", Msg::More);
        postOnClick("btn_most", Msg::Most);
        postOnClick("btn_exchange", Msg::Exchange);
    }

    void cell(const char* name, const std::string& item) {
        createMaterial({rules::GOODS_TYPE::TYPE_ITEM, Value(item).integer(), 1}, *get<eng::Component>(name),
                       {.hideNum = true});
    }
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // `to` is run when the message comes, not here, so it starts from the count of that
        // moment. It need not mind the bounds: one less than 0 is clamped back to 0.
        auto changes = [this](Msg msg, std::function<std::int64_t()> to) {
            on(msg, [this, to = std::move(to)] {
                model().change(to());
                view().refresh();
            });
        };
        changes(Msg::Less, [this] { return model().count - 1; });
        changes(Msg::More, [this] { return model().count + 1; });
        changes(Msg::Most, [this] { return model().most(); });
        on(Msg::Exchange, &Control::exchange);
        on(UI_EVENT::GOODS_CHANGED, &Control::refresh);
    }

    // A link to this screen names no fragment: there is nothing to exchange then.
    void onEnter() override {
        // The same happens for a fragment whose quality has no universal one.
        if (model().universal.empty()) return closeView();
        view().refresh();
    }

    void refresh() {
        model().refresh();
        view().refresh();
    }

    void exchange() {
        // The server is not asked for an exchange of nothing.
        if (model().count < 1) return;
        const Value fragment =
            Value::list({rules::GOODS_TYPE::TYPE_ITEM, Value(model().fragment).integer(), 1});
        model().getNetData(
            "package_character_exchange",
            Value::map({{"config_id", model().universal}, {"num", model().count}, {"target", fragment}}),
            [this](const Value&) {
                // Set back before the refresh, which would otherwise keep the old count as far as
                // it still fits and offer the same exchange again.
                model().change(0);
                refresh();
                // The skill screen shows these stocks, too, and learns of the change here.
                updateMsg("update"_k, {}, "card.levelup.skill");
            });
    }
};

}  // namespace

// The two are matched by quality, and the first match in the table is taken. An id that is not in
// the table gives an empty result, on which the screen closes.
std::string universalFor(const std::string& fragment) {
    const auto* item = config_tables->find<config::Item>(fragment);
    if (!item) return {};
    for (const config::Item& other : config_tables->all<config::Item>())
        if (other.item_sort == config::ITEM_SORT::UNIVERSAL_FRAGMENT && other.quality == item->quality)
            return other.id;
    return {};
}

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Card", .component = "FragmentExchange", .transfer = true});
}

}  // namespace app::ui::card::exchange
