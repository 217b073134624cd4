// The player's characters. From here they are raised, equipped and called.
#include "app/frame/root_controller.h"
#include "app/frame/toast.h"
#include "app/ui/card/view.h"
#include "app/ui/game_tips.h"
#include "app/ui/go_to.h"
#include "app/ui/supplement.h"
#include "app/utils/event_mgr.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"

namespace app::ui::card {

namespace {

// One name serves to open the pop-up, to send it messages and to close it, so these must stay in
// step.
constexpr const char* EQUIP = "card.equip";

// Taps in the view arrive as messages and are answered here. Whatever changes the character on
// show goes through select(), which keeps the model, the view and an open equipment pop-up on the
// same character.
class CardControl : public ControlOf<CardModel, CardView> {
    void onCreate() override {
        on(MSG_CLOSE, [this] {
            // With the equipment open, the close goes to that pop-up, which plays its way out and
            // reports "CardEquipDestroy". A close after that leaves the screen itself.
            if (isCardEquipPopExist) return updateMsg(MSG_CLOSE, {}, EQUIP);
            closeView();
        });
        on(Msg::Select, [this](const Value& chosen) { select(chosen[0].text(), chosen[1].integer()); });
        on(Msg::Sort, &CardControl::updateCardInfo);
        on(Msg::Summon, &CardControl::summon);
        on(Msg::Talents, [this] { view().showTalents(); });
        on(Msg::Expand, [this] { openView("card.fullscreen", shown()); });
        on(Msg::Source, [this] {
            const Entry& card = *model().selected();
            openSupplementSkip(card.conf["exchange_id"_k].integer(), card.fragment.needed);
        });
        on(Msg::Vigour, &CardControl::recover);
        growth();
        others();
    }

    void onDestroy() override {
        if (isCardEquipPopExist) closeView(EQUIP);  // it stands in this screen
        rootController->freeMemory();
    }

    void onEnter() override {
        view().showRoster();
        select(model().selectedCardID(), 1);
    }

    // What comes while a character moves in or is called is left out, but for the end of a window that this
    // screen has made room for.
    void onHandle(Key msg, const Value& data) override {
        // These three lead to comeBack() for the room given by leaveRoom(). If the one for the
        // equipment were dropped while the view is busy, isCardEquipPopExist would stay true and
        // the equipment could not be opened again.
        const bool ends =
            msg == "CardEquipDestroy"_k || msg == "CardDetailDestroy"_k || msg == "CardStarLevelupDestroy"_k;
        if (!view().busy() || ends) controlBase::onHandle(msg, data);
    }

    void growth() {
        on(Msg::Equip, [this] {
            // The flag is set before the pop-up opens, so a second tap on the button ends here.
            if (isCardEquipPopExist || !model().selected()->owned()) return;
            isCardEquipPopExist = true;
            view().leaveRoom("equip");
            Value params = shown();
            // The pop-up hangs its slots into the parent of this roster, just below it.
            params.set("cardListView"_k, Value::object(view().roster()));
            openView(EQUIP, params);
        });
        on(Msg::Detail, [this] {
            openView("card.detail", shown());
            view().leaveRoom("panel_out");
        });
        on(Msg::LevelUp, [this] {
            // needStar() splits growth in two: while it holds, levelling gives a tip and the star
            // window can open; otherwise it is the other way round.
            if (model().selected()->needStar()) return addMoveTips(_("card_level_full_tips"));
            openView("card.levelup", shown());
        });
        on(Msg::StarUp, [this] {
            if (!model().selected()->needStar()) return;
            view().leaveRoom("star");
            openView("card.levelup.star", shown());
        });
        on(Msg::Skill, [this] {
            Value params = shown();
            // The skill screen borrows the holder with the figure in it.
            params.set("figure"_k, Value::object(view().artHolder()));
            openView("card.levelup.skill", params);
        });
    }

    void others() {
        on("updateCard"_k, &CardControl::updateCardInfo);
        on(UI_EVENT::GOODS_CHANGED, &CardControl::updateCardInfo);
        on("CardEquipDestroy"_k, [this] {
            isCardEquipPopExist = false;
            view().comeBack("equip");
        });
        on("CardDetailDestroy"_k, [this] { view().comeBack("panel_out"); });
        on("CardStarLevelupDestroy"_k, [this] { view().comeBack("star"); });
        on("skip_show"_k, &CardControl::point);
    }

