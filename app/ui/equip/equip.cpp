// The equipment building: forging pieces and taking them apart.
#include "app/frame/control_base.h"
#include "app/frame/root_controller.h"
#include "app/ui/equip/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/go_to.h"
#include "app/ui/goods_cell.h"
#include "app/ui/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"

namespace app::ui::equip {

namespace {

// Connects the list, the chosen entry and the course of a forging. While m_forging is set, the
// action button and changes of goods are ignored, and forged() is where a finished forging brings
// the list up to date.
class EquipControl : public ControlOf<EquipModel, EquipView> {
    void onCreate() override {
        on(Msg::Select, [this](const Value& index) {
            const int row = index.integer();
            // A heading or a place outside the list gives null, and then the old selection stays.
            view().select(model().at(row) ? row : view().selected());
            reload();
        });
        on(Msg::Page, [this](const Value& page) {
            model().open(static_cast<Page>(page.integer()));
            view().showPage();
        });
        on(Msg::Filter, [this](const Value& filter) {
            model().updateSortIndex(filter.integer());
            view().showList();
        });
        on(Msg::Order, [this](const Value& order) {
            model().updateSpinnerIndex(order.integer());
            view().showList();
        });
        // The status that forge() acts on belongs to the entry chosen now, so nothing may start
        // while an earlier order is still running.
        on(Msg::Action, [this] {
            if (const Entry* entry = model().at(view().selected()); entry && !m_forging)
                model().page() == FORGE ? forge(*entry) : dissolve(*entry);
        });
        // From the screens about a new piece.
        on("SucessPopClosed"_k, &EquipControl::forged);
        on("SuccessExclusive"_k, [this](const Value& icon) { view().playFinish(icon.object<eng::Node>()); });
        on("EquipQuick"_k, [this](const Value& answer) { showForging(answer); });
        // During a forging the goods change as part of it. Reloading is left to forged(), which
        // rebuilds the whole list.
        on(UI_EVENT::GOODS_CHANGED, [this] {
            if (!m_forging) reload();
        });
    }

    void onEnter() override {
        view().showPage();
        // A piece whose race is still to be chosen takes the player straight back to its success
        // screen, in the same locked state as after a forging.
        if (model().getExclusiveData().empty()) return;
        setForging(true);
        view().showFurnaceOpen();
        openEquipSucessView(model().getExclusiveData());
    }

    // What the player has may have changed elsewhere.
    void reload() {
        const Entry* entry = model().at(view().selected());
        if (!entry) return;
        // A piece that has gone needs a new list. Rebuilding it makes `entry` dangle, so it must
        // not be used after this.
        if (model().page() == OWNED && !game_data->player->getAllEquip().has(entry->instanceID)) {
            model().updateEquipList();
            view().showList();
            return view().select(-1);  // the next piece was not meant
        }
        // Only the selected recipe is worked out again; the status of the others and the order of
        // the list stay as they were until the next rebuild.
        if (model().page() == FORGE) model().updateEquipNeed(view().selected());
        view().loadEquipInfo();
    }

    // --- forging

    void forge(const Entry& entry) {
        // The chips are what the last case hands to the other view, so that it opens for this
        // drawing.
        const Value itemid = Value::map({{"itemid", chipsOf(entry)}});
        switch (entry.status) {
            case ForgeStatus::Forge:
                return forgeNow(entry);
            case ForgeStatus::GetMaterial:
            case ForgeStatus::Quick:
                return openView("equip.synthesize_quick", Value::map({{"id", entry.id}}));
            case ForgeStatus::GetDrawing:
                return openSupplementSkip(Value(drawingOf(entry)).integer(), 1);
            case ForgeStatus::CombineChips:
                ui_util::skipToView("103", itemid);
        }
    }

    // The status leaves currency out, so it is checked here. If any is short, the supplement
    // screen opens and no request is sent.
    void forgeNow(const Entry& entry) {
        std::vector<rules::Goods> missing;
        for (const Need& need : entry.need)
            if (need.currency() && !need.enough()) missing.push_back(need.goods);
        if (!missing.empty()) return openSupplement(missing);
        setForging(true);
        // The touch lock set above is lifted by forged() after an answer, or by the failure
        // callback when the request fails.
        model().forgeEquip(
            entry, [this](const Value& data) { showForging(data); }, [this] { setForging(false); });
    }

    void setForging(bool forging) {
        m_forging = forging;
        forging ? view().lockTouch() : view().unlockTouch();
    }

    // Also reached by the "EquipQuick" message, without forgeNow(), and therefore sets the state
    // itself. An answer without success goes directly to forged(), with no success screen.
    void showForging(const Value& data) {
        setForging(true);
        view().playForging([this, data] {
            if (!data.boolean("success"_k)) return forged();
            openEquipSucessView(data["equipment"_k]);
        });
    }

    // For an exclusive piece the finish isn't played here but on "SuccessExclusive", which brings
    // the icon for it.
    void openEquipSucessView(const Value& piece) {
        openView("equip.success", piece);
        if (piece.integer("exclusive"_k) == 1)
            view().hideForExclusive();
        else
            view().playFinish(nullptr);
    }

    // Ends a forging. The order matters: the entry is copied before updateEquipList() replaces the
    // list that at() points into, and the copy then finds its new place, since a changed status
    // can move it.
    void forged() {
        model().chosen();
        const int place = view().selected();
        const Entry chosen = model().at(place) ? *model().at(place) : Entry();
        setForging(false);
        view().endForging();
        model().updateEquipList();
        view().showList();
        view().select(model().placeOf(chosen, place));
    }

    // --- taking apart

    void dissolve(const Entry& entry) {
        constexpr int precious = 5;
        // Holds a copy of the entry, because the list may be rebuilt before the player confirms or
        // the server answers.
        auto apart = [this, entry](bool confirmed) {
            if (!confirmed) return;
            model().dissolveEquip(entry, [this](const Value& data) {
                rewardsTip(rules::readGoodsList(data["reward"_k]));
                model().updateEquipList();
                view().showList();
            });
        };
        // Quality 4 and below is taken apart at once; from 5 upwards the player has to confirm.
        if (entry.config["quality"_k].integer() < precious) return apart(true);
        openGameTips({.content = richText("equip_decompose_hight_q_tip"), .callback = life().bind(apart)});
    }

    bool m_forging = false;  // from the order until the new piece has been seen
};

}  // namespace

Screen screen() {
    return screenOf<EquipModel, EquipControl, EquipView>(
        {.package = "Equip", .component = "Main", .alsoUses = {"EquipCardCommon"}, .covers = true});
}

}  // namespace app::ui::equip
