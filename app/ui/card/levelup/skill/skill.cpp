// Fragments of a character raise its skills; when all four are complete, the fifth awakens.
#include <algorithm>

#include "app/config_utils/config_tables.h"
#include "app/config_utils/goods_info.h"
#include "app/frame/toast.h"
#include "app/frame/view_base.h"
#include "app/rules/growth.h"
#include "app/services/data_base.h"
#include "app/ui/card/exchange/universal.h"
#include "app/ui/card/levelup/skill/raised.h"
#include "app/ui/card/roster.h"
#include "app/ui/card/skills.h"
#include "app/ui/goods_cell.h"
#include "app/ui/supplement.h"
#include "app/ui/ui_effect.h"
#include "app/utils/event_mgr.h"
#include "app/utils/res_utils.h"
#include "app/utils/rich_text.h"
#include "app/utils/string_config.h"
#include "app/vo/game_data.h"
#include "app/vo/player.h"
#include "engine/ui/ui.h"

namespace app::ui::card::levelup::skill {

namespace {

using rules::HIGHEST_SKILL, rules::SKILLS;

// Runs the window that raises a character's skills. Taps become messages; the control checks the
// model, sends a request and, once answered, lets the view light up the slot, load the new state
// and proclaim it. The view also borrows the art of the screen below: `borrow` takes it on
// creation, and `giveBack` returns it before the window closes or at the latest on its
// destruction. Slots count from 0, with the fifth skill at index `SKILLS`.
enum class Msg { Exchange = 1, Upgrade, WakeUp };

// Opened with `cardID` and `figure`, the character's live art on the screen below, which shows here
// meanwhile.
class Model : public dataBase {
  public:
    std::string id() const { return params().text("cardID"_k); }
    const Value& card() const { return game_data->player->getCardByID(params()["cardID"_k]); }
    Row config() const { return getTableConfig("character_detail")[id()]; }
    std::string fragment() const { return config()["exchange_id"_k].text(); }
    std::int64_t held() const { return game_data->player->countItemForId(fragment()); }
    // 0 means that no more fragments are called for; the view and the control both go by that.
    std::int64_t need() const { return fragmentsForSkill(config(), card().integer("skillcount"_k)); }

    std::vector<SkillEntry> skills() const {
        // A clone, because the fifth entry gets an `exchange_id` written into it that must not end
        // up in the player's live record.
        Value skills = card()["skills"_k].clone();
        if (Value special = skills[SKILLS]; !special.isNone())
            special.set("exchange_id"_k, config()["exchange_skill"_k]);
        return getSkillList(skills);
    }
    // The position in the record's list is the slot. A skill that isn't found falls back to slot
    // 0.
    int slotOf(const std::string& skill) const {
        const auto list = card()["skills"_k].items();
        const auto found = std::ranges::find_if(
            list, [&skill](const Value& entry) { return entry.text("config_id"_k) == skill; });
        return found == list.end() ? 0 : static_cast<int>(found - list.begin());
    }
    bool wakes() const {  // not everybody has a fifth skill
        return !card()["skills"_k][SKILLS].isNone() &&
               (card().boolean("need_wakeup"_k) || card().integer("skillcount"_k) == rules::SKILL_UPGRADES);
    }
};

class View : public PopOf<Model> {
  public:
    // Rereads the whole state, so the same call serves the first showing, news about the player
    // and the end of a raise.
    void load() {
        m_skills = model().skills();
        for (int slot = 0; slot < SKILLS; ++slot)
            if (slot < std::ssize(m_skills)) showSkill(*slotAt(slot), m_skills[slot]);
        showSpecial();
        showFragments();
        // Fragments that are still needed come first, then the awakening; "done" is what remains
        // when neither applies.
        u_view->controller("page").select(model().need() > 0 ? "upgrade"
                                          : model().wakes()  ? "awake"
                                                             : "done");
    }

