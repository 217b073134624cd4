// Experience items raise a character's level.
#include <cmath>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/item.h"
#include "app/frame/control_base.h"
#include "app/frame/toast.h"
#include "app/ui/card/levelup/model.h"
#include "app/ui/game_tips.h"
#include "app/ui/portraits.h"
#include "app/ui/supplement.h"
#include "app/ui/ui_effect.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/base/context.h"
#include "engine/ui/packages.h"

namespace app::ui::card::levelup {

namespace {

using Msg = SupplementView::Msg;

// Runs the window in which experience items are fed to a character. A chosen item reaches the
// control's `use`, which asks the model what the use would do, then books it at once through
// `Feeding::use` or goes through `tell` and waits for the server. Either way `refresh` reads the
// model again and redraws head, bar and material list, and `offerMore` proposes a further count of
// the same item. The view remembers the bar's last goal and one waiting callback, so that the gain
// animations start together with the bar's movement.
class CardLevelupView : public SupplementView {
  public:
    void loadCardIcon(const Row& config, int level) { setPfbHead(*m_head, config.key().toText(), level); }
    // `updateProgress` overrides a method that takes no callback, so the callback is handed over
    // in `m_filled`, which has to be set before the call.
    void loadCardInfo(double current, double max, std::function<void()> filled) {
        m_filled = std::move(filled);
        updateProgress(static_cast<std::int64_t>(current), static_cast<std::int64_t>(max));
    }

    void playUpgradeAnim() {
        auto effect = createAnim("daolingshengji");
        if (!effect) return;
        effect->setPosition(eng::atXY(m_head->width() / 2, m_head->height()));
        m_head->add(effect);
        // The effect removes itself at its end. A plain pointer is captured, because a shared one
        // would make the effect hold itself.
        effect->play("action", [effect = effect.get()] { effect->dispose(); });
    }
    void playExpAddAnim(double amount) {
        playGain(*get<eng::Component>("expAddHolder"), static_cast<std::int64_t>(amount));
    }

  private:
    std::string getTitle() const override { return _("card_levelup_title"); }
    std::string getEmptyTip() const override { return _("card_levelup_empty"); }
    std::string getWay() const override { return _("supplement_skip_title"); }
    void leadOn() const override {
        constexpr std::int64_t SMALLEST_PILL = 2801;
        openSupplementSkip(SMALLEST_PILL);
    }

    void initView() override {
        u_view->controller("head").select("picture");
        m_head = eng::context().packages->create("Common", "pfb_head");
        m_head->setScale(0.85f);
        loader_icon->add(m_head);
    }

    // A level that was gained fills the bar, which then begins anew.
    void updateProgress(std::int64_t current, std::int64_t max) override {
        constexpr float seconds = 0.5f;
        // The same goal again needs no movement, unless a callback waits: that has to run even if
        // the bar stays where it is.
        if (const std::pair goal(current, max); std::exchange(m_goal, goal) == goal && !m_filled) return;
        // The maximum counts as at least 1, so that the share below never divides by zero.
        const double now = static_cast<double>(current),
                     most = static_cast<double>(std::max<std::int64_t>(1, max));
        auto filled = std::exchange(m_filled, {});
        // Taken as a share and before the range changes, since the old and the new level may have
        // different maxima.
        const double shown = loader_progress->value() / loader_progress->max();
        loader_progress->setTitle(std::to_string(current) + "/" + std::to_string(max));
        auto fillOn = [this, now, most, filled](bool anew) {
            loader_progress->setRange(0, most);
            if (anew) loader_progress->setValue(0);
            loader_progress->moveTo(now, seconds);
            if (filled) filled();
        };
        // On the first call there is no earlier state to move from, so the bar is set at once.
        if (!std::exchange(m_begun, true)) {
            loader_progress->setRange(0, most);
            loader_progress->setValue(now);
        } else if (now / most < shown) {
            // A share smaller than the one shown means a new level. From 90/100 to 20/150, 0.13 is
            // below 0.9: the bar runs up to 100, then starts at 0 with the range 150 and moves to
            // 20.
            loader_progress->moveTo(loader_progress->max(), seconds);
            // Waits exactly as long as the move above takes; `filled` runs only then, when the bar
            // begins anew.
            u_view->after(seconds, [fillOn] { fillOn(true); });
        } else {
            fillOn(false);
        }
    }

