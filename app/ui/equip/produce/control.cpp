// The workshop of the equipment building.
#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/control_base.h"
#include "app/frame/toast.h"
#include "app/rules/currencies.h"
#include "app/ui/equip/produce/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/pay.h"
#include "app/ui/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"

namespace app::ui::equip::produce {

namespace {

// Carries the view's messages to the model and the server and redraws what changed. Queue answers
// replace the whole queue; a finished combine or resolve ends in worked(), which reads the stock
// again and settles what is chosen.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        // The index is a row of list_produce, which the view fills from the same producible()
        // list, so both must keep the same order.
        on(Msg::Produce, [this](const Value& index) {
            const auto& recipe = *model().producible()[index.integer()];
            change("material_create", Value::map({{"config_id", recipe.id}}));
        });
        on(Msg::Cancel, [this](const Value& slot) { cancel(slot.integer()); });
        // Passes tab(), not kind(): on the Resolve page kind() is Materials whatever the tab, so
        // the Drawings tab would be lost on leaving it.
        onTab(Msg::OpenPage,
              [this](const Value& page) { open(static_cast<Page>(page.integer()), model().tab()); });
        onTab(Msg::OpenTab, [this](const Value& tab) {
            // kind() is Materials on the Resolve page, so there tab 1 leads to the drawings on the
            // Combine page, while tab 0 changes nothing.
            if (static_cast<Kind>(tab.integer()) != model().kind())
                open(Page::Combine, static_cast<Kind>(tab.integer()));
        });
        on(Msg::Select, [this](const Value& place) {
            select({static_cast<int>(place[0].integer()), static_cast<int>(place[1].integer())});
        });
        on(Msg::Combine, [this](const Value& times) { combine(times.integer()); });
        on(Msg::Resolve, [this](const Value& times) { resolve(times.integer()); });
        on("outdated"_k, &Control::askForQueue);
        on(UI_EVENT::GOODS_CHANGED, [this] {
            // worked() reads the stock again when the parts have landed, so a change skipped here
            // is caught up then.
            if (m_partsFly) return;
            model().refreshStock();
            view().showGoods();
        });
    }

    void onEnter() override {
        view().showPage();
        setTimer(1, [this](double) {
            view().showTime();
            // An idle workshop has no time left either; without the check for an empty queue it
            // would ask the server again and again.
            const bool firstIsDone = !model().queue().empty() && model().timeLeft() == 0;
            if (firstIsDone) askForQueue();
        });
    }

    void open(Page page, Kind kind) {
        // Opening drops the selection, so an offer to repeat the work on the former item has to go
        // as well.
        model().open(page, kind);
        view().hideOffer();
        view().showPage();
    }

    void select(Place place) {
        model().select(place);
        view().hideOffer();
        view().showStock();
    }

    // --- queue

    void change(const char* api, Value params) {
        model().getNetData(api, std::move(params), [this](const Value& answer) {
            model().readQueue(answer);
            view().showQueue();
        });
    }

    void askForQueue() {
        // Sets the flag and looks at its former value in one step. The timer finds the first job
        // done on each tick until the new queue is there, and this keeps it to one request at a
        // time.
        if (std::exchange(m_asks, true)) return;
        auto request = std::make_shared<NetParams>("material_list", Value(), [this](const Value& answer) {
            m_asks = false;
            model().readQueue(answer);
            view().showQueue();
        });
        request->failed = [this] {
            constexpr double PAUSE = 10;
            // The flag stays set through the pause, so the timer does not repeat a failed request
            // at once.
            after(PAUSE, [this] { m_asks = false; });
        };
        request->setNoLoading();
        model().getNetData(request);
    }

    // What is being made would be lost.
    void cancel(int slot) {
        const Value& job = model().queue()[slot];
        if (job.isNone()) return;
        // The id is taken before the question is shown, so a late confirmation still means this
        // job even if the queue has moved up by then.
        const Value params = Value::map({{"instance_id", job["_instance_id"_k]}});
        // Slot 0 is the job being made, and only that one needs a confirmation; waiting jobs are
        // removed at once.
        if (slot > 0) return change("material_delete", params);
        openGameTips({.content = richText("equip_cancel_queue_tips"),
                      .callback = life().bind([this, params](bool confirmed) {
                          if (confirmed) change("material_delete", params);
                      })});
    }

    // --- stock

    void combine(std::int64_t times) {
        const config::MaterialLv* recipe = model().selected();
        if (!recipe) return;
        // Too few chips lead to the place where more can be had, and the workshop closes. For
        // other materials nothing happens.
        if (model().batches() < times) {
            // The chosen recipe comes from stockOf(), which leaves out recipes without an item
            // row, so the result is used unchecked.
            const auto* item = config_tables->find<config::Item>(recipe->id);
            if (item->item_sort != config::ITEM_SORT::EQUIP_DRAW_CHIP) return;
            openSupplementSkip(Value(recipe->id).integer());
            return closeView();
        }
        // An item of the last tier has 0 batches and has already returned above, so made() names a
        // real target here.
        model().getNetData(
            "equipment_material_combine",
            Value::map({{"src_item_id", recipe->id}, {"target_item_id", recipe->made()}, {"num", times}}),
            [this, recipe](const Value&) { worked(recipe); });
    }

    void resolve(std::int64_t times) {
        const config::MaterialLv* recipe = model().selected();
        if (!recipe) return;
        if (!recipe->parts()) return addMoveTips(_("equip_decompose_no_need"));
        // The price grows with the count: at a coin_number of 50, ten times cost 500.
        const rules::Goods cost{rules::GOODS_TYPE::TYPE_CURRENCY, rules::DEW, recipe->coin_number * times};
        pay(*this, cost, [this, recipe, times] {
            model().getNetData("material_resolve", Value::map({{"config_id", recipe->id}, {"num", times}}),
                               [this, recipe](const Value&) {
                                   // Set before the animation and cleared in its callback. Without
                                   // artwork playResolved() calls back at once, so the flag cannot
                                   // stay set and block later stock changes.
                                   m_partsFly = true;
                                   view().playResolved([this, recipe] {
                                       m_partsFly = false;
                                       worked(recipe);
                                   });
                               });
        });
    }

    // The item stays chosen, unless nothing is left of it or the player has gone on to another one.
    void worked(const config::MaterialLv* item) {
        // Recipes are rows of the config table, so comparing pointers tells whether the player has
        // chosen another item since the request was sent.
        const bool chosen = model().selected() == item;
        // Must be read before refreshStock(), which empties the selection when the item is gone;
        // nextAfter() needs the old place.
        const Place before = model().selection();
        model().refreshStock();
        const bool usedUp = chosen && !model().selection();
        if (usedUp) model().select(nextAfter(model().groups(), before));
        view().showStock();
        if (chosen && !usedUp)
            view().offerMore();
        else
            view().hideOffer();
    }

    // True while a queue request is under way, and during the pause after a failed one.
    bool m_asks = false;
    bool m_partsFly = false;  // until they arrive the stock shows what was there before
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>(
        {.package = "Equip", .component = "EquipProduce", .transfer = true, .hud = {"rt"}});
}

}  // namespace app::ui::equip::produce