    void showFragments() {
        const std::int64_t need = model().need(), held = model().held();
        auto progress = get<eng::ProgressBar>("prog_fragment");
        // With nothing needed, the held count is its own maximum and the bar stands full: 12 held
        // fill a range of 12. The 1 keeps the range from being empty when both are 0.
        progress->setRange(0, static_cast<double>(std::max<std::int64_t>(1, need ? need : held)));
        progress->setValue(static_cast<double>(held));
        progress->setTitle(need ? std::to_string(held) + "/" + std::to_string(need) : std::to_string(held));
        const rules::Goods fragment{rules::GOODS_TYPE::TYPE_ITEM, Value(model().fragment()).integer(), held};
        get<eng::Picture>("icon_fragment")->setUrl(res_utils::getIcon(getItemCfg(fragment).icon));
        get<eng::Text>("lb_fragment")->setText(getItemCfg(fragment).name);
        // The same button also wakes the fifth skill, so it stays lit when that is possible, even
        // with no fragments needed. `upgrade` tests for the two grey cases itself.
        get<eng::Widget>("btn_upgrade")->setGrey(!model().wakes() && (need == 0 || held < need));

        const std::string universal = exchange::universalFor(model().fragment());
        createMaterial({rules::GOODS_TYPE::TYPE_ITEM, Value(universal).integer(),
                        game_data->player->countItemForId(universal)},
                       *get<eng::Component>("cell_universal"), {.hideName = true});
        get<eng::Widget>("btn_exchange")->setEnabled(need > 0);
    }

    // The skill lights up; at the height of the light the new state shows.
    void playRaised(int slot, const char* action, std::function<void()> shown) {
        // Built at the first raise of a slot and kept for the following ones.
        if (!m_effects[slot]) {
            m_effects[slot] = createAnim("juexing");
            if (m_effects[slot]) addToMiddle(*slotAt(slot), m_effects[slot]);
        }
        // Without the effect the new state has to show at once, or it would never be loaded and
        // proclaimed.
        if (!m_effects[slot]) return shown();
        // Set before `play`, so that an early event isn't missed. The new state appears at the
        // event named "shown", not at the end of the animation.
        m_effects[slot]->onEvent([shown = std::move(shown)](const eng::SkeletonEvent& event) {
            if (event.name == "shown") shown();
        });
        m_effects[slot]->play(action);
    }
    void playComplete(int slot) {
        // The actions count from 1: slot 0 plays "action1".
        if (m_stars) m_stars->play("action" + std::to_string(slot + 1));
    }
    // Held weakly: the pointer expires once the notice is dismissed, which is how `tapped` knows
    // whether one is up.
    void proclaim(int slot) { m_raised = showRaised(*u_view, m_skills[slot]); }

    void leave(std::function<void()> left) {
        // The art returns only after the fade has run backwards, and before `left` closes the
        // window, so the screen below has it again in time.
        u_view->transition("anim_fade_in").playBackwards([this, left = std::move(left)] {
            giveBack();
            left();
        });
    }

  private:
    void onCreate() override {
        // Runs up to and including `SKILLS`, as the fifth slot can be tapped, too.
        for (int slot = 0; slot <= SKILLS; ++slot) slotAt(slot)->onClick([this, slot] { tapped(slot); });
        postOnClick("btn_back", MSG_CLOSE);
        postOnClick("btn_upgrade", Msg::Upgrade);
        postOnClick("btn_exchange", Msg::Exchange);
        postOnClick("cell_universal", Msg::Exchange);
        if (m_stars = createAnim("xingxing"); m_stars)
            addToMiddle(*get<eng::Component>("stars_holder"), m_stars);
        if (m_hint = createAnim("juexing"); m_hint) {
            addToMiddle(*slotAt(SKILLS), m_hint);
            m_hint->play("tixing", true);
        }
        // Done before the fade-in starts, so that the art is part of it.
        borrow();
        load();
        u_view->transition("anim_fade_in").play();
    }
    // Covers a closing that didn't go through `leave`; after `leave` there is no figure any more
    // and this does nothing.
    void onDestroy() override { giveBack(); }

    // --- the live art

    void borrow() {
        m_owner = model().params()["figure"_k].object<eng::Component>();
        // Opened without a figure, or with an empty one, the window simply shows no art, and
        // `giveBack` has nothing to return.
        if (!m_owner || m_owner->children().empty()) return;
        m_figure = m_owner->children().front();
        get<eng::Component>("figure")->add(m_figure);
    }
    void giveBack() {
        // The exchange makes sure that the figure is returned once only. The owner is checked
        // because the screen below may have been disposed of meanwhile.
        if (auto figure = std::exchange(m_figure, nullptr); figure && !m_owner->disposed())
            m_owner->add(figure);
    }

    // --- skills

    eng::Ref<eng::Component> slotAt(int slot) const {
        return get<eng::Component>("skill" + std::to_string(slot + 1));
    }
    static void addToMiddle(eng::Component& holder, const eng::Ref<eng::Node>& node) {
        node->setPosition(eng::atXY(holder.width() / 2, holder.height() / 2));
        holder.add(node);
    }