    eng::Ref<eng::Component> m_head;
    std::function<void()> m_filled;
    std::pair<std::int64_t, std::int64_t> m_goal;  // of the bar
    bool m_begun = false;
};

class CardLevelupControl : public ControlOf<Model, CardLevelupView> {
    void onCreate() override {
        on(Msg::Use, [this](const Value& data) { use(SupplementChoice::of(data).row.id, 1); });
        on(Msg::UseMany, [this](const Value& data) {
            use(SupplementChoice::of(data).row.id, SupplementChoice::of(data).num);
        });
        on(UI_EVENT::GOODS_CHANGED, [this] { refresh({}); });
        on(MSG_CLOSE, [this] {
            updateMsg("updateCard"_k, {}, "card");
            closeView();
        });
    }

    void onEnter() override { refresh({}); }

    // The checks go from the strictest to the mildest: too few items, level cap, a loss worth a
    // question, a use that must be told now. Only what passes them all is booked before the server
    // answers.
    void use(const std::string& item, std::int64_t num) {
        if (game_data->player->countItemForId(item) < num) {
            addMoveTips(_("common_item_not_enough"));
            // The series has come to its end, so what is booked is told now instead of after the
            // pause.
            return model().feeding().sendWaiting();
        }
        // Can start before it is known whether anything gets booked, because a send with nothing
        // waiting does nothing, and `tell` cancels the timer through `send`.
        model().feeding().sendLater();
        const Model::Use use = model().useOf(item, num);
        if (use.atCap) return addMoveTips(_("max_ji_tip"));
        constexpr double worthAsking = 500;
        // A loss of 499 points goes through without a question, one of 500 asks first.
        if (use.overflow >= worthAsking) return ask(item, num, use);
        // A new level, a use of several or a change of item goes out at once, together with what
        // waits already. Single uses of one item are left to collect.
        if (use.rises || num > 1 || model().feeding().hasOther(item)) return tell(item, num, use);
        model().feeding().use(item, num);
        used(item, num);
        refresh([this, use] { view().playExpAddAnim(use.added); });
        offerMore(item);
    }

    void ask(const std::string& item, std::int64_t num, const Model::Use& use) {
        auto answered = [this, item, num, use](bool confirmed) {
            if (confirmed) tell(item, num, use);
        };
        openGameTips({.content = richText("card_level_up_leak", {use.overflow}),
                      .callback = life().bind(answered),
                      .confirm_text = _("common_yes"),
                      .cancel_text = _("common_no")});
    }

    // Levels come from the server.
    void tell(const std::string& item, std::int64_t num, const Model::Use& use) {
        // Read before sending, as the answer brings a new record and the comparison below needs
        // the old level.
        const std::int64_t before = model().level();
        // Only noted here, not booked: experience and amount change when the answer's records
        // arrive.
        model().feeding().add(item, num);
        auto answered = [this, item, num, use, before](bool good) {
            // `Feeding` has by then shown the refusal and put the counts back.
            if (!good) return;
            used(item, num);
            // The animations wait for the bar: if it has to fill up first, they play half a second
            // later, as it begins anew.
            refresh([this, use, before] {
                if (model().level() > before) view().playUpgradeAnim();
                view().playExpAddAnim(use.added);
            });
            offerMore(item);
        };
        model().feeding().send(life().bind(Feeding::Answered(answered)));
    }

    void used(const std::string& item, std::int64_t num) {
        // Over the window, so that the bar that fills stays in view.
        addMoveTips({.text = _("card_levelup_use_material_tips") +
                             config_tables->find<config::Item>(item)->name +
                             (num > 1 ? "x" + std::to_string(num) : ""),
                     .at = eng::Vec2{view().getRootView()->width() / 2, 42}});
    }

    void refresh(std::function<void()> filled) {
        const double need = model().needExp();
        const bool full = model().card().boolean("need_star"_k);
        view().loadCardIcon(model().config(), static_cast<int>(model().level()));
        // While a star is needed the bar stands full: `needExp` gives the need of the level below,
        // and the same number is passed as the current value.
        view().loadCardInfo(full ? need : model().card().num("level_exp"_k), need, std::move(filled));
        view().updateMaterialList(model().materials());
    }

    void offerMore(const std::string& item) {
        // Asked after the use has been counted, so the number covers only what is still missing.
        const std::int64_t num = model().quickUse(item);
        if (num > 0) view().showQuickSupplement(item, {{num, "x" + std::to_string(num)}});
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, CardLevelupControl, CardLevelupView>(
        {.package = "Supplement", .component = "Main", .transfer = true});
}

}  // namespace app::ui::card::levelup
