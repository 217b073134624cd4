// Materials raise a character's star, and with it the cap of its level.
#include "app/frame/toast.h"
#include "app/ui/card/levelup/star/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/utils/ui_const.h"

namespace app::ui::card::levelup::star {

namespace {

// Turns the view's messages into changes of the plan and, for StarUp, into a request. Afterwards
// the view is drawn again from the model. While m_busy is set the plan must stay as it was sent,
// because the gathering animation still counts its placed materials.
class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(Msg::Place, [this](const Value& item) {
            // The id is copied, since the question may be answered long after this message is
            // over. Without a question the placing happens at once.
            askBefore(model().asksBefore(item.text()), [this, id = item.text()] {
                place(id);
                view().refresh();
            });
        });
        on(Msg::Remove, [this](const Value& item) {
            if (m_busy) return;
            model().plan().remove(item.text());
            view().refresh();
        });
        on(Msg::Automatic, &Control::fill);
        on(Msg::StarUp, &Control::starUp);
        on(Msg::Recipe, [this] {
            Model::keepRecipe(!Model::keepsRecipe());
            view().refresh();
        });
        on(Msg::GetItem, [](const Value& item) { openSupplementSkip(item.integer()); });
        on(UI_EVENT::GOODS_CHANGED, [this] {
            // raised() rebuilds the model when the animation is over, so a change of goods during
            // the request needs no update of its own.
            if (m_busy) return;
            model().update();
            view().refresh();
        });
    }

    void onEnter() override { view().refresh(); }
    void onDestroy() override {
        if (m_busy) updateMsg("updateCard"_k, {}, "card");  // the player didn't wait for the outcome
        updateMsg("CardStarLevelupDestroy"_k, {}, "card");
    }

    void place(const std::string& item) {
        if (m_busy) return;
        switch (model().plan().place(item)) {
            case Plan::Placed::AtHighestStar:
                return addMoveTips(_("card_star_full"));
            case Plan::Placed::NoneLeft:
                return addMoveTips(_("card_star_material_none"));
            // Yes needs no words, and NoPlace is passed over in silence.
            default:
                return;
        }
    }

    // The first material that is there goes into each free place.
    void fill() {
        // A reference to the plan's own list, so each search sees the amounts that place() has
        // just lowered. With six free places and amounts of 2 and 5, the first material goes in
        // twice and the second four times.
        const auto& materials = model().plan().materials();
        for (std::size_t free = Plan::PLACES - model().plan().placed().size(); free > 0; --free) {
            const auto next =
                std::ranges::find_if(materials, [](const Material& material) { return material.amount > 0; });
            if (next != materials.end()) place(next->id);
        }
        // This way went past askBefore(), so starUp() has to ask about special materials instead.
        m_automatic = true;
        view().refresh();
    }

    // Exactly one path is taken: confirmed at once if there is nothing to ask, otherwise the one
    // that fits the answer. A missing declined means that a no does nothing.
    void askBefore(bool asks, std::function<void()> confirmed, std::function<void()> declined = {}) {
        if (!asks) return confirmed();
        auto answered = [confirmed = std::move(confirmed), declined = std::move(declined)](bool yes) {
            if (yes)
                confirmed();
            else if (declined)
                declined();
        };
        openGameTips({.content = richText("card_cost_special_tip"),
                      .callback = life().bind(answered),
                      .checkbox_key = ui_const::CACHE_KEY::STAR_COST_SPECIAL});
    }

    void starUp() {
        if (m_busy) return;
        const auto& placed = model().plan().placed();
        if (placed.empty()) return addMoveTips(_("card_star_hint"));
        // Materials placed by hand were asked about when they were placed, so the question comes
        // here only after an automatic filling.
        const bool special = m_automatic && std::ranges::any_of(placed, [this](const std::string& item) {
                                 return model().asksBefore(item);
                             });
        askBefore(special, [this] { request(); });
    }

    void request() {
        // Tested and set in one step, and tested again after starUp(), because the answer to the
        // question may come when a request is already running.
        if (std::exchange(m_busy, true)) return;
        Value items = Value::list();
        for (const std::string& item : model().plan().placed()) items.push(item);
        // Has to come before raised(), whose refresh() begins a new plan from the recipe.
        model().rememberRecipe();
        // Kept by value, since the plan will hold the new star by the time the outcome is shown.
        const int before = model().plan().real().stage;
        auto request = std::make_shared<NetParams>(
            "character_addstar", Value::map({{"config_id", model().id()}, {"items", items}}),
            [this, before](const Value& answer) {
                // The answer waits for the animation, and m_busy stays set until raised() runs.
                view().playGathering([this, before, answer] { raised(before, answer); });
            });
        // Without this and the next line, a request that brings no answer would leave the screen
        // locked. The placed materials stay where they are for another try.
        request->refused = [this](const Refusal&) { m_busy = false; };
        request->failed = [this] { m_busy = false; };
        model().getNetData(request);
    }

    void raised(int before, const Value& data) {
        m_busy = m_automatic = false;
        // The model comes first: the view draws from it, and the new star is read from it below.
        model().refresh();
        view().refresh();
        updateMsg("updateCard"_k, {}, "card");
        const int now = model().plan().real().stage;
        Toast gained{.text = _("card_star_added_exp", {data["total_exp"_k]}) +
                             (data.boolean("is_crit"_k) ? _("card_star_added_exp_crit") : "")};
        // Experience alone brings only the toast; the result opens when a star was reached, as
        // from 2 to 3.
        if (now > before) {
            view().showResult(before, now);
            gained.at = eng::Vec2{view().getRootView()->width() / 2, 600};  // below it
        }
        addMoveTips(gained);
    }

    bool m_busy = false;       // from the request until its outcome shows
    bool m_automatic = false;  // the special materials were not asked about
};

}  // namespace

Screen screen() { return screenOf<Model, Control, View>({.package = "Card", .component = "StarLevelup"}); }

}  // namespace app::ui::card::levelup::star