    void tapped(int slot) {
        // Goes before the tip, so a fifth skill that is ready wakes at a tap instead of being
        // explained.
        if (slot == SKILLS && model().wakes()) return post(Msg::WakeUp);
        // The notice of a raised skill lets touches through, and the tap that dismisses it must
        // not open a tip as well. A slot beyond the list has nothing to tell.
        if (!m_raised.expired() || slot >= std::ssize(m_skills)) return;
        showSkillTip(*slotAt(slot), m_skills[slot]);
    }

    void showSpecial() {
        // The list goes past index 3 only if the character has a fifth skill; stars, marks and the
        // last slot depend on it.
        const bool there = std::ssize(m_skills) > SKILLS;
        slotAt(SKILLS)->setVisible(there);
        get<eng::Widget>("stars_holder")->setVisible(there);
        if (m_hint) m_hint->setVisible(model().wakes());
        get<eng::Widget>("shade")->setVisible(model().wakes());
        // `there` is tested first: with a fifth entry all four before it exist, while a shorter
        // list might end before `slot`.
        for (int slot = 0; slot < SKILLS; ++slot)
            get<eng::Widget>("mark" + std::to_string(slot + 1))
                ->setVisible(there && m_skills[slot].level() >= HIGHEST_SKILL);
        if (there) showSkill(*slotAt(SKILLS), m_skills[SKILLS]);
    }

    std::vector<SkillEntry> m_skills;
    eng::Ref<eng::Skeleton> m_stars, m_hint, m_effects[SKILLS + 1];
    eng::Ref<eng::Component> m_owner;
    eng::Ref<eng::Node> m_figure;
    std::weak_ptr<eng::Node> m_raised;
};

class Control : public ControlOf<Model, View> {
    void onCreate() override {
        on(MSG_CLOSE, [this] { view().leave([this] { closeView(); }); });
        for (Key news : {"update"_k, "outdated"_k}) on(news, [this] { view().load(); });
        // Goods change the held counts alone, so the skills need no reload.
        on(UI_EVENT::GOODS_CHANGED, [this] { view().showFragments(); });
        on(Msg::Exchange, [this] {
            // The universal cell posts this message, too, and isn't disabled along with the
            // button, so the need is checked here again.
            if (model().need() > 0)
                openView("card.exchange",
                         Value::map({{"need", model().need()}, {"exchangeID", model().fragment()}}));
        });
        // One button serves both: once the fifth skill can wake, that takes precedence over a
        // further upgrade.
        on(Msg::Upgrade, [this] { model().wakes() ? wakeUp() : upgrade(); });
        on(Msg::WakeUp, &Control::wakeUp);
    }

    void upgrade() {
        const std::int64_t need = model().need();
        if (need == 0) return addMoveTips(_("card_growth_done"));
        // Too few fragments: leads to where they are found, with the full need and not just the
        // missing part.
        if (model().held() < need) return openSupplementSkip(Value(model().fragment()).integer(), need);
        request("character_add_skill_level", [this](const Value& data) {
            const Value& raised = data["skill"_k];
            const int slot = model().slotOf(raised.text("config_id"_k));
            // The star for this slot lights up only when the skill reaches its highest level,
            // alongside the slot's own effect.
            if (raised.integer("level"_k) == HIGHEST_SKILL) view().playComplete(slot);
            show(slot, "putong");
        });
    }

    // Both ways here, the tap on the slot and the button, have tested `wakes` before.
    void wakeUp() {
        request("character_wakeup", [this](const Value&) { show(SKILLS, "juexing"); });
    }

    void request(const char* api, std::function<void(const Value& data)> answered) {
        model().getNetData(api, Value::map({{"config_id", model().id()}}),
                           [this, answered = std::move(answered)](const Value& answer) {
                               answered(answer);
                               // Sent after the window's own handling of the answer, so that the
                               // card screen renews itself, too.
                               updateMsg("updateCard"_k, {}, "card");
                           });
    }

    // `load` has to come before `proclaim`, which reads the skill from the list that `load` fills
    // and derives the old level from the new one.
    void show(int slot, const char* action) {
        view().playRaised(slot, action, [this, slot] {
            view().load();
            view().proclaim(slot);
        });
    }
};

}  // namespace

Screen screen() {
    return screenOf<Model, Control, View>({.package = "Card",
                                           .component = "SkillLevelup",
                                           .covers = true,
                                           .comesBack = false});  // it shows the figure of the one below
}

}  // namespace app::ui::card::levelup::skill