    Value shown() const { return Value::map({{"cardID", model().selectedCardID()}}); }

    // The character is selected again by its id, since the list has just been refreshed. The id is
    // the same as before, so an open equipment pop-up is not told of a change.
    void updateCardInfo() {
        model().refreshCardList();
        view().showRoster();
        select(model().selectedCardID(), 1);
    }

    // An unknown id leaves the selection and the view as they are.
    void select(const std::string& id, int step) {
        const Entry* card = model().find(id);
        if (!card) return;
        // Compared before the model takes the new id, as the two would be equal afterwards.
        const bool another = id != model().selectedCardID();
        model().select(id);
        // The equipment pop-up follows to another character that the player owns. For one that is
        // not owned there is nothing to equip, so it is told to close.
        if (isCardEquipPopExist && another)
            updateMsg(card->owned() ? "CardChanged"_k : Key(MSG_CLOSE), card->owned() ? Value(id) : Value(),
                      EQUIP);
        view().showCard(*card, step);
    }

    // --- calling

    void summon() {
        const Entry* card = model().selected();
        if (!card || card->got != Entry::Got::Summonable) return;
        // The id is copied instead of the pointer to the entry, because the list can be refreshed
        // before the player answers.
        auto call = [this, id = card->id](bool confirmed) {
            constexpr double untilShown = 3;
            if (!confirmed) return;
            updateMsg("celebrates"_k, untilShown, "parent");
            model().summonCharacter(id, [this, id] { summoned(id); });
        };
        openGameTips({.content = richText("card_summon_tips", {card->conf["name"_k].text()}),
                      .callback = life().bind(call)});
    }

    // The result window and the refresh are handed to playSummon() as its callback;
    // updateCardInfo() then redraws the roster and the character from the refreshed list.
    void summoned(const std::string& id) {
        view().playSummon(id, [this, id] {
            openView("gacha.result.card", Value::map({{"cardIDs", Value::list({id})}}));
            updateCardInfo();
        });
    }

    // With a fatigue of 100 out of 100 there is just the tip; with 80 out of 100 the hot springs
    // replace this screen.
    void recover() {
        const Entry* card = model().selected();
        if (!card || card->data["propertys"_k].num("fatigueVule"_k) >= card->maxFatigue)
            return addMoveTips(_("card_strength_full_tips"));
        replaceBy("hot_springs");
    }

    // --- links

    // The first character with whom the task can be done, and the button for it.
    void point() {
        const CardModel::Pointing link = model().takePointing();
        if (link.callback.isNone()) return;
        struct Goal {
            const char* control;
            bool (*suits)(const Entry& card);
        };
        // The order is that of skip_type, which counts from 1: a 2 takes goals[1], the star
        // button. A new goal belongs at the end, or the existing numbers would lead to other
        // buttons.
        static constexpr Goal goals[] = {
            {"btn_levelup", [](const Entry& card) { return card.level() < card.maxLevel; }},
            {"btn_star", [](const Entry& card) { return card.needStar(); }},
            {"btn_skill", [](const Entry& card) { return card.canRaiseSkill(); }},
            {"btn_career", [](const Entry&) { return true; }}};
        // Checked before the table is indexed: 0 and 5 both end here.
        if (link.skip_type < 1 || link.skip_type > std::ssize(goals)) return;
        const Goal& goal = goals[link.skip_type - 1];
        for (const Entry& card : model().cardList()) {
            if (!card.owned() || !goal.suits(card)) continue;
            // The character is shown first, so that the button pointed at acts on it. If no owned
            // character suits the goal, the loop ends and nothing is pointed at.
            select(card.id, 1);
            return pointAt(link.callback, view().button(goal.control));
        }
    }

    // True from the tap that opens the equipment until "CardEquipDestroy" arrives. It decides who
    // gets a close and whether a change of character is passed on.
    bool isCardEquipPopExist = false;
};

}  // namespace

Screen screen() {
    return screenOf<CardModel, CardControl, CardView>(
        {.package = "Card", .component = "Main", .alsoUses = {"EquipCardCommon"}, .covers = true});
}

}  // namespace app::ui::card
